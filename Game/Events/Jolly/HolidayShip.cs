/*
 * Pays for a holiday ship by what each attacker did to her. Hurt adds up the hits in a tally while
 * she floats, and Pay turns that tally into a bounty, a chest for the top entry and a
 * proclamation. The amounts come from her Design, the rules for sharing from JollyRogerDay.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Hunts;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events.Jolly;

/// Freedom or Freedom II at sea: everybody's, and paid by shares.
sealed class HolidayShip(JollyRogerDay day, HolidayShip.Design design, SeaWorld.Region waters) : Commission
{
    /// What the holiday knows of each of the two.
    public sealed record Design(string Id, string Label, int LastMap, long Xp, long Pearls, long Crystals, string Prize);

    // csharpier-ignore
    public static readonly Design[] Both =
    [
        new(JollyRogerDay.FreedomId,  "Freedom",    20, 250_000, 250_000, 150, "ev_unity"),
        new(JollyRogerDay.Freedom2Id, "Freedom II", 45, 500_000, 500_000, 300, JollyRogerDay.Legacy),
    ];

    readonly DamageTally tally = new();

    public SeaWorld.Region Waters => waters;

    public override bool IsEvent => true;

    public override void Hurt(ShipHullHealth ship, ulong attacker, float done)
    {
        tally.Add(attacker, done);
        // Rounded up, so a hit of 0.2 counts as 1 for quests, while the tally keeps the exact
        // figure. An attacker without a captain or ship is passed over here but stays in the
        // tally.
        CaptainRegistry.Get(attacker)?.Ship.OrNull()?.ServerQuestEvent("ship_damage", (long)MathF.Ceiling(done));
    }

    /// Whoever did most finds a Lion Chest.
    public override void Pay(ShipHullHealth sunk)
    {
        // Comes before the check below, so that the day hears of the loss even if nobody is to be
        // paid.
        day.Lose(sunk);
        if (tally.Entries.Count == 0)
            return;
        var bounty = new Bounty
        {
            Ship = design.Label,
            Reward = $"{JollyRogerDay.Title} {design.Label}",
            Ledger = JollyRogerDay.EventId,
            Key = "jrd",
            LastShot = design.Label + " Last Shot",
            Xp = design.Xp,
            Pearls = design.Pearls,
            Crystals = design.Crystals,
            LeastShare = JollyRogerDay.MinShare,
            Design = DesignCatalog.Find(design.Prize),
            PearlsInstead = JollyRogerDay.DesignFallbackPearls,
        };
        var paid = bounty.Pay(sunk, tally, out var prize);
        var top = tally.Entries.MaxBy(static entry => entry.Damage)!;
        // If Present finds nobody under that uid, the chest is not granted, and it doesn't pass to
        // the second.
        Bounty.Present(top.Uid)?.Ship!.ServerGrantItem(LionChests.Id, 1, JollyRogerDay.EventId, design.Label + " Most Damage");
        day.Proclaim(bounty.Tell(prize, tally, design.Label), paid);
    }
}
