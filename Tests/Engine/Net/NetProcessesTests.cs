/*
 * Checks what clients see of a shared ship when the server and each client run in a process of
 * their own. The one ordinary test starts the test program again as the server, which starts it
 * once more for each client, handing over role, name and port by command line and environment. The
 * server then changes, hides and shows the ship, while each client gathers its ships' diaries and
 * prints them when the session ends. The server compares those outputs line by line, and its exit
 * code carries the verdict back.
 */
using System.Diagnostics;
using System.Text;

namespace Harrowdeep.Tests;

/// A server and its clients in processes of their own: everything that is shared, each seen on the right side only.
[Collection("Engine")]
public sealed class NetProcessesTests
{
    const string PortName = "TEST_SEA_PORT",
        NameName = "TEST_SEA_CLIENT";

    /// This process has met other tests' templates: the server would not let the clients in.
    [Fact]
    public void Two_clients_and_a_late_one_see_what_is_theirs_to_see()
    {
        using var server = Start(nameof(Server_process));
        // Reading to the end comes before waiting: a server that filled the pipe would block on
        // it, and WaitForExit would never return.
        var said = server.StandardOutput.ReadToEnd();
        server.WaitForExit();
        Assert.True(server.ExitCode == 0, said);
    }

    /// What the first process runs: not a test by itself.
    [Fact(Explicit = true)]
    public void Server_process()
    {
        Prepare();
        var numbers = new Dictionary<string, ulong>();
        using var peers = new Peers(server =>
            server.Approve = approval =>
            {
                numbers[Encoding.UTF8.GetString(approval.Payload)] = approval.Client;
                approval.Admit();
            }
        );
        var session = peers.Server;
        using var world = new NetWorld(session);
        Process Client(string name)
        {
            var client = Start(nameof(Client_process), name, session.Port);
            // Goes on once the server has been asked about this name, so Anna and Berta have their
            // numbers before the ship is launched.
            Frames(session, () => numbers.ContainsKey(name));
            return client;
        }

        var (anna, berta) = (Client("Anna"), Client("Berta"));
        var ship = NetTemplates.Create(NetSea.Ship).Get<TestShip>()!;
        ship.Object.Name = "Sloop";
        ship.Net.SpawnAsPlayer(numbers["Anna"]);
        ship.Gold = 7;
        // Anna's shot proves that her client has the ship, so the values set below reach her as
        // changes and not as part of the spawn.
        Frames(session, () => ship.Diary.Exists(line => line.StartsWith("fire")));
        ship.Hull = 50;
        ship.Gold = 8;
        ship.Counts.Add(3);
        ship.VolleyClientRpc(1, 2, 3, "round");
        ship.NoticeClientRpc("yours", true);
        ship.LogbookClientRpc(new ToClient(numbers["Berta"]), new byte[32000]);
        Frames(session);
        ship.Net.Hide(numbers["Berta"]);
        Frames(session);
        // Set while the ship is hidden from Berta: she gets no "hull 50>20", but a second spawn
        // line that already says hull 20.
        ship.Hull = 20;
        var late = Client("Late");
        ship.Net.Show(numbers["Berta"]);
        Frames(session);
        session.Shutdown();
        Frames(session, () => !session.IsListening);

        Assert.Equal($"fire by {numbers["Anna"]} at 5 6", Assert.Single(ship.Diary, line => line.StartsWith("fire")));
        const string hull = "hull 100>50",
            count = "count 0 0>3",
            volley = "volley 1 2 3 round with hull 50";
        // Gold is for the owner's eyes: Anna's spawn line says 7, while Berta and Late read 0.
        const string first = "spawn Sloop hull 100 gold",
            again = "spawn Sloop hull 20 gold 0 counts 3",
            end = "despawn";
        Assert.Equal([$"{first} 7 counts", hull, count, "gold 7>8", volley, "notice yours True", "hull 50>20", end], Diary(anna));
        Assert.Equal([$"{first} 0 counts", hull, count, volley, "page of 32000", end, again, end], Diary(berta));
        Assert.Equal([again, end], Diary(late));
    }

    /// What the others run.
    [Fact(Explicit = true)]
    public void Client_process()
    {
        Prepare();
        var session = new NetSession();
        using var world = new NetWorld(session);
        var (name, port) = (Environment.GetEnvironmentVariable(NameName)!, Environment.GetEnvironmentVariable(PortName)!);
        Assert.True(session.StartClient("127.0.0.1", int.Parse(port), Encoding.UTF8.GetBytes(name)));
        var ships = new List<TestShip>();
        Frames(session, () =>
        {
            foreach (var ship in Live.All<TestShip>())
            {
                if (ships.Contains(ship))
                    continue;
                ships.Add(ship);
                ship.FireServerRpc(5, 6); // heard from the owner alone
            }
            return !session.IsListening;
        });
        foreach (var line in ships.SelectMany(ship => ship.Diary))
            Console.WriteLine("diary " + line);
    }

    static void Prepare()
    {
        App.Install();
        NetTemplates.Register(NetSea.Ship, ship => ship.Add<TestShip>());
    }

    static Process Start(string role, string name = "", int port = 0) =>
        Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, ["-method", "*" + role, "-explicit", "only", "-noColor"])
            {
                RedirectStandardOutput = true,
                Environment = { [PortName] = port.ToString(), [NameName] = name },
            }
        )!;

    static string[] Diary(Process client)
    {
        using (client)
        {
            // Returns only when the client has closed its output. The prefix tells diary lines
            // from the test runner's own: "diary hull 100>50" becomes "hull 100>50".
            var lines = client.StandardOutput.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries);
            return [.. lines.Where(line => line.StartsWith("diary ")).Select(line => line["diary ".Length..])];
        }
    }

    /// Until something is true, or for half a second.
    static void Frames(NetSession session, Func<bool>? until = null)
    {
        // A condition gets 20 seconds, and if it is still false then, the assertion below fails;
        // the plain half second cannot fail. The condition is called before each pass and once
        // more at the end, so it must bear being repeated.
        var end = Environment.TickCount64 + (until == null ? 500 : 20_000);
        while (until?.Invoke() != true && Environment.TickCount64 < end)
        {
            session.Receive();
            Loop.Frame();
            session.SendOut();
            Thread.Sleep(5);
        }
        Assert.True(until == null || until());
    }
}
