using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// Gets the players to sea: a client joins its realm here, and the server gives every captain his ship.
public sealed class GreyboxShipSpawner : Component
{
    public const string Template = "Ship_Elite";

    const string JoinFlag = "Harrowdeep.JoinLocal",
        PreviewName = "PlayerShip_Local",
        ClassName = "Elite",
        EdgeGate = "edge";

    /// How high a ship is set on the water; the waves take her from there.
    public const float Waterline = 0.3f;
    const float HomeYaw = 200;
    const double ListenTimeout = 8,
        JoinTimeout = 75,
        EmptyWater = 1;

    static readonly Vector3 sceneHome = new(300, Waterline, 295);

    bool hasPreview,
        givesUp;

    static NetSession Session => NetSession.Current;

    [StartUp(LoadType.BeforeFirstScene)]
    internal static void Register() => NetTemplates.Register(Template, static ship =>
        {
            ship.Add<NetPose>();
            ship.Add<CaptainProfile>();
            ship.Add<ShipHullHealth>();
            ship.Add<ShipLoadout>();
            ship.Add<ShipCannonBattery>();
            ship.Add<ShipResource>();
            ship.Add<ShipAbilityController>();
            ship.Add<ShipMotor>();
            // Quick enough to stay within a few centimetres of the water that is seen.
            ship.Add<ShipBuoyancy>().heightSmooth = 30;
            ship.Add<ShipDesignVisual>();
            ShipDesignVisual.BuildIn(ship);
            ship.Add<ShipWakeFX>();
        });

    /// The next sea that loads joins the selected realm at once.
    public static void JoinNext()
    {
        SettingsStore.SetInt(JoinFlag, 1);
        SettingsStore.Save();
    }

    public static (Vector3 Position, Quaternion Rotation) HomePose =>
        (MapRuntime.SpawnPosition(sceneHome), MapRuntime.SpawnRotation(Turn.Yaw(HomeYaw)));

    protected override void OnStart() => StartRoutine(App.Headless ? Serve() : BootAndSpawn());

    protected override void OnDestroy() => Session.Connected -= OnClientConnected;

    IEnumerator<Wait> Serve()
    {
        yield return Wait.Until(() => Session.IsListening);
        Session.Connected += OnClientConnected;
    }

    IEnumerator<Wait> BootAndSpawn()
    {
        var network = NetworkGameManager.EnsureExists();
        if (TakeJoinFlag())
        {
            if (!Session.IsListening)
                network.StartClient();
            if (IsFirstJoin)
                StartRoutine(NameTheWay());
            var since = Clock.Unscaled;
            yield return MapTravel.Patiently(() => givesUp || !Session.IsListening || Session.IsConnected, JoinTimeout);
            Log.Info($"Join wait {Clock.Unscaled - since:F1}s connected={Session.IsConnected}");
            yield return MapTravel.Patiently(() => givesUp || HasLocalPlayerShip || !Session.IsListening, ListenTimeout);
            if (HasLocalPlayerShip)
                yield break;
            Log.Warning($"Client path: no player ship. isClient={Session.IsClient} connected={Session.IsConnected}");
            // Whoever chose a realm wants to sail there and nowhere else.
            if (IsFirstJoin && string.IsNullOrEmpty(RealmCatalog.LastRejection))
                NetworkGameManager.ReturnToLogin(givesUp ? null : RealmCatalog.Unreachable);
            yield break;
        }
        yield return Wait.For(SailAlone(network));
    }

    /// Journeys and reconnections look after themselves, and have cards of their own.
    static bool IsFirstJoin => !SeaReconnect.InProgress && !MapTravel.InProgress;

    /// Most are at sea at once. Who has to wait for the server reads for what, instead of looking at empty water.
    IEnumerator<Wait> NameTheWay()
    {
        yield return MapTravel.Patiently(static () => HasLocalPlayerShip, EmptyWater);
        if (HasLocalPlayerShip)
            yield break;
        var card = new CrossingCard(Object, "JoinCanvas", Layers.Crossing);
        card.Name(RealmCatalog.Selected.name);
        card.OfferLogin(() => givesUp = true);
        yield return card.Fade(1, 0.5f);
        yield return Wait.Until(static () => HasLocalPlayerShip);
        yield return card.Fade(0, 0.9f);
        card.Canvas.Object.Destroy();
    }

    /// Without a realm: a server of this machine, else a sea of one's own, else just a ship to look at.
    IEnumerator<Wait> SailAlone(NetworkGameManager network)
    {
        if (Session.IsHost)
        {
            // The front end has opened a sea before this scene stood: its captain waits for his ship.
            Session.Connected += OnClientConnected;
            SpawnForClient(Session.LocalClient);
        }
        if (!string.IsNullOrEmpty(RealmCatalog.LastRejection) || Session.IsListening)
            yield break;
        network.StartClient();
        yield return MapTravel.Patiently(() => !Session.IsListening || Session.IsConnected, ListenTimeout);
        if (Session.IsConnected)
        {
            yield return MapTravel.Patiently(() => HasLocalPlayerShip, ListenTimeout);
            if (!HasLocalPlayerShip)
                Log.Warning("Connected to local server but no player ship arrived.");
            yield break;
        }
        if (Session.IsListening)
            Session.Shutdown();
        yield return Wait.NextFrame;
        Session.Connected += OnClientConnected;
        if (network.StartHost())
            yield break;
        Session.Connected -= OnClientConnected;
        Log.Warning("Host bind failed (port busy?). Spawning offline preview.");
        SpawnLocalPreview();
    }

    /// Set by a login, a journey or a reconnection; good for one loading of the sea.
    static bool TakeJoinFlag()
    {
        if (SettingsStore.GetInt(JoinFlag, 0) != 1)
            return false;
        SettingsStore.SetInt(JoinFlag, 0);
        SettingsStore.Save();
        return true;
    }

    static bool HasLocalPlayerShip => MapRuntime.LocalShip();

    void OnClientConnected(ulong client)
    {
        if (Session.IsServer)
            SpawnForClient(client);
    }

    void SpawnForClient(ulong client)
    {
        if (NetObject.PlayerOf(client))
            return;
        if (CaptainRegistry.Get(client) is not { } captain)
        {
            Log.Warning($"No captain profile for client {client}; not spawning a ship.");
            return;
        }
        var profile = captain.Profile;
        CaptainProfile.HarborCentre = MapRuntime.HarbourCentre(HomePose.Position);
        var (place, turn) = PoseFor(profile);
        (profile.arrivalMap, profile.arrivalGate) = ("", "");
        var ship = NetTemplates.Create(Template, place, turn);
        ship.Name = $"PlayerShip_{ClassName}_{profile.name}";
        var net = ship.Get<NetObject>()!;
        net.OutlivesOwner = profile.uid != CaptainRegistry.HostUid;
        net.SpawnAsPlayer(client);
        ship.Get<CaptainProfile>()!.ServerBind(captain);
        ship.Get<ShipLoadout>()!.ServerCoolDown(captain.CarryCooldowns);
        if (captain.CarryCombatTime is { } time)
            ship.Get<ShipHullHealth>()!.LastCombatTime = time;
        if (captain.CarryHp > 0)
        {
            ship.Get<ShipHullHealth>()!.ServerSetHp(captain.CarryHp);
            Log.Info($"{profile.name} takes the ship back with hull {captain.CarryHp:F0}");
        }
        (captain.CarryHp, captain.CarryCombatTime, captain.CarryCooldowns) = (-1, null, []);
        Log.Info($"Spawned {ship.Name} for client {client}");
    }

    /// Where the journey ended, else where the captain was last, else the harbour.
    static (Vector3 Position, Quaternion Rotation) PoseFor(ProfileData profile)
    {
        if (profile.arrivalMap.Length > 0 && profile.arrivalMap == MapSession.CurrentMapId)
        {
            if (profile.arrivalGate != EdgeGate)
                return MapSession.Current?.FindGate(profile.arrivalGate) is { } gate ? MapRuntime.ArrivalPose(gate) : FreeHomePose();
            var arrival = new Vector3(profile.arrivalX, Waterline, profile.arrivalZ);
            Log.Info($"{profile.name} sails in from the neighbouring map at {arrival}");
            return (arrival, Turn.Yaw(profile.arrivalYaw));
        }
        if (!SeaWorld.Active || profile.seaAt != MapSession.CurrentMapId)
            return FreeHomePose();
        var place = SeaWorld.Clamp(new Vector3(profile.seaX, 0, profile.seaZ));
        ShipNavGrid.EnsureBuilt(720);
        if (ShipNavGrid.Blocked(place) || SeaWorld.InArena(place))
            return FreeHomePose();
        place.Y = Waterline;
        Log.Info($"{profile.name} resumes at sea in {SeaWorld.ZoneAt(place)?.Label} at {place.InMetres()}");
        return (place, Turn.Yaw(profile.seaYaw));
    }

    /// Before the harbour, clear of the ships that lie there.
    static (Vector3 Position, Quaternion Rotation) FreeHomePose()
    {
        var (place, turn) = HomePose;
        return (HomeWaters.PlaceFor(place, turn), turn);
    }

    void SpawnLocalPreview()
    {
        if (hasPreview)
            return;
        hasPreview = true;
        var (place, turn) = HomePose;
        var ship = NetTemplates.Create(Template, place, turn);
        ship.Name = PreviewName;
        MapRuntime.Preview = ship;
        Log.Info($"Spawned offline {PreviewName}.");
    }
}
