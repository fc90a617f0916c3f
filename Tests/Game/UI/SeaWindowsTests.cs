/*
 * Drives the sea chart, logbook, command bar and captain's ledger by key presses, clicks and pages
 * handed in directly. The constructor sets the headless flag and the map regions first, and only
 * then makes the sheet and the windows. Tests act through `sheet` or the `Press` helper and then
 * check the static window states, the text on show or the `answers` list. Much of what they touch
 * is static, so `Dispose` has to put it back for the next test.
 */
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Chat;
using Harrowdeep.UI.Hud;
using Harrowdeep.UI.Ledger;
using Harrowdeep.UI.Logbook;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.UI;

/// Sea chart and logbook under a player's hands.
[Collection("Engine")]
public sealed class SeaWindowsTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor body, so this still holds the flag's earlier
    /// value when the constructor overwrites it.
    /// </summary>
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly LogbookWindow book;
    readonly List<int> answers = [];

    public SeaWindowsTests()
    {
        App.Headless = true;
        TwoRegions.Open();
        sheet = new Sheet();
        new SceneObject("OpenWindows").Add<OpenWindows>();
        new SceneObject("SettingsWindow").Add<SettingsWindow>();
        new SceneObject("SeaChart").Add<SeaChart>();
        book = new SceneObject("LogbookWindow").Add<LogbookWindow>();
    }

    [Fact]
    public void The_compass_is_answered_once_and_only_the_last_who_asked()
    {
        // A later request replaces this one, so its callback must not run, even when a cell is
        // chosen.
        SeaChart.PickDestination(static _ => Assert.Fail("nobody waits for this answer any more"));
        SeaChart.PickDestination(answers.Add);
        Press("SeaChartCanvas//Cell_1-2//Paper");
        Assert.False(SeaChart.IsOpen);
        SeaChart.PickDestination(answers.Add);
        // Closing the chart by its key also answers whoever asked, with -1, where the chosen cell
        // gave 1.
        sheet.Press(Key.M);
        Assert.Equal([1, -1], answers);

        sheet.Press(Key.M);
        // Calls `Interface.Press` itself, since the `Press` helper would demand a reaction, and
        // here a cell may well have none.
        Interface.Press(Interface.Find("SeaChartCanvas//Cell_1-2//Paper")!);
        Assert.True(SeaChart.IsOpen, "a cell closed the chart though nobody had asked for one");
    }

    [Fact]
    public void A_window_that_opens_is_seen_and_Escape_closes_one_after_the_other()
    {
        SettingsWindow.Open(1);
        // Opening the chart puts the settings away, whereas the logbook below opens beside the
        // chart and leaves it open.
        sheet.Press(Key.M);
        Assert.Equal((false, true), (SettingsWindow.IsOpen, SeaChart.IsOpen));
        sheet.Press(Key.L);
        Assert.Equal((true, true), (SeaChart.IsOpen, LogbookWindow.IsOpen));
        Press("LogbookWindowCanvas//Btn_Category");
        // After the press on `Btn_Category` the first Escape closes neither window. The second
        // takes the logbook, which was opened last, and the third the chart.
        foreach (var (isBookOpen, isChartOpen) in new[] { (true, true), (false, true), (false, false) })
        {
            sheet.Press(Key.Escape);
            Assert.Equal((isBookOpen, isChartOpen), (LogbookWindow.IsOpen, SeaChart.IsOpen));
        }
        sheet.Press(Key.M);
        sheet.Press(Key.L);
        // The chart is open but not on top, so its key doesn't close it: the logbook goes and the
        // chart stays.
        sheet.Press(Key.M);
        Assert.Equal((false, true), (LogbookWindow.IsOpen, SeaChart.IsOpen));
    }

    /// Menus of the command bar and the chat lie below: what is done there isn't seen.
    [Fact]
    public void Below_a_window_no_menu_opens_and_nothing_is_written()
    {
        var ship = MapRuntime.Preview = new SceneObject("Ship");
        ship.Add<ShipLoadout>();
        new SceneObject("ChatHud").Add<ChatHud>();
        ActionBarHud.Create(sheet.Root);
        // Logbook and settings block both the menu on 4 and the chat on Enter. The chart is the
        // exception and leaves both usable.
        foreach (var (opensWindow, isFree) in new[] { (Key.L, false), (Key.O, false), (Key.M, true) })
        {
            sheet.Press(opensWindow);
            sheet.Press(Key.Digit4);
            Assert.Equal(isFree, ActionBarHud.MenuOpen);
            sheet.Press(Key.Enter);
            Assert.Equal(isFree, KeyBindings.Typing);
            // Closes whatever the round has opened, so that the next key starts with no window on
            // show.
            while (OpenWindows.Any)
                sheet.Press(Key.Escape);
        }
    }

    [Fact]
    public void A_menu_that_closes_takes_back_what_is_dragged_out_of_it()
    {
        var ship = MapRuntime.Preview = new SceneObject("Ship");
        ship.Add<ShipLoadout>().Counts.Add(5);
        ActionBarHud.Create(sheet.Root);
        sheet.Frame();
        sheet.Press(Key.Digit4);
        var cell = sheet.Root.Tree().First(static part => part.Name.StartsWith("Cell_", StringComparison.Ordinal)).Rect!.Middle;
        // `Down` measures from the middle of a 1920 by 1080 canvas with y turned round: a cell at
        // (960, 540) is pressed at (0, 0).
        sheet.Down(cell.X - 960, 540 - cell.Y);
        sheet.Move(0, 0);
        sheet.Frame();
        var ghost = sheet.Root.FindBelow("DragGhost")!;
        // The menu closes while the button is still held. The release that follows must not leave
        // the ghost on the screen.
        sheet.Press(Key.Escape);
        sheet.Up(0, 0);
        sheet.Frame();
        Assert.False(ghost.IsActive);
    }

    [Fact]
    public void What_a_sinking_cost_is_told_when_she_is_back()
    {
        var ship = MapRuntime.Preview = new SceneObject("Ship");
        ship.Add<ShipLoadout>();
        var hull = ship.Add<ShipHullHealth>();
        hull.ConfigureMaxHp(100);
        var bar = ActionBarHud.Create(sheet.Root);
        sheet.Frame();
        bar.Toast("old news", true);
        sheet.Frame(1);
        // 1000 damage against 100 hit points sinks her. Messages from then on must outlast the
        // change of ship, while the older one has to be gone.
        hull.ApplyDamage(1000, 0);
        bar.Toast("4 sails torn away", false);
        sheet.Frame();
        bar.Toast("You stay at sea", true);
        MapRuntime.Preview = new SceneObject("Ship");
        sheet.Frame();
        // Labels come in tree order, not in the order of the calls: "You stay at sea" was sent
        // after the sails but stands first. The test never sends "Back at sea" itself; it comes
        // with the new ship.
        Assert.Equal(
            ["You stay at sea", "4 sails torn away", "Back at sea"],
            bar.Object.AllBelow<Label>()
                .Select(static text => text.Text)
                .Where(static text => text is "old news" or "4 sails torn away" or "You stay at sea" or "Back at sea")
        );
    }

    [Fact]
    public void The_chart_shows_the_ship_in_her_region_and_nowhere_while_she_is_in_an_arena()
    {
        var ship = MapRuntime.Preview = new SceneObject("Ship");
        sheet.Press(Key.M);
        var home = Token();
        ship.Position = new(1200, 0, 0);
        sheet.Frame();
        // Compares with the token's place at the start, so the test depends on the distance moved
        // and not on where the chart puts its origin.
        Assert.Equal(190, Token()!.Value.X - home!.Value.X);
        ship.Position = SeaWorld.Arenas[0].offset;
        sheet.Frame();
        Assert.Null(Token());
    }

    [Fact]
    public void The_captains_record_names_the_waters_that_she_sails()
    {
        MapRuntime.Preview = new SceneObject("Ship") { Position = new(1200, 0, 0) };
        var ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
        ledger.DebugShow(CaptainsLedgerWindow.Tab.Captain, StarterProfile.Create("QV-100001", "Anna"));
        sheet.Frame();
        Assert.Contains("Waters  East", Interface.TextOf(Interface.Find("LedgerCanvas//Content")!));
        ledger.Object.Destroy();
    }

    [Fact]
    public void The_logbook_shows_only_the_page_that_it_asked_for()
    {
        book.Open();
        book.Show("paid");
        // This page answers the request for all categories, which `Show` has overtaken, so it must
        // be dropped and `Last` stay null.
        book.OnPage(
            new()
            {
                cat = "",
                page = 1,
                pages = 9,
            }
        );
        Assert.Null(book.Last);
        book.OnPage(
            new()
            {
                cat = "paid",
                page = 1,
                pages = 2,
                total = 17,
                rows = [new() { c = "paid", text = "A grog" }],
            }
        );
        Press("LogbookWindowCanvas//Btn_»");
        // The button asked for page 2, so another page 1 of 2 is stale. Were it taken, the total
        // would fall from 17 to 0.
        book.OnPage(
            new()
            {
                cat = "paid",
                page = 1,
                pages = 2,
            }
        );
        Assert.Equal(17, book.Last!.total);
        // Page 1 is accepted now although page 2 was asked for, because `pages` says that 1 is the
        // last there is.
        book.OnPage(
            new()
            {
                cat = "paid",
                page = 1,
                pages = 1,
                total = 3,
            }
        ); // the second has gone meanwhile
        Assert.Equal(3, book.Last.total);
    }

    /// <summary>
    /// Null covers both a missing token and one that is there but inactive.
    /// </summary>
    static Vector2? Token() => Interface.Find("SeaChartCanvas//You") is { Active: true } token ? token.Rect!.Position : null;

    static void Press(string path) => Assert.True(Interface.Find(path) is { } found && Interface.Press(found), $"{path} does not react");

    /// <summary>
    /// Undoes the static state that the constructor and the tests have set. The headless flag comes
    /// back last, so the teardown runs under the same flag as the test.
    /// </summary>
    public void Dispose()
    {
        MapRuntime.Preview = null;
        SettingsWindow.Instance!.Object.Destroy();
        sheet.Dispose();
        MapCatalog.Use(null);
        player.Dispose();
        App.Headless = wasHeadless;
    }
}
