using System.Net;
using System.Net.Sockets;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// A profile service without captains, a sea server, and a display for clients: all for one test, in a folder that stays.
sealed class Harbour : IDisposable
{
    const int FirstSeaPort = 7777;
    const string Password = "Squall63!";

    static readonly string[] smallAndPlain =
        ["--bare", "--setting", "displayW=640", "--setting", "displayH=360", "--setting", "fpsLimitOn=1", "--setting", "fpsLimit=30"];

    readonly string[] seaOptions;
    readonly int profilePort = FreePort(ProtocolType.Tcp), seaOffset = FreePort(ProtocolType.Udp) - FirstSeaPort;
    readonly SeaProcess profiles;
    readonly List<string> admins = [];
    readonly List<SeaProcess> clients = [];
    VirtualDisplay? display;
    SeaProcess? sea;

    /// The sea server starts with the first client, so that captains can be made ready before.
    public Harbour(params string[] seaOptions)
    {
        this.seaOptions = seaOptions;
        Folder = Path.Combine(SeaProcess.Repository, "out/sea", TestContext.Current.TestMethod!.MethodName);
        if (Directory.Exists(Folder)) Directory.Delete(Folder, true);
        // Settings and secrets of this machine's own servers stay out of it: they are looked for beside the data.
        Directory.CreateDirectory(Config);
        Directory.CreateSymbolicLink(Path.Combine(Folder, "Data"), Path.Combine(SeaProcess.Repository, "out/game/Data"));
        File.WriteAllText(Path.Combine(Config, "profile.local.json"), Json.Write(new ProfileArgs.SecretFile { secret = Guid.NewGuid().ToString() }));
        profiles = Start("profiles", "--profile-service", "--profile-port", $"{profilePort}");
        profiles.Says("Profile service ready");
    }

    public string Folder { get; }

    string Config => Path.Combine(Folder, "Server/config");

    public SeaProcess Sea => sea ??= StartSea();

    /// A captain who has never been here, without an account.
    public Sailor Guest(string name) => new(this, name, "--guest", name, "--guest-name", name);

    /// A captain with an account. The stored document says what he has become.
    public Sailor Captain(string name, int level = 1, bool isAdmin = false)
    {
        var reply = ProfileClient.SendTo(new("127.0.0.1", null, profilePort), new() { op = "register", user = name, pass = Password, device = name }, 5000);
        Assert.True(reply.ok, reply.error);
        if (level > 1)
        {
            var document = Path.Combine(Folder, "Server/data/profiles", reply.uid + ".json");
            var profile = Json.Read<ProfileData>(File.ReadAllText(document))!;
            profile.level = level;
            AtomicFile.WriteJson(document, profile);
        }
        if (isAdmin) admins.Add(reply.uid);
        var login = Path.Combine(Config, name + ".json");
        File.WriteAllText(login, Json.Write(new ProfileRequest { user = name, pass = Password }));
        return new Sailor(this, name, "--test-login", login);
    }

    internal SeaProcess Client(string[] arguments, string log)
    {
        _ = Sea;
        display ??= new VirtualDisplay();
        var client = new SeaProcess([.. arguments, .. Common, "--join-local", .. smallAndPlain], log, display.Name);
        clients.Add(client);
        return client;
    }

    /// What the servers have to say about a failure.
    internal string Tell() => string.Join('\n', ((SeaProcess?[])[profiles, sea]).SelectMany(server => server?.Errors ?? []));

    public void Dispose()
    {
        foreach (var client in clients) client.Dispose();
        sea?.Dispose();
        profiles.Dispose();
        display?.Dispose();
    }

    string[] Common => ["--data-folder", Path.Combine(Folder, "Data"), "--profile", $"127.0.0.1:{profilePort}", "--port-offset", $"{seaOffset}"];

    SeaProcess StartSea()
    {
        File.WriteAllText(Path.Combine(Config, "admins.local.json"), Json.Write(new AdminCatalog.Config { names = [.. admins] }));
        var server = Start("sea", ["--headless", "--dev-cheats", .. seaOptions]);
        server.Says("Dedicated server map=");
        return server;
    }

    SeaProcess Start(string name, params string[] arguments) => new([.. arguments, .. Common], Path.Combine(Folder, name + ".log"));

    static int FreePort(ProtocolType protocol)
    {
        using var socket = new Socket(AddressFamily.InterNetwork, protocol == ProtocolType.Tcp ? SocketType.Stream : SocketType.Dgram, protocol);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }
}
