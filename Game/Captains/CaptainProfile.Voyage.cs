using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// The ways off the sea: leaving it by choice, the regions that ask for a level, the next map.
public sealed partial class CaptainProfile
{
    const double LeaveAfter = 30,
        GateNoticeEvery = 4,
        GateEvery = 0.5,
        TravelPatience = 30;

    static readonly Vector3 lastResort = new(0, 0.3f, -300);

    double leaveSince,
        nextGateNotice,
        nextGateCheck,
        travelSince;
    Vector3? lastAllowed;

    /// The next map has been ordered; it takes the captain on.
    public bool TravelPending { get; private set; }

    /// The notice of it. Where the countdown shows, nobody needs that too.
    public static string Leaving => $"Leaving the sea in {LeaveAfter:0} s: any attack stops it";

    public float LeaveSecondsLeft => LeaveAt <= 0 ? 0 : (float)Math.Max(0, LeaveAt - NetSession.Current.ServerTime);

    /// Asks to leave the sea, or to stay after all.
    [ServerCall("LeaveSea", 1, 3)]
    public partial void LeaveSeaServerRpc(bool now);

    void OnLeaveSeaServerRpc(in Caller caller, bool now)
    {
        if (LeaveAt > 0)
        {
            LeaveAt = 0;
            Notice("You stay at sea", true);
            return;
        }
        if (Get<ShipHullHealth>() is { InCombat: true, IsLost: false })
        {
            Notice("In combat: you cannot leave the sea yet.", false);
            return;
        }
        Get<ShipMotor>()?.ServerStop();
        if (now && ProfileArgs.Has("--dev-cheats"))
        {
            ServerLeaveNow();
            return;
        }
        leaveSince = Clock.Time;
        LeaveAt = NetSession.Current.ServerTime + LeaveAfter;
        Notice(Leaving, true);
    }

    /// What the captain does himself; a ship that is busy does not leave.
    public void ServerActionCancelsLeave(string did)
    {
        if (!IsServer || LeaveAt <= 0)
            return;
        LeaveAt = 0;
        Notice($"Leaving stopped: you {did}", false);
    }

    void WatchLeave()
    {
        if (LeaveAt <= 0)
            return;
        if (Get<ShipHullHealth>() is { IsSunk: false } hull && hull.LastAttackedTime > leaveSince)
        {
            LeaveAt = 0;
            Notice("Leaving stopped: you are under attack", false);
        }
        else if (NetSession.Current.ServerTime >= LeaveAt)
        {
            LeaveAt = 0;
            ServerLeaveNow();
        }
    }

    /// The disconnection that follows saves the captain and takes the ship away.
    public void ServerLeaveNow()
    {
        if (!IsServer)
            return;
        if (Captain is { } captain)
        {
            captain.Ledger("logout", "leave_sea");
            captain.LoggedOut = true;
            CaptainRegistry.ExpireLinger(captain.Profile.uid); // he may have closed his window meanwhile
        }
        Log.Info($"Captain {OwnerId} leaves the sea (logout)");
        if (IsOwner)
            NetworkGameManager.ReturnToLogin(null); // his own sea ends with him
        else
            NetSession.Current.Disconnect(OwnerId, "logout");
    }

    public bool MayEnter(string code) =>
        Captain?.Profile is not { } profile || AdminCatalog.ServerIsAdmin(profile) || profile.level >= QuestCatalog.MapLevel(code);

    void WatchGates()
    {
        if (TravelPending && Clock.Real - travelSince > TravelPatience)
            ForgetTravel();
        if (Clock.Time < nextGateCheck)
            return;
        nextGateCheck = Clock.Time + GateEvery;
        if (!SeaWorld.Active || SeaWorld.ZoneAt(Position) is not { } region)
            return;
        if (MayEnter(region.code))
        {
            lastAllowed = Position;
            return;
        }
        Get<ShipMotor>()?.ServerTeleport(lastAllowed ?? StartHarbour, Rotation);
        ServerGateNotice(region);
    }

    public static Vector3 StartHarbour => SeaWorld.Get("emerald") is { } first ? first.def.playerSpawn + first.offset : lastResort;

    public void ServerGateNotice(SeaWorld.Region region)
    {
        if (Clock.Time < nextGateNotice)
            return;
        nextGateNotice = Clock.Time + GateNoticeEvery;
        Notice($"Reach level {QuestCatalog.MapLevel(region.code)} to sail into {region.Label}: finish your Pirate Test", false);
    }

    /// Sends the captain on to the neighbouring map's server, where he arrives on the same heading.
    public void ServerTravelEdge(MapDefinition target, EdgeDir edge, Vector3 arrival, float yaw)
    {
        if (!IsServer || TravelPending || Captain is not { Profile: { } p } captain)
            return;
        (TravelPending, travelSince) = (true, Clock.Real);
        p.arrivalMap = target.id;
        p.arrivalGate = "edge";
        p.arrivalX = arrival.X;
        p.arrivalZ = arrival.Z;
        p.arrivalYaw = yaw;
        Get<ShipMotor>()?.ServerHalt();
        captain.Ledger("travel", $"{MapSession.CurrentMapId}->{target.id}@{edge}");
        captain.LoggedOut = true; // the next server waits for this one to let go of the captain
        Log.Info($"{p.name} sails off the {edge} edge into {target.id}, arriving at ({arrival.X:0},{arrival.Z:0})");
        TravelClientRpc(target.id);
    }

    /// The client never left: the ship is where it was, and nothing waits for it elsewhere.
    void ForgetTravel()
    {
        TravelPending = false;
        if (Captain is not { } captain)
            return;
        (captain.Profile.arrivalMap, captain.Profile.arrivalGate, captain.LoggedOut) = ("", "", false);
    }

    [ClientCall(Owner)]
    public partial void TravelClientRpc([MaxBytes(64)] string map);

    void OnTravelClientRpc(string map)
    {
        if (MapCatalog.Load()?.Get(map) is { } target)
            MapTravel.Begin(target);
    }
}
