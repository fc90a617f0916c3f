/*
 * Plays the opening from start to end: studio card, a row of captioned pictures, then the title.
 * Tell is the thread through it and waits for one part after another, while fades, captions and
 * bars run beside it as routines of their own. Meanwhile an installation's own film is read and
 * the built-in pictures are unpacked in the background, hidden behind the card. The flag isSkipped
 * is looked at frame by frame, so a skip lets the remaining parts fall through to End. Time is
 * unscaled, so the game's time scale has no effect.
 */
using Harrowdeep.UI;
using Harrowdeep.UI.KeyArt;

namespace Harrowdeep.Boot;

/// The order in which things are told. Every wait ends early when the player has had enough.
public sealed partial class IntroSequence
{
    /// <summary>
    /// CrossFade must stay shorter than ShotSeconds: the next Show tells the visible picture by its
    /// alpha, which has to be settled by then.
    /// </summary>
    const float ShotSeconds = 3.4f,
        CrossFade = 0.9f,
        BarHeight = 110,
        LongestRead = 2;

    // csharpier-ignore
    static readonly IntroShot[] ownShots =
    [
        new("Intro/T_Intro_01_night",  "Under a quiet moon, the Rozevur Araza waits...",     new(-40, 10)),
        new("Intro/T_Intro_02_dawn",   "...for the free fleets to sail at dawn.",            new(50, -10)),
        new("Intro/T_Intro_03_battle", "Beyond the reef, raiders and sea beasts hunt.",      new(-30, -20)),
    ];

    const string Horizon = "Intro/T_Intro_04_horizon";

    /// <summary>
    /// Filled before the background task starts and left alone afterwards, so the task can walk it
    /// without a lock.
    /// </summary>
    readonly List<Texture> pictures = [];

    IEnumerator<Wait> Tell()
    {
        // Both start at once, since it is not yet known whether the installation has a film of its
        // own.
        var (film, unpacking) = (IntroFilm.Read(), Unpack());
        Guard.Watch(film, "The opening's own pictures");
        yield return Wait.For(Pause(0.35f));
        if (!isSkipped)
            yield return Wait.For(ShowCard());
        // A skip can stop the card halfway through a fade.
        cardGroup.Alpha = 0;
        // Grants the film up to two more seconds after the card; if it is still not there, the
        // built-in shots are told.
        for (var t = 0f; t < LongestRead && !film.IsCompleted && !isSkipped; t += Clock.UnscaledDelta)
            yield return Wait.NextFrame;
        // Has no skip check, unlike the waits around it: it lasts until the built-in pictures are
        // unpacked.
        yield return Wait.For(unpacking);
        // Result is touched only after success, so it can neither block the frame nor throw.
        var own = film.IsCompletedSuccessfully ? film.Result : null;
        if (!isSkipped)
            StartRoutine(Letterbox(BarHeight));
        // The bars close in during the first shot, as nothing waits for them. After a skip the
        // loop merely runs out.
        foreach (var shot in own?.Shots ?? ownShots)
            if (!isSkipped)
                yield return Wait.For(Show(shot));
        if (!isSkipped)
            yield return Wait.For(ShowTitle(own?.Title.OrNull() ?? GameRes.Load<Texture>(Horizon)));
        yield return Wait.For(End());
    }

    /// The pictures are large: they are made ready beside the frames, while the card is shown.
    Task Unpack()
    {
        // Loading happens here on the caller's side; just the unpacking moves to the task. A
        // picture that is not found is left out.
        foreach (var name in ownShots.Select(static shot => shot.File).Append(Horizon))
            if (GameRes.Load<Texture>(name) is { } picture)
                pictures.Add(picture);
        return Task.Run(() =>
        {
            foreach (var picture in pictures)
                picture.Unpack();
        });
    }

    bool HadEnough() => isSkipped;

    IEnumerator<Wait> Pause(float seconds)
    {
        for (var t = 0f; t < seconds && !isSkipped; t += Clock.UnscaledDelta)
            yield return Wait.NextFrame;
    }

    IEnumerator<Wait> ShowCard()
    {
        // The studio name follows the emblem: 2t - 0.6 leaves zero at t = 0.3 and is full at t =
        // 0.8.
        yield return Tween.Over(
            1.3f,
            t =>
            {
                var risen = Tween.EaseOut(t);
                cardGroup.Alpha = risen;
                emblem.Rect.Scale = new Vector2(0.82f + 0.18f * risen);
                emblem.Rect.Position = new Vector2(0, 30 + 40 * risen);
                studio.Alpha = Math.Clamp(2 * t - 0.6f, 0, 1);
            },
            HadEnough
        );
        PrepareNext();
        yield return Wait.For(Pause(1.1f));
        yield return Tween.Over(0.6f, t => cardGroup.Alpha = 1 - t, HadEnough);
    }

    /// While the card stands still, nobody sees how long these frames take.
    void PrepareNext()
    {
        if (next == GameScenes.FrontEnd && !isSkipped)
            LoginKeyArt.Rehearse(LoginChrome.Cfg);
    }

    IEnumerator<Wait> Show(IntroShot shot)
    {
        var (from, to) = (shotA.Alpha > 0.5f ? shotA : shotB, shotA.Alpha > 0.5f ? shotB : shotA);
        // Before the first shot neither picture is visible, so there is none to cross from. The
        // first shot goes to shotA, the second to shotB, the third to shotA again.
        if (shotA.Alpha < 0.01f && shotB.Alpha < 0.01f)
            (from, to) = (null!, shotA);
        // Shots of an own film bring their picture along; the built-in ones are loaded by name.
        to.Texture = shot.Picture.OrNull() ?? GameRes.Load<Texture>(shot.File);
        // Crossing and caption run beside the slow zoom below, which alone sets how long the shot
        // lasts.
        StartRoutine(Cross(from, to));
        StartRoutine(Say(shot.Line));
        for (var t = 0f; t < ShotSeconds && !isSkipped; t += Clock.UnscaledDelta)
        {
            var share = Math.Clamp(t / ShotSeconds, 0, 1);
            // Zooms from 1.04 to 1.13 while the place moves from -Pan to +Pan. On a width of 1920
            // the room at the start is 1920 * 0.04 / 2 = 38.4, so a pan of 40 is held at 38.4
            // until the zoom gives more.
            var scale = 1.04f + 0.09f * share;
            // Never farther than the picture reaches.
            var room = to.Rect.Extent * (scale - 1) / 2;
            (to.Rect.Scale, to.Rect.Position) = (new Vector2(scale), Vector2.Clamp(shot.Pan * (2 * share - 1), -room, room));
            yield return Wait.NextFrame;
        }
    }

    IEnumerator<Wait> ShowTitle(Texture? background)
    {
        // The hidden picture takes the background. Its scale and place are set back because an
        // earlier shot may have left it zoomed and shifted.
        var (from, to) = shotA.Alpha > 0.5f ? (shotA, shotB) : (shotB, shotA);
        (to.Texture, to.Rect.Scale, to.Rect.Position) = (background, new Vector2(1.04f), Vector2.Zero);
        StartRoutine(Cross(from, to));
        StartRoutine(FadeCaption());
        StartRoutine(Letterbox(0));
        // Lets the crossing get about halfway before the title rises over it.
        yield return Wait.For(Pause(0.5f));
        logoShine.Enabled = true;
        yield return Tween.Over(
            1.2f,
            t =>
            {
                var risen = Tween.EaseOut(t);
                titleGroup.Alpha = risen;
                logo.Rect.Scale = new Vector2(1.18f - 0.18f * risen);
                tagline.Alpha = Math.Clamp(1.6f * t - 0.6f, 0, 1);
                to.Rect.Scale = new Vector2(1.04f + 0.02f * t);
                rays.Rect.Angle = 12 * t;
            },
            HadEnough
        );
        // Takes over where the rise ended, with rays at 12 degrees and the background at 1.06, so
        // there is no jump. From there both drift on slowly.
        for (var s = 0f; s < 2.4f && !isSkipped; s += Clock.UnscaledDelta)
        {
            (rays.Rect.Angle, rays.Rect.Scale) = (12 + 6 * s, new Vector2(1 + 0.04f * MathF.Sin(2.2f * s)));
            to.Rect.Scale = new Vector2(1.06f + 0.01f * s);
            yield return Wait.NextFrame;
        }
    }

    /// Goes on when skipped: half a picture would look like a fault.
    static IEnumerator<Wait> Cross(Image? from, Image to)
    {
        // Above the other picture, below all else.
        if (from && to.Object.SiblingIndex < from.Object.SiblingIndex)
            to.Object.SiblingIndex = from.Object.SiblingIndex;
        // The old picture stays fully visible beneath until the new one covers it, so no black
        // shines through. Clearing it afterwards is what lets the next shot tell the two apart.
        yield return Tween.Over(CrossFade, t => to.Alpha = Tween.EaseOut(t));
        if (from)
            from.Alpha = 0;
    }

    IEnumerator<Wait> Say(string line)
    {
        caption.Text = line;
        for (var t = 0f; t < ShotSeconds && !isSkipped; t += Clock.UnscaledDelta)
        {
            // The smaller of two ramps: in from 0.5 to 1.2 seconds, out from 2.8 to 3.4. The line
            // is gone by the time the next one replaces its text.
            caption.Alpha = Math.Clamp(MathF.Min((t - 0.5f) / 0.7f, (ShotSeconds - t) / 0.6f), 0, 1);
            yield return Wait.NextFrame;
        }
    }

    IEnumerator<Wait> FadeCaption()
    {
        // The last line's routine can end a frame short of zero; this takes away what is left.
        for (; caption.Alpha > 0; caption.Alpha = Towards(caption.Alpha, 0, 3))
            yield return Wait.NextFrame;
    }

    IEnumerator<Wait> Letterbox(float height)
    {
        // Starting from the present height lets the same routine close the bars in and draw them
        // back.
        var from = barTop.Rect.Size.Y;
        // Here t is a share, not seconds: it reaches 1 after 0.8 seconds. A skip does not stop it.
        for (var t = 0f; ; t += Clock.UnscaledDelta / 0.8f)
        {
            barTop.Rect.Size = barBottom.Rect.Size = new Vector2(0, float.Lerp(from, height, Tween.EaseOut(t)));
            if (t >= 1)
                yield break;
            yield return Wait.NextFrame;
        }
    }
}
