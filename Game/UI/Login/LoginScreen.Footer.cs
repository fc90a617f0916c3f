/*
 * Runs the sound, language choice, credits and footer of the login screen. BuildAudio takes over a
 * theme that still plays or starts one, and listens for changed settings; BuildLanguagePicker
 * listens for a changed language; OnDestroy ends both and lets the sounds ring out. Whether the
 * canvas still exists tells the login apart from the time after it, when the music plays on more
 * softly. BuildFooter has to make the mute sign before settings change, because FollowSettings
 * redraws it while the canvas lives.
 */
using Harrowdeep.Audio;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Login;

/// Music, language, sound and credits round the panel.
public sealed partial class LoginScreen
{
    const string MutedKey = "Harrowdeep.Muted";

    const string CreditsText = """
        <color=#E8B84A>Art & audio</color>
        Made for Saltgrave, with signs by the contributors of Game Icons (CC BY 3.0)
        and the instruments of FluidR3 Mono by Frank Wen and Michael Cowgill (MIT).

        <color=#E8B84A>Fonts</color>
        Cinzel, EB Garamond, Alegreya Sans and Noto Sans Symbols 2 (SIL Open Font License).

        <color=#E8B84A>Engine</color>
        Our own, in C# on .NET, with SDL, Silk.NET, SkiaSharp, HarfBuzz, LiteNetLib, Bouncy Castle and Concentus.

        <color=#E8B84A>Tools</color>
        MeltySynth and NVorbis for the music, Node.js, xUnit.net and CSharpier.

        <i>Thank you for sailing with us.</i>
        """;

    /// Seconds in which the theme stays behind on the shore.
    const float MusicLeavesFor = 4;

    /// How loud it still is while captains choose their sea.
    const float AfterSignIn = 0.5f;

    /// What the intro or the last screen played. A new one takes it up again if it still sounds.
    internal static AudioSource? Theme { get; set; }

    AudioSource music = null!,
        effects = null!;
    /// <summary>
    /// True if the theme came over from an earlier screen and was not started here.
    /// </summary>
    bool musicCarried;
    Image muteIcon = null!,
        languageFlag = null!;
    Label languageName = null!;
    Rect languageMenu = null!;
    CanvasGroup credits = null!;

    /// <summary>
    /// A player who never touched the sign has no stored value and hears sound.
    /// </summary>
    static bool IsMuted => SettingsStore.GetInt(MutedKey, 0) == 1;

    /// <summary>
    /// Works on the mixer and leaves the volume of each source alone, so sound comes back at its
    /// former level.
    /// </summary>
    internal static void FollowMute() => Mixer.Volume = IsMuted ? 0 : 1;

    void BuildAudio()
    {
        // A null Theme and a destroyed one both test false, and StartMusic then makes a new
        // source.
        musicCarried = Theme;
        if (Theme)
        {
            music = Theme;
            // The last screen handed this source to LeaveToEnd; routines still running on it must
            // not go on working against the new screen.
            music.StopRoutines();
        }
        else
            StartMusic();
        effects = Source("LoginEffects");
        // Prepared on another thread while the captain types, ahead of the moment when Succeed
        // plays it. Without a configured sting, or if it does not load, this is skipped.
        if (LoginChrome.Cfg?.successSting is { Length: > 0 } sting && GameRes.Load<AudioClip>(sting) is { } clip)
            Guard.Watch(Task.Run(clip.Prepare), "Preparing the sting");
        // Applied once by hand, as the event below reports only later changes.
        FollowMute();
        GameSettings.Changed += FollowSettings;
    }

    /// As loud as the player's settings have it.
    float Loudness => (LoginChrome.Cfg?.musicVolume ?? 0) * GameSettings.MusicGain;

    /// They may also come from the captain's copy, right after he signed in.
    void FollowSettings()
    {
        // While the canvas stands, the theme has its full loudness; after that half of it, the
        // level Succeed fades to. A loudness of 0.6 becomes 0.3.
        music.Volume = canvas ? Loudness : Loudness * AfterSignIn;
        FollowMute();
        // The sign is destroyed along with the canvas, while the music may still need adjusting.
        if (canvas)
            ShowMute();
    }

    /// On an object of its own: what it plays rings on into the next scene.
    static AudioSource Source(string name)
    {
        var place = new SceneObject(name);
        place.KeepAcrossScenes();
        var source = place.Add<AudioSource>();
        // The clip is set only later, so nothing may start by itself.
        source.PlaysAtStart = false;
        return source;
    }

    void StartMusic()
    {
        // The source is made even if no theme is configured or loads, because FollowSettings and
        // Succeed set its volume without asking. It starts at volume 0.
        music = Source("LoginMusic");
        AudioGate.Music.Add(music);
        (music.IsLooping, music.Volume) = (true, 0);
        if (LoginChrome.Cfg?.music is not { Length: > 0 } theme || GameRes.Load<AudioClip>(theme) is not { } clip)
            return;
        music.Clip = clip;
        music.Play();
    }

    protected override void OnDestroy()
    {
        // Both events are static and would otherwise keep calling a destroyed screen.
        GameSettings.Changed -= FollowSettings;
        L10n.Changed -= ShowLanguage;
        // Either source may be missing, if the screen ends before BuildAudio, or already
        // destroyed.
        if (effects)
            effects.LeaveToEnd();
        if (music)
            music.LeaveToEnd(MusicLeavesFor);
        Theme = music;
    }

    void BuildFooter(SceneObject root)
    {
        LoginParts.FooterButton(root, "Credits", 200, 50, ShowCredits);
        LoginParts.FooterButton(root, "Quit", 200, 270, static () => App.Quit());
        // Here x is the centre, unlike that of the footer buttons: 590 with width 210 spans 485 to
        // 695, just right of Quit, which ends at 470.
        BuildLanguagePicker(root, 590);
        // Each hyphen in the version becomes a separator: 1.2-345 would read "v1.2  ·  build 345".
        var version = UiKit.Text(
            root,
            $"Saltgrave v{App.Version.Replace("-", "  ·  build ")}",
            LoginChrome.Body,
            19,
            new Colour(0.98f, 0.93f, 0.82f, 0.95f),
            new Vector2(700, 30),
            TextPlace.LowerRight
        );
        version.Rect.Tie(1, 0, new Vector2(-30, 22));
        version.Shadow = new DropShadow(Colour.Black.Faded(0.95f), new Vector2(1.5f, -1.5f));
        // Made without a sprite; ShowMute on the next line picks it from the stored setting.
        muteIcon = LoginParts.CornerSign(root, "Mute", null, -50, ToggleMute);
        ShowMute();
        LoginParts.Cog(root, -114);
    }

    void ToggleMute()
    {
        // IsMuted reads the stored value, so it has to be written before FollowMute and ShowMute
        // look at it again.
        SettingsStore.SetInt(MutedKey, IsMuted ? 0 : 1);
        SettingsStore.Save();
        FollowMute();
        ShowMute();
    }

    void ShowMute() => muteIcon.Sprite = LoginChrome.Sprite(IsMuted ? "T_IconMute" : "T_IconSound");

    void BuildLanguagePicker(SceneObject root, float x)
    {
        var picker = Image.Make("Language", root, null, Colour.Black.Faded(0.55f), new Vector2(210, 56));
        (picker.Rect.Anchor, picker.Rect.Position, picker.IsTarget) = (Vector2.Zero, new Vector2(x, 70), true);
        RoundedBar.Apply(picker, 14);
        (languageFlag, languageName) = LanguageRow(picker.Object, 40, GoldHi);
        picker.Object.Add<Button>().Clicked += () => languageMenu.Object.Active = !languageMenu.Object.Active;

        // Each language takes 54, a row of 50 and a gap of 4, with 16 more for the margins. Three
        // languages give 178, with rows starting 8, 62 and 116 below the top.
        var menu = Image.Make("LanguageMenu", root, null, Colour.Black.Faded(0.78f), new Vector2(250, 54 * L10n.Languages.Length + 16));
        // The pivot at the lower edge makes the menu grow upwards with the number of languages. It
        // starts at 104, just above the picker, whose top is at 98.
        languageMenu = menu.Rect;
        (languageMenu.Anchor, languageMenu.Pivot, languageMenu.Position) = (Vector2.Zero, new Vector2(0.5f, 0), new Vector2(x, 104));
        RoundedBar.Apply(menu, 16);
        for (var i = 0; i < L10n.Languages.Length; i++)
            BuildLanguage(menu.Object, L10n.Languages[i], -8 - 54 * i);
        menu.Object.Active = false;
        L10n.Changed += ShowLanguage;
        // Fills flag and name for the first time; later changes come through the event.
        ShowLanguage();
    }

    void BuildLanguage(SceneObject menu, L10n.Lang language, float top)
    {
        var row = Image.Make("Lang_" + language.Code, menu, null, new Colour(1, 0.85f, 0.45f, 0.22f), new Vector2(234, 50));
        row.Rect.Tie(0.5f, 1, new Vector2(0, top));
        row.IsTarget = true;
        RoundedBar.Apply(row, 12);
        var (flag, name) = LanguageRow(row.Object, 38, Foam);
        (flag.Sprite, name.Text) = (HudArt.Get(language.Flag), language.Native);
        var button = row.Object.Add<Button>();
        // Seen only under the pointer.
        button.Tints = Tints.Default with { Normal = Colour.Clear, Hovered = Colour.White, Pressed = Colour.White };
        // Closes the menu and sets the language only. The picker's own flag and name follow
        // through L10n.Changed.
        button.Clicked += () =>
        {
            languageMenu.Object.Active = false;
            L10n.Set(language.Code);
        };
    }

    static (Image Flag, Label Name) LanguageRow(SceneObject row, float size, Colour colour)
    {
        var flag = Image.Make("Flag", row, null, Colour.White, new Vector2(size));
        (flag.Rect.Anchor, flag.Rect.Position) = (new Vector2(0, 0.5f), new Vector2(30, 0));
        var name = Label.Make(row, "", LoginChrome.Heading, 19, colour, TextPlace.MiddleLeft, new Vector2(170, 40));
        name.Rect.Tie(0, 0.5f, new Vector2(58, 0));
        name.IsAsIs = true;
        return (flag, name);
    }

    void ShowLanguage() => (languageFlag.Sprite, languageName.Text) = (HudArt.Get(L10n.Current.Flag), L10n.Current.Native);

    void BuildCredits(SceneObject root)
    {
        var sheet = Rect.Make("Credits", root).Stretch();
        // The sheet covers the whole screen from the start, so it has to let the pointer through
        // while it is invisible, or the login below could not be clicked.
        credits = sheet.Object.Add<CanvasGroup>();
        (credits.Alpha, credits.CatchesPointer, credits.IsInteractive) = (0, false, false);
        var dim = LoginParts.Picture(sheet.Object, "Dim", null, new Colour(0.01f, 0.04f, 0.05f, 0.78f), default);
        dim.Rect.Stretch();
        // Fills the space around the plate and takes clicks there, which close the credits. The
        // plate is a target of its own, so that a click on the text does not reach this button.
        dim.IsTarget = true;
        var outside = dim.Object.Add<Button>();
        outside.Tints = Tints.None;
        outside.Clicked += HideCredits;

        var plate = Image.Make("Panel", sheet.Object, LoginChrome.Sprite("T_LoginPanel", 96), Colour.White, new Vector2(820, 640));
        (plate.Style, plate.BorderFactor, plate.IsTarget) = (ImageStyle.Sliced, 1.25f, true);
        Line(plate.Object, "Credits", LoginChrome.Heading, 44, GoldHi, new Vector2(700, 60), -70);
        LoginParts.Top(LoginParts.Picture(plate.Object, "Divider", "T_LoginDivider", Colour.White, new Vector2(600, 24)).Rect, -112);
        var body = UiKit.Note(plate.Object, CreditsText, LoginChrome.Body, 23, Foam, new Vector2(740, 380), TextPlace.UpperCentre);
        body.Rect.Tie(0.5f, 1, new Vector2(0, -140));
        body.LineSpacing = 0.92f;
        var back = LoginParts.Button(plate.Object, "Back to the helm", new Vector2(360, 64), default, HideCredits, isPrimary: true, out _);
        LoginParts.Bottom(back.Rect, 70);
    }

    void ShowCredits()
    {
        // Both fades run at the same time. HandleKeys takes the credits as open once their alpha
        // is above 0.5, and from then on Enter closes them and no longer submits the login.
        StartRoutine(Fade(credits, 1, 0.25f));
        StartRoutine(Fade(panelGroup, 0, 0.2f));
    }

    void HideCredits()
    {
        StartRoutine(Fade(credits, 0, 0.2f));
        StartRoutine(Fade(panelGroup, 1, 0.25f));
    }
}
