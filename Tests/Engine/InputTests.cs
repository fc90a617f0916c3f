/*
 * Injects raw input events, plays a frame and reads the state that Input derives from them for
 * keys, mouse and touches. Happens is the one way in: events given in one call fall into the same
 * frame, and a call without events plays an empty frame, in which pressed and released marks
 * expire. Input is static, so it is reset before and after each test.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class InputTests : IDisposable
{
    readonly Stage stage = new();
    /// <summary>
    /// Read before a test can change it, so that Dispose can restore it.
    /// </summary>
    readonly bool mouseWasTouch = Input.MouseIsTouch;

    public InputTests() => Input.Reset();

    void Happens(params InputEvent[] events)
    {
        foreach (var happened in events)
            Input.Inject(happened);
        stage.Frames();
    }

    static InputEvent Mouse(InputKind kind, float x, float y) => new(kind, InputEvent.Mouse, InputEvent.LeftButton, new Vector2(x, y));

    [Fact]
    public void A_key_tapped_within_one_frame_was_pressed_and_is_not_held()
    {
        Happens(new(InputKind.KeyDown, Key: Key.X), new(InputKind.KeyUp, Key: Key.X));
        // Down and up both count for this frame, though the key is already up when it is read.
        Assert.Equal((true, true, false), (Input.WasPressed(Key.X), Input.WasReleased(Key.X), Input.IsHeld(Key.X)));
        Happens();
        Assert.Equal((false, false), (Input.WasPressed(Key.X), Input.WasReleased(Key.X)));
    }

    [Fact]
    public void A_key_that_repeats_is_pressed_once()
    {
        Happens(new InputEvent(InputKind.KeyDown, Key: Key.X));
        Happens(new InputEvent(InputKind.KeyDown, Key: Key.X, IsRepeat: true));
        // The repeat is still listed among the events, but it sets no new press.
        Assert.Equal((false, true, 1), (Input.WasPressed(Key.X), Input.IsHeld(Key.X), Input.Events.Length));
    }

    [Fact]
    public void The_mouse_is_a_finger_where_touch_is_played_and_hovers_no_more()
    {
        Input.MouseIsTouch = true;
        // The move comes before the press and makes no touch, so one touch is expected, at the
        // place of the press.
        Happens(Mouse(InputKind.PointerMove, 5, 5), Mouse(InputKind.PointerDown, 10, 20));
        Assert.False(Input.IsMouseHeld(InputEvent.LeftButton));
        Assert.Equal((1, true, new Vector2(10, 20)), (Input.Touches.Length, Input.Touches[0].WasPressed, Input.Touches[0].Position));
        // A lifted touch stays in the list for the frame of its release, with its last position,
        // and is gone a frame later.
        Happens(Mouse(InputKind.PointerMove, 30, 20), Mouse(InputKind.PointerUp, 30, 20));
        Assert.Equal(
            (true, false, new Vector2(30, 20)),
            (Input.Touches[0].WasReleased, Input.Touches[0].IsHeld, Input.Touches[0].Position)
        );
        Happens();
        Assert.Equal(0, Input.Touches.Length);
    }

    [Fact]
    public void A_second_finger_keeps_its_place_when_the_first_is_lifted()
    {
        static InputEvent Finger(InputKind kind, int id, float x) => new(kind, id, 0, new Vector2(x, 0));
        Happens(Finger(InputKind.PointerDown, 1, 10), Finger(InputKind.PointerDown, 2, 20));
        Happens(Finger(InputKind.PointerUp, 1, 10));
        Happens(Finger(InputKind.PointerMove, 2, 25));
        // Finger 2 moves up to index 0 once finger 1 is gone, so a touch must be followed by its
        // Id and not by its index.
        Assert.Equal((1, 2, 25f), (Input.Touches.Length, Input.Touches[0].Id, Input.Touches[0].Position.X));
    }

    public void Dispose()
    {
        Input.MouseIsTouch = mouseWasTouch;
        Input.Reset();
        stage.Dispose();
    }
}
