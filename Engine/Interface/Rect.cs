using System.Numerics;

namespace Harrowdeep.Engine;

/// The place of an interface element within its parent's. In canvas units, x to the right, y up; any object below a
/// canvas may have one. Sizes and places are right at once, also right after a change.
public sealed partial class Rect : Component
{
    static readonly Vector2 middle = new(0.5f);

    Vector2 anchorMin = middle,
        anchorMax = middle,
        pivot = middle,
        position,
        size = new(100),
        scale = Vector2.One;
    float angle;

    /// What the element is tied to: points of the parent as fractions, from its lower left corner.
    /// In one point, Size is the element's size; apart, the element grows with the parent.
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// Both anchors in one point.
    public Vector2 Anchor
    {
        set
        {
            AnchorMin = value;
            AnchorMax = value;
        }
    }

    /// The element's own point that Position places and that it turns and grows round, as fractions.
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// From the anchor to the pivot.
    public new Vector2 Position
    {
        get => position;
        set
        {
            if (position == value)
                return;
            position = value;
            hasMoved = true;
            Touch();
        }
    }

    /// The size beyond what the anchors span.
    public Vector2 Size
    {
        get => size;
        set => Set(ref size, value);
    }

    public Vector2 Scale
    {
        get => scale;
        set => Set(ref scale, value);
    }

    /// Degrees, against the clock.
    public float Angle
    {
        get => angle;
        set => Set(ref angle, value);
    }

    /// Moves between the pixels too: for large pictures that drift slowly and would tremble else.
    public bool Glides { get; set; }

    /// From the lower left anchor to the lower left corner.
    public Vector2 OffsetMin
    {
        get => position - size * pivot;
        set
        {
            var change = value - OffsetMin;
            Size -= change;
            Position += change * (Vector2.One - pivot);
        }
    }

    /// From the upper right anchor to the upper right corner: negative is inside.
    public Vector2 OffsetMax
    {
        get => position + size * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            Size += change;
            Position += change * pivot;
        }
    }

    public float Width => Extent.X;
    public float Height => Extent.Y;

    /// The real size, in units of the element itself.
    public Vector2 Extent
    {
        get
        {
            if (IsCanvasRoot)
                return Canvas!.Extent;
            return anchorMin == anchorMax || Parent is not { } parent ? size : (anchorMax - anchorMin) * parent.Extent + size;
        }
    }

    /// The element round this one, or null.
    public Rect? Parent => Object?.Parent?.Rect;

    /// The nearest canvas, this element's own included.
    public Canvas? NearestCanvas
    {
        get
        {
            for (var at = this; at != null; at = at.Parent)
                if (at.Canvas)
                    return at.Canvas;
            return null;
        }
    }

    /// A new element in the middle of a parent.
    public static Rect Make(string name, SceneObject? parent, Vector2 size = default, Vector2 position = default)
    {
        var rect = new Rect { size = size, position = position };
        new SceneObject(name, parent).Add(rect);
        return rect;
    }

    /// Ties all four edges to the parent's, this far inside.
    public Rect Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        OffsetMin = new Vector2(left, bottom);
        OffsetMax = new Vector2(-right, -top);
        return this;
    }

    /// Ties anchor and pivot to the same point, for elements in a corner or at an edge.
    public Rect Tie(float x, float y, Vector2 at)
    {
        Anchor = Pivot = new Vector2(x, y);
        Position = at;
        return this;
    }

    /// Puts its middle at a place from a point of the parent: (1, 1) is the upper right corner.
    public Rect Pin(float x, float y, Vector2 at)
    {
        Anchor = new Vector2(x, y);
        Position = at;
        return this;
    }

    /// Drawn above its siblings from now on.
    public void BringToFront() => Object.SiblingIndex = int.MaxValue;

    public void SendToBack() => Object.SiblingIndex = 0;

    protected override void OnCreate()
    {
        Object.Rect = this;
        Parent?.ChildrenChanged();
    }

    protected override void OnEnable() => wasUnder = null;

    protected override void OnCopied()
    {
        (children, settling, wasUnder) = (none, false, null);
        (isStale, isOwnStale, childrenAreStale) = (true, true, true);
    }

    void Set<T>(ref T field, T value)
        where T : IEquatable<T>
    {
        if (field.Equals(value))
            return;
        field = value;
        Touch();
    }
}
