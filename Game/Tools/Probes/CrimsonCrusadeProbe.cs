/*
 * Takes the Crusade from its poster to its end on one client and checks each stage. Play runs the
 * stages in a fixed order: poster, balance change, event on, search, fight, sinking, event off.
 * Search fills `seen` with every Crusader's last known place, and Play goes back to those places
 * until one ship is close enough to fight. That ship is handed to Fight, which needs her afloat,
 * and then to Sink, which compares the purse before and after.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.UI.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// The Crimson Crusade, with its poster and a change of the balance while all play: how its ships are found, fight and pay.
public sealed partial class CrimsonCrusadeProbe : HuntProbe
{
    /// <summary>
    /// Tuned has to differ from the usual VoodooBase, or Tune's first wait would end at once and
    /// prove nothing about the sync.
    /// </summary>
    const float Tuned = 2611,
        SearchStep = 0.6f, // of a region's half
        InReach = 260;
    /// <summary>
    /// A round is nine places of 2.5 s each, so three rounds take 67.5 s at the least.
    /// </summary>
    const int Rounds = 3,
        Volleys = 6;
    /// <summary>
    /// 97 % of the 10 000 000 gold and 500 000 pearls that the poster promises for the damage, so
    /// the captain has to do nearly all of it himself.
    /// </summary>
    const long LeastGold = 9_700_000,
        LeastPearls = 485_000;

    /// <summary>
    /// Keyed by the ship's name: one met again overwrites her entry with her newer place and isn't
    /// counted twice.
    /// </summary>
    readonly Dictionary<string, (float Hull, Vector3 Place)> seen = [];

    protected override string Run => "crusade";
    protected override string EventId => CrimsonCrusade.EventId;

    /// A place as the sea chart names it.
    [GeneratedRegex(@"\b\d{2} [A-C][A-Z]\b")]
    private static partial Regex Cell { get; }

    static string Card => Zone.Replace("\n", " / ");

    protected override ResultLine Result(bool ok, string log) => new ResultLine().ExactTime().Flag("ok", ok).Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(ReadPoster());
        yield return Wait.For(Tune());

        yield return Wait.For(Begin("crusade on"));
        // The card may say that ships are afloat but not where: a chart cell in its text, such as
        // "07 BK", matches Cell and fails the check.
        Check(
            IsTold && Zone.Contains("afloat", StringComparison.Ordinal) && !Cell.IsMatch(Zone),
            $"card '{Card}', announced '{EventHud.LastAnnouncement}'"
        );
        yield return Wait.For(Snap("01_card", 2));

        yield return Wait.For(Search());
        var found = (ShipHullHealth?)null;
        foreach (var (_, place) in seen.Values)
        {
            var beside = place + 60 * Vector3.UnitX;
            // The condition of the wait below also stores the foe. If 6 s pass without one,
            // `found` stays empty and the next place has its turn.
            Motor.DevTeleport(beside, Quaternion.Identity);
            // Not one that he is about to lose sight of.
            yield return MapTravel.Patiently(() => Flat(Ship.Position - beside).Length() < 30 && (found = InSight()), 6);
            if (found)
                break;
        }
        if (!found)
        {
            Finish(false, Notes + "no Crusader to fight");
            yield break;
        }
        yield return Wait.For(Fight(found));
        yield return Wait.For(Sink(found));
        yield return Wait.ForReal(11);
        Note($"card after the sink: '{Card}'");
        yield return Wait.For(Snap("05_card_after"));

        // Both must go, the ships in sight and the event's entry in the HUD, before 15 s are over;
        // the check then asks for the two again.
        Command("crusade off");
        yield return MapTravel.Patiently(() => !Crusaders.Any() && !IsOn, 15);
        Check(!Crusaders.Any() && !IsOn, $"crusade off: {Crusaders.Count()} ships nearby, card gone {!IsOn}");
        Finish();
    }

    static bool IsOn => EventHud.Live.ContainsKey(CrimsonCrusade.EventId);

    static IEnumerable<NpcIdentity> Crusaders => Afloat().Where(static npc => npc.Type?.id == CrimsonCrusade.ShipId);

    IEnumerator<Wait> ReadPoster()
    {
        // The time of day sets this run's poster apart from those of earlier runs: at 14:25:30 UTC
        // the id is "probe142530".
        var id = "probe" + Clock.Utc.ToString("HHmmss", CultureInfo.InvariantCulture);
        // With two dollar signs only double braces are filled in, so the single ones stay as the
        // braces of the JSON. The three strings join to one command line.
        Command(
            $$"""poster set {"id":"{{id}}","title":"The Crimson Crusade","art":"crimson_crusade","on":true,"text":"Crimson Crusaders sail hidden in every map. """
                + "Find them and sink them: the damage you deal shares 10 000 000 gold, 100 000 XP and 500 000 pearls, and the last shot wins the "
                + """Crimson Crusader design."}"""
        );
        // IsOpen is asked first, since LastShown may be null as long as no poster has come.
        bool IsShown() =>
            EventPosterWindow.IsOpen && EventPosterWindow.LastShown!.instanceId.StartsWith(id + "#", StringComparison.Ordinal);
        yield return MapTravel.Patiently(IsShown, 20);
        var isShown = IsShown();
        yield return Wait.For(Snap("00_poster", 1));
        if (isShown)
        {
            EventPosterWindow.SetHideToday(true);
            EventPosterWindow.Close();
        }
        // Asked after the window has closed. If no poster was shown, `isShown` ends the expression
        // before LastShown is read, and the check fails.
        var isHidden = isShown && EventPosterWindow.HiddenToday(EventPosterWindow.LastShown!) && !EventPosterWindow.IsOpen;
        Check(isHidden, $"poster shown {isShown}, hidden for today {isHidden}");
        Command("poster remove " + id);
        yield return Wait.ForReal(1);
    }

    IEnumerator<Wait> Tune()
    {
        const string What = "globals EconomyCatalog VoodooBase";
        // Read before the command, because the reset is judged by the return of this very value.
        var usual = EconomyCatalog.VoodooBase;
        Command($"tune set {What} {Tuned}");
        yield return MapTravel.Patiently(static () => EconomyCatalog.VoodooBase == Tuned, 15);
        // Kept in a local, as the reset that follows wipes out the proof. The exact comparison
        // holds because 2611 is a whole number, which a float stores exactly.
        var isTuned = EconomyCatalog.VoodooBase == Tuned;
        Command($"tune reset {What}");
        yield return MapTravel.Patiently(() => EconomyCatalog.VoodooBase == usual, 15);
        var isReset = EconomyCatalog.VoodooBase == usual;
        Check(isTuned && isReset, $"stat sync: VoodooBase {usual} -> {Tuned} {isTuned}, reset {isReset}");
    }

    /// They sail, so that one round can miss some of them.
    IEnumerator<Wait> Search()
    {
        // Outside every region this is null: the loop is skipped, `seen` stays empty and the count
        // below tells of it.
        var region = SeaWorld.ZoneAt(Ship.Position);
        // The count is looked at between rounds, so a begun round visits all nine places. With a
        // half of 1000 they lie at -600, 0 and 600 on either axis from the region's middle.
        for (var round = 0; region != null && round < Rounds && seen.Count < CrimsonCrusade.ShipsPerMap; round++)
            foreach (var place in GridOf(region.offset, SearchStep * region.half))
            {
                Motor.DevTeleport(place, Quaternion.Identity);
                yield return Wait.ForReal(2.5);
                // Ships across the border can be in sight too; those in another region are left
                // out, as the expected number is for one map.
                foreach (var ship in Crusaders)
                    if (SeaWorld.ZoneAt(ship.Position) == region)
                        seen[ship.Name] = (ship.Get<ShipHullHealth>()!.MaxHp, ship.Position);
            }
        var hulls = string.Join(", ", seen.Values.Select(static ship => $"{ship.Hull / 1000:0}k"));
        Check(seen.Count == CrimsonCrusade.ShipsPerMap, $"Crusaders found in {region?.code}: {seen.Count} (hull {hulls})");
        // All is true of an empty list, so a search without a find has to be caught by the count
        // before it.
        Check(seen.Values.All(static ship => ship.Hull is >= 1_000_000 and <= 1_500_000), "hull 1.0-1.5M");
    }

    ShipHullHealth? InSight() =>
        Find(CrimsonCrusade.ShipId) is { } ship && Vector3.Distance(ship.Position, Ship.Position) < InReach ? ship : null;

    IEnumerator<Wait> Fight(ShipHullHealth foe)
    {
        yield return Wait.For(Beset(foe, 45, 2));
        yield return Wait.For(Snap("02_crusader", 0.5));
        var cloth = foe.Object.GetBelow<SailWind>();
        Check(cloth is { Enabled: true }, $"flags and sails in the wind (filled {cloth?.Fill:0.00})");

        // Stops after the first volley that costs her more than Blow: from 1 200 000 to 1 199 000
        // is enough. Six volleys without such a loss fail the check.
        var whole = foe.Hp;
        for (var i = 0; i < Volleys && foe.Hp >= whole - Blow; i++)
        {
            yield return Wait.For(Beset(foe, 40, 0.1));
            Battery.Fire();
            yield return Wait.ForReal(2.5);
        }
        Check(foe.Hp < whole - Blow, $"volley damage {whole - foe.Hp:0}");
        yield return Wait.For(Snap("03_fight"));
        yield return Wait.For(Endure(foe));
    }

    /// Only measured.
    IEnumerator<Wait> Endure(ShipHullHealth foe)
    {
        var drops = new List<float>();
        // Eight rounds of 1.7 s make 13.6 s of watching; what Beset takes comes on top. A foe that
        // is gone ends it early.
        for (var i = 0; i < 8 && foe; i++)
        {
            yield return Wait.For(Beset(foe, 40, 0.3));
            // Read after Beset, so that damage taken while getting into place isn't counted.
            var last = Hull.Hp;
            // The hull is sampled every 0.1 s against the sample before: 5000, 4800, 4800 gives
            // one drop of 200. Two hits within one sample show as a single drop, and a repair only
            // moves `last` up.
            for (var until = Clock.Unscaled + 1.7; Clock.Unscaled < until; last = Hull.Hp)
            {
                yield return Wait.ForReal(0.1);
                if (last - Hull.Hp > 1)
                    drops.Add(last - Hull.Hp);
            }
        }
        // DefaultIfEmpty puts in a 0, since Min and Max throw on an empty list of floats.
        Note(
            $"her shots on me in 16 s: {drops.Count} (lost {drops.DefaultIfEmpty().Min():0}-{drops.DefaultIfEmpty().Max():0} per drop; armour / crew may cut it)"
        );
    }

    IEnumerator<Wait> Sink(ShipHullHealth foe)
    {
        // Has to be read before she goes down: the pay is worked out as the difference between the
        // two purses.
        var before = Purse;
        yield return Wait.For(HitDown(CrimsonCrusade.ShipId, foe));
        yield return Wait.For(WinDesign(CrimsonCrusade.DesignId));
        var now = Purse;
        // The event's pay must come in place of the usual loot, and crystals show it: a single one
        // more fails.
        Check(now.Crystals == before.Crystals, $"no ordinary sink loot (crystals {before.Crystals} -> {now.Crystals})");
        var (gold, pearls, xp) = (now.Gold - before.Gold, now.Pearls - before.Pearls, now.Xp - before.Xp);
        Check(gold >= LeastGold && pearls >= LeastPearls && xp > 0, $"sunk: gold +{gold:N0}, pearls +{pearls:N0}, xp +{xp:N0}");
        Check(
            Captain.Design == CrimsonCrusade.DesignId
                && EventHud.LastAnnouncement.Contains("wins the Crimson Crusader", StringComparison.Ordinal),
            $"sailing '{Captain.Design}', announced '{EventHud.LastAnnouncement}'"
        );
        yield return Wait.For(Snap("04_design_won"));
    }
}
