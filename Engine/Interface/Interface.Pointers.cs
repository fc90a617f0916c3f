/*
 * Turns input events into calls on the components under the pointer. ReadInput passes each event
 * to Take, which hands it to the method for its kind; that one finds the topmost element with At,
 * the object that answers with Nearest, and calls its handlers through Tell. A Press holds the
 * state of one pointer and button from down to up: what was pressed, what may be clicked and what
 * is dragged. The hovered lists hold, for each pointer, the chain of elements it is over, and
 * Hover tells only the differences.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// Brings what the player does to the elements, event by event, in the order in which it happened.
/// A handler may rebuild the whole interface: the next event already meets the new elements.
public static partial class Interface
{
    const float DragAfterPixels = 10;
    const double DoublePressSeconds = 0.35;

    /// <summary>
    /// One for each pointer and button, added by Of when first needed and kept after release, so
    /// that the next press can be counted as a double one.
    /// </summary>
    static readonly List<Press> presses = [];
    /// <summary>
    /// The innermost element comes first, then its parents up to the root.
    /// </summary>
    static readonly Dictionary<int, List<SceneObject>> hovered = [];
    static readonly List<SceneObject> chain = [];
    /// <summary>
    /// Negative until the mouse has first been placed, so that ReadInput doesn't hover at a place
    /// nobody pointed to.
    /// </summary>
    static Vector2 mouse = new(-1);

    /// Whether a pointer belongs to the interface: it is over something that catches it, or was when it was pressed.
    /// That holds to the end of the frame in which it is let go, whatever the click has closed.
    public static bool IsOver(int pointer = InputEvent.Mouse)
    {
        foreach (var press in presses)
            if (press.Event.Pointer == pointer && press.BeganOnInterface && (press.IsDown || press.ReleasedIn == Clock.Frame))
                return true;
        // A first element that has been destroyed since doesn't count.
        return hovered.TryGetValue(pointer, out var over) && over.Count > 0 && over[0];
    }

    /// Something on this element or below it is pressed or dragged: if it were built anew now, the press would be lost.
    public static bool IsPressed(SceneObject above)
    {
        // Up clears both, so a press that has ended no longer holds anything.
        foreach (var press in presses)
            if (IsWithin(press.Clicked, above) || IsWithin(press.Dragged, above))
                return true;
        return false;
    }

    /// The topmost element that catches the pointer at a place (pixels from the top left), or null.
    public static SceneObject? At(Vector2 pixel)
    {
        FindCanvases();
        // Canvases are drawn from first to last, so the last one lies on top and is asked first.
        // Those in the world are never hit here.
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            if (canvases[i] is not { CatchesPointer: true, IsInWorld: false } canvas)
                continue;
            if (canvas.Rect.HitCanvas(pixel) is { } rect)
                return rect.Object;
        }
        return null;
    }

    static void ReadInput()
    {
        foreach (ref readonly var happened in Input.Events)
        {
            // Guarded one by one: an event that fails is reported, and those after it are still
            // handled.
            try
            {
                Take(happened);
            }
            catch (Exception e)
            {
                Guard.Report($"The interface's answer to {happened.Kind}", e);
            }
        }
        // Elements come and go under a resting mouse too.
        if (mouse.X >= 0)
            Hover(Of(InputEvent.Mouse, 0), At(mouse));
    }

    static void Take(in InputEvent happened)
    {
        switch (happened.Kind)
        {
            case InputKind.PointerMove:
                Move(happened);
                break;
            case InputKind.PointerDown:
                Down(happened);
                break;
            case InputKind.PointerUp:
                Up(happened);
                break;
            case InputKind.Scroll:
                Turn(happened);
                break;
            case InputKind.KeyDown or InputKind.KeyUp or InputKind.Text:
                Type(happened);
                break;
        }
    }

    static Press Of(int pointer, int button)
    {
        foreach (var press in presses)
            if (press.Event.Pointer == pointer && press.Event.Button == button)
                return press;
        presses.Add(new Press(pointer, button));
        return presses[^1];
    }

    static void Place(Press press, Vector2 position)
    {
        // The step has to be taken before the old position is overwritten.
        press.Event.Moved = position - press.Event.Position;
        press.Event.Position = position;
        if (press.Event.Pointer == InputEvent.Mouse)
            mouse = position;
    }

    static void Move(in InputEvent happened)
    {
        var over = At(happened.Position);
        // Makes sure that there is a press to carry the hover, also for a pointer that has never
        // pressed a button.
        Of(happened.Pointer, 0);
        for (var i = 0; i < presses.Count; i++)
        {
            var press = presses[i];
            if (press.Event.Pointer != happened.Pointer)
                continue;
            // Every button of the pointer follows it, so a drag with another button moves on too.
            Place(press, happened.Position);
            press.Event.Over = over;
            if (press.Event.Button == 0)
                Hover(press, over);
            if (press.IsDown)
                Drag(press);
        }
    }

    static void Down(in InputEvent happened)
    {
        var press = Of(happened.Pointer, happened.Button);
        Place(press, happened.Position);
        var (e, over) = (press.Event, At(happened.Position));
        var isNear = Vector2.Distance(press.PressedPlace, e.Position) < DragAfterPixels;
        // Compared with the press just before, not with the first of the row: presses at 0, 0.3
        // and 0.6 seconds in one place count 1, 2, 3. Place and time must therefore be read before
        // they are overwritten below.
        var isAgain = isNear && Clock.Unscaled - press.PressedAt < DoublePressSeconds;
        e.PressCount = isAgain ? e.PressCount + 1 : 1;
        press.PressedAt = Clock.Unscaled;
        press.PressedPlace = e.Position;
        e.PressedAt = e.Position;
        e.Over = over;
        e.Dragged = null;
        // A touch may arrive without a move before it, so the element hears that the pointer came
        // before it hears of the press.
        Hover(press, over);
        // Goes before the press is told, so a handler of the press can take the focus for itself.
        if (focus && !IsWithin(over, focus))
            Focus = null;
        press.IsDown = true;
        press.IsDragging = false;
        press.CanClick = true;
        press.BeganOnInterface = over;
        press.Clicked = Nearest<IPointerClick>(over);
        // The path outlives the object: Click uses it to find the successor if the page is built
        // anew before the release.
        press.ClickedPath = press.Clicked ? PathOf(press.Clicked) : "";
        press.Dragged = Nearest<IDrag>(over);
        // With nobody to take the press itself, the clickable one stands in, so that it can still
        // be told of the release.
        press.Pressed = Nearest<IPointerDown>(over) ?? press.Clicked;
        Tell<IPointerDown>(press.Pressed, e, static (h, e) => h.OnPointerDown(e));
    }

    static void Drag(Press press)
    {
        var e = press.Event;
        if (!press.IsDragging)
        {
            // Measured from where the press began, not from the last move: 9 pixels away is still
            // a click, 10 begins the drag. Once begun, it goes on even if the pointer comes back.
            if (!press.Dragged || Vector2.Distance(e.Position, e.PressedAt) < DragAfterPixels)
                return;
            (press.IsDragging, press.CanClick, e.Dragged) = (true, false, press.Dragged);
            // What was pressed is let go early, as a button inside a list that is being scrolled.
            // An element that is both pressed and dragged keeps its press until the end.
            if (press.Pressed != press.Dragged)
                Release(press);
            Tell<IDragBegin>(press.Dragged, e, static (h, e) => h.OnDragBegin(e));
        }
        Tell<IDrag>(press.Dragged, e, static (h, e) => h.OnDrag(e));
    }

    static void Up(in InputEvent happened)
    {
        var press = Of(happened.Pointer, happened.Button);
        Place(press, happened.Position);
        var (e, over) = (press.Event, At(happened.Position));
        e.Over = over;
        if (press.IsDown)
        {
            press.IsDown = false;
            // Lets IsOver answer true for the rest of this frame, although the press is over.
            press.ReleasedIn = Clock.Frame;
            Release(press);
            // The order is release, click, drop, end of drag. A drag has cleared CanClick, so
            // click and drop don't come from the same press.
            if (press.CanClick && press.ClickedPath != "")
                Click(press, over);
            if (press.IsDragging)
            {
                // The target hears of the drop while e.Dragged still names what is dropped; it is
                // cleared only after the end of the drag.
                Tell<IDrop>(Nearest<IDrop>(over), e, static (h, e) => h.OnDrop(e));
                Tell<IDragEnd>(press.Dragged, e, static (h, e) => h.OnDragEnd(e));
            }
        }
        press.IsDragging = false;
        press.Pressed = null;
        press.Clicked = null;
        press.Dragged = null;
        e.Dragged = null;
        // Looked up again, since the handlers above may have changed what lies there. A lifted
        // finger is over nothing, so its whole chain is left.
        Hover(press, e.IsTouch ? null : At(happened.Position));
    }

    static void Click(Press press, SceneObject? over)
    {
        var now = Nearest<IPointerClick>(over);
        if (!now)
            return;
        // The path counts only if the pressed object is gone. Letting go on a different living
        // element is no click, even if its path is the same.
        var isSame = now == press.Clicked || !press.Clicked && PathOf(now) == press.ClickedPath;
        if (isSame)
            Tell<IPointerClick>(now, press.Event, static (h, e) => h.OnPointerClick(e));
    }

    static void Release(Press press)
    {
        Tell<IPointerUp>(press.Pressed, press.Event, static (h, e) => h.OnPointerUp(e));
        // Cleared so that Up tells nothing more after a drag has already let go.
        press.Pressed = null;
    }

    static void Turn(in InputEvent happened)
    {
        var press = Of(happened.Pointer, 0);
        // A scroll event at exactly (0, 0) is taken as one without a place and goes to where the
        // pointer was last.
        var position = happened.Position == default ? press.Event.Position : happened.Position;
        press.Event.Scroll = happened.Scroll;
        press.Event.Over = At(position);
        Tell<IScroll>(Nearest<IScroll>(press.Event.Over), press.Event, static (h, e) => h.OnScroll(e));
        // Handlers of later events get the same PointerEvent and must not find an old scroll in
        // it.
        press.Event.Scroll = default;
    }

    /// Tells those that the pointer left, then those that it came to, from the inside out.
    static void Hover(Press press, SceneObject? over)
    {
        if (!hovered.TryGetValue(press.Event.Pointer, out var before))
            hovered[press.Event.Pointer] = before = [];
        // The innermost element decides: if it is the same, nothing is told, even if its parents
        // have changed.
        if (before.Count == 0 ? !over : before[0] == over)
            return;
        press.Event.Over = over;
        chain.Clear();
        for (var at = over; at; at = at.Parent)
            chain.Add(at);
        // Copied, and the new chain stored, before any handler runs, so that a handler already
        // sees the new state through IsOver. Moving from one button to another in the same panel
        // tells the two buttons and not the panel, which is in both chains.
        var (left, entered) = (before.ToArray(), chain.ToArray());
        before.Clear();
        before.AddRange(entered);
        foreach (var gone in left)
            if (gone && Array.IndexOf(entered, gone) < 0)
                Tell<IPointerExit>(gone, press.Event, static (h, e) => h.OnPointerExit(e));
        foreach (var come in entered)
            if (come && Array.IndexOf(left, come) < 0)
                Tell<IPointerEnter>(come, press.Event, static (h, e) => h.OnPointerEnter(e));
    }

    /// The object or the nearest one above it with a living component that takes such events.
    static SceneObject? Nearest<T>(SceneObject? from)
        where T : class
    {
        // A component that is off or destroyed doesn't stop the search; it goes on to the parents.
        for (var at = from; at; at = at.Parent)
        for (var i = 0; i < at.Components.Count; i++)
            if (at.Components[i] is T and Component { IsLive: true, IsDestroyed: false })
                return at;
        return null;
    }

    static void Tell<T>(SceneObject? target, PointerEvent e, Action<T, PointerEvent> call)
        where T : class
    {
        if (!target)
            return;
        // Handlers may add and remove components while we walk.
        for (var i = 0; i < target.Components.Count; i++)
        {
            // The count is read anew at each step and the state checked just before the call, so a
            // component that an earlier handler switched off isn't called.
            var component = target.Components[i];
            if (component is not T handler || !component.IsLive || component.IsDestroyed)
                continue;
            // One handler that throws is reported by name and doesn't keep the others on the
            // object from their call.
            try
            {
                call(handler, e);
            }
            catch (Exception fault)
            {
                Guard.Report($"{component.GetType().Name} on {component.Name}", fault);
            }
        }
    }

    /// Something else lies over its middle, as a card does over a page.
    internal static bool IsCovered(Rect part) => !IsWithin(At(part.Middle), part.Object);

    static bool IsWithin(SceneObject? at, SceneObject above)
    {
        // An element counts as within itself, and null as within nothing.
        for (; at != null; at = at.Parent)
            if (at == above)
                return true;
        return false;
    }
}
