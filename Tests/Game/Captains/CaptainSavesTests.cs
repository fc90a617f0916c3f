/*
 * Sends captains' saves through CaptainSaves to a Harbour and compares what it stored with what
 * the captains hold. A test changes gold and ledger, calls Send, SendTogether or Keep, and steps
 * frames until the saves are idle. Outages come from stopping the office, restarts from a second
 * CaptainSaves on the same folder of unsent files, and lapsed leases from moving the harbour's
 * time on. After each Reopen, Call has to pass the office's current port to the command line.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Game.Captains;

/// The sea server's saves against a real harbour office, which closes now and then.
[Collection("Engine")]
public sealed class CaptainSavesTests : IDisposable
{
    readonly string[] usualArguments = [.. CommandLine.All.Skip(1)];
    /// <summary>
    /// Taken before the constructor calls App.Install, so that Dispose can put it back.
    /// </summary>
    readonly SynchronizationContext? usualContext = SynchronizationContext.Current;
    readonly Harbour harbour = new();
    readonly Captain anne;
    /// <summary>
    /// Tests put another instance here to play a restarted server; Settle looks at whichever is
    /// set.
    /// </summary>
    CaptainSaves saves;

    public CaptainSavesTests()
    {
        saves = NewServer();
        App.Install();
        Call();
        var token = harbour.Register("Anne").token;
        // Anne is signed in under this run's id, and Elsewhere signs her in as "coral". A save is
        // taken only while she belongs to the server that sends it.
        anne = new Captain(harbour.AskAsSeaServer(new() { op = "verify", token = token }, instance: Captain.ServerRunId).profile!);
    }

    void Call() => CommandLine.Replace(["--profile", $"127.0.0.1:{harbour.Office.Port}"]);

    string Waiting => Path.Combine(harbour.Root, "unsent");

    CaptainSaves NewServer(Action<string, ProfileResponse>? saved = null) => new(Harbour.Secret, Waiting, saved ?? (static (_, _) => { }));

    /// <summary>
    /// Gold and ledger change together, so a test can tell from either whether something was lost
    /// or counted twice.
    /// </summary>
    void Earn(long gold)
    {
        anne.Profile.gold += gold;
        anne.Ledger("npc", $"gold:+{gold}");
    }

    /// Anne signs in at another sea server.
    ProfileResponse Elsewhere() => harbour.AskAsSeaServer(new() { op = "verify", token = harbour.Login("Anne").token }, "coral");

    /// <summary>
    /// Each round steps a frame, because answers from the office are taken in there.
    /// </summary>
    void Settle(bool all = true) =>
        Harbour.Eventually(
            () =>
            {
                Loop.Frame();
                return saves.IsIdle == all;
            },
            "the saves did not arrive"
        );

    /// <summary>
    /// Earns 10, 20, 40 and 80 before, during and after sends. In the end 150 gold and four ledger
    /// lines must have arrived, in order and once each.
    /// </summary>
    [Fact]
    public void A_closed_office_costs_no_gold_and_no_ledger_line()
    {
        var before = anne.Profile.gold;
        Earn(10);
        saves.Send(anne, release: false);
        Earn(20); // not in the save that is on its way
        // The line for 10 left the captain with the save; the one for 20 waits for the next.
        Assert.Single(anne.PendingLedger);
        Settle();
        // The save holds the gold as it was at Send, although the same captain earned more before
        // it arrived.
        Assert.Equal(before + 10, harbour.Stored(anne.Profile.uid).gold);

        harbour.Office.Stop();
        saves.Send(anne, release: false);
        // The file of unsent saves shows that the failure was noticed. Only then come the next
        // two, so they meet a known outage.
        Harbour.Eventually(
            () =>
            {
                Loop.Frame();
                return Directory.Exists(Waiting) && Directory.GetFiles(Waiting, "*.json").Length == 1;
            },
            "nobody noticed that the office is closed"
        );
        Earn(40);
        saves.Send(anne, release: false);
        Earn(80);
        saves.Send(anne, release: true);
        harbour.Reopen();
        Call();
        Settle();
        Assert.Equal(before + 150, harbour.Stored(anne.Profile.uid).gold);
        var lines = harbour
            .Ledger.Where(line => line.Contains("gold:+") && line.Contains("\"npc\""))
            .Select(line => Json.Read<LedgerEntry>(line)!)
            .ToArray();
        Assert.Equal(["gold:+10", "gold:+20", "gold:+40", "gold:+80"], lines.Select(line => line.delta));
        // Four different keys show that no line was sent again under a new one.
        Assert.Equal(4, lines.Select(line => line.key).Distinct().Count());
        // Released: another server may have her at once.
        Assert.True(Elsewhere().ok);
    }

    [Fact]
    public void Who_waits_for_a_save_hears_of_it_when_the_office_has_it_or_never_will()
    {
        var heard = new List<bool>();
        harbour.Office.Stop();
        Earn(10);
        // Wait runs at once up to its await, so Keep is called here and only its answer comes
        // later.
        _ = Wait();
        Harbour.Eventually(
            () =>
            {
                Loop.Frame();
                return Directory.Exists(Waiting);
            },
            "nobody noticed that the office is closed"
        );
        Earn(20);
        _ = Wait();
        saves.Send(anne, release: true); // she leaves meanwhile
        Assert.Empty(heard);
        harbour.Reopen();
        Call();
        Settle();
        // One more frame lets the waiting calls resume and add their answers.
        Loop.Frame();
        Assert.Equal([true, true], heard);
        Assert.Equal(anne.Profile.gold, harbour.Stored(anne.Profile.uid).gold);

        // She was released, so another server can take her. From then on Keep has to answer false,
        // as her save here can't be accepted.
        Assert.True(Elsewhere().ok);
        _ = Wait();
        Settle();
        Loop.Frame();
        Assert.Equal([true, true, false], heard);

        async Task Wait() => heard.Add(await saves.Keep(anne));
    }

    [Fact]
    public void A_captain_whom_another_server_has_is_given_up()
    {
        Captain? lost = null;
        saves.LeaseLost += captain => lost = captain;
        // After a minute without word from this server the office gives her to another, though she
        // was never released.
        harbour.Pass(60);
        Assert.True(Elsewhere().ok);
        Earn(1000);
        saves.Send(anne, release: false);
        // Becoming idle shows that the refused save is not tried forever.
        Settle();
        Assert.Same(anne, lost);
        Assert.NotEqual(anne.Profile.gold, harbour.Stored(anne.Profile.uid).gold);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_one_captain_takes_from_another_is_stored_for_both_or_for_neither(bool serverEnds)
    {
        var bert = new Captain(
            harbour.AskAsSeaServer(new() { op = "verify", token = harbour.Register("Bert").token }, instance: Captain.ServerRunId).profile!
        );
        // The sum of both purses is the measure: gold only moves between them, so it must hold
        // whenever the office is looked at.
        var before = anne.Profile.gold + bert.Profile.gold;
        harbour.Office.Stop();
        saves.Send(bert, release: false);
        // Each round moves 10 gold from Bert to Anne. A save of Anne alone follows, which must not
        // overtake the shared one; in the second round it also releases her.
        for (var i = 0; i < 2; i++)
        {
            anne.Profile.gold += 10;
            anne.Ledger("board", "gold:+10");
            bert.Profile.gold -= 10;
            bert.Ledger("boarded", "gold:-10");
            saves.SendTogether(anne, bert);
            saves.Send(anne, release: i == 1);
        }
        saves.Send(bert, release: true);
        var ended = saves;
        if (serverEnds)
        {
            // Finish is asked again until it returns true, and the harbour's time has to move on
            // meanwhile.
            Harbour.Eventually(
                () =>
                {
                    Loop.Frame();
                    harbour.Pass(0.1);
                    return saves.Finish();
                },
                "the server did not give up waiting"
            );
            saves = NewServer();
        }
        // Bert's document can't be written: Anne's must wait, whatever else she has to tell.
        harbour.Unwritable = bert.Profile.uid;
        harbour.Reopen();
        Call();
        if (serverEnds)
            saves.SendKept();
        var refusals = 0;
        Log.Written += Count;
        Harbour.Eventually(
            () =>
            {
                // Three refusals prove that the saves were really tried while Bert's document was
                // blocked.
                Loop.Frame();
                return refusals > 2;
            },
            "the saves were not tried again"
        );
        Log.Written -= Count;
        // Had Anne's part been stored alone, the sum would be 10 or 20 too high.
        Assert.Equal(before, harbour.Stored(anne.Profile.uid).gold + harbour.Stored(bert.Profile.uid).gold);

        harbour.Unwritable = null;
        harbour.Reopen();
        Call();
        Settle();
        Assert.Equal(anne.Profile.gold, harbour.Stored(anne.Profile.uid).gold);
        Assert.Equal(bert.Profile.gold, harbour.Stored(bert.Profile.uid).gold);
        // The search text has no closing quote, so it finds both "board" and "boarded": two rounds
        // with two lines each.
        Assert.Equal(4, harbour.Ledger.Count(line => line.Contains("\"board")));
        Assert.True(Elsewhere().ok);
        // The earlier instance must come to rest as well before the office goes away.
        saves = ended;
        Settle();

        void Count(LogLevel level, string line) => refusals += line.Contains("server error") ? 1 : 0;
    }

    /// Nobody is there, but whoever sends a save of that captain doesn't hear of it yet.
    sealed class ClosedDoor(string uid, Task heard) : OfficeRelay(static () => 1)
    {
        /// <summary>
        /// The uid is looked for in the whole request, so a shared save that carries this captain
        /// among others is held back too.
        /// </summary>
        protected override Task Comes(string request) => request.Contains(uid) ? heard : Task.CompletedTask;

        protected override Task<bool> Passes(string request) => Task.FromResult(true);
    }

    /// <summary>
    /// Bert takes 10 from Cleo, then Anne takes 10 from Bert, while Cleo's request hangs. The files
    /// left at that moment must not give Anne her gold without Cleo's loss, though these two never
    /// met.
    /// </summary>
    [Fact]
    public void A_killed_server_leaves_nobodys_loot_behind_without_the_loss_of_whoever_had_it()
    {
        Captain Aboard(string name) =>
            new(
                harbour
                    .AskAsSeaServer(new() { op = "verify", token = harbour.Register(name).token }, instance: Captain.ServerRunId)
                    .profile!
            );
        Captain[] all = [anne, Aboard("Bert"), Aboard("Cleo")];
        var (bert, cleo) = (all[1], all[2]);
        var heard = new TaskCompletionSource();
        using var door = new ClosedDoor(cleo.Profile.uid, heard.Task);
        CommandLine.Replace(["--profile", $"127.0.0.1:{door.Port}"]);
        Boards(bert, cleo);
        saves.Send(anne, release: false);
        Boards(anne, bert);
        List<ProfileRequest> kept = [];
        Harbour.Eventually(
            () =>
            {
                Loop.Frame();
                kept = Directory.Exists(Waiting)
                    ?
                    [
                        .. Directory
                            .GetFiles(Waiting, "*.json")
                            .Order()
                            .Select(static file => Json.Read<ProfileRequest>(File.ReadAllText(file))!),
                    ]
                    : [];
                // Waits for Anne's shared save to be on the disk, the earliest moment at which her
                // loot could outlive the server.
                return kept.Exists(save => save.profile!.uid == anne.Profile.uid && save.together.Count > 0);
            },
            "nobody noticed that the office is closed"
        );
        var last = all.ToDictionary(static captain => captain.Profile.uid, captain => harbour.Stored(captain.Profile.uid).gold);
        var before = last.Values.Sum();
        // Plays the files back in order of their names, the last value for each captain counting.
        // Anne ends at +10, Bert at 0 and Cleo at -10; without Cleo's part the sum would be 10 too
        // high.
        foreach (var save in kept)
        foreach (var part in (ProfileRequest[])[save, .. save.together])
            last[part.profile!.uid] = part.profile.gold;
        Assert.Equal(before, last.Values.Sum());
        // The held request may end now, and the rest goes to the real office.
        heard.SetResult();
        Call();
        Settle();

        void Boards(Captain winner, Captain loser)
        {
            winner.Profile.gold += 10;
            loser.Profile.gold -= 10;
            saves.SendTogether(winner, loser);
        }
    }

    /// <summary>
    /// Both callbacks throw each time. The second round shows that saving goes on after the first
    /// exception, and the last Settle that a lost lease still ends in idleness.
    /// </summary>
    [Fact]
    public void A_fault_in_what_follows_a_save_costs_neither_the_next_one_nor_the_captain()
    {
        saves = NewServer(static (_, _) => throw new InvalidOperationException("on purpose"));
        saves.LeaseLost += static _ => throw new InvalidOperationException("on purpose");
        for (var i = 1; i <= 2; i++)
        {
            Earn(1);
            saves.Send(anne, release: false);
            Settle();
            Assert.Equal(anne.Profile.gold, harbour.Stored(anne.Profile.uid).gold);
        }
        harbour.Pass(60);
        Assert.True(Elsewhere().ok);
        saves.Send(anne, release: false);
        Settle();
    }

    [Fact]
    public void The_ledger_of_a_long_outage_goes_out_in_portions()
    {
        const int lines = 6000; // well over what one request may hold
        for (var i = 0; i < lines; i++)
            Earn(1);
        saves.Send(anne, release: true);
        Settle();
        // The closing quote is part of the search, so that only deltas of exactly 1 count.
        Assert.Equal(lines, harbour.Ledger.Count(line => line.Contains("gold:+1\"")));
        // The release must have arrived too, however many requests the ledger took.
        Assert.True(Elsewhere().ok);
    }

    [Fact]
    public void What_a_refused_save_tells_the_ledger_goes_with_the_next_one_when_she_is_back()
    {
        harbour.Pass(9);
        Assert.True(Elsewhere().ok);
        // The handler signs her in here again as soon as the first save is refused. The second
        // save then has to bring the gold and both ledger lines.
        saves.LeaseLost += _ =>
        {
            harbour.Pass(9);
            var back = new ProfileRequest { op = "verify", token = harbour.Login("Anne").token };
            Assert.True(harbour.AskAsSeaServer(back, instance: Captain.ServerRunId).ok);
        };
        Earn(10);
        saves.Send(anne, release: false);
        Earn(20);
        saves.Send(anne, release: false);
        Settle();
        Assert.Equal(anne.Profile.gold, harbour.Stored(anne.Profile.uid).gold);
        Assert.Equal(2, harbour.Ledger.Count(line => line.Contains("\"npc\"")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_server_that_ends_in_an_outage_sends_its_saves_at_the_next_start_unless_the_captain_sails_elsewhere(bool sailsElsewhere)
    {
        var uid = anne.Profile.uid;
        harbour.Office.Stop();
        Earn(10);
        saves.Send(anne, release: false);
        Earn(20);
        saves.Send(anne, release: true);
        Harbour.Eventually(
            () =>
            {
                Loop.Frame();
                harbour.Pass(0.1);
                return saves.Finish();
            },
            "the server did not give up waiting"
        );

        // Both saves of this captain end in a single file.
        var file = Assert.Single(Directory.GetFiles(Waiting));
        Assert.DoesNotContain(Harbour.Secret, File.ReadAllText(file));
        // On Unix only the file's owner may read or write it.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));

        harbour.Reopen();
        Call();
        if (sailsElsewhere)
        {
            Assert.Equal("still docked at emerald", Elsewhere().error); // her server may just not have spoken yet
            harbour.Pass(9);
            Assert.True(Elsewhere().ok);
        }
        var ended = saves;
        // A new instance on the same folder plays the next start; SendKept picks up what the first
        // one left.
        saves = NewServer();
        saves.SendKept();
        // The kept save makes her busy before any frame has run.
        Assert.True(saves.IsBusyWith(uid));
        Settle();

        Assert.Equal(sailsElsewhere ? 0 : 2, harbour.Ledger.Count(line => line.Contains("\"npc\"")));
        // Two truth values are compared: the stored gold must differ if she sailed elsewhere, and
        // must match if not.
        Assert.Equal(sailsElsewhere, harbour.Stored(uid).gold != anne.Profile.gold);
        // Only the folder itself is searched, so a file moved to "refused" below it doesn't count.
        Assert.Empty(Directory.GetFiles(Waiting));
        if (sailsElsewhere)
        {
            // A refused save is set aside with its gold, not deleted.
            var refused = Assert.Single(Directory.GetFiles(Path.Combine(Waiting, "refused")));
            Assert.Equal(anne.Profile.gold, Json.Read<ProfileRequest>(File.ReadAllText(refused))!.profile!.gold);
        }
        // Its process would be gone; here it goes on trying, and would reach the next test's office.
        saves = ended;
        Settle();
    }

    public void Dispose()
    {
        CommandLine.Replace(usualArguments);
        harbour.Dispose();
        SynchronizationContext.SetSynchronizationContext(usualContext);
    }
}
