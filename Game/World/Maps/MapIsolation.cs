namespace Harrowdeep.World.Maps;

/// Shows only the region the player is in, with a golden line round it.
public static class MapIsolation
{
    const int PointsPerSide = 24;
    const float LineHeight = 0.7f;

    static Lines? bounds;

    [StartUp(LoadType.AfterFirstScene)]
    static void Init()
    {
        if (!App.Headless) SeaZoneTracker.Changed += OnZone;
    }

    /// Whether a place belongs to what the player sees; always on a single map.
    public static bool InCurrentMap(Vector3 position) =>
        SeaZoneTracker.Current is not { } current || !SeaWorld.Active || SeaWorld.ZoneAt(position) == current;

    static void OnZone(SeaWorld.Region region)
    {
        if (!SeaWorld.Active) return;
        foreach (var other in SeaWorld.Regions)
            if (Scenes.Find("MapContent_" + other.def.id) is { } content) Show(content, other == region);
        DrawBounds(region);
    }

    static void Show(SceneObject content, bool isHere)
    {
        foreach (var part in content.Children)
        {
            if (part.Name != "Shallows") { part.Active = isHere; continue; }
            foreach (var below in part.Children) below.Active = isHere || below.Name == "Seafloor";
            part.Active = true;
        }
    }

    static void DrawBounds(SeaWorld.Region region)
    {
        if (!bounds)
        {
            var holder = new SceneObject("MapBoundaryLines");
            holder.KeepAcrossScenes();
            bounds = holder.Add<Lines>();
            (bounds.IsFlat, bounds.IsLoop, bounds.Width) = (true, true, 1.4f);
            bounds.Colours = new Colour(1, 0.76f, 0.2f);
        }
        var points = new Vector3[4 * PointsPerSide];
        ReadOnlySpan<Vector2> corners = [new(-1, -1), new(1, -1), new(1, 1), new(-1, 1), new(-1, -1)];
        for (var i = 0; i < points.Length; i++)
        {
            var at = Vector2.Lerp(corners[i / PointsPerSide], corners[i / PointsPerSide + 1], i % PointsPerSide / (float)PointsPerSide) * region.half;
            points[i] = region.offset + new Vector3(at.X, LineHeight, at.Y);
        }
        bounds.Set(points);
    }
}
