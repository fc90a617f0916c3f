using System.Net;
using System.Net.Sockets;

namespace Harrowdeep.Tests.Game.Profiles;

/// Stands before a harbour office and hands everything on, but every third answer gets lost: the order was carried out, and nobody hears of it.
sealed class LossyRelay : IDisposable
{
    readonly TcpListener door = new(IPAddress.Loopback, 0);
    readonly Func<int> office;
    int answers;

    public LossyRelay(Func<int> officePort)
    {
        office = officePort;
        door.Start();
        _ = Task.Run(Open);
    }

    public int Port => ((IPEndPoint)door.LocalEndpoint).Port;
    public int Lost { get; private set; }
    public bool LosesAnswers { get; set; } = true;

    public void Dispose() => door.Dispose();

    async Task Open()
    {
        try { while (true) _ = Serve(await door.AcceptTcpClientAsync()); }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
    }

    async Task Serve(TcpClient caller)
    {
        using (caller)
            try
            {
                using var line = new TcpClient("127.0.0.1", office());
                var asking = caller.GetStream().CopyToAsync(line.GetStream());
                using var answer = new MemoryStream();
                await line.GetStream().CopyToAsync(answer);
                if (Interlocked.Increment(ref answers) % 3 == 0 && LosesAnswers) Lost++;
                else await caller.GetStream().WriteAsync(answer.ToArray());
                caller.Dispose();
                await asking;
            }
            catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException) { }       // the office is closed
    }
}
