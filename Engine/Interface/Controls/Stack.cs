/*
 * Walks the children once, with along as the running distance from the left or upper edge, and
 * puts each child there. Spacing goes only between children, so at the end along, with the closing
 * margin, is the length of the whole content.
 */
using System.Numerics;

namespace Harrowdeep.Engine;

/// Elements one under the other, or side by side.
public sealed class Stack : Layout
{
    public bool IsHorizontal { get; set; }
    public float Spacing { get; set; }

    /// Children take the stack's whole breadth.
    public bool Stretches { get; set; } = true;

    /// The stack itself becomes as long as its content.
    public bool FollowsContent { get; set; }

    protected override void Arrange()
    {
        var along = IsHorizontal ? Margin.X : Margin.W;
        var breadth = IsHorizontal ? Rect.Height - Margin.Y - Margin.W : Rect.Width - Margin.X - Margin.Z;
        var isFirst = true;
        foreach (var child in Rect.Children)
        {
            if (!isFirst)
                along += Spacing;
            isFirst = false;
            // A wrapping label's height depends on its width, so the child gets the breadth before
            // Wanted measures it.
            if (Stretches && !IsHorizontal && child.Width != breadth)
                Put(child, Margin.X, along, breadth, child.Height);
            var size = Wanted(child);
            if (Stretches)
                size = IsHorizontal ? size with { Y = breadth } : size with { X = breadth };
            if (IsHorizontal)
                Put(child, along, Margin.W, size.X, size.Y);
            else
                Put(child, Margin.X, along, size.X, size.Y);
            along += IsHorizontal ? size.X : size.Y;
        }
        if (!FollowsContent)
            return;
        along += IsHorizontal ? Margin.Z : Margin.Y;
        // Size changes by what is missing: content 120 long in a stack 100 high adds 20.
        Rect.Size += IsHorizontal ? new Vector2(along - Rect.Width, 0) : new Vector2(0, along - Rect.Height);
    }
}
