using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// The sea server's hand on the whole sea: the operator's commands, and the news that go to every client.
public sealed partial class EventManager : Component
{
    const string Channel = "qvdr.event";
    const double Step = 0.5;
    const int FarthestNews = 2; // regions' first numbers apart

    bool isReady;
    double nextStep;

    static NetSession Session => NetSession.Current;

    public static EventManager? Instance { get; private set; }

    public static EventManager Create()
    {
        if (Instance)
            return Instance;
        var made = new SceneObject("EventManager");
        made.KeepAcrossScenes();
        return made.Add<EventManager>();
    }

    /// Clients take in what concerns the game's numbers.
    [StartUp(LoadType.AfterFirstScene)]
    static void Listen() => Session.Messages.HandleOnClient(Channel, static message =>
        {
            if (Session.IsServer || !Json.TryRead<EventNotice>(message.Text, out var notice) || notice == null)
                return;
            if (notice.kind == "tunables")
                ServerTunables.FromJson(notice.zone);
            else if (notice.kind == "announce")
                ShipLoadout.Toast(notice.text, true);
        });

    protected override void OnCreate() => Instance = this;

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        if (!isReady)
            return;
        Session.Connected -= SendSnapshotTo;
        ServerTunables.Changed -= OnTunablesChanged;
    }

    protected override void OnUpdate()
    {
        if (!Session.IsListening)
            return;
        if (!Session.IsServer)
        {
            Enabled = false;
            return;
        }
        if (!isReady)
            Open();
        if (Clock.Unscaled < nextStep)
            return;
        nextStep = Clock.Unscaled + Step;
        PollInbox();
    }

    void Open()
    {
        isReady = true;
        PrepareInbox();
        Session.Connected += SendSnapshotTo;
        ServerTunables.ServerLoad();
        ServerTunables.Changed += OnTunablesChanged;
    }

    /// One line of the operator's; the reply is for him to read.
    public string Command(string line, string by)
    {
        if (!isReady)
            return "events not ready";
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0)
            return "empty command";
        return words[0].ToLowerInvariant() switch
        {
            "tune" => ServerTunables.Command(words, by),
            _ => $"unknown command '{words[0].ToLowerInvariant()}' (tune)",
        };
    }

    /// News for the captains in and round a region.
    public static void AnnounceNear(string zone, string name, string text)
    {
        if (!Session.IsServer)
            return;
        ulong[] near =
        [
            .. Session.Clients.Where(client =>
                client != 0
                && NetObject.PlayerOf(client).OrNull() is { } ship
                && SeaWorld.ZoneAt(ship.Position) is { } region
                && Math.Abs(MapMajor(region.code) - MapMajor(zone)) <= FarthestNews
            ),
        ];
        Log.Info($"Announce near {zone} to {near.Length} captain(s): {text}");
        if (near.Length > 0)
            Session.Messages.ToClients(
                near,
                Channel,
                Json.Write(
                    new EventNotice
                    {
                        kind = "announce",
                        name = name,
                        text = text,
                        zone = zone,
                    }
                )
            );
    }

    /// 3 of "3-2"; 0 where there is none.
    public static int MapMajor(string code) => int.TryParse(code.AsSpan(0, Math.Max(0, code.IndexOf('-'))), out var major) ? major : 0;

    /// A file of this sea alone.
    public static string RealmFile(string name)
    {
        var folder = Path.Combine(ServerTunables.Dir, "events");
        Directory.CreateDirectory(folder);
        return Path.Combine(
            folder,
            $"{name}_{MapSession.CurrentMapId}_{(MapSession.Current?.port ?? 7777) + RealmCatalog.PortOffset}.json"
        );
    }

    void SendSnapshotTo(ulong client)
    {
        if (client != 0 && Session.IsServer)
            Session.Messages.ToClient(client, Channel, Json.Write(TunablesNotice()));
    }

    static EventNotice TunablesNotice() => new() { kind = "tunables", zone = ServerTunables.ToJson() };

    static void OnTunablesChanged()
    {
        Session.Messages.ToAll(Channel, Json.Write(TunablesNotice()));
        foreach (var captain in CaptainRegistry.All.Concat(CaptainRegistry.Lingering))
            if (captain.Ship)
                Guard.Run(Refit, captain.Ship, "Ship rebuild after a stats change");
    }

    static void Refit(CaptainProfile ship)
    {
        ship.ServerApplyShip();
        ship.ServerRefresh();
        ship.ServerSendSnapshot();
    }
}
