namespace Harrowdeep.UI;

/// Marks a canvas that keeps its size whatever interface scale the player chose.
public sealed class UiScaleExempt : Component
{
    protected override void OnCreate()
    {
        if (Get<Canvas>() is { } canvas)
            canvas.FollowsInterfaceScale = false;
    }
}
