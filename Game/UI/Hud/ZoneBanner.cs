using Harrowdeep.World.Maps;

namespace Harrowdeep.UI.Hud;

/// The title card that fades in when the captain arrives somewhere.
public sealed class ZoneBanner : Component
{
    const int Order = UI.Layers.RegionCard;
    const float FadeIn = 1.1f,
        FadeOut = 1.3f;

    static ZoneBanner? current;
    static bool isUnderWay;

    /// Other names at sea wait until the card has gone.
    public static bool IsShown => current.OrNull() != null;

    string title = "",
        subtitle = "";
    bool compact;

    /// A sea of one map is named once it stands, the joined one region by region.
    public static void Arrive(MapRuntime map)
    {
        isUnderWay = false;
        if (!SeaWorld.Active)
            map.StartRoutine(NameMap(map.Definition!));
    }

    static IEnumerator<Wait> NameMap(MapDefinition map)
    {
        yield return Wait.ForReal(1.2);
        // The card of a journey names the map already.
        yield return Wait.Until(static () => !MapTravel.InProgress);
        Show(map.displayName, map.subtitle);
    }

    public static void Enter(SeaWorld.Region region)
    {
        var rules =
            region.bonus ? ""
            : region.pve ? "  ·  PvE waters"
            : "  ·  Captains can fight";
        Show(region.Label, region.def.subtitle + rules, compact: isUnderWay);
        isUnderWay = true;
    }

    /// Replaces the card that is on screen. Compact ones are for travel within the sea.
    static void Show(string title, string subtitle, bool compact = false)
    {
        if (current)
            current.Object.Destroy();
        current = new SceneObject("ZoneBanner").Add<ZoneBanner>();
        (current.title, current.subtitle, current.compact) = (title, subtitle, compact);
        current.StartRoutine(current.Play());
    }

    IEnumerator<Wait> Play()
    {
        var canvas = Canvas.Make("ZoneCanvas", Order, Object);
        canvas.CatchesPointer = false;
        var group = canvas.Object.Add<CanvasGroup>();
        (group.CatchesPointer, group.Alpha) = (false, 0);
        var scale = compact ? 0.42f : 0.72f;
        // Compact ones come in mid-voyage: below the notices, which may be there already.
        var root = Rect.Make("Root", canvas.Object, Vector2.Zero, new Vector2(0, compact ? 270 : 235));
        Build(root.Object);

        yield return Tween.Over(FadeIn, t =>
        {
            group.Alpha = Tween.EaseOut(t);
            root.Scale = new Vector2(scale * (1.08f - 0.08f * group.Alpha));
        });
        yield return Wait.ForReal(compact ? 1.8f : 2.8f);
        yield return Tween.Over(FadeOut, t => group.Alpha = 1 - t);
        Object.Destroy();
    }

    void Build(SceneObject root)
    {
        if (LoginChrome.Sprite("T_LoginGlow") is { } glow)
            Image.Make("Shade", root, glow, new Colour(0.01f, 0.04f, 0.06f, 0.78f), new Vector2(1500, 380));
        var heading = LoginChrome.MakeText(root, title, LoginChrome.Heading, 104, new Colour(1, 0.86f, 0.5f), new Vector2(0, 20));
        heading.Outline = new Outline(new Colour(0.13f, 0.086f, 0.04f, 0.95f), 3);
        heading.Shadow = new DropShadow(Colour.Black.Faded(0.6f), new Vector2(0, -6));
        if (LoginChrome.Sprite("T_LoginDivider") is { } divider)
            Image.Make("Divider", root, divider, Colour.White, new Vector2(760, 34), new Vector2(0, -52));
        if (subtitle.Length == 0)
            return;
        var below = LoginChrome.MakeText(root, subtitle, LoginChrome.Italic, 40, new Colour(0.97f, 0.92f, 0.8f), new Vector2(0, -98));
        below.Outline = new Outline(Colour.Black.Faded(0.9f), 2);
    }
}
