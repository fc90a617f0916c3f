/*
 * Pointer events only set a target scale, and each update eases the object towards it, on unscaled
 * time.
 */
namespace Harrowdeep.UI.Ledger;

/// Grows under the pointer and gives way under a press.
public sealed class LedgerHover : Component, IPointerEnter, IPointerExit, IPointerDown, IPointerUp
{
    const float Pressed = 0.97f,
        Ease = 18;

    float target = 1;
    bool isOver;

    /// <summary>
    /// Read when the pointer enters or lets go, so a change made under a resting pointer shows
    /// later.
    /// </summary>
    public float Grown { get; set; } = 1;

    public void OnPointerEnter(PointerEvent e)
    {
        isOver = true;
        target = Grown;
    }

    public void OnPointerExit(PointerEvent e)
    {
        isOver = false;
        target = 1;
    }

    public void OnPointerDown(PointerEvent e) => target = Pressed;

    public void OnPointerUp(PointerEvent e) => target = isOver ? Grown : 1;

    protected override void OnDisable()
    {
        target = 1;
        Object.Rect!.Scale = Vector2.One;
    }

    protected override void OnUpdate()
    {
        var rect = Object.Rect!;
        if (rect.Scale.X == target)
            return;
        // The exponential makes the pace independent of the frame rate: a frame of 1/60 s covers
        // about 26% of what remains.
        var next = rect.Scale.X + (target - rect.Scale.X) * (1 - MathF.Exp(-Ease * Clock.UnscaledDelta));
        rect.Scale = new(MathF.Abs(next - target) < 1e-3f ? target : next);
    }
}
