using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Events.Hunts;

/// What a hunted ship pays: everybody who wore her down by his share, and a design to whoever fired the last shot.
sealed record Bounty
{
    const long LargestPool = 1_000_000_000_000_000;

    public required string Ship { get; init; }
    public required string Reward { get; init; } // as captains read of it
    public required string Ledger { get; init; } // begins the reasons of its lines
    public required string Key { get; init; }
    public string LastShot { get; init; } = "Last Shot"; // what his prize is for

    public long Gold { get; init; }
    public long Xp { get; init; }
    public long Pearls { get; init; }
    public long Crystals { get; init; }
    public float LeastShare { get; init; }
    public DesignDef? Design { get; init; }

    /// For who has the design.
    public long PearlsInstead
    {
        get;
        init => field = Math.Clamp(value, 0, LargestPool);
    }

    /// What became of the last shot.
    public enum Prize
    {
        None,
        Design,
        Pearls,
    }

    /// Answers who was paid, and what became of the last shot. A share of somebody who has left is lost.
    public List<Captain> Pay(ShipHullHealth sunk, DamageTally tally, out Prize prize)
    {
        var paid = new List<Captain>();
        foreach (var entry in tally.Entries)
        {
            var share = tally.ShareOf(entry);
            if (share < LeastShare || Present(entry.Uid) is not { } captain)
                continue;
            var key = $"{Key}:{Captain.ServerRunId}:{sunk.LifeId}:{entry.Uid}";
            captain.Ship!.ServerGrantEventReward(key, Reward, Part(Gold), Part(Xp), Part(Pearls));
            captain.Ship.ServerGrantCrystals(Part(Crystals), Ledger, Ship);
            paid.Add(captain);

            long Part(long pool) => (long)(share * Math.Clamp(pool, 0, LargestPool));
        }
        prize = Prize.None;
        if (Design == null || Present(tally.LastHit) is not { } last)
            return paid;
        prize = Award(last, Design);
        paid.Remove(last);
        paid.Insert(0, last);
        return paid;
    }

    /// For everybody at sea. `who` went down: "A Crimson Crusader".
    public string Tell(Prize prize, DamageTally tally, string who)
    {
        var winner = AsIs.Wrap(Present(tally.LastHit)?.Profile.name ?? "");
        return prize switch
        {
            Prize.Design => $"{who} is sunk! {winner} fired the last shot and wins the {Design!.Name} design!",
            Prize.Pearls =>
                $"{who} is sunk! {winner} fired the last shot and already owns the {Design!.Name}: {PearlsInstead:N0} pearls instead.",
            _ => $"{who} is sunk! Rewards for every captain who fought her.",
        };
    }

    /// At sea, connected or waited for.
    public static Captain? Present(string uid) => CaptainRegistry.AtSea(uid) is { } captain && captain.Ship ? captain : null;

    Prize Award(Captain captain, DesignDef design)
    {
        var ship = captain.Ship!;
        if (ship.ServerGrantDesign(design, Ledger, LastShot))
        {
            ship.ServerHoistDesign(design, Ledger);
            return Prize.Design;
        }
        var key = $"{Key}_fallback:{Captain.ServerRunId}:{design.Id}:{captain.Profile.uid}:{Clock.Utc.Ticks}";
        ship.ServerGrantEventReward(key, Reward + " Last Shot", 0, 0, PearlsInstead);
        ship.Get<ShipLoadout>()?.ServerNotice($"{LastShot}: you already own the {design.Name}: +{PearlsInstead:N0} pearls", true);
        return Prize.Pearls;
    }
}
