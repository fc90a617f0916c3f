using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.Tests.Game.Profiles;
using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game;

/// A sea server with its harbour office, in this process: the real scene, the real ships, and captains who are only connections.
/// Frames and time move only when the test says so. Tests that use it share the collection "Engine".
sealed class SmallSea : IDisposable
{
    const double Frame = 1 / 30.0;
    const string PlainHull = "SmallSea_Hull";

    /// A ship that pays whoever sinks her.
    public const string Pirate = "SmallSea_Pirate";

    readonly Harbour harbour = new();
    readonly Player machine;
    readonly bool wasHeadless = App.Headless;
    readonly int usualFrameCap = App.FrameCap;
    readonly SynchronizationContext? usualContext = SynchronizationContext.Current;
    readonly string usualData = Folders.Data;
    readonly Dice usualDice = Dice.Shared;
    LossyRelay? relay;

    /// Fails any test in which the game lets a name be translated.
    internal NameWatch Names { get; } = new();

    /// Options are those of the server's command line.
    public SmallSea(params string[] options)
    {
        App.Install();
        App.Headless = true;
        Dice.Shared = Luck;
        Folders.Data = Path.Combine(harbour.Root, "game", "Data");
        var secret = Path.Combine(harbour.Root, "secret.json");
        File.WriteAllText(secret, $$"""{"secret":"{{Harbour.Secret}}"}""");
        machine = new Player(["--profile-port", $"{harbour.Office.Port}", "--profile-secret-file", secret, .. options]);
        AtomicFile.WriteJson(EventsFile, new EventDefList()); // a test begins the events that it wants
        MapCatalog.Use(Maps());
        GuildIslands.Use(new IsleConfig()); // a test raises the islands that it wants
        AtomicFile.WriteJson(JollyCalendar.Path, new JollyCalendar.DayFile()); // no test falls on a holiday by chance
        ShipNavGrid.Forget();
        GreyboxShipSpawner.Register();
        NpcTemplates.Register();
        NetTemplates.Register(PlainHull, static ship =>
        {
            ship.Add<NetPose>();
            ship.Add<ShipHullHealth>();
            ship.Add<ShipMotor>();
        });
        NetTemplates.Register(Pirate, static ship =>
        {
            ship.Add<NetPose>();
            ship.Add<ShipHullHealth>();
            ship.Add<NpcShipPatrol>();
        });
        Scenes.Register(GameScenes.Ocean, static () =>
        {
            OceanScene.Build();
            NetworkGameManager.Instance!.port = 0; // any free one
        });
        NetWorld.Current = Session.World; // other tests put worlds of their own there
        Scenes.Load(GameScenes.Ocean);
        Frames(1);
        MapRuntime.OnSceneLoaded(GameScenes.Ocean);
        Frames(3);
        Assert.True(Session.IsServer, Said);
        foreach (var ship in Live.All<NpcIdentity>().ToArray())
            ship.Net.Despawn(); // a test sends out the ships that it wants
        // A save that an earlier test sent in vain may still come, and names the first captain of an office: nobody here sails as that one.
        harbour.Register("Nobody");
    }

    static NetSession Session => NetSession.Current;

    /// All chances of the sea, but for the single balls of a volley.
    public LoadedDice Luck { get; } = new();

    /// What the server logged, without the prefix.
    public string Said => harbour.Said;

    /// Home is peaceful; to its east captains may fight, and its north asks for level 2.
    // csharpier-ignore
    static MapCatalog Maps() => new()
    {
        startMapId = "home",
        seaMaps = ["home", "east", "north"],
        maps =
        [
            new() { id = "home", port = 0, code = "1-1", displayName = "Home", gates = [Gate("east", "east"), Gate("north", "north")] },
            new() { id = "east", port = 0, code = "1-2", displayName = "East", pvp = true, gates = [Gate("west", "home")] },
            new() { id = "north", port = 0, code = "2-1", displayName = "North", gates = [Gate("south", "home")] },
        ],
    };

    static SeaGateDef Gate(string id, string to) => new() { id = id, targetMap = to };

    /// A captain who signs in and gets a ship. `stored` changes the captain's document before that.
    public CaptainAtSea Ship(string name, Action<ProfileData>? stored = null)
    {
        var captain = Knock(name, stored);
        Assert.True(captain.IsConnected, $"{name} was not let in: {captain.RefusedWith}");
        Frames(2);
        Assert.True(captain.Ship, $"{name} got no ship\n{Said}");
        return captain;
    }

    /// A captain who asks to be let in, and is or isn't.
    public CaptainAtSea Knock(string name, Action<ProfileData>? stored = null)
    {
        Names.Learn(name);
        var account = harbour.Register(name);
        if (!account.ok)
            account = harbour.Login(name);
        Assert.True(account.ok, account.error);
        if (stored != null)
            harbour.Change(account.uid, stored);
        var captain = new CaptainAtSea(this, account.uid, account.token);
        Until(() => captain.IsConnected || captain.RefusedWith != null, $"{name} got no answer");
        return captain;
    }

    /// A ship without a captain; any template of the game will do.
    public ShipHullHealth Npc(float x, float z, string template = PlainHull)
    {
        var ship = NetTemplates.Create(template, new Vector3(x, 0.3f, z));
        ship.Get<NetObject>()!.Spawn();
        return ship.Get<ShipHullHealth>()!;
    }

    /// A ship of that kind, as events send them out: she stays near her place and never returns. She does no harm.
    public ShipHullHealth Sends(string kind, float x, float z, float hull, Commission? commission = null)
    {
        var place = new Vector3(x, 0.3f, z);
        var zone = SeaWorld.ZoneAt(place)!.code;
        var ship = NpcShipSpawner.Instance!.SpawnEventNpc(NpcCatalog.Get(kind)!, place, zone, place, 50, 1, 0, commission)!;
        ship.ConfigureMaxHp(hull);
        return ship;
    }

    /// From now on these are the events of this sea.
    public void Knows(params EventDef[] events)
    {
        AtomicFile.WriteJson(EventsFile, new EventDefList { events = [.. events] });
        Assert.StartsWith("reloaded", Orders("reload"));
    }

    static string EventsFile => ServerConfig.PathOf("events.json");

    /// Where the harbour office keeps its copy of this sea's events.
    public string OfficeCopy => Directory.GetFiles(harbour.Root, $"shared_{EventManager.Realm}.json", SearchOption.AllDirectories).Single();

    /// What an operator is answered.
    public string Orders(string command) => EventManager.Instance!.Command(command, "test").Text;

    /// From now on every third answer of the harbour office gets lost on its way to this server.
    public void LoseAnswers()
    {
        relay = new LossyRelay(() => harbour.Office.Port);
        CallOffice(relay.Port);
    }

    /// The office's answers to this operation can be kept back from now on.
    public HoldingRelay HoldAnswers(string op)
    {
        var holding = new HoldingRelay(harbour.Office.Port, op);
        CallOffice(holding.Port);
        return holding;
    }

    /// As if it had been killed. What it knew is on its disk.
    public void CloseOffice() => harbour.Office.Stop();

    /// This server alone is cut off from it.
    public void LosesOffice() => CallOffice(1);

    public void OpenOffice()
    {
        harbour.Reopen(afterCrash: true);
        CallOffice();
    }

    /// Nobody stands between the server and the office any more.
    public void CallOffice() => CallOffice(harbour.Office.Port);

    static void CallOffice(int port) => CommandLine.Replace(["--profile-port", $"{port}", .. CommandLine.All.Skip(1)]);

    public int LostAnswers => relay?.Lost ?? 0;

    /// What a captain asks the harbour office, with his session.
    public ProfileResponse Asks(CaptainAtSea captain, ProfileRequest request) => Asks(captain.Record.Token, request);

    public ProfileResponse Asks(string token, ProfileRequest request)
    {
        request.token = token;
        return harbour.Ask(request);
    }

    /// Who has this session stands at the door of another sea server.
    public ProfileResponse SignsInElsewhere(string token) =>
        harbour.AskAsSeaServer(new() { op = "verify", token = token }, "coral", "another run");

    /// That server's last save of a captain.
    public void LeavesElsewhere(ProfileData captain)
    {
        var save = new ProfileRequest
        {
            op = "save",
            profile = captain,
            release = true,
        };
        Assert.True(harbour.AskAsSeaServer(save, "coral", "another run").ok);
    }

    /// Another server process of this realm.
    public ProfileResponse OtherServerAsks(ProfileRequest request) =>
        harbour.AskAsSeaServer(request, MapSession.CurrentMapId, "another run");

    /// This server alone: time goes on for everybody else.
    public void StandsStill(double seconds) => harbour.Pass(seconds);

    /// The wall clock of the whole machine tells another time of day than it is.
    public void ClockIsWrongBy(double hours) => harbour.WallClockIsWrongBy(hours / 24);

    /// The sea servers of which the harbour office has heard.
    public List<LiveServer> Realms => harbour.Ask(new() { op = "realms" }).servers;

    /// The captain's document as the harbour office keeps it.
    public ProfileData Stored(CaptainAtSea captain) => harbour.Stored(captain.Uid);

    /// All lines of the harbour office's ledger.
    public IEnumerable<LedgerEntry> Ledger => harbour.Ledger.Select(static line => Json.Read<LedgerEntry>(line)!);

    public void Frames(int count = 1, double seconds = Frame)
    {
        for (var i = 0; i < count; i++)
        {
            harbour.Pass(seconds);
            Loop.Frame();
        }
        Names.ReadLogbooks();
        Names.Fails();
    }

    public void Seconds(double seconds) => Frames((int)Math.Ceiling(seconds / Frame));

    /// For answers of the harbour office: frames go on, time stands still.
    public void Until(Func<bool> isTrue, string otherwise)
    {
        for (var start = Environment.TickCount64; !isTrue(); Thread.Sleep(1))
        {
            Assert.True(Environment.TickCount64 - start < 20_000, $"{otherwise}\n{Said}");
            Frames(1, 0);
        }
    }

    public void Dispose()
    {
        if (relay != null)
            relay.LosesAnswers = false;
        Session.Shutdown();
        Until(() => !Session.IsListening, "The session does not end");
        // What is still on its way would reach the next test's office.
        Until(() => CaptainRegistry.Instance!.HasSavedAll, "The last saves do not arrive");
        Scenes.Register("Nothing", static () => { });
        Scenes.Load("Nothing");
        Frames();
        foreach (var kept in Scenes.Kept.ToArray())
            kept.Destroy();
        Frames();
        Until(StateFile.HaveAllBeenWritten, "The state files are not written");
        Until(IsleArchive.HaveAllArrived, "The islands' last copy does not arrive");
        Frames();
        Session.Approve = null;
        NetWorld.Current = null;
        NetWorld.FloodGuard = null;
        NetWorld.DeveloperGuard = null;
        NetMessages.SizeGuard = null;
        PacketGuard.Forget();
        MapCatalog.Use(null);
        GuildIslands.Use(null);
        ShipNavGrid.Forget();
        machine.Dispose();
        relay?.Dispose();
        Folders.Data = usualData;
        Dice.Shared = usualDice;
        App.FrameCap = usualFrameCap;
        App.Headless = wasHeadless;
        harbour.Dispose();
        SynchronizationContext.SetSynchronizationContext(usualContext);
    }
}
