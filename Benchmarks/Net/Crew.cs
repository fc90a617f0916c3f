/*
 * Keeps a group of network clients that the caller moves on by calling Step, alone or through
 * Until, and that leave together at the end.
 */
using System.Diagnostics;

namespace Harrowdeep.Benchmarks;

/// Many clients in this process, each with a socket of its own.
sealed class Crew : IDisposable
{
    readonly List<NetSession> clients = [];

    public IReadOnlyList<NetSession> Clients => clients;

    public NetSession Send(int port, string pem)
    {
        var client = new NetSession();
        if (pem != "plain")
            client.Trusted = new TrustedServer(File.ReadAllText(pem + ".crt"), "harrowdeep-sea");
        client.StartClient("127.0.0.1", port);
        clients.Add(client);
        return client;
    }

    public void Step()
    {
        foreach (var client in clients)
            client.Receive();
        foreach (var client in clients)
            client.SendOut();
    }

    public void Until(Func<bool> condition, double seconds, string what)
    {
        // The condition is asked before the first step, so one that already holds returns at once.
        for (var watch = Stopwatch.StartNew(); !condition(); Thread.Sleep(2))
        {
            if (watch.Elapsed.TotalSeconds > seconds)
                throw new TimeoutException($"{what}: not within {seconds} s");
            Step();
        }
    }

    public void Dismiss()
    {
        foreach (var client in clients)
            client.Shutdown();
        // Leaving takes further steps, so the list is cleared only when no client listens any
        // more. An empty crew passes straight through.
        Until(() => clients.TrueForAll(c => !c.IsListening), 20, "leaving");
        clients.Clear();
    }

    public void Dispose() => Dismiss();
}
