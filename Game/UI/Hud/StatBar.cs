/*
 * Animates a bar towards the value given to Set on each frame, with a paler trail behind it that
 * lingers after a loss.
 */
namespace Harrowdeep.UI.Hud;

/// A bar that grows at once and loses slowly: a pale trail shows for a moment what has gone.
sealed class StatBar
{
    static readonly Colour trailInk = new(1, 0.92f, 0.62f, 0.9f),
        rim = Colour.Hex(0xd8ae5e, 0.45f);

    readonly HudBar bar;
    readonly Image trail;
    /// <summary>
    /// Below zero until the first Set, which then takes its value without any movement.
    /// </summary>
    float shown = -1,
        trailing = 1,
        hold;

    public StatBar(SceneObject parent, Colour colour, Vector2 at, Vector2 size, float letters)
    {
        bar = new HudBar("Fill", parent, colour, size, at) { Rim = rim };
        trail = bar.Layer("Trail");
        trail.Colour = trailInk;
        trail.Rect.SendToBack();
        Text = bar.Write(letters);
    }

    public Rect Rect => bar.Rect;
    public Line Text { get; }
    public Colour Colour
    {
        set => bar.Colour = value;
    }

    public void Set(float value, float dt)
    {
        if (shown < 0)
            shown = trailing = value;
        // Renewed while the fill is still falling, so the trail waits 0.45 seconds after it has
        // caught up.
        if (value < shown - 0.001f)
            hold = 0.45f;
        shown = Towards(shown, value, 2.2f * dt);
        // A gain shows in the trail at once, while the fill follows at 2.2 per second.
        if (value > trailing)
            trailing = value;
        else if (hold > 0)
            hold -= dt;
        else
            trailing = Towards(trailing, shown, Math.Max(0.55f, 1.7f * (trailing - shown) + 0.2f) * dt);
        if (value <= 0.0001f)
            shown = trailing = hold = 0;
        (bar.Amount, trail.Amount) = (shown, Math.Max(shown, trailing));
    }

    static float Towards(float from, float to, float most) => from + Math.Clamp(to - from, -most, most);
}
