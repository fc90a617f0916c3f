/*
 * Lets several clients talk on one sea and compares what each of them has read at its end. The
 * talk-test takes its lines in one argument, parted by a bar, and "All hands ashore" is the call
 * that ends the talk, so somebody has to say it last. Tests wait for a line in the sea's log
 * before the next client starts or speaks, because who reads what depends on who was there. The
 * results are therefore collected only after that call is on its way.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// Captains who talk.
public class Chatting
{
    const int Patience = 240; // seconds: clients join, and their guild is known some time later

    [Fact]
    public void A_guest_opens_the_chat_and_is_heard_as_the_rules_allow()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--topbar-test").Passes();
        waters.Guest("Black Beard").Plays("--chat-test").Passes();
    }

    [Fact]
    public void An_admin_whispers_calls_bans_and_forgives_and_nobody_else_can()
    {
        using var waters = new Waters();
        var (anna, bert) = (waters.Captain("Anna", isAdmin: true), waters.Captain("Bert"));
        // Bert must be running before Anna, whose part is played against his; both are then
        // awaited.
        var banned = bert.Plays("--chat-role b --chat-test");
        anna.Plays("--chat-role a --chat-test").Passes(within: 180);
        banned.Passes(within: 180);

        waters.Guest("Cleo").GoesToSea();
        // Dora plays the admin's part without being one, so her run must fail, and for this
        // reason: neither ban nor pardon took effect.
        waters.Guest("Dora").Plays("--chat-role a --chat-test").Fails("ban confirmed False, unban False");
    }

    [Fact(Explicit = true)] // two minutes
    public void Lines_reach_whom_they_are_for_and_outlast_a_restart_of_the_sea_for_those_who_read_them()
    {
        // Anna and Bess have the first two accounts, so Black Beard has the third. Another captain
        // made before him would change this name.
        const string Beard = "Black Beard-0003"; // guests are called after their accounts' numbers
        using var waters = new Waters();
        var (anna, bess) = (waters.Captain("Anna", isAdmin: true), waters.Captain("Bess"));
        Assert.True(
            waters
                .Asks(
                    "Anna",
                    new()
                    {
                        op = "guild_create",
                        user = "Sea Wolves",
                        pass = "SEA",
                        release = true,
                    }
                )
                .ok
        );
        // Joining needs the guild's id, which only the founder's own view of it gives here. Both
        // memberships stand before any client starts.
        var guild = Json.Read<GuildReply>(waters.Asks("Anna", new() { op = "guild_me" }).state)!.mine!;
        Assert.True(waters.Asks("Bess", new() { op = "guild_join", uid = guild.id }).ok);

        var bessReads = bess.Plays("--talk-test", "--says", "#Bess is here");
        var beardReads = waters.Guest("Black Beard").Plays("--talk-test", "--says", "Beard is here");
        // Anna speaks only when both listeners have been heard, or they might miss her first
        // lines.
        waters.Sea.Says("Bess is here", Patience);
        waters.Sea.Says("Beard is here", Patience);
        // A leading # speaks to the guild, /w to one captain, and a bare line to everybody.
        var annaReads = anna.Plays(
            "--talk-test",
            "--says",
            $"/w Bess a quiet word|#Wolves only|Good morning|/w {Beard} you there|/mute {Beard} 5"
        );
        waters.Sea.Says($"-> {Beard}: you there", Patience);
        // Waits for the clock's next minute, so that Late comes in a later one than "Good morning"
        // was said in. Said at 10:04 and read at 10:05, a line stamped on reading would differ
        // between the logs compared below.
        var morning = DateTime.Now.Minute;
        while (DateTime.Now.Minute == morning)
            Thread.Sleep(500);
        var lateReads = waters.Guest("Late").Plays("--talk-test", "--says", "Late is here");
        waters.Sea.Says("Late is here", Patience);
        waters.RestartSea();
        // Whoever comes now calls all hands ashore, and has read nothing before it.
        var newReads = waters.Guest("Newcomer").Plays("--talk-test", "--says", "All hands ashore");

        // Read waits for each client's end, so it must come after the newcomer has been started to
        // call them ashore.
        var (a, b, beard) = (Read(annaReads), Read(bessReads), Read(beardReads));
        var (late, newcomer) = (Read(lateReads), Read(newReads));
        // Late is among them though he came after the greeting: he gets the earlier lines, and the
        // restart neither drops nor doubles them.
        foreach (var one in new[] { a, b, beard, late })
        {
            Once(one.general, "Good morning");
            Once(one.general, "Late is here");
            Assert.Equal(LineOf(a.general, "Good morning"), LineOf(one.general, "Good morning"));
        }
        // A whisper stands in the general log of both its sender and its receiver, a guild line in
        // the guild's own.
        foreach (var member in new[] { a, b })
        {
            Once(member.general, "a quiet word");
            Once(member.guild, "Wolves only");
            Assert.DoesNotContain("you there", b.general);
        }
        foreach (var stranger in new[] { beard, late, newcomer })
        {
            // Both logs are joined, so a line that leaked into either is found.
            Assert.DoesNotContain("a quiet word", stranger.general + stranger.guild);
            Assert.DoesNotContain("Wolves only", stranger.general + stranger.guild);
        }
        Once(beard.general, "you there");
        Once(beard.general, "muted you in chat for 5 minute(s)");
        Assert.DoesNotContain("Good morning", newcomer.general);

        Heard Read(ClientRun run) => Json.Read<Heard>(run.Passes(within: 240))!;
        // Splitting gives one part more than there are finds: two parts mean once, one part never,
        // three parts twice.
        static void Once(string log, string line) => Assert.Equal(2, log.Split(line).Length);
        // Single throws when no line or more than one holds the text.
        static string LineOf(string log, string line) => log.Split('\n').Single(one => one.Contains(line));
    }

    [Fact(Explicit = true)] // two minutes
    public void Who_is_muted_reads_for_how_long_and_who_is_removed_stays_away()
    {
        using var waters = new Waters();
        var (anna, beard) = (waters.Captain("Anna", isAdmin: true), waters.Guest("Black Beard"));
        using var quiet = beard.GoesToSea();
        // The numbers in the names follow the order in which captains are made: Beard 2, Cleo 3,
        // Dora 4. The commands below rely on it.
        waters.Sea.Says("Chat: Black Beard-0002 joined", Patience);
        using var removed = waters.Guest("Cleo").GoesToSea();
        removed.Says("connected=True", Patience);
        var fights = waters.Guest("Dora").Plays("--relieved-test");
        // Dora must be in the middle of her fight when she is removed, so the admin starts only
        // now.
        fights.Says("The guns speak");
        var admin = anna.Plays("--talk-test", "--says", "/mute Black Beard-0002 5|/kick Cleo-0003|/kick Dora-0004|All hands ashore");
        removed.Says("reason='Removed from the sea by an admin.'", Patience);
        fights.Passes(Patience);
        // Takes what follows "at sea: " up to the next quotation mark, where the JSON text ends.
        var sees = admin.Passes(Patience).Split("at sea: ")[1].Split('"')[0];
        Assert.True(sees.Contains("Black Beard") && !sees.Contains("Cleo"), sees);
        Thread.Sleep(8000); // longer than a lost client waits before it looks for its sea
        Assert.DoesNotContain("Reconnect", removed.Log);
        // Beard's first client leaves before he comes back with a second. The mute lasts five
        // minutes, so all up to his next words has to fit into them, the restart included.
        quiet.Ends();
        waters.RestartSea();

        var speaks = beard.Plays("--talk-test", "--says", "May I speak");
        // Beard is muted and cannot call anybody ashore, so Anna does it and ends his run too.
        anna.Plays("--talk-test", "--says", "All hands ashore").Passes(Patience);
        var heard = Json.Read<Heard>(speaks.Passes(Patience))!.general;
        Assert.Contains("You are muted for", heard);
        Assert.DoesNotContain("May I speak", heard);
    }

    [Fact(Explicit = true)] // one more client in another language; people look at its pictures
    public void What_captains_write_stays_as_it_is_in_every_language()
    {
        using var waters = new Waters();
        var (anna, bess) = (waters.Captain("Anna"), waters.Captain("Bess"));
        Assert.True(
            waters
                .Asks(
                    "Anna",
                    new()
                    {
                        op = "guild_create",
                        user = "Members",
                        pass = "GOLD",
                        release = true,
                    }
                )
                .ok
        );
        // Anna only reads, with her client set to Greek, and must have joined before Bess writes.
        var reads = anna.Plays("--talk-test", "--lang", "el");
        waters.Sea.Says("Chat: Anna joined", Patience);
        // An unclosed tag must arrive as text, and U+E000, a character for private use, must be
        // gone while the word after it stays.
        bess.Plays("--talk-test", "--says", "Gold|<size=90 and loud|\uE000 marked|plain again|All hands ashore").Passes(Patience);
        var heard = Json.Read<Heard>(reads.Passes(Patience))!.general;
        foreach (var line in (string[])["Gold", "size=90 and loud", "marked", "plain again"])
            Assert.Contains(line, heard);
        Assert.DoesNotContain('\uE000', heard);
    }

    /// <summary>
    /// Filled from a talk-test's result. The empty defaults let a log that is missing there be
    /// searched like one without lines.
    /// </summary>
    sealed class Heard
    {
        public string general = "";
        public string guild = "";
    }
}
