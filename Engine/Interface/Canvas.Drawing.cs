using System.Numerics;

namespace Harrowdeep.Engine;

/// What a canvas has drawn, and when that is out of date.
public sealed partial class Canvas
{
    Batch batch = null!;
    Place inherited;
    bool isInherited;
    long cleanSince;

    internal bool HasOwnBatch => hasOwnOrder || IsRoot;
    internal Batch Batch => batch;

    /// What cuts off a canvas within another one.
    internal Clip Clip => isInherited ? inherited.Clip : Clip.None;

    /// For how many frames nothing on it has changed.
    internal long CleanFrames => Clock.Frame - cleanSince;

    internal Place RootPlace
    {
        get
        {
            var place = Place.Nowhere;
            var extent = Extent;
            var scale = isInWorld ? 1 : ScaleFactor;
            (place.Width, place.Height) = (extent.X, extent.Y);
            place.World = new Matrix3x2(scale, 0, 0, -scale, extent.X * scale / 2, extent.Y * scale / 2);
            if (rect.Group)
                place.Alpha = rect.Group.Alpha;
            return place;
        }
    }

    /// A canvas within another one learns its place when that one is drawn.
    internal void Inherit(in Place place)
    {
        isInherited = true;
        if (inherited.IsSame(place))
            return;
        inherited = place;
        rect.Touch();
    }

    /// The place by which its pictures and letters are sized.
    float PixelScale =>
        isInWorld ? 1
        : IsRoot ? ScaleFactor
        : rect.Parent!.NearestCanvas!.PixelScale;

    internal void Draw(Painter painter)
    {
        Place place;
        if (IsRoot)
            place = RootPlace;
        else if (isInherited)
            place = inherited;
        else
            return;
        if (!rect.IsStale && drawnAt.IsSame(place))
            return;
        drawnAt = place;
        cleanSince = Clock.Frame;
        painter.Start(this, PixelScale);
        rect.DrawAt(painter, place, 0, 0);
        painter.Finish();
    }

    Place drawnAt;

    /// From its pixels to the main camera's picture; false when it cannot be seen.
    internal bool FindView(out Matrix4x4 view)
    {
        view = default;
        if (Camera.Main is not { } camera || (camera.Layers & 1u << Object.Layer) == 0)
            return false;
        var extent = Extent;
        var toObject = new Matrix4x4(1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1, 0, -rect.Pivot.X * extent.X, (1 - rect.Pivot.Y) * extent.Y, 0, 1);
        view = toObject * Object.World * camera.View * camera.Projection;
        return true;
    }
}
