/*
 * Moves the login screen. Intro plays once, started by Build, while OnUpdate calls TrackSun and
 * MoveIdly each frame. Slide and SlideTo fit the underline and panel height to a mode. Motions of
 * panel and logo are written as offsets from panelPlace and logoPlace, so they do not add up from
 * frame to frame.
 */
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Login;

/// The screen is never quite still. All of it runs on real time.
public sealed partial class LoginScreen
{
    IEnumerator<Wait> Intro()
    {
        (panelGroup.Alpha, logo.Alpha, crest.Scale) = (0, 0, Vector2.Zero);
        yield return Tween.Over(1.4f, t =>
        {
            fade.Alpha = MathF.Pow(1 - t, 3);
            // Carried music keeps its volume until the rising curve passes it, so it does not dip
            // to silence first.
            music.Volume = musicCarried ? Math.Max(music.Volume, Loudness * t) : Loudness * t;
        });
        fade.Object.Active = false;
        // Not waited for: the logo needs 1.1 seconds and the panel starts 0.25 seconds into them.
        StartRoutine(LogoIn());
        yield return Wait.ForReal(0.25);
        yield return Tween.Over(0.7f, t =>
        {
            panel.Position = panelPlace + new Vector2(120 * (1 - Tween.EaseOutBack(t)), 0);
            panelGroup.Alpha = Math.Min(1, 1.6f * t);
        });
        yield return Tween.Over(0.6f, t =>
        {
            crest.Scale = new Vector2(Tween.EaseOutBack(t));
            crest.Angle = 200 * MathF.Pow(1 - t, 3);
        });
        // Who was quicker types already, or reads something else.
        if (!Interface.IsTyping && !SettingsWindow.IsOpen && credits.Alpha == 0)
            Focus(account.Input.Text.Length > 0 ? password : account);
    }

    IEnumerator<Wait> LogoIn()
    {
        yield return Tween.Over(1.1f, t =>
        {
            logo.Alpha = Tween.EaseOut(t);
            logo.Rect.Scale = new Vector2(1.12f - 0.12f * logo.Alpha);
        });
    }

    /// The glow stands where the sun of the scene behind is.
    void TrackSun()
    {
        Light? sun = null;
        foreach (var light in Live.All<Light>())
            if (light.IsSun)
                sun = light;
        if (!sun || !Camera.Main)
            return;
        // A sun has a direction but no useful place, so a point 1500 units against its light, seen
        // from the camera, stands for it.
        var seen = Camera.Main.ToScreen(Camera.Main.Position - sun.Object.Forward * 1500);
        // Zero or less lies behind the camera, where a projected point would mislead.
        sunGlow.Object.Active = seen.Z > 0;
        if (seen.Z <= 0)
            return;
        sunGlow.Rect.Position = canvas.Rect.FromScreen(new Vector2(seen.X, seen.Y));
        sunGlow.Rect.Scale = new Vector2(1 + 0.03f * Sine(0.8));
    }

    void MoveIdly()
    {
        if (crest.Scale.X > 0.99f)
            crest.Angle = 4 * Sine(0.35);
        if (!isBusy)
            logo.Rect.Position = logoPlace + new Vector2(0, 4 * Sine(0.6));
        underline.Object.Get<Image>()!.Alpha = 0.8f + 0.2f * Sine(2.2);
        if (Clock.Frame % 7 == 0)
            sparks.Drift();
    }

    /// <summary>
    /// The rate is in radians: 0.8 gives one full wave in about 7.9 seconds.
    /// </summary>
    static float Sine(double perSecond) => (float)Math.Sin(Clock.Unscaled * perSecond);

    IEnumerator<Wait> Shake(float width, float seconds)
    {
        // The factor 1 - t brings the swing to nothing, so the panel ends exactly at panelPlace.
        yield return Tween.Over(seconds, t => panel.Position = panelPlace + new Vector2((1 - t) * MathF.Sin(42 * t) * width, 0));
    }

    void Slide(float underlineX, float height, bool atOnce)
    {
        if (atOnce)
            (underline.Position, panel.Size) = (underline.Position with { X = underlineX }, panel.Size with { Y = height + statusGrowth });
        else
            StartRoutine(SlideTo(mode, underlineX, height));
    }

    IEnumerator<Wait> SlideTo(Mode target, float underlineX, float height)
    {
        var (fromX, fromHeight) = (underline.Position.X, panel.Size.Y);
        for (var t = 0f; ; t += Clock.UnscaledDelta / 0.24f)
        {
            // A newer choice of mode has its own slide.
            if (mode != target)
                yield break;
            var share = Tween.EaseOut(t);
            underline.Position = underline.Position with { X = fromX + (underlineX - fromX) * share };
            // The growth is read anew each frame, so a message that arrives during the slide still
            // counts in the final height.
            panel.Size = panel.Size with { Y = fromHeight + (height + statusGrowth - fromHeight) * share };
            if (t >= 1)
                yield break;
            yield return Wait.NextFrame;
        }
    }

    static IEnumerator<Wait> Fade(CanvasGroup group, float to, float seconds)
    {
        // Input follows the goal, not the current alpha: a group fading out stops taking clicks at
        // once.
        group.CatchesPointer = group.IsInteractive = to > 0.5f;
        var from = group.Alpha;
        yield return Tween.Over(seconds, t => group.Alpha = from + (to - from) * Tween.EaseOut(t));
    }
}
