/*
 * Feeds batches of lines to the chat window as the server would, then reads back its visible text
 * or plays keys and fingers on it. Most tests go through Comes to deliver lines and Shown to read
 * a tab as plain text. The window is a field that can be replaced, because one test destroys it
 * and builds another to play a reconnect. The input tests need frames to pass on the sheet between
 * events, as the outcome depends on how long a finger rests.
 */
using System.Text.RegularExpressions;
using Harrowdeep.Chat;
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;
using Harrowdeep.UI.Chat;
using static Harrowdeep.Chat.ChatService;

namespace Harrowdeep.Tests.Game.UI;

/// What a captain reads in the chat, and what his fingers do with it.
[Collection("Engine")]
public sealed class ChatHudTests : IDisposable
{
    readonly bool wasHeadless = App.Headless;
    readonly Player player = new();
    readonly Sheet sheet;
    ChatHud chat;

    public ChatHudTests()
    {
        App.Headless = true;
        sheet = new Sheet();
        ChatLog.Of("nobody");
        chat = new SceneObject("ChatHud").Add<ChatHud>();
        sheet.Frame();
    }

    public void Dispose()
    {
        sheet.Dispose();
        player.Dispose();
        App.Headless = wasHeadless;
    }

    static ChatService.Line Said(string text, Ch channel = Ch.General, string from = "Bert", long at = 100) =>
        new()
        {
            ch = (int)channel,
            from = from,
            text = text,
            t = at,
        };

    void Comes(params ChatService.Line[] lines) => chat.Take(new ChatService.Batch { lines = lines });

    /// <summary>
    /// Switches the tab, strips the markup and cuts each line after its first ": ", so "Bert: one"
    /// becomes "one". An empty view is answered apart, because splitting an empty string would give
    /// one empty line and not none.
    /// </summary>
    string[] Shown(int tab)
    {
        chat.DebugTab(tab);
        return chat.Visible.Length == 0
            ? []
            :
            [
                .. chat
                    .Visible.Split('\n')
                    .Select(static line => Regex.Replace(line, "<[^>]*>", ""))
                    .Select(static line => line[(line.IndexOf(": ", StringComparison.Ordinal) + 2)..]),
            ];
    }

    [Fact]
    public void Each_tab_shows_its_lines_and_whispers_come_where_one_reads()
    {
        // The open tab matters: "psst" arrives while this one is open and shows here and in tab 0,
        // whereas "hush" comes after the switch and must be missing here.
        chat.DebugTab((int)Ch.GuildSearch);
        Comes(Said("one"), Said("psst", Ch.Whisper), Said("recruiting", Ch.GuildSearch), Said("brothers", Ch.Guild));
        chat.DebugTab((int)Ch.System);
        Comes(Said("hush", Ch.Whisper));
        Assert.Equal(["one", "psst", "hush"], Shown(0));
        Assert.Equal(["psst", "recruiting"], Shown(1));
        Assert.Empty(Shown(2));
        Assert.Equal("brothers", Shown(3)[0]);
        // 70 lines on top of the three already in tab 0 pass the limit, so only the newest 60
        // remain.
        for (var i = 0; i < 70; i++)
            Comes(Said($"line {i}"));
        Assert.Equal((60, "line 69"), (Shown(0).Length, Shown(0)[^1]));
        Comes(Said("", Ch.Clear));
        Assert.Empty(Shown(0));
    }

    [Fact]
    public void No_word_of_a_player_changes_how_the_next_are_shown()
    {
        // The name and the text both carry markup, one tag of it never closed. Their angle
        // brackets must come out as ‹ and ›, while the window's own bold tag around the name still
        // works.
        Comes(Said("<b>bold</b> <size=90 \uE000", from: "<i>Bert"), Said("after"));
        Assert.DoesNotContain(AsIs.Begin, chat.Visible);
        Assert.Contains("‹b›bold‹/b› ‹size=90", chat.Visible);
        Assert.Contains("<b>‹i›Bert</b>", chat.Visible);
    }

    [Fact]
    public void A_reconnect_keeps_the_lines_and_adds_only_what_was_missed()
    {
        Comes(Said("one", at: 100), Said("two", at: 101), Said("secret", Ch.Whisper, at: 102));
        chat.Object.Destroy();
        sheet.Frame();
        chat = new SceneObject("ChatHud").Add<ChatHud>();
        sheet.Frame();
        Assert.Equal(["one", "two", "secret"], Shown(0));
        // The server repeats lines after a reconnect. "missed" bears the same time as the whisper
        // already held, so time alone can't tell what is new: "one" and "two" are dropped,
        // "missed" is kept.
        Comes(Said("one", at: 100), Said("two", at: 101), Said("missed", at: 102));
        Comes(Said("live", at: 102));
        Assert.Equal(["one", "two", "secret", "missed", "live"], Shown(0));
    }

    [Fact]
    public void Blanks_are_no_line_and_none_stay_in_the_field()
    {
        var input = Interface.Find("ChatCanvas/Chat/Input")!.Get<InputField>()!;
        sheet.Press(Key.Enter);
        sheet.Type("  ");
        sheet.Press(Key.Enter);
        Assert.Equal(("", 0), (input.Text, chat.Lines));
    }

    [Fact]
    public void A_finger_that_rests_lifts_the_panel_and_one_in_a_hurry_does_not()
    {
        var panel = Interface.Find("ChatCanvas/Chat")!.Rect!;
        var log = Interface.Find("ChatCanvas/Chat/Log")!;
        HoldToMove.Attach(log, "chat", panel);
        // Home is read before the first drag; the later checks measure the panel's movement from
        // it.
        var (home, at) = (panel.Position, log.Rect!.ToScreen(default));
        Drag(at, rests: 0.1);
        Assert.Equal(home, panel.Position);
        Drag(at, rests: 0.5);
        Assert.NotEqual(home, panel.Position);
        // The shift must also be stored, and after the release the panel is back at full size and
        // the log can scroll again.
        Assert.Equal(panel.Position - home, HudLayout.Offset("chat"));
        Assert.Equal(Vector2.One, panel.Scale);
        Assert.True(log.Get<ScrollView>()!.Enabled);
    }

    /// <summary>
    /// Presses, waits in frames counted as 0.02 s each, then moves in two steps and lifts. A rest
    /// of 0.5 thus lets about 25 frames pass before the first move, one of 0.1 about five.
    /// </summary>
    void Drag(Vector2 from, double rests)
    {
        void Do(InputKind kind, Vector2 at)
        {
            Input.Inject(new InputEvent(kind, Pointer: 1, Position: at));
            sheet.Frame();
        }
        Do(InputKind.PointerDown, from);
        for (var waited = 0.0; waited < rests; waited += 0.02)
            sheet.Frame();
        Do(InputKind.PointerMove, from + new Vector2(60, -20));
        Do(InputKind.PointerMove, from + new Vector2(120, -40));
        Do(InputKind.PointerUp, from + new Vector2(120, -40));
    }
}
