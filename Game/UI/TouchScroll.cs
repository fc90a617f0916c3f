namespace Harrowdeep.UI;

/// A finger that moves up or down scrolls the list; one that moves sideways takes the thing along.
public static class TouchScroll
{
    public static ScrollView? Claim(SceneObject cell, PointerEvent e)
    {
        var way = e.Position - e.PressedAt;
        if (!e.IsTouch || MathF.Abs(way.Y) < MathF.Abs(way.X))
            return null;
        if (cell.GetAbove<ScrollView>() is not { IsVertical: true } scroll)
            return null;
        scroll.OnDragBegin(e);
        return scroll;
    }
}
