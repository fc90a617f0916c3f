/*
 * Sails the points of the route in order and reports time and distance. Play gives each leg to
 * Sail, which steers until the ship is within Reached of the point or Patience runs out, then
 * judges the leg with Left and takes a picture. Sail adds to the shared metres, which Result
 * writes out together with the time since began.
 */
using Harrowdeep.CameraFx;

namespace Harrowdeep.Tools.Probes;

/// Sails from the home harbour through the first region into the second, by ordinary orders.
public sealed class RouteProbe : Probe
{
    const float Reached = 30;
    const double Patience = 180,
        OrderAgainAfter = 10;

    // csharpier-ignore
    static readonly (string Name, Vector3 Point)[] route =
    [
        ("harbour mouth",    new(-40, 0, -300)),
        ("reef approach",    new(140, 0, 120)),
        ("open water",       new(380, 0, 120)),
        ("east gate 1-1",    new(585, 0, 20)),
        ("2-1 arrival",      new(700, 0, 0)),
        ("2-1 centre",       new(1200, 0, -60)),
        ("2-1 / 3-1 border", new(1795, 0, 0)),
    ];

    /// <summary>
    /// NaN means the sailing has not begun, and Result then writes 0 seconds.
    /// </summary>
    double began = double.NaN;
    float metres;

    protected override ResultLine Result(bool ok, string log) =>
        new ResultLine()
            .Time()
            .Flag("ok", ok)
            .Number("seconds", double.IsNaN(began) ? 0 : Clock.Unscaled - began)
            .Number("metres", metres)
            .Text("legs", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        began = Clock.Unscaled;
        yield return Wait.For(Snap("route_00_start"));
        for (var i = 0; i < route.Length; i++)
        {
            var (name, point) = route[i];
            var since = Clock.Unscaled;
            yield return Wait.For(Sail(point));
            var isThere = Left(point) <= Reached;
            Require(isThere);
            Note($"{name} {(isThere ? "" : "NOT REACHED ")}+{Clock.Unscaled - since:0}s");
            // Spaces and slashes are replaced because the name goes into a picture name: the last
            // leg gives route_07_2-1_-_3-1_border.
            yield return Wait.For(Snap($"route_{i + 1:00}_{name.Replace(' ', '_').Replace('/', '-')}"));
        }
        Finish();
    }

    IEnumerator<Wait> Sail(Vector3 point)
    {
        // With order at 0 the first pass gives the order at once; later ones repeat it every 10 s.
        var (last, until, order) = (Ship.Position, Clock.Unscaled + Patience, 0.0);
        while (Left(point) > Reached && Clock.Unscaled < until)
        {
            if (Clock.Unscaled >= order)
            {
                Motor.SailTo(point);
                order = Clock.Unscaled + OrderAgainAfter;
            }
            if (ShipCameraFollow.Instance.OrNull() is { } view)
                view.Recenter();
            yield return Wait.NextFrame;
            // Summed frame by frame, so detours count and the total can exceed the straight legs.
            metres += Vector3.Distance(Flat(last), Flat(Ship.Position));
            last = Ship.Position;
        }
    }

    float Left(Vector3 point) => Vector3.Distance(Flat(Ship.Position), point);
}
