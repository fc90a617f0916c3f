/*
 * Injects input events so that a probe can tap, drag and type without a device. Tap and Drag aim
 * at the middle of an object and go through Feel, which picks finger or mouse for each event. Drag
 * is a routine and must be waited for, while the others finish at once.
 */
using Harrowdeep.UI;

namespace Harrowdeep.Tools.Probes;

/// A player's hand on the screen: the mouse, or with `--mobile` one finger.
static class Hand
{
    const int Finger = 1;

    public static Vector2 Middle(SceneObject at) => at.Rect!.Middle;

    public static void Feel(InputKind kind, Vector2 place) =>
        Input.Inject(new InputEvent(kind, MobileControls.Active ? Finger : InputEvent.Mouse, Position: place));

    public static void Tap(SceneObject at)
    {
        var place = Middle(at);
        // A finger has no hover, so only the mouse moves there before it presses.
        if (!MobileControls.Active)
            Feel(InputKind.PointerMove, place);
        Feel(InputKind.PointerDown, place);
        Feel(InputKind.PointerUp, place);
    }

    /// Sideways first: a list takes what begins up or down.
    public static IEnumerator<Wait> Drag(SceneObject from, SceneObject onto)
    {
        var (place, goal) = (Middle(from), Middle(onto));
        Feel(InputKind.PointerDown, place);
        yield return Wait.NextFrame;
        // From (100, 200) to (500, 600) this first goes to (200, 200), a quarter of the way across
        // and none up. The frames between give each event its own.
        Feel(InputKind.PointerMove, place + (goal - place) with { Y = 0 } / 4);
        yield return Wait.NextFrame;
        Feel(InputKind.PointerMove, goal);
        yield return Wait.NextFrame;
        Feel(InputKind.PointerUp, goal);
        yield return Wait.NextFrame;
    }

    public static void Type(string text) => Input.Inject(new InputEvent(InputKind.Text, Text: text));

    public static void Press(Key key)
    {
        Input.Inject(new InputEvent(InputKind.KeyDown, Key: key));
        Input.Inject(new InputEvent(InputKind.KeyUp, Key: key));
    }
}
