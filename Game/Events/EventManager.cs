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

    static void OnTunablesChanged()
    {
        Broadcast(TunablesNotice());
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
