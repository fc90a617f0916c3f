/*
 * Drives the admin panel as a user would and checks the order lines that reach the server. The
 * constructor starts a local host whose handler only records each requested line in a list, so
 * nothing is carried out. Tests change one shared snapshot and hand it to the panel again with
 * Take, which stands for news arriving while somebody is clicking. Buttons are looked up by name
 * under the panel's canvas, and orders are compared with what was pressed.
 */
using Harrowdeep.Operations;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.Admin;

namespace Harrowdeep.Tests.Game.UI;

/// The admins' window over a sea that never rests.
[Collection("Engine")]
public sealed class AdminPanelTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    readonly AdminPanel panel;
    readonly List<string> orders = [];
    /// <summary>
    /// Filled further by the tests themselves: ships go into its npcs and captains into its players
    /// before the panel is shown or refreshed.
    /// </summary>
    readonly OpsSnapshot sea = new()
    {
        utc = "now",
        maps = [new() { code = "1-1", name = "Home" }, new() { code = "1-2", name = "East" }],
        jolly = new()
        {
            mode = "calendar",
            serverTime = "2026-12-24 12:00",
            days =
            [
                new()
                {
                    key = "07-04",
                    occasion = "Sailing",
                    enabled = true,
                },
            ],
        },
    };

    public AdminPanelTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        Assert.True(NetSession.Current.StartHost(0, "127.0.0.1"));
        // The handler must be in place before a button is pressed, as the recorded lines are the
        // tests' only evidence of what was sent.
        NetSession.Current.Messages.HandleOnServer(AdminRequest.Channel, new MessageRule("admin", 1000, 1000, 4096), message =>
            orders.Add(Json.Read<AdminRequest>(message.Text)!.line)
        );
        panel = new SceneObject("AdminPanel").Add<AdminPanel>();
    }

    /// <summary>
    /// Takes things down in the reverse order of the constructor, and gives back the headless flag
    /// last because it is shared by the whole process.
    /// </summary>
    public void Dispose()
    {
        panel.Object.Destroy();
        NetSession.Current.Shutdown();
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }

    [Fact]
    public void Every_confirmed_press_removes_the_ship_it_was_meant_for_however_many_come_and_go()
    {
        // The fixed seed makes the same ships come and go in each run, so a failure can be
        // repeated.
        var luck = new Random(4);
        ulong next = 100;
        for (var i = 0; i < 12; i++)
            Comes(next++);
        panel.DebugShow(sea, "maps");
        for (var press = 0; press < 50; press++)
        {
            var meant = sea.npcs[luck.Next(sea.npcs.Count)].id;
            // Found by the ship's id and not by its place in the list, since the rows shift
            // between the presses.
            var button = On($"Npc_{meant}//Btn_Remove");
            Interface.Press(button);
            Assert.Equal("Sure?", Interface.TextOf(button));
            // Between the two presses the sea moves on.
            sea.npcs.RemoveAll(npc => npc.id != meant && luck.Next(4) == 0);
            // Fills the list up to 12 again with fresh ids, so an id that has left never returns
            // and a wrong target can't pass for the right one.
            while (sea.npcs.Count < 12)
                Comes(next++);
            panel.Take(sea);
            Interface.Press(button);
            Assert.Equal($"npc despawn {meant}", orders[^1]);
            // One order for each pair of presses: the first press, which only asks, must send
            // nothing.
            Assert.Equal(press + 1, orders.Count);
        }

        // Inserts at a random place, the end included, so that rows above the meant ship move it
        // up and down the list.
        void Comes(ulong id) =>
            sea.npcs.Insert(
                luck.Next(sea.npcs.Count + 1),
                new()
                {
                    id = id,
                    type = "raider",
                    kind = "roster",
                    name = $"Raider {luck.Next(1000)}",
                    map = "1-1",
                }
            );
    }

    [Fact]
    public void An_unanswered_question_is_forgotten_after_three_seconds_and_with_the_page()
    {
        panel.DebugShow(sea, "events");
        var restart = On("Restart//Btn_Restart");
        Interface.Press(restart);
        // 40 frames of 0.1 s make 4 seconds, enough to pass the limit of three.
        for (var i = 0; i < 40; i++)
            sheet.Frame(0.1);
        Assert.Equal("Restart", Interface.TextOf(restart));
        Interface.Press(restart);
        panel.Turn("maps");
        panel.Turn("events");
        // Turning the page dropped the question asked before, so this press only asks again and
        // the next one sends the order.
        Interface.Press(restart);
        Assert.Empty(orders);
        Interface.Press(restart);
        Assert.Equal(["restart 60 quit"], orders);
    }

    [Fact]
    public void What_is_typed_outlives_new_pictures_of_the_sea_and_goes_out_only_when_it_is_whole()
    {
        panel.DebugShow(sea, "calendar");
        // The blanks around the date are there on purpose: the order expected at the end holds it
        // without them.
        On("Date").Get<InputField>()!.Text = " 12-06 ";
        panel.Take(sea);
        // The occasion is still empty here, so the press must send nothing, and the date must
        // survive for the second try.
        Interface.Press(On("Btn_Add date"));
        Assert.Empty(orders);
        On("Occasion").Get<InputField>()!.Text = "Saint Nicholas";
        Interface.Press(On("Btn_Add date"));
        Assert.Equal(["jolly add 12-06 Saint Nicholas"], orders);
    }

    [Fact]
    public void Names_stay_as_they_are_in_every_language()
    {
        CommandLine.Replace(["--lang", "el"]);
        L10n.Forget();
        // "Sailing" is a key of its own here, so a captain or a holiday of that name would come
        // out in Greek if names were looked up like the panel's own words.
        L10n.Use(
            new()
            {
                ["{0}  ·  {1}  ·  lv {2}  ·  {3}  ·  hull {4:0} %  ·  {5}  ·  {6}"] =
                    "{0}  ·  {1}  ·  επ {2}  ·  {3}  ·  σκαρί {4:0} %  ·  {5}  ·  {6}",
                ["sailing"] = "εν πλω",
                ["Sailing"] = "Εν πλω",
            }
        );
        sea.players.Add(
            new()
            {
                name = "Sailing",
                uid = "QV-1",
                map = "1-1",
                status = "sailing",
                hp = 5,
            }
        );
        panel.DebugShow(sea, "overview");
        Assert.Equal("Sailing  ·  QV-1  ·  επ 0  ·  1-1  ·  σκαρί 0 %  ·  –  ·  εν πλω", Interface.TextOf(On("Captain_QV-1")));
        panel.Turn("calendar");
        Assert.StartsWith("07-04   Sailing  ·  ", Interface.TextOf(On("Day_07-04")));
    }

    /// <summary>
    /// Throws when nothing is found, so a missing button fails with its name instead of a null
    /// further on.
    /// </summary>
    static SceneObject On(string name) =>
        Interface.Find("AdminPanelCanvas//" + name) ?? throw new ArgumentException($"No {name} on show", nameof(name));
}
