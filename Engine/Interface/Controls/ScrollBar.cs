using System.Numerics;

namespace Harrowdeep.Engine;

/// Shows and moves the place of a scroll view, upright. The handle moves within its parent.
public sealed class ScrollBar : Control, IDrag
{
    const float ShortestHandle = 24;

    ScrollView? view;
    float grip;

    public Rect? Handle { get; set; }

    /// Away while everything can be seen.
    public bool HidesWhenIdle { get; set; }

    internal void Follow(ScrollView of)
    {
        view = of;
        var (share, at) = (of.VisibleShare, of.Vertical);
        if (HidesWhenIdle)
            Object.Active = share < 0.999f;
        if (!Handle || Handle.Parent is not { } track)
            return;
        share = Math.Clamp(MathF.Max(share, ShortestHandle / MathF.Max(1, track.Height)), 0, 1);
        Handle.AnchorMin = Handle.AnchorMin with { Y = at * (1 - share) };
        Handle.AnchorMax = Handle.AnchorMax with { Y = at * (1 - share) + share };
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (!Handle)
            return;
        // Beside the handle, its middle jumps to the pointer.
        grip = Handle.Contains(e.Position) ? Handle.FromScreen(e.Position).Y - Handle.LowerLeft.Y : Handle.Height / 2;
        OnDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (!view || !Handle || Handle.Parent is not { } track || !IsInteractive)
            return;
        var room = track.Height - Handle.Height;
        if (room > 0.5f)
            view.Vertical = (track.FromScreen(e.Position).Y - track.LowerLeft.Y - grip) / room;
        Follow(view);
    }
}
