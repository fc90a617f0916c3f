namespace Harrowdeep.UI;

/// An unseen pad behind a small control, so that a thumb finds it.
public static class TouchPad
{
    public static Rect? Add(Rect? control, Vector2 least)
    {
        if (!control || !MobileControls.Active)
            return null;
        var size = control.Extent is { X: > 0, Y: > 0 } extent ? extent : control.Size;
        least = Vector2.Max(least, size);
        if (least.X <= size.X + 1 && least.Y <= size.Y + 1)
            return null;
        var pad = Image.Make("TouchPad", control.Object, null, Colour.White with { A = 0 }, least);
        pad.IsTarget = true;
        pad.Rect.SendToBack();
        return pad.Rect;
    }
}
