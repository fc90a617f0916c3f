/*
 * Makes the pieces that the login and choice screens are put together from, such as buttons, tabs,
 * tick boxes and corner signs. The clickable ones follow one pattern: an image that takes the
 * pointer, a button on it, and the caller's action hooked to its click. Pieces that belong to an
 * edge are made first and then anchored anew, so their position counts from that edge.
 */
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Login;

/// What the login screen is made of.
static class LoginParts
{
    static readonly DropShadow shade = new(Colour.Black.Faded(0.7f), new Vector2(1, -1));

    public static Rect Top(Rect rect, float y) => Place(rect, 1, y);

    public static Rect Bottom(Rect rect, float y) => Place(rect, 0, y);

    /// <summary>
    /// Moves a rect to the middle of the upper edge (1) or the lower one (0) and keeps its x.
    /// Positive y points up, so Top with -212 lies 212 below the upper edge, and Bottom with 70
    /// lies 70 above the lower one.
    /// </summary>
    static Rect Place(Rect rect, float edge, float y)
    {
        (rect.Anchor, rect.Position) = (new Vector2(0.5f, edge), new Vector2(rect.Position.X, y));
        return rect;
    }

    /// <summary>
    /// Without a sprite name the picture is a plain area of the given colour.
    /// </summary>
    public static Image Picture(SceneObject parent, string name, string? sprite, Colour colour, Vector2 size, Vector2 at = default) =>
        Image.Make(name, parent, sprite == null ? null : LoginChrome.Sprite(sprite), colour, size, at);

    public static Button Button(
        SceneObject parent,
        string label,
        Vector2 size,
        Vector2 at,
        Action clicked,
        bool isPrimary,
        out Label caption
    )
    {
        // The label also names the object; an empty label falls back to a fixed name.
        var face = Image.Make(label.Length > 0 ? label : "Submit", parent, null, Colour.White, size, at);
        face.IsTarget = true;
        var button = face.Object.Add<Button>();
        UiStyle.Button(face, isPrimary ? UiStyle.Kind.Primary : UiStyle.Kind.Normal, 14);
        face.Object.Add<HoverLift>();
        button.Clicked += clicked;
        var colour = isPrimary ? LoginScreen.GoldHi : LoginScreen.Foam;
        // The letters follow the height of the button: 72 gives 30.24, rounded to 30, and 56 gives
        // 23.52, rounded to 24.
        caption = UiKit.Note(face.Object, label, LoginChrome.Heading, MathF.Round(size.Y * 0.42f), colour, default, TextPlace.Middle);
        caption.Rect.Stretch(10, 3, 10);
        caption.Shadow = shade;
        return button;
    }

    /// A small sign in the upper right corner of the screen.
    public static Image CornerSign(SceneObject root, string name, string? sprite, float x, Action clicked)
    {
        // Anchored to the upper right corner, so x has to be negative to stay on the screen.
        var sign = Picture(root, name, sprite, LoginScreen.GoldHi.Faded(0.85f), new Vector2(44));
        (sign.Rect.Anchor, sign.Rect.Position) = (Vector2.One, new Vector2(x, -30));
        sign.Object.Add<Button>().Clicked += clicked;
        return sign;
    }

    /// The sign that opens the settings.
    public static void Cog(SceneObject root, float x) => CornerSign(root, "Settings", "T_IconSettings", x, SettingsWindow.Open);

    /// A button along the lower edge; x is its distance from the left one.
    public static void FooterButton(SceneObject root, string label, float width, float x, Action clicked)
    {
        // Position is the centre, hence the half width: x 50 with width 200 puts the centre at 150
        // and the right edge at 250.
        var button = Button(root, label, new Vector2(width, 56), default, clicked, isPrimary: false, out _);
        (button.Rect.Anchor, button.Rect.Position) = (Vector2.Zero, new Vector2(x + width / 2, 70));
    }

    public static Button Tab(SceneObject parent, string label, float x, Action clicked, out Label caption)
    {
        // The face is transparent and only takes clicks; what the player sees is the caption,
        // which goes back to the caller for recolouring.
        var face = Image.Make("Tab_" + label, parent, null, Colour.Clear, new Vector2(220, 48), new Vector2(x, 0));
        Top(face.Rect, -212);
        face.IsTarget = true;
        caption = UiKit.Note(face.Object, label, LoginChrome.Heading, 30, LoginScreen.Muted, default, TextPlace.Middle);
        caption.Rect.Stretch();
        var button = face.Object.Add<Button>();
        button.Tints = Tints.None;
        button.Clicked += clicked;
        return button;
    }

    public static Toggle Tick(SceneObject row, string label)
    {
        // The clear face spans box and label, so a click on the words counts as well as one on the
        // box.
        var face = Image.Make("Toggle", row, null, Colour.Clear, new Vector2(320, 34));
        face.Rect.Tie(0, 0.5f, Vector2.Zero);
        face.IsTarget = true;
        var box = Image.Make("Box", face.Object, LoginChrome.Sprite("T_LoginField", 26), Colour.White, new Vector2(30));
        (box.Style, box.BorderFactor) = (ImageStyle.Sliced, 4);
        box.Rect.Tie(0, 0.5f, Vector2.Zero);
        var mark = Picture(box.Object, "Check", "T_IconCheck", LoginScreen.GoldHi, new Vector2(22));
        UiKit
            .Note(face.Object, label, LoginChrome.Body, 23, LoginScreen.Foam.Faded(0.85f), new Vector2(280, 34), TextPlace.MiddleLeft)
            .Rect.Tie(0, 0.5f, new Vector2(42, 0));
        var toggle = face.Object.Add<Toggle>();
        (toggle.Tints, toggle.Mark) = (Tints.None, mark);
        // Comes after Mark is set, so that the toggle has a tick to hide. The box starts empty.
        toggle.Show(false);
        return toggle;
    }
}
