namespace Harrowdeep.World.Maps;

/// Marks on the joined sea where one region ends: buoys along its edges, and near the player the name of the region beyond.
[Order(410)]
public sealed class SeaEdges : Component
{
    const float Near = 120, Far = 260, Along = 70, Inside = 14, Above = 9;

    sealed record Border(SeaWorld.Region Region, EdgeDir Edge, SeaWorld.Region Beyond, Label Label);

    readonly List<Border> borders = [];

    public static SeaEdges Create()
    {
        var edges = new SceneObject("SeaEdges").Add<SeaEdges>();
        if (!App.Headless) edges.Build();
        return edges;
    }

    void Build()
    {
        foreach (var region in SeaWorld.Regions)
            foreach (var edge in Enum.GetValues<EdgeDir>())
                if (SeaWorld.Neighbour(region, edge) is not { } beyond) Mark(region, edge, $"Boundary_{region.code}_{edge}", 560, 70, "Sea/Buoy red");
                // Each shared border is made once, from its southern or western side.
                else if (edge is EdgeDir.North or EdgeDir.East)
                {
                    var border = Mark(region, edge, $"Border_{region.code}_{edge}_{beyond.code}", 540, 180, "Sea/Buoy teal");
                    borders.Add(new Border(region, edge, beyond, MakeLabel(border)));
                    borders.Add(new Border(beyond, MapGrid.Opposite(edge), region, MakeLabel(border)));
                }
    }

    SceneObject Mark(SeaWorld.Region region, EdgeDir edge, string name, float to, float step, string buoy)
    {
        var line = new SceneObject(name, Object);
        var outward = MapGrid.Outward(edge);
        var side = Vector3.Cross(Vector3.UnitY, outward);
        for (var t = -to; t <= to; t += step) MapEdges.Buoy(line, region.offset + outward * MapGrid.Half + side * t, buoy);
        return line;
    }

    static Label MakeLabel(SceneObject parent)
    {
        var canvas = Canvas.Make("BorderLabel", 5, parent);
        canvas.IsInWorld = true;
        canvas.Object.LocalScale = new Vector3(0.05f);
        var label = ZoneBanner.MakeText(canvas.Object, "", ZoneBanner.HeadingFont(), 64, new Colour(1, 0.88f, 0.55f, 0), Vector2.Zero);
        label.Outline = new Outline(new Colour(0.1f, 0.07f, 0.03f, 0.9f), 3);
        return label;
    }

    protected override void OnLateUpdate()
    {
        if (borders.Count == 0) return;
        var camera = Camera.Main.OrNull();
        var at = MapRuntime.LocalShip().OrNull()?.Position ?? camera?.Position ?? Vector3.Zero;
        var here = SeaWorld.ZoneAt(at);
        foreach (var border in borders)
        {
            if (border.Region != here) { border.Label.Alpha = 0; continue; }
            var (outward, name) = (MapGrid.Outward(border.Edge), border.Beyond.Label);
            var side = Vector3.Cross(Vector3.UnitY, outward);
            var edge = MapGrid.EdgePoint(border.Edge, at - here.offset);
            // Towards the border's middle, so that the ship does not hide it.
            var shift = Vector3.Dot(edge, side) > 0 ? -Along : Along;
            var place = here.offset + edge + side * shift - outward * Inside + Vector3.UnitY * Above;
            var sign = border.Label.Object.Parent!;
            sign.Position = place;
            if (camera != null) sign.Rotation = Turn.Along(place - camera.Position);
            border.Label.Text = border.Edge switch { EdgeDir.East => name + "  →", EdgeDir.West => "←  " + name, _ => name };
            var distance = new Vector2(place.X - at.X, place.Z - at.Z).Length();
            border.Label.Alpha = Math.Clamp((Far - distance) / (Far - Near), 0, 1) * 0.95f;
        }
    }
}
