using System.Numerics;

namespace Harrowdeep.Engine;

/// Keeps a label's box as large as its text.
sealed class TextFit : Layout
{
    protected override void Arrange()
    {
        if (Rect.Graphic is not Label { FollowsText: true } label)
            return;
        var extent = Rect.Extent;
        Rect.Size += new Vector2(label.Wraps ? 0 : label.PreferredWidth - extent.X, label.PreferredHeight - extent.Y);
    }
}
