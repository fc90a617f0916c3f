/*
 * Checks how the office keeps sea servers apart and carries orders between them and the operators.
 * Report is a server's regular message: it tells which events are running, brings results and
 * returns the commands that wait. Claim and the world save inside one test compete for events,
 * while Order and State are the operators' side. A server process is known by its instance and its
 * port, so two instances on one port are two runs. Leases and silences are measured by
 * harbour.Pass in seconds, which makes the order of reports and pauses matter.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;

namespace Harrowdeep.Tests.Game.Profiles;

/// The meeting point of sea servers and operators.
[Collection("Engine")]
public sealed class OpsHubTests : IDisposable
{
    /// <summary>
    /// Just the raid is active. The hunt is completed, so reporting it must not keep others from
    /// claiming it.
    /// </summary>
    const string Live = """{"events":[{"eventId":"raid","state":"Active"},{"eventId":"hunt","state":"Completed"}]}""";

    readonly Harbour harbour = new();

    public void Dispose() => harbour.Dispose();

    string Secret => File.ReadAllText(Path.Combine(harbour.Root, "config/ops.local.json")).Split('"')[3];

    /// <summary>
    /// With the default snapshot a server says that it runs no events. The reply carries the
    /// waiting commands and how soon to report again.
    /// </summary>
    ProfileResponse Report(string instance, string snapshot = "{}", int port = 7777, params OpsCommand[] results) =>
        harbour.AskAsSeaServer(
            new()
            {
                op = "ops_snapshot",
                port = port,
                snapshot = snapshot,
                results = [.. results],
            },
            instance: instance
        );

    /// <summary>
    /// Returns the refusal, so an empty text means the claim was granted.
    /// </summary>
    string Claim(string instance, string eventId = "raid") =>
        harbour
            .AskAsSeaServer(
                new()
                {
                    op = "event_claim",
                    realm = "emerald_7777",
                    eventId = eventId,
                },
                instance: instance
            )
            .error;

    /// <summary>
    /// Port 0 addresses all live servers, any other number the one on that port.
    /// </summary>
    ProfileResponse Order(string line, int port = 7777) =>
        harbour.Ask(
            new()
            {
                op = "ops_command",
                secret = Secret,
                line = line,
                port = port,
                by = "Kim",
            }
        );

    /// <summary>
    /// Asks the office anew at each reading.
    /// </summary>
    OpsState State => Json.Read<OpsState>(harbour.Ask(new() { op = "ops_state", secret = Secret }).state)!;

    [Fact]
    public void An_event_belongs_to_the_server_that_reports_it()
    {
        const string taken = "raid already runs on another server process of realm emerald_7777";
        Assert.Equal("", Claim("first"));
        // An empty report straight after the claim must not give the raid up.
        Report("first"); // on its way before the claim was answered
        Assert.Equal(taken, Claim("second"));
        // A hundred seconds in all, far longer than a lease lasts unrenewed. The first server
        // keeps the raid by reporting it, and the second can't win it by reporting the same.
        for (var i = 0; i < 20; i++)
        {
            harbour.Pass(5);
            Report("first", Live);
            Report("second", Live); // took it while the office was away
        }
        Assert.Equal(taken, Claim("second"));
        // leases.json is held by somebody else while the office starts, and the owner must be
        // known all the same.
        using (Scanner.Holds(Path.Combine(harbour.Root, "data/events/leases.json")))
            harbour.Reopen(afterCrash: true);
        Assert.Equal(taken, Claim("second"));
        Report("first", Live);
        // After 29 silent seconds the raid is still taken, after 31 it is free. The refused claim
        // in between does not prolong the lease.
        harbour.Pass(29);
        Assert.Equal(taken, Claim("second"));
        harbour.Pass(2);
        Assert.Equal("", Claim("second"));
        harbour.Pass(6);
        Report("second", Live);
        Assert.Equal(taken, Claim("first"));
        // Now the claim is more than six seconds old, so a report without the raid gives it up at
        // once.
        Report("second");
        Assert.Equal("", Claim("first"));
        Assert.Equal("", Claim("second", "hunt"));
    }

    [Fact]
    public void Of_two_servers_that_waited_for_a_dead_one_the_first_to_write_goes_on()
    {
        bool Writes(string instance) =>
            harbour
                .AskAsSeaServer(
                    new()
                    {
                        op = "world_save",
                        realm = "islands",
                        state = "{}",
                        claim = "emerald_7777|raid",
                    },
                    instance: instance
                )
                .ok;
        Assert.Equal("", Claim("dead"));
        // While the dead server's lease runs, nobody else may write. Both return false, so both
        // are really tried.
        Assert.False(Writes("second") || Writes("third"));
        harbour.Pass(31);
        // The order counts: the second server's write wins it the event, which shuts the third out
        // and lets the second write again.
        Assert.True(Writes("second") && !Writes("third") && Writes("second"));
        Assert.NotEqual("", Claim("third"));
        harbour.Reopen(afterCrash: true);
        // Whoever owns the event may claim it again, even after a crash, so the win must have been
        // written down.
        Assert.Equal("", Claim("second"));
    }

    [Fact]
    public void Two_servers_with_one_port_are_told_from_one_that_starts_again()
    {
        // Each new instance takes over and the one before it stays silent, which is how restarts
        // look.
        foreach (var instance in (string[])["first", "first", "again", "again", "once more"])
            Report(instance);
        Assert.DoesNotContain("--port-offset", harbour.Said);
        // An instance that speaks up again after its successor did means that both are running.
        Report("again");
        Assert.Contains("two sea servers report on port 7777", harbour.Said);
    }

    [Fact]
    public void A_command_reaches_its_server_until_the_result_is_there()
    {
        Assert.Equal("no server on port 7777", Order("list").error);
        Assert.Equal(2000, Report("first").pollMs);
        harbour.Pass(21);
        // 21 seconds without a report and the server no longer counts as live. For port 0 that is
        // told in the command's result, not as an error.
        Assert.Equal("no live server", Order("list", 0).commands[0].result);
        Report("first");
        Report("other", port: 7778);
        var id = Order("list").commands[0].id;
        Assert.Equal("sent to 2 server(s): 7777, 7778", Order("announce Ahoy", 0).commands[0].result);

        Report("first");
        // Commands come again with each report until their result is in, since a reply may get
        // lost on the way. While some wait, the server is asked to report every 250 ms instead of
        // every 2000.
        var reply = Report("first");
        Assert.Equal(250, reply.pollMs);
        Assert.Equal(["list", "announce Ahoy"], reply.commands.Select(static command => command.line));
        reply = Report("first", results: new OpsCommand { id = id, result = "raid  enabled" });
        Assert.Equal("announce Ahoy", Assert.Single(reply.commands).line);
        Assert.Contains(State.commands, command => command.id == id && command is { status: "done", result: "raid  enabled", by: "Kim" });
        Assert.Equal([7777, 7778], State.servers.Select(static server => server.port));

        // A server runs a number once: it must not come back.
        harbour.Reopen(afterCrash: true);
        Report("first");
        // Numbers must go on past those given out before the crash, the announcement's included.
        Assert.True(Order("list").commands[0].id > id + 3);
    }

    [Fact]
    public void What_one_run_of_a_server_has_got_no_other_gets()
    {
        Report("first");
        var (held, next) = (Order("gold Anna +1000 sorry").commands[0].id, 0);
        Assert.Single(Report("first").commands);
        // The second run gets nothing: the first may already have paid out the gold, and Anna
        // would get it twice.
        Assert.Empty(Report("second").commands);
        harbour.Pass(9);
        Assert.Equal("sent", State.commands[^1].status);
        next = Order("list").commands[0].id;
        // New orders go to the run that reports now, while the held one stays with the first.
        Assert.Equal(next, Assert.Single(Report("second").commands).id);
        harbour.Pass(2);
        Assert.Equal(
            ("failed", "failed: the sea server fell silent; it may have been carried out"),
            State.commands.Where(command => command.id == held).Select(static command => (command.status, command.result)).Single()
        );
        // A result that comes after all still counts and turns "failed" into "done".
        Report("first", results: new OpsCommand { id = held, result = "Anna: gold 0 -> 1 000" });
        Assert.Equal("done", State.commands.Single(command => command.id == held).status);
    }

    [Fact]
    public void Long_results_leave_room_for_others()
    {
        Report("first");
        // Quotes need escaping in JSON, so each page takes up at least twice its length on the
        // way.
        var page = new string('"', 300_000);
        for (var i = 0; i < 30; i++)
        {
            var id = Order("tune get items").commands[0].id;
            Report("first", results: new OpsCommand { id = id, result = page });
        }
        Assert.Equal(page, State.commands[^1].result);
        // The newest result stays whole, and the oldest is cut to 2000 characters to make room.
        Assert.Equal(2000, State.commands[0].result.Length);
    }

    [Fact]
    public void Only_operators_command_and_only_so_much()
    {
        Assert.Equal(
            "forbidden",
            harbour
                .Ask(
                    new()
                    {
                        op = "ops_command",
                        secret = Harbour.Secret,
                        line = "list",
                    }
                )
                .error
        );
        Assert.Equal("forbidden", harbour.Ask(new() { op = "ops_state" }).error);
        // The operators' secret does not open what belongs to sea servers either.
        Assert.Equal("forbidden", harbour.Ask(new() { op = "event_claim", secret = Secret }).error);
        Assert.Equal("bad command", Order("  ", 0).error);
        Assert.Equal("command too long (250 characters)", Order(new string('a', 250), 0).error);
        // The limit depends on the command: 250 characters are too many for an ordinary one but
        // fine for this one.
        Assert.True(Order("crusade config ".PadRight(250, '1'), 0).ok);
    }

    [Fact]
    public void A_realm_finds_its_copy_again()
    {
        ProfileResponse Ask(string op, string realm, string state = "") =>
            harbour.AskAsSeaServer(
                new()
                {
                    op = op,
                    realm = realm,
                    state = state,
                }
            );
        // A realm without a copy gets an empty state and no error.
        Assert.Equal("", Ask("event_load", "emerald_7777").state);
        Assert.True(Ask("event_store", "emerald_7777", "{1}").ok);
        Assert.Equal("{1}", Ask("event_load", "emerald_7777").state);
        // A realm name that reads like a path is refused, and so is an empty one.
        Assert.Equal("bad realm", Ask("event_store", "../profiles/QV-1", "{}").error);
        Assert.Equal("bad realm", Ask("event_load", "").error);
    }
}
