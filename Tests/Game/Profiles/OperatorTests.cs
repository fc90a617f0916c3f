/*
 * Plays an operator who sends orders to a running harbour office, then checks the reply, the
 * stored profiles, the ban list and the ledger. Each test gets its own Harbour with Anna
 * registered in it, and Orders adds the operators' secret and name to every request it sends.
 * Boards speaks as a sea server instead, which is how Anna gets to sea. Time moves by
 * harbour.Pass, in seconds, and harbour.Reopen starts the office again, so a test can tell what
 * was on disk from what was merely in memory. Several tests therefore depend strictly on the order
 * of their steps.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;

namespace Harrowdeep.Tests.Game.Profiles;

/// What operators do in the harbour office: bans, gifts to captains ashore, and looking captains up.
[Collection("Engine")]
public sealed class OperatorTests : IDisposable
{
    readonly Harbour harbour = new();
    readonly ProfileResponse anna;

    public OperatorTests()
    {
        Gifts.TellOffice();
        anna = harbour.Register("Anna");
    }

    public void Dispose() => harbour.Dispose();

    /// <summary>
    /// Cutting at the quotes makes piece 3 the first value in the document: {"a":"b"} falls into {,
    /// a, :, b and }. The secret must therefore be the first entry and hold no quote itself.
    /// </summary>
    string Secret => File.ReadAllText(Path.Combine(harbour.Root, "config/ops.local.json")).Split('"')[3];

    string BanFile => harbour.PathOf("settings", "__account_bans__.json");

    /// <summary>
    /// Overwrites op, secret and by in the request it is given. The name has a comma and a line
    /// break in it on purpose: the ledger must show "Kim; the boss", or it would break its own
    /// comma-separated fields and lines.
    /// </summary>
    ProfileResponse Orders(string op, ProfileRequest? request = null)
    {
        request ??= new();
        (request.op, request.secret, request.by) = (op, Secret, "Kim, the\nboss");
        return harbour.Ask(request);
    }

    /// <summary>
    /// Each reading is a new attempt to log in.
    /// </summary>
    string LoginRefusal => AsIs.Unwrap(harbour.Login("Anna").error);

    T Asks<T>(string op, ProfileRequest? request = null) => Json.Read<T>(Orders(op, request).state)!;

    /// <summary>
    /// Zero minutes means for good. The line break in the reason must come out as a space, both in
    /// the refusal and in the ledger.
    /// </summary>
    ProfileResponse Bans(string captain, long minutes = 0, string reason = "fire\nships") =>
        Orders(
            "admin_ban",
            new()
            {
                uid = captain,
                minutes = minutes,
                reason = reason,
            }
        );

    /// <summary>
    /// An empty item stands for gold. The captain is named in capitals, so these gifts also check
    /// that names are found whatever their case.
    /// </summary>
    ProfileResponse Gives(string item, long amount, string op = "admin_edit") =>
        Orders(
            op,
            new()
            {
                uid = "ANNA",
                item = item,
                amount = amount,
                reason = "sorry, Anna",
            }
        );

    /// <summary>
    /// A successful verify returns her profile and marks her as at sea with this instance.
    /// </summary>
    ProfileResponse Boards(string token, string instance = "first") =>
        harbour.AskAsSeaServer(new() { op = "verify", token = token }, instance: instance);

    [Fact]
    public void A_ban_ends_sessions_for_good_and_holds_through_a_crash()
    {
        var device = harbour.Ask(
            new()
            {
                op = "login",
                user = "Anna",
                pass = "black pearl",
                remember = true,
                device = "tablet",
            }
        );
        // After the restart the ban has to find her sessions on disk, as none has been used yet.
        harbour.Reopen(afterCrash: true); // nobody has asked for her sessions since
        const string refusal = "This captain is banned until 2026-12-22 11:15 UTC. Reason: fire ships";
        Assert.Equal(refusal, Bans("anna", 60).state);
        // The first round asks the office that took the order, the second one that came back from
        // a crash. The ban and the end of her sessions must both have been written down by then.
        foreach (var _ in (bool[])[false, true])
        {
            Assert.Equal(refusal, LoginRefusal);
            Assert.Equal("invalid session", Boards(anna.token).error);
            harbour.Reopen(afterCrash: true);
        }
        var resumed = harbour.Ask(
            new()
            {
                op = "resume",
                rememberToken = device.rememberToken,
                device = "tablet",
            }
        );
        // A remembered device is no way around the ban: resume gives the same refusal as a login.
        Assert.Equal(refusal, AsIs.Unwrap(resumed.error));
        Assert.Empty(Directory.GetFiles(harbour.PathOf("sessions", "")));
        Assert.Equal("Anna can sign in again", Orders("admin_unban", new() { uid = anna.uid }).state);
        Assert.Equal("Anna is not banned", Orders("admin_unban", new() { uid = anna.uid }).error);
        Assert.True(harbour.Login("Anna").ok);
        // Lifting the ban brings no old session back. She has to log in anew, as she just did.
        Assert.Equal("invalid session", Boards(anna.token).error);
        Assert.Equal("invalid session", Boards(device.token).error);

        Bans("Anna", 60);
        // The later ban replaces the earlier one. After 1801 seconds the 30 minutes are over,
        // while the 60 would still hold.
        Bans("Anna", 30);
        harbour.Pass(1801);
        Assert.True(harbour.Login("Anna").ok);
        // The expired ban is still in the document, and there is one record rather than two. The
        // operators' list leaves it out.
        Assert.Single(Json.Read<BanFile>(File.ReadAllText(BanFile))!.bans);
        Assert.Empty(Asks<BanFile>("admin_bans").bans);
        Assert.Contains(harbour.Ledger, static line => line.Contains("minutes:30,by:Kim; the boss,reason:fire ships"));
    }

    [Fact]
    public void Bans_that_cannot_be_read_are_never_written_over()
    {
        Bans("Anna");
        var bans = File.ReadAllText(BanFile);
        File.Delete(BanFile);
        Directory.CreateDirectory(BanFile); // readable to nobody
        harbour.Reopen();
        // With the list unreadable, a new ban is refused, since writing it would wipe out the bans
        // already there.
        Assert.Equal("failed: the list of bans can't be read at the moment", Bans("Anna").error);
        Directory.Delete(BanFile);
        File.WriteAllText(BanFile, bans);
        // No restart in between: the office reads the list again by itself once it can.
        Assert.StartsWith("This captain is banned. Reason:", harbour.Login("Anna").error);

        // Only a missing document pardons everybody without a word.
        foreach (var spoiled in (string[])[bans[..30], "", "null", "{}", "\0\0\0"])
        {
            // Here the document can be read but makes no sense. The office starts with no bans and
            // accepts new ones, but the spoiled text must survive in some file of the folder, so
            // that somebody can still look into it.
            File.WriteAllText(BanFile, spoiled);
            harbour.Reopen();
            Assert.True(harbour.Login("Anna").ok);
            Assert.True(Bans("Anna").ok);
            Assert.Contains(Directory.GetFiles(harbour.PathOf("settings", "")), file => File.ReadAllText(file) == spoiled);
        }
    }

    /// <summary>
    /// The longest ban is 5256000 minutes, which is 3650 days. A reason of nothing but white space
    /// counts as none, and no amount is set here, so both gift orders see 0.
    /// </summary>
    [Theory]
    [InlineData("admin_ban", 5256001, "x", "minutes 0..5256000 (0 = for good)")]
    [InlineData("admin_ban", 0, " \n ", "a reason is required")]
    [InlineData("admin_edit", 0, "x", "amount must be non-zero, at most 1e9")]
    [InlineData("admin_design", 0, "x", "amount: +1 gives, -1 takes")]
    [InlineData("admin_dance", 0, "x", "unknown admin op")]
    public void What_makes_no_sense_is_refused(string op, long minutes, string reason, string refusal) =>
        Assert.Equal(
            refusal,
            Orders(
                op,
                new()
                {
                    uid = "Anna",
                    minutes = minutes,
                    reason = reason,
                }
            ).error
        );

    [Fact]
    public void Only_operators_look_into_the_office()
    {
        // The secret is checked before the order is looked at: the unknown admin_dance gets
        // "forbidden" here, not "unknown admin op".
        foreach (var op in (string[])["admin_players", "admin_edit", "admin_dance\n[Harrowdeep] forged"])
        foreach (var secret in (string[])["", Harbour.Secret])
            Assert.Equal("forbidden", harbour.Ask(new() { op = op, secret = secret }).error);
    }

    [Fact]
    public void Gifts_ashore_reach_purse_hold_logbook_and_ledger()
    {
        harbour.Change(anna.uid, static stored => (stored.gold, stored.eliteLevel) = (200, 3));
        // Taking 500 from 200 stops at 0. The logbook tells her of the 200 that really went, while
        // the ledger keeps the -500 that was asked for, with before and after.
        Assert.Equal("Anna: gold 200 -> 0 (ashore)", Gives("", -500).state);
        Assert.Contains("200 x Gold was removed. Reason: Admin", harbour.Stored(anna.uid).logbook[0].text);
        var before = harbour.Stored(anna.uid).Count("hollow");
        Assert.True(Gives("hollow", 50).ok);
        Assert.EndsWith("You received the Unity design. Reason: Admin (sorry, Anna). (ashore)", Gives("ev_unity", 1, "admin_design").state);
        Assert.Equal("Anna: already owns the Unity design", Gives("ev_unity", 1, "admin_design").error);
        // Unlike captains, items are found by their exact spelling.
        Assert.Equal("unknown item 'GOLD'", Gives("GOLD", 5).error);
        var stored = harbour.Stored(anna.uid);
        // Three entries for three gifts: the two refused orders must not have written any.
        Assert.Equal(
            (before + 50, true, 3),
            (stored.Count("hollow"), stored.designs.Contains("ev_unity"), stored.logbook.Count(static line => line.text.Contains("Admin")))
        );
        Assert.Contains(harbour.Ledger, static line => line.Contains("gold:-500,before:200,after:0,by:Kim; the boss,reason:sorry; Anna"));
        Assert.Contains(harbour.Ledger, static line => line.Contains("ev_unity:+,active:elite_1,by:"));
        Assert.Contains(Asks<AdminItemList>("admin_items").items, static item => item is { id: "hollow", category: "Ammo" });
    }

    /// Nobody repeats an operator's order: neither half may be missing.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_gift_in_the_midst_of_which_the_office_was_killed_comes_once(bool isInLedger)
    {
        // Lays out by hand what a killed office leaves behind. gift.json holds the finished
        // profile together with its ledger line, and isInLedger decides whether that line had
        // already been written.
        var given = harbour.Stored(anna.uid);
        given.gold += 500;
        var line = new LedgerEntry
        {
            atUnixMs = Clock.UnixMs,
            uid = anna.uid,
            server = "admin",
            reason = "admin_edit",
            key = "admin_edit:1",
            delta = "gold:+500,before:0,after:500,by:Kim,reason:sorry",
        };
        if (isInLedger)
            File.AppendAllText(harbour.PathOf("ledger", "2026-12-22.jsonl"), Json.Write(line) + "\n");
        File.WriteAllText(harbour.PathOf("", "gift.json"), $$"""{"profile":{{Json.Write(given)}},"line":{{Json.Write(line)}}}""");
        harbour.Reopen(afterCrash: true);
        // The first start completes the gift, and the second must find nothing left to do.
        harbour.Reopen(afterCrash: true);
        Assert.Equal(given.gold, harbour.Stored(anna.uid).gold);
        // The line is added where it was missing and not doubled where it was there.
        Assert.Single(harbour.Ledger, static line => line.Contains("admin_edit:1"));
        Assert.True(Gives("", 5).ok);
        Assert.False(File.Exists(harbour.PathOf("", "gift.json")));
    }

    [Fact]
    public void At_sea_gifts_are_for_the_sea_server_also_when_the_office_has_just_started()
    {
        Boards(anna.token);
        harbour.Pass(50);
        const string refusal = "at sea on emerald: change it on the map server (gold / item command)";
        Assert.Equal(refusal, Gives("", 5).error);
        harbour.Reopen(afterCrash: true);
        // She boarded 70 seconds ago, but the office started just 20 seconds ago and must still
        // take her to be at sea. After 41 more the gift goes through.
        harbour.Pass(20);
        Assert.Equal(refusal, Gives("", 5).error);
        Assert.Equal(("emerald", 1), (Asks<AdminPlayerList>("admin_players").rows[0].leasedBy, Asks<AdminStatsData>("admin_stats").online));
        harbour.Pass(41);
        Assert.True(Gives("", 5).ok);
    }

    /// Her sea server ended while the office was away, and kept what she had done.
    [Fact]
    public void A_save_that_comes_late_takes_back_no_gift()
    {
        // This copy is from before the gifts, so it knows nothing of them when it is saved later.
        var aboard = Boards(anna.token).profile!;
        // Long enough for her to count as ashore; otherwise the gifts below would be refused.
        harbour.Pass(100);
        Assert.True(Gives("", 1000).ok);
        Assert.True(Gives("hollow", 7).ok);
        Assert.True(Gives("ev_unity", 1, "admin_design").ok);
        var lines = harbour.Ledger.Length;
        aboard.gold = 40;
        var hollow = aboard.Count("hollow");
        foreach (var _ in (bool[])[false, true]) // its answer may get lost
        {
            var reply = harbour.AskAsSeaServer(
                new()
                {
                    op = "save",
                    profile = aboard,
                    release = true,
                    late = true,
                },
                instance: "first"
            );
            Assert.True(reply.ok, reply.error);
            var stored = harbour.Stored(anna.uid);
            // The 1000 given ashore is added to the 40 she came home with. The same save sent
            // again must leave 1040, not make 2040.
            Assert.Equal((1040, hollow + 7, true), (stored.gold, stored.Count("hollow"), stored.designs.Contains("ev_unity")));
            Assert.Equal(3, stored.logbook.Count(static entry => entry.text.Contains("Admin")));
        }
        // Late saves add no ledger lines, for the gifts already have theirs.
        Assert.Equal(lines, harbour.Ledger.Length);
        // The save released her, so another instance can take her aboard at once.
        Assert.Equal(1040, Boards(harbour.Login("Anna").token, "second").profile!.gold);
    }

    [Fact]
    public void Captains_are_found_by_name_or_number_and_one_spoiled_document_hides_no_other()
    {
        foreach (var name in (string[])["Annabel", "Bert", "Joanna"])
        {
            // One second apart, so that the order from newest to oldest is certain.
            harbour.Pass(1);
            harbour.Register(name);
        }
        File.WriteAllText(harbour.PathOf("profiles", anna.uid + ".json"), "{ oops");
        string[] Finds(string text) =>
            [.. Asks<AdminPlayerList>("admin_players", new() { line = text }).rows.Select(static row => row.name)];
        Assert.Equal(["Joanna", "Bert", "Annabel", "Anna"], Finds(""));
        // The exact name comes first, then the other matches from the newest on. Case and outer
        // spaces do not count.
        Assert.Equal(["Anna", "Joanna", "Annabel"], Finds(" ANNA "));
        // Bert was the third to register. The "UID: #" in front is ignored, and part of a number
        // is enough, as the next search shows.
        Assert.Equal(["Bert"], Finds("UID: #qv-100003"));
        Assert.Equal(4, Finds("uid qv 1000").Length);
        var stats = Asks<AdminStatsData>("admin_stats");
        // Anna still counts as an account, but her level can't be read, so three captains are on
        // the first level.
        Assert.Equal((4, 4, 3, 4), (stats.accounts, stats.new24h, stats.levels[0], stats.newPerDay[^1]));
        var bert = Asks<AdminPlayerDetail>("admin_player", new() { uid = "bert" });
        // A captain without a ban comes with an empty ban record, not with null.
        Assert.Equal(("Bert", "account_created", ""), (bert.profile!.name, Assert.Single(bert.ledger).reason, bert.ban?.uid));
    }
}
