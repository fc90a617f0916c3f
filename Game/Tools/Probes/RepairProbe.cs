/*
 * Tests hull damage, repair and leaving the sea as one chain on the local ship. Speeds compares a
 * full hull with one at 20 %, and that damage is what HoldsStill then repairs. StopsAndStarts
 * takes over a ship that is still repairing, UnderAttack interrupts a repair, and Leaving comes
 * last because it ends the connection. The methods share the loadout, which Play sets before the
 * first of them, and the top speed that Sail leaves in sailed.
 */
using Harrowdeep.Combat;
using Harrowdeep.UI;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Battered ships still get away, carpenters hold a ship until they are disturbed, and leaving the sea takes its time.
public sealed class RepairProbe : Probe
{
    /// <summary>
    /// Upper bound for the first reading, which is taken 2 s after the request and must also lie
    /// above 25.
    /// </summary>
    const float Countdown = 30;

    ShipLoadout loadout = null!;

    protected override string NoShip => "no local ship";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.For(3);
        loadout = Ship.Get<ShipLoadout>()!;
        // A full hull first, since the first run in Speeds is the measure for the second.
        Hull.DevSetHullServerRpc(1);
        yield return Wait.For(0.5);
        yield return Wait.For(Speeds());
        yield return Wait.For(HoldsStill());
        yield return Wait.For(StopsAndStarts());
        yield return Wait.For(UnderAttack());
        yield return Wait.For(Leaving());
        Finish();
    }

    Vector3 Ahead(float metres) => Ship.Position + Ship.Forward * metres;

    /// <summary>
    /// Top speed of the latest Sail; the next one starts again from 0, so Speeds copies it in
    /// between.
    /// </summary>
    float sailed;

    IEnumerator<Wait> Sail()
    {
        // At 400 m the goal stays out of reach for the 10 s of measuring: arriving would take 40
        // m/s.
        Motor.SailTo(Ahead(400));
        sailed = 0;
        for (var end = Clock.Time + 10; Clock.Time < end; )
        {
            // The peak is kept, not the mean, so the time spent gathering way does not lower the
            // result.
            sailed = Math.Max(sailed, MathF.Abs(Motor.CurrentSpeed));
            yield return Wait.NextFrame;
        }
    }

    IEnumerator<Wait> Speeds()
    {
        yield return Wait.For(Sail());
        var full = sailed;
        Motor.Stop();
        // Lets the ship lose its way, so the second run does not begin with speed from the first.
        yield return Wait.For(4);
        Hull.DevSetHullServerRpc(0.2f);
        yield return Wait.For(0.5);
        yield return Wait.For(Sail());
        // If the ship hardly moved, the ratio is 0 and the check fails without a division by
        // almost nothing. Full 10 and battered 7.8 m/s give 0.78 and pass; 9 and 7.0 give the same
        // ratio but fail the 7.2 m/s limit.
        var ratio = full > 0.1f ? sailed / full : 0;
        Check(
            ratio is > 0.7f and < 0.86f && sailed > 7.2f,
            $"speed full {full:0.00} m/s, at 20 % {sailed:0.00} m/s, ratio {ratio:0.00} (expect ~0.78, > 7.2 m/s to outrun NPCs)"
        );
    }

    /// <summary>
    /// Repair is a switch: the same call starts and stops the work. The argument does not choose
    /// the direction, it names the state to wait for, so the caller must know that the ship is now
    /// in the other one.
    /// </summary>
    IEnumerator<Wait> Order(bool repairing)
    {
        loadout.Repair();
        yield return MapTravel.Patiently(() => loadout.Repairing == repairing, 3);
    }

    IEnumerator<Wait> HoldsStill()
    {
        yield return Wait.For(Order(true));
        var started = loadout.Repairing;
        yield return Wait.For(4);
        // Taken 4 s after the start, so way that the ship still had when the repair began is not
        // counted as movement.
        var (place, hull) = (Flat(Ship.Position), Hull.Normalized);
        Motor.SailTo(Ahead(200));
        yield return Wait.For(4);
        yield return Wait.For(Snap("repair_holding"));
        yield return Wait.For(Snap("repair_fx"));
        var (moved, gained) = (Vector3.Distance(Flat(Ship.Position), place), Hull.Normalized - hull);
        Check(
            started && loadout.Repairing && moved < 2.5f && gained > 0.03f,
            $"repair started={started}, still repairing after a sail order={loadout.Repairing}, moved {moved:0.0} m (< 2.5), hull +{gained * 100:0.0} % in 4 s"
        );
    }

    IEnumerator<Wait> StopsAndStarts()
    {
        // HoldsStill leaves the repair running, so the three orders here go off, on and off again.
        yield return Wait.For(Order(false));
        var cancelled = !loadout.Repairing;
        yield return Wait.For(Order(true));
        var restarted = loadout.Repairing;
        yield return Wait.For(Order(false));
        var place = Flat(Ship.Position);
        Motor.SailTo(Ahead(200));
        yield return Wait.For(5);
        yield return Wait.For(Snap("sailing_after_cancel"));
        var way = Vector3.Distance(Flat(Ship.Position), place);
        Check(
            cancelled && restarted && way > 10 && !loadout.Repairing,
            $"cancelled={cancelled}, restarted at once={restarted}, sailed {way:0.0} m after cancelling (> 10)"
        );
        Motor.Stop();
        yield return Wait.For(1.5);
    }

    IEnumerator<Wait> UnderAttack()
    {
        // Damage has to be left, or there would be nothing to repair.
        Hull.DevSetHullServerRpc(0.4f);
        yield return Wait.For(0.6);
        yield return Wait.For(Order(true));
        var started = loadout.Repairing;
        Hull.DevAttackedServerRpc();
        yield return MapTravel.Patiently(() => !loadout.Repairing, 3);
        var stopped = !loadout.Repairing;
        yield return Wait.For(Snap("repair_stopped_attacked"));
        // Called directly because a refusal is expected: Order would wait up to 3 s for a start,
        // and the question is whether the repair is refused right after the attack.
        loadout.Repair();
        yield return Wait.For(0.8);
        var refused = !loadout.Repairing;
        yield return Wait.For(3);
        yield return Wait.For(Order(true));
        var late = loadout.Repairing;
        // Another call stops the repair again. Had it not started, the same call would ask for a
        // start, hence the condition.
        if (late)
            loadout.Repair();
        Check(
            started && stopped && refused && late,
            $"repair under attack: started={started}, stopped by an attack={stopped}, refused at once={refused}, starts after 3 s={late}"
        );
        yield return Wait.For(3.5);
    }

    /// The window fills the screen and comes back with its title bar, while the game goes on.
    IEnumerator<Wait> Windowed()
    {
        // Mode and size from before the first switch; coming back means that both match again.
        var (mode, size) = (Window.Mode, (Screen.Width, Screen.Height));
        WindowChrome.ToggleMaximize();
        yield return Wait.For(2.5);
        var isFull = Window.Mode != mode;
        WindowChrome.ToggleMaximize();
        yield return Wait.For(2.5);
        yield return Wait.For(Snap("window_restored"));
        // The caption is reported in the text but does not decide the result.
        Check(
            isFull && Window.Mode == mode && (Screen.Width, Screen.Height) == size && !WindowChrome.Active,
            $"window filled the screen={isFull}, back to {Screen.Width}x{Screen.Height}, title bar={WindowChrome.HasCaption()}"
        );
    }

    /// <summary>
    /// Asks to leave three times: an attack ends the first countdown, a sail order the second, and
    /// the third runs out. The window test sits before the last request, while the ship is still at
    /// sea.
    /// </summary>
    IEnumerator<Wait> Leaving()
    {
        SeaCommandPanel.RequestLeave();
        yield return Wait.For(2);
        var first = SeaCommandPanel.LeaveSecondsLeft;
        yield return Wait.For(Snap("leave_countdown"));
        Hull.DevAttackedServerRpc();
        yield return Wait.For(0.8);
        var attacked = SeaCommandPanel.LeaveSecondsLeft;
        yield return Wait.For(Snap("leave_stopped_attacked"));
        yield return Wait.For(3.5);

        SeaCommandPanel.RequestLeave();
        yield return Wait.For(1);
        var second = SeaCommandPanel.LeaveSecondsLeft;
        Motor.SailTo(Ahead(60));
        yield return Wait.For(0.8);
        var left = SeaCommandPanel.LeaveSecondsLeft;
        Motor.Stop();
        // The second reading must be above 25 to prove that a countdown was running; otherwise a
        // value of 0 afterwards would pass without anything having been stopped.
        Check(left <= 0 && second > 25, $"leave stopped by a sail order: {second:0.0} s -> {left:0.0}");
        yield return Wait.For(Snap("window_buttons"));
        yield return Wait.For(Windowed());
        yield return Wait.For(3.5);

        SeaCommandPanel.RequestLeave();
        yield return Wait.For(1);
        var third = SeaCommandPanel.LeaveSecondsLeft;
        // Starts one second after the request, which is why the message adds 1 to the time taken.
        var since = Clock.Unscaled;
        yield return MapTravel.Patiently(() => !NetSession.Current.IsConnected, 40);
        var (took, hasLeft) = (Clock.Unscaled - since, !NetSession.Current.IsConnected);
        // More than 25 s rules out a ship that leaves at once. If the connection never ends, the
        // wait gives up after 40 s and hasLeft fails the check.
        Check(
            first is > 25 and <= Countdown && attacked <= 0 && hasLeft && third > 25 && took > 25,
            $"leave: countdown {first:0.0} s after 2 s, after an attack {attacked:0.0} (stopped), again {third:0.0} s, left the sea after {took + 1:0.0} s={hasLeft}"
        );
    }
}
