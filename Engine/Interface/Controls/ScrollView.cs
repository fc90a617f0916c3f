using System.Numerics;

namespace Harrowdeep.Engine;

/// Shows a part of something larger. Turned by the wheel, by dragging and by its bar; never beyond the ends.
public sealed class ScrollView : Layout, IDragBegin, IDrag, IDragEnd, IScroll
{
    const float SlowsBy = 4; // a flung list loses most of its speed in half a second
    const double FlungWithin = 0.1; // seconds after the last pull: a hand that rested before it let go flings nothing
    const float Around = 60; // units that are seen beside what was looked for

    Rect? content,
        view;
    Vector2 speed;
    bool isDragged;
    double pulledAt;

    /// What is moved. Its size is the whole length.
    public Rect Content
    {
        get => content ?? Rect;
        set => content = value;
    }

    /// What it is seen through; the object's own place if nothing else was set.
    public Rect View
    {
        get => view ?? Rect;
        set => view = value;
    }

    public ScrollBar? Bar { get; set; }
    public bool IsVertical { get; set; } = true;
    public bool IsHorizontal { get; set; }

    /// Units for a notch of the wheel.
    public float Sensitivity { get; set; } = 40;

    /// Raised whenever the content has moved.
    public event Action? Scrolled;

    /// 1 is the top, 0 the bottom.
    public float Vertical
    {
        get => Share(1);
        set => MoveTo(1, value);
    }

    /// 0 is the left end, 1 the right.
    public float Horizontal
    {
        get => Share(0);
        set => MoveTo(0, value);
    }

    /// The part that can be seen at once.
    public float VisibleShare => MathF.Min(1, View.Height / MathF.Max(1, Length(1)));

    public void Move(Vector2 by)
    {
        var before = Content.Position;
        Content.Position += new Vector2(IsHorizontal ? by.X : 0, IsVertical ? by.Y : 0);
        Clamp();
        if (Content.Position != before)
            Guard.Raise(Scrolled);
    }

    /// Moves just so far that a part of the content is seen.
    public void Show(Rect part)
    {
        var tooLow = View.LowerLeft - part.To(View, part.LowerLeft) + new Vector2(Around);
        var tooHigh = part.To(View, part.UpperRight) - View.UpperRight + new Vector2(Around);
        Move(Vector2.Max(tooLow, default) - Vector2.Max(tooHigh, default));
    }

    public void OnDragBegin(PointerEvent e)
    {
        isDragged = true;
        speed = default;
    }

    public void OnDrag(PointerEvent e)
    {
        var by = View.FromScreen(e.Position) - View.FromScreen(e.Position - e.Moved);
        if (Clock.UnscaledDelta > 0)
            speed = Vector2.Lerp(speed, by / Clock.UnscaledDelta, 0.4f);
        pulledAt = Clock.Unscaled;
        Move(by);
    }

    public void OnDragEnd(PointerEvent e)
    {
        isDragged = false;
        if (Clock.Unscaled - pulledAt > FlungWithin)
            speed = default;
    }

    public void OnScroll(PointerEvent e)
    {
        speed = default;
        Move(IsVertical ? new Vector2(0, -e.Scroll.Y * Sensitivity) : new Vector2((e.Scroll.Y + e.Scroll.X) * Sensitivity, 0));
    }

    protected override void OnUpdate()
    {
        if (isDragged || speed == default)
            return;
        Move(speed * Clock.UnscaledDelta);
        speed *= MathF.Exp(-SlowsBy * Clock.UnscaledDelta);
        if (speed.LengthSquared() < 100)
            speed = default;
    }

    protected override void Arrange()
    {
        Clamp();
        Bar?.Follow(this);
    }

    float Length(int axis) => Content.Extent[axis] * MathF.Abs(Content.Scale[axis]);

    /// The content's lower or left end, seen from the view's.
    float Start(int axis) => Content.To(View, Content.LowerLeft)[axis] - View.LowerLeft[axis];

    float Share(int axis)
    {
        var hidden = Length(axis) - View.Extent[axis];
        return hidden <= 0.01f ? 1 : Math.Clamp(-Start(axis) / hidden, 0, 1);
    }

    void MoveTo(int axis, float share)
    {
        var hidden = Length(axis) - View.Extent[axis];
        if (hidden > 0)
            Shift(axis, -Math.Clamp(share, 0, 1) * hidden - Start(axis));
        Clamp();
    }

    void Clamp()
    {
        if (content == null)
            return;
        for (var axis = 0; axis < 2; axis++)
        {
            if (axis == 0 ? !IsHorizontal : !IsVertical)
                continue;
            var (start, hidden) = (Start(axis), Length(axis) - View.Extent[axis]);
            // Short content rests where its pivot points to.
            var wanted = hidden > 0 ? Math.Clamp(start, -hidden, 0) : -hidden * Content.Pivot[axis];
            if (MathF.Abs(wanted - start) > 0.01f)
                Shift(axis, wanted - start);
        }
    }

    void Shift(int axis, float by)
    {
        var position = Content.Position;
        position[axis] += by;
        Content.Position = position;
    }
}
