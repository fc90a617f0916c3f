using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Harrowdeep.Tests.Game.Profiles;

/// Stands before a harbour office and hands everything on. Answers to one operation it keeps back when asked to: they come late, or never.
sealed class HoldingRelay : IDisposable
{
    readonly TcpListener door = new(IPAddress.Loopback, 0);
    readonly int office;
    readonly string op;
    TaskCompletionSource<bool>? held;

    public HoldingRelay(int officePort, string op)
    {
        (office, this.op) = (officePort, $"\"op\":\"{op}\"");
        door.Start();
        _ = Task.Run(Open);
    }

    public int Port => ((IPEndPoint)door.LocalEndpoint).Port;

    /// Answers that wait here: the office has done its part.
    public int Waiting { get; private set; }

    public void Hold() => held = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public void LetGo(bool isLost = false)
    {
        var waiting = held!;
        held = null;
        waiting.SetResult(!isLost);
    }

    public void Dispose() => door.Dispose();

    async Task Open()
    {
        try { while (true) _ = Serve(await door.AcceptTcpClientAsync()); }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
    }

    async Task Serve(TcpClient caller)
    {
        using (caller)
        using (var line = new TcpClient("127.0.0.1", office))
        {
            var asked = await new StreamReader(caller.GetStream()).ReadLineAsync();
            await line.GetStream().WriteAsync(Encoding.UTF8.GetBytes(asked + "\n"));
            using var answer = new MemoryStream();
            await line.GetStream().CopyToAsync(answer);
            if (held is { } holding && asked!.Contains(op))
            {
                Waiting++;
                if (!await holding.Task) return;
            }
            await caller.GetStream().WriteAsync(answer.ToArray());
        }
    }
}
