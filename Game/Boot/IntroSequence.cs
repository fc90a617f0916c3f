/*
 * Plays the opening of the game and hands over to the next scene. ShouldPlay decides whether it
 * runs, and Play creates the component and gives it the scene name. OnStart then builds the
 * screen, starts the music and the background load, and starts Tell. Meanwhile OnUpdate eases
 * volume and hint and notes a press in isSkipped. End fades out, passes the music to the login
 * screen and lets the loaded scene in.
 */
using Harrowdeep.Audio;
using Harrowdeep.UI;
using Harrowdeep.UI.Login;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Boot;

/// The opening of the game: a card, pictures that tell of the sea, the title. Any press skips it. It runs on real time.
public sealed partial class IntroSequence : Component
{
    /// <summary>
    /// The first is in seconds, the other two are changes per second: at 2 the hint needs 0.4 s to
    /// fall from 0.8 to nothing.
    /// </summary>
    const float DeafFor = 0.4f,
        MusicRise = 0.35f,
        HintFade = 2;

    static readonly string[] skippers = ["--no-intro", "--join-local", "--gold-path", "--realm", "--guest", "--map"];

    string next = "";
    SceneLoad? load;
    double startedAt;
    bool isSkipped,
        isEnding;
    AudioSource? music;
    float musicTarget;

    float Shown => (float)(Clock.Unscaled - startedAt);

    /// Whether this run begins with it.
    public static bool ShouldPlay()
    {
        // The order decides: headless beats --intro, and --intro beats the skipping flags and the
        // player's setting.
        if (App.Headless)
            return false;
        if (HasArg("--intro"))
            return true;
        return !SettingsStore.Ephemeral && !skippers.Any(HasArg) && GameSettings.PlayIntro;
    }

    public static bool HasArg(string flag) => CommandLine.Has(flag);

    public static IntroSequence Play(string nextScene)
    {
        var intro = new SceneObject("IntroSequence").Add<IntroSequence>();
        intro.next = nextScene;
        return intro;
    }

    protected override void OnStart()
    {
        startedAt = Clock.Unscaled;
        BuildScreen();
        StartMusic();
        // With an empty name nothing is loaded, and End only fades out and destroys the object.
        if (next.Length > 0)
            load = Scenes.LoadInBackground(next);
        StartRoutine(Tell());
    }

    protected override void OnUpdate()
    {
        // While ending, the tween in End sets the volume; easing it here too would pull against
        // it.
        if (music && !isEnding)
            music.Volume = Towards(music.Volume, musicTarget, MusicRise);
        if (Shown > DeafFor && !isSkipped && WasAnythingPressed())
            isSkipped = true;
        // The hint waits 1.5 s and is full a second later: at 2 s its goal is 0.4, from 2.5 s on
        // 0.8.
        var hint = isSkipped || isEnding ? 0 : 0.8f * Math.Clamp(Shown - 1.5f, 0, 1);
        skipHint.Alpha = Towards(skipHint.Alpha, hint, HintFade);
    }

    /// Nobody needs the pictures again soon.
    protected override void OnDestroy()
    {
        foreach (var picture in pictures)
            picture.Destroy();
    }

    static bool WasAnythingPressed()
    {
        foreach (var touch in Input.Touches)
            if (touch.WasPressed)
                return true;
        return Input.AnyKeyWasPressed
            || Input.WasMousePressed(InputEvent.LeftButton)
            || Input.WasMousePressed(InputEvent.RightButton)
            || Input.WasPressed(PadButton.South)
            || Input.WasPressed(PadButton.Start);
    }

    /// It has an object of its own from the start, so that it can play on without a break.
    void StartMusic()
    {
        // Without a configured name or a clip, music stays null and the opening runs silent.
        if (LoginChrome.Cfg is not { music.Length: > 0 } art || GameRes.Load<AudioClip>(art.music) is not { } theme)
            return;
        music = new SceneObject("IntroMusic").Add<AudioSource>();
        music.Clip = theme;
        music.IsLooping = true;
        music.PlaysAtStart = false;
        music.Volume = 0;
        LoginScreen.FollowMute();
        musicTarget = art.musicVolume * GameSettings.MusicGain;
        AudioGate.Music.Add(music);
        music.Play();
    }

    /// Everything to black, then the next scene.
    IEnumerator<Wait> End()
    {
        isEnding = true;
        var cover = Fill("FadeOut", Colour.Black.Faded(0));
        // The starting volume is kept, as the tween scales from it: 0.4 sinks to 0.22, not to
        // silence, because the theme plays on.
        var (seconds, loud) = (isSkipped ? 0.45f : 0.9f, music ? music.Volume : 0);
        yield return Tween.Over(seconds, t =>
        {
            cover.Alpha = t;
            if (music)
                music.Volume = float.Lerp(loud, loud * 0.55f, t);
        });
        if (music)
        {
            // This must come before load.Go, or the music would go down with the old scene.
            music.Object.KeepAcrossScenes();
            LoginScreen.Theme = music;
        }
        load?.Go();
        yield return Wait.ForReal(0.1);
        Object.Destroy();
    }

    /// <summary>
    /// A steady step that cannot overshoot: from 0.3 to 0.35 at 0.35 a second, frames of 0.1 s give
    /// 0.335, then 0.35.
    /// </summary>
    static float Towards(float from, float to, float perSecond) =>
        from < to ? MathF.Min(to, from + perSecond * Clock.UnscaledDelta) : MathF.Max(to, from - perSecond * Clock.UnscaledDelta);
}
