/*
 * Decides whether the pointer may reach an element and which element lies under a pixel. HitCanvas
 * asks the groups from its own element upward, then hands its place to Hit, which goes down
 * through the children with the place and clip gathered so far. Children are tried before the
 * element itself and later siblings before earlier ones, so the first find is the topmost.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// Finds what the pointer meets: the last thing drawn at that place that wants it.
public sealed partial class Rect
{
    /// Controls on it react: no group above says otherwise.
    internal bool IsInteractive => Allows(static group => group.IsInteractive);

    bool CatchesPointer => Allows(static group => group.CatchesPointer);

    bool Allows(Func<CanvasGroup, bool> what)
    {
        for (var at = this; at != null; at = at.Parent)
        {
            if (at.Group is not { IsLive: true } group)
                continue;
            if (!what(group))
                return false;
            // This group has been asked already; those further up have no say.
            if (group.IgnoresParents)
                return true;
        }
        return true;
    }

    internal Rect? HitCanvas(Vector2 pixel)
    {
        if (!CatchesPointer)
            return null;
        var place = Place;
        if (!IsCanvasRoot)
            place.Clip = Canvas!.Clip;
        return Hit(place, pixel + new Vector2(0.5f)); // its middle: the edges of the screen belong to the outermost pixels
    }

    Rect? Hit(in Place place, Vector2 pixel)
    {
        // The soft clip narrows the children alone: the element's own graphic is tested below
        // against the clip from outside.
        var inner = place;
        if (SoftClip is { IsLive: true })
            inner.Clip = SoftClip.In(place);
        if (inner.Clip.Contains(pixel.X, pixel.Y))
        {
            var children = Children;
            for (var i = children.Count - 1; i >= 0; i--)
            {
                var child = children[i];
                if (child.Graphic is not { IsTarget: true } && child.Children.Count == 0)
                    continue;
                if (child.Group is { IsLive: true, CatchesPointer: false } || child.Canvas is { HasOwnBatch: true })
                    continue;
                if (child.Hit(child.PlaceIn(inner), pixel) is { } found)
                    return found;
            }
        }
        if (Graphic is not { IsTarget: true, IsLive: true } || !place.Clip.Contains(pixel.X, pixel.Y))
            return null;
        if (!Matrix3x2.Invert(place.World, out var back))
            return null;
        // Now from the lower left corner: at width 100 and pivot 0.5, -50 becomes 0 and is inside,
        // 50 becomes 100 and is outside, so neighbours that touch do not share an edge.
        var at = Vector2.Transform(pixel, back) + place.Pivot * new Vector2(place.Width, place.Height);
        return at.X >= 0 && at.Y >= 0 && at.X < place.Width && at.Y < place.Height ? this : null;
    }
}
