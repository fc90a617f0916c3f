using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// The sea server's one list of its captains: who is connected, and whose ship waits at sea for its owner.
public sealed partial class CaptainRegistry : Component
{
    public const string HostUid = "QV-HOST";

    internal const int UsualPort = 7777;

    const int TimeoutMs = 6000;
    const double SaveEvery = 15;

    internal readonly Dictionary<ulong, Captain> byClient = [];
    readonly Dictionary<string, Captain> lingering = []; // by uid; a captain is never in both
    string secret = "";
    CaptainSaves saves = null!;

    static NetSession Session => NetSession.Current;
    internal static int Port => (MapSession.Current?.port ?? UsualPort) + RealmCatalog.PortOffset;

    public static CaptainRegistry? Instance { get; private set; }

    /// A captain was let in.
    public static event Action<Captain>? CaptainJoined;

    public static IReadOnlyCollection<Captain> All => Instance ? Instance.byClient.Values : [];
    public static IReadOnlyCollection<Captain> Lingering => Instance ? Instance.lingering.Values : [];

    public static Captain? Get(ulong client) => Instance ? Instance.byClient.GetValueOrDefault(client) : null;

    /// Also while the ship waits at sea for a captain whose connection dropped.
    public static Captain? AtSea(string uid) => Instance ? Instance.Find(uid) : null;

    /// The ship that waits for a captain, by the connection that he had.
    internal static CaptainProfile? ShipLeftBy(ulong client) =>
        Lingering.FirstOrDefault(captain => captain.ClientId == client)?.Ship.OrNull();

    public static string UidOf(ulong client) => Get(client)?.Profile.uid ?? "";

    internal static string Secret => Instance ? Instance.secret : "";

    public static void Record(ulong client, string reason, string delta) => Get(client)?.Ledger(reason, delta);

    public static CaptainRegistry Install()
    {
        if (Instance)
            return Instance;
        var made = new SceneObject("CaptainRegistry");
        made.KeepAcrossScenes();
        made.Add<GuildSync>();
        return made.Add<CaptainRegistry>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        secret = ProfileArgs.ReadSecret() ?? "";
        saves = new CaptainSaves(secret, Path.Combine(Folders.Server, "unsent", $"{MapSession.CurrentMapId}-{Port}"), ApplyRank);
        saves.LeaseLost += Lose;
        Session.Approve = Approve;
        Session.Disconnected += OnDisconnect;
        PacketGuard.UidOf = UidOf;
        App.Quitting += SaveAll;
        App.FinishBeforeExit("the captains' saves", saves.Finish);
        Log.Info(
            $"Captain registry installed (profile service {ProfileClient.Host}:{ProfileClient.Port}, secret={(secret.Length > 0 ? "ok" : "MISSING")})"
        );
    }

    protected override void OnDestroy()
    {
        Session.Disconnected -= OnDisconnect;
        App.Quitting -= SaveAll;
        if (Instance == this)
            Instance = null;
    }

    protected override void OnUpdate()
    {
        if (App.IsQuitting || !Session.IsServer)
            return;
        if (Clock.Real >= nextHeartbeat)
            Guard.Watch(Beat(), "Heartbeat");
        SaveOne();
        if (lingering.Count > 0)
            LingerTick();
    }

    internal bool HasSavedAll => saves.IsIdle;

    /// Once the port is this process's own, so are the saves that its last run left behind.
    public void SendKeptSaves() => saves.SendKept();

    int Connected() => byClient.Values.Count(captain => captain.Profile.uid != HostUid);

    /// Ranks all captains now; their new places come with the next saves.
    public static async Task<string> RequestRankRun()
    {
        if (!Instance)
            return "no captains";
        var reply = await ProfileClient.Send(
            new ProfileRequest
            {
                op = "rank_run",
                secret = Instance.secret,
                server = MapSession.CurrentMapId,
            },
            TimeoutMs
        );
        foreach (var captain in All)
            captain.Dirty = true;
        return reply.ok ? reply.state : "ranking failed: " + (reply.error.Length > 0 ? reply.error : "no answer");
    }

    /// One captain a frame, so that many of them never weigh on the same one.
    void SaveOne()
    {
        var due = Clock.Real - SaveEvery;
        foreach (var captain in byClient.Values)
            if (captain.SavedAt < due && (captain.Dirty || captain.Ship))
            {
                Save(captain, release: false);
                return;
            }
        foreach (var captain in lingering.Values)
            if (captain.SavedAt < due)
            {
                Save(captain, release: false);
                return;
            }
    }

    /// Saves the captain at once, and ends when the profile service has that save or a newer one: true. However long the service is away,
    /// and even if the captain has left by then: look whether he still has a ship. False when it never will have it: he isn't this server's
    /// any more, or never was.
    public static Task<bool> Keep(Captain captain)
    {
        if (!Instance || captain.Profile.uid == HostUid || Instance.Find(captain.Profile.uid) != captain)
            return Task.FromResult(false);
        Prepare(captain);
        return Instance.saves.Keep(captain);
    }

    void Save(Captain captain, bool release)
    {
        if (captain.Profile.uid == HostUid)
            return;
        if (release)
            SettleSinkings(captain);
        Prepare(captain);
        saves.Send(captain, release);
    }

    /// Something went from one captain to the other: it is stored at once, for both or for neither.
    internal static void SaveTogether(Captain one, Captain other)
    {
        if (!Instance || one.Profile.uid == HostUid || other.Profile.uid == HostUid)
            return;
        Prepare(one);
        Prepare(other);
        Instance.saves.SendTogether(one, other);
    }

    static void Prepare(Captain captain)
    {
        captain.SavedAt = Clock.Real;
        captain.Gather();
    }

    internal void SaveAll()
    {
        // Before the first save: a ship that sinks pays more captains than the one who sinks her.
        foreach (var ship in Live.All<ShipHullHealth>().ToArray())
            Guard.Run(ship.SettleSinking, $"The end of {ship.Name}");
        foreach (var captain in byClient.Values.Concat(lingering.Values))
            Guard.Run(() => Save(captain, release: true), $"The last save of {captain.Profile.uid}");
        byClient.Clear();
        lingering.Clear();
    }

    void ApplyRank(string uid, ProfileResponse reply)
    {
        if (reply.pirateRank < 1)
            return;
        foreach (var captain in byClient.Values)
            if (captain.Profile.uid == uid && captain.Ship)
                captain.Ship.ServerSetPirateRank(reply.pirateRank);
    }

    /// Another sea server has the captain, or gets him: nothing that happens here counts any more.
    void Lose(Captain captain)
    {
        captain.TakenOver = true;
        lingering.Remove(captain.Profile.uid);
        if (byClient.TryGetValue(captain.ClientId, out var held) && held == captain)
        {
            byClient.Remove(captain.ClientId);
            Session.Disconnect(captain.ClientId, SignedInElsewhere);
        }
        SettleSinkings(captain);
        DespawnShip(captain);
    }

    /// Whoever leaves while a ball flies has sunk, or was sunk, all the same. And whoever was sunk comes back as if he had stayed.
    static void SettleSinkings(Captain captain)
    {
        if (captain.Ship.OrNull() is not { } ship)
            return;
        ShipHullHealth.SettleSinkings(ship);
        ship.Get<ShipHullHealth>()?.BeginAnew();
    }

    static void DespawnShip(Captain captain)
    {
        var ship = captain.Ship;
        captain.Ship = null;
        if (ship && ship.IsSpawned)
            ship.Net.Despawn();
    }
}
