/*
 * Checks when the poster window opens for event notices that wait in a queue. Arrives hands the
 * window a notice, PutsToSea gives the captain a ship, and Shown lets time pass and names the open
 * poster. Posters wait until there is a ship and a while without damage, attackers or an active
 * text field, so the tests compare a span in which nothing may open with one in which it must.
 */
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.Events;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.UI;

/// When posters come up, and which don't.
[Collection("Engine")]
public sealed class EventPosterTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly EventPosterWindow window;

    public EventPosterTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        new SceneObject("OpenWindows").Add<OpenWindows>();
        window = new SceneObject("EventPosterWindow").Add<EventPosterWindow>();
        sheet.Frame(20); // the last card of a region has gone
    }

    public void Dispose()
    {
        window.Object.Destroy();
        MapRuntime.Preview = null;
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }

    /// <summary>
    /// Zero seconds sets no end: a#1 is still shown later, while over#1 with its 3 s runs out in
    /// the queue.
    /// </summary>
    void Arrives(string id, float seconds = 0) =>
        window.Take(
            new EventNotice
            {
                instanceId = id,
                name = id,
                secondsLeft = seconds,
            }
        );

    static void PutsToSea()
    {
        var ship = new SceneObject("Ship");
        ship.Add<ShipHullHealth>();
        MapRuntime.Preview = ship;
    }

    /// <summary>
    /// An empty string means no poster is open; LastShown is asked only while the window is open.
    /// </summary>
    string Shown(double after)
    {
        for (var time = 0.0; time < after; time += 0.1)
            sheet.Frame(0.1);
        return EventPosterWindow.IsOpen ? EventPosterWindow.LastShown!.instanceId : "";
    }

    [Fact]
    public void Posters_come_one_after_the_other_in_a_quiet_moment_at_sea()
    {
        Arrives("a#1");
        Arrives("over#1", seconds: 3);
        Arrives("b#1");
        Arrives("a#1"); // again, behind the others
        Assert.Equal("", Shown(after: 5));
        PutsToSea();
        // Two seconds at sea are too few and one more is enough, so the quiet is counted from
        // putting to sea, not from the notices' arrival.
        Assert.Equal("", Shown(after: 2));
        Assert.Equal("b#1", Shown(after: 1));
        sheet.Press(Key.Escape);
        Assert.Equal("a#1", Shown(after: 1));
        sheet.Press(Key.Escape);
        // An instance already shown isn't shown again; a#2 is new, but the damage keeps it back
        // for the 4 s.
        Arrives("a#1");
        Assert.Equal("", Shown(after: 4));
        Arrives("a#2");
        MapRuntime.Preview!.Get<ShipHullHealth>()!.ApplyDamage(1, 0);
        Assert.Equal("", Shown(after: 4));
    }

    /// The server doesn't tell a client that he is in combat.
    [Fact]
    public void None_comes_up_while_somebody_fires_at_the_captain()
    {
        PutsToSea();
        var pirate = new SceneObject("Pirate").Add<ShipHullHealth>();
        // The captain's own hull takes no damage here; the fresh entry alone has to keep the
        // poster back.
        TargetPlates.Attackers[pirate] = Clock.Time;
        Arrives("a#1");
        Assert.Equal("", Shown(after: 5));
        TargetPlates.Attackers.Clear();
        Assert.Equal("a#1", Shown(after: 4));
    }

    [Fact]
    public void None_covers_what_the_captain_is_typing()
    {
        PutsToSea();
        var field = sheet.Surface("Chat", 0, 0).Object.Add<InputField>();
        field.Activate();
        Arrives("a#1");
        Assert.Equal("", Shown(after: 5));
        field.Deactivate();
        Assert.Equal("a#1", Shown(after: 4));
    }

    [Fact]
    public void One_that_is_ticked_away_stays_away_for_the_day()
    {
        PutsToSea();
        Arrives("a#1");
        Assert.Equal("a#1", Shown(after: 4));
        EventPosterWindow.SetHideToday(true);
        EventPosterWindow.Close();
        Assert.NotEqual("", Preferences.GetString("poster_hidden_a#1"));
        // A note from an earlier day no longer hides anything, so b#1 must come up.
        Preferences.Set("poster_hidden_b#1", "2001-01-01");
        Arrives("b#1");
        Assert.Equal("b#1", Shown(after: 4));
    }
}
