namespace Harrowdeep.UI.Ledger;

/// Tells what something is while the pointer rests on it; a finger is told while it stays down.
public sealed class LedgerTip : Component, IPointerEnter, IPointerExit
{
    PointerEvent? pointer;

    public string Text { get; set; } = "";

    /// Where the pointer is now.
    public Vector2 Pointer => pointer?.Position ?? default;

    public void OnPointerEnter(PointerEvent e)
    {
        pointer = e;
        CaptainsLedgerWindow.Instance.OrNull()?.ShowTip(this);
    }

    public void OnPointerExit(PointerEvent e) => CaptainsLedgerWindow.Instance.OrNull()?.HideTip(this);
}
