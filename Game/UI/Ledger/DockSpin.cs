namespace Harrowdeep.UI.Ledger;

/// Turns the hull on the turntable as the pointer drags her, and brings her closer by the wheel.
public sealed class DockSpin : Component, IDrag, IScroll
{
    const float DegreesPerPixel = -0.35f;

    public void OnDrag(PointerEvent e) => DesignTurntable.Spin(DegreesPerPixel * e.Moved.X);

    public void OnScroll(PointerEvent e) => DesignTurntable.Zoom(Math.Clamp(e.Scroll.Y, -1, 1));
}
