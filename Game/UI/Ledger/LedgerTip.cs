namespace Harrowdeep.UI.Ledger;

/// Tells what something is while the pointer rests on it; a finger is told while it stays down.
public sealed class LedgerTip : Component, IPointerEnter, IPointerExit
{
    public string Text { get; set; } = "";
    public Vector2 Pointer { get; private set; }

    public void OnPointerEnter(PointerEvent e)
    {
        Pointer = e.Position;
        CaptainsLedgerWindow.Instance.OrNull()?.ShowTip(this);
    }

    public void OnPointerExit(PointerEvent e) => CaptainsLedgerWindow.Instance.OrNull()?.HideTip(this);
}
