using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// A bar that grows at once and loses slowly: a pale trail shows for a moment what has gone.
sealed class StatBar
{
    static readonly Colour trailInk = new(1, 0.92f, 0.62f, 0.9f), alarm = new(1, 0.45f, 0.3f), ink = new(1, 0.96f, 0.86f);

    readonly Image frame, fill, trail;
    readonly Colour colour;
    readonly bool pulsesLow;
    float shown = -1, trailing = 1, hold;

    public StatBar(SceneObject parent, Colour colour, Vector2 at, Vector2 size, bool pulsesLow = false)
    {
        (this.colour, this.pulsesLow) = (colour, pulsesLow);
        frame = Image.Make("Bar", parent, null, Colour.White, size, at);
        RoundedBar.ApplyFrame(frame, size.Y);
        trail = Part("Trail", trailInk);
        fill = Part("Fill", colour);
        Text = new Line(Label.Make(frame.Object, "", LoginChrome.Heading, 15, ink, TextPlace.Middle));
        Text.Label.SmallestSize = 10;
        HudArt.Outline(Text.Label, 1.6f);
        Resize(size);
    }

    public Rect Rect => frame.Rect;
    public Line Text { get; }

    Image Part(string name, Colour tint)
    {
        var part = Image.Make(name, frame.Object, null, tint);
        (part.Fill, part.Radius) = (ImageFill.FromLeft, RoundedBar.Pill);
        return part;
    }

    public void Resize(Vector2 size)
    {
        frame.Rect.Size = Text.Label.Rect.Size = size;
        trail.Rect.Size = fill.Rect.Size = size - new Vector2(12, 8);
    }

    public void Set(float value, float dt)
    {
        if (shown < 0) shown = trailing = value;
        if (value < shown - 0.001f) hold = 0.45f;
        shown = Towards(shown, value, 2.2f * dt);
        if (value > trailing) trailing = value;
        else if (hold > 0) hold -= dt;
        else trailing = Towards(trailing, shown, Math.Max(0.55f, 1.7f * (trailing - shown) + 0.2f) * dt);
        if (value <= 0.0001f) shown = trailing = hold = 0;
        (fill.Amount, trail.Amount) = (shown, Math.Max(shown, trailing));
        var pulse = pulsesLow && value < 0.3f ? 0.7f * (0.5f + 0.5f * (float)Math.Sin(7 * Clock.Time)) : 0;
        fill.Colour = Colour.Lerp(colour, alarm, pulse);
    }

    static float Towards(float from, float to, float most) => from + Math.Clamp(to - from, -most, most);
}
