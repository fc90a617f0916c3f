using System.Net;
using LiteNetLib;

namespace Harrowdeep.Engine;

/// The network session of this process: a dedicated server, a client, or a host, which is a server with a client of its own.
public sealed partial class NetSession : INetLink
{
    const int TimeoutMs = 10_000;
    const int ConnectAttempts = 24; // every half second: a busy server may take its time
    const double LongestApproval = 20;
    const double LongestFlush = 1.5; // for texts on their way, then once more for the last word

    enum Role : byte
    {
        None,
        Server,
        Host,
        Client,
    }

    public static NetSession Current { get; } = new();

    readonly List<Connection> connections = [];
    Role role;
    NetManager? net;
    Wire wire = null!;
    ulong[] clients = []; // replaced on change, so that loops over it may connect and disconnect
    double startedAt;
    double now;
    long dropped;
    long complaintsBefore;
    bool joinedLoop;

    internal NetSession() => Messages = new NetMessages(this);

    /// Of everything that both sides must agree on: templates, values, calls, tick rate.
    public ulong ConfigHash
    {
        get => field != 0 ? field : NetConfig.Hash;
        set;
    }

    /// What a server proves itself with; null means unencrypted. A host never encrypts.
    public ServerIdentity? Identity { get; set; }

    /// The one server a client accepts; null means unencrypted.
    public TrustedServer? Trusted { get; set; }

    /// Why a client must not join the server at the address that was found, or null. Asked on a worker, before anything is sent there.
    public Func<IPAddress, string?>? Avoid { get; set; }

    /// Decides on everyone who wants to join, a host's own client included. Without it all are admitted.
    public Action<Approval>? Approve { get; set; }

    public NetMessages Messages { get; }

    /// The shared objects of this process's own session.
    internal NetWorld? World { get; private set; }

    public bool IsServer => role is Role.Server or Role.Host;
    public bool IsClient => role is Role.Host or Role.Client;
    public bool IsHost => role == Role.Host;

    /// A socket is open: as a server, or as a client that is connected or still on its way.
    public bool IsListening => role != Role.None;
    public bool IsShuttingDown { get; private set; }

    /// The port of the open socket.
    public int Port => net?.LocalPort ?? 0;

    /// This process's own client is admitted.
    public bool IsConnected { get; private set; }
    public ulong LocalClient { get; private set; }
    public IReadOnlyList<ulong> Clients => clients;
    public int LargestNewest => Connection.LargestPacket;

    /// Why this client was refused or disconnected; empty when nobody gave a reason. Readable inside the event.
    public string DisconnectReason { get; private set; } = "";

    /// Seconds since the server started, the same on every peer and smooth from frame to frame.
    public double ServerTime =>
        role == Role.Client ? clock.Time
        : IsServer ? now - startedAt
        : 0;

    /// The server's time of day, the same on every peer. Without a session it is this machine's.
    public DateTime Utc => role == Role.Client && IsConnected ? clock.Utc : Clock.SettledUtc;
    public long UnixTime => new DateTimeOffset(Utc).ToUnixTimeSeconds();

    /// Packets that were malformed, forged, too long, repeated or out of place, since the session began.
    public long Dropped => IsListening ? dropped + wire.Refused + NetFaults.Complaints - complaintsBefore : 0;

    public event Action<ulong>? Connected;
    public event Action<ulong>? Disconnected;
    public event PacketHandler? Received;

    /// Bytes that one transport connection sent since the last frame: (connection, bytes). On an encrypted one only what
    /// is certainly its own counts, otherwise from its first datagram on.
    public event Action<ulong, int>? Traffic;
    public event Action<ulong>? TrafficEnded;

    /// Ends the session after what was sent has arrived, at most three seconds later. "Disconnected" is raised inside.
    public void Shutdown()
    {
        if (!IsListening || IsShuttingDown)
            return;
        IsShuttingDown = true;
        now = Clock.Real;
        if (role == Role.Client)
        {
            Leave();
            return;
        }
        foreach (var connection in connections.ToArray())
            SendAway(connection, "The server has closed.");
        foreach (var client in inside.Keys.ToArray())
            EndInside(client, "The server has closed.");
        if (IsHost)
            RemoveClient(0);
    }

    /// The first step of a frame: everything that arrived.
    internal void Receive()
    {
        if (net == null)
            return;
        now = Clock.Real;
        try
        {
            wire.Count(Traffic, TrafficEnded);
        }
        catch (Exception e)
        {
            NetFaults.Report("Traffic", e);
        }
        Messages.DeliverKept();
        if (role == Role.Client)
            Progress();
        net?.PollEvents();
        DropLeavers();
        HearInside();
        for (var i = connections.Count - 1; i >= 0; i--)
            if (i < connections.Count)
                Attend(connections[i]); // an event handler may have cut others off
        if (IsShuttingDown && connections.Count == 0)
            Close();
    }

    /// The last step of a frame: what was sent during it leaves now.
    internal void SendOut()
    {
        if (net == null)
            return;
        foreach (var connection in connections)
            connection.Outbox.Feed();
        net.TriggerUpdate();
    }

    bool Open(Role newRole, Wire newWire, IPAddress address, int port)
    {
        NetFaults.Install();
        var manager = new NetManager(Listener(), newWire)
        {
            IPv6Enabled = false,
            AutoRecycle = true,
            ChannelsCount = Connection.Channels,
            MaxFragmentsCount = 1, // we split ourselves, with limits of our own
            MtuOverride = Connection.DatagramSize,
            DisconnectTimeout = TimeoutMs,
            MaxConnectAttempts = ConnectAttempts,
        };
        newWire.Net = manager;
        if (!manager.Start(address, IPAddress.IPv6Any, port))
            return false;
        (net, wire, role) = (manager, newWire, newRole);
        startedAt = now = Clock.Real;
        (dropped, complaintsBefore) = (0, NetFaults.Complaints);
        DisconnectReason = "";
        if (this == Current)
            JoinLoop();
        return true;
    }

    void JoinLoop()
    {
        if (joinedLoop)
            return;
        joinedLoop = true;
        World = new NetWorld(this);
        Loop.On(Phase.Receive, Receive, -50);
        Loop.On(Phase.End, SendOut, 800);
        App.FinishBeforeExit("the last messages to other players", () =>
        {
            Shutdown();
            return !IsListening;
        });
    }

    void Close()
    {
        net?.Stop(); // says goodbye by the wire
        wire.End();
        net = null;
        role = Role.None;
        connections.Clear();
        reachable.Clear();
        leavers.Clear();
        clients = [];
        LocalClient = 0;
        IsConnected = IsShuttingDown = false;
        opening = null;
        Messages.DropKept();
    }

    internal void CountDropped() => dropped++;
}
