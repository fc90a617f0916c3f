namespace Harrowdeep.Engine;

/// Who gets the keys.
public static partial class Interface
{
    static SceneObject? focus;
    static InputField? typed;
    static string focusPath = "";
    static long typedIn = -1;

    /// The field that Tab has left in this frame, and to which side.
    internal static (string Path, int By)? Left;

    /// The element that takes the keys, or null. A press elsewhere takes the focus away.
    public static SceneObject? Focus
    {
        get => focus.OrNull();
        set
        {
            if (focus == value)
                return;
            var before = focus;
            if (typed != null)
                typedIn = Clock.Frame;
            focus = value;
            typed = value?.Get<InputField>();
            focusPath = typed != null ? PathOf(value!) : "";
            Input.WantsText = typed != null;
            if (before && before.Get<IKeys>() is { } last)
                Guard.Run(static k => k.OnBlur(), last, "The end of typing");
            // The one that lost it may have passed it on.
            if (focus == value && value && value.Get<IKeys>() is { } next)
                Guard.Run(static k => k.OnFocus(), next, "The begin of typing");
        }
    }

    /// A text is being typed: the game's own keys are silent. Also true in the frame in which typing ended, so that
    /// the key that ended it is not taken twice.
    public static bool IsTyping => typed != null || typedIn == Clock.Frame;

    /// Modifiers as they were at the event that is being handled.
    internal static bool IsShiftHeld { get; private set; }
    internal static bool IsControlHeld { get; private set; }

    /// A page that was built anew while somebody typed on it: its new field goes on where the old one was. Tab leads on to the next field
    /// of the new page: a search may have found others.
    static void KeepTyping()
    {
        var left = Left;
        Left = null;
        if (focus == null || focus)
            return;
        var (lost, path) = (typed, focusPath);
        Focus = null;
        if (lost == null)
            return;
        if (left is var (from, by) && Find(from)?.Get<InputField>() is { } last)
        {
            if (!last.Pass(by))
                last.Activate();
            return;
        }
        Find(path)?.Get<InputField>()?.GoOnFrom(lost);
    }

    static void Type(in InputEvent happened)
    {
        if (happened.Kind != InputKind.Text)
        {
            var isDown = happened.Kind == InputKind.KeyDown;
            if (happened.Key is Key.LeftShift or Key.RightShift)
                IsShiftHeld = isDown;
            if (happened.Key is Key.LeftCtrl or Key.RightCtrl or Key.LeftMeta or Key.RightMeta)
                IsControlHeld = isDown;
        }
        if (Left != null)
        {
            // Which field it is for shows at the end of the frame.
            Input.Take(happened);
            return;
        }
        if (!focus || !focus.IsActive)
        {
            // One that is gone may have a successor by the end of the frame.
            if (focus)
                Focus = null;
            return;
        }
        focus.Get<IKeys>()?.OnKey(happened);
    }
}
