namespace Harrowdeep.UI;

/// A finger that rests on a panel lifts it, and takes it along to a new place.
public sealed class HoldToMove : Component, IPointerDown, IPointerUp, IDrag, IDragEnd
{
    const double RestsFor = 0.35; // seconds
    const float KeepsWithin = 24; // pixels
    const float Lifted = 1.03f;

    static HoldToMove? moving;

    /// A panel is on its way.
    public static bool IsMoving => moving;

    string layoutId = "";
    Rect panel = null!;
    ScrollView? scroll;
    PointerEvent? finger;
    double downAt = -1;
    Vector2 downPos;

    public static void Attach(SceneObject at, string layoutId, Rect panel)
    {
        var hold = at.GetOrAdd<HoldToMove>();
        (hold.layoutId, hold.panel, hold.scroll) = (layoutId, panel, at.Get<ScrollView>());
    }

    public void OnPointerDown(PointerEvent e) => (finger, downAt, downPos) = (e, Clock.Unscaled, e.Position);

    public void OnPointerUp(PointerEvent e) => Drop();

    protected override void OnUpdate()
    {
        if (downAt < 0 || moving || Clock.Unscaled - downAt < RestsFor)
            return;
        downAt = -1;
        if (Vector2.Distance(finger!.Position, downPos) > KeepsWithin)
            return;
        moving = this;
        panel.Scale = new(Lifted);
        // A list goes with its panel instead of being scrolled.
        if (scroll)
            scroll.Enabled = false;
    }

    public void OnDrag(PointerEvent e)
    {
        if (moving == this)
            HudLayout.Nudge(layoutId, e.Moved);
    }

    public void OnDragEnd(PointerEvent e) => Drop();

    protected override void OnDisable() => Drop();

    void Drop()
    {
        downAt = -1;
        if (moving != this)
            return;
        moving = null;
        HudLayout.Commit();
        panel.Scale = Vector2.One;
        if (scroll)
            scroll.Enabled = true;
    }
}
