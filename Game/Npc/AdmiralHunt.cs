/*
 * Tallies the damage done to one admiral and, when she sinks, splits the rule's gold, xp and
 * pearls by share. Hurt fills the tally during the fight, Attackers reads it for ships that can be
 * targeted, and the public Pay settles it, calling the private Pay for each captain still at sea.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Npc;

/// An admiral is everybody's, and pays all who wore her down by their shares.
sealed class AdmiralHunt(NpcType kind, NpcCatalog.AdmiralRule rule) : Commission
{
    readonly DamageTally tally = new();

    public override bool IsEverybodys => true;

    public override void Hurt(ShipHullHealth ship, ulong attacker, float done) => tally.Add(attacker, done);

    /// The captains' ships that have hurt her and can still be fought.
    public void Attackers(List<ShipHullHealth> found)
    {
        foreach (var entry in tally.Entries)
        {
            var ship = CaptainRegistry.AtSea(entry.Uid)?.Ship.OrNull()?.Get<ShipHullHealth>();
            if (ship is { IsSunk: false } && !ShipLoadout.IsStealthed(ship))
                found.Add(ship);
        }
    }

    /// Whoever has left the sea by now is paid nothing; his share stays his.
    public override void Pay(ShipHullHealth sunk)
    {
        // With no damage on record, the last attacker is entered, so that the sinking still has
        // somebody to pay.
        if (tally.Entries.Count == 0)
            tally.Add(sunk.LastAttacker, 1);
        var present = tally.Entries.Where(static entry => CaptainRegistry.AtSea(entry.Uid)?.Ship).ToArray();
        // Chosen among those present: if the hardest hitter has left, the crew reward goes to the
        // next. Null when nobody is present, but then the loop doesn't run.
        var top = present.MaxBy(static entry => entry.Damage);
        foreach (var entry in present)
            Pay(CaptainRegistry.AtSea(entry.Uid)!.Ship!, tally.ShareOf(entry), isTop: entry == top);

        var captains = tally.Entries.Count;
        Log.Info($"{kind.name} reward: {captains} captain(s) fought, {present.Length} paid");
        if (SeaWorld.ZoneAt(sunk.Position)?.code is not { } zone)
            return;
        var news = captains < 2 ? $"{kind.name} has been sunk in {zone}!" : $"{kind.name} has been sunk in {zone} by {captains} captains!";
        EventManager.AnnounceNear(zone, kind.name, news);
    }

    void Pay(CaptainProfile captain, float share, bool isTop)
    {
        captain.ServerGrantAdmiralReward(
            kind.name,
            Part(rule.gold),
            Part(rule.xp),
            Part(rule.pearls),
            share,
            tally.Entries.Count,
            hasLoot: true
        );
        if (isTop && rule.crew.Length > 0)
            captain.ServerGrantCrew(rule.crew, rule.crewDays, "admiral:" + kind.name);

        // Each pool is rounded by itself, halves to the even number: a share of 0.25 in 10 pays 2,
        // and three thirds of 100 pay 99.
        long Part(long pool) => (long)Math.Round((double)share * pool);
    }
}
