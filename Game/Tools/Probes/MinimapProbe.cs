/*
 * Checks that the small chart covers the map, that its view frame follows the zoom, and that
 * clicks on it steer the camera. Play compares the frame at the nearest and farthest zoom, clicks
 * a fixed point, and then clicks the ship's own arrow to be taken back to her. Looked tells where
 * the camera really points, independent of what the chart reports.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tools.Probes;

/// The chart shows the whole region and the camera's view, and a click on it turns the camera.
public sealed class MinimapProbe : Probe
{
    const float ChartHalf = 133; // units from the chart's middle to its rim
    static readonly Vector2 pressed = new(-90, 70);

    CombatHud hud = null!;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        (hud, var follow) = (CombatHud.Instance!, ShipCameraFollow.Instance!);
        Check(hud.ChartRange >= 290, $"chart half {hud.ChartRange:0} m (whole map)");
        var sizes = new (float Wide, float High)[2];
        foreach (var (i, zoom, name) in new[] { (0, 0, "01_zoomed_in"), (1, follow.ZoomSteps - 1, "02_zoomed_out") })
        {
            follow.SetZoom(zoom);
            follow.SnapToShip();
            yield return Wait.ForReal(2);
            sizes[i] = hud.DebugViewFrame;
            yield return Wait.For(Snap(name));
        }
        var (near, far) = (sizes[0], sizes[1]);
        // The frame must grow by more than 2 px in both directions, so that rounding does not pass
        // for growth.
        Check(
            far.Wide > near.Wide + 2 && far.High > near.High + 2,
            $"view frame {near.Wide:0}x{near.High:0} px zoomed in, {far.Wide:0}x{far.High:0} px zoomed out -> grows"
        );

        follow.SetZoom(1);
        // Asked before the click, so that the place is that of the chart as it was pressed.
        var place = hud.DebugChartWorld(pressed.X, pressed.Y);
        hud.DebugChartClick(pressed.X, pressed.Y);
        yield return Wait.ForReal(1.5);
        var off = Flat(Looked() - place).Length();
        // Up to 60 m off is allowed, but the camera must also have let go of the ship; otherwise a
        // ship near that place would pass by chance.
        Check(
            off < 60 && !follow.Following,
            $"chart click at ({pressed.X:0.00}, {pressed.Y:0.00}) -> world {place.InMetres()}, camera looks at {Looked().InMetres()} ({off:0} m off), following {follow.Following}"
        );
        yield return Wait.For(Snap("03_chart_click"));
        // Metres from the chart's middle turned into chart units. With a range of 532 m the factor
        // is 0.25, so a ship 100 m east is clicked at 25. World Z becomes the chart's Y.
        var arrow = (Ship.Position - hud.DebugChartWorld(0, 0)) * (ChartHalf / hud.ChartRange);
        hud.DebugChartClick(arrow.X, arrow.Z);
        yield return Wait.ForReal(1.5);
        Check(follow.Following, "click on our arrow: following the ship again");
        yield return Wait.For(Snap("04_back_on_ship"));
        Finish();
    }

    /// Where the middle of the view meets the sea.
    static Vector3 Looked()
    {
        if (Camera.Main.OrNull() is not { } camera)
            return default;
        var (from, along) = camera.Ray(new Vector2(Screen.Width, Screen.Height) / 2);
        // Follows the ray to height 0. From 50 m up with a slope of -0.5 the quotient is -100, so
        // the point lies 100 m along the ray. A ray that is level or rises never meets the sea and
        // yields the origin.
        return along.Y < -0.0001f ? from - along * (from.Y / along.Y) : default;
    }
}
