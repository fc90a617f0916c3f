/*
 * Feeds made-up island news to GuildIslands and reads the outcome from the scene: the label over
 * an island, the works offered in the guild window, and a scroll list held by a pointer. The
 * constructor installs a tower catalogue before it creates the islands, and Dispose clears it
 * again because it is shared static state. Told sends one island through Hear, runs a frame and
 * reads the label back through Status.
 */
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI.Guilds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.UI;

/// What captains see of the guild islands: the names over them, and their page in the guild window.
[Collection("Engine")]
public sealed class GuildIslandsTests : IDisposable
{
    const string Own = "sea wolves";

    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly GuildIslands islands;

    public GuildIslandsTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        GuildIslands.Use(new() { towerTypes = [new() { id = "defensive", levels = [new(), new()] }] });
        islands = GuildIslands.Create();
    }

    public void Dispose()
    {
        GuildIslands.Use(null);
        MapRuntime.Preview = null;
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }

    [Fact]
    public void The_name_over_an_island_tells_how_it_stands()
    {
        var labels = new SceneObject("Labels").Add<GuildIslandLabels>();
        // Without a MapRuntime.Preview no label text is found, and the same empty island reads
        // "Unclaimed" once there is one.
        Assert.Equal("", Told(new()));
        MapRuntime.Preview = new SceneObject("Ship");
        Assert.Equal("Unclaimed", Told(new()));
        Assert.Equal("[GOLD]", Told(new() { ownerTag = "GOLD" }));
        // The third tower has no hit points set, so two of the three count as standing.
        IsleTowerState[] towers = [Tower(1000), Tower(5), new()];
        Assert.Equal("Under siege  ·  2 towers standing", Told(new() { siege = true, towers = [.. towers] }));
        // With now = 1000 in Told, 1125 leaves 125 s, which reads 2:05; the two seconds of the
        // next frame bring it to 2:03.
        Assert.Equal("Protected 2:05", Told(new() { ownerTag = "GOLD", protectedUntil = 1125 }));
        sheet.Frame(2);
        Assert.Equal("Protected 2:03", Status());

        // One call before the measurement keeps first-time allocations out of the count.
        labels.Refresh();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1000; i++)
            labels.Refresh();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Overwrites id and name of the island it is given, since Status looks for the label by that
    /// id.
    /// </summary>
    string Told(IsleState island)
    {
        (island.id, island.name) = ("isle", "Lastlight");
        islands.Hear(new() { now = 1000, islands = [island] });
        sheet.Frame();
        return Status();
    }

    /// <summary>
    /// A missing label and a hidden one both give an empty text; otherwise the last label below it
    /// is the status line.
    /// </summary>
    static string Status() => Scenes.Find("IsleLabel_isle") is { IsActive: true } label ? label.AllBelow<Label>().Last().Text : "";

    /// <summary>
    /// Of 1000 hit points, 999.4 still gets a repair button and 999.6 doesn't, so less than half a
    /// point missing counts as whole.
    /// </summary>
    [Theory]
    [InlineData(Own, false, 999.4f, "Btn_Upgrade to 2", "Btn_Repair")]
    [InlineData(Own, false, 999.6f, "Btn_Upgrade to 2")]
    [InlineData(Own, true, 5)]
    [InlineData("others", false, 5)]
    public void Works_are_offered_to_who_holds_an_island_in_peace(string owner, bool siege, float hull, params string[] offers)
    {
        var island = new IsleState
        {
            id = "isle",
            ownerGuildId = owner,
            ownerTag = "TAG",
            siege = siege,
            towers = [Tower(hull)],
        };
        islands.Hear(new() { islands = [island] });
        var window = new SceneObject("GuildWindow").Add<GuildWindow>();
        window.DebugShow(new GuildReply { mine = new Guild { id = Own } }, []);
        window.DebugTab(3, 0);
        sheet.Frame();
        var stand = Interface.Find("GuildWindowCanvas//socket_01")!;
        // Both sides are sorted, so only which buttons stand there matters, and a row without
        // offers demands that there are none.
        Assert.Equal(offers.Order(), stand.Children.Select(static part => part.Name).Where(static name => name.StartsWith("Btn_")).Order());
    }

    [Fact]
    public void News_take_no_list_out_of_the_hand_that_scrolls_it()
    {
        // Twelve towers give the list something to scroll.
        void Hear() => islands.Hear(new() { islands = [new() { id = "isle", towers = [.. Enumerable.Repeat(Tower(5), 12)] }] });
        void Do(InputKind kind, Vector2 at)
        {
            Input.Inject(new InputEvent(kind, Button: InputEvent.LeftButton, Position: at));
            sheet.Frame();
        }
        Hear();
        var window = new SceneObject("GuildWindow").Add<GuildWindow>();
        window.DebugShow(new GuildReply { mine = new Guild { id = Own } }, []);
        window.DebugTab(3, 0);
        sheet.Frame();
        // Looked up anew at each use, so that a list rebuilt by the news would be the one
        // measured.
        ScrollView List() => Interface.Find("GuildWindowCanvas//Stands of isle")!.Get<ScrollView>()!;
        var at = List().View.Middle;
        Do(InputKind.PointerDown, at);
        Do(InputKind.PointerMove, at - new Vector2(0, 30));
        // News arrives while the button is held; the next move must still scroll the list.
        Hear();
        sheet.Frame();
        var before = List().Vertical;
        Do(InputKind.PointerMove, at - new Vector2(0, 330));
        var reached = List().Vertical;
        Assert.True(reached < before);
        sheet.Frame(1); // the hand rests
        Do(InputKind.PointerUp, at - new Vector2(0, 330));
        sheet.Frame();
        Assert.Equal(reached, List().Vertical, 0.001);
    }

    static IsleTowerState Tower(float hull) =>
        new()
        {
            slot = "socket_01",
            role = "defensive",
            hp = hull,
            maxHp = 1000,
        };
}
