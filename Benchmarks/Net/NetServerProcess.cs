using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// A bare server as a process of its own. It answers "echo", and prints its figures every second.
static class NetServerProcess
{
    static readonly MessageRule any = new("any", 1e6f, 1e6f, NetMessages.LargestToServer);

    public static int Run(int port, string pem)
    {
        var session = NetSession.Current;
        if (pem != "plain")
            session.Identity = new ServerIdentity(File.ReadAllText(pem + ".crt"), File.ReadAllText(pem + ".key"));
        return App.Run(() =>
        {
            session.Messages.HandleOnServer("echo", any, m => session.Messages.ToClient(m.From, "echo", m.Text));
            session.Messages.HandleOnServer(Chat.ChatService.Channel, any, m => NetChat.Answer(session, m));
            session.Messages.HandleOnServer("quit", any, _ =>
            {
                session.Messages.ToAll("last", new string('l', 100_000));
                App.Quit();
            });
            session.Connected += id => Console.WriteLine($"joined {id} {Clock.Real:F2}");
            session.Disconnected += id => Console.WriteLine($"left {id} {Clock.Real:F2}");
            var lines = new HashSet<ulong>();
            session.Traffic += (line, _) => lines.Add(line);
            session.TrafficEnded += line => lines.Remove(line);
            if (!session.StartServer(port, "127.0.0.1"))
            {
                App.Quit(1);
                return;
            }
            Console.WriteLine($"port {session.Port}");
            var isLoaded = CommandLine.Has("--load");
            if (isLoaded)
                Loop.On(Phase.End, new Load(session).Step, 500);
            var process = Process.GetCurrentProcess();
            var (next, frames, cpu, at, made) = (0.0, 0L, 0.0, 0.0, 0L);
            Loop.On(Phase.Update, () =>
            {
                if (Clock.Real < next)
                    return;
                next = Clock.Real + 1;
                process.Refresh();
                var used = process.TotalProcessorTime.TotalSeconds;
                Console.WriteLine(
                    $"figures clients={session.Clients.Count} lines={lines.Count} dropped={session.Dropped}"
                        + $" fps={(Clock.Frame - frames) / (Clock.Real - at):F0} cpu={(used - cpu) / (Clock.Real - at) * 100:F0}%"
                        + $" garbage={(GC.GetTotalAllocatedBytes() - made) / (Clock.Real - at) / 1024:F0}K/s"
                        + $" heap={GC.GetTotalMemory(!isLoaded) / 1024}K resident={process.WorkingSet64 >> 20}M threads={process.Threads.Count}"
                        + $" files={OpenFiles()}"
                );
                (frames, cpu, at, made) = (Clock.Frame, used, Clock.Real, GC.GetTotalAllocatedBytes());
            });
        });
    }

    /// What a sea sends 30 times a second: the poses of forty ships, and a few values.
    sealed class Load(NetSession session)
    {
        const double Tick = 1.0 / 30;
        readonly byte[] poses = new byte[480];
        readonly byte[] values = new byte[60];
        double next;

        public void Step()
        {
            if (Clock.Unscaled < next)
                return;
            next = Math.Max(next + Tick, Clock.Unscaled);
            for (var i = 0; i < session.Clients.Count; i++)
            {
                session.Send(session.Clients[i], Road.Newest, poses);
                session.Send(session.Clients[i], Road.Ordered, values);
            }
        }
    }

    static int OpenFiles() => OperatingSystem.IsLinux() ? Directory.GetFiles("/proc/self/fd").Length : 0;
}

/// A client as a process of its own, to be killed.
static class NetClientProcess
{
    public static int Run(int port, string pem) =>
        App.Run(() =>
        {
            var session = NetSession.Current;
            if (pem != "plain")
                session.Trusted = new TrustedServer(File.ReadAllText(pem + ".crt"), "harrowdeep-sea");
            session.Messages.HandleOnClient("last", m => Console.WriteLine($"read {m.Text.Length}"));
            session.Connected += id => Console.WriteLine($"joined {id}");
            session.Disconnected += _ =>
            {
                Console.WriteLine($"left: {session.DisconnectReason}");
                App.Quit();
            };
            session.StartClient("127.0.0.1", port);
        });
}
