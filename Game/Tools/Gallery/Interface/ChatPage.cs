/*
 * Shows the resting chat over two kinds of water, then measures what a new line costs a frame.
 * Build sets up the region, a white patch and the chat, feeds it the talk and puts it to rest.
 * Gallery's Capture calls Measure after the pictures are taken, so the lines that flood the log
 * there appear in none of them. Measure reaches the chat through ChatHud.Instance and so needs
 * Build to have run.
 */
using System.Diagnostics;
using System.Globalization;
using Harrowdeep.Chat;
using Harrowdeep.UI.Chat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// The chat as it is read in passing: faded, over the whitest water and in a storm. Its figures tell what a new line costs.
sealed class ChatPage(string weather, string map, Vector3 at) : GalleryPage
{
    const int Frames = 200;

    static readonly (int Channel, string From, string To, string Text)[] talk =
    [
        (0, "Odalys", "", "cedar and canvas for sale, two holds full, come to the long pier before the tide turns"),
        (2, "", "", "Easy, captain: wait a moment before the next message."),
        (0, "Çağrı", "", "toplar hazır, kaptan! Rüzgâr bizden yana"),
        (3, "Αλκυόνη", "KEEL", "έρχομαι αμέσως, κράτα τον στον ύφαλο"),
        (0, "Brennan", "", "Drowned Bastion sits north of the lighthouse"),
        (4, "Black Beard", "Anna", "meet me at the reef, and tell nobody"),
        (2, "", "", "You are muted for 12 more minute(s)."),
        (0, "Ysolde", "", "Gold? Members? <b>No</b>: rum!"),
    ];

    public static IEnumerable<GalleryPage> All =>
        [new ChatPage("noon", "emerald", new(-110, 0, -330)), new ChatPage("storm", "stormcrest", new(0, 0, 60))];

    public override string Name => $"Chat at {weather}";

    public override void Build(Stage stage)
    {
        if (MapCatalog.Load()?.Get(map) is { } region)
            stage.Region(region);
        stage.Ship("frigate", at, 60);
        stage.Look(at, 0, 49, 115);
        // The foam of a broken wave, as white as water gets.
        var foam = Canvas.Make("Foam", 1, stage.Root);
        Image.Make("White", foam.Object, null, new(0.9f, 0.96f, 0.98f), new(300, 130)).Rect.Tie(0, 0, new(60, 60));
        var chat = ChatHud.Create()!;
        // Hung below the stage's root, so the chat goes when Gallery destroys that root to turn
        // the page.
        chat.Object.SetParent(stage.Root);
        foreach (var line in talk)
            chat.Take(Said(line.Channel, line.From, line.To, line.Text));
        chat.DebugRest();
    }

    static ChatService.Batch Said(int channel, string from, string to, string text) =>
        new()
        {
            lines =
            [
                new()
                {
                    ch = channel,
                    from = from,
                    to = to,
                    text = text,
                    t = ChatService.Now,
                },
            ],
        };

    public override IEnumerator<Wait> Measure(string folder)
    {
        (Costs.SkipsDevice, App.FrameCap) = (true, 0);
        // Fills the log first, so that both runs are measured with a full one and each busy frame
        // adds to it at its limit.
        for (var i = 0; i < ChatLog.MostLines; i++)
            ChatHud.Instance!.Take(Line(i));
        var (quiet, busy) = (new List<double>(), new List<double>());
        foreach (var times in (List<double>[])[quiet, busy])
            for (var frame = 0; frame < Frames; frame++)
            {
                var began = Stopwatch.GetTimestamp();
                // Compares the lists themselves and not their contents, so the quiet round takes
                // no line even while both are empty.
                if (times == busy)
                    ChatHud.Instance!.Take(Line(frame));
                // The time spans the yield, so it covers the whole frame that handles the line,
                // not just Take.
                yield return Wait.NextFrame;
                times.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
            }
        Costs.SkipsDevice = false;
        // Sorted for the median: index 100 of 200 is read, which a few slow frames hardly move.
        quiet.Sort();
        busy.Sort();
        Log.Info(
            string.Create(
                CultureInfo.InvariantCulture,
                $"A frame without news {quiet[Frames / 2]:0.000} ms, with a line in a full log {busy[Frames / 2]:0.000} ms"
            )
        );
    }

    /// <summary>
    /// The padded number makes each text different yet equally long, up to 9999.
    /// </summary>
    static ChatService.Batch Line(int i) => Said(0, "Anna Bonny", "", $"forty letters of what captains say, {i:0000}");
}
