using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Sails as a player does, by the mouse: a click sends the ship there, holding steers it, letting go stops it.
public sealed class HelmProbe : Probe
{
    const double HoldSeconds = 3.5, StopWithin = 6;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Snap("01_at_anchor"));

        // Not on the ship, and clear of the panels at the rim.
        var place = new Vector2(Screen.Width * 0.42f, Screen.Height * 0.32f);
        Mouse(InputKind.PointerMove, place);
        Mouse(InputKind.PointerDown, place);
        Mouse(InputKind.PointerUp, place);
        yield return MapTravel.Patiently(() => Motor.CurrentSpeed > 1, 3);
        Require(Motor.Sailing);
        Note($"clicked: sailing {Motor.Sailing} at {Motor.CurrentSpeed:0.0}");
        Motor.Stop();
        yield return Wait.ForReal(1);

        var (before, fastest, until) = (Motor.CurrentSpeed, 0f, Clock.Unscaled + HoldSeconds);
        Mouse(InputKind.PointerDown, place);
        while (Clock.Unscaled < until)
        {
            Mouse(InputKind.PointerMove, place);
            fastest = Math.Max(fastest, Motor.CurrentSpeed);
            yield return Wait.NextFrame;
        }
        Require(fastest > 1);
        Note($"held {HoldSeconds} s: speed {before:0.0} -> max {fastest:0.0}");
        yield return Wait.For(Snap("02_holding"));

        Mouse(InputKind.PointerUp, place);
        yield return Wait.ForReal(StopWithin);
        Require(Motor.CurrentSpeed < 0.5f);
        Note($"released: speed {Motor.CurrentSpeed:0.0} after {StopWithin} s");
        Finish();
    }
}
