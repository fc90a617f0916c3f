using System.Diagnostics;
using Harrowdeep.Chat;

namespace Harrowdeep.Benchmarks;

/// Captains who each write forty letters every twenty seconds, all read by all.
static class NetChat
{
    const int Seconds = 20;
    const double Every = 20;

    // Written out: with the game loaded on one side only, the two would not take each other for the same version.
    const string Line = """{"ch":0,"text":"forty letters of what a captain can say."}""";

    public static int Run(int count)
    {
        using var server = Spawned.Server("plain", out var port);
        using var crew = new Crew();
        for (var i = 0; i < count; i++)
            crew.Send(port, "plain");
        crew.Until(() => crew.Clients.All(c => c.IsConnected), 60, "joining");
        var (lines, bytes) = (0L, 0L);
        foreach (var client in crew.Clients)
            client.Messages.HandleOnClient(ChatService.Channel, m =>
            {
                lines++;
                bytes += m.Bytes + m.Name.Length;
            });
        // The first lines make the server compile what it needs.
        for (var i = 0; i < 40; i++)
            crew.Clients[i % count].Messages.ToServer(ChatService.Channel, Line);
        Pass(crew, 4, static _ => { });
        (lines, bytes) = (0, 0);
        var silent = Pass(crew, Seconds, static _ => { }, server);
        var said = 0;
        var talking = Pass(
            crew,
            Seconds,
            now =>
            {
                for (; said < now / Every * count; said++)
                    crew.Clients[said % count].Messages.ToServer(ChatService.Channel, Line);
            },
            server
        );
        Console.WriteLine($"the server's use of one core: silent {silent:F1} %, talking {talking:F1} %");
        Console.WriteLine($"{said} lines said, {lines} messages read, {bytes / 1024.0 / count / Seconds:F1} KB/s a client");
        return 0;
    }

    /// Answers the server's mean use of a core.
    static double Pass(Crew crew, double seconds, Action<double> meanwhile, Spawned? server = null)
    {
        var figures = new HashSet<string>();
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; Thread.Sleep(4))
        {
            crew.Step();
            meanwhile(watch.Elapsed.TotalSeconds);
            if (server != null)
                figures.Add(server.Last("figures"));
        }
        return figures.Select(static line => line.Split("cpu=")[1].Split('%')[0]).Select(double.Parse).DefaultIfEmpty().Average();
    }

    static readonly List<ChatService.Line> waiting = [];

    /// What the sea server does with a line while many talk.
    public static void Answer(NetSession session, NetMessage message)
    {
        var text = ChatService.Filter(ChatService.Clean(Json.Read<ChatService.Send>(message.Text)!.text));
        var line = new ChatService.Line
        {
            from = "Anna Bonny-0001",
            text = text,
            t = ChatService.Now,
        };
        waiting.Add(line);
        if (waiting.Count < ChatService.MostTogether)
            return;
        session.Messages.ToAll(ChatService.Channel, Json.Write(new ChatService.Batch { lines = [.. waiting] }));
        waiting.Clear();
    }
}
