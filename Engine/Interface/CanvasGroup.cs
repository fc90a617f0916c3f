namespace Harrowdeep.Engine;

/// Fades everything on and below its object, and says whether the pointer meets it.
public sealed class CanvasGroup : Component
{
    Rect rect = null!;
    float alpha = 1;
    bool ignoresParents;

    public float Alpha
    {
        get => alpha;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (alpha == value)
                return;
            alpha = value;
            rect.Touch();
        }
    }

    /// Off, the pointer passes through.
    public bool CatchesPointer { get; set; } = true;

    /// Off, controls below do not react and look disabled.
    public bool IsInteractive { get; set; } = true;

    /// Groups further up do not count.
    public bool IgnoresParents
    {
        get => ignoresParents;
        set
        {
            ignoresParents = value;
            rect.Touch();
        }
    }

    protected override void OnCreate()
    {
        rect = Object.Rect.OrNull() ?? Object.Add<Rect>();
        rect.Group = this;
        rect.Touch();
    }

    protected override void OnDestroy()
    {
        if (rect.Group == this)
            rect.Group = null;
        rect.Touch();
    }
}
