namespace Harrowdeep.Tools;

/// Finds what players can't read in the picture that is on the screen: letters too small for it, lines that run out of their boxes or the picture.
static class SmallPrint
{
    const float Least = 10; // pixels

    public static IEnumerable<string> Find()
    {
        foreach (var label in Live.All<Label>().ToArray())
        {
            if (
                !label.Object.IsActive
                || !label.Enabled
                || label.Text.Trim().Length < 2
                || label.Rect.NearestCanvas is not { IsInWorld: false }
            )
                continue;
            var (low, high) = (label.Rect.ToScreen(label.Rect.LowerLeft), label.Rect.ToScreen(label.Rect.UpperRight));
            var unit = MathF.Abs(high.Y - low.Y) / Math.Max(label.Rect.Height, 0.01f);
            var over = label.Wraps ? label.PreferredHeight - label.Rect.Height : label.PreferredWidth - label.Rect.Width;
            var fault =
                unit * label.ShownSize < Least ? $"{unit * label.ShownSize:0.0} pixels high"
                : over > 2 && label.SmallestSize > 0 ? $"{over:0} units too long"
                : (low.X < 0 || high.X > Screen.Width + 1) && !IsInList(label) ? "leaves the picture"
                : null;
            if (fault != null)
                yield return $"{fault}: {label.Text.ReplaceLineEndings(" / ")}";
        }
    }

    /// What has scrolled out of a list is no fault.
    static bool IsInList(Label label)
    {
        for (var at = label.Object.Parent; at != null; at = at.Parent)
            if (at.Get<SoftClip>() != null)
                return true;
        return false;
    }
}
