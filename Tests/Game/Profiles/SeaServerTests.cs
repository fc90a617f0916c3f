/*
 * Checks the office that stores captains, by sending it the requests of sea servers and players. A
 * verify gives one server the lease on a captain, saves are accepted from its holder, and a
 * release or a long enough silence frees her. Most of the tests send messages late, twice or in
 * the wrong order, stop the office with Reopen(afterCrash: true) or set the clock wrong, and then
 * look at what is stored. Their helpers build on Anne, who is registered anew for each test. Time
 * moves on with harbour.Pass, so the seconds between two requests are part of what is tested.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class SeaServerTests : IDisposable
{
    readonly Harbour harbour = new();
    /// <summary>
    /// The answer to Anne's registration: verify needs its token, while saves and releases go by
    /// its uid.
    /// </summary>
    readonly ProfileResponse anne;

    public SeaServerTests() => anne = harbour.Register("Anne");

    /// <summary>
    /// An empty instance stands for a server that does not tell its run.
    /// </summary>
    ProfileResponse Verify(string server, string instance = "") =>
        harbour.AskAsSeaServer(new() { op = "verify", token = anne.token }, server, instance);

    /// <summary>
    /// This sends no number, so it suits tests that do not care about the order of saves. Numbered
    /// and Saves are for those that do.
    /// </summary>
    ProfileResponse Save(string server, long gold = 1, bool release = false, string instance = "", params LedgerEntry[] ledger) =>
        harbour.AskAsSeaServer(
            new()
            {
                op = "save",
                profile = Aboard(gold),
                release = release,
                ledger = [.. ledger],
            },
            server,
            instance
        );

    ProfileData Aboard(long gold)
    {
        var profile = StarterProfile.Create(anne.uid, "Anne");
        profile.gold = gold;
        // Carries over the login that the office has stored, so the save does not bring the one of
        // a newly made profile.
        profile.lastLoginUnix = harbour.Stored(anne.uid).lastLoginUnix;
        return profile;
    }

    /// <summary>
    /// The office tells lines apart by key, and an empty key is stored each time. The uid is the
    /// one that the harbour gives to the first captain registered, here Anne. With the default
    /// delta each line is worth 100 damage in the Hall of Fame.
    /// </summary>
    static LedgerEntry Line(string key, string delta = "damage:100", string reason = "hall") =>
        new()
        {
            atUnixMs = Clock.UnixMs,
            uid = "QV-100001",
            server = "emerald",
            reason = reason,
            key = key,
            delta = delta,
        };

    [Fact]
    public void A_captain_belongs_to_one_sea_server_at_a_time()
    {
        Assert.Equal("Anne", Verify("emerald").profile!.name);
        harbour.Pass(5);
        var tooSoon = Verify("coral");
        // Five seconds of silence are too short to lose a captain. The refusal sets retry, so the
        // other server may ask again, and after nine seconds it gets her.
        Assert.Equal((false, true, "still docked at emerald"), (tooSoon.ok, tooSoon.retry, tooSoon.error));
        harbour.Pass(4);
        Assert.True(Verify("coral").ok);
        Assert.Equal("not your lease", Save("emerald", gold: 7).error);
        Assert.Equal(StarterProfile.Gold, harbour.Stored(anne.uid).gold);

        Assert.True(Save("coral", release: true).ok);
        Assert.True(Verify("emerald").ok);
        // Coral no longer holds her: its release is answered with ok but must not end emerald's
        // lease, as the refusal after it shows.
        Assert.True(harbour.AskAsSeaServer(new() { op = "release", uid = anne.uid }, "coral").ok);
        Assert.True(Verify("coral").retry);
        // With no server named, the request comes from emerald, which is the holder, so this
        // release counts.
        Assert.True(harbour.AskAsSeaServer(new() { op = "release", uid = anne.uid }).ok);
        Assert.True(Verify("coral").ok);
    }

    [Fact]
    public void A_save_that_comes_late_counts_unless_the_captain_has_sailed_since()
    {
        // The late flag marks a save whose server no longer expects to hold the lease. It also
        // asks for a release, which must not end the lease of somebody else.
        ProfileResponse Late(ProfileData profile, string server, string instance) =>
            harbour.AskAsSeaServer(
                new()
                {
                    op = "save",
                    profile = profile,
                    release = true,
                    late = true,
                },
                server,
                instance
            );
        var first = Verify("emerald", "run 1").profile!;
        harbour.Pass(20);
        first.gold = 5;
        Assert.True(Verify("emerald", "run 2").ok);
        // Run 2 has the lease by now, yet the gold of run 1 is taken.
        Assert.True(Late(first, "emerald", "run 1").ok);
        Assert.Equal(5, harbour.Stored(anne.uid).gold);
        Assert.True(Verify("coral").retry); // the newer run keeps its lease

        harbour.Pass(20);
        var second = Verify("coral").profile!;
        // Coral has taken her over, so the same late save is refused, and it stays refused after
        // coral has saved and released her. Otherwise 5 would overwrite coral's 7.
        Assert.Equal("not your lease", Late(first, "emerald", "run 1").error);
        second.gold = 7;
        Assert.True(
            harbour
                .AskAsSeaServer(
                    new()
                    {
                        op = "save",
                        profile = second,
                        release = true,
                    },
                    "coral"
                )
                .ok
        );
        Assert.Equal("not your lease", Late(first, "emerald", "run 1").error);
        Assert.Equal(7, harbour.Stored(anne.uid).gold);
    }

    [Fact]
    public void A_save_that_its_server_gave_up_changes_nothing_when_it_comes_after_a_newer_one()
    {
        Assert.True(Verify("emerald", "run 1").ok);
        Assert.True(Numbered(2, gold: 20).ok);
        // Number 1 is read after number 2 of the same run. The refusal covers its ledger line as
        // well: no key "1" may appear.
        Assert.Equal("a newer save has arrived", Numbered(1, gold: 10).error);
        Assert.DoesNotContain(harbour.Ledger, line => line.Contains("\"key\":\"1\""));
        // The same number sent again gets ok, because a server that missed the answer repeats its
        // save. A lower number than the latest is refused even after the release.
        Assert.True(Numbered(2, gold: 20).ok);
        Assert.True(Numbered(3, gold: 30, release: true).ok);
        Assert.False(Numbered(2, gold: 20).ok);

        var elsewhere = Verify("coral", "run 2").profile!;
        elsewhere.gold = 40;
        // Numbers are counted for each run: 1 is fine here although emerald has reached 3.
        Assert.True(Saves(elsewhere, "coral", "run 2", 1).ok);
        Assert.True(Numbered(3, gold: 30, release: true).ok); // answered, but he is long gone
        // The repeated save 3 is answered with ok but stores nothing: coral's 40 stays, and its
        // release does not free the captain from coral either.
        Assert.Equal(40, harbour.Stored(anne.uid).gold);
        Assert.True(Verify("emerald", "run 1").retry);
    }

    [Fact]
    public void Nor_does_it_when_the_office_has_started_again_in_between()
    {
        Assert.True(Verify("emerald", "run 1").ok);
        Assert.True(Numbered(2, gold: 20, release: true).ok);
        harbour.Reopen(afterCrash: true);
        // The office has to know the latest number after a crash too, or save 1 would put 10 over
        // the 20.
        Assert.Equal("a newer save has arrived", Numbered(1, gold: 10).error);
        Assert.Equal(20, Verify("emerald", "run 1").profile!.gold);

        // The one that he left with comes once more, and he has boarded since.
        harbour.Reopen(afterCrash: true);
        Assert.True(Numbered(2, gold: 20, release: true).ok);
        // Save 2 asked for a release, but verify has opened a new stay since. The repeat must not
        // end that one, so coral is still turned away.
        Assert.Equal("still docked at emerald", Verify("coral", "run 2").error);
    }

    [Fact]
    public void Nor_does_one_of_a_server_that_stood_still_when_the_clock_has_been_set_back()
    {
        var first = Verify("emerald", "run 1").profile!;
        Assert.True(Saves(first, "emerald", "run 1", 1).ok);
        // The argument is in days, so this sets the clock two hours back. The ping lets the office
        // see the new time before the long wait.
        harbour.WallClockIsWrongBy(-2 / 24.0);
        Assert.True(harbour.Ask(new() { op = "ping" }).ok);
        harbour.Pass(3601); // what lasts is no error
        // By the wall clock coral takes her 3599 seconds before emerald did (-7200 + 3601),
        // although it came later. Comparing those times would let emerald's old save win.
        var second = Verify("coral", "run 2").profile!;
        second.gold = 7;
        Assert.True(Saves(second, "coral", "run 2", 1, release: true).ok);
        Assert.Equal("not your lease", Saves(first, "emerald", "run 1", 2).error);
        Assert.Equal(7, harbour.Stored(anne.uid).gold);
    }

    [Fact]
    public void Nor_does_one_of_a_server_that_stood_still_before_it_had_saved_him_once()
    {
        Assert.True(Verify("emerald", "run 1").ok);
        Assert.True(Numbered(1, gold: 10).ok);
        harbour.Pass(9);
        var elsewhere = Verify("coral", "run 2").profile!;
        harbour.Pass(9);
        Assert.True(Verify("emerald", "run 1").ok); // his ship was still there
        Assert.True(Numbered(2, gold: 20, release: true).ok);
        // Nobody holds her any more, and coral's run has no earlier number to compare with. The
        // save still has to be refused, because emerald has taken her back and saved her since
        // coral's verify.
        Assert.Equal("not your lease", Saves(elsewhere, "coral", "run 2", 1).error);
        Assert.Equal(20, harbour.Stored(anne.uid).gold);
    }

    /// <summary>
    /// Sends the profile just as it is given, so a test can keep the one that a verify returned and
    /// send it after the captain has moved on.
    /// </summary>
    ProfileResponse Saves(ProfileData profile, string server, string instance, long number, bool release = false) =>
        harbour.AskAsSeaServer(
            new()
            {
                op = "save",
                profile = profile,
                number = number,
                release = release,
            },
            server,
            instance
        );

    /// <summary>
    /// Speaks for run 1 of emerald and puts the number into the ledger as key, so a test can see
    /// whether a refused save left a line behind.
    /// </summary>
    ProfileResponse Numbered(long number, long gold, bool release = false) =>
        harbour.AskAsSeaServer(
            new()
            {
                op = "save",
                profile = Aboard(gold),
                number = number,
                release = release,
                ledger = [Line($"{number}")],
            },
            "emerald",
            "run 1"
        );

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_a_silent_server_loses_its_captain_and_any_other_is_asked_for_him(bool officeStartsAgain)
    {
        // The awaited list names the captains that another server is asking for.
        List<string> Heartbeat() => harbour.AskAsSeaServer(new() { op = "heartbeat", port = 7777 }, "emerald", "run 1").awaited;
        Assert.True(Verify("emerald", "run 1").ok);
        if (officeStartsAgain)
            harbour.Reopen(afterCrash: true);
        // Four heartbeats cover 20 seconds, far longer than a silent server keeps its captain, so
        // a heartbeat renews the lease without a save.
        for (var i = 0; i < 4; i++)
        {
            harbour.Pass(5);
            Assert.Empty(Heartbeat());
        }
        Assert.Equal("still docked at emerald", Verify("coral", "run 2").error);
        // One request from coral is not enough. Once it asks again half a second later, the next
        // heartbeat names the captain.
        Assert.Empty(Heartbeat()); // that may have come late
        harbour.Pass(0.5);
        Assert.True(Verify("coral", "run 2").retry);
        Assert.Equal([anne.uid], Heartbeat());
        harbour.Pass(5);
        Assert.Empty(Heartbeat()); // nobody stands at the other door any more
        harbour.Pass(7);
        // Emerald was last heard seven seconds ago, which still protects it. One second more makes
        // eight, and coral gets her.
        Assert.True(Verify("coral", "run 2").retry);
        harbour.Pass(1);
        Assert.True(Verify("coral", "run 2").ok);
        if (officeStartsAgain)
            harbour.Reopen(afterCrash: true);
        // The change of hands has to outlast a crash of the office, or emerald could save over
        // coral.
        Assert.Equal("not your lease", Save("emerald", gold: 7, instance: "run 1").error);
        harbour.AskAsSeaServer(new() { op = "release", uid = anne.uid }, "coral", "run 2");
        Assert.True(Verify("emerald", "run 1").ok);
    }

    [Fact]
    public void Who_gives_up_an_earlier_try_to_come_aboard_does_not_put_her_ashore()
    {
        // Sends token and uid with both operations. The number tells which try to come aboard is
        // meant.
        ProfileResponse Asks(string op, long number) =>
            harbour.AskAsSeaServer(
                new()
                {
                    op = op,
                    token = anne.token,
                    uid = anne.uid,
                    number = number,
                },
                "emerald",
                "run 1"
            );
        Assert.True(Asks("verify", 2).ok && Asks("verify", 1).ok); // read in the wrong order
        // Release 1 gives up try 1, while try 2 was read before it and still stands. She stays
        // with emerald, and the same holds when the release is repeated after a save. Release 2
        // frees her.
        Assert.True(Asks("release", 1).ok);
        Assert.True(Verify("coral", "run 2").retry);
        Assert.True(Save("emerald", instance: "run 1").ok);
        Assert.True(Asks("release", 1).ok);
        Assert.True(Verify("coral", "run 2").retry);
        Assert.True(Asks("release", 2).ok);
        Assert.True(Verify("coral", "run 2").ok);
    }

    [Fact]
    public void Two_captains_whose_documents_belong_together_are_stored_both_or_neither()
    {
        var bert = harbour.Register("Bert").uid;
        // Bert's gold is Anne's with the sign turned, so Hold sees at once if one document was
        // stored without the other.
        ProfileData Bert(long gold)
        {
            var profile = StarterProfile.Create(bert, "Bert");
            profile.gold = gold;
            return profile;
        }
        ProfileResponse Together(long gold, params LedgerEntry[] lines) =>
            harbour.AskAsSeaServer(
                new()
                {
                    op = "save",
                    profile = Aboard(gold),
                    together = [new() { profile = Bert(-gold) }],
                    ledger = [.. lines],
                }
            );
        void Hold(long gold) => Assert.Equal((gold, -gold), (harbour.Stored(anne.uid).gold, harbour.Stored(bert).gold));

        Assert.True(Together(10).ok);
        Hold(10);
        var today = harbour.PathOf("ledger", "2026-12-22.jsonl");
        File.Move(today, today + ".aside");
        // A folder in the place of today's ledger makes writing the line fail. Both captains have
        // to stay at 10 then, so neither may be stored before the ledger line is.
        Directory.CreateDirectory(today);
        Assert.False(Together(20, Line("a")).ok);
        Hold(10);
        Directory.Delete(today);

        // The office was killed when only one of them was in place.
        File.WriteAllText(harbour.PathOf("", "pair.json"), Json.Write<List<ProfileData>>([Aboard(30), Bert(-30)]));
        // Anne now has 30 and Bert still -10. On opening, the office has to bring Bert to -30 from
        // pair.json and then delete that file.
        harbour.Change(anne.uid, stored => stored.gold = 30);
        harbour.Reopen(afterCrash: true);
        Hold(30);
        Assert.False(File.Exists(harbour.PathOf("", "pair.json")));

        Assert.True(harbour.AskAsSeaServer(new() { op = "release", uid = bert }).ok);
        // Bert goes to another server while Anne stays, so emerald holds one lease of the two.
        Assert.True(harbour.AskAsSeaServer(new() { op = "verify", token = harbour.Login("Bert").token }, "coral", "run 2").ok);
        // One missing lease refuses the pair, and the answer names the captain it was missing for.
        // The pattern gives the answer a name, so that one request serves both comparisons.
        Assert.Equal((bert, "not your lease"), Together(40) is var refused ? (refused.uid, refused.error) : default);
        Hold(30);
    }

    [Fact]
    public void Two_servers_of_one_map_are_told_apart_by_their_run()
    {
        Assert.True(Verify("emerald", "run 1").ok);
        // The map's name alone does not make two servers the same, so the second run has to wait
        // like any other server.
        Assert.Equal("still docked at emerald", Verify("emerald", "run 2").error);
        Assert.Equal("not your lease", Save("emerald", instance: "run 2").error);
        Assert.True(Save("emerald", instance: "run 1").ok);
        Assert.True(Save("emerald").ok); // an older server sends no run
    }

    [Fact]
    public void Ledger_lines_count_once_however_often_they_are_sent()
    {
        LedgerEntry[] lines = [Line("a"), Line("a"), Line("b"), Line("", reason: "combat")];
        for (var i = 0; i < 2; i++)
            Assert.True(Save("emerald", ledger: lines).ok);
        // Key a was sent four times and b twice, and each is there once. The combat line has no
        // key to recognise it by, so both of its copies stay.
        Assert.Equal(["create:QV-100001", "a", "b", "", ""], Keys());

        // Half a line, as a crash in the middle of writing leaves it. Reopening has to cope with
        // it, and Keys passes over it because it does not end with a brace.
        File.AppendAllText(harbour.PathOf("ledger", "2026-12-22.jsonl"), "{\"atUnixMs\":17");
        harbour.Reopen(afterCrash: true);
        harbour.Pass(14 * 3600); // the next day
        Assert.True(Save("emerald", ledger: [Line("b"), Line("c")]).ok);
        harbour.Pass(9 * 86400);
        harbour.Reopen(afterCrash: true);
        // Nine days and a second crash later b and c are still recognised, and d is the one new
        // line. A ledger of today alone would not be enough to look in.
        Assert.True(Save("emerald", ledger: [Line("b"), Line("c"), Line("d")]).ok);
        Assert.Equal(["create:QV-100001", "a", "b", "", "", "c", "d"], Keys());

        string[] Keys() => [.. harbour.Ledger.Where(line => line.EndsWith('}')).Select(line => Json.Read<LedgerEntry>(line)!.key)];
    }

    [Fact]
    public void When_the_ledger_cannot_be_written_the_old_captain_stays_and_the_save_may_come_again()
    {
        Assert.True(Save("emerald", gold: 10).ok);
        var today = harbour.PathOf("ledger", "2026-12-22.jsonl");
        File.Move(today, today + ".aside");
        Directory.CreateDirectory(today);
        var refused = Aboard(20);
        // A renown that would show in the Hall of Fame if the refused save had been counted.
        refused.renown = 9000;
        Assert.Equal(
            "server error",
            harbour
                .AskAsSeaServer(
                    new()
                    {
                        op = "save",
                        profile = refused,
                        ledger = [Line("a")],
                    }
                )
                .error
        );
        // Say returns the raw answer, in which state is JSON inside a JSON string, hence the
        // backslashes. The total of 0 shows that the refused renown did not get in.
        Assert.Contains("\\\"total\\\":0,", harbour.Say(Json.Write(new ProfileRequest { op = "hall", token = anne.token }) + "\n"));
        Assert.Equal(10, harbour.Stored(anne.uid).gold);
        Directory.Delete(today);
        // The same key has to be accepted now: if the failed try had marked it as written, the
        // line would be missing.
        Assert.True(Save("emerald", gold: 20, ledger: Line("a")).ok);
        Assert.Equal(20, harbour.Stored(anne.uid).gold);
        Assert.Single(harbour.Ledger, line => line.Contains("\"key\":\"a\""));
    }

    [Fact]
    public void A_crash_costs_the_week_no_score()
    {
        string Week() =>
            Json.Read<HallPage>(
                    harbour
                        .Ask(
                            new()
                            {
                                op = "hall",
                                token = anne.token,
                                hallCategory = "damage",
                                hallPeriod = "week",
                            }
                        )
                        .state
                )!
                .me.score.ToString();
        Assert.True(Save("emerald", ledger: [Line("a"), Line("b")]).ok);
        for (var crash = 0; crash < 2; crash++)
        {
            // Each line is worth 100, so the score is 200 after both crashes: nothing is lost, and
            // nothing is added a second time when the office starts.
            harbour.Reopen(afterCrash: true);
            Assert.Equal("200", Week());
        }
        harbour.Pass(30);
        Assert.True(Save("emerald", ledger: Line("c")).ok); // the Hall of Fame is stored behind this one
        // The file is written in the background, so the test waits until it holds the 300 of a, b
        // and c.
        Harbour.Eventually(
            () => File.ReadAllText(harbour.PathOf("settings", "__hall_of_fame__.json")).Contains("\"v\":300"),
            "it never was"
        );
        // This line comes after the stored state. After the crash the score has to be the stored
        // 300 plus 100, without counting a to c again, and an orderly restart keeps it.
        Assert.True(Save("emerald", ledger: Line("d")).ok);
        harbour.Reopen(afterCrash: true);
        Assert.Equal("400", Week());
        harbour.Reopen();
        Assert.Equal("400", Week());
    }

    /// <summary>
    /// The cases are 8 and 40 days ahead and one day back.
    /// </summary>
    [Theory]
    [InlineData(8)]
    [InlineData(40)]
    [InlineData(-1)]
    public void A_wall_clock_that_is_wrong_for_a_while_does_no_lasting_harm(double days)
    {
        var remembered = harbour
            .Ask(
                new()
                {
                    op = "login",
                    user = "Anne",
                    pass = "black pearl",
                    remember = true,
                    device = "the flagship",
                }
            )
            .rememberToken;
        var aboard = Verify("emerald").profile!;
        Assert.True(
            harbour
                .AskAsSeaServer(
                    new()
                    {
                        op = "save",
                        profile = aboard,
                        ledger = [Line("a")],
                    }
                )
                .ok
        );

        harbour.WallClockIsWrongBy(days);
        harbour.Pass(1);
        var during = Verify("emerald").profile!;
        // The wrong date must neither raise nor break the streak, and it must not be noted as a
        // login day.
        Assert.Equal((1, aboard.lastLoginDay), (during.loginStreak, during.lastLoginDay));
        Assert.True(harbour.AskAsSeaServer(new() { op = "rank_run" }).ok); // stores the Hall of Fame without what is past
        // Key a is known from before the clock went wrong, and b is new. Both are sent once more
        // after the clock is right again.
        Assert.True(Save("emerald", ledger: [Line("a"), Line("b")]).ok);
        // With the second before it this makes 3001 seconds, still within the hour for which a
        // jump of the clock counts as an error.
        harbour.Pass(3000);
        Assert.True(harbour.Ask(new() { op = "ping" }).ok);

        harbour.WallClockIsWrongBy(0);
        harbour.Reopen(afterCrash: true);
        Assert.True(Save("emerald", ledger: [Line("a"), Line("b")]).ok);
        // Three lines: Anne's registration, a and b.
        Assert.Equal(3, harbour.Ledger.Length);
        Assert.Equal(1, Verify("emerald").profile!.loginStreak);
        var week = harbour.Ask(
            new()
            {
                op = "hall",
                token = anne.token,
                hallCategory = "damage",
                hallPeriod = "week",
            }
        );
        // Both lines count for this week, b too, although it was sent while the clock was wrong.
        Assert.Equal(200, Json.Read<HallPage>(week.state)!.me.score);
        Assert.True(
            harbour
                .Ask(
                    new()
                    {
                        op = "resume",
                        rememberToken = remembered,
                        device = "the flagship",
                    }
                )
                .ok
        );

        // What lasts is no error.
        harbour.WallClockIsWrongBy(8);
        // Right after the jump the old session still holds. After more than an hour the new time
        // is believed, and by that time the session has run out.
        Assert.True(Verify("emerald").ok);
        harbour.Pass(3601);
        Assert.Equal("invalid session", Verify("emerald").error);
    }

    [Fact]
    public void A_save_cannot_leave_its_folder()
    {
        // The uid becomes part of a file name, and this one would lead out of the profiles folder.
        var request = new ProfileRequest
        {
            op = "save",
            profile = new ProfileData { uid = "../accounts", name = "Mallory" },
        };
        Assert.Equal("server error", harbour.AskAsSeaServer(request).error);
        Assert.Equal("no profile", harbour.AskAsSeaServer(new() { op = "save" }).error);
    }

    [Fact]
    public void Reporting_sea_servers_are_listed_for_twenty_seconds()
    {
        // A heartbeat without a port is refused, as players could not be led to that server.
        Assert.Equal("no port", harbour.AskAsSeaServer(new() { op = "heartbeat" }).error);
        harbour.AskAsSeaServer(
            new()
            {
                op = "heartbeat",
                port = 7777,
                players = -3,
                cap = 64,
            }
        );
        harbour.Pass(19);
        var listed = Assert.Single(harbour.Ask(new() { op = "realms" }).servers);
        // The negative number of players is listed as 0.
        Assert.Equal(("emerald", 7777, 0, 64), (listed.map, listed.port, listed.players, listed.cap));
        // That makes 21 seconds since the heartbeat, one more than a server stays listed, while 19
        // were still fine.
        harbour.Pass(2);
        Assert.Empty(harbour.Ask(new() { op = "realms" }).servers);
    }

    [Fact]
    public void Settings_and_world_documents_are_kept_within_limits()
    {
        ProfileResponse Settings(int length) =>
            harbour.Ask(
                new()
                {
                    op = "settings_save",
                    token = anne.token,
                    state = new string('s', length),
                }
            );
        // 65536 characters is the last length accepted. The refused longer text must leave the
        // stored one in place, which the load after it shows.
        Assert.True(Settings(65536).ok);
        Assert.Equal("settings missing or too large", Settings(65537).error);
        Assert.Equal(65536, harbour.Ask(new() { op = "settings_load", token = anne.token }).state.Length);
        Assert.Equal("invalid session", harbour.Ask(new() { op = "settings_load", token = "stolen" }).error);

        ProfileResponse World(string op, string key, string state = "") =>
            harbour.AskAsSeaServer(
                new()
                {
                    op = op,
                    realm = key,
                    state = state,
                }
            );
        // 96 characters, the longest key allowed, with the three signs that may stand beside
        // letters. One more character or a slash makes it a bad key.
        var key = new string('k', 93) + "._-";
        // A document that was never saved is no error: it loads as an empty state.
        Assert.Equal((true, ""), (World("world_load", key).ok, World("world_load", key).state));
        Assert.True(World("world_save", key, "{\"towers\":3}").ok);
        Assert.Equal("{\"towers\":3}", World("world_load", key).state);
        Assert.Equal("bad key", World("world_load", key + "k").error);
        Assert.Equal("bad key", World("world_save", "../accounts", "x").error);
    }

    /// As when this service has stood still: what its sender has long given up is read after the next one.
    [Fact]
    public void A_world_document_that_comes_late_takes_no_newer_ones_place()
    {
        // Hides the Save of the class. The state names run and number, so a load shows which of
        // the saves was kept.
        ProfileResponse Save(long number, string instance = "this run") =>
            harbour.AskAsSeaServer(
                new()
                {
                    op = "world_save",
                    realm = "islands",
                    number = number,
                    state = $"{instance} {number}",
                },
                instance: instance
            );
        // Repeating number 6 is fine, as with captains, while 5 after 6 is refused and leaves the
        // state of 6.
        Assert.True(Save(5).ok && Save(6).ok && Save(6).ok);
        Assert.Equal("a newer save has arrived", Save(5).error);
        Assert.Equal("this run 6", harbour.AskAsSeaServer(new() { op = "world_load", realm = "islands" }).state);
        // Another run counts from the start again, so its 1 is accepted after the 6 of the run
        // before.
        Assert.True(Save(1, "the next run").ok);
    }

    public void Dispose() => harbour.Dispose();
}
