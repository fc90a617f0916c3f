namespace Harrowdeep.World.Maps;

/// Buoys on the joined sea where one region ends.
public static class SeaEdges
{
    public static SceneObject Create()
    {
        var edges = new SceneObject("SeaEdges");
        if (App.Headless)
            return edges;
        foreach (var region in SeaWorld.Regions)
        foreach (var edge in Enum.GetValues<EdgeDir>())
            if (SeaWorld.Neighbour(region, edge) is not { } beyond)
                MapEdges.Row(edges, $"Boundary_{region.code}_{edge}", region.offset, edge, 560, 70, "Sea/Buoy red");
            // Each shared border is marked once, from its southern or western side.
            else if (edge is EdgeDir.North or EdgeDir.East)
                MapEdges.Row(edges, $"Border_{region.code}_{edge}_{beyond.code}", region.offset, edge, 540, 180, "Sea/Buoy teal");
        return edges;
    }
}
