using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Harrowdeep.Tests.Game.Profiles;

/// Stands before a harbour office and hands every request on. Whoever inherits decides which answers come back.
abstract class OfficeRelay : IDisposable
{
    readonly TcpListener door = new(IPAddress.Loopback, 0);
    readonly Func<int> office;

    protected OfficeRelay(Func<int> officePort)
    {
        office = officePort;
        door.Start();
        _ = Task.Run(Open);
    }

    public int Port => ((IPEndPoint)door.LocalEndpoint).Port;

    /// On the way to the office.
    protected virtual Task Comes(string request) => Task.CompletedTask;

    /// The office has done its part; false loses its answer.
    protected abstract Task<bool> Passes(string request);

    public void Dispose() => door.Dispose();

    async Task Open()
    {
        try
        {
            while (true)
                _ = Serve(await door.AcceptTcpClientAsync());
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }
    }

    async Task Serve(TcpClient caller)
    {
        using (caller)
            try
            {
                if (await new StreamReader(caller.GetStream()).ReadLineAsync() is not { } request)
                    return;
                await Comes(request);
                using var line = new TcpClient("127.0.0.1", office());
                await line.GetStream().WriteAsync(Encoding.UTF8.GetBytes(request + "\n"));
                using var answer = new MemoryStream();
                await line.GetStream().CopyToAsync(answer);
                if (await Passes(request))
                    await caller.GetStream().WriteAsync(answer.ToArray());
            }
            catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException) { } // the office is closed
    }
}
