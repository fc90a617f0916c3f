/*
 * Follows one fight from both ends and checks that its results agree. Sink attacks a ship of one
 * kind, sails out of her reach, returns to sink her, and then compares the notice, the captain's
 * XP and gold, the hall's score and the logbook's line. Watch runs on a second client, finds the
 * damaged ship, and checks that it sees her hull fall and is not shot at itself. The long waits in
 * Sink leave Watch time to arrive and take its place before she sinks.
 */
using Harrowdeep.Balance;
using Harrowdeep.CameraFx;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Logbook;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// One captain attacks a ship, leaves her, comes back and sinks her, while another looks on. What the sinker is told, owns and
/// can look up must agree. `--lugger-test sink FOLDER` and `--lugger-test watch FOLDER`
public sealed class LuggerProbe : DuelProbe
{
    const string Kind = "barnacle_lugger";
    const float Left = 130,
        HoldsWithin = 10,
        OnLooker = 45;
    const double SavedWithin = 20;

    protected override IEnumerator<Wait> Play() => Values[0] == "watch" ? Watch() : Sink();

    IEnumerator<Wait> Sink()
    {
        yield return Wait.For(Arrive("emerald", new(200, 0, 120)));
        if (Nearest(static npc => npc.Type?.id == Kind) is not { } lugger)
        {
            Finish(false, "no Lugger");
            yield break;
        }
        // Six tenths of the shorter of the two ranges, so that both sides can hit: with ranges of
        // 100 and 80 m it is 48 m.
        var reach = 0.6f * Math.Min(GameBalanceManager.Settings.npcFireRange, Battery.RangeMeters);
        Park(lugger, reach);
        yield return Wait.ForReal(12); // for whoever wants to watch
        // Taken up again, since either ship may have moved during the twelve seconds.
        Park(lugger, reach);
        yield return Wait.ForReal(1);

        yield return Wait.For(Volley(lugger, 0.9f));
        yield return Wait.ForReal(2);
        // Taken after the volley, so that the ten seconds measure her answer alone: she must stay
        // within 10 m of this place and cost us more than one Blow.
        var (place, own) = (lugger.Position, Hull.Hp);
        yield return Wait.ForReal(10);
        var moved = Vector3.Distance(Flat(place), Flat(lugger.Position));
        Check(moved < HoldsWithin && Hull.Hp < own - Blow, $"attacked, she moved {moved:0.0} m and hit back for {own - Hull.Hp:0}");
        yield return Wait.For(Snap("01_fight"));

        // Straight away from her, with a target 15 m past the distance waited for, so that 130 m
        // is passed under way and does not hang on where exactly the ship stops.
        var way = Vector3.Normalize(Flat(Ship.Position - lugger.Position));
        Motor.SailTo(lugger.Position + way * (Left + 15));
        yield return MapTravel.Patiently(() => Away(lugger) >= Left, 60);
        // Hull is measured anew once away; shots taken on the way out do not count against her.
        own = Hull.Hp;
        yield return Wait.ForReal(12);
        Check(Hull.Hp >= own - Blow, $"from {Away(lugger):0} m she no longer fights: lost {own - Hull.Hp:0}");
        yield return Wait.For(Snap("02_left"));

        var told = "";
        void Hear(string text, bool _)
        {
            if (text.Contains("XP", StringComparison.Ordinal))
                told = text;
        }
        // Listens before the volley, as the notice may come the moment she sinks, and stops before
        // the checks. If several notices speak of XP, the last one stays.
        ShipLoadout.LocalNotice += Hear;
        var (xp, gold) = (Captain.Xp, Captain.Gold);
        Park(lugger, reach);
        yield return Wait.ForReal(1);
        yield return Wait.For(Volley(lugger, 0));
        yield return Wait.ForReal(3);
        yield return Wait.For(Snap("03_sunk"));
        ShipLoadout.LocalNotice -= Hear;
        // A sunk ship may already have been removed, so one that is gone counts as sunk too.
        Check(lugger is { IsSunk: true } || !lugger, $"sunk, told \"{told}\": XP +{Captain.Xp - xp}, gold +{Captain.Gold - gold}");
        Require(told.Length > 0 && Captain.Gold > gold && Captain.Xp > xp);

        // Hall and logbook are read from what has been saved, so they are opened only after this
        // time.
        yield return Wait.ForReal(SavedWithin);
        if (CaptainsLedgerWindow.Instance.OrNull() is not { } ledger || LogbookWindow.Instance.OrNull() is not { } logbook)
        {
            Finish(false, Notes + "no windows");
            yield break;
        }
        ledger.Open(CaptainsLedgerWindow.Tab.Rank);
        ledger.DebugHall("npc_sinks", "all", false);
        yield return MapTravel.Patiently(() => ledger.DebugHallMe != null, 10);
        yield return Wait.For(Snap("04_hall", 0.5));
        // Exactly 1, so the probe wants a captain with no earlier sinks in this list.
        Check(ledger.DebugHallMe is { score: 1 }, $"Hall of Fame: {ledger.DebugHallMe?.score} sunk");
        ledger.Close();
        logbook.Open();
        yield return MapTravel.Patiently(() => logbook.Last?.rows is { Length: > 0 }, 10);
        yield return Wait.For(Snap("05_logbook", 0.5));
        var line = logbook.Last?.rows.FirstOrDefault(static row => row.c == "npcs")?.text;
        Check(line == "You sank Barnacle Lugger.", $"logbook: {line}");
        Finish();
    }

    /// Beside the fight, and never shot at.
    IEnumerator<Wait> Watch()
    {
        GoTo("emerald", new(200, 0, 120));
        // Not the one next to him: he may have come by another on his way to her.
        ShipHullHealth? other = null,
            lugger = null;
        yield return MapTravel.Patiently(
            () => other = Live.All<ShipHullHealth>().ToArray().FirstOrDefault(ship => ship.IsPlayerShip && ship.Object != Ship),
            60
        );
        if (!other)
        {
            Finish(false, "nobody came by");
            yield break;
        }
        // The first ship of the kind with a damaged hull is taken for the one under attack, so
        // this waits until the first hit has told.
        yield return MapTravel.Patiently(
            () =>
                lugger = Afloat()
                    .Where(static npc => npc.Type?.id == Kind)
                    .Select(static npc => npc.Get<ShipHullHealth>()!)
                    .FirstOrDefault(static ship => ship.Hp < ship.MaxHp),
            60
        );
        if (!lugger)
        {
            Finish(false, "he attacked no Lugger");
            yield break;
        }
        // Points from the attacker to her, which puts the onlooker 45 m behind her on the same
        // line. He lies across it: for a line along (1, 0, 0) his bow points to (0, 0, -1).
        var across = Vector3.Normalize(Flat(lugger.Position - other.Position));
        Motor.DevTeleport(lugger.Position + across * OnLooker, Turn.Along(new Vector3(across.Z, 0, -across.X)));
        yield return Wait.ForReal(1);
        Motor.Stop();
        if (ShipCameraFollow.Instance.OrNull() is { } view)
            view.SetZoom(2);
        var (own, least, began) = (Hull.Hp, 1f, Clock.Unscaled);
        // Half a second a round, for at most 150 seconds or until she is sunk or gone. Pictures
        // fall on rounds 20, 50, 80 and so on, named seen_0, seen_1, seen_2.
        for (var i = 0; Clock.Unscaled - began < 150 && lugger is { IsSunk: false } && lugger; i++)
        {
            yield return Wait.ForReal(0.5);
            // Asked again, because she may have been removed during the wait.
            if (lugger)
                least = Math.Min(least, lugger.Normalized);
            if (i % 30 == 20)
                yield return Wait.For(Snap($"seen_{i / 30}"));
        }
        yield return Wait.For(Snap("sunk", 1));
        // The lowest hull seen must be under 90 %, so a ship that merely vanished from view
        // undamaged does not pass as sunk.
        Check(least < 0.9f && (!lugger || lugger.IsSunk), $"saw her go down to {100 * least:0} % and sink");
        Check(Hull.Hp >= own - Blow, $"shot at: {Hull.Hp < own - Blow}");
        Finish();
    }
}
