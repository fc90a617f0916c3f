namespace Harrowdeep.World.Maps;

/// Shows only the region the player is in, with a golden line round it. At a border one region's land goes while the next one's comes.
public static class MapIsolation
{
    const float ExchangeSeconds = 1.2f;

    static readonly Property border = "_Border",
        exchanging = "_Exchanging";

    static SeaWorld.Region? shown;
    static Routine? exchange;

    [StartUp(LoadType.AfterFirstScene)]
    static void Init()
    {
        if (!App.Headless)
            SeaZoneTracker.Changed += OnZone;
    }

    /// Whether a place belongs to what the player sees; always on a single map.
    public static bool InCurrentMap(Vector3 position) =>
        SeaZoneTracker.Current is not { } current || !SeaWorld.Active || SeaWorld.ZoneAt(position) == current;

    static void OnZone(SeaWorld.Region region)
    {
        if (!SeaWorld.Active)
            return;
        exchange?.Stop();
        var last = shown;
        shown = region;
        // An arena is another place, not the next water.
        if (last is not { bonus: false } || region.bonus || MapRuntime.Current.OrNull() is not { } map)
            ShowOnly(region);
        else
            exchange = map.StartRoutine(Exchange(last, region));
    }

    static IEnumerator<Wait> Exchange(SeaWorld.Region last, SeaWorld.Region next)
    {
        DrawBounds(next, 1);
        foreach (var region in SeaWorld.Regions)
            Show(region, region == last || region == next);
        yield return Tween.Over(ExchangeSeconds, t => DrawBounds(next, 1 - t));
        ShowOnly(next);
    }

    static void ShowOnly(SeaWorld.Region here)
    {
        DrawBounds(here);
        foreach (var region in SeaWorld.Regions)
            Show(region, region == here);
    }

    static void Show(SeaWorld.Region region, bool isHere)
    {
        if (Scenes.Find("MapContent_" + region.def.id) is not { } content)
            return;
        foreach (var part in content.Children)
        {
            if (part.Name != "Shallows")
            {
                part.Active = isHere;
                continue;
            }
            foreach (var below in part.Children)
                below.Active = isHere || below.Name == "Seafloor";
            part.Active = true;
        }
    }

    /// The sea itself shines along the border, so the light rides the waves and never crosses land. While the land is exchanged,
    /// that within comes and that outside goes.
    public static void DrawBounds(SeaWorld.Region region, float stillToCome = 0)
    {
        Globals.Set(border, new Vector4(region.offset.X, region.offset.Z, region.half, 1));
        Globals.Set(exchanging, stillToCome);
    }

    public static void HideBounds()
    {
        shown = null;
        Globals.Set(exchanging, 0);
        Globals.Set(border, Vector4.Zero);
    }
}
