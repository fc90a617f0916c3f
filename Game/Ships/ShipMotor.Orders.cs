using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Ships;

/// What the ship does on orders, where it is moved: go somewhere, go after somebody, stay.
public sealed partial class ShipMotor
{
    const float ChaseEvery = 1.2f;
    const float SelectHoldSeconds = 7; // for which a ship of the sea's own waits for whoever attacks her
    const double RepairNoticeEvery = 2; // a held button orders several times a second

    NetObject? follow;
    bool isFollowing; // stays when what is followed has gone
    float followRange,
        chaseIn;
    double nextRepairNotice;

    public void ServerStop()
    {
        follow = null;
        isFollowing = false;
        course.Stop();
        Publish();
    }

    /// For the server's own reasons; a client's copy is left alone.
    public void ServerHalt()
    {
        if (HasAuthority)
            ServerStop();
    }

    public void ServerTeleport(Vector3 position, Quaternion rotation)
    {
        ServerStop();
        if (Get<NetPose>() is { } pose && IsSpawned)
            pose.Teleport(position, rotation);
        else
            (Position, Rotation) = (position, rotation);
    }

    void ServerSelected(ulong target, bool fresh)
    {
        var chosen = target == 0 ? null : NetObject.Find(target);
        if (fresh && follow && (!chosen || chosen != follow))
            ServerStop();
        if (chosen)
            chosen.Get<NpcShipPatrol>()?.ServerHold(SelectHoldSeconds);
    }

    void ServerSailTo(Vector3 point, NetObject? after, float keepWithin)
    {
        if (IsSunk)
            return;
        if (Part(ref loadout) is { IsHeldForRepair: true } busy)
        {
            if (Clock.Time < nextRepairNotice)
                return;
            nextRepairNotice = Clock.Time + RepairNoticeEvery;
            busy.ServerNotice("Repairing: press Repair again to cancel and sail", false);
            return;
        }
        follow = after;
        isFollowing = after != null;
        followRange = keepWithin;
        chaseIn = ChaseEvery;
        course.SailTo(point);
        Publish();
    }

    /// Sails on behind the one who is followed, and rests while near enough.
    void Chase()
    {
        if (!follow || !MayFollow(follow))
        {
            ServerStop();
            return;
        }
        chaseIn -= Clock.Delta;
        var away = (follow.Position - Position) with { Y = 0 };
        if (away.Length() <= 0.9f * followRange)
            course.Stop();
        else if (chaseIn <= 0)
        {
            chaseIn = ChaseEvery;
            course.SailTo(follow.Position);
        }
    }

    /// Nobody sails after a ship that he doesn't see: she has sunk, got away or lit a light.
    bool MayFollow(NetObject other)
    {
        var ship = other.Get<ShipHullHealth>();
        return other.IsShownTo(OwnerId) && ship is not { IsLost: true } && !ShipLoadout.IsStealthed(ship);
    }

    /// Tells the clients how the ship sails.
    void Publish()
    {
        if (!IsSpawned || !IsServer)
            return;
        if (MathF.Abs(NetworkSpeed - course.Speed) > PublishStep || course.Speed == 0)
            NetworkSpeed = course.Speed;
        if (course.Destination is { } end)
            NetworkDestination = end;
        NetworkSailing = course.IsUnderWay;
    }

    /// Inside the sailable sea; a region that the captain may not enter is left at its border.
    Vector3 ClampFor(Vector3 point)
    {
        point = SeaWorld.Active ? SeaWorld.Clamp(point) : MapGrid.ClampSail(MapSession.CurrentMapId, point);
        point.Y = 0;
        if (!SeaWorld.Active)
            return point;
        if (SeaWorld.ZoneAt(point) is not { } to || SeaWorld.ZoneAt(Position) is not { } from || to == from)
            return point;
        if (Part(ref captain) is not { } sailor || sailor.MayEnter(to.code))
            return point;
        sailor.ServerGateNotice(to);
        const float inside = MapGrid.Half - 25;
        var local = Vector3.Clamp(point - from.offset, new(-inside, 0, -inside), new(inside, 0, inside));
        return from.offset + local;
    }
}
