using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using Harrowdeep.Catalogs;
using Harrowdeep.Events;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Net.Profiles;
using Xunit.v3;

namespace Harrowdeep.Tests.Sea;

/// A profile service without captains, a sea server, and a display for clients: all for one test, in a folder that stays.
sealed class Waters : IDisposable
{
    const int FirstSeaPort = 7777,
        MostCores = 4;
    const string StartMap = "emerald";
    const string Password = "Squall63!";

    static readonly string[] small =
    [
        "--setting",
        "displayW=640",
        "--setting",
        "displayH=360",
        "--setting",
        "fpsLimitOn=1",
        "--setting",
        "fpsLimit=30",
    ];

    readonly string[] seaOptions = [];
    readonly int seaOffset = FreePort(ProtocolType.Udp) - FirstSeaPort;
    readonly Dictionary<string, ProfileResponse> sessions = [];
    readonly List<string> admins = [];
    readonly List<SeaProcess> clients = [],
        servers = [];
    VirtualDisplay? display;
    SeaProcess? sea;

    /// The sea server starts with the first client, so that captains can be made ready before.
    public Waters(params string[] seaOptions)
        : this(false) => this.seaOptions = seaOptions;

    public Waters(bool isEncrypted)
    {
        Folder = Path.Combine(SeaProcess.Repository, "out/sea", Name);
        if (Directory.Exists(Folder))
            Directory.Delete(Folder, true);
        // Settings and secrets of this machine's own servers stay out of it: they are looked for beside the data.
        Directory.CreateDirectory(Config);
        Directory.CreateSymbolicLink(Path.Combine(Folder, "Data"), Path.Combine(SeaProcess.Repository, "out/game/Data"));
        File.WriteAllText(
            Path.Combine(Config, "profile.local.json"),
            Json.Write(new ProfileArgs.SecretFile { secret = Guid.NewGuid().ToString() })
        );
        // No fleet sails into a test that didn't ask for it.
        var events = Json.Read<EventDefList>(File.ReadAllText(Path.Combine(SeaProcess.Repository, "Content/Data/Events/events.json")))!;
        events.events.ForEach(static one => one.enabled = false);
        File.WriteAllText(Path.Combine(Config, "events.json"), Json.Write(events));
        NoHoliday(Folder, SeaPort);
        if (isEncrypted)
            seaOptions = ["--dtls-cert", Issue("sea"), "--dtls-key", Path.Combine(Config, "sea.key")];
        OpenProfiles();
    }

    /// Jolly Roger Day comes only when the test says so.
    static void NoHoliday(string folder, int port) =>
        AtomicFile.WriteJson(
            Path.Combine(folder, "Server/data/events", $"jolly_calendar_{StartMap}_{port}.json"),
            new JollyCalendar.DayFile()
        );

    /// Cases of one test run side by side.
    static string Name =>
        string.Join('_', [TestContext.Current.TestMethod!.MethodName, .. ((IXunitTest)TestContext.Current.Test!).TestMethodArguments]);

    public string Folder { get; }

    /// Look into one with `gdb -ex bt out/game/Harrowdeep FILE`.
    public static string Cores { get; } = Path.Combine(SeaProcess.Repository, "out/cores");

    /// What clients play is written beside their logs.
    public bool Records { get; init; }

    /// Clients draw all that a player sees; else only what can be read.
    public bool IsInFull { get; init; }

    public string Data => Path.Combine(Folder, "Server/data");
    public int SeaPort => FirstSeaPort + seaOffset;

    /// What a client must have in common with the sea server.
    public ulong ConfigHash => Convert.ToUInt64(Sea.Log.Split("configHash=")[1][..16], 16);

    /// The value of --port-offset with which a client goes to the sea by this way.
    public static string OffsetTo(Relay relay) => $"{relay.Port - FirstSeaPort}";

    public int ProfilePort { get; } = FreePort(ProtocolType.Tcp);
    public SeaProcess Profiles { get; private set; }

    string Config => Path.Combine(Folder, "Server/config");

    public SeaProcess Sea => sea ?? StartSea();

    /// What clients must know an encrypted sea by, and a forgery with the same name.
    public string Certificate => Path.Combine(Config, "sea.pem");
    public string Forgery => Issue("forgery");

    /// A captain who has never been here, without an account.
    public Sailor Guest(string name) => new(this, name, "--guest", name, "--guest-name", name);

    /// A captain with an account. The stored document says what he has become.
    public Sailor Captain(
        string name,
        int level = 1,
        bool isAdmin = false,
        string design = StarterProfile.FirstDesign,
        Action<ProfileData>? outfit = null
    )
    {
        var reply = Asks(
            new()
            {
                op = "register",
                user = name,
                pass = Password,
                device = name,
            }
        );
        Assert.True(reply.ok, reply.error);
        sessions[name] = reply;
        var document = Path.Combine(Data, "profiles", reply.uid + ".json");
        var profile = Json.Read<ProfileData>(File.ReadAllText(document))!;
        (profile.level, profile.activeDesign) = (level, design);
        outfit?.Invoke(profile);
        AtomicFile.WriteJson(document, profile);
        if (isAdmin)
            admins.Add(reply.uid);
        var login = Path.Combine(Config, name + ".json");
        File.WriteAllText(login, Json.Write(new ProfileRequest { user = name, pass = Password }));
        return new Sailor(this, name, "--test-login", login);
    }

    /// What a captain with an account asks the profile service, from a session beside the one at sea.
    public ProfileResponse Asks(string captain, ProfileRequest request)
    {
        request.token = sessions[captain].token;
        return Asks(request);
    }

    /// What an operator's dashboard asks the profile service.
    public ProfileResponse Operator(string op, ProfileRequest? request = null)
    {
        request ??= new();
        (request.op, request.secret, request.by) = (op, OperatorSecret, "Kim");
        return Asks(request);
    }

    public string OperatorSecret => File.ReadAllText(Path.Combine(Config, "ops.local.json")).Split('"')[3];
    public string ServerSecret => File.ReadAllText(Path.Combine(Config, "profile.local.json")).Split('"')[3];

    /// A new session, as somebody gets one who knows the captain's password.
    public ProfileResponse SignsIn(string captain)
    {
        var reply = Asks(
            new()
            {
                op = "login",
                user = captain,
                pass = Password,
            }
        );
        if (reply.ok)
            sessions[captain] = reply;
        return reply;
    }

    public string UidOf(string captain) => sessions[captain].uid;

    public string TokenOf(string captain) => sessions[captain].token;

    ProfileResponse Asks(ProfileRequest request) => ProfileClient.SendTo(new("127.0.0.1", null, ProfilePort), request, 5000);

    /// A captain whose guns reach far and reload fast.
    public Sailor Gunner(string name, int level = 1) => Captain(name, level, outfit: static profile => profile.cannons = [
                new CannonStack
                {
                    type = "pdr50",
                    owned = 20,
                    equipped = 20,
                },
            ]);

    [MemberNotNull(nameof(Profiles))]
    public void OpenProfiles()
    {
        Profiles = Start("profiles", "--profile-service", "--profile-port", $"{ProfilePort}");
        Profiles.Says("Profile service ready");
    }

    /// Stands in for the profile service, hangs up on everybody, and tells who wanted what at which second.
    public List<(string Op, double At)> AskedOfProfiles(double during)
    {
        using var office = new TcpListener(IPAddress.Loopback, ProfilePort);
        office.Start();
        var (asked, clock) = (new List<(string, double)>(), Stopwatch.StartNew());
        while (clock.Elapsed.TotalSeconds < during)
        {
            if (!office.Pending())
            {
                Thread.Sleep(10);
                continue;
            }
            using var caller = new StreamReader(office.AcceptTcpClient().GetStream());
            if (caller.ReadLine() is { } line)
                asked.Add((Json.Read<ProfileRequest>(line)!.op, clock.Elapsed.TotalSeconds));
        }
        return asked;
    }

    /// Treasures rise anywhere, also under a ship that lies still.
    public long GoldFoundAtSea =>
        Ledger.Where(static entry => entry.reason == "glitter").Sum(static entry => HallOfFame.Num(entry.delta, "gold:+"));

    /// All lines of the profile service's ledger.
    public IEnumerable<LedgerEntry> Ledger =>
        Directory
            .GetFiles(Path.Combine(Data, "ledger"))
            .SelectMany(File.ReadLines)
            .Select(static line => Json.TryRead<LedgerEntry>(line, out var entry) ? entry : null)
            .OfType<LedgerEntry>();

    /// The captain's document as the profile service keeps it.
    public ProfileData Stored(string captain) =>
        Json.Read<ProfileData>(File.ReadAllText(Path.Combine(Data, "profiles", UidOf(captain) + ".json")))!;

    /// What an operator tells the sea server by a file; waits for the answer.
    public string Commands(string lines)
    {
        _ = Sea;
        var events = Path.Combine(Data, "events");
        var answer = Path.Combine(events, "outbox", "test.result");
        if (File.Exists(answer))
            File.Delete(answer);
        var order = Path.Combine(Directory.CreateDirectory(Path.Combine(events, "inbox")).FullName, "test");
        File.WriteAllText(order, lines);
        File.SetLastWriteTimeUtc(order, DateTime.UtcNow.AddMinutes(-1)); // or the server would wait for more of it
        File.Move(order, order + ".cmd");
        for (var until = DateTime.UtcNow.AddSeconds(30); !File.Exists(answer) && DateTime.UtcNow < until; )
            Thread.Sleep(50);
        return File.ReadAllText(answer);
    }

    /// Ends the sea server as an operator does, and starts another on the same port.
    public void RestartSea(Action? meanwhile = null)
    {
        Assert.Equal(0, Sea.Ends());
        sea!.Dispose();
        meanwhile?.Invoke();
        StartSea();
    }

    /// A second sea server beside the first; only who knows its port finds it.
    public SeaProcess OpenSecondSea(out int port)
    {
        port = FreePort(ProtocolType.Udp);
        NoHoliday(Folder, port);
        var server = new SeaProcess(
            ["--headless", "--dev-cheats", .. seaOptions, "--port-offset", $"{port - FirstSeaPort}", .. Common[..^2]],
            Path.Combine(Folder, "sea2.log")
        );
        servers.Add(server);
        server.Says("Dedicated server map=");
        return server;
    }

    /// The sea server gets no time for last saves.
    public void CrashSea()
    {
        Sea.Dispose();
        StartSea();
    }

    /// The operators' own events instead of the game's.
    public void Knows(params EventDef[] events) =>
        AtomicFile.WriteJson(Path.Combine(Config, "events.json"), new EventDefList { events = [.. events] });

    /// Another server process of the same realm, on a machine of its own. The first one must leave it an address.
    public SeaProcess SecondSea(string address, params string[] options)
    {
        var machine = Path.Combine(Folder, "second");
        var config = Directory.CreateDirectory(Path.Combine(machine, "Server/config")).FullName;
        foreach (var file in Directory.GetFiles(Config))
            File.Copy(file, Path.Combine(config, Path.GetFileName(file)), overwrite: true);
        var data = Path.Combine(machine, "Data");
        if (!Directory.Exists(data))
            Directory.CreateSymbolicLink(data, Path.Combine(SeaProcess.Repository, "out/game/Data"));
        NoHoliday(machine, SeaPort);
        string[] usual = [.. Common[2..], "--data-folder", data, "--headless", "--listen", address];
        return new SeaProcess([.. usual, .. options], Path.Combine(Folder, "second.log"));
    }

    /// A client that goes the shortest way to sea, where nobody signs in. It would play on for ever.
    public ClientRun GoldPath()
    {
        var folder = Directory.CreateDirectory(Path.Combine(Folder, "Docs/progress/m1_goldpath")).FullName;
        var client = Client(["--gold-path"], Path.Combine(folder, "client.log"));
        client.Says("Gold path: {", 90);
        client.Ends();
        return new ClientRun(this, client, folder, "--gold-path");
    }

    /// A client in which nobody has signed in yet.
    public ClientRun AtLogin(string option, params string[] more)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Folder, "pictures")).FullName;
        return new ClientRun(this, Client([option, folder, .. more], Path.Combine(folder, "client.log")), folder, option);
    }

    internal SeaProcess Client(string[] arguments, string log)
    {
        display ??= new VirtualDisplay();
        var recording = Records ? Path.ChangeExtension(log, "raw") : null;
        var client = new SeaProcess(
            [.. IsInFull ? small : ["--bare", .. small], .. arguments, .. Common],
            log,
            display.Name,
            recording: recording
        );
        clients.Add(client);
        return client;
    }

    /// What the servers themselves call errors.
    internal string[] ServerErrors => [.. Profiles.Errors, .. sea?.Errors ?? []];

    public void Dispose()
    {
        foreach (var client in clients)
            client.Dispose();
        foreach (var server in servers)
            server.Dispose();
        sea?.Dispose();
        Profiles.Dispose();
        display?.Dispose();
        KeepCores();
    }

    /// The memory of processes that died, where the next run of this test doesn't delete it.
    void KeepCores()
    {
        var kept = Directory.CreateDirectory(Cores);
        var own = new EnumerationOptions { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };
        foreach (var core in Directory.GetFiles(Folder, "core", own))
        {
            var name = $"{DateTime.UtcNow:MMdd_HHmmss}_{Path.GetFileName(Folder)}_{Path.GetFileName(Path.GetDirectoryName(core))}";
            File.Move(core, Path.Combine(Cores, name), true);
        }
        foreach (var old in kept.GetFiles().OrderByDescending(static core => core.Name).Skip(MostCores))
            old.Delete();
    }

    string[] Common =>
        ["--data-folder", Path.Combine(Folder, "Data"), "--profile", $"127.0.0.1:{ProfilePort}", "--port-offset", $"{seaOffset}"];

    SeaProcess StartSea()
    {
        File.WriteAllText(Path.Combine(Config, "admins.local.json"), Json.Write(new AdminCatalog.Config { names = [.. admins] }));
        // Kept before it is ready: one that starts too slowly must end with the test, too.
        sea = Start("sea", ["--headless", "--dev-cheats", .. seaOptions]);
        sea.Says("Dedicated server map=");
        return sea;
    }

    SeaProcess Start(string name, params string[] arguments) => new([.. arguments, .. Common], Path.Combine(Folder, name + ".log"));

    /// Writes a certificate with its key; the certificate's path.
    string Issue(string file)
    {
        var (certificate, key) = Peers.Certificate("harrowdeep-sea");
        File.WriteAllText(Path.Combine(Config, file + ".key"), key);
        File.WriteAllText(Path.Combine(Config, file + ".pem"), certificate);
        return Path.Combine(Config, file + ".pem");
    }

    internal static int FreePort(ProtocolType protocol)
    {
        using var socket = new Socket(
            AddressFamily.InterNetwork,
            protocol == ProtocolType.Tcp ? SocketType.Stream : SocketType.Dgram,
            protocol
        );
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }
}

static class Outfits
{
    /// He signed out at sea, at this place of it.
    public static void Lies(this ProfileData captain, System.Numerics.Vector3 at) =>
        (captain.seaAt, captain.seaX, captain.seaZ) = ("emerald", at.X, at.Z);
}
