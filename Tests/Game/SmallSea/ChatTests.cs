/*
 * Checks chat from end to end on a small sea: captains send JSON requests through CaptainAtSea,
 * the server handles them during the frames that follow, and the tests read what each client
 * received. Says and Heard translate between test and wire, and Last gives the newest line in
 * plain form. Messages pile up from a captain's first connection, so counts include earlier lines,
 * and many steps need game time between them because the chat limits how fast one captain speaks.
 * The list of admins is static and outlives a test, which is why Dispose cleans it.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Chat;
using Harrowdeep.Events;
using static Harrowdeep.Chat.ChatService;

namespace Harrowdeep.Tests.Game;

/// What captains say, who hears it, and who may not speak.
[Collection("Engine")]
public sealed class ChatTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance for each test, so no test shares its sea with another.
    /// </summary>
    readonly SmallSea sea = new();

    public void Dispose()
    {
        AdminCatalog.Names.Remove("anna");
        sea.Dispose();
    }

    /// <summary>
    /// The name goes on the list before the ship sails, so Anna has her rights from her first
    /// message.
    /// </summary>
    CaptainAtSea Admin()
    {
        AdminCatalog.Names.Add("anna");
        return sea.Ship("Anna");
    }

    /// <summary>
    /// The channel travels as a plain number, so a test can also send one that the enum does not
    /// define.
    /// </summary>
    static void Says(CaptainAtSea captain, string text, Ch channel = Ch.General) =>
        captain.Says(Channel, Json.Write(new Send { ch = (int)channel, text = text }));

    /// <summary>
    /// One message carries a batch of lines, so they are flattened in order of arrival; counting
    /// messages and counting lines are different things.
    /// </summary>
    static List<Line> Heard(CaptainAtSea captain) =>
        [.. captain.Messages.Where(static m => m.Name == Channel).SelectMany(static m => Json.Read<ChatService.Batch>(m.Text)!.lines)];

    /// <summary>
    /// Takes out the marks that surround names, so that expected texts can be plain. Gives an empty
    /// text when nothing was heard, which makes the comparison fail instead of throwing.
    /// </summary>
    static string Last(CaptainAtSea captain) =>
        Heard(captain) is { Count: > 0 } lines ? lines[^1].text.Replace("\uE000", "").Replace("\uE001", "") : "";

    [Fact]
    public void A_line_reaches_everybody_on_one_line_and_whoever_comes_later_reads_it_too()
    {
        var (anna, bert) = (sea.Ship("Anna"), sea.Ship("Bert"));
        // Closed tags and the stray mark go, runs of blanks become one space, and the six letters
        // of SH1Tty become six stars. The unclosed <size=90 has no end to match, so it stays as
        // text, and the x's push the line over the limit.
        Says(anna, "  <b>Ahoy</b>,\n\t all \uE000of   you! This is SH1Tty weather <size=90" + new string('x', 200));
        var line = Assert.Single(Heard(bert));
        Assert.StartsWith("Ahoy, all of you! This is ****** weather <size=90xx", line.text);
        Assert.Equal((MaxLen, "Anna", (int)Ch.General, false), (line.text.Length, line.from, line.ch, line.admin));
        Says(anna, "<i></i>");
        Says(anna, "Nobody hears this", (Ch)(-1));
        Says(anna, "Nor this", Ch.System);
        ServerSystem("A storm is coming.");
        ServerSystem("It is here."); // a moment later, so it goes out with whatever follows
        // Two lines are Anna's first and the first system line. The text that is empty without its
        // tags, the channel number -1 and the System channel add nothing, and the second system
        // line is still held back.
        Assert.Equal(2, Heard(bert).Count);

        var cleo = sea.Ship("Cleo");
        Assert.Equal(3, Heard(bert).Count);
        // Cleo gets the same three lines with the same times, packed into a single message rather
        // than one for each line.
        Assert.Equal(Heard(bert).Select(static l => (l.text, l.t)), Heard(cleo).Select(static l => (l.text, l.t)));
        Assert.Single(cleo.Messages, static m => m.Name == Channel);
    }

    [Fact]
    public void An_operators_whole_text_fits_behind_his_name_and_no_cut_leaves_a_name_open()
    {
        var anna = sea.Ship("Anna");
        // The text is exactly MaxLen characters long, so the 16 characters of "Harbour master: "
        // take the line past that limit. It must still arrive whole, with its tag, unlike a
        // captain's line.
        var (text, name) = (new string('x', MaxLen - 3) + "<b>", new string('y', 300));
        ServerSystem($"Harbour master: {text}");
        sea.Seconds(1);
        Assert.Equal($"Harbour master: {text}", Last(anna));
        ServerSystem($"Sunk: {AsIs.Wrap(name)}");
        sea.Seconds(1);
        // Reads Heard, because Last would strip the very mark that is checked. Wherever a name of
        // 300 letters is cut, its closing mark must remain at the end.
        Assert.EndsWith($"y{AsIs.End}", Heard(anna)[^1].text);
    }

    [Fact]
    public void Nobody_says_more_than_six_lines_in_twenty_seconds_nor_two_at_once()
    {
        var (anna, bert) = (sea.Ship("Anna"), sea.Ship("Bert"));
        for (var i = 1; i <= 7; i++)
        {
            // The lines go out about two seconds apart, so the seventh comes some 12 seconds after
            // the first, inside the window of 20, and only its sender learns of the refusal.
            Says(anna, $"line {i}");
            sea.Seconds(2);
        }
        Assert.Equal("line 6", Last(bert));
        Assert.Equal("Easy, captain: wait a moment before the next message.", Last(anna));
        // After this all six lines have left the window, so what follows tests only the pause
        // between two messages.
        sea.Seconds(20);
        Says(anna, "again");
        sea.Seconds(1);
        Says(anna, "too soon");
        Assert.Equal("again", Last(bert));
        // One second was too short and about one and a half is enough. The refused attempt does
        // not start the pause anew, or this line would fail too.
        sea.Seconds(0.5);
        Says(anna, "in time");
        Assert.Equal("in time", Last(bert));
    }

    [Fact]
    public void Guild_lines_reach_its_members_and_whispers_one_captain()
    {
        var (anna, bert, cleo) = (sea.Ship("Anna"), sea.Ship("Bert", static stored => stored.name = "Black Beard"), sea.Ship("Cleo"));
        Says(anna, "Anyone?", Ch.Guild);
        Assert.Equal("Join a guild to use the guild chat.", Last(anna));
        foreach (var member in (CaptainAtSea[])[anna, bert])
            member.Get<CaptainProfile>().ServerSetGuild("g1", "KEEL");
        Says(anna, "Brothers!", Ch.Guild);
        Assert.Equal(("Brothers!", "KEEL"), (Last(bert), Heard(bert)[^1].to));

        sea.Seconds(2);
        // The command and the name are matched whatever their case, and the name may hold a space:
        // "black beard" is taken as the recipient and only the rest as the text.
        Says(anna, "/MSG black beard meet me at the reef");
        Assert.Equal(("meet me at the reef", "Black Beard", (int)Ch.Whisper), (Last(bert), Heard(bert)[^1].to, Heard(bert)[^1].ch));
        Assert.Equal("meet me at the reef", Last(anna));
        sea.Seconds(2);
        Says(anna, "/w anna shit, to myself");
        // A whisper to oneself must show once, not once as sender and again as recipient.
        Assert.Single(Heard(anna), static line => line.text == "****, to myself");
        Assert.Empty(Heard(cleo));

        sea.Seconds(2);
        Says(anna, "/w Nobody hello");
        Assert.Equal("No captain named Nobody is at sea.", Last(anna));
        Says(cleo, "/who");
        Assert.Equal("At sea: Anna, Black Beard, Cleo", Last(cleo));
        // Cleo is no admin, so the order is answered with the list of commands.
        Says(cleo, "/mute Anna");
        Assert.StartsWith("Commands: /w", Last(cleo));
    }

    [Fact]
    public void A_muted_captain_stays_muted_after_a_restart_of_the_sea()
    {
        var (anna, bert) = (Admin(), sea.Ship("Bert", static stored => stored.name = "Black Beard"));
        // The @ is ignored and 0 minutes are raised to 1; below, 99999 is lowered to 43200, which
        // is 30 days.
        Says(anna, "/mute @Black Beard 0");
        Assert.Equal("Black Beard is muted for 1 minute(s).", Last(anna));
        Assert.Equal("An admin muted you in chat for 1 minute(s).", Last(bert));
        Says(anna, "/mute black beard 99999");
        Says(bert, "May I?");
        Assert.Equal("You are muted for 43200 more minute(s).", Last(bert));
        Says(bert, "/w Anna may I?");
        Assert.Equal("You are muted for 43200 more minute(s).", Last(bert));
        // Without a guild the refusal could come from the missing membership instead of the mute.
        bert.Get<CaptainProfile>().ServerSetGuild("g1", "KEEL");
        Says(bert, "May I here?", Ch.Guild);
        Assert.Equal("You are muted for 43200 more minute(s).", Last(bert));

        // Restart keeps only what is on disk, so the mute must have been written first.
        sea.Until(StateFile.HaveAllBeenWritten, "Nobody wrote it down");
        Restart();
        Says(bert, "And now?");
        Assert.Equal("You are muted for 43200 more minute(s).", Last(bert));
        Says(anna, "/mods");
        Assert.Equal("Muted / banned: black beard mute (43200 min)", Last(anna));
        bert.Record.LoggedOut = true;
        bert.Drops();
        sea.Seconds(1);
        // Bert has logged out and dropped his connection, so the name alone must be enough to lift
        // the mute.
        Says(anna, "/unmute Black Beard");
        Says(anna, "/mods");
        Assert.Equal("Nobody is muted or banned.", Last(anna));
    }

    [Fact]
    public void A_ban_ends_by_itself_and_a_file_that_cannot_be_read_is_kept()
    {
        var file = EventManager.RealmFile("chat_mod");
        // The ban below makes the chat write its state, and the broken text must then be found in
        // another file of the same folder.
        File.WriteAllText(file, "{ \"entries\": [ oops");
        var (anna, bert) = (Admin(), sea.Ship("Bert"));
        Says(anna, "/ban Bert 1");
        Assert.Equal("An admin banned you from chat for 1 day(s).", Last(bert));
        sea.Until(StateFile.HaveAllBeenWritten, "Nobody wrote it down");
        Assert.Contains(Directory.GetFiles(Path.GetDirectoryName(file)!), at => at != file && File.ReadAllText(at).Contains("oops"));
        Says(bert, "Hear me");
        Assert.Equal("You are banned from chat for 24 more hour(s).", Last(bert));
        // One single frame that lasts a day and a second, just past the ban.
        sea.Frames(1, 86401);
        Says(bert, "Hear me");
        Assert.Equal("Hear me", Last(anna));
        Says(anna, "/mute Bert 1");
        sea.Frames(1, 61);
        Says(anna, "/ban Anna 1"); // what has run out stays on record
        // The minute is over, yet lifting the mute still reports success because its entry exists.
        Assert.True(ChatService.Instance!.AdminUnmute("Bert"));
        Says(anna, "/ban Bert");
        Says(bert, "Hear me");
        Assert.Equal("You are banned from chat.", Last(bert));
    }

    [Fact]
    public void A_kicked_captain_reads_why_and_takes_the_ship_along()
    {
        var (anna, bert) = (Admin(), sea.Ship("Bert"));
        Says(anna, "/kick Anna");
        Assert.Equal("You cannot kick yourself.", Last(anna));
        Says(anna, "/kick bert");
        sea.Seconds(1);
        Assert.Equal("Removed from the sea by an admin.", bert.RefusedWith);
        Assert.Equal("Bert was removed from the sea by an admin.", Last(anna));
        // The ship must not stay behind for a captain who might return; the one profile left is
        // Anna's.
        Assert.Empty(CaptainRegistry.Lingering);
        Assert.Single(Live.All<CaptainProfile>().ToArray());
    }

    /// <summary>
    /// A null expectation means that the text comes back unchanged. Masks keep the length, spaces
    /// included: "hijo de puta" gives 12 stars. The other rows hold numbers and harmless words that
    /// only resemble bad ones.
    /// </summary>
    [Theory]
    [InlineData("fuuck this shitstorm, $h1t", "fuuck this *********, ****")]
    [InlineData("hijo de puta, ¡HIJO DE PUTAS!", "************, ¡*************!")]
    [InlineData("4550 gold, 800 pearls, a5 o0 3e", "4550 gold, 800 pearls, a5 o0 3e")]
    [InlineData("putative merdane cunta götür piçarra retardo porra Scunthorpe banco porro", null)]
    [InlineData("γάμος μαλακός μαλάκιο πουθενά, ΜΑΛΆΚΑ", "γάμος μαλακός μαλάκιο πουθενά, ******")]
    public void Only_bad_words_are_masked(string text, string? read) => Assert.Equal(read ?? text, Filter(text));

    /// As after a start of the server: only what is written down is known.
    void Restart()
    {
        // Destroying needs frames to take effect before a new service is made, and that one needs
        // frames to start. The captains stay connected throughout.
        ChatService.Instance!.Object.Destroy();
        sea.Frames(2);
        Create();
        sea.Frames(2);
    }
}
