/*
 * Sends event notices straight to EventHud and reads the resulting cards and banner off the
 * canvas. Hears builds the notice of an event, frames of the Sheet let the HUD catch up, and
 * Cards, Texts and Banner look up what is on show. Events, map catalogue, preview ship and
 * headless mode are static and outlive a test, so the constructor forgets old events and Dispose
 * resets them all.
 */
using Harrowdeep.Events;
using Harrowdeep.Net;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.UI;

/// What a captain sees of the sea's events.
[Collection("Engine")]
public sealed class EventHudTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;

    public EventHudTests()
    {
        App.Headless = true;
        TwoRegions.Open();
        sheet = new Sheet();
        EventHud.ForgetEvents();
        new SceneObject("EventHud").Add<EventHud>();
        sheet.Frame();
    }

    public void Dispose()
    {
        EventHud.ForgetEvents();
        MapRuntime.Preview = null;
        sheet.Dispose();
        player.Dispose();
        MapCatalog.Use(null);
        App.Headless = wasHeadless;
    }

    /// <summary>
    /// The run's name also makes up the event and instance ids, so a second call with the same run
    /// reports on the same event, as when "here" is completed. Progress 3 of 12 is what the cards
    /// show as sunk 3/12.
    /// </summary>
    static void Hears(string run, string zone = "1-1", string state = "Active", float left = 600, string text = "") =>
        EventHud.Hear(
            new()
            {
                kind = "announce",
                objective = "sink_all",
                eventId = run,
                instanceId = run + "-1",
                name = run,
                zone = zone,
                state = state,
                secondsLeft = left,
                total = 12,
                progress = 3,
                text = text,
            }
        );

    /// <summary>
    /// Gives the column 1.2 s to bring cards in or take them away before reading; a missing or
    /// inactive column counts as no cards.
    /// </summary>
    string[] Cards()
    {
        sheet.Frame(0.6);
        sheet.Frame(0.6);
        var column = Interface.Find("EventCanvas//EventTrackers");
        return column is { IsActive: true } ? [.. column.Children.Where(static card => card.Active).Select(static card => card.Name)] : [];
    }

    static string[] Texts(string run) =>
        [.. Interface.Find($"EventCanvas//Tracker_{run}")!.AllBelow<Label>().Select(static label => label.Text)];

    /// <summary>
    /// Under a minute the time is rounded up, 59.2 giving 60 s; from a minute on the fraction is
    /// dropped, 60.5 giving 1:00 and 3661.5 giving 1h 01m.
    /// </summary>
    [Theory]
    [InlineData(59.2f, "60 s left")]
    [InlineData(60.5f, "1:00 left")]
    [InlineData(3599.5f, "59:59 left")]
    [InlineData(3661.5f, "1h 01m left")]
    [InlineData(0, "0 s left")]
    public void A_card_tells_how_long_its_event_takes(float seconds, string expected)
    {
        Hears("swarm", left: seconds);
        sheet.Frame(0);
        // A mere millisecond, so that the time left stays practically what the notice said.
        sheet.Frame(0.001);
        Assert.Equal(["swarm", "1-1  ·  Home", "sunk 3/12", expected], Texts("swarm"));
    }

    [Fact]
    public void Where_room_is_short_the_captains_own_waters_keep_their_card()
    {
        MapRuntime.Preview = new SceneObject("Ship") { Position = new(1200, 0, 0) };
        // The chat claims 480 by 500 of the room for cards, so that the six can't all fit.
        HudRoom.Take(HudPart.Chat, Rect.Make("Chat", sheet.Root, new(480, 500)).Tie(0, 0, default));
        foreach (var run in (string[])["one", "two", "three", "four", "five"])
            Hears(run);
        Hears("here", zone: "1-1 + 1-2");
        var cards = Cards();
        // Six events run, so five cards at most means that at least one gave way; "here" was heard
        // last and has to be among those kept, at the end.
        Assert.InRange(cards.Length, 1, 5);
        Assert.Equal("Tracker_here", cards[^1]);
        Hears("here", state: "Completed");
        Assert.DoesNotContain("Tracker_here", Cards());
        EventHud.ForgetEvents();
        Assert.Empty(Cards());
    }

    [Fact]
    public void A_card_keeps_clear_of_a_chart_that_was_moved_there_and_keeps_presses_from_the_sea()
    {
        var chart = Rect.Make("Chart", sheet.Root, new(330, 370)).Tie(0, 1, new(100, -76));
        HudRoom.Take(HudPart.Chart, chart);
        Hears("swarm");
        // Called for its frames, which place the card; the names are not needed.
        Cards();
        var card = Interface.Find("EventCanvas//Tracker_swarm")!;
        Assert.True(HudRoom.BoxOf(card.Rect!).High.Y <= HudRoom.BoxOf(chart).Low.Y, "The chart lies on the card");
        Assert.Equal(card, Interface.At(card.Rect!.Middle));
    }

    [Fact]
    public void A_restart_is_counted_down_and_forgotten_with_the_connection_but_not_why()
    {
        // The notice carries no secondsLeft, so the 120 seconds have to be read from its words.
        EventHud.Hear(new() { kind = "announce", text = "The sea restarts for an update in 120 seconds." });
        sheet.Frame();
        sheet.Frame();
        Assert.Equal("Server update in 1:59  ·  progress saved, you rejoin automatically", Banner());
        Hears("swarm", text: "Nobody reads this any more.");
        EventHud.ForgetEvents();
        Assert.True(SeaReconnect.RestartAnnounced);
        sheet.Frame(1);
        // Holds for a banner that is gone as well as for one that is merely inactive.
        Assert.Null(Interface.Find("EventCanvas//EventBanner") is { Active: true } banner ? banner : null);
        sheet.Frame(301);
        Assert.False(SeaReconnect.RestartAnnounced);
    }

    static string Banner() => Interface.Find("EventCanvas//EventBanner")!.AllBelow<Label>().First().Text;

    [Fact]
    public void A_new_level_and_news_wait_for_each_other()
    {
        var ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
        Hears("swarm", text: "Sails on the horizon!");
        sheet.Frame();
        ledger.QueueLevelUp(true, 3);
        List<string> told = [];
        for (var i = 0; i < 60; i++)
        {
            sheet.Frame(0.25);
            if (i == 30)
                Hears("convoy", text: "Gold sails home!");
            // Both at once would read "level news" and fail the comparison; empty moments and
            // repeats are skipped, so told holds just the changes.
            var now = (Celebration.IsShown ? "level " : "") + (EventHud.TellsNews ? "news" : "");
            if (now.Length > 0 && now != told.LastOrDefault())
                told.Add(now);
        }
        Assert.Equal(["news", "level ", "news"], told);
        ledger.Object.Destroy();
    }

    [Fact]
    public void A_new_level_does_not_wait_for_a_restart()
    {
        var ledger = new SceneObject("CaptainsLedger").Add<CaptainsLedgerWindow>();
        EventHud.Hear(new() { kind = "restart", secondsLeft = 120 });
        sheet.Frame();
        ledger.QueueLevelUp(true, 3);
        var wasShown = false;
        // Five seconds, far less than the 120 s countdown, so the level must appear while that is
        // still running.
        for (var i = 0; i < 20; i++)
        {
            sheet.Frame(0.25);
            wasShown |= Celebration.IsShown;
        }
        Assert.True(wasShown);
        ledger.Object.Destroy();
    }

    [Fact]
    public void An_operators_tags_are_letters()
    {
        EventHud.Hear(
            new()
            {
                kind = "announce",
                name = EventManager.HarbourMaster,
                text = "<b>Fog</b> at <Cinder>",
            }
        );
        sheet.Frame();
        var text = Interface.Find("EventCanvas//EventBanner")!.AllBelow<Label>().First();
        Assert.Equal(("<b>Fog</b> at <Cinder>", false), (text.Text, text.IsRich));
    }

    [Fact]
    public void Three_cards_and_the_banner_make_no_garbage()
    {
        foreach (var run in (string[])["one", "two", "three"])
            Hears(run, text: "Sails on the horizon!");
        EventHud.Hear(new() { kind = "restart", secondsLeft = 500 });
        var hud = Live.All<EventHud>()[0];
        for (var i = 0; i < 100; i++)
            sheet.Frame();
        // The hundred frames before let one-time allocations happen. Only Refresh is measured, a
        // thousand times, so even an occasional allocation shows up.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1000; i++)
            hud.Refresh();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
