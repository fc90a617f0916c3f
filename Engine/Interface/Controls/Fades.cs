/*
 * Moves the tints of graphics over unscaled time: Start queues a fade and Advance carries all
 * queued ones on.
 */
namespace Harrowdeep.Engine;

/// Tints of controls on their way to another colour.
static class Fades
{
    record struct Fade(Graphic Graphic, Colour From, Colour To, double Start, float Seconds);

    static readonly List<Fade> running = [];

    public static void Start(Graphic graphic, Colour to, float seconds)
    {
        // One fade per graphic: a new one replaces the old and sets out from the tint reached so
        // far, so nothing jumps.
        running.RemoveAll(f => f.Graphic == graphic);
        if (seconds <= 0 || !graphic.IsLive)
            graphic.Tint = to;
        else if (graphic.Tint != to)
            running.Add(new Fade(graphic, graphic.Tint, to, Clock.Unscaled, seconds));
    }

    public static void Advance()
    {
        // Backwards, so that RemoveAt does not make the loop skip an entry.
        for (var i = running.Count - 1; i >= 0; i--)
        {
            var fade = running[i];
            var share = (float)Math.Clamp((Clock.Unscaled - fade.Start) / fade.Seconds, 0, 1);
            if (fade.Graphic)
                fade.Graphic.Tint = Colour.Lerp(fade.From, fade.To, share);
            if (share >= 1 || !fade.Graphic)
                running.RemoveAt(i);
        }
    }
}
