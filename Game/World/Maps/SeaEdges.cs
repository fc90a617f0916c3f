namespace Harrowdeep.World.Maps;

/// Marks on the joined sea where one region ends: buoys along its edges, and near the player the name of the region beyond.
[Order(410)]
public sealed class SeaEdges : Component
{
    const float Along = 30;

    sealed record Border(SeaWorld.Region Region, EdgeDir Edge, EdgeLabel Label);

    readonly List<Border> borders = [];

    public static SeaEdges Create()
    {
        var edges = new SceneObject("SeaEdges").Add<SeaEdges>();
        if (!App.Headless)
            edges.Build();
        return edges;
    }

    void Build()
    {
        foreach (var region in SeaWorld.Regions)
        foreach (var edge in Enum.GetValues<EdgeDir>())
            if (SeaWorld.Neighbour(region, edge) is not { } beyond)
                Mark(region, edge, $"Boundary_{region.code}_{edge}", 560, 70, "Sea/Buoy red");
            // Each shared border is made once, from its southern or western side.
            else if (edge is EdgeDir.North or EdgeDir.East)
            {
                var border = Mark(region, edge, $"Border_{region.code}_{edge}_{beyond.code}", 540, 180, "Sea/Buoy teal");
                Sign(border, region, edge, beyond);
                Sign(border, beyond, MapGrid.Opposite(edge), region);
            }
    }

    SceneObject Mark(SeaWorld.Region region, EdgeDir edge, string name, float to, float step, string buoy) =>
        MapEdges.Row(Object, name, region.offset, edge, to, step, buoy);

    void Sign(SceneObject border, SeaWorld.Region region, EdgeDir edge, SeaWorld.Region beyond)
    {
        var text = edge switch
        {
            EdgeDir.East => beyond.Label + "  →",
            EdgeDir.West => "←  " + beyond.Label,
            _ => beyond.Label,
        };
        borders.Add(new Border(region, edge, new EdgeLabel(border, "BorderLabel", text)));
    }

    protected override void OnLateUpdate()
    {
        if (borders.Count == 0)
            return;
        var at = MapRuntime.LocalShip().OrNull()?.Position ?? Camera.Main.OrNull()?.Position ?? Vector3.Zero;
        var here = SeaWorld.ZoneAt(at);
        foreach (var border in borders)
        {
            if (border.Region != here)
            {
                border.Label.Hide();
                continue;
            }
            var outward = MapGrid.Outward(border.Edge);
            var side = Vector3.Cross(Vector3.UnitY, outward);
            var edge = MapGrid.EdgePoint(border.Edge, at - here.offset);
            // Towards the border's middle, so that the ship does not hide it.
            var shift = Vector3.Dot(edge, side) > 0 ? -Along : Along;
            border.Label.Show(here.offset + edge + side * shift - outward * EdgeLabel.Inside, at, otherwise: -2 * shift * side);
        }
    }
}
