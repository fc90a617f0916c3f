using System.Net;
using System.Net.Sockets;
using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// The harbour office: keeps accounts, captains, settings, the ledger and the rankings, and answers one request a connection.
///
/// Many requests run at once. Two kinds of locks keep them apart, always taken in this order:
/// the desk of one captain, at which his documents are read, changed and written by one request at a time
/// (for guilds it is one desk for all of them), then the service lock, which guards the tables in memory. Nobody waits for a disk, a hash or a long sum inside the service lock.
public sealed partial class ProfileService
{
    /// How long stopping waits for what is still being answered or written.
    const int LongestFarewellMs = 3000;

    readonly IProfileStore store;
    readonly string secret;
    readonly string dataFolder;
    OpsHub ops = null!;
    readonly Lock service = new();
    readonly object[] desks = [.. Enumerable.Range(0, 4096).Select(_ => new object())];

    TcpListener? listener,
        tlsListener;
    volatile bool running;

    public ProfileService(string dataFolder, int port, string? secret, IProfileStore? store = null)
    {
        Port = port;
        this.secret = secret ?? "";
        this.dataFolder = dataFolder;
        this.store = store ?? new FileProfileStore(dataFolder);
        ledger = new Ledger(this.store, FeedHall);
        operations = Operations();
        adminOperations = AdminOperations();
    }

    /// The plain port; with 0 given, the one that was free.
    public int Port { get; private set; }
    public int TlsPort { get; private set; }

    static long UnixNow => Clock.SettledUnix;
    static long NowMs => Clock.SettledUnixMs;

    static ProfileResponse Err(string refusal) => new() { error = refusal };

    /// Throws when the data can't be trusted or the port is taken; then nothing was written.
    public void Start()
    {
        store.Claim();
        var address = IPAddress.TryParse(ProfileArgs.Get("--profile-listen"), out var given) ? given : IPAddress.Loopback;
        listener = Listen(address, Port);
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        try
        {
            LoadAll();
        }
        catch
        {
            listener.Stop();
            throw;
        }

        running = true;
        openedAt = awake.Now;
        RankingDue();
        Guard.Watch(Task.Run(() => AcceptLoop(listener, tls: false)), "Profile service");
        StartTls();
        Log.Info($"Profile service ready on {address}:{Port} store={store.Name} accounts={accounts.Count}");
    }

    public void Stop()
    {
        if (!running)
            return;
        running = false;
        listener?.Stop();
        tlsListener?.Stop();
        SpinWait.SpinUntil(() => OpenConnections == 0 && atWork == 0, LongestFarewellMs);
        SaveHallIfDue(force: true);
        FoldAccounts();
        ledger.Close();
        awake.Dispose();
    }

    void LoadAll()
    {
        LoadAccounts();
        ledger.Open(store.RecentLedgerKeys(Ledger.MostKnown));
        LoadGuilds();
        KnowsBans();
        ops = new OpsHub(dataFolder, ServerFolders.ConfigBeside(dataFolder));
        LoadDocument<HallOfFame.Doc>("Hall of Fame", HallDocId, LoadHall);
        LoadDocument<PirateRanking.Doc>("Pirate ranking", RankDocId, ranking.Load);
        GC.Collect(); // the texts of all that was read are many megabytes
    }

    /// Both can be made again, so the service starts without them too.
    void LoadDocument<T>(string what, string id, Action<T> load)
        where T : class
    {
        try
        {
            if (store.LoadDocument<T>(id) is { } document)
                load(document);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{what} not loaded: {e.Message}");
        }
        catch (JsonException e)
        {
            Log.Warning($"{what} unreadable: {e.Message}");
        }
    }

    object Desk(string name) => desks[(uint)name.GetHashCode() % desks.Length];
}
