/*
 * Builds the corner chart and its two filter buttons, and keeps it true to the ship. UpdateChart
 * first sets centre and half from the region the ship is in, and all that it does afterwards rests
 * on these two: the picture, the arrow, the mist and the marks. Presses take the way back, through
 * AtSea, and turn the camera. EndChart destroys the picture and the mist texture that BuildChart
 * made.
 */
using System.Runtime.InteropServices;
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// The chart in the corner: the captain's region from above, darkened beyond what the look-outs see. A press turns the view there.
public sealed partial class CombatHud
{
    internal const string FilterKey = "Harrowdeep.MinimapFilter";

    const float Side = 266,
        Half = Side / 2,
        OnOwnArrow = 14;
    const int MistSize = 256;

    static readonly Colour paper = new(0.92f, 0.97f, 1),
        mist = new(0.16f, 0.12f, 0.08f),
        neatLine = Colour.Hex(0xd8ae5e, 0.75f);

    readonly (Image Plate, Label Name)[] filters = new (Image, Label)[2];
    Rect chart = null!,
        arrow = null!,
        mistRing = null!,
        blipLayer = null!;
    Vector2 chartHome;
    Line zoneName = null!;
    ChartPicture picture = null!;
    Texture mistPicture = null!;
    Vector3 centre;
    float half = 600,
        mistFor;
    bool showsGlitters;

    /// Metres from the middle to the edge.
    public float ChartRange => half;
    public float MiniRange => half;

    /// <summary>
    /// Chart units per metre: with half at 600 it is 133 / 600, about 0.22.
    /// </summary>
    float Scale => Half / half;

    void BuildChart()
    {
        chart = Rect.Make("Minimap", root, new(320)).Pin(1, 1, new(-172, -226));
        if (MobileControls.Active)
            (chart.Scale, chart.Position) = (new(0.72f), new(-128, -170));
        chartHome = chart.Position;
        HudRoom.Take(HudPart.Chart, chart);
        HudLayout.Register("chart", "Sea chart", chart, new(320, 370));
        HudPlate.Make("Frame", chart.Object, HudPlate.Kind.Chosen, new(290));
        var mask = Image.Make("Mask", chart.Object, null, ChartPicture.Deep, new(Side));
        mask.IsTarget = true;
        mask.Object.Add<SoftClip>();
        var press = mask.Object.Add<HudChartPointer>();
        press.Point = pixel => Press(mask.Rect.FromScreen(pixel));
        picture = new ChartPicture(Object);
        Image.Make("Chart", mask.Object, null, paper, new(Side)).Texture = picture.Texture;
        mistPicture = new Texture("MinimapFogRing", MistSize, MistSize);
        // Twice the chart's side, so that the mist still reaches the far corner when the ship, its
        // middle, is at the opposite one: 133 + 133 = 266 each way.
        var ringOfMist = Image.Make("FogRing", mask.Object, null, Colour.White, new(2 * Side));
        (ringOfMist.Texture, mistRing) = (mistPicture, ringOfMist.Rect);
        blipLayer = Rect.Make("Blips", mask.Object, new(Side));
        BuildViewFrame();
        var edge = Image.Make("Edge", chart.Object, null, Colour.Clear, new(Side + 3));
        (edge.Border, edge.BorderColour) = (1.5f, neatLine);
        arrow = Image.Make("You", mask.Object, HudArt.Legacy("HudV2/T_MinimapArrow"), Colour.White, new(26)).Rect;
        var plate = HudPlate.Make("ZonePlate", chart.Object, HudPlate.Kind.Quiet, new(270, 30), new(0, -180));
        HudRoom.Take(HudPart.Chart, plate.Rect);
        zoneName = new Line(Label.Make(plate.Object, "", LoginChrome.Heading, 20, GoldHi, TextPlace.Middle, new(250, 30)));
        zoneName.Label.SmallestSize = 12;
        showsGlitters = SettingsStore.GetInt(FilterKey) == 1;
        BuildFilter(0, "Ships", -97);
        BuildFilter(1, "Glitters", 97);
        ShowFilter();
    }

    void BuildFilter(int number, string name, float x)
    {
        var plate = Image.Make("Filter_" + name, chart.Object, null, Colour.White, new(96, 28), new(x, -151));
        plate.IsTarget = true;
        var text = Label.Make(
            plate.Object,
            name,
            LoginChrome.Heading,
            MobileControls.Active ? 21 : 16,
            GoldHi,
            TextPlace.Middle,
            new(88, 26)
        );
        text.SmallestSize = 10;
        HudArt.Outline(text, 1.2f);
        filters[number] = (plate, text);
        plate.Object.Add<HudPointer>().Click = () =>
        {
            showsGlitters = number == 1;
            SettingsStore.SetInt(FilterKey, number);
            SettingsStore.Save();
            ShowFilter();
            CombatAudio.Ensure().PlayImpact(2.6f, 0.08f);
        };
    }

    void ShowFilter()
    {
        for (var i = 0; i < filters.Length; i++)
        {
            // Reads as (i == 1) == showsGlitters: button 1 is on with glitters, button 0 without.
            var isOn = i == 1 == showsGlitters;
            UiStyle.Button(filters[i].Plate, isOn ? UiStyle.Kind.Selected : UiStyle.Kind.Normal, HudPlate.Radius);
            filters[i].Name.Colour = isOn ? GoldHi : Muted;
        }
    }

    void EndChart()
    {
        picture.Destroy();
        mistPicture.Destroy();
    }

    void UpdateChart(SceneObject own, ShipHullHealth hull)
    {
        // Without a region the chart spans 600 each way from the world's origin.
        var region = SeaWorld.Active ? SeaWorld.ZoneAt(own.Position) : null;
        (centre, half) = region == null ? (Vector3.Zero, 600) : (region.offset, region.half);
        picture.Follow(region, centre, half);
        zoneName.Tell(region?.Label ?? MapRuntime.Current.OrNull()?.Definition?.displayName ?? "Rozevur Araza");
        arrow.Position = mistRing.Position = OnChart(own.Position);
        arrow.Angle = -Turn.HeadingOf(own.Rotation);
        // As a share of the ring's half side, which is Side: a range of 300 m with half at 600 is
        // 66.5 chart units, so 66.5 / 266 = 0.25.
        PaintMist(FogOfWar.Range * Scale / Side);
        DrawViewFrame();
        DrawBlips(own, hull);
    }

    Vector2 OnChart(Vector3 place) => new Vector2(place.X - centre.X, place.Z - centre.Z) * Scale;

    /// <summary>
    /// The reverse of OnChart, at height 0: with half at 600 the point (66.5, 0) lies 300 m along X
    /// from the centre.
    /// </summary>
    Vector3 AtSea(Vector2 point) => centre with { Y = 0 } + new Vector3(point.X, 0, point.Y) / Scale;

    /// Clear as far as the look-outs see, dark beyond. Painted anew when that changes: by the zoom, the crew or the sea's settings.
    void PaintMist(float radius)
    {
        // Painting goes through 65,536 pixels, so a change below a thousandth is let pass. As
        // mistFor keeps the last painted value, small steps still add up to a repaint.
        if (MathF.Abs(radius - mistFor) < 0.001f)
            return;
        mistFor = radius;
        for (var i = 0; i < MistSize * MistSize; i++)
        {
            // The pixel's middle in ring coordinates from -1 to 1: column 0 gives -0.996 and
            // column 255 gives 0.996.
            var (u, w) = ((i % MistSize + 0.5f) * 2 / MistSize - 1, (i / MistSize + 0.5f) * 2 / MistSize - 1);
            // A soft border: with a radius of 0.25 it is clear up to 0.235 and darkest from 0.30
            // on. The curve in the next step eases both ends and tops out at 0.72; halfway it
            // gives 0.36.
            var edge = Math.Clamp((MathF.Sqrt(u * u + w * w) - (radius - 0.015f)) / 0.065f, 0, 1);
            MemoryMarshal.Write(mistPicture.Pixels.AsSpan(4 * i), mist.Faded(0.72f * edge * edge * (3 - 2 * edge)).Bytes);
        }
        mistPicture.Changed();
    }

    /// <summary>
    /// The point is in chart units from the chart's middle, the same measure as the arrow's
    /// position, so the two can be compared.
    /// </summary>
    void Press(Vector2 point)
    {
        if (ShipCameraFollow.Instance.OrNull() is not { } camera)
            return;
        if (Vector2.Distance(point, arrow.Position) < OnOwnArrow)
            camera.Recenter();
        else
            camera.LookAtPoint(AtSea(point));
    }

    public void DebugChartClick(float x, float y) => Press(new Vector2(x, y));

    public Vector3 DebugChartWorld(float x, float y) => AtSea(new Vector2(x, y));
}
