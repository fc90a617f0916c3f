/*
 * Presses and types in a GuildWindow whose requests travel over a local port to a Harbour, so
 * answers arrive in real time while the sheet plays frames. Ask and its callers prepare guilds at
 * the office behind the window's back; Opens signs a captain in and waits for the first reply.
 * Until joins the two clocks by sleeping and drawing frames until a condition holds. Two tests put
 * a HoldingRelay between window and office to delay or lose one kind of answer.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;
using Harrowdeep.Tests.Game.Profiles;
using Harrowdeep.UI.Guilds;

namespace Harrowdeep.Tests.Game.UI;

/// The guild window under a captain's hands, with a real harbour office behind it.
[Collection("Engine")]
public sealed class GuildWindowTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Harbour harbour = new();
    readonly Player player = new();
    readonly Sheet sheet;
    readonly GuildWindow window;
    readonly ProfileResponse anne,
        bart;

    public GuildWindowTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        (anne, bart) = (harbour.Register("Anne"), harbour.Register("Bart"));
        window = new SceneObject("GuildWindow").Add<GuildWindow>();
        // Must come before the window is opened, as it tells the client which port the office
        // listens on.
        GoThrough(harbour.Office.Port);
    }

    [Fact]
    public void What_is_typed_stays_until_its_order_has_succeeded()
    {
        Opens(anne);
        Field("NewName").Text = "Two Gulls";
        Press("Btn_Open: anyone may join");
        Press("Btn_Found the guild");
        // The first attempt has no tag and is refused. The name isn't typed again afterwards, so
        // the guild can be called "Two Gulls" only if the field kept it.
        Until(() => window.StatusText.StartsWith("Tags: "), "Nobody minds that the tag is missing.");
        Field("NewTag").Text = "gull";
        Press("Btn_Found the guild");
        Until(() => window.InGuild, "There is no guild.");
        Assert.Equal(("Two Gulls", "GULL", false), (Own.name, Own.tag, Own.open));

        Press("Btn_Leave");
        Press("Btn_Leave");
        Until(() => !window.InGuild, "She can't leave.");
        Assert.Equal("", Field("NewName").Text);
    }

    [Fact]
    public void An_officer_gets_the_button_of_a_new_right_within_15_s_and_keeps_the_sum_he_typed()
    {
        FoundGuild();
        Opens(bart);
        window.DebugTab(4, 0);
        Field("GiveGold").Text = "250";
        Assert.Null(Interface.Find("GuildWindowCanvas//Btn_Pay out"));
        // Goes straight to the office, so Bart's window has to find out about the new right by
        // itself.
        Ask(anne, new() { op = "guild_rights", port = (int)GuildRight.Payout });
        // 140 frames of 0.1 s are 14 s of game time. The tiny frames after them give the answer
        // real time to arrive while the game clock hardly moves.
        for (var i = 0; i < 140; i++)
            sheet.Frame(0.1);
        Until(() => Interface.Find("GuildWindowCanvas//Btn_Pay out") != null, "He still can't pay anybody.", frame: 0.001);
        Assert.Equal("250", Field("GiveGold").Text);
    }

    [Fact]
    public void An_answer_that_a_change_has_overtaken_does_not_bring_the_old_guild_back()
    {
        FoundGuild();
        using var relay = new HoldingRelay(harbour.Office.Port, "guild_me");
        // The first reply comes directly from the office; only later calls go through the relay.
        Opens(anne);
        GoThrough(relay.Port);
        relay.Hold();
        window.Call("guild_me");
        Until(() => relay.Waiting == 1, "The office was not asked.");
        // Overtakes the held guild_me, whose answer then comes last although it was asked for
        // first.
        window.Call("guild_motd", static request => request.line = "All hands!");
        Until(() => Own.motd == "All hands!", "The message is not there.");
        relay.LetGo();
        // At least 200 ms of real time for the late answer to arrive and do its harm, if it can.
        for (var i = 0; i < 40; i++)
        {
            Thread.Sleep(5);
            sheet.Frame(0.001);
        }
        Assert.Equal("All hands!", Own.motd);
    }

    [Fact]
    public void Gold_that_is_paid_out_again_after_a_lost_answer_leaves_the_treasury_once()
    {
        FoundGuild(gold: 1000);
        using var relay = new HoldingRelay(harbour.Office.Port, "guild_payout");
        GoThrough(relay.Port);
        Opens(anne);
        window.DebugTab(4, 0);
        Field("PayGold").Text = "400";
        relay.Hold();
        Press("Btn_Pay out");
        Until(() => relay.Waiting == 1, "Nothing was paid.");
        // The office has had the order, but its answer is thrown away, so the window can't know
        // whether the gold was paid.
        relay.LetGo(isLost: true);
        Until(() => window.StatusText.Length > 0, "Nobody says that the answer is missing.");
        Assert.Equal("400", Field("PayGold").Text);
        Press("Btn_Pay out");
        Until(() => window.StatusText.StartsWith("Paid out to "), "It was not paid.");
        // 1000 less 400 is 600. Had the second press counted as a new order, 200 would be left.
        Assert.Equal((600, ""), (Own.gold, Field("PayGold").Text));

        // After a confirmed payout the same sum is a new order: 600 less 400 is 200.
        Field("PayGold").Text = "400";
        Press("Btn_Pay out");
        Until(() => Own.gold == 200, "The next payout is no new one.");
    }

    [Fact]
    public void A_right_that_the_window_does_not_show_outlives_the_saving_of_the_others()
    {
        FoundGuild();
        Opens(anne);
        window.DebugTab(2, 1);
        var before = Own.officerRights;
        Press("Right_Payout//Btn_—");
        Press("Btn_Save the rights");
        Until(() => Own.officerRights != before, "The rights are as they were.");
        Assert.Equal(before | (int)GuildRight.Payout, Own.officerRights);
        // Makes sure that a right from BuildTowers upwards is among those kept, without which the
        // comparison above would prove little.
        Assert.True(Own.officerRights >= (int)GuildRight.BuildTowers);
    }

    [Fact]
    public void Where_filters_leave_nothing_of_a_new_logbook_only_they_have_the_word()
    {
        const string Invites = "The next lines are yours to write.",
            Filtered = "Nothing in the logbook for these filters.";
        CreateGuild();
        Opens(anne);
        Assert.Equal([Invites], Said());
        Press("Btn_✓ Members");
        Assert.Equal([Filtered], Said());

        // Keeps just the two sentences in question, so that comparing with one of them also proves
        // the other absent.
        string[] Said() =>
            [.. Find("Logbook").AllBelow<Label>().Select(static label => label.Text).Where(static text => text is Invites or Filtered)];
    }

    public void Dispose()
    {
        // The window goes first, while the sheet and the office it uses are still there.
        window.Object.Destroy();
        ClientSession.Clear();
        sheet.Dispose();
        player.Dispose();
        harbour.Dispose();
        App.Headless = wasHeadless;
    }

    /// <summary>
    /// Throws while there is no reply or no guild, so the tests wait for one before they read it.
    /// </summary>
    Guild Own => window.Reply!.mine!;

    static void GoThrough(int port) => CommandLine.Replace(["--profile", $"127.0.0.1:{port}"]);

    /// <summary>
    /// Signs the request with the captain's token and fails with the office's own error, so that a
    /// broken preparation isn't taken for a fault of the window.
    /// </summary>
    ProfileResponse Ask(ProfileResponse captain, ProfileRequest request)
    {
        request.token = captain.token;
        var answer = harbour.Ask(request);
        Assert.True(answer.ok, answer.error);
        return answer;
    }

    Guild CreateGuild()
    {
        var request = new ProfileRequest
        {
            op = "guild_create",
            user = "Two Gulls",
            pass = "GULL",
            release = true,
        };
        return Json.Read<GuildReply>(Ask(anne, request).state)!.mine!;
    }

    /// Anne leads it, Bart is her officer.
    void FoundGuild(long gold = 0)
    {
        var founded = CreateGuild();
        // Bart has to be a member before he can be promoted.
        Ask(bart, new() { op = "guild_join", uid = founded.id });
        Ask(anne, new() { op = "guild_promote", uid = bart.uid });
        if (gold < 1)
            return;
        var deposit = new ProfileRequest
        {
            op = "guild_deposit",
            uid = anne.uid,
            port = (int)gold,
            order = Guid.NewGuid().ToString("N"),
        };
        // The order number is entered in Anne's stored profile first; the deposit the sea server
        // then reports carries the same number.
        harbour.Change(anne.uid, stored => stored.guildOrders.Add(new GuildOrder { order = deposit.order }));
        Assert.True(harbour.AskAsSeaServer(deposit).ok);
    }

    void Opens(ProfileResponse captain)
    {
        ClientSession.Set(captain);
        window.Open();
        // Waits for a first reply only; if the window already has one, this returns at once.
        Until(() => window.Reply != null, "The office does not answer.");
    }

    void Until(Func<bool> isTrue, string otherwise, double frame = 0.02)
    {
        // Up to 2000 rounds of 5 ms, so about ten seconds at least before it gives up. The sleep
        // lets the network work, the frame lets the window take in what came.
        for (var i = 0; i < 2000 && !isTrue(); i++)
        {
            Thread.Sleep(5);
            sheet.Frame(frame);
        }
        Assert.True(isTrue(), otherwise);
    }

    static SceneObject Find(string name) =>
        Interface.Find("GuildWindowCanvas//" + name) ?? throw new ArgumentException($"No {name} on show", nameof(name));

    static InputField Field(string name) => Find(name).Get<InputField>()!;

    static void Press(string name) => Assert.True(Interface.Press(Find(name)), $"{name} does not react");
}
