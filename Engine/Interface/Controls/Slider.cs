/*
 * Turns a pointer's place into a number, and the number into anchors. A press or drag goes through
 * Follow to Value, which stores by way of Show and raises Changed only if the stored number
 * differs. Min, Max, Handle and Filled call Show as well, so they redraw at once, and a new end
 * can move the value without an event.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// A value between two ends, from left to right. The handle moves within its parent.
public sealed class Slider : Control, IDrag
{
    float value,
        min,
        max = 1;
    Rect? handle;

    /// Raised with the new value, also while it is being dragged.
    public event Action<float>? Changed;

    public float Min
    {
        get => min;
        set
        {
            min = value;
            Show(this.value);
        }
    }
    public float Max
    {
        get => max;
        set
        {
            max = value;
            Show(this.value);
        }
    }
    public bool IsWhole { get; set; }

    public float Value
    {
        get => value;
        set
        {
            var before = this.value;
            Show(value);
            if (before != this.value)
                Guard.Raise(Changed, this.value);
        }
    }

    public Rect? Handle
    {
        get => handle;
        set
        {
            handle = value;
            Show(this.value);
        }
    }

    /// Its right edge follows the value.
    public Rect? Filled
    {
        get;
        set
        {
            field = value;
            Show(this.value);
        }
    }

    /// Without telling anybody.
    public void Show(float to)
    {
        // Math.Clamp throws if its ends are the wrong way round, so the upper one is at least min:
        // with Min set to 5 while Max is still 1, the value is 5 and the share below is 0.
        value = Math.Clamp(IsWhole ? MathF.Round(to) : to, min, MathF.Max(min, max));
        var share = max > min ? (value - min) / (max - min) : 0;
        if (handle)
        {
            handle.AnchorMin = handle.AnchorMin with { X = share };
            handle.AnchorMax = handle.AnchorMax with { X = share };
        }
        if (Filled)
            Filled.AnchorMax = Filled.AnchorMax with { X = share };
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Follow(e.Position);
    }

    public void OnDrag(PointerEvent e) => Follow(e.Position);

    void Follow(Vector2 pixel)
    {
        if (!IsInteractive)
            return;
        var track = handle?.Parent ?? Rect;
        var at = track.FromScreen(pixel).X - track.LowerLeft.X;
        // With ends 10 and 20, a pointer 50 units into a track of 200 gives 12.5; if IsWhole, Show
        // makes it 12, as MathF.Round takes halves to the even number.
        Value = min + Math.Clamp(at / MathF.Max(1, track.Width), 0, 1) * (max - min);
    }
}
