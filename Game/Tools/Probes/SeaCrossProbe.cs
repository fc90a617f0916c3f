/*
 * Takes the ship over the eastern border of each region that has a neighbour there, then home
 * again. Play first records the client, sky and sun at home, as the later comparisons need them.
 * Cross does one border: it teleports her near the edge, lets her sail over, and then has SailIn
 * bring her further in while measuring how far she strays from the middle of the view. WatchNpcs
 * judges the life around her there. MeetCaptain only fills pve for the result and decides nothing.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Ships;
using Harrowdeep.UI.Chart;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Sails over every border eastwards: connection and ship stay the same, the view keeps her, the next region lives, and home looks as it did.
public sealed class SeaCrossProbe : Probe
{
    const float Waterline = 0.3f,
        EdgeFrom = 510,
        Beyond = 230,
        Inland = 200,
        Near = 45,
        OutOfView = 0.45f,
        Neighbours = 320;
    const double CrossWithin = 40,
        SailWithin = 110,
        OrderAgainAfter = 8;

    /// <summary>
    /// Offsets along Z, tried in this order: straight on first, then further and further to either
    /// side.
    /// </summary>
    static readonly float[] ways = [0, 150, -150, 300, -300, 450, -450];

    readonly PortraitCamera horizon = new("ProbeHorizonCam", 55);
    string pve = "";
    /// <summary>
    /// The client number at the start; a different one after a crossing would mean a new
    /// connection.
    /// </summary>
    ulong client;

    static string Sky => Ambient.SkyMaterial?.Name ?? "none";
    static Colour Sun => Light.Sun.OrNull()?.Colour ?? default;

    protected override string NoShip => "no ship or sea not active";

    protected override ResultLine Result(bool ok, string log) => new ResultLine().Time().Flag("ok", ok).Text("legs", log).Text("pve", pve);

    protected override IEnumerator<Wait> Play()
    {
        if (!SeaWorld.Active)
        {
            Finish(false, NoShip);
            yield break;
        }
        yield return Wait.ForReal(4);
        var home = SeaWorld.Regions[0];
        // Sky and sun are recorded below as those of home, so she must be there first.
        if (SeaWorld.ZoneAt(Ship.Position) != home)
            yield return Wait.For(GoHome(home));
        yield return Wait.For(Horizon("start_1-1_horizon"));
        client = NetSession.Current.LocalClient;
        var (sky, sun) = (Sky, Sun);
        ShipCameraFollow.Instance.OrNull()?.SetZoom(2);
        yield return Wait.For(MeetCaptain());
        // Each crossing teleports to its own start, so it does not depend on where the last one
        // ended. A region without an eastern neighbour is passed over.
        foreach (var region in SeaWorld.Regions)
            if (SeaWorld.Neighbour(region, EdgeDir.East) is { } next)
                yield return Wait.For(Cross(region, next));

        yield return Wait.For(GoHome(home));
        var (now, light) = (Sky, Sun - sun);
        // The three colour differences are added up: 0.02 in each channel makes 0.06 and already
        // fails.
        var isRestored = now == sky && MathF.Abs(light.R) + MathF.Abs(light.G) + MathF.Abs(light.B) < 0.05f;
        ShipCameraFollow.Instance.OrNull()?.SetZoom(0);
        yield return Wait.For(Snap("back_1-1_low", 1));
        yield return Wait.For(Horizon("back_1-1_horizon"));
        Note($"back in 1-1: sky {now} (start {sky}), sun restored={isRestored}");
        Require(isRestored);
        ShipCameraFollow.Instance.OrNull()?.SetZoom(2);
        yield return Wait.For(Chart());
        Finish();
    }

    IEnumerator<Wait> GoHome(SeaWorld.Region home)
    {
        Motor.DevTeleport(home.offset + new Vector3(60, Waterline, -120), Quaternion.Identity);
        yield return Wait.ForReal(6);
    }

    IEnumerator<Wait> Horizon(string name)
    {
        // From 40 m astern and 9 m above her position, looking ahead and very slightly down.
        var from = Ship.Position - Ship.Forward * 40 + new Vector3(0, 9, 0);
        horizon.Look(from, from + Ship.Forward - 0.05f * Vector3.UnitY);
        yield return Wait.For(Snap(name, 0.3));
        horizon.Off();
    }

    /// Only told: whether another captain may be attacked in home waters.
    IEnumerator<Wait> MeetCaptain()
    {
        // Another captain may still be joining, so this waits up to 12 s. Sailing alone is no
        // failure.
        yield return MapTravel.Patiently(() => OtherCaptain(), 12);
        if (OtherCaptain() is not { } other || Ship.Get<ShipTargeting>() is not { } targeting)
            pve = "no other captain present";
        else
        {
            targeting.SetManual(other);
            pve = $"other captain {other.Name}: PvpBlocked={other.PvpBlockedFrom(Hull)} targetAccepted={targeting.Selected == other}";
        }
        Log.Info($"SeaCross PvE check: {pve}");
    }

    ShipHullHealth? OtherCaptain() => Live.All<ShipHullHealth>().ToArray().FirstOrDefault(ship => ship.IsPlayerShip && ship.Object != Ship);

    IEnumerator<Wait> Cross(SeaWorld.Region region, SeaWorld.Region next)
    {
        var start = region.offset + new Vector3(EdgeFrom, Waterline, 0);
        Motor.DevTeleport(start, Turn.Yaw(90));
        yield return Wait.ForReal(2);
        // Read after the teleport has had time to take effect, since the wait below ends at the
        // first zone that differs from it.
        var before = SeaWorld.ZoneAt(Ship.Position);
        yield return Wait.For(Snap($"cross_{region.code}_before"));
        var since = Clock.Unscaled;
        Motor.SailTo(start + new Vector3(Beyond, 0, 0));
        // Leaving for any other zone, or for none, ends this wait as well, so only the comparison
        // with next below shows that she came to the right one.
        yield return MapTravel.Patiently(() => SeaWorld.ZoneAt(Ship.Position) != before, CrossWithin);
        var (after, took) = (SeaWorld.ZoneAt(Ship.Position), Clock.Unscaled - since);
        yield return Wait.For(Snap($"cross_{next.code}_after", 2.5));
        // The ship must be the very same object, not merely another one for the same captain.
        var isSame = NetSession.Current.IsConnected && NetSession.Current.LocalClient == client && MapRuntime.LocalShip() == Ship;

        // This line lies 200 m west of the region's centre and the goal only 150 m, so she passes
        // it before she comes within 45 m of the goal.
        var inland = next.offset.X - Inland;
        var (sailed, worst) = (0.0, 0f);
        // An iterator has no out parameters, so SailIn hands back its time and worst view through
        // this callback, once, when it ends.
        yield return Wait.For(SailIn(MidPoint(next), inland, (seconds, off) => (sailed, worst) = (seconds, off)));
        var isThere = Ship.Position.X >= inland;
        yield return Wait.For(Snap($"cross_{next.code}_centre"));
        yield return Wait.For(WatchNpcs(next));
        Require(after == next && isSame && isThere && worst < OutOfView);
        Note(
            $"{before?.code} -> {after?.code} in {took:0.0}s sailing, connection kept={isSame}, 400 m into {next.code} reached={isThere} in {sailed:0}s "
                + $"(x={Ship.Position.X:0}), ship in view={worst < OutOfView} (max off-centre {worst:0.00})"
        );
    }

    /// Where the way from the border is free of land.
    Vector3 MidPoint(SeaWorld.Region next)
    {
        var usual = next.offset + new Vector3(-150, Waterline, 0);
        foreach (var aside in ways)
        {
            var point = usual + new Vector3(0, 0, aside);
            // Tests 21 points including both ends, one every twentieth of the way: on 400 m that
            // is every 20 m. A single blocked one rules out the way, and if all ways are blocked
            // the usual point is taken.
            if (Enumerable.Range(0, 21).All(i => !ShipNavGrid.Blocked(Vector3.Lerp(Ship.Position, point, i / 20f))))
                return point;
        }
        return usual;
    }

    IEnumerator<Wait> SailIn(Vector3 point, float inland, Action<double, float> told)
    {
        var (began, order, worst) = (Clock.Unscaled, 0.0, 0f);
        while (Vector3.Distance(Flat(Ship.Position), Flat(point)) > Near && Ship.Position.X < inland && Clock.Unscaled - began < SailWithin)
        {
            if (Clock.Unscaled >= order)
            {
                Motor.SailTo(point);
                order = Clock.Unscaled + OrderAgainAfter;
            }
            ShipCameraFollow.Instance.OrNull()?.Recenter();
            // The view is measured after the next frame, not in the one in which the camera was
            // told to recentre.
            yield return Wait.NextFrame;
            var off = OffCentre();
            // True only the first time she gets out of view, because worst is raised after this
            // test; otherwise each such frame would be logged. The camera is there, as OffCentre
            // gives 0 without one.
            if (off >= OutOfView && worst < OutOfView)
            {
                var camera = Camera.Main!;
                Log.Info(
                    $"SeaCross OUT OF VIEW t={Clock.Unscaled - began:0.0}s off={off:0.00} vc={InView(camera)} cam={camera.Object.Name} @{camera.Position} fwd {camera.Object.Forward} "
                        + $"ship @{Ship.Position} frame={Clock.Frame} dt={Clock.UnscaledDelta:0.000}"
                );
            }
            worst = Math.Max(worst, off);
        }
        told(Clock.Unscaled - began, worst);
    }

    /// 0 in the middle of the view, 0.5 at its edges, more behind the camera.
    float OffCentre()
    {
        // Without a camera nothing can be measured, and the frame does not count against the view.
        if (Camera.Main.OrNull() is not { } camera)
            return 0;
        var seen = InView(camera);
        // The worse of the two axes counts: a ship at 0.9 across and 0.6 up is 0.4 off. Behind the
        // camera 1 is added, so even one that seems to be in the middle is out of view.
        var off = Math.Max(MathF.Abs(seen.X - 0.5f), MathF.Abs(seen.Y - 0.5f));
        return seen.Z < 0 ? off + 1 : off;
    }

    /// The ship's place in the picture, 0 to 1, and how deep in it she lies.
    Vector3 InView(Camera camera) => camera.ToScreen(Ship.Position) / new Vector3(Screen.Width, Screen.Height, 1);

    IEnumerator<Wait> WatchNpcs(SeaWorld.Region next)
    {
        // Remembers where each living NPC nearby is now, to be compared with her place 8 s later.
        var places = Live.All<ShipHullHealth>()
            .ToArray()
            .Where(ship => !ship.IsPlayerShip && !ship.IsSunk && Vector3.Distance(ship.Position, Ship.Position) < Neighbours)
            .ToDictionary(static ship => ship, static ship => ship.Position);
        yield return Wait.ForReal(8);
        // A ship that has vanished meanwhile counts as not moved but still belongs to the total.
        var moved = places.Count(static entry => entry.Key && Vector3.Distance(entry.Key.Position, entry.Value) > 3);
        Note($"NPCs within {Neighbours:0} m of the centre of {next.code}: {places.Count}, moved >3 m in 8 s: {moved}");
        // At least half must have moved: 2 of 4, or 3 of 5. With no NPC near, 0 >= 0 passes.
        Require(moved * 2 >= places.Count);
    }

    IEnumerator<Wait> Chart()
    {
        SeaChart.ToggleChart();
        yield return Wait.For(Snap("sea_chart", 1.5));
        Note(SeaChart.IsOpen ? "sea chart captured" : "no sea chart");
        // Must be asked before the second toggle, which closes the chart.
        Require(SeaChart.IsOpen);
        SeaChart.ToggleChart();
    }
}
