using System.Numerics;

namespace Harrowdeep.Engine;

/// Gives the elements below its object their places, whenever something there changed.
public abstract class Layout : Component
{
    Vector2 arrangedFor;

    public Rect Rect { get; private set; } = null!;

    /// Free room inside the edges: left, bottom, right, top.
    public Vector4 Margin { get; set; }

    protected override void OnCreate() => Rect = Object.Rect.OrNull() ?? Object.Add<Rect>();

    protected abstract void Arrange();

    internal void ArrangeIfStale()
    {
        if (!Rect.IsStale && arrangedFor == Rect.Extent)
            return;
        arrangedFor = Rect.Extent;
        Arrange();
    }

    /// From the upper left corner, y down.
    protected static void Put(Rect child, float x, float y, float width, float height)
    {
        child.AnchorMin = child.AnchorMax = new Vector2(0, 1);
        child.Size = new Vector2(width, height);
        child.Position = new Vector2(x + child.Pivot.X * width, -y - (1 - child.Pivot.Y) * height);
    }

    /// What a child would like to be: a text's own measures, else its size.
    protected static Vector2 Wanted(Rect child) =>
        child.Graphic is Label { FollowsText: true } label
            ? new Vector2(label.Wraps ? child.Width : label.PreferredWidth, label.PreferredHeight)
            : child.Extent;
}
