/*
 * Takes a broadside from the owner's order to the picture on the screens. TryFire picks a target,
 * tests what the owner can know and starts his cooldown; then it resolves the volley directly on a
 * server, asks for it through FireServerRpc, or only previews it when the ship isn't spawned.
 * ResolveVolley tests again with the server's own state, rolls the guns, takes the ammunition,
 * applies the damage and sends the result out. The client call corrects the owner's cooldown and
 * shows the volley.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World;

namespace Harrowdeep.Combat;

/// Broadsides: asked for by the owner, resolved on the sea server, shown to everyone.
public sealed partial class ShipCannonBattery
{
    /// The owner waits a little longer than the server demands, so that no honest shot comes too early.
    const float OwnerPatience = 0.98f,
        ServerPatience = 0.9f;
    const float Sight = 200,
        PreviewDamage = 77;
    const double HintEvery = 15,
        GunHintEvery = 60;
    const float PiercingShare = 0.4f; // of a cursed ball's damage, past the shield

    /// <summary>
    /// Times on the server's clock, unlike cooldown, which is a number of seconds left.
    /// </summary>
    double serverReady,
        hintAt,
        gunHintAt;
    string hinted = "";

    static double ServerTime => NetSession.Current.ServerTime;

    public void Fire() => TryFire(null);

    /// At this ship, else at the chosen one.
    public void TryFire(ShipHullHealth? wanted)
    {
        Targeting.Refresh();
        // A given target that is sunk, out of sight or too far becomes null and ends the call; it
        // isn't replaced by the chosen one.
        if (wanted)
            wanted = wanted.IsSunk || !FogOfWar.CanSee(wanted) || Vector3.Distance(wanted.Position, Position) >= Sight ? null : wanted;
        else
            wanted = Targeting.Current;
        if (!wanted)
            return;
        if (IsMonster(wanted))
        {
            ThrowHarpoon(wanted);
            return;
        }
        if (cooldown > 0 || GapTo(wanted) > EffectiveRange)
            return;
        // Also ends the standing attack, which would otherwise try again and repeat the message.
        if (captain && captain.GuildId is { Length: > 0 } guild && GuildIslands.TowerGuildAt(wanted.Position) == guild)
        {
            AutoAttack = false;
            ShipLoadout.Toast("This tower guards your guild's island", false);
            return;
        }
        // Set before the server has answered, so a volley that it turns down still costs the owner
        // this wait.
        cooldown = CooldownSeconds;
        LastFiredAt = Clock.Time;
        if (!IsSpawned)
            FirePreview(wanted);
        else if (!wanted.IsSpawned)
            return;
        else if (IsServer)
            ResolveVolley(wanted.Net.Id, wanted.LifeId);
        else
            FireServerRpc(wanted.Net.Id, wanted.LifeId);
    }

    void FirePreview(ShipHullHealth target) => Show(target, target.ApplyDamage(PreviewDamage, ShipHullHealth.Nobody));

    [ServerCall("fire", 10, 20)]
    public partial void FireServerRpc(ulong target, uint life);

    void OnFireServerRpc(in Caller caller, ulong target, uint life)
    {
        // Comes before the tests, so even an order that leads to no volley cancels the leave.
        captain.OrNull()?.ServerActionCancelsLeave("opened fire");
        ResolveVolley(target, life);
    }

    /// A volley in which no gun reaches or has a ball left costs nothing; one that only misses costs everything.
    void ResolveVolley(ulong targetId, uint life)
    {
        var now = ServerTime;
        if (!IsServer || now < serverReady || hull.IsSunk || TargetOf(targetId, life) is not { } target)
            return;
        if (target.PvpBlockedFrom(hull) || ShipLoadout.IsStealthed(target))
            return;
        if (IsMonster(target))
        {
            Hint("Cannonballs bounce off sea monsters: throw harpoons (menu 5)", now);
            return;
        }
        if (GuildIslands.WhySpared(target, OwnerId) is { } spared)
        {
            Hint(spared, now);
            return;
        }
        // The owner tests against the bare range; here the range is multiplied by Tolerance, as
        // the two sides may see the ships in slightly different places.
        var gap = GapTo(target);
        if (!loadout || gap > EffectiveRange * Volley.Tolerance || CaptainRegistry.Get(OwnerId)?.Profile is not { } profile)
            return;
        if (!loadout.Has(loadout.SelectedAmmo) && !loadout.ServerFallbackAmmo())
            return;

        // Read only after the fallback has had its turn, so that a changed selection counts. The
        // same index then serves for the shots, the consumption, the effects and the client call.
        var loaded = loadout.SelectedAmmo;
        var ammo = LoadoutCatalog.All[loaded];
        // DamageScale adds the design's bonus to 1 and then multiplies: a bonus of 0.1 and a
        // multiplier of 1.2 give 1.32. The crew's hit bonus is in percent and counts only against
        // ships that aren't players'.
        var volley = new Volley
        {
            Ammo = ammo,
            Gap = gap,
            Shots = loadout.IsUnlimited(loaded) ? long.MaxValue : loadout.Count(loaded),
            RangeBonus = Crew.CannonRange,
            RangeFactor = loadout.RangeMultiplier,
            HitBonus = loadout.HitBonus + (target.IsPlayerShip ? 0 : Crew.NpcHitPct / 100),
            CritChanceBonus = loadout.CritChanceBonus + ammo.CritBonus,
            CritDamageBonus = loadout.CritDamageBonus,
            DamageScale = (1 + DesignCatalog.DamageBonus(profile, ammo.Id)) * loadout.DamageMultiplier,
            IsAtPlayer = target.IsPlayerShip,
        };
        volley.Fire(profile.cannons, VolleyDice());
        if (volley.Fired == 0)
            return;
        // Changes the damage before it is applied, so the rewards and the clients get the changed
        // result.
        if (target.Commission is { IsEvent: true })
            volley.Damage = AgainstEventShip(target, volley.Damage, ammo, profile, now);

        // From here on the volley is paid for, hit or miss.
        serverReady = now + AmmoReload(ammo) * ServerPatience;
        loadout.ServerConsume(loaded, volley.Fired);
        loadout.ServerOnVolley();
        HintAtGuns(target, profile, now);
        target.ServerMarkAttacked(OwnerId);
        // Of 200 damage with this ammunition, 80 go past the shield.
        var pastShield = ammo.Id == "voodoo_doom" ? PiercingShare : 0;
        var dealt = target.ApplyShot(volley.Damage, OwnerId, Position, GameBalanceManager.Settings.playerProjectileSpeed, pastShield);
        if (dealt > 0)
            loadout.ServerApplyAmmoEffects(target, loaded, volley.Hits);
        captain.OrNull()?.ServerCombatRewards(dealt, volley.ElitePoints, volley.BestHit, loaded, volley.Fired, volley.Xp);
        VolleyClientRpc(targetId, dealt, volley.Fired, volley.Hits, volley.Crits, loaded, CannonFx);
    }

    /// Why no shot was fired. Guns that fire by themselves would ask again and again.
    void Hint(string why, double now)
    {
        // Only the same reason is held back: given at 100, it comes again from 115, while a
        // different one is sent at once.
        if (now < hintAt && why == hinted)
            return;
        (hintAt, hinted) = (now + HintEvery, why);
        loadout.OrNull()?.ServerNotice(why, false);
    }

    /// With the guns of the first day a fight with the weakest ship takes ten minutes, and is lost.
    void HintAtGuns(ShipHullHealth target, ProfileData profile, double now)
    {
        // One mounted gun of another type is enough to keep the hint away.
        if (
            now < gunHintAt
            || target.IsPlayerShip
            || profile.cannons.Exists(static guns => guns.equipped > 0 && guns.type != StarterProfile.FirstCannon)
        )
            return;
        gunHintAt = now + GunHintEvery;
        loadout.OrNull()?.ServerNotice("Your 12-Pounders hardly scratch her: buy 50-Pounders and mount them alone", false);
    }

    /// Nothing that clients know, such as ship and time, tells beforehand what will hit.
    static Dice VolleyDice() => new(Dice.Shared.Next());

    /// <summary>
    /// ReloadPct is a fraction: with a cooldown of 10 seconds, 0.2 and no ReloadAdd, the reload is
    /// 12. The server then accepts the next volley after 10.8 seconds, and the owner waits 11.76.
    /// </summary>
    float AmmoReload(LoadoutEntry? ammo) => ammo == null ? CooldownSeconds : ammo.ReloadAdd + CooldownSeconds * (1 + ammo.ReloadPct);

    [ClientCall]
    public partial void VolleyClientRpc(ulong target, float dealt, int fired, int hits, int crits, int ammo, string? cannonFx);

    void OnVolleyClientRpc(ulong targetId, float dealt, int fired, int hits, int crits, int ammo, string? cannonFx)
    {
        if (App.Headless || NetObject.Find(targetId).OrNull()?.Get<ShipHullHealth>() is not { } target)
            return;
        // An index outside the catalogue gives null, which means the plain reload and the "round"
        // look.
        var loaded = ammo >= 0 && ammo < LoadoutCatalog.All.Length ? LoadoutCatalog.All[ammo] : null;
        // Can only lengthen the wait that TryFire began, never shorten it.
        if (IsOwner)
            cooldown = Math.Max(cooldown, AmmoReload(loaded) * OwnerPatience);
        Show(
            target,
            dealt,
            new VolleyStyle
            {
                Ammo = loaded?.Fx is { Length: > 0 } effect ? effect : "round",
                Cannon = cannonFx ?? "",
                HitFraction = fired > 0 ? (float)hits / fired : 0,
                Crit = crits > 0,
            }
        );
    }

    /// <summary>
    /// The style reaches NavalFx only; the pool's plain balls show the damage without it.
    /// </summary>
    void Show(ShipHullHealth target, float dealt, VolleyStyle? style = null)
    {
        if (App.Headless)
            return;
        if (NavalFx.Available)
            NavalFx.Ensure().FireBroadside(Object, target.Object, dealt, impactFx: true, 0, style);
        else
            ProjectilePool.Ensure().FireVolley(Object, target.Object, dealt);
    }
}
