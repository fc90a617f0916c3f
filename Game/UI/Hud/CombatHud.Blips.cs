/*
 * Draws the marks over the chart's picture. DrawBlips goes through either the ships or the
 * glitters, then the ways out, and each call of Blip takes the next image from the blips list;
 * blipCount says how many are in use in this frame, and the rest are switched off. DrawViewFrame
 * works apart from that, on four lines of its own that BuildViewFrame makes once. Both place
 * things with OnChart, so centre and half must be up to date first.
 */
using Harrowdeep.Combat;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// What stands on the chart: ships or treasures, the ways out, and a frame round what the camera shows.
public sealed partial class CombatHud
{
    const float EdgeAt = 124,
        FarthestView = 4000,
        Horizon = 1500;

    static readonly Colour captains = new(0.92f, 0.12f, 0.1f),
        ships = new(1, 0.55f, 0.1f),
        wayOut = new(0.45f, 1, 0.88f),
        lens = new(1, 0.96f, 0.82f, 0.95f);
    static readonly Vector2[] corners = [Vector2.Zero, Vector2.UnitX, Vector2.UnitY, Vector2.One];

    readonly List<Image> blips = [];
    readonly Image[] viewFrame = new Image[4];
    int blipCount;

    /// How long its upper and its left line are.
    public (float Top, float Left) DebugViewFrame => viewFrame[0] ? (viewFrame[0].Rect.Size.X, viewFrame[2].Rect.Size.Y) : default;

    void BuildViewFrame()
    {
        for (var i = 0; i < viewFrame.Length; i++)
            viewFrame[i] = Image.Make("ViewFrame", blipLayer.Object, null, lens, new(2));
    }

    void DrawBlips(SceneObject own, ShipHullHealth hull)
    {
        blipCount = 0;
        if (showsGlitters)
            DrawGlitters();
        else
            DrawShips(own.Get<ShipTargeting>()?.Current, hull);
        DrawEdges(own.Position);
        for (var i = blipCount; i < blips.Count; i++)
            blips[i].Enabled = false;
    }

    void DrawShips(ShipHullHealth? target, ShipHullHealth own)
    {
        foreach (var other in Live.All<ShipHullHealth>())
        {
            if (other == own || other.IsSunk || !IsCharted(other.Position) || !FogOfWar.CanSee(other))
                continue;
            if (other.IsPlayerShip)
                Blip(OnChart(other.Position), other == target ? GoldHi : captains, other == target ? 16 : 10, radius: 1);
            else
                Blip(OnChart(other.Position), other == target ? GoldHi : ships, other == target ? 16 : 11, RoundedBar.Pill);
        }
    }

    void DrawGlitters()
    {
        foreach (var (id, spot) in SeaGlitters.Live)
        {
            var place = new Vector3(spot.x, 0, spot.z);
            // The value passed to Cycle swings between 0.3 and 1, and the id shifts its phase so
            // that the glitters don't pulse in step.
            if (IsCharted(place) && MapIsolation.InCurrentMap(place) && SeaGlitters.InSight(spot, 0))
                Blip(OnChart(place), SeaGlitters.Cycle(id, 0.65f + 0.35f * (float)Math.Sin(4 * Clock.Time + id)), 7, RoundedBar.Pill);
        }
    }

    bool IsCharted(Vector3 place) => MathF.Abs(place.X - centre.X) <= half && MathF.Abs(place.Z - centre.Z) <= half;

    void DrawEdges(Vector3 own)
    {
        var region = SeaWorld.Active ? SeaWorld.ZoneAt(own) : null;
        for (var edge = EdgeDir.North; edge <= EdgeDir.West; edge++)
        {
            if (region != null ? SeaWorld.Neighbour(region, edge) == null : MapGrid.Neighbour(MapSession.CurrentMapId, edge) == null)
                continue;
            var at = OnChart(centre + MapGrid.EdgePoint(edge, own - centre));
            // An edge point farther out is pulled in along its line from the middle until the
            // larger coordinate is 124, just inside the half side of 133: (150, 60) becomes (124,
            // 49.6). A nearer point has the factor 1 and stays.
            Blip(at * (EdgeAt / Math.Max(EdgeAt, Math.Max(MathF.Abs(at.X), MathF.Abs(at.Y)))), wayOut, 12, radius: 2, angle: 45);
        }
    }

    void Blip(Vector2 at, Colour colour, float size, float radius, float angle = 0)
    {
        if (blipCount == blips.Count)
            blips.Add(Image.Make("Blip", blipLayer.Object, null, colour));
        var blip = blips[blipCount++];
        (blip.Enabled, blip.Colour, blip.Radius) = (true, colour, radius);
        (blip.Rect.Position, blip.Rect.Size, blip.Rect.Angle) = (at, new Vector2(size), angle);
    }

    void DrawViewFrame()
    {
        var camera = Camera.Main.OrNull();
        foreach (var line in viewFrame)
            line.Enabled = camera != null;
        if (camera == null)
            return;
        // Started inside out, so that the first corner sets both.
        var (least, most) = (new Vector2(Half), new Vector2(-Half));
        foreach (var corner in corners)
        {
            var (from, along) = camera.Ray(corner * new Vector2(Screen.Width, Screen.Height));
            // Where the ray meets the water at height 0: from 100 up with a slope of -0.5 that is
            // 200 along. A ray that doesn't point down gives 0, and like one that lands 4000 or
            // farther off it is replaced by a point 1500 away in its level direction, so a view
            // with the horizon in it still gets a frame.
            var far = along.Y < 0 ? -from.Y / along.Y : 0;
            var seen = far is > 0 and < FarthestView ? from + along * far : from + Vector3.Normalize(along with { Y = 0 }) * Horizon;
            var at = Vector2.Clamp(OnChart(seen), new(-Half), new(Half));
            (least, most) = (Vector2.Min(least, at), Vector2.Max(most, at));
        }
        // At least 2 wide and high, as the frame would shrink to nothing when the corners are all
        // clamped to the same edge.
        var (size, middle) = (Vector2.Max(most - least, new(2)), (least + most) / 2);
        Line(0, new(middle.X, most.Y), new(size.X, 2));
        Line(1, new(middle.X, least.Y), new(size.X, 2));
        Line(2, new(least.X, middle.Y), new(2, size.Y));
        Line(3, new(most.X, middle.Y), new(2, size.Y));

        void Line(int i, Vector2 at, Vector2 extent) => (viewFrame[i].Rect.Position, viewFrame[i].Rect.Size) = (at, extent);
    }
}
