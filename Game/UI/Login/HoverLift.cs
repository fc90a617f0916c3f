/*
 * Eases the scale of its object towards a target that the pointer events switch between 1 and
 * 1.035.
 */
namespace Harrowdeep.UI.Login;

/// Makes a button grow a little under the pointer.
public sealed class HoverLift : Component, IPointerEnter, IPointerExit
{
    const float Lifted = 1.035f,
        Ease = 14;

    float target = 1;

    public void OnPointerEnter(PointerEvent e) => target = Lifted;

    public void OnPointerExit(PointerEvent e) => target = 1;

    protected override void OnUpdate()
    {
        var rect = Object.Rect!;
        if (rect.Scale.X == target)
            return;
        // Min stops a slow frame from overshooting: 0.1 seconds would give 1.4 times the gap. The
        // snap below lets the equality test above end the work.
        var next = rect.Scale.X + (target - rect.Scale.X) * Math.Min(1, Ease * Clock.UnscaledDelta);
        rect.Scale = new Vector2(MathF.Abs(next - target) < 1e-4f ? target : next);
    }
}
