/*
 * Turns the edges of an element into a clip in screen pixels for what lies below it. OnCreate
 * finds or adds the Rect and registers itself there; this must come before Softness is set, as the
 * setter goes through that Rect. Rect.Hit calls In for the clip that its children get.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// Shows what lies below its object only within its own edges, which may be soft.
public sealed class SoftClip : Component
{
    Rect rect = null!;
    Vector2 softness;

    /// The width over which things fade at the left and right, and at the top and bottom.
    public Vector2 Softness
    {
        get => softness;
        set
        {
            softness = value;
            rect.TouchInner();
        }
    }

    protected override void OnCreate()
    {
        rect = Object.Rect.OrNull() ?? Object.Add<Rect>();
        rect.SoftClip = this;
        rect.TouchInner();
    }

    protected override void OnEnable() => rect.TouchInner();

    protected override void OnDisable() => rect.TouchInner();

    protected override void OnDestroy()
    {
        // Another soft clip may have registered since, and its entry must stay.
        if (rect.SoftClip == this)
            rect.SoftClip = null;
        rect.TouchInner();
    }

    internal Clip In(in Place place)
    {
        var low = Vector2.Transform(-place.Pivot * new Vector2(place.Width, place.Height), place.World);
        var high = Vector2.Transform((Vector2.One - place.Pivot) * new Vector2(place.Width, place.Height), place.World);
        // At a quarter turn M22 is 0 and the scale sits in M21, hence the sum. Softness 30 at
        // scale 2 is 60 pixels; in a width of 100 it is cut to 50, so the two fades at most meet
        // in the middle.
        var scale = MathF.Abs(place.World.M22) + MathF.Abs(place.World.M21);
        var (left, right) = (MathF.Min(low.X, high.X), MathF.Max(low.X, high.X));
        var (top, bottom) = (MathF.Min(low.Y, high.Y), MathF.Max(low.Y, high.Y));
        return new Clip
        {
            Left = MathF.Round(left),
            Top = MathF.Round(top),
            Right = MathF.Round(right),
            Bottom = MathF.Round(bottom),
            SoftX = MathF.Min(softness.X * scale, (right - left) / 2),
            SoftY = MathF.Min(softness.Y * scale, (bottom - top) / 2),
        }.Within(place.Clip);
    }
}
