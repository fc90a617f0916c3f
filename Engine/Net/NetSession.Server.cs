using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Harrowdeep.Engine;

/// The server's side: who is let in, who is sent away.
public sealed partial class NetSession
{
    /// A whole fleet's captains may leave together: no frame has to bear them all.
    const int MostLeavers = 16;

    const double DownloadRate = 1e9; // no limit: how fast a client confirms decides

    readonly Dictionary<ulong, Connection> reachable = []; // until the last word is said to them
    readonly Queue<Connection> leavers = [];
    readonly Places waitingPlaces = new(128);
    ulong lastClient;

    /// For tests: with so few places that they can be taken.
    internal Places LinePlaces { get; init; } = Wire.UsualPlaces;

    /// False when the port is taken or the address is none of this machine's.
    public bool StartServer(int port, string listenAddress = "")
    {
        Wire newWire = Identity == null ? new PlainWire() : new SecureWire(Identity);
        newWire.Places = LinePlaces;
        return Listen(Role.Server, newWire, port, listenAddress);
    }

    /// A server whose own client (number 0) needs no socket. Others may join it unencrypted.
    public bool StartHost(int port, string listenAddress = "")
    {
        if (!Listen(Role.Host, new PlainWire(), port, listenAddress))
            return false;
        Ask(new Approval(0, [], "", AdmitOwnClient, reason => DisconnectReason = reason));
        return true;
    }

    /// Ends a client's connection. "Disconnected" is raised inside; what was sent before still arrives, then the reason.
    public void Disconnect(ulong client, string reason = "")
    {
        if (reachable.TryGetValue(client, out var connection))
            SendAway(connection, reason);
        else
            EndInside(client, reason);
    }

    /// Stops reading a transport connection at once and ends what came over it. Answers the machine at its other end.
    public string CutTraffic(ulong line, string reason = "")
    {
        if (net == null || wire.Cut(line) is not { } cut)
            return "?";
        if (connections.Find(c => c.Line == cut) is { } connection)
        {
            Drop(connection);
            connection.Cut(reason);
        }
        return cut.Machine;
    }

    /// The internet address of a client's machine.
    public string MachineOf(ulong client) => reachable.GetValueOrDefault(client)?.Line?.Machine ?? "?";

    /// Milliseconds to a client and back; -1 for one that isn't connected over a network.
    public int RoundTripMsOf(ulong client) => reachable.GetValueOrDefault(client)?.RoundTripMs ?? -1;

    bool Listen(Role newRole, Wire newWire, int port, string listenAddress)
    {
        if (IsListening)
            return false;
        if (FindAddress(listenAddress) is { } address && Open(newRole, newWire, address, port))
            return true;
        Log.Error(
            $"Cannot listen on {(listenAddress == "" ? "any address" : listenAddress)}, port {port}: "
                + "taken, not allowed or no IPv4 address of this machine"
        );
        return false;
    }

    static IPAddress? FindAddress(string name)
    {
        if (name == "")
            return IPAddress.Any;
        if (IPAddress.TryParse(name, out var address))
            return address.AddressFamily == AddressFamily.InterNetwork ? address : null;
        try
        {
            return Array.Find(Dns.GetHostAddresses(name), a => a.AddressFamily == AddressFamily.InterNetwork);
        }
        catch (SocketException)
        {
            return null;
        }
    }

    /// Everyone gets a transport connection at once, so that one who leaves while waiting is noticed, and one who is refused reads why.
    void OnRequest(ConnectionRequest request)
    {
        if (!IsServer || IsShuttingDown || !Hello.TryRead(request.Data.GetRemainingBytesSpan(), out var hash, out var payload))
        {
            dropped++;
            request.RejectForce();
            return;
        }
        var line = wire.Find(request.RemoteEndPoint);
        if (line == null || !waitingPlaces.HasRoom(Waiting(), () => Waiting(line.Key)))
        {
            request.RejectForce(Utf8.Bytes("The server is busy. Try again.", Utf8.OneDatagram));
            return;
        }
        var peer = request.Accept();
        if (peer is not { Tag: null })
            return;
        var connection = new Connection(peer, ++lastClient, DownloadRate) { Until = now + LongestApproval, Line = line };
        line.Use = LineUse.Request;
        connections.Add(connection);
        if (hash != ConfigHash)
        {
            SendAway(connection, "This game and the server are of different versions. Close the game and start it again.");
            return;
        }
        connection.Approval = new Approval(
            connection.Client,
            payload,
            line.Machine,
            () => Admit(connection),
            reason => SendAway(connection, reason)
        );
        Ask(connection.Approval);
    }

    /// All who are at the door, or those of one machine.
    int Waiting(RemoteAddress? machine = null)
    {
        var count = 0;
        foreach (var connection in connections)
            if (connection.Standing != Standing.Member && (machine is not { } one || connection.Address.IsSameMachine(one)))
                count++;
        return count;
    }

    void Ask(Approval approval)
    {
        if (Approve == null)
        {
            approval.Admit();
            return;
        }
        try
        {
            Approve(approval);
        }
        catch (Exception e)
        {
            NetFaults.Report("Approval", e);
            approval.Refuse();
        }
    }

    bool Admit(Connection connection)
    {
        connection.Standing = Standing.Member;
        if (connection.Line is { } line)
            line.Use = LineUse.Member;
        reachable[connection.Client] = connection;
        connection.Send(PacketKind.Welcome, Welcome.Write(connection.Client, Clock.Real - startedAt, Clock.SettledUnixMs / 1000.0));
        AddClient(connection.Client);
        return true;
    }

    bool AdmitOwnClient()
    {
        IsConnected = true;
        AddClient(0);
        return true;
    }

    void AddClient(ulong client)
    {
        clients = [.. clients, client];
        Guard.Raise(Connected, client);
    }

    void RemoveClient(ulong client)
    {
        if (Array.IndexOf(clients, client) < 0)
            return;
        clients = Array.FindAll(clients, c => c != client);
        if (client == 0)
            IsConnected = false;
        Guard.Raise(Disconnected, client);
    }

    /// Over for the game at once. The peer gets the texts on their way, then the last word, and leaves by itself.
    void SendAway(Connection connection, string reason)
    {
        if (connection.Standing == Standing.Leaving)
            return;
        connection.LastWord = reason;
        connection.Until = Clock.Real + LongestFlush;
        Retire(connection);
    }

    /// The transport connection has ended, or ends now.
    void Drop(Connection connection)
    {
        connections.Remove(connection);
        reachable.Remove(connection.Client);
        // Who comes back from the same port has the same line.
        if (connection.Line is { } line && !connections.Exists(other => other.Line == line))
            line.Use = LineUse.None;
        Retire(connection);
    }

    /// Every frame: those whose connections have ended. Who says goodbye is reported once more when his line ends.
    void DropLeavers()
    {
        for (var left = MostLeavers; left > 0 && leavers.TryDequeue(out var connection); )
        {
            if (!connections.Contains(connection))
                continue;
            Drop(connection);
            left--;
        }
    }

    void Retire(Connection connection)
    {
        connection.Standing = Standing.Leaving;
        if (connection.Approval != null)
            connection.Approval.IsOpen = false;
        if (IsServer)
            RemoveClient(connection.Client);
    }

    /// Every frame: those who wait, confirm nothing or leave have only so much time.
    void Attend(Connection connection)
    {
        if (connection.Standing == Standing.Waiting && IsServer && now > connection.Until)
            SendAway(connection, "The server did not decide in time. Try again.");
        if (connection.Standing == Standing.Member && IsServer && connection.Receipts.IsOverdue)
            SendAway(connection, LineLost);
        if (connection.Standing != Standing.Leaving)
            return;
        if (!connection.SaidGoodbye && (connection.Outbox.IsEmpty || now > connection.Until))
        {
            connection.SaidGoodbye = true;
            reachable.Remove(connection.Client);
            connection.Until = now + LongestFlush;
            connection.Send(PacketKind.Goodbye, Utf8.Bytes(connection.LastWord, Utf8.OneDatagram));
        }
        else if (connection.SaidGoodbye && now > connection.Until)
        {
            Drop(connection);
            connection.Cut(connection.LastWord);
        }
    }
}
