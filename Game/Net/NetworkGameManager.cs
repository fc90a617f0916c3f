/*
 * Starts one of three network sessions and keeps a single component alive across scenes to do so.
 * On creation it takes settings from local.json, then lets the current map override the port. A
 * headless process goes on to open a dedicated server by itself, while a host or a client starts
 * when StartHost or StartClient is called. Each start settles the port and applies its security
 * before the session opens. The dedicated server also hooks connection events and runs two
 * background routines.
 */
using System.Net;
using System.Text;
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Net;

/// Starts the network side of a process: a sea server for everybody, a client, or a sea of one's own.
public sealed partial class NetworkGameManager : Component
{
    /// <summary>
    /// The fields of local.json. An empty address or a port of 0 means "not given" and leaves the
    /// component's own value.
    /// </summary>
    sealed class LocalServerConfig
    {
        public string listenAddress = "";
        public int port;
        public int maxPlayers; // read and left to the options
        public string mapScene = "",
            realmName = "";
    }

    const int UsualFps = 60;
    const double SecondsOfLoading = 1;
    const string Home = "127.0.0.1";

    /// Options of pictures and tours that want the ship in its harbour.
    static readonly string[] harbourFlags = ["--start-harbour", "--hud-capture", "--map-capture", "--fx-capture"];

    public string listenAddress = Home;
    public ushort port = CaptainRegistry.UsualPort;
    public bool autoStartInBatchMode = true;

    static NetSession Session => NetSession.Current;

    public static NetworkGameManager? Instance { get; private set; }

    public static NetworkGameManager EnsureExists()
    {
        if (Instance)
            return Instance;
        return new SceneObject("NetworkGame").Add<NetworkGameManager>();
    }

    /// <summary>
    /// Only the first component gets through. A second one destroys its whole object before it
    /// reads settings, so Instance and the port in use stay untouched.
    /// </summary>
    protected override void OnCreate()
    {
        if (Instance)
        {
            Object.Destroy();
            return;
        }
        Instance = this;
        Object.KeepAcrossScenes();
        TryLoadLocalConfig();
        // Comes after the file so that a map with a port of its own wins over local.json.
        ApplyMapPort();
    }

    protected override void OnDestroy()
    {
        // A duplicate destroyed by OnCreate also comes through here and must not clear the real
        // Instance or its handlers.
        if (Instance != this)
            return;
        Instance = null;
        // The handlers are static and would outlast this object, so a later server would log each
        // client twice. Where no server was started, removing them does nothing.
        Session.Connected -= Greet;
        Session.Disconnected -= SeeOff;
    }

    protected override void OnStart()
    {
        if (!App.Headless || !autoStartInBatchMode)
            return;
        try
        {
            StartDedicatedServer();
        }
        catch (Exception e)
        {
            // Whoever starts servers only notices those that end.
            Log.Error($"The sea can't be opened: {(e is IOException or UnauthorizedAccessException ? e.Message : e)}");
            App.Quit(1);
        }
    }

    /// <summary>
    /// The order matters: whatever can fail for want of a map, security or a writable folder comes
    /// before the port is opened. Exceptions end in OnStart, which logs and quits with 1; a missing
    /// map counts as an IOException there, so only its message is logged.
    /// </summary>
    public void StartDedicatedServer()
    {
        // She would have no land, and the usual port whatever was asked for.
        if (MapSession.Current == null)
            throw new FileNotFoundException($"there is no map '{MapSession.CurrentMapId}'");
        ApplyMapPort();
        App.FrameCap = ServerFps();
        if (!NetSecurity.ApplyServer(Session))
        {
            // A code of its own tells refused security settings from the other failures, which end
            // with 1.
            App.Quit(3);
            return;
        }
        ServerFolders.TellOfOthers();
        // A sea that can't write here has no events, and would forget everything at its end.
        using (var trial = File.Create(EventManager.RealmFile($"start{Environment.ProcessId}"), 1, FileOptions.DeleteOnClose))
            trial.WriteByte(0);
        ServerSecret.Await();
        var captains = CaptainRegistry.Install();
        ShipInterestManager.Install(Object);
        // Hooked before StartServer, so that even the first client is greeted.
        Session.Connected += Greet;
        Session.Disconnected += SeeOff;
        PacketGuard.Install();
        // An address in RealmCatalog goes before the field, which holds local.json's value or else
        // Home.
        var address = RealmCatalog.ListenAddress is { Length: > 0 } wanted ? wanted : listenAddress;
        if (!Session.StartServer(port, address))
        {
            Log.Error("StartServer failed.");
            App.Quit(1);
            return;
        }
        ServerTunables.ServerLoad();
        captains.SendKeptSaves();
        Log.Info(
            $"Dedicated server map={MapSession.CurrentMapId} ready on {address}:{port} configHash={NetConfig.Hash:X16} fps cap {App.FrameCap}"
        );
        WarnOfCheats(address);
        TransportWatchdog.Install(Session);
        StartRoutine(Pulse());
        StartRoutine(TidyUp());
    }

    /// What the islands were unpacked from is garbage now, and would stay with the process for hours.
    static IEnumerator<Wait> TidyUp()
    {
        yield return Wait.ForReal(SecondsOfLoading);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }

    static void Greet(ulong client) => Log.Info($"Server: client {client} connected");

    static void SeeOff(ulong client)
    {
        Log.Info($"Server: client {client} disconnected");
        PacketGuard.Forget(client);
    }

    static void WarnOfCheats(string address)
    {
        if (!ProfileArgs.Has("--dev-cheats"))
            return;
        const string warning = "--dev-cheats is on: EVERY captain may teleport, mend and sink at will. For tests only.";
        if (IPAddress.TryParse(address, out var ip) && IPAddress.IsLoopback(ip))
            Log.Warning(warning);
        else
            Log.Error($"DANGER: {warning} This server listens on {address}, where OTHER MACHINES can reach it!");
    }

    /// A sea of one's own, only for this machine.
    public bool StartHost()
    {
        ApplyMapPort();
        if (Session.IsListening)
            return false;
        NetSecurity.ApplyHost(Session);
        CaptainRegistry.Install();
        PacketGuard.Install();
        // Bound to Home and not to listenAddress, which local.json or an earlier StartClient may
        // have changed.
        var isReady = Session.StartHost(port, Home);
        if (isReady)
        {
            ServerTunables.ServerLoad();
            Log.Info($"Host ready on {Home}:{port}");
        }
        else
            Log.Warning($"StartHost failed on {Home}:{port} — likely dedicated server already bound. Use Join Local / StartClient.");
        return isReady;
    }

    /// <summary>
    /// The address is the argument, else the selected realm's host, else what the field already
    /// holds. A given port is used as it is, without the map's port or offset.
    /// </summary>
    public void StartClient(string? address = null, ushort? toPort = null)
    {
        if (!string.IsNullOrEmpty(address))
            listenAddress = address;
        else if (RealmCatalog.Selected.host is { Length: > 0 } host)
            listenAddress = host;
        if (toPort is { } given)
            port = given;
        else
            ApplyMapPort();
        if (Session.IsListening)
        {
            Log.Warning($"StartClient skipped — already listening (client={Session.IsClient} server={Session.IsServer})");
            return;
        }
        // Listens before connecting, so that a refusal is heard too. Calling it again for a later
        // attempt adds no second handler.
        HearDisconnects();
        // Blocks until the profile service answers or the wait runs out. It must come before
        // Payload, which sends the token that this sign-in yields.
        ClientSession.EnsureGuest();
        if (NetSecurity.ApplyClient(Session, listenAddress) is { } fault)
        {
            ReturnToLogin(fault);
            return;
        }
        if (!Session.StartClient(listenAddress, port, Payload()))
        {
            Log.Error("StartClient failed.");
            return;
        }
        Log.Info($"Client connecting to {listenAddress}:{port} configHash={NetConfig.Hash:X16}");
    }

    /// `--server-fps N`, written exactly so, N at least 10.
    public static int ServerFps()
    {
        var arguments = CommandLine.All;
        // Stops one short of the end because a value must follow the option. An unusable value is
        // passed over and the search goes on: "--server-fps 9" alone gives 60, "--server-fps 30"
        // gives 30.
        for (var i = 0; i + 1 < arguments.Count; i++)
            if (arguments[i] == "--server-fps" && int.TryParse(arguments[i + 1], out var fps) && fps > 9)
                return fps;
        return UsualFps;
    }

    static byte[] Payload() => Encoding.UTF8.GetBytes(ClientSession.Token + (harbourFlags.Any(CommandLine.HasExact) ? "|harbour" : ""));

    void TryLoadLocalConfig()
    {
        var file = ServerConfig.PathOf("local.json");
        if (!File.Exists(file))
            return;
        try
        {
            if (Json.Read<LocalServerConfig>(HeldFile.ReadText(file)) is not { } config)
                return;
            if (config.listenAddress.Length > 0)
                listenAddress = config.listenAddress;
            if (config.port > 0)
                port = (ushort)config.port;
        }
        catch (Exception e)
        {
            Log.Warning($"Could not read local.json: {e.Message}");
        }
    }

    /// <summary>
    /// A map port of 7000 with an offset of 3 gives 7003. Without a map, or with a map port of 0,
    /// the port stays as it was.
    /// </summary>
    void ApplyMapPort()
    {
        if (MapSession.Current is { port: > 0 } map)
            port = (ushort)(map.port + RealmCatalog.PortOffset);
    }

    static IEnumerator<Wait> Pulse()
    {
        while (Session.IsServer)
        {
            var (frame, since) = (Clock.Frame, Clock.Real);
            yield return Wait.ForReal(60);
            // The average over the wait: 3600 frames in 60 seconds make 60. The lower bound keeps
            // the division from zero.
            var fps = (Clock.Frame - frame) / Math.Max(0.01, Clock.Real - since);
            Log.Info(
                $"Server pulse: clients={Session.Clients.Count} fps={fps:0} objects={NetWorld.Current?.Count ?? 0} up={Clock.Real / 60:0} min "
                    + $"dtls={(NetSecurity.Encrypted ? "on" : "off")} dropped={PacketGuard.Dropped} cut={TransportWatchdog.Cut}"
            );
        }
    }
}
