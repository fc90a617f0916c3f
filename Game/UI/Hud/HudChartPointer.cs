namespace Harrowdeep.UI.Hud;

/// Tells where the chart is pressed, and where the pointer goes from there.
public sealed class HudChartPointer : Component, IPointerDown, IDrag
{
    public Action<Vector2>? Point;

    public void OnPointerDown(PointerEvent e) => Point?.Invoke(e.Position);

    public void OnDrag(PointerEvent e) => Point?.Invoke(e.Position);
}
