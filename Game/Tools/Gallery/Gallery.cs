using System.Globalization;
using System.Reflection;

namespace Harrowdeep.Tools;

/// Pages that show what the engine and the art can do, for the team: `--gallery` opens them (left and right turn the
/// pages), `--gallery-capture FOLDER` photographs each in three sizes, or in that of `--gallery-size 2560x1080`, and quits;
/// `--gallery-page Crew,Rank` takes only those with such names;
/// `--gallery-endurance FRAMES` turns them all the time and tells what memory does. A page is a class of its own in this folder.
public sealed class Gallery : Component
{
    static readonly (int Width, int Height)[] sizes = [(1280, 720), (1920, 1080), (1024, 768)];

    /// Frames before a picture, so that maps and moving things have settled.
    const int Settle = 4;

    Stage? stage;
    GalleryPage[] pages = [];
    int shown;
    bool isOpen;

    public static bool IsWanted => CommandLine.Has("--gallery") || CommandLine.Has("--gallery-endurance") || Folder != null;
    static string? Folder => CommandLine.Get("--gallery-capture");

    static (int, int)[]? WantedSize =>
        CommandLine.Get("--gallery-size")?.Split('x') is [var width, var height] ? [(int.Parse(width), int.Parse(height))] : null;

    public static void Open()
    {
        var gallery = new SceneObject("Gallery").Add<Gallery>();
        var only = CommandLine.Get("--gallery-page")?.Split(',');
        gallery.pages =
        [
            .. typeof(Gallery)
                .Assembly.GetTypes()
                .Where(static t => t.IsSubclassOf(typeof(GalleryPage)) && !t.IsAbstract)
                .OrderBy(static t => t.GetCustomAttribute<OrderAttribute>()?.Number ?? 0)
                .ThenBy(static t => t.Name)
                .Where(static t => t.GetConstructor([]) != null)
                .Select(static t => (GalleryPage)Activator.CreateInstance(t)!)
                .Concat(FleetPage.All)
                .Concat(RegionPage.All)
                .Concat(LeeShore.All)
                .Concat(ChatPage.All)
                .Where(p => only == null || only.Any(name => p.Name.Contains(name, StringComparison.OrdinalIgnoreCase))),
        ];
        if (Folder is { } folder)
            gallery.StartRoutine(gallery.Capture(folder));
        else if (CommandLine.Get("--gallery-endurance") is { } frames)
            gallery.StartRoutine(gallery.Endure(int.Parse(frames, CultureInfo.InvariantCulture)));
        else
        {
            gallery.isOpen = true;
            gallery.Show(0);
        }
    }

    /// Turns to a page by its number, round and round.
    public void Show(int number)
    {
        stage?.Root.Destroy();
        shown = (number + pages.Length) % pages.Length;
        stage = new Stage();
        Clock.Scale = pages[shown].Pace;
        pages[shown].Build(stage);
        Log.Info($"Gallery: {pages[shown].Name}");
    }

    public void Turn(int by) => Show(shown + by);

    protected override void OnUpdate()
    {
        if (isOpen && Input.WasPressed(Key.LeftArrow))
            Turn(-1);
        if (isOpen && Input.WasPressed(Key.RightArrow))
            Turn(1);
    }

    /// Turns the pages for so many frames in a tiny window: whatever grows from round to round is never given back.
    IEnumerator<Wait> Endure(int frames)
    {
        const int framesPerPage = 25;
        Screen.Fix(320, 180);
        for (var done = 0; done < frames; done += pages.Length * framesPerPage)
        {
            for (var page = 0; page < pages.Length; page++)
            {
                Show(page);
                for (var frame = 0; frame < framesPerPage; frame++)
                    yield return Wait.NextFrame;
            }
            GC.Collect();
            GC.WaitForPendingFinalizers();
            for (var frame = 0; frame < framesPerPage; frame++)
                yield return Wait.NextFrame;
            Log.Info(
                $"Gallery: {Clock.Frame} frames, {GC.GetTotalMemory(true) >> 20} MB of objects, {Environment.WorkingSet >> 20} MB in all, "
                    + $"{Costs.DeviceCopies} things on the device, {Scenes.Roots.Sum(static root => root.Tree(true).Count())} objects"
            );
        }
        App.Quit();
    }

    IEnumerator<Wait> Capture(string folder)
    {
        for (var i = 0; i < pages.Length; i++)
        {
            Show(i);
            yield return Wait.ForReal(stage!.ComesUpIn);
            foreach (var (width, height) in pages[i].IsMeasure || CommandLine.Has("--gallery-quick") ? sizes[..1] : WantedSize ?? sizes)
            {
                Screen.Fix(width, height);
                for (var frame = 0; frame < Settle; frame++)
                    yield return Wait.NextFrame;
                Screenshot.Take(Path.Combine(folder, $"{pages[i].Name} {width}x{height}.png"));
                foreach (var text in SmallPrint.Find())
                    Log.Info($"Can't be read: {pages[i].Name} {width}x{height}: {text}");
                yield return Wait.NextFrame;
            }
            if (pages[i].Measure(folder) is { } measuring)
                yield return Wait.For(measuring);
        }
        App.Quit();
    }
}
