using System.Numerics;

namespace Harrowdeep.Engine;

/// Draws what changed. What did not is taken over from the last drawing, in whole branches.
public sealed partial class Rect
{
    internal Graphic? Graphic;
    internal Canvas? Canvas;
    internal CanvasGroup? Group;
    internal SoftClip? SoftClip;

    static readonly List<Rect> none = [];

    List<Rect> children = none;
    bool childrenAreStale = true,
        isStale = true,
        isOwnStale = true,
        hasMoved,
        wasHidden,
        settling;

    /// What the children remember of their places holds no longer; a canvas of its own lies below and has to be told of every move.
    bool isInnerStale,
        holdsCanvas;

    /// The last drawing: under which parent, where, and which quads (counted from the parent's first).
    Rect? wasUnder;
    Place wasAt;
    int first,
        count,
        ownCount;

    /// The scale for which its pictures and letters were made, without the canvas's; and what it would be now.
    internal float RestScale,
        WantedScale;
    double scaledAt;

    internal bool IsStale => isStale;

    /// The visible elements below, in drawing order.
    internal List<Rect> Children
    {
        get
        {
            if (!childrenAreStale)
                return children;
            childrenAreStale = false;
            var list = Object.Children;
            if (children != none)
                children.Clear();
            else if (list.Count > 0)
                children = new List<Rect>(list.Count);
            for (var i = 0; i < list.Count; i++)
                if (list[i] is { IsDestroyed: false, Active: true, Rect: { IsDestroyed: false } rect })
                    children.Add(rect);
            return children;
        }
    }

    internal void ChildrenChanged()
    {
        childrenAreStale = true;
        Touch();
    }

    /// Something here or below has to be drawn again.
    internal void Touch()
    {
        for (var at = this; at is { isStale: false }; at = at.Parent)
        {
            at.isStale = true;
            if (at.Canvas is { HasOwnBatch: true })
                return;
        }
    }

    /// The element's own look changed.
    internal void TouchOwn()
    {
        isOwnStale = true;
        Touch();
    }

    /// What it hands down changed.
    internal void TouchInner()
    {
        isInnerStale = true;
        Touch();
    }

    /// Was and is: where the parent's quads began in the last drawing (-1: nowhere) and begin in this one.
    internal void Draw(Painter painter, in Place outer, int was, int @is)
    {
        var place = PlaceIn(outer);
        if (hasMoved && !Glides && wasUnder != null && place.World.M12 == 0 && place.World.M21 == 0)
        {
            // What moves, moves as one piece: rounded apart, its parts would tremble against each other.
            place.World.M31 = MathF.Round(place.World.M31);
            place.World.M32 = MathF.Round(place.World.M32);
        }
        hasMoved = false;
        if (Canvas is { HasOwnBatch: true } own)
        {
            own.Inherit(place);
            holdsCanvas = true;
        }
        else
            DrawAt(painter, place, was, @is);
    }

    internal void DrawAt(Painter painter, in Place place, int was, int @is)
    {
        var begin = painter.Count;
        var before = was >= 0 && wasUnder == Parent && !wasHidden ? was + first : -1;
        var isSame = before >= 0 && wasAt.IsSame(place);
        first = begin - @is;
        if (isSame && !isStale)
        {
            painter.Repeat(before, count);
            return;
        }
        if (before >= 0 && !isStale && !holdsCanvas && place.IsShifted(wasAt, out var shift))
        {
            painter.Repeat(before, count, shift);
            (wasAt, isInnerStale) = (place, true);
            return;
        }
        wasUnder = Parent;
        wasAt = place;
        isStale = false;
        var inner = isInnerStale ? -1 : before;
        isInnerStale = holdsCanvas = false;
        wasHidden = place.Alpha < 0.002f || place.Clip.IsEmpty;
        count = 0;
        if (wasHidden)
        {
            HideCanvases(place);
            return;
        }
        DrawOwn(painter, place, isSame ? before : -1);
        if (SoftClip is { IsLive: true })
            DrawChildren(painter, place with { Clip = SoftClip.In(place) }, isSame, inner, begin);
        else
            DrawChildren(painter, place, isSame, inner, begin);
        count = painter.Count - begin;
    }

    void DrawChildren(Painter painter, in Place place, bool isSame, int inner, int begin)
    {
        foreach (var child in Children)
        {
            // Nothing above it has changed and nothing in it: it stands where it stood.
            if (isSame && inner >= 0 && !child.isStale && child.wasUnder == this)
            {
                var at = painter.Count - begin;
                painter.Repeat(inner + child.first, child.count);
                child.first = at;
            }
            else
                child.Draw(painter, place, inner, begin);
            holdsCanvas |= child.holdsCanvas;
        }
    }

    /// Canvases with an order of their own are not part of this drawing, and have to be told.
    void HideCanvases(in Place place)
    {
        foreach (var child in Children)
            if (child.Canvas is { HasOwnBatch: true } own)
                own.Inherit(place);
            else
                child.HideCanvases(place);
    }

    void DrawOwn(Painter painter, in Place place, int before)
    {
        if (Graphic is not { IsLive: true } graphic)
        {
            ownCount = 0;
            return;
        }
        var begin = painter.Count;
        if (before >= 0 && !isOwnStale)
            painter.Repeat(before, ownCount);
        else
        {
            Settle(painter.Scale, place.World);
            painter.Begin(place, RestScale * painter.Scale);
            try
            {
                graphic.Draw(painter);
            }
            catch (Exception e)
            {
                // It alone is missing: the others would be taken from the wrong places next time.
                painter.GoBack(begin);
                Guard.Report($"Drawing {graphic.Name}", e);
            }
        }
        isOwnStale = false;
        ownCount = painter.Count - begin;
    }

    /// While an element grows or shrinks, what was made for it is stretched; made anew when it has come to rest.
    void Settle(float canvasScale, in Matrix3x2 world)
    {
        var scale = MathF.Sqrt(MathF.Abs(world.GetDeterminant())) / canvasScale;
        if (MathF.Abs(scale - WantedScale) <= 0.0005f)
            return;
        WantedScale = scale;
        // Few sizes on the way: each one costs a set of letters.
        if (RestScale == 0)
            RestScale = MathF.Abs(scale - 1) < 0.12f ? 1 : MathF.Max(0.0625f, MathF.Round(scale * 16) / 16);
        else if (scale > RestScale * 1.3f || scale < RestScale * 0.55f)
            RestScale = MathF.Max(0.25f, MathF.Round(scale * 4) / 4);
        if (MathF.Abs(RestScale - scale) > 0.0005f)
            TouchLater();
    }

    /// Draws the element again once it has come to rest.
    internal void TouchLater()
    {
        scaledAt = Clock.Unscaled;
        if (settling)
            return;
        settling = true;
        Interface.Settling.Add(this);
    }

    /// True when done with.
    internal bool HasSettled()
    {
        const double calm = 0.12;
        if (IsDestroyed)
            return true;
        if (Clock.Unscaled - scaledAt < calm)
            return false;
        (settling, RestScale) = (false, WantedScale);
        TouchOwn();
        return true;
    }

    /// Everything below is drawn anew: what it was made of is gone.
    internal void TouchAll()
    {
        (isStale, isOwnStale, wasUnder) = (true, true, null);
        foreach (var child in Children)
            child.TouchAll();
    }
}
