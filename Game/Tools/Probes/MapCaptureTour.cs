/*
 * Takes pictures and frame measurements of a map, and can sail over an edge to do the same in the
 * next one. Play visits the current map, crosses if an edge is asked for and has a neighbour,
 * visits again, and ends with the pictures from above. Where the next map is another scene, this
 * tour ends with the old one and a new instance goes on; the two static flags tell it that the
 * crossing is done. Names and positions follow the region under the ship, so they change by
 * themselves during a crossing.
 */
using System.Globalization;
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Documents a map: `--map-capture FOLDER` takes its pictures, `--travel-test EDGE` sails off that edge and does the same
/// beyond it, `--fps-probe SECONDS` measures frames.
public sealed class MapCaptureTour : Probe
{
    const double ShipPatience = 45,
        CrossPatience = 60;
    const float BeforeEdge = 70,
        HighestView = 3000;

    // The next map may be another scene with another tour, which takes up where this one stopped.
    static bool hasStarted,
        isTravelling;

    /// <summary>
    /// Set in Photograph and destroyed at its end; the Snap that takes two points works only in
    /// between.
    /// </summary>
    Camera view = null!;

    static bool TakesPictures => CommandLine.Get("--map-capture") != null;

    protected override string Folder => CommandLine.Get("--map-capture") ?? "Docs/progress/maps";

    static MapDefinition? Map => MapRuntime.Current.OrNull()?.Definition;
    SeaWorld.Region? Region => SeaWorld.Active && Ship ? SeaWorld.ZoneAt(Ship.Position) : null;
    /// <summary>
    /// The region under the ship goes first, then the loaded map. It is worked out at each call, so
    /// a value needed after the crossing has to be kept beforehand.
    /// </summary>
    string Id => (Region?.def ?? Map)?.id ?? "unknown";
    Vector3 Centre => Region?.offset ?? Vector3.Zero;

    protected override void OnStart()
    {
        // Two options start it, and a later visit to the sea is no new tour.
        if (Live.All<MapCaptureTour>()[0] != this || hasStarted && !isTravelling)
            Object.Destroy();
        else
            base.OnStart();
    }

    protected override IEnumerator<Wait> Play()
    {
        hasStarted = true;
        yield return Wait.For(Visit());
        // A tour that took over after the crossing finds isTravelling set and does not sail on to
        // yet another map.
        if (
            !isTravelling
            && MapGrid.TryParse(CommandLine.Get("--travel-test"), out var edge)
            && Ship
            && MapGrid.Neighbour(Id, edge) is { } next
        )
        {
            var from = Id;
            yield return Wait.For(Cross(edge, next));
            if (Id == from)
            {
                Finish(false, $"'{from}': the ship did not get into {next.id}");
                yield break;
            }
            yield return Wait.For(Visit());
        }
        if (TakesPictures && Map != null)
            yield return Wait.For(Photograph());
        Finish(true, $"'{Id}'");
    }

    IEnumerator<Wait> Visit()
    {
        yield return MapTravel.Patiently(FindShip, ShipPatience);
        Log.Info($"MapCaptureTour on '{Id}' ship={(bool)Ship} traveled={isTravelling}");
        yield return Wait.ForReal(4.5);
        if (TakesPictures)
            yield return Wait.For(Snap(Id + "_ship"));
        // Without the option, or with text that is no number or not above zero, no frames are
        // measured.
        if (
            double.TryParse(CommandLine.Get("--fps-probe"), NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds)
            && seconds > 0
        )
            yield return Wait.For(new FrameProbe(Id, TakesPictures ? Folder : "Docs/progress/perf").Run(seconds));
        CountShips();
        if (!TakesPictures || ShipCameraFollow.Instance.OrNull() is not { } follow || !World.FogOfWar.Instance)
            yield break;
        // The last zoom step is used for the fog picture; step 2 is set again afterwards.
        follow.SetZoom(follow.ZoomSteps - 1);
        yield return Wait.ForReal(1.5);
        yield return Wait.For(Snap(Id + "_fog"));
        follow.SetZoom(2);
    }

    void CountShips()
    {
        var (others, farthest) = (0, 0f);
        foreach (var hull in Live.All<ShipHullHealth>())
        {
            if (hull.Object == Ship)
                continue;
            others++;
            if (Ship)
                farthest = Math.Max(farthest, Vector3.Distance(hull.Position, Ship.Position));
        }
        Log.Info($"Interest: client holds {others} other ships, farthest {farthest:F0} m");
    }

    /// In the joined sea the region changes under the ship; else another map's server takes over and this tour ends with its scene.
    IEnumerator<Wait> Cross(EdgeDir edge, MapDefinition next)
    {
        isTravelling = true;
        yield return Wait.ForReal(1.5);
        var outward = MapGrid.Outward(edge);
        // Starts 70 m inside the edge and steers for 70 m beyond it. With the edge 400 m out from
        // the centre, the ship is put at 330 m and sent to 470 m.
        var before = Centre + MapGrid.EdgePoint(edge, Ship.Position - Centre) - BeforeEdge * outward;
        Motor.DevTeleport(before, Turn.Along(outward));
        yield return Wait.ForReal(1.2);
        yield return Wait.For(Snap($"{Id}_edge_{edge}_approach"));
        Log.Info($"Travel test: sailing off the {edge} edge of {Id} toward {next.id}");
        Motor.SailTo(before + 2 * BeforeEdge * outward);
        yield return MapTravel.Patiently(() => Id == next.id, CrossPatience);
    }

    IEnumerator<Wait> Photograph()
    {
        // Fog would cover the distant views, so it is suspended for these pictures and must be
        // switched back at the end.
        World.FogOfWar.Suspended = true;
        yield return Wait.NextFrame;
        view = new SceneObject("CaptureCam").Add<Camera>();
        (view.Order, view.FieldOfView, view.Far) = (50, 55, HighestView);
        var map = Region?.def ?? Map!;
        yield return Wait.For(Snap("overview", new(0, 430, -560), new(0, 0, -40)));
        var centre = map.useSceneContent ? new(0, 0, -300) : Flat(map.hasHarbourCentre ? map.harbourCentre : map.playerSpawn);
        var harbour = centre + new Vector3(20, 0, 0);
        yield return Wait.For(Snap("harbour", harbour + new Vector3(0, 80, -300), harbour + new Vector3(0, 0, -95)));
        if (map.gates.FirstOrDefault() is { } gate)
        {
            // The gate's own direction turned half round. The camera stands 190 m along it and 120
            // m up, and looks at a point 40 m before the gate; a gate with yaw 0 is seen from the
            // side of negative Z.
            var inward = Vector3.Transform(Vector3.UnitZ, Turn.Yaw(gate.yaw + 180));
            yield return Wait.For(
                Snap("gate_" + gate.id, gate.position + 190 * inward + new Vector3(0, 120, 0), gate.position + 40 * inward)
            );
        }
        view.Object.Destroy();
        World.FogOfWar.Suspended = false;
    }

    /// <summary>
    /// Both points are relative to the region's centre, which is added here, so the callers can use
    /// the map's own coordinates.
    /// </summary>
    IEnumerator<Wait> Snap(string what, Vector3 from, Vector3 to)
    {
        (view.Position, view.Rotation) = (Centre + from, Turn.Along(to - from));
        yield return Wait.ForReal(0.5);
        yield return Wait.For(Snap($"{Id}_{what}"));
    }
}
