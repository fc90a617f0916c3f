using System.Diagnostics;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// The sailing itself: a way round the islands, the turn into it, and the stop before the shore.
public sealed partial class ShipMotor
{
    const float RepathEvery = 1.2f, StuckAfter = 2.5f, StuckShare = 0.25f;
    const float WaypointReach = 2.2f, NearestLook = 1.5f, FarthestLook = 6;
    const float LeastSearchGap = 1 / 8f;
    const float SelectHoldSeconds = 7;      // for which a ship of the sea's own waits for whoever attacks her
    const double SearchBudget = 4;          // milliseconds a frame, for all captains' orders together

    static long budgetFrame;
    static double budgetSpent;

    readonly List<Vector3> path = [];
    NetObject? follow;
    bool isFollowing;                       // stays when what is followed has gone
    float followRange, repathIn, stuckFor;
    Vector3 lastPlace;

    // The newest order waits here when there is no time to search in this frame.
    Vector3 wanted;
    bool hasWanted;
    double lastSearch = double.MinValue;

    protected override void OnCreate() => (captain, hull, loadout) = (Get<CaptainProfile>(), Get<ShipHullHealth>(), Get<ShipLoadout>());

    protected override void OnSpawn()
    {
        if (IsServer) ShipNavGrid.EnsureBuilt(720);
        if (Net.IsLocalPlayer && !App.Headless) Object.GetOrAdd<ShipClickControl>();
    }

    protected override void OnStart()
    {
        if (IsShared) return;
        ShipNavGrid.EnsureBuilt(720);
        if (!App.Headless && Name.StartsWith("PlayerShip", StringComparison.Ordinal)) Object.GetOrAdd<ShipClickControl>();
    }

    public void ServerStop()
    {
        (follow, isFollowing, hasWanted) = (null, false, false);
        path.Clear();
        if (IsShared) NetworkSailing = false;
    }

    /// For the server's own reasons; a client's copy is left alone.
    public void ServerHalt() { if (HasAuthority) ServerStop(); }

    public void ServerTeleport(Vector3 position, Quaternion rotation)
    {
        ServerStop();
        if (Get<NetPose>() is { } pose && IsShared) pose.Teleport(position, rotation);
        else (Position, Rotation) = (position, rotation);
        lastPlace = position;
    }

    void ServerSelected(ulong target, bool fresh)
    {
        var chosen = target == 0 ? null : NetObject.Find(target);
        if (fresh && follow && (!chosen || chosen != follow)) ServerStop();
        if (chosen) chosen.Get<NpcShipPatrol>()?.ServerHold(SelectHoldSeconds);
    }

    void ServerSailTo(Vector3 point, NetObject? after, float keepWithin)
    {
        if (IsSunk) return;
        if (loadout && loadout.IsHeldForRepair)
        {
            loadout.ServerNotice("Repairing: press Repair again to cancel and sail", false);
            return;
        }
        (follow, isFollowing, followRange, repathIn, stuckFor) = (after, after != null, keepWithin, RepathEvery, 0);
        (wanted, hasWanted) = (point, true);
        Search();
    }

    /// Plans the way to the newest order, unless this ship or this frame has searched enough.
    void Search()
    {
        if (!hasWanted || Clock.Real - lastSearch < LeastSearchGap) return;
        if (budgetFrame != Clock.Frame) (budgetFrame, budgetSpent) = (Clock.Frame, 0);
        if (budgetSpent >= SearchBudget) return;
        var began = Stopwatch.GetTimestamp();
        ShipNavGrid.FindPath(Position, wanted, path);
        budgetSpent += Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        (hasWanted, lastSearch) = (false, Clock.Real);
        if (!IsShared) return;
        NetworkDestination = path[^1];
        NetworkSailing = true;
    }

    /// Inside the sailable sea; a region that the captain may not enter is left at its border.
    Vector3 ClampFor(Vector3 point)
    {
        point = SeaWorld.Active ? SeaWorld.Clamp(point) : MapGrid.ClampSail(MapSession.CurrentMapId, point);
        point.Y = 0;
        if (!SeaWorld.Active || SeaWorld.ZoneAt(point) is not { } to || SeaWorld.ZoneAt(Position) is not { } from || to == from) return point;
        if (!captain || captain.MayEnter(to.code)) return point;
        captain.ServerGateNotice(to);
        const float inside = MapGrid.Half - 25;
        var local = Vector3.Clamp(point - from.offset, new(-inside, 0, -inside), new(inside, 0, inside));
        return from.offset + local;
    }

    protected override void OnUpdate()
    {
        if (!HasAuthority) return;
        if (IsSunk && (path.Count > 0 || isFollowing)) ServerStop();
        Search();
        if (isFollowing) Chase();
        var step = Clock.Delta;
        var commanded = Steer(step);
        Advance(commanded, step);
        Watch(commanded, step);
        lastPlace = Position;
        if (!IsShared) return;
        if (MathF.Abs(NetworkSpeed - speed) > PublishStep || speed == 0) NetworkSpeed = speed;
        NetworkSailing = path.Count > 0 || hasWanted;
    }

    void Chase()
    {
        if (!follow || follow.Get<ShipHullHealth>() is { IsSunk: true }) { ServerStop(); return; }
        if (Distance(follow.Position) <= 0.9f * followRange) { path.Clear(); return; }
        repathIn -= Clock.Delta;
        if (repathIn > 0 && path.Count > 0 || hasWanted) return;
        (repathIn, wanted, hasWanted) = (RepathEvery, follow.Position, true);
        Search();
    }

    /// Turns towards the next point of the way; answers the speed the ship should have.
    float Steer(float step)
    {
        Rudder = 0;
        while (path.Count > 1 && Distance(path[0]) < arriveRadius * WaypointReach) path.RemoveAt(0);
        if (path.Count == 0) return 0;
        var (ahead, towards) = (ShipBuoyancy.Flat(Object.Forward), ShipBuoyancy.Flat(path[0] - Position));
        var angle = MathF.Atan2(ahead.Z * towards.X - ahead.X * towards.Z, Vector3.Dot(ahead, towards)) * 180 / MathF.PI;
        var most = TurnRate * step;
        Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, Math.Clamp(angle, -most, most) * MathF.PI / 180) * Rotation;
        Rudder = Math.Clamp(angle / 45, -1, 1);
        return BaseSpeed * SpeedFactor;
    }

    float TurnRate => Math.Max(turnSpeed, LeastTurnSpeed) * Math.Max(1, BaseSpeed / Math.Max(HullSpeed, 0.01f));

    void Advance(float commanded, float time)
    {
        speed = commanded;
        var (here, ahead, step) = (Position, ShipBuoyancy.Flat(Object.Forward), speed * time);
        var next = here + ahead * step;
        if (path.Count == 1 && speed > 0)
        {
            var left = Distance(path[0]);
            if (left <= step + 0.01f)
            {
                next = path[0] with { Y = here.Y };
                speed = 0;
                path.Clear();
            }
            // Inside the turning circle the ship slides onto the point instead of sailing round it.
            else if (left < 2 * speed / Math.Max(TurnRate * MathF.PI / 180, 0.01f))
                next = here + (path[0] - here) with { Y = 0 } / left * step;
        }
        var look = path.Count == 0 ? FarthestLook : Math.Clamp(Distance(path[0]), NearestLook, FarthestLook);
        if (speed > 0.1f && ShipNavGrid.Blocked(next + ahead * look) && !ShipNavGrid.Blocked(here)) (speed, next) = (0, here);
        if (next != here) Position = next;
    }

    /// A ship that was told to sail and does not get on looks for another way.
    void Watch(float commanded, float time)
    {
        var moved = new Vector2(Position.X - lastPlace.X, Position.Z - lastPlace.Z).Length();
        if (path.Count == 0 || commanded <= 1 || moved >= commanded * time * StuckShare) { stuckFor = 0; return; }
        stuckFor += time;
        if (stuckFor > StuckAfter) ServerSailTo(path[^1], follow, followRange);
    }

    float Distance(Vector3 to) => new Vector2(to.X - Position.X, to.Z - Position.Z).Length();
}
