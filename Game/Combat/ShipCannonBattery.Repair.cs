/*
 * Fires the repair cannons at a chosen friend, by hand or as a standing order. FireRepair checks
 * reload and reach locally, then the request goes to ResolveRepair, which repeats the checks on
 * the server, rolls the volley, heals the target, and pays out ammunition and rewards.
 * RepairVolleyClientRpc brings the outcome back to be drawn. As with the other guns,
 * repairCooldown is the local reload and serverRepairReady the one that binds.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;
using Harrowdeep.UI;

namespace Harrowdeep.Combat;

/// Repair cannons: their balls mend a fellow captain's hull.
public sealed partial class ShipCannonBattery
{
    static readonly Colour mended = new(0.5f, 1, 0.55f);

    double serverRepairReady;

    /// The owner's standing order to mend the chosen friend.
    public bool AutoRepair { get; set; }

    public float RepairCooldownRemaining => Math.Max(0, repairCooldown);

    /// <summary>
    /// Null without repair guns, without a friend, or when the friend is sunk or is this very ship.
    /// </summary>
    public ShipHullHealth? RepairTarget => RepairGuns > 0 && Targeting.Friend is { IsSunk: false } friend && friend != hull ? friend : null;

    public bool RepairInReach => RepairTarget.OrNull() is { } friend && GapTo(friend) <= RepairRange;

    public void FireRepair()
    {
        if (repairCooldown > 0 || !IsSpawned || !RepairInReach || RepairTarget.OrNull() is not { IsSpawned: true } friend)
            return;
        repairCooldown = RepairCooldownSeconds;
        LastFiredAt = Clock.Time;
        if (IsServer)
            ResolveRepair(friend.Net.Id, friend.LifeId);
        else
            RepairServerRpc(friend.Net.Id, friend.LifeId);
    }

    /// <summary>
    /// Runs each frame while AutoRepair is on. The order ends when the target is lost or sound, but
    /// not when she is merely out of reach: FireRepair then does nothing and is tried again next
    /// frame.
    /// </summary>
    void KeepRepairing()
    {
        if (RepairTarget.OrNull() is not { } friend)
            AutoRepair = false;
        else if (friend.IsSound)
        {
            AutoRepair = false;
            ShipLoadout.Toast($"{AsIs.Wrap(friend.Name.Replace("PlayerShip_", ""))}: the hull is sound", true);
        }
        else if (repairCooldown <= 0)
            FireRepair();
    }

    [ServerCall("repairfire", 6, 12)]
    public partial void RepairServerRpc(ulong target, uint life);

    void OnRepairServerRpc(in Caller caller, ulong target, uint life)
    {
        captain.OrNull()?.ServerActionCancelsLeave("fired the repair cannons");
        ResolveRepair(target, life);
    }

    void ResolveRepair(ulong targetId, uint life)
    {
        var now = ServerTime;
        if (!IsServer || now < serverRepairReady || hull.IsSunk || !loadout)
            return;
        // The life has to match as well, so a request aimed at a ship before she sank does not
        // mend her in her next life.
        if (TargetOf(targetId, life) is not { IsPlayerShip: true } target || target.IsSound)
            return;
        if (!target.MayBeHelpedBy(hull))
        {
            loadout.ServerNotice("In PvP waters the repair cannons only mend captains of your guild", false);
            return;
        }
        var gap = GapTo(target);
        if (gap > RepairRange * Volley.Tolerance || CaptainRegistry.Get(OwnerId)?.Profile is not { } profile)
            return;
        if (loadout.ServerRepairAmmo() is not (>= 0 and var loaded))
        {
            loadout.ServerNotice("No Repair Ammunition: buy it at the Chandlery", false);
            return;
        }
        // Shots caps the volley at the balls in stock; unlimited ammunition gets the largest long
        // instead.
        var volley = new RepairVolley
        {
            Ammo = LoadoutCatalog.All[loaded],
            Gap = gap,
            RangeBonus = Crew.CannonRange,
            Shots = loadout.IsUnlimited(loaded) ? long.MaxValue : loadout.Count(loaded),
        };
        volley.Fire(profile.cannons, VolleyDice());
        // Leaving here spends no ammunition and starts no reload.
        if (volley.Fired == 0)
            return;

        serverRepairReady = now + RepairCooldownSeconds * ServerPatience;
        // Balls that miss are paid for too: the count is of those fired, not those landed.
        loadout.ServerConsume(loaded, volley.Fired);
        var healed = target.Heal(volley.Mended);
        // Mending what was whole earns nothing.
        var share = volley.Mended > 0 ? Math.Clamp(healed / volley.Mended, 0, 1) : 0;
        // Elite points shrink with the healing that had no room. If the volley could mend 400 and
        // the hull lacked only 100, healed is 100, the share 0.25, and a quarter of the points is
        // paid.
        captain.OrNull()?.ServerCombatRewards(0, volley.ElitePoints * share, 0, loaded, volley.Fired, 0);
        Log.Info($"Repair volley {Name} -> {target.Name}: {volley.Fired} fired, {volley.Hits} landed, +{healed:0} hull ({volley.Ammo.Id})");
        RepairVolleyClientRpc(targetId, healed, volley.Fired, volley.Hits, loaded);
    }

    [ClientCall]
    public partial void RepairVolleyClientRpc(ulong target, float healed, int fired, int hits, int ammo);

    void OnRepairVolleyClientRpc(ulong targetId, float healed, int fired, int hits, int ammo)
    {
        if (App.Headless || NetObject.Find(targetId).OrNull()?.Get<ShipHullHealth>() is not { } target)
            return;
        // The owner's wait is set again from the server's answer, but never made shorter than what
        // is left.
        if (IsOwner)
            repairCooldown = Math.Max(repairCooldown, RepairCooldownSeconds * OwnerPatience);
        // Drawn as a volley that does 0 damage. With 8 fired and 6 landed HitFraction is 0.75; the
        // cast prevents integer division, which would give 0.
        Show(
            target,
            0,
            new VolleyStyle
            {
                Ammo = "repair",
                Cannon = "repair",
                HitFraction = fired > 0 ? (float)hits / fired : 0,
            }
        );
        // The volley is still seen, but a gain such as 0.3 would read as 0 on the label.
        if (healed <= 0.5f)
            return;
        var above = new Vector3(0, GameBalanceManager.Settings.playerMuzzleHeight + 6, 0);
        CombatFxPool.Ensure().SpawnLabel(target.Position + above, L10n.F("+{0:N0} hull", healed), mended, 1.4f, target.Object);
    }
}
