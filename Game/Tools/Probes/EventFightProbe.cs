/*
 * Buys guns and shots, waits for an active world event, and fights its ships until the event ends
 * or patience runs out. Play decides every two seconds: it comes back after a sinking, mends a
 * weak hull, or lets Fight find the next target. The event is followed by its instance id in
 * EventHud.Live, and the last notice tells whether it was won.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Events;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain fights a whole event with what he has, or with what a new one can buy. `--event-fight SHOT FOLDER`: tells whether it was won, and how.
public sealed class EventFightProbe : DuelProbe
{
    const int Shots = 8000;
    const float Off = 170;
    /// <summary>
    /// KeepWithin is a share of the guns' range, MendsBelow a share of the whole hull.
    /// </summary>
    const float KeepWithin = 0.7f,
        MendsBelow = 0.3f;
    const double DecideEvery = 2;
    const double Patience = 1200;

    double searched; // seconds without a ship in sight

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(BuyGuns());
        // Values[0] is the ammunition's id, bought first and then selected by its catalog index.
        yield return Wait.For(Order(ShopOp.BuyAmmoShots, Values[0], Shots));
        Loadout.SelectAmmo(LoadoutCatalog.IndexOf(Values[0]));
        yield return MapTravel.Patiently(static () => Active() != null, 90);
        if (Active() is not { } notice)
        {
            Finish(false, "no event");
            yield break;
        }
        var (run, fleet) = (notice.instanceId, new Vector3(notice.x, 0.3f, notice.z));
        var (begun, sunk, least) = (Clock.Unscaled, 0, 1f);
        // Arrives 170 m from the fleet, on the side towards the zone's own offset, or towards the
        // world's origin if the fleet lies in no zone.
        Motor.DevTeleport(fleet + Vector3.Normalize((SeaWorld.ZoneAt(fleet)?.offset ?? default) - fleet) * Off, Quaternion.Identity);
        // The notice is fetched anew each round, and the last one seen active is kept for the
        // report.
        while (EventHud.Live.TryGetValue(run, out var now) && now.state == "Active" && Clock.Unscaled < begun + Patience)
        {
            notice = now;
            yield return Wait.ForReal(DecideEvery);
            if (!FindShip())
                continue;
            if (Hull.IsSunk)
            {
                // The round ends here, so a sinking is only counted and doesn't pull the lowest
                // hull down to zero. A hull still sunk at the next look would count as another
                // sinking.
                sunk++;
                yield return Wait.ForReal(6);
                Hull.RespawnAtSeaServerRpc();
                yield return Wait.ForReal(2);
                continue;
            }
            least = Math.Min(least, Hull.Normalized);
            // Every new captain has some.
            if (Hull.Normalized < MendsBelow)
                Loadout.Use(LoadoutCatalog.IndexOf("menders_tonic"));
            Fight(fleet);
        }
        var last = EventHud.LastNotice!;
        Note(
            $"{notice.eventId} after {Clock.Unscaled - begun:0} s: {last.state} {last.progress}/{last.total}, hull never below {least:P0}, sunk {sunk} times, searched for {searched:0} s"
        );
        // Won means that the objective was filled. An event that merely ended, or outlasted the
        // 1200 s, fails here.
        Require(last.progress >= last.total);
        yield return Wait.For(Snap("event_fight"));
        Finish();
    }

    static Harrowdeep.Events.EventNotice? Active() => EventHud.Live.Values.FirstOrDefault(static notice => notice.state == "Active");

    void Fight(Vector3 fleet)
    {
        // A fight in progress is left alone. Choosing again at each round would switch targets
        // whenever another ship came nearer.
        if (Battery.AutoAttack && Battery.AttackTarget is { IsSunk: false })
            return;
        var next = Nearest(static npc => npc.Type is { creature: false, id: not ("salt_trader" or "barnacle_lugger") });
        if (!next)
        {
            // One round's worth of time, so the total is counted in steps of two seconds.
            // Meanwhile the ship sails back to where the fleet was announced.
            searched += DecideEvery;
            Motor.SailTo(fleet);
            return;
        }
        Targeting.SetManual(next);
        Battery.AutoAttack = true;
        // Stays well inside the range: with guns that carry 100 m she follows at 70 m, which
        // leaves room for the target to turn away.
        Motor.Follow(next.Net, KeepWithin * Battery.RangeMeters);
    }
}
