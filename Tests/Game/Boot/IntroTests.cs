/*
 * Plays IntroSequence with a temporary data folder and drives its frames through the Sheet. The
 * scene called Next is registered empty, and reaching it is the sign that the opening has ended.
 * Lines collects the captions on the way, Run only lets time pass, and Dispose gives back the
 * usual data folder.
 */
using System.Diagnostics;
using Harrowdeep.Boot;
using Harrowdeep.Tests.Engine;

namespace Harrowdeep.Tests.Game.Boot;

/// The opening, from its first frame to the scene after it.
[Collection("Engine")]
public sealed class IntroTests : IDisposable
{
    const string Next = "After the opening";

    static readonly string[] ownLines =
    [
        "Under a quiet moon, the Rozevur Araza waits...",
        "...for the free fleets to sail at dawn.",
        "Beyond the reef, raiders and sea beasts hunt.",
    ];

    /// <summary>
    /// Read by a field initializer, thus before the constructor replaces Folders.Data.
    /// </summary>
    readonly string usualData = Folders.Data,
        data = Directory.CreateTempSubdirectory("intro").FullName;
    readonly Player player = new();
    readonly Sheet sheet = new();

    public IntroTests()
    {
        Folders.Data = data;
        Scenes.Register(Next, static () => { });
    }

    [Fact]
    public void It_tells_its_story_and_hands_over_by_itself()
    {
        IntroSequence.Play(Next);
        // 25 seconds are only the upper limit, as Lines stops once the next scene is there.
        Assert.Equal([.. ownLines], Lines(until: 25));
        Assert.Equal(Next, Scenes.Current);
        Assert.Null(Scenes.Find("IntroSequence"));
    }

    [Fact]
    public void A_press_skips_it_but_not_the_press_that_started_the_game()
    {
        // The press after 0.2 seconds must have no effect, even two seconds later. The same key
        // pressed then ends the opening within about a second.
        IntroSequence.Play(Next);
        Run(0.2);
        sheet.Press(Key.Space);
        Run(2);
        Assert.NotEqual(Next, Scenes.Current);
        sheet.Press(Key.Space);
        Lines(until: 0.7);
        Assert.Equal(Next, Scenes.Current);
    }

    /// <summary>
    /// Only the first film names nothing but pictures that exist and can be read. A missing
    /// picture, a broken one or cut off JSON brings back all the built-in lines, even if another
    /// shot was fine.
    /// </summary>
    [Theory]
    [InlineData("""{ "shots": [{ "file": "one.png", "line": "Our own sea." }] }""", true)]
    [InlineData("""{ "shots": [{ "file": "one.png", "line": "Our own sea." }, { "file": "lost.png" }] }""", false)]
    [InlineData("""{ "shots": [{ "file": "broken.png" }] }""", false)]
    [InlineData("""{ "shots": [""", false)]
    public void An_installation_may_bring_its_own_film_whole_or_not_at_all(string film, bool isShown)
    {
        var folder = Directory.CreateDirectory(Path.Combine(data, "Intro")).FullName;
        File.WriteAllText(Path.Combine(folder, "intro.json"), film);
        File.WriteAllBytes(
            Path.Combine(folder, "one.png"),
            Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==")
        );
        File.WriteAllBytes(Path.Combine(folder, "broken.png"), [1, 2, 3]);
        IntroSequence.Play(Next);
        // The file is read beside the frames, whose time the test drives.
        Run(1);
        // Stepped frames take hardly any real time, so the reading gets some here before the
        // captions are collected.
        Thread.Sleep(150);
        Assert.Equal(isShown ? ["Our own sea."] : [.. ownLines], Lines(until: 25));
    }

    public void Dispose()
    {
        Folders.Data = usualData;
        sheet.Dispose();
        player.Dispose();
        Directory.Delete(data, true);
    }

    /// The captions in the order in which they were seen.
    List<string> Lines(double until)
    {
        // Each text is kept once, at its first sight, so a caption that came twice would not show
        // in the result.
        var seen = new List<string>();
        var patience = Stopwatch.StartNew();
        // The pictures are unpacked in real time: the story's own begins with its first line.
        for (var t = 0.0; t < until && Scenes.Current != Next && patience.Elapsed.TotalSeconds < 20; t += seen.Count > 0 ? 0.05 : 0)
        {
            sheet.Frame(0.05);
            foreach (var label in Live.All<Label>())
                if (
                    label.Object.Parent is { Name: "IntroCanvas" }
                    && label.Alpha > 0.5f
                    && label.Text.Contains('.')
                    && !seen.Contains(label.Text)
                )
                    seen.Add(label.Text);
        }
        // Frames after the loop let a change of scene that is under way come to its end.
        Run(0.3);
        return seen;
    }

    void Run(double seconds)
    {
        for (var t = 0.0; t < seconds; t += 0.05)
            sheet.Frame(0.05);
    }
}
