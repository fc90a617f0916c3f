namespace Harrowdeep.World.Maps;

/// Shows only the region the player is in, with a golden line round it.
public static class MapIsolation
{
    static readonly Property border = "_Border";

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

    /// The sea itself shines along the border, so the light rides the waves and never crosses land.
    public static void DrawBounds(SeaWorld.Region region) => Globals.Set(border, new Vector4(region.offset.X, region.offset.Z, region.half, 1));

    public static void HideBounds() => Globals.Set(border, Vector4.Zero);
}
