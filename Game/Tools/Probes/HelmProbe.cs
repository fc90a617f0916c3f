/*
 * Tests steering by injected mouse events at one point of open sea, in two parts: a short click,
 * then a long hold and its release. Play stops the ship between them so that the second part isn't
 * carried by the first. The speeds read from Motor and Fastest decide the outcome.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Sails as a player does, by the mouse: a click sends the ship there, holding steers it, letting go stops it.
public sealed class HelmProbe : SteeringProbe
{
    const double HoldSeconds = 3.5,
        StopWithin = 6;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Snap("01_at_anchor"));

        yield return NoShipIsThere();
        Mouse(InputKind.PointerMove, OpenSea);
        Mouse(InputKind.PointerDown, OpenSea);
        Mouse(InputKind.PointerUp, OpenSea);
        yield return MapTravel.Patiently(() => Motor.CurrentSpeed > 1, 3);
        // Judged by the sailing state; the speed awaited above only goes into the note.
        Require(Motor.Sailing);
        Note($"clicked: sailing {Motor.Sailing} at {Motor.CurrentSpeed:0.0}");
        Motor.Stop();
        yield return Wait.ForReal(1);

        var before = Motor.CurrentSpeed;
        yield return Wait.For(Hold(HoldSeconds));
        Require(Fastest > 1);
        Note($"held {HoldSeconds} s: speed {before:0.0} -> max {Fastest:0.0}");
        yield return Wait.For(Snap("02_holding"));

        // Hold leaves the button down, so the picture shows the ship still steered, and the
        // release has to come from here.
        Mouse(InputKind.PointerUp, OpenSea);
        yield return Wait.ForReal(StopWithin);
        Require(Motor.CurrentSpeed < 0.5f);
        Note($"released: speed {Motor.CurrentSpeed:0.0} after {StopWithin} s");
        Finish();
    }
}
