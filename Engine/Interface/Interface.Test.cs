using System.Numerics;

namespace Harrowdeep.Engine;

/// The player's hands and eyes for tests and tours: find a control, press it, read it.
public static partial class Interface
{
    /// An element by its path below a canvas, "LedgerCanvas/Window/Buy"; gaps are allowed: "LedgerCanvas//Buy".
    /// "Slot#2" is the third of that name among its siblings. Only what is active is found.
    public static SceneObject? Find(string path)
    {
        var parts = path.Split('/');
        foreach (var canvas in Live.All<Canvas>())
            if (canvas.IsLive && Matches(canvas.Object, parts[0]) && Find(canvas.Object, parts, 1) is { } found)
                return found;
        return null;
    }

    /// The path by which Find finds it again.
    public static string PathOf(SceneObject at)
    {
        var path = "";
        for (; ; at = at.Parent)
        {
            path = NameOf(at) + path;
            if (at.Rect is null or { IsCanvasRoot: true } || at.Parent == null)
                return path;
            path = "/" + path;
        }
    }

    /// Clicks an element in its middle, on the road that a player's click takes: whatever lies over it gets the click instead.
    public static void Click(SceneObject at, int button = InputEvent.LeftButton)
    {
        if (at.Rect is not { } rect)
            throw new ArgumentException($"{at} is no element of the interface", nameof(at));
        var place = rect.Middle;
        Input.Inject(new InputEvent(InputKind.PointerMove, Position: place));
        Input.Inject(new InputEvent(InputKind.PointerDown, Button: button, Position: place));
        Input.Inject(new InputEvent(InputKind.PointerUp, Button: button, Position: place));
    }

    /// Runs the control's own handler at once, wherever it is. False when there is none that reacts.
    public static bool Press(SceneObject at)
    {
        var target = Nearest<IPointerClick>(at);
        if (!target || !target.IsActive || target.Rect is { IsInteractive: false })
            return false;
        if (target.Get<Control>() is { IsInteractive: false })
            return false;
        var rect = target.Rect;
        var e = new PointerEvent { Position = rect?.Middle ?? default, Over = at };
        Tell<IPointerClick>(target, e, static (h, e) => h.OnPointerClick(e));
        return true;
    }

    public static bool Press(string path) => Find(path) is { } found && Press(found);

    /// All texts on and below an element that are on show, a line each.
    public static string TextOf(SceneObject at) =>
        string.Join('\n', at.AllBelow<Label>().Where(static l => l is { IsLive: true, Text: not "" }).Select(static l => l.Text));

    static SceneObject? Find(SceneObject from, string[] parts, int at)
    {
        if (at == parts.Length)
            return from;
        if (parts[at] == "")
        {
            foreach (var below in from.Tree())
                if (below != from && Matches(below, parts[at + 1]) && Find(below, parts, at + 2) is { } found)
                    return found;
            return null;
        }
        foreach (var child in from.Children)
        {
            if (child is not { IsDestroyed: false, IsActive: true } || !Matches(child, parts[at]))
                continue;
            if (Find(child, parts, at + 1) is { } found)
                return found;
        }
        return null;
    }

    static bool Matches(SceneObject at, string name) => at.Name == name || name.Contains('#') && NameOf(at) == name;

    static string NameOf(SceneObject at)
    {
        if (at.Parent == null)
            return at.Name;
        var before = 0;
        foreach (var sibling in at.Parent.Children)
        {
            if (sibling == at)
                break;
            if (sibling is { IsDestroyed: false, Active: true } && sibling.Name == at.Name)
                before++;
        }
        return before == 0 ? at.Name : $"{at.Name}#{before}";
    }
}
