using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Harrowdeep.Engine;

/// The client's side: the way to the server and back.
public sealed partial class NetSession
{
    /// What a client sends in long texts a second: honest ones stay far below what a server takes for a flood.
    const double UploadRate = 48 * 1024;

    /// Why a client was disconnected when nothing was heard from the other side.
    public const string NoAnswer = "The server does not answer.";

    const string LineLost = "The connection to the server was lost.";

    readonly NetClock clock = new();
    Task<(IPEndPoint? Server, string? Failure)>? opening;
    byte[] hello = [];
    bool hasEnded;

    /// Where a client's server is, once it was found.
    public IPEndPoint? Server { get; private set; }

    /// Seconds to the server and back, at their best of late.
    public double RoundTrip => clock.RoundTrip;

    /// Starts the way to a server: look-up, encryption, request, approval. It ends in Connected or in Disconnected.
    /// False when a session runs already or no socket can be had.
    public bool StartClient(string address, int port, ReadOnlySpan<byte> payload = default)
    {
        if (payload.Length > Hello.LargestPayload)
            throw new ArgumentException($"A payload has at most {Hello.LargestPayload} bytes.");
        if (IsListening)
            return false;
        Wire newWire = Trusted == null ? new PlainWire() : new SecureWire(null);
        if (!Open(Role.Client, newWire, IPAddress.Any, 0))
            return false;
        hello = Hello.Write(ConfigHash, payload);
        hasEnded = false;
        var (trusted, avoid) = (Trusted, Avoid);
        opening = Task.Run(() => Reach(address, port, newWire as SecureWire, trusted, avoid));
        return true;
    }

    static async Task<(IPEndPoint?, string?)> Reach(
        string address,
        int port,
        SecureWire? secure,
        TrustedServer? trusted,
        Func<IPAddress, string?>? avoid
    )
    {
        IPAddress? ip;
        try
        {
            ip = Array.Find(await Dns.GetHostAddressesAsync(address), a => a.AddressFamily == AddressFamily.InterNetwork);
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            ip = null;
        }
        if (ip == null)
            return (null, $"There is no server named {address}.");
        if (avoid?.Invoke(ip) is { } reason)
            return (null, reason);
        var server = new IPEndPoint(ip, port);
        return (server, secure == null ? null : await secure.Reach(server, trusted!));
    }

    /// Every frame of a client.
    void Progress()
    {
        if (opening is { IsCompleted: true })
        {
            var (server, failure) = opening.IsCompletedSuccessfully ? opening.Result : (null, "No way to the server was found.");
            if (opening.Exception is { } fault)
                NetFaults.Report("The way to the server", fault);
            opening = null;
            if (failure != null)
            {
                EndClient(failure);
                return;
            }
            Server = server;
            connections.Add(new Connection(net!.Connect(server!, hello), 0, UploadRate));
        }
        if (IsConnected && clock.Advance())
            connections[0].SendLoose(PacketKind.AskTime, BitConverter.GetBytes(Clock.Real));
    }

    bool OnWelcome(Connection server, ReadOnlySpan<byte> body)
    {
        if (IsConnected || !Welcome.TryRead(body, out var client, out var serverTime, out var serverUnix))
            return false;
        server.Standing = Standing.Member;
        server.Outbox.IsOpen = true;
        IsConnected = true;
        LocalClient = client;
        clock.Start(serverTime, serverUnix);
        server.SendLoose(PacketKind.AskTime, BitConverter.GetBytes(Clock.Real));
        AddClient(client);
        return true;
    }

    /// This side wants to go: the server gets what is on its way first.
    void Leave()
    {
        if (IsConnected)
            SendAway(connections[0], "");
        else
            connections.Clear();
        opening = null;
        TellEnd("");
    }

    /// The other side ended it, or it never began.
    void EndClient(string reason)
    {
        connections.Clear();
        IsShuttingDown = true;
        TellEnd(reason);
    }

    /// Once a session. A client that never got in has no number yet, but its game waits for the event all the same.
    void TellEnd(string reason)
    {
        if (hasEnded)
            return;
        hasEnded = true;
        IsConnected = false;
        clients = [];
        DisconnectReason = reason;
        Guard.Raise(Disconnected, LocalClient);
    }

    static string Explain(DisconnectReason reason) =>
        reason switch
        {
            LiteNetLib.DisconnectReason.Timeout => LineLost,
            LiteNetLib.DisconnectReason.ConnectionFailed => NoAnswer,
            LiteNetLib.DisconnectReason.InvalidProtocol => "The server speaks another language.",
            LiteNetLib.DisconnectReason.HostUnreachable or LiteNetLib.DisconnectReason.NetworkUnreachable =>
                "The server cannot be reached.",
            _ => "",
        };
}
