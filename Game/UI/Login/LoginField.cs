/*
 * Builds one field of the login form: frame, icon, text, hint and, for a password, an eye that
 * lifts the mask. The constructor wires it all up. After that Show has to run on each frame, since
 * Refuse and ClearError only set a flag that Show turns into a frame sprite.
 */
namespace Harrowdeep.UI.Login;

/// A framed field of the login screen. Its frame shows whether it is in use or refused.
sealed class LoginField
{
    static readonly Colour idleGold = LoginScreen.Gold.Faded(0.75f),
        faint = LoginScreen.Muted.Faded(0.8f);

    static readonly Sprite? plain = Frame("T_LoginField"),
        focused = Frame("T_LoginFieldFocus"),
        refused = Frame("T_LoginFieldError");

    readonly Image frame,
        icon;
    /// <summary>
    /// Null unless the field is a password. ToggleReveal may rely on it, because only the eye's own
    /// button calls it.
    /// </summary>
    readonly Image? eye;
    bool isRefused;

    public readonly InputField Input;
    public readonly Label Hint;

    public SceneObject Object => frame.Object;

    public LoginField(SceneObject parent, string hint, string iconName, bool isPassword, float top)
    {
        frame = Image.Make(hint, parent, plain, Colour.White, new Vector2(500, 64));
        LoginParts.Top(frame.Rect, top);
        (frame.Style, frame.BorderFactor, frame.IsTarget) = (ImageStyle.Sliced, 1.5f, true);
        icon = Image.Make("Icon", frame.Object, LoginChrome.Sprite(iconName), idleGold, new Vector2(26));
        (icon.Rect.Anchor, icon.Rect.Position) = (new Vector2(0, 0.5f), new Vector2(34, 0));
        // The eye is 30 wide with its centre 34 from the right edge, so it reaches 49 inwards; 60
        // keeps long passwords clear of it.
        var room = isPassword ? 60 : 20;
        // Rich text is off, so tags that somebody types appear as plain characters.
        var text = Label.Make(frame.Object, "", LoginChrome.Body, 28, LoginScreen.Foam, TextPlace.MiddleLeft);
        (text.IsRich, text.IsAsIs) = (false, true);
        text.Rect.Stretch(64, 6, room, 6);
        Hint = Label.Make(frame.Object, hint, LoginChrome.Italic, 26, LoginScreen.Muted.Faded(0.6f), TextPlace.MiddleLeft);
        Hint.Rect.Stretch(64, 6, room, 6);
        Input = frame.Object.Add<InputField>();
        (Input.Tints, Input.CaretColour, Input.SelectionColour) = (Tints.None, LoginScreen.GoldHi, LoginScreen.Gold.Faded(0.35f));
        (Input.Label, Input.Hint) = (text, Hint);
        // The mark of a refusal goes as soon as the player changes the text.
        Input.Changed += _ => ClearError();
        if (!isPassword)
            return;
        (Input.IsMasked, Input.Limit) = (true, 64);
        eye = Image.Make("Reveal", frame.Object, LoginChrome.Sprite("T_IconEyeOff"), faint, new Vector2(30));
        (eye.Rect.Anchor, eye.Rect.Position, eye.IsTarget) = (new Vector2(1, 0.5f), new Vector2(-34, 0), true);
        eye.Object.Add<Button>().Clicked += ToggleReveal;
    }

    /// For every frame.
    public void Show()
    {
        // A refusal wins over focus, because Fail focuses the very field it refuses and the mark
        // would otherwise not be seen.
        frame.Sprite =
            isRefused ? refused
            : Input.IsFocused ? focused
            : plain;
        icon.Colour = Input.IsFocused ? LoginScreen.GoldHi : idleGold;
    }

    public void Refuse() => isRefused = true;

    public void ClearError() => isRefused = false;

    void ToggleReveal()
    {
        // Flipped first: sprite and colour below are read from the new state.
        Input.IsMasked = !Input.IsMasked;
        eye!.Sprite = LoginChrome.Sprite(Input.IsMasked ? "T_IconEyeOff" : "T_IconEye");
        eye.Colour = Input.IsMasked ? faint : LoginScreen.GoldHi;
    }

    static Sprite? Frame(string name) => LoginChrome.Sprite(name, 26);
}
