/*
 * Decides at the start of a drag whether it scrolls the column or carries guns, and keeps to that
 * until the drag ends. A claimed scroll view gets the later drag events; otherwise a ghost of the
 * icon follows the pointer, and the window is told where it was dropped. Init must come before the
 * first drag.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// Guns of one kind that are dragged from one column to the other. A finger that moves up or down scrolls the column instead.
public sealed class EquipDragCell : Component, IDragBegin, IDrag, IDragEnd
{
    CaptainsLedgerWindow window = null!;
    CannonStack stack = null!;
    int count;
    bool isMounted;
    Sprite? icon;
    Image? ghost;
    ScrollView? scroll;

    public void Init(CaptainsLedgerWindow window, CannonStack stack, int count, bool isMounted, Sprite? icon)
    {
        this.window = window;
        this.stack = stack;
        this.count = count;
        this.isMounted = isMounted;
        this.icon = icon;
    }

    public void OnDragBegin(PointerEvent e)
    {
        scroll = TouchScroll.Claim(Object, e);
        if (scroll)
            return;
        ghost = window.MakeGhost(icon);
        // Puts the ghost under the pointer at once, without waiting for the next move.
        OnDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (scroll)
            scroll.OnDrag(e);
        else if (ghost)
            ghost.Rect.Position = ghost.Rect.Parent!.FromScreen(e.Position) - ghost.Rect.Parent.LowerLeft;
    }

    public void OnDragEnd(PointerEvent e)
    {
        if (scroll)
            scroll.OnDragEnd(e);
        else if (ghost)
            window.EquipDropped(stack.type, stack.level, count, isMounted, e.Position, icon);
        scroll = null;
        DropGhost();
    }

    /// <summary>
    /// A cell destroyed in mid-drag takes its ghost with it.
    /// </summary>
    protected override void OnDestroy() => DropGhost();

    void DropGhost()
    {
        if (ghost)
            ghost.Object.Destroy();
        ghost = null;
    }
}
