/*
 * Throws one harpoon at a sea monster, from the local request to the display of the hit.
 * ThrowHarpoon starts the local reload and passes on the target and its life; ResolveHarpoon
 * checks them again by the server's clock, spends the harpoon and does the damage;
 * HarpoonClientRpc then carries the result to be shown. harpoonCooldown paces the local side,
 * while serverHarpoonReady decides whether a request counts.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Magic;
using Harrowdeep.Combat.Wounds;

namespace Harrowdeep.Combat;

/// Harpoons: one at a time, and the only thing that hurts a sea monster.
public sealed partial class ShipCannonBattery
{
    const float FastestHarpoon = 1,
        HitHeight = 4;

    double serverHarpoonReady;

    /// <summary>
    /// OnUpdate takes off a whole frame at a time, so the field can end slightly below zero.
    /// </summary>
    public float HarpoonCooldownRemaining => Math.Max(0, harpoonCooldown);

    /// Seconds; the crew can only shorten them.
    public float HarpoonReloadNow => Math.Max(FastestHarpoon, LoadoutCatalog.HarpoonReload + Math.Min(0, Crew.HarpoonReloadS));

    void ThrowHarpoon(ShipHullHealth monster)
    {
        if (harpoonCooldown > 0 || !IsSpawned || !monster.IsSpawned || GapTo(monster) > LoadoutCatalog.HarpoonRange)
            return;
        harpoonCooldown = HarpoonReloadNow;
        LastFiredAt = Clock.Time;
        if (IsServer)
            ResolveHarpoon(monster.Net.Id, monster.LifeId);
        else
            HarpoonServerRpc(monster.Net.Id, monster.LifeId);
    }

    [ServerCall("harpoon", 6, 12)]
    public partial void HarpoonServerRpc(ulong target, uint life);

    void OnHarpoonServerRpc(in Caller caller, ulong target, uint life)
    {
        captain.OrNull()?.ServerActionCancelsLeave("threw a harpoon");
        ResolveHarpoon(target, life);
    }

    void ResolveHarpoon(ulong targetId, uint life)
    {
        var now = ServerTime;
        if (!IsServer || now < serverHarpoonReady || hull.IsSunk || !loadout)
            return;
        if (
            TargetOf(targetId, life) is not { } target
            || !IsMonster(target)
            || GapTo(target) > LoadoutCatalog.HarpoonRange * Volley.Tolerance
        )
            return;
        // Null or a negative index means there is nothing to throw.
        if (loadout.ServerHarpoonToThrow() is not (>= 0 and var harpoon))
        {
            loadout.ServerNotice("No harpoons: buy them in the Shop (Harpoons)", false);
            return;
        }
        // Set only after the refusals above, so a refused throw costs neither harpoon nor server
        // reload.
        serverHarpoonReady = now + HarpoonReloadNow * ServerPatience;
        loadout.ServerConsume(harpoon, 1);
        // Marked before the shot, because ApplyShot returns early when the damage is refused and
        // then does not note the attacker.
        target.ServerMarkAttacked(OwnerId);
        var damage = LoadoutCatalog.All[harpoon].HarpoonDamage * loadout.DamageMultiplier;
        var dealt = target.ApplyShot(damage, OwnerId, Position, BallFlight.Harpoon);
        captain.OrNull()?.ServerCombatRewards(dealt, 0, dealt, harpoon, 1, 0);
        HarpoonClientRpc(targetId, dealt, harpoon);
    }

    [ClientCall]
    public partial void HarpoonClientRpc(ulong target, float dealt, int harpoon);

    void OnHarpoonClientRpc(ulong targetId, float dealt, int harpoon)
    {
        if (App.Headless || NetObject.Find(targetId).OrNull() is not { } target)
            return;
        // Max keeps whichever wait is longer, so the answer cannot shorten a reload already
        // running.
        if (IsOwner)
            harpoonCooldown = Math.Max(harpoonCooldown, HarpoonReloadNow * OwnerPatience);
        var seen = SeenHull.On(target.Object);
        // Hits takes the same amount back, so both branches below have to lead to it.
        seen?.Await(dealt);
        if (ItemFx.Available)
            ItemFx.Ensure().Harpoon(Object, target.Object, Hits);
        else
            Hits();

        void Hits()
        {
            seen?.Take(dealt);
            // ItemFx may run this later, when the target can already be gone.
            if (dealt > 0.01f && target)
                CombatFxPool
                    .Ensure()
                    .SpawnDamageText(target.Position + new Vector3(0, HitHeight, 0), dealt, 0.95f, target.Object, Position);
        }
    }
}
