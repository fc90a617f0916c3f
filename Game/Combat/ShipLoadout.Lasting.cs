using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Npc;

namespace Harrowdeep.Combat;

/// What goes on after a blow: burns, ice and poison on others, charges of what is switched on, and lights that go out.
public sealed partial class ShipLoadout
{
    const float BurnFor = 5,
        BurnEvery = 1,
        BurnDamage = 15;
    const float FrozenSpeed = 0.2f,
        FrozenFor = 2;

    /// By ship and life: whoever comes back does not pay for the last fight.
    readonly Dictionary<(ShipHullHealth Ship, uint Life), double> burning = [];

    /// After a volley, with the number of its balls that hit.
    public void ServerApplyAmmoEffects(ShipHullHealth target, int ammo, int hits)
    {
        if (!IsServer || !target || target.IsSunk || hits < 1 || ammo < 0 || ammo >= catalog.Length)
            return;
        var entry = catalog[ammo];
        if (entry.Burns)
            StartBurn(target);
        if (entry is { DotTicks: > 0, DotDamage: > 0 })
            StartRoutine(Gnaw(target, entry.DotDamage * hits, entry.DotTicks, entry.DotInterval));
        if (entry.FreezeChance <= 0 || !Dice.Shared.Chance(1 - Math.Pow(1 - entry.FreezeChance, hits)))
            return;
        StartRoutine(
            Freeze(
                target,
                BallFlight.SecondsToTell(Vector3.Distance(Position, target.Position), GameBalanceManager.Settings.playerProjectileSpeed)
            )
        );
    }

    /// When the ball has hit.
    IEnumerator<Wait> Freeze(ShipHullHealth target, float flight)
    {
        var life = target.LifeId;
        yield return Wait.For(flight);
        if (!IsInLife(target, life))
            yield break;
        target.Get<NpcShipPatrol>()?.Slow(FrozenSpeed, FrozenFor);
        Tell(target, Told.Frozen, "Frozen!");
    }

    IEnumerator<Wait> Gnaw(ShipHullHealth target, float damage, int ticks, float every)
    {
        var life = target.LifeId;
        for (var i = 0; i < ticks; i++)
        {
            yield return Wait.For(every);
            if (!IsInLife(target, life))
                yield break;
            Hurt(target, damage);
        }
    }

    /// A new hit makes a burn last longer; there is never a second one.
    public void StartBurn(ShipHullHealth target)
    {
        if (!IsServer)
            return;
        var key = (target, target.LifeId);
        var isNew = !burning.ContainsKey(key);
        burning[key] = Now + BurnFor;
        if (isNew)
            StartRoutine(Burn(key));
    }

    IEnumerator<Wait> Burn((ShipHullHealth Ship, uint Life) key)
    {
        while (IsInLife(key.Ship, key.Life) && Now < burning[key])
        {
            yield return Wait.For(BurnEvery);
            if (IsInLife(key.Ship, key.Life))
                Hurt(key.Ship, BurnDamage);
        }
        burning.Remove(key);
    }

    static bool IsInLife(ShipHullHealth ship, uint life) => ship && !ship.IsSunk && ship.LifeId == life;

    void Hurt(ShipHullHealth target, float damage)
    {
        // Asked here too: once the captain's connection has dropped, nobody else knows whose fire it is.
        if (target.PvpBlockedFrom(hull))
            return;
        var dealt = target.ApplyDamage(damage, OwnerId);
        if (dealt > 0)
            DotClientRpc(target.Net.Id, dealt);
    }

    /// One charge for each broadside.
    public void ServerOnVolley() => SpendToggles(static entry => entry.OnVolley);

    /// One charge for each hit taken.
    public void ServerOnHit() => SpendToggles(static entry => entry.OnHit);

    void SpendToggles(Predicate<LoadoutEntry> isSpent)
    {
        if (!IsServer)
            return;
        for (var k = Running.Count - 1; k >= 0; k--)
        {
            var i = running[k];
            if (!catalog[i].Toggle || !isSpent(catalog[i]) || IsUnlimited(i))
                continue;
            Spend(i);
            if (Counts[i] > 0)
                continue;
            BuffEnd[i] = 0;
            ServerNotice($"Out of {catalog[i].Name}", false);
        }
    }

    void OnAnyDamage(ShipHullHealth hit, ulong attacker, float dealt)
    {
        if (attacker == OwnerId && hit != hull && Stealthed)
            BreakStealth("you attacked");
    }

    void BreakStealth(string why)
    {
        foreach (var i in (ReadOnlySpan<int>)[LoadoutCatalog.TortugaLight, LoadoutCatalog.AdminTortugaLight])
        {
            if (!BuffActive(i))
                continue;
            BuffEnd[i] = 0;
            ServerNotice($"{catalog[i].Name} went out: {why}", false);
        }
    }

    [ClientCall]
    public partial void DotClientRpc(ulong target, float dealt);

    [ClientCall]
    public partial void RocketClientRpc(ulong target, float dealt, int item);

    void OnDotClientRpc(ulong target, float dealt) => ShowDamage(target, dealt, 0.8f);

    void OnRocketClientRpc(ulong target, float dealt, int item) => ShowRocket(target, dealt, item);

    static void ShowDamage(ulong target, float dealt, float life)
    {
        if (!App.Headless && NetObject.Find(target).OrNull() is { } at)
            CombatFxPool.Ensure().SpawnDamageText(at.Position + new Vector3(0, 4, 0), dealt, life, at.Object);
    }
}
