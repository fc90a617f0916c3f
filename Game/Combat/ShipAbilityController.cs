/*
 * Looks up the abilities of the selected ship class and counts their cooldowns down. Bind takes
 * over the class and passes it on to ShipResource; the readers of name, cost and cooldown then go
 * through GetAbility with that class. The cooldowns are kept by slot and not by class, so changing
 * the class leaves them running.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Combat;

/// The three abilities of a ship's class. They have names, costs and cooldowns, and no effect.
public sealed partial class ShipAbilityController : NetComponent
{
    public readonly record struct AbilityDef(string Name, float Cost, float Cooldown, float Damage, float Range, bool Burns = false);

    static readonly AbilityDef barrage = new("Fire Barrage", 30, 12, 38, 80, Burns: true);

    // csharpier-ignore
    static readonly Dictionary<ShipClassId, AbilityDef[]> abilities = new()
    {
        [ShipClassId.Sloop]       = [new("Grapeshot",        18,  5, 28, 55), new("Smoke Screen",   22,  8,  0,  0)],
        [ShipClassId.Cutter]      = [new("Rapid Fire",       16,  4, 22, 50), new("Evasive Zigzag", 20,  7,  0,  0)],
        [ShipClassId.Brigantine]  = [new("Broadside Volley", 22,  6, 36, 70), new("Chain Shot",     20,  7, 24, 65)],
        [ShipClassId.Frigate]     = [new("Heavy Salvo",      28,  7, 45, 80), new("Ramming Speed",  30, 10, 35, 25)],
        [ShipClassId.Galleon]     = [new("Mortar Lob",       32,  8, 50, 95), new("Iron Hull",      25, 12,  0,  0)],
        [ShipClassId.Stormcaller] = [new("Firebolt Mortar",  24,  6, 40, 85), new("Frost Wake",     26,  9, 20, 40)],
        [ShipClassId.Elite]       = [new("Royal Broadside",  24,  6, 48, 90), new("Chain Shot",     20,  7, 30, 75)],
    };

    readonly float[] cooldowns = new float[3];

    public ShipClassId classId = ShipClassId.Brigantine;

    /// <summary>
    /// Slots 0 and 1 come from the class's row; any other number, even a negative one, gives the
    /// barrage. A class without a row uses the Brigantine's.
    /// </summary>
    public static AbilityDef GetAbility(ShipClassId ship, int slot) =>
        slot is 0 or 1 ? abilities.GetValueOrDefault(ship, abilities[ShipClassId.Brigantine])[slot] : barrage;

    public string NameOf(int slot) => GetAbility(classId, slot).Name;

    public float CostOf(int slot) => GetAbility(classId, slot).Cost;

    public float CooldownOf(int slot) => GetAbility(classId, slot).Cooldown;

    /// <summary>
    /// The slot is clamped, so 7 reads slot 2. The last step of the countdown can end below zero,
    /// which is cut off here.
    /// </summary>
    public float RemainingOf(int slot) => Math.Max(0, cooldowns[Math.Clamp(slot, 0, 2)]);

    public float Ability1ReadyNormalized => Ready(0);
    public float Ability2ReadyNormalized => Ready(1);

    /// <summary>
    /// Runs from 0, just used, to 1, ready: 3 seconds left of 12 give 0.75. The first test keeps a
    /// cooldown of zero from being a divisor.
    /// </summary>
    float Ready(int slot) => CooldownOf(slot) <= 0.01f ? 1 : 1 - Math.Clamp(RemainingOf(slot) / CooldownOf(slot), 0, 1);

    protected override void OnStart() => Bind();

    protected override void OnSpawn() => Bind();

    /// <summary>
    /// Runs at start and again at spawn, so it must stay harmless when repeated.
    /// </summary>
    void Bind()
    {
        classId = PlayerShipChoice.SelectedClass;
        Get<ShipResource>()?.ConfigureForClass(classId);
    }

    protected override void OnUpdate()
    {
        // By reference, because the loop has to change the array's own values.
        foreach (ref var left in cooldowns.AsSpan())
            if (left > 0)
                left -= Clock.Delta;
    }

    /// The captain's order. No ability has an effect, so nothing is asked of the server.
    public void Cast(int slot) { }

    [ServerCall("cast", 10, 20)]
    public partial void CastServerRpc(int slot, ulong target);

    void OnCastServerRpc(in Caller caller, int slot, ulong target) => Get<CaptainProfile>()?.ServerActionCancelsLeave("used an ability");
}
