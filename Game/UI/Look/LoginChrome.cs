namespace Harrowdeep.UI;

/// Fonts, framed plates and gold of the login screen, for every window that wears its look.
public static class LoginChrome
{
    public static readonly Colour Gold = new(0.96f, 0.8f, 0.42f);

    static LoginArtConfig? config;
    static bool wasLookedUp;

    public static LoginArtConfig? Cfg
    {
        get
        {
            if (!wasLookedUp)
                (config, wasLookedUp) = (LoginArtConfig.Load(), true);
            return config;
        }
    }

    public static Font Builtin => Font.Builtin;
    public static Font Heading => FontOf(Cfg?.headingFont) ?? Builtin;
    public static Font Body => FontOf(Cfg?.bodyFont) ?? Heading;
    public static Font Strong => Body.Bold.OrNull() ?? Body;
    public static Font Italic => FontOf(Cfg?.bodyItalicFont) ?? Body;

    public static Sprite? Sprite(string name, float border = 0) => HudArt.Load("Login/" + name, border);

    /// Lets a light run over a logo now and then.
    public static LogoShine LogoShine(Image logo) => logo.Object.Add<LogoShine>();

    /// False when there is no such plate; the image keeps its own look then.
    public static bool Plate(Image image, string name, float border, float borderFactor)
    {
        if (Sprite(name, border) is not { } plate)
            return false;
        (image.Sprite, image.BorderFactor, image.Colour) = (plate, borderFactor, Colour.White);
        image.Style = plate.Borders == Vector4.Zero ? ImageStyle.Plain : ImageStyle.Sliced;
        return true;
    }

    /// A line of text with room for a long name, about a middle.
    public static Label MakeText(SceneObject parent, string value, Font font, float size, Colour colour, Vector2 position) =>
        Label.Make(parent, value, font, size, colour, TextPlace.Middle, new Vector2(1600, size * 1.4f), position);

    /// For tests that bring the shipped fonts.
    internal static void Forget() => wasLookedUp = false;

    static Font? FontOf(string? path) => string.IsNullOrEmpty(path) ? null : GameRes.Load<Font>(path);
}
