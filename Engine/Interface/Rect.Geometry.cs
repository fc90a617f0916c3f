using System.Numerics;

namespace Harrowdeep.Engine;

/// Where an element is on the screen.
public sealed partial class Rect
{
    /// A point of the screen (pixels from the top left) in this element's units, from its pivot.
    public Vector2 FromScreen(Vector2 pixel) => Matrix3x2.Invert(Place.World, out var back) ? Vector2.Transform(pixel, back) : Vector2.Zero;

    /// A point of this element, from its pivot, in pixels from the top left.
    public Vector2 ToScreen(Vector2 local) => Vector2.Transform(local, Place.World);

    /// In pixels from the top left of the screen.
    public Vector2 Middle => ToScreen((LowerLeft + UpperRight) / 2);

    /// A point of this element in another one's units.
    public Vector2 To(Rect other, Vector2 local) => other.FromScreen(ToScreen(local));

    public Vector2 LowerLeft => -pivot * Extent;
    public Vector2 UpperRight => (Vector2.One - pivot) * Extent;

    public bool Contains(Vector2 pixel)
    {
        var at = FromScreen(pixel);
        var (low, high) = (LowerLeft, UpperRight);
        return at.X >= low.X && at.Y >= low.Y && at.X <= high.X && at.Y <= high.Y;
    }

    /// Worked out from the canvas down, whatever was drawn last.
    internal Place Place => IsCanvasRoot ? Canvas!.RootPlace : PlaceIn(Parent?.Place ?? Place.Nowhere);

    internal bool IsCanvasRoot => Canvas is { IsRoot: true };

    internal Place PlaceIn(in Place outer)
    {
        var parentSize = new Vector2(outer.Width, outer.Height);
        var extent = anchorMin == anchorMax ? size : (anchorMax - anchorMin) * parentSize + size;
        var at = (anchorMin + (anchorMax - anchorMin) * pivot - outer.Pivot) * parentSize + position;
        var place = outer;
        (place.Width, place.Height, place.Pivot) = (extent.X, extent.Y, pivot);
        place.World.Translation = Vector2.Transform(at, outer.World);
        if (angle != 0)
        {
            var turn = Matrix3x2.CreateRotation(angle * (MathF.PI / 180));
            turn.Translation = at;
            place.World = turn * outer.World;
        }
        if (scale != Vector2.One)
        {
            place.World.M11 *= scale.X;
            place.World.M12 *= scale.X;
            place.World.M21 *= scale.Y;
            place.World.M22 *= scale.Y;
        }
        if (Group)
            place.Alpha = (Group.IgnoresParents ? outer.CanvasAlpha : place.Alpha) * Group.Alpha;
        return place;
    }
}
