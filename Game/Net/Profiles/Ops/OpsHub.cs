using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// Where the sea servers and the operators' dashboard meet: reports, commands, and who of a realm's servers runs an event. It has a lock of
/// its own, and nobody waits for a disk inside it.
sealed partial class OpsHub
{
    sealed class OpsConfig
    {
        public string opsSecret = "";
    }

    /// A sea server's latest report; its text is kept unread. `Earlier` are the instances that reported on its port before this one.
    sealed record Server(string Map, string Instance, string Snapshot, double At, string From, string[] Earlier);

    /// What the hub itself reads of a report.
    sealed class Report
    {
        public List<ReportedEvent> events = [];
        public List<string> claims = [];
    }

    sealed class ReportedEvent
    {
        public string eventId = "";
        public string state = "";
    }

    const double ForgetServerAfter = 600;
    const int MostEarlier = 8;

    readonly Lock gate = new();
    readonly Lock disk = new();
    readonly SortedDictionary<int, Server> servers = []; // by port
    readonly string eventsFolder;
    readonly SparingLog mixUps = new();

    public OpsHub(string dataFolder, string configFolder)
    {
        eventsFolder = Path.Combine(dataFolder, "events");
        OpsSecret = LoadOrCreateSecret(Path.Combine(configFolder, "ops.local.json"));
        LoadLeases();
        LoadNextId();
    }

    /// Without one every operator is refused.
    public string? OpsSecret { get; }

    static ProfileResponse Err(string refusal) => new() { error = refusal };

    static string? LoadOrCreateSecret(string path)
    {
        try
        {
            if (File.Exists(path) && Json.Read<OpsConfig>(HeldFile.ReadText(path)) is { opsSecret.Length: > 0 } config)
                return config.opsSecret;
            var made = Base64Url.EncodeToString(RandomNumberGenerator.GetBytes(32));
            AtomicFile.Write(path, Json.Write(new OpsConfig { opsSecret = made }, indented: true), ownerOnly: true);
            Log.Info($"Ops: created a new ops secret in {path}");
            return made;
        }
        catch (Exception e)
            when (e is IOException or UnauthorizedAccessException or JsonException or FormatException or InvalidOperationException)
        {
            Log.Error($"Ops: no ops secret ({e.Message}): the monitor will be refused");
            return null;
        }
    }

    /// A sea server's report; the answer brings what it has to do.
    public ProfileResponse Snapshot(ProfileRequest request)
    {
        if (request.port < 1)
            return Err("no port");
        var live = Claimed(request.snapshot);
        List<OpsCommand> commands;
        bool hasLeasesChanged;
        Server? last;
        lock (gate)
        {
            last = servers.GetValueOrDefault(request.port);
            var earlier = Earlier(last, request.instance);
            servers[request.port] = new Server(request.server, request.instance, request.snapshot, Clock.Real, request.From, earlier);
            TakeResults(request.results);
            hasLeasesChanged = Renew($"{request.server}_{request.port}", request.instance, live);
            commands = HandOver(request.port, request.instance);
            GiveUpOnTheSilent();
            Trim();
        }
        WarnOfMixUp(last, request);
        if (hasLeasesChanged)
            SaveLeases();
        return new ProfileResponse
        {
            ok = true,
            commands = commands,
            pollMs = PollMs,
        };
    }

    /// One that starts again has another instance, and the old one is never heard of any more.
    static string[] Earlier(Server? last, string instance) =>
        last == null ? []
        : last.Instance == instance ? last.Earlier
        : [.. last.Earlier.Except([instance]).Append(last.Instance).TakeLast(MostEarlier)];

    void WarnOfMixUp(Server? last, ProfileRequest request)
    {
        if (last?.Earlier.Contains(request.instance) == true)
            mixUps.Warning(
                $"{request.port}",
                $"Ops: two sea servers report on port {request.port}, from {last.From} and {request.From}, and get each other's orders: "
                    + "every sea of an office needs its own --port-offset"
            );
    }

    /// The live events, and what else the server says that it runs.
    static HashSet<string> Claimed(string snapshot) =>
        Json.TryRead<Report>(snapshot, out var report)
            ?
            [
                .. report!.events.Where(static row => row?.state is "Starting" or "Active" or "Ending").Select(static row => row.eventId),
                .. report.claims,
            ]
            : [];

    void Trim()
    {
        commands.RemoveRange(0, Math.Max(0, commands.Count - MostCommands));
        foreach (var (port, server) in servers.ToArray())
            if (Clock.Real - server.At > ForgetServerAfter)
                servers.Remove(port);
    }

    /// All that the dashboard shows.
    public ProfileResponse State()
    {
        var state = new OpsState { utc = Clock.Utc.ToString("o") };
        lock (gate)
        {
            GiveUpOnTheSilent();
            foreach (var (port, server) in servers)
                state.servers.Add(
                    new OpsServerEntry
                    {
                        port = port,
                        map = server.Map,
                        instance = server.Instance,
                        snapshot = server.Snapshot,
                        age = (float)(Clock.Real - server.At),
                    }
                );
            state.commands.AddRange(commands.TakeLast(MostShown).Select(static command => command.Copy()));
            foreach (var (key, lease) in leases)
                state.claims.Add(
                    new OpsClaim
                    {
                        key = key,
                        instance = lease.Instance,
                        age = (float)(Clock.Real - lease.At),
                    }
                );
        }
        return new ProfileResponse { ok = true, state = Json.Write(state) };
    }
}
