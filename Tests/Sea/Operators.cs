/*
 * Plays an operator against running sea servers and their profile service, the office, all held by
 * one Waters. Orders go to the office through Orders, the sea servers carry them out, and State
 * reads back what became of them; Stored and Ledger show what was kept. Captain Anna is a Trader
 * whose connection moves on when Until steps her, so waits on her go through Until. Tests kill or
 * restart the office or the sea halfway and compare what was promised with what is stored. Dispose
 * then searches the files left behind for the two secrets.
 */
using System.Diagnostics;
using System.Text.Json;
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;

namespace Harrowdeep.Tests.Sea;

/// Whoever runs a sea: what he sees, what he orders, and what survives a kill in the midst of it.
public sealed class Operators : IDisposable
{
    /// <summary>
    /// The test framework builds a new instance of this class for each test, so no test meets the
    /// waters or the captain of another.
    /// </summary>
    readonly Waters waters = new("--linger-seconds", "0");
    Trader? captain;

    public void Dispose()
    {
        // The waters are closed before the search, so that what is written on closing is read too;
        // the folder has to outlast that call.
        captain?.Dispose();
        waters.Dispose();
        // Whatever was played: neither secret stands anywhere that others read.
        foreach (
            var file in Directory.GetFiles(
                waters.Folder,
                "*",
                new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint }
            )
        )
            if (!file.Contains("/Server/config/"))
            {
                // By default such a listing passes over hidden and system files. Naming
                // ReparsePoint alone brings those in and still leaves links unfollowed.
                var text = File.ReadAllText(file);
                Assert.False(text.Contains(waters.OperatorSecret) || text.Contains(waters.ServerSecret), $"{file} tells a secret");
            }
    }

    /// <summary>
    /// Each access asks the office again, so two reads in a row may differ, and a condition given
    /// to Until sees fresh news on each round.
    /// </summary>
    OpsState State
    {
        get
        {
            var state = waters.Operator("ops_state").state;
            Assert.DoesNotContain(waters.OperatorSecret, state);
            Assert.DoesNotContain(waters.ServerSecret, state);
            return Json.Read<OpsState>(state)!;
        }
    }

    /// <summary>
    /// Evaluated on each access: a test that needs the amount from before must keep it in a local
    /// first.
    /// </summary>
    ProfileData Stored => waters.Stored("Anna");

    IEnumerable<LedgerEntry> Ledger => waters.Ledger;

    /// <summary>
    /// Gives back the first command that the office made of the line. For a named port that is the
    /// one whose fate can be followed by its id; for port 0 the answers of the seas carry higher
    /// ids.
    /// </summary>
    OpsCommand Orders(string line, int port)
    {
        var reply = waters.Operator("ops_command", new() { line = line, port = port });
        Assert.True(reply.ok, reply.error);
        return reply.commands[0];
    }

    /// Anna puts to sea, in the session that she has.
    void Sails()
    {
        captain?.Dispose();
        captain = new Trader("Anna", waters.TokenOf("Anna"), waters.ConfigHash);
        captain.SignsIn(waters.SeaPort);
        Until(() => captain.IsAtSea, "Anna did not come to sea", 20);
    }

    /// <summary>
    /// Polls about every 5 ms and steps the captain between two looks; without that step nothing
    /// she waits for would arrive. A condition that holds at the outset passes without any step,
    /// and the time allowed is stretched by SeaProcess.Patience.
    /// </summary>
    void Until(Func<bool> isTrue, string otherwise, double within = 10)
    {
        for (var watch = Stopwatch.StartNew(); !isTrue(); Thread.Sleep(5))
        {
            captain?.Step();
            Assert.True(watch.Elapsed.TotalSeconds < within * SeaProcess.Patience, $"{otherwise}\n{captain?.Farewell}");
        }
    }

    [Fact]
    public void An_operator_sees_two_seas_and_orders_both_also_after_a_restart_of_the_office()
    {
        _ = waters.Sea;
        var second = waters.OpenSecondSea(out var secondPort);
        // A server can be listed before its snapshot has anything in it, so the uptime is waited
        // for as well as the count.
        Until(
            () => State.servers is { Count: 2 } both && both.TrueForAll(static server => server.snapshot.Contains("\"uptime\"")),
            "Not both reported"
        );
        OrdersBoth("list", 3);
        OrdersBoth("announce Ahoy", 1);
        // The seas run on while the office is replaced. After five seconds of grace they must have
        // found the new one, for the next list has to be answered within three.
        waters.Profiles.Dispose();
        waters.OpenProfiles();
        Thread.Sleep(5000);
        OrdersBoth("list", 3);
        OrdersBoth("maps", 1);

        var (watch, before) = (Stopwatch.StartNew(), waters.Sea.CpuSeconds);
        Thread.Sleep(6000);
        // CPU seconds over elapsed seconds, in percent: 1.5 s used in 6 s makes 25, and a reported
        // value from 10 to 40 would pass.
        var used = (waters.Sea.CpuSeconds - before) / watch.Elapsed.TotalSeconds * 100;
        var server = State.servers.Single(server => server.port == waters.SeaPort);
        var health = Json.Read<OpsSnapshot>(server.snapshot)!.server;
        Assert.InRange(server.age, 0, 3);
        Assert.InRange(health.cpu, used - 15, used + 15);
        Assert.InRange(health.ramMb, waters.Sea.Megabytes * 0.9, waters.Sea.Megabytes * 1.1);
        Assert.Equal((0, "ok"), (health.errors, health.status));

        // Only ids above that of the order count, which keeps out the answers to an earlier
        // "list". The extra second after the second answer gives a surplus one time to show, and
        // the ports must then be one of each sea.
        void OrdersBoth(string line, double within)
        {
            var since = Orders(line, 0).id;
            Until(() => Results().Length == 2, $"\"{line}\" was not answered in time", within);
            Thread.Sleep(1000);
            int[] both = [waters.SeaPort, secondPort];
            Assert.Equal(both.Order(), Results().Select(static command => command.port).Order());
            OpsCommand[] Results() => [.. State.commands.Where(command => command.id > since && command.status == "done")];
        }
        // Exactly one such line in each log: the new office must not have the announcement carried
        // out again.
        foreach (var sea in (SeaProcess[])[waters.Sea, second])
            Assert.Single(sea.Log.Split('\n'), static line => line.Contains("Events command by monitor:Kim: announce Ahoy"));
    }

    [Fact]
    public void Numbers_that_an_operator_has_set_are_those_of_the_ships_after_a_restart_on_his_sea_alone()
    {
        Assert.Contains("hp = 7777", waters.Commands("tune set npcs reefcoil hp 7777"));
        waters.RestartSea();
        // The restarted sea has to find its number again by itself, while the second one, opened
        // afterwards, starts with none.
        waters.Sea.Says("Server tunables: 1 override(s)");
        waters.OpenSecondSea(out var secondPort).Says("Server tunables: 0 override(s)");
        Until(() => HullOf(waters.SeaPort) > 0 && HullOf(secondPort) > 0, "Not both reported", 30);
        var multiplier = new GameBalanceSettings().npcHpMultiplier;
        // The override replaces the catalog's hull and the balance multiplier still applies on
        // top: with a multiplier of 2, 7777 would become 15554.
        Assert.Equal(7777 * multiplier, HullOf(waters.SeaPort));
        Assert.Equal(NpcCatalog.Get("reefcoil")!.hp * multiplier, HullOf(secondPort));

        // Zero stands for a sea that has not reported or shows no reefcoil yet, which keeps Until
        // waiting.
        float HullOf(int port) =>
            State.servers.Find(server => server.port == port) is { } server
                ? Json.Read<OpsSnapshot>(server.snapshot)!.npcs.Find(static npc => npc.type == "reefcoil")?.maxHp ?? 0
                : 0;
    }

    [Fact]
    public void Gold_comes_once_or_not_at_all_when_the_server_is_killed_as_it_gives()
    {
        _ = waters.Captain("Anna");
        _ = waters.Sea;
        var (start, promised) = (Stored.gold, 0);
        // Milliseconds between order and kill. With a question every 250 ms, a kill after 0 to 150
        // can come before the order is fetched, one after 260 or more probably comes later.
        foreach (var delay in (int[])[0, 60, 150, 260, 400, 900])
        {
            Sails();
            // A fresh age is asked for because the entry may still be that of the server killed in
            // the round before.
            Until(() => State.servers.Exists(server => server.port == waters.SeaPort && server.age < 1), "The sea does not report");
            Orders("list", waters.SeaPort); // from now on it asks four times a second
            Thread.Sleep(600);
            var id = Orders("gold Anna +1000 sorry", waters.SeaPort).id;
            Thread.Sleep(delay);
            waters.CrashSea();
            // doneAt is filled for failures as well as for success, so this waits for any verdict.
            Until(() => State.commands.Single(command => command.id == id).doneAt.Length > 0, "The office does not give up on it", 20);
            var told = State.commands.Single(command => command.id == id);
            // The killed server hadn't asked yet, and the next one doesn't have her; or nobody knows; or she has it.
            var isUnsure = told.result.Contains("it may have been carried out");
            Assert.True(told.status == "done" || isUnsure || told.result.StartsWith("no captain 'Anna'"), told.result);
            if (told.status == "done")
                promised++;
        }
        // An order may have been carried out though its answer was lost, so there may be more
        // lines than promises, never fewer: 4 promised and 5 booked is right. At least one must
        // have arrived, or the test would prove nothing.
        var lines = Ledger.Count(static line => line.reason == "admin_gold");
        Assert.InRange(lines, Math.Max(1, promised), 6);
        // Purse, logbook and ledger must tell the same story: 5 ledger lines mean 5000 more gold
        // and 5 entries.
        Assert.Equal(
            (start + 1000 * lines, lines),
            (Stored.gold, Stored.logbook.Count(static entry => entry.text.Contains("Reason: Admin")))
        );
    }

    [Fact]
    public void A_banned_captain_sails_until_he_is_kicked_and_comes_back_only_with_a_pardon()
    {
        _ = waters.Captain("Anna");
        _ = waters.Sea;
        // Kept from before the ban, since IsRefused has to come back with this very session and
        // not with a later one.
        var session = waters.TokenOf("Anna");
        Sails();
        var ban = waters
            .Operator(
                "admin_ban",
                new()
                {
                    uid = "Anna",
                    minutes = 90,
                    reason = "fire ships",
                }
            )
            .state;
        Assert.StartsWith("This captain is banned until ", ban);
        // The ban alone does not take her off the sea; that needs the kick below.
        Assert.True(captain!.IsAtSea);
        Until(() => State.servers.Count > 0, "The sea does not report");
        Orders("kick Anna fire ships", waters.SeaPort);
        Until(() => !captain.IsAtSea, "She was not kicked");
        Assert.Contains("Removed from the sea by an admin", captain.Farewell);
        // The second round meets an office that was killed and opened again, so the ban must have
        // been stored. Its text is compared whole: the end of the ban may not move.
        foreach (var _ in (bool[])[false, true])
        {
            Assert.Equal(ban, AsIs.Unwrap(waters.SignsIn("Anna").error));
            IsRefused();
            waters.Profiles.Dispose(); // killed
            waters.OpenProfiles();
        }
        Assert.True(waters.Operator("admin_unban", new() { uid = "Anna" }).ok);
        // The pardon does not revive the old session; she has to sign in for a new one before she
        // sails.
        IsRefused();
        Assert.True(waters.SignsIn("Anna").ok);
        Sails();

        void IsRefused()
        {
            captain.Dispose();
            captain = new Trader("Anna", session, waters.ConfigHash);
            captain.SignsIn(waters.SeaPort);
            Until(() => captain.IsAshore, "The old session got an answer");
            Assert.Equal("invalid session", captain.Farewell);
        }
    }

    [Fact]
    public void What_was_given_ashore_outlives_the_save_that_a_server_kept_through_an_outage()
    {
        _ = waters.Captain("Anna");
        _ = waters.Sea;
        Sails();
        ProfileRequest Gift(string item, long amount) =>
            new()
            {
                uid = "Anna",
                item = item,
                amount = amount,
                reason = "sorry",
            };
        // While she is at sea the office refuses to edit her, so these 5 must appear in none of
        // the sums below.
        Assert.StartsWith("at sea on emerald", waters.Operator("admin_edit", Gift("", 5)).error);
        var (gold, hollow) = (Stored.gold, Stored.Count("hollow"));
        waters.Profiles.Dispose(); // killed, and away for longer than the sea server waits at its end
        waters.RestartSea(meanwhile: () =>
        {
            waters.OpenProfiles();
            // Refused attempts change nothing and the first accepted one ends the loop, so however
            // often it asks, the 5000 are given once.
            Until(() => waters.Operator("admin_edit", Gift("", 5000)).ok, "She is at sea for ever", 90);
            Assert.True(waters.Operator("admin_edit", Gift("hollow", 77)).ok);
            Assert.True(waters.Operator("admin_design", Gift("ev_unity", 1)).ok);
        });
        waters.Sea.Says("was not sent yet: it goes out now");
        // Three gifts were accepted ashore: gold, shot and a design. The save sent late is older
        // than they are and would wipe them out if it simply replaced the profile.
        waters.Profiles.Says("keeps what was changed ashore (3)");
        Sails();
        captain!.AsksForSnapshot();
        Until(() => captain.Snapshot != null, "She does not see what she has");
        var now = captain.Snapshot!;
        Assert.Equal(
            (gold + 5000, hollow + 77, true, 3),
            (
                now.gold,
                now.Count("hollow"),
                now.designs.Contains("ev_unity"),
                Stored.logbook.Count(static entry => entry.text.Contains("Reason: Admin"))
            )
        );
        Assert.Equal(3, Ledger.Count(static line => line.server == "admin"));
    }

    [Fact]
    public void Forged_requests_are_refused_and_in_the_end_cut_off()
    {
        _ = waters.Captain("Anna");
        _ = waters.Sea;
        Sails();
        for (var i = 0; i < 4000 && captain!.IsAtSea; i++)
        {
            // The line breaks are followed by text that looks like an audit entry and like a log
            // line. Written out raw, they would pass for entries of their own.
            captain.Says(
                AdminRequest.Channel,
                Json.Write(
                    new AdminRequest
                    {
                        rid = i,
                        op = "cmd",
                        line = $"gold Anna +{i} me\n{{\"who\":\"forged\"}}\n[Harrowdeep] forged",
                    }
                )
            );
            captain.Step();
            Thread.Sleep(1);
        }
        Until(() => !captain!.IsAtSea, "The flood was not cut off");
        Assert.NotEmpty(captain!.AdminReplies);
        Assert.All(captain.AdminReplies, static reply => Assert.Equal((false, "Admins only."), (reply.ok, reply.text)));
        // The server must have survived the flood and end with code 0; the audit is read after
        // that.
        Assert.Equal(0, waters.Sea.Ends());
        var audit = File.ReadAllLines(Assert.Single(Directory.GetFiles(Path.Combine(waters.Data, "events"), "admin_audit*.log")));
        // One line for the whole flood, and it must parse as JSON, so the line breaks in it were
        // escaped.
        Assert.Single(audit);
        Assert.All(audit, static line => JsonDocument.Parse(line));
        Assert.DoesNotContain("\n[Harrowdeep] forged", waters.Sea.Log);
    }
}
