/*
 * Checks that a ship beyond the look-outs' range is not drawn, and that she is drawn again once
 * the range is back. It takes two clients: Pass sails to and fro beside a fixed spot, while Watch
 * lies on that spot and counts visible renderers near the other ship. Watch counts at the usual
 * fog range, then at a range shorter than the distance between the two, then at the usual range
 * again. Both sides share the spot and the distances below, which depend on one another.
 */
using Harrowdeep.Balance;
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// One captain sails up and down 75 m from another, whose look-outs first see her and then do not. `--lookout-test pass FOLDER`
/// and `--lookout-test watch FOLDER`
public sealed class LookoutProbe : Probe
{
    const float Beside = 75,
        Leg = 30,
        ShortSight = 60;
    /// <summary>
    /// Twice this is 70 m, less than the 75 m between the two courses, so the watcher's own ship
    /// does not spoil IsAlone and her parts stay out of the count. Raise it past 37.5 and no frame
    /// would count.
    /// </summary>
    const float Near = 35,
        LargestPart = 80; // metres; what is larger is sea or sky
    const int FewParts = 2;
    const int LongestTrace = 3,
        Watched = 40; // frames
    const double PassFor = 120,
        Patience = 40;

    static readonly Vector3 watch = new(380, 0.3f, 120);

    protected override IEnumerator<Wait> Play() => Values[0] == "watch" ? Watch() : Pass();

    IEnumerator<Wait> Pass()
    {
        Motor.DevTeleport(watch + new Vector3(Beside, 0, -Leg), Quaternion.Identity);
        var towards = 1;
        // The target flips between 30 m before and 30 m behind the spot every four seconds, so the
        // distance stays between 75 and about 81 m: inside the usual test and outside the 60 m of
        // ShortSight.
        for (var until = Clock.Unscaled + PassFor; Clock.Unscaled < until; towards = -towards)
        {
            Motor.SailTo(watch + new Vector3(Beside, 0, towards * Leg));
            yield return Wait.ForReal(4);
        }
        Finish();
    }

    IEnumerator<Wait> Watch()
    {
        Motor.DevTeleport(watch, Quaternion.Identity);
        ShipHullHealth? other = null;
        yield return MapTravel.Patiently(() => other = Other(), Patience);
        if (ShipCameraFollow.Instance.OrNull() is { } view)
            view.SetZoom(3);
        yield return Wait.ForReal(3);
        if (!other)
        {
            Finish(false, $"{Notes}nobody came by");
            yield break;
        }
        var seen = Drawn(other);
        Note($"{seen} parts of her in sight");
        Require(seen > FewParts);
        yield return Wait.For(Snap("seen"));

        // The setting is shared, so the usual value is kept here and put back before the last
        // check, which needs her in sight again.
        var usual = GameBalanceManager.Settings.fogVisibleRange;
        GameBalanceManager.Settings.fogVisibleRange = ShortSight;
        yield return Wait.ForReal(0.5);
        // A few whole frames more, on top of the half second, for what lingers in the picture to
        // go before counting starts.
        for (var i = 0; i < LongestTrace; i++)
            yield return Wait.EndOfFrame;
        var (most, frames) = (0, 0);
        // Ends after 40 counted frames, after 40 seconds, or when she is gone, whichever comes
        // first. Frames with another ship close to her are passed over and use up time but not the
        // count.
        for (var until = Clock.Unscaled + Patience; frames < Watched && Clock.Unscaled < until && other; )
        {
            yield return Wait.EndOfFrame;
            if (!IsAlone(other))
                continue;
            most = Math.Max(most, Drawn(other));
            frames++;
        }
        Note($"{most} parts of her beyond the range, in {frames} frames");
        // Without a counted frame the maximum would still be 0, so at least one is demanded before
        // 0 means hidden.
        Require(other && frames > 0 && most == 0);
        yield return Wait.For(Snap("hidden"));

        GameBalanceManager.Settings.fogVisibleRange = usual;
        yield return Wait.ForReal(0.5);
        Require(other && Drawn(other) > FewParts);
        Finish();
    }

    /// Once both lie where they should.
    ShipHullHealth? Other()
    {
        // More than 60 m and less than 150 m away. A ship still at her starting place, or just
        // arriving, does not pass until she is where the short range can hide her.
        foreach (var hull in Live.All<ShipHullHealth>())
            if (hull.IsPlayerShip && hull.Object != Ship && Vector3.Distance(hull.Position, Ship.Position) is > ShortSight and < 2 * Beside)
                return hull;
        return null;
    }

    /// What is drawn near her would count as hers.
    static bool IsAlone(ShipHullHealth ship)
    {
        foreach (var other in Live.All<ShipHullHealth>())
            if (other != ship && Vector3.Distance(other.Position, ship.Position) < 2 * Near)
                return false;
        return true;
    }

    /// How many things were drawn where she is.
    static int Drawn(ShipHullHealth ship)
    {
        var count = 0;
        // Size is the diagonal of the bounds. Sea and sky would otherwise count whenever their
        // middle happened to lie within 35 m of her.
        foreach (var part in Live.All<Renderer>())
            if (part.IsVisible && part.Bounds.Size.Length() < LargestPart && Vector3.Distance(part.Bounds.Centre, ship.Position) < Near)
                count++;
        return count;
    }
}
