using System.Numerics;

namespace Harrowdeep.Engine;

/// Elements of one size in rows, as many in each as fit.
public sealed class Grid : Layout
{
    public Vector2 Cell { get; set; } = new(100);
    public Vector2 Spacing { get; set; }

    /// The grid itself becomes as high as its content.
    public bool FollowsContent { get; set; }

    protected override void Arrange()
    {
        var step = Cell + Spacing;
        var columns = Math.Max(1, (int)((Rect.Width - Margin.X - Margin.Z + Spacing.X + 0.01f) / step.X));
        var children = Rect.Children;
        for (var i = 0; i < children.Count; i++)
            Put(children[i], Margin.X + i % columns * step.X, Margin.W + i / columns * step.Y, Cell.X, Cell.Y);
        if (!FollowsContent)
            return;
        var rows = (children.Count + columns - 1) / columns;
        var height = Margin.W + Margin.Y + MathF.Max(0, rows * step.Y - Spacing.Y);
        Rect.Size += new Vector2(0, height - Rect.Height);
    }
}
