/*
 * Builds the download screen in code and keeps it current while workers fetch. OnStart calls Build
 * before the routines start, so the label, line and bar fields are set by the time RunSets or
 * RunSingle use them. Those two routines call a progress method once a frame, which reads the byte
 * counters shared with the workers and passes a share to Fill and a text to Line. Retry, the
 * mobile data question and the test screenshot are routines of their own, and the caller stands
 * still until they end.
 */
using Harrowdeep.UI;

namespace Harrowdeep.Updates;

/// What the player sees meanwhile.
public sealed partial class ContentDownloader
{
    /// <summary>
    /// Retry spells out the same five seconds in its text, so change both together.
    /// </summary>
    const double RetryAfter = 5,
        SecondsBetweenTexts = 0.2;
    const string StillAtAnchor = "The fleet is still at anchor";

    static readonly Colour gold = new(1, 0.86f, 0.5f),
        cream = new(1, 0.94f, 0.82f);

    SceneObject screen = null!;
    Label title = null!,
        line = null!;
    Image bar = null!;
    /// <summary>
    /// Unscaled time before which the numbers stay as they are; all progress methods share it.
    /// </summary>
    double textAt;

    string Title
    {
        set => title.Text = value;
    }
    string Line
    {
        set => line.Text = value;
    }

    void Build()
    {
        // The starter's camera went with its scene.
        if (!Camera.Main)
        {
            var camera = new SceneObject("ContentCamera", Object).Add<Camera>();
            (camera.Background, camera.BackgroundColour, camera.Layers) = (Background.Colour, Colour.Black, 0);
        }
        var canvas = Canvas.Make("ContentCanvas", UI.Layers.Content, Object);
        canvas.Reference = new Vector2(1600, 900);
        canvas.Object.Add<UiScaleExempt>();
        screen = canvas.Object;
        Image.Make("Bg", screen, null, new Colour(0.03f, 0.05f, 0.08f)).Rect.Stretch();
        if (HudArt.Load("Intro/T_Intro_04_horizon") is { } horizon)
        {
            var art = Image.Make("Art", screen, horizon, new Colour(0.42f, 0.42f, 0.46f));
            art.Rect.Stretch();
            art.Covers = true;
        }
        // The width follows the picture's proportions at a fixed height of 300: a picture of 600
        // by 200 is shown at 900 by 300.
        if (LoginChrome.Sprite("T_LoginLogo") is { } logo)
            Image.Make("Logo", screen, logo, Colour.White, new Vector2(300f * logo.Width / logo.Height, 300), new Vector2(0, 260));
        var glow = HudArt.Legacy("Login/T_LoginGlow");
        Image.Make("Band", screen, glow, new Colour(0, 0.02f, 0.04f, glow ? 0.85f : 0.55f), new Vector2(1000, 170), new Vector2(0, -60));
        title = Write("Checking the fleet", 44, gold, 40, 70);
        BuildBar();
        line = Write("", 26, cream, -68, 40);
        line.Outline = new Outline(Colour.Black.Faded(0.85f), 1.5f);
        Write("Ships, sails and colours are downloaded once and kept on this device.", 20, new Colour(0.78f, 0.78f, 0.76f), -110, 34);
    }

    void BuildBar()
    {
        // The frame is optional. At 740 by 34 it stands out 10 beyond the track at each side and 6
        // above and below.
        if (HudArt.Legacy("HudV2/T_HudBarFrame", 24) is { } frame)
        {
            var edge = Image.Make("Frame", screen, frame, Colour.White, new Vector2(740, 34), new Vector2(0, -20));
            HudArt.FitSliced(edge, 34);
        }
        var track = Image.Make("Track", screen, null, new Colour(0.12f, 0.09f, 0.06f), new Vector2(720, 22), new Vector2(0, -20));
        RoundedBar.Apply(track, RoundedBar.Pill);
        bar = Image.Make("Bar", track.Object, null, new Colour(0.95f, 0.75f, 0.32f), new Vector2(0, 14));
        // Tied to the track's left edge, 4 inside it, so a growing width extends the bar to the
        // right only.
        bar.Rect.Tie(0, 0.5f, new Vector2(4, 0));
        RoundedBar.Apply(bar, RoundedBar.Pill);
        Fill(0);
    }

    Label Write(string text, float size, Colour colour, float y, float height)
    {
        var label = LoginChrome.MakeText(screen, text, LoginChrome.Heading, size, colour, new Vector2(0, y));
        label.Rect.Size = new Vector2(1400, height);
        return label;
    }

    /// <summary>
    /// Takes a share from 0 to 1 and clamps what lies outside. A share of 0.25 gives a width of
    /// 178; at zero the bar is hidden.
    /// </summary>
    void Fill(float share)
    {
        // The track's 720 less a margin of 4 at both ends; it must follow if either changes.
        const float full = 712;
        bar.Rect.Size = new Vector2(full * Math.Clamp(share, 0, 1), 14);
        bar.Enabled = share > 0;
    }

    /// The numbers change a few times a second: more nobody can read.
    bool IsTextDue()
    {
        if (Clock.Unscaled < textAt)
            return false;
        // Asking uses up the turn, so call this only when the text is then written. The next turn
        // counts from now, so a long frame isn't followed by a burst of changes.
        textAt = Clock.Unscaled + SecondsBetweenTexts;
        return true;
    }

    void ShowProgress(double began, long kept)
    {
        // Workers change the count meanwhile, hence the interlocked read. The total is held at 0.1
        // MB or more, so the division below can't be by zero even when nothing is to be fetched.
        var (got, total) = (Interlocked.Read(ref cDone) / Megabyte, Math.Max(0.1f, cTotal / Megabyte));
        Fill(got / total);
        if (!IsTextDue())
            return;
        var text = $"{got:0.0} / {total:0.0} MB";
        if (kept > 0)
            text += $"  ·  {kept / Megabyte:0} MB kept";
        Line = text + Pace(began, got, total - got);
    }

    /// <summary>
    /// Kept bytes are named even when they are zero, and no remaining time is given, since Pace
    /// gets no third argument.
    /// </summary>
    void ShowChunkProgress(double began, long kept)
    {
        var (got, total) = (Interlocked.Read(ref cDone) / Megabyte, Math.Max(0.1f, cTotal / Megabyte));
        Fill(got / total);
        if (IsTextDue())
            Line = $"{got:0.0} / {total:0.0} MB changed  ·  {kept / Megabyte:0} MB kept" + Pace(began, got);
    }

    void ShowWholeProgress(double began)
    {
        var (got, total) = (Interlocked.Read(ref cDone) / Megabyte, cTotal / Megabyte);
        // An empty bundle gives a share of 0 instead of a division by zero. With 50 of 200 MB the
        // line shows 25 %.
        var share = Math.Clamp(got / Math.Max(total, 1e-6f), 0, 1);
        Fill(share);
        if (IsTextDue())
            Line = $"{got:0} / {total:0} MB  ·  {share * 100:0} %" + Pace(began, got, total - got);
    }

    /// How fast it comes, and how long it takes yet; nothing before that can be told.
    static string Pace(double began, float got, float? left = null)
    {
        var elapsed = (float)(Clock.Unscaled - began);
        // The average since the start, not the speed of the moment. 30 MB in 10 s make 3 MB/s, and
        // 90 MB left then take 30 s. In the first half second the rate counts as 0, and the check
        // below also keeps Eta from dividing by a tiny rate.
        var rate = elapsed > 0.5f ? got / elapsed : 0;
        if (rate <= 0.05f)
            return "";
        var text = $"  ·  {rate:0.0} MB/s";
        return left == null ? text : text + "  ·  " + Eta(left.Value / rate);
    }

    /// <summary>
    /// Minutes are rounded up, so 61 s reads as ~2 min; 5400 s reads as ~1.5 h.
    /// </summary>
    internal static string Eta(float seconds) =>
        seconds switch
        {
            < 60 => "under a minute",
            < 3600 => $"~{MathF.Ceiling(seconds / 60)} min",
            _ => $"~{seconds / 3600:0.0} h",
        };

    /// The player reads a few words, the log gets the cause.
    IEnumerator<Wait> Retry(string trouble, string cause)
    {
        Log.Warning($"Content: {trouble} ({cause}), trying again");
        Title = StillAtAnchor;
        Line = $"{trouble}  ·  retrying in 5 s";
        Fill(0);
        // Nothing is fetched from here. The callers leave the outcome at Again, so Play starts
        // over with the lists once this wait ends.
        yield return Wait.ForReal(RetryAfter);
    }

    /// <summary>
    /// A test run never counts as being on mobile data, so it isn't held up by the question.
    /// </summary>
    static bool IsOnCarrier => TestDir == null && Reach.Now == NetworkKind.Carrier;

    /// Goes on at once unless megabytes may cost money; then the player decides, and may wait for another network.
    IEnumerator<Wait> AskOnCarrier(long bytes)
    {
        if (!IsOnCarrier)
            yield break;
        // Lives only as long as this call: after a failed download the next attempt asks again.
        var mayFetch = false;
        yield return Wait.For(AskMobileData(bytes, answer => mayFetch = answer));
        if (mayFetch)
            yield break;
        Title = "Waiting for Wi-Fi";
        Line = "The download starts as soon as this device is on Wi-Fi.";
        // Having no network at all keeps it waiting too; only a local one ends the loop.
        while (Reach.Now != NetworkKind.Local)
            yield return Wait.ForReal(2);
        Title = "Fetching the fleet";
    }

    /// <summary>
    /// An iterator can't have out parameters, so the choice comes back through the callback. It has
    /// been called by the time this routine ends.
    /// </summary>
    IEnumerator<Wait> AskMobileData(long bytes, Action<bool> answer)
    {
        var isAnswered = false;
        var panel = Image.Make("MobileDataAsk", screen, null, Colour.White, new Vector2(760, 190), new Vector2(0, -210));
        UiStyle.Window(panel, 18);
        UiKit
            .Text(
                panel.Object,
                $"Download {bytes / Megabyte:0} MB over mobile data?",
                LoginChrome.Heading,
                26,
                new Colour(1, 0.9f, 0.7f),
                new Vector2(740, 40),
                TextPlace.Middle
            )
            .Rect.Position = new Vector2(0, 45);
        Offer("Download now", -165, true);
        Offer("Wait for Wi-Fi", 165, false);
        yield return Wait.Until(() => isAnswered);
        panel.Object.Destroy();

        void Offer(string caption, float x, bool means) =>
            UiKit
                .Button(
                    panel.Object,
                    caption,
                    caption,
                    UiStyle.Kind.Primary,
                    new Vector2(300, 64),
                    () =>
                    {
                        // The panel stays until the routine wakes, so a second press is possible;
                        // the first one stands.
                        if (isAnswered)
                            return;
                        isAnswered = true;
                        answer(means);
                    },
                    24
                )
                .Rect.Position = new Vector2(x, -40);
    }

    IEnumerator<Wait> Shot()
    {
        // Set before the wait, so that callers, which test it first, take one picture a run.
        // EndTest reports it as well.
        hasShot = true;
        yield return Wait.EndOfFrame;
        Screenshot.Take(Path.Combine(TestDir!, $"{Clock.Utc:yyyyMMdd_HHmmss}_content_download.png"));
    }
}
