/*
 * Draws a chart margin along the top and left of the screen, naming the 60 by 60 cells into which
 * the current region is divided. OnCreate builds both strips once. OnLateUpdate then finds the
 * ship's cell, projects the cell borders through the main camera into each ruler's At, and only
 * after that calls Lay, which places ticks, names and the highlight from those numbers. Coords is
 * static and is emptied when the ship or camera is missing and when the component is destroyed.
 */
using Harrowdeep.UI.Login;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// The margins of a nautical chart: the region's cells along the top and the left edge, where they lie under the camera.
[Order(531)]
public sealed class MapRulers : Component
{
    const int Cells = 60;
    const float TopH = 22,
        LeftW = 30,
        TopAt = 48,
        BesideMedallion = 56;

    static readonly Colour back = Colour.Hex(0x091120, 0.74f),
        tick = new(0.86f, 0.66f, 0.3f, 0.55f),
        plain = new(0.93f, 0.86f, 0.7f, 0.9f),
        lit = new(1, 0.84f, 0.36f);

    /// One of the two: its strip, a tick for each border of cells and a name for each cell.
    sealed class Ruler
    {
        public required Rect Strip { get; init; }
        public required bool IsTop { get; init; }
        /// <summary>
        /// One more than the names, as both outer borders count: name i stands between ticks i and
        /// i + 1.
        /// </summary>
        public readonly Image[] Ticks = new Image[Cells + 1];
        public readonly Label[] Names = new Label[Cells];
        /// <summary>
        /// Places of the borders along the strip, filled anew before each Lay; NaN marks a border
        /// behind the camera.
        /// </summary>
        public readonly float[] At = new float[Cells + 1];
        public Image Light = null!;
        /// <summary>
        /// The cell whose name is marked now, -1 before the first Lay.
        /// </summary>
        public int Own = -1;
    }

    static readonly string[] columnNames = [.. Enumerable.Range(0, Cells).Select(static i => i.ToString("00"))];
    static readonly string[] rowNames = [.. Enumerable.Range(0, Cells).Select(RowName)];

    CanvasGroup group = null!;
    Ruler top = null!,
        left = null!;

    /// The cell of the own ship, as "07 AB"; empty while there is none.
    public static string Coords { get; private set; } = "";

    public static MapRulers Create(SceneObject hudRoot) => Rect.Make("MapRulers", hudRoot).Stretch().Object.Add<MapRulers>();

    /// <summary>
    /// Counts in 26s with a leading A: row 0 is AA, row 27 is BB and the last row, 59, is CH.
    /// </summary>
    public static string RowName(int row) => $"{(char)('A' + row / 26)}{(char)('A' + row % 26)}";

    protected override void OnCreate()
    {
        group = Object.Add<CanvasGroup>();
        (group.CatchesPointer, group.IsInteractive, group.Alpha) = (false, false, 0);
        // Fills the gap between the strips: the top one starts LeftW from the left, the left one
        // ends below the top one.
        var corner = Image.Make("Corner", Object, null, back);
        (corner.Rect.Anchor, corner.Rect.OffsetMin, corner.Rect.OffsetMax) = (new(0, 1), new(0, -TopAt - TopH), new(LeftW, -TopAt));
        top = Build("TopRuler", isTop: true, columnNames, 14);
        left = Build("LeftRuler", isTop: false, rowNames, 13);
    }

    protected override void OnDestroy() => Coords = "";

    Ruler Build(string name, bool isTop, string[] names, float size)
    {
        var strip = Image.Make(name, Object, null, back).Rect;
        (strip.AnchorMin, strip.AnchorMax) = isTop ? (new Vector2(0, 1), Vector2.One) : (Vector2.Zero, Vector2.UnitY);
        (strip.OffsetMin, strip.OffsetMax) = isTop
            ? (new Vector2(LeftW, -TopAt - TopH), new Vector2(0, -TopAt))
            : (Vector2.Zero, new Vector2(LeftW, -TopAt - TopH));
        strip.Object.Add<SoftClip>();
        var ruler = new Ruler
        {
            Strip = strip,
            IsTop = isTop,
            Light = Image.Make("Lit", strip.Object, null, lit.Faded(0.28f)),
        };
        // Lower left, because Along measures from that corner; ticks and names are anchored alike.
        ruler.Light.Rect.Anchor = Vector2.Zero;
        for (var i = 0; i <= Cells; i++)
        {
            ruler.Ticks[i] = Image.Make("Tick", strip.Object, null, tick, isTop ? new(1.5f, 14) : new(20, 1.5f));
            ruler.Ticks[i].Rect.Anchor = Vector2.Zero;
        }
        for (var i = 0; i < Cells; i++)
        {
            var label = ruler.Names[i] = Label.Make(
                strip.Object,
                names[i],
                LoginChrome.Heading,
                size,
                plain,
                TextPlace.Middle,
                isTop ? new(40, TopH) : new(LeftW, 20)
            );
            (label.IsAsIs, label.Rect.Anchor) = (true, Vector2.Zero);
        }
        return ruler;
    }

    protected override void OnLateUpdate()
    {
        var (ship, camera) = (MapRuntime.LocalShip().OrNull(), Camera.Main.OrNull());
        var isReady = ship != null && camera != null;
        // At most 4 per second, so a full fade takes a quarter of a second. It runs before the
        // early return, so the strips fade out with their last layout.
        group.Alpha += Math.Clamp((isReady ? 1 : 0) - group.Alpha, -4 * Clock.UnscaledDelta, 4 * Clock.UnscaledDelta);
        if (!isReady)
        {
            Coords = "";
            return;
        }
        var region = SeaZoneTracker.Current;
        // Without a region the grid is a square of 1200 round the origin, which makes cells of 20.
        var (centre, half) = region == null ? (Vector3.Zero, 600f) : (region.offset, region.half);
        var cell = 2 * half / Cells;
        var (west, north) = (centre.X - half, centre.Z + half);
        // Columns count from the west, rows from the north. With cells of 20 round the origin, a
        // ship at X 150, Z 150 has 750 / 20 = 37 and 450 / 20 = 22, so "37 AW".
        var (column, row) = (CellOf(ship!.Position.X - west, cell), CellOf(north - ship.Position.Z, cell));
        // Own still holds the last frame's cell, since Lay changes it later. The length test
        // refills Coords after it was emptied while the cell stayed the same.
        if (column != top.Own || row != left.Own || Coords.Length == 0)
            Coords = $"{columnNames[column]} {rowNames[row]}";

        var (from, along) = camera!.Ray(new Vector2(Screen.Width, Screen.Height) / 2);
        // Where the view's middle ray meets the sea at height 0. From height 100 with a slope of
        // -0.5 that is 200 along the ray. A nearly level ray has no usable crossing, so the ship's
        // place serves.
        var middle = MathF.Abs(along.Y) > 0.0001f ? from - along * (from.Y / along.Y) : ship.Position;
        for (var i = 0; i <= Cells; i++)
        {
            // Borders are projected on the lines through the view's middle, so in a tilted view
            // the names fit the cells at the centre of the screen.
            top.At[i] = Along(top, camera, new Vector3(west + i * cell, 0, middle.Z));
            left.At[i] = Along(left, camera, new Vector3(middle.X, 0, north - i * cell));
        }
        Lay(top, column, 26, 13, 20);
        Lay(left, row, 17, 9, 12);
    }

    /// <summary>
    /// A ship outside the region gets the nearest edge cell, which keeps the index valid for the
    /// names and for At[own + 1].
    /// </summary>
    static int CellOf(float metres, float cell) => Math.Clamp((int)MathF.Floor(metres / cell), 0, Cells - 1);

    /// Units along the strip; not a number where the place lies behind the camera.
    static float Along(Ruler ruler, Camera camera, Vector3 place)
    {
        var at = camera.ToScreen(place);
        if (at.Z <= 0)
            return float.NaN;
        var local = ruler.Strip.FromScreen(new Vector2(at.X, at.Y)) - ruler.Strip.LowerLeft;
        return ruler.IsTop ? local.X : local.Y;
    }

    static void Lay(Ruler ruler, int own, float everyFrom, float halfFrom, float beyond)
    {
        var length = ruler.IsTop ? ruler.Strip.Width : ruler.Strip.Height;
        // NaN if an outer border lies behind the camera; both comparisons below then fail and the
        // step is 1.
        var perCell = MathF.Abs(ruler.At[Cells] - ruler.At[0]) / Cells;
        // Names thin out as cells shrink: on the top strip 20 units per cell lie between 13 and
        // 26, so only each second name is shown.
        var step =
            perCell < halfFrom ? 4
            : perCell < everyFrom ? 2
            : 1;
        for (var i = 0; i <= Cells; i++)
        {
            // NaN fails both comparisons, so a border behind the camera hides its tick without a
            // test of its own.
            var isSeen = ruler.At[i] >= -2 && ruler.At[i] <= length + 2;
            ruler.Ticks[i].Enabled = isSeen;
            if (isSeen)
                ruler.Ticks[i].Rect.Position = ruler.IsTop ? new(ruler.At[i], 7) : new(10, ruler.At[i]);
        }
        for (var i = 0; i < Cells; i++)
        {
            var at = (ruler.At[i] + ruler.At[i + 1]) / 2;
            // The strip begins LeftW from the screen's edge, so this is the screen's middle in
            // strip units: 1920 wide gives a length of 1890, and 930 is 960 - 30.
            if (i == own && ruler.IsTop)
                at = Clear(at, perCell, (length - LeftW) / 2);
            // The own cell is named even where the step would skip it.
            var isSeen = at >= -beyond && at <= length + beyond && (i % step == 0 || i == own);
            ruler.Names[i].Enabled = isSeen;
            if (isSeen)
                ruler.Names[i].Rect.Position = ruler.IsTop ? new(at, TopH / 2) : new(LeftW / 2, at);
        }
        var (near, far) = (ruler.At[own], ruler.At[own + 1]);
        ruler.Light.Enabled = !float.IsNaN(near) && !float.IsNaN(far);
        if (ruler.Light.Enabled)
        {
            var (at, wide) = ((near + far) / 2, MathF.Abs(far - near));
            ruler.Light.Rect.Position = ruler.IsTop ? new(at, TopH / 2) : new(LeftW / 2, at);
            ruler.Light.Rect.Size = ruler.IsTop ? new(wide, TopH) : new(LeftW, wide);
        }
        // Mark changes the font size by a difference, so it may run only when the cell changes;
        // otherwise the name would grow every frame.
        if (own == ruler.Own)
            return;
        if (ruler.Own >= 0)
            Mark(ruler.Names[ruler.Own], plain, -2);
        Mark(ruler.Names[ruler.Own = own], lit, 2);
    }

    /// The own column's number comes out from under the medallion that hangs there, as long as it stays in its column.
    static float Clear(float at, float wide, float medallion)
    {
        // With the medallion at 930, a name at 950 moves to 986 if its column is 200 wide, as 36
        // is less than 88. In a column of 60 the limit is 18 and it stays.
        var aside = medallion + (at < medallion ? -BesideMedallion : BesideMedallion);
        return MathF.Abs(at - medallion) < BesideMedallion && MathF.Abs(aside - at) < wide / 2 - 12 ? aside : at;
    }

    static void Mark(Label name, Colour colour, float larger)
    {
        name.Colour = colour;
        name.FontSize += larger;
    }
}
