/*
 * Carries a ship to a region of the sea chart after a delay. TurnCompass checks the request and
 * starts the routine ServerTeleportTo, which waits frame by frame, gives up if the ship sinks, and
 * otherwise moves her through ShipMotor. Clients then get both places for the bursts of light, and
 * the owner's camera jumps along.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Magic;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The compass that carries a ship to another region, unless she sinks before it has turned.
public sealed partial class ShipLoadout
{
    const int PlacesTried = 12;
    const float Waterline = GreyboxShipSpawner.Waterline;

    static readonly Vector3 usualArrival = new(0, 0, -300);

    bool isTeleporting;

    /// <summary>
    /// Answers in the form that UseUp reads: null for accepted, a text for a refusal, and an empty
    /// text for a refusal that the captain has already been told of.
    /// </summary>
    string? TurnCompass(LoadoutEntry entry, ulong target)
    {
        if (isTeleporting)
            return "The compass is already turning";
        // Here target is an index into SeaWorld.Regions and not a ship's id. It is checked as
        // ulong, before the cast to int could turn a huge number into a valid or negative index.
        if (target >= (ulong)SeaWorld.Regions.Count)
            return "Choose a map on the sea chart";
        var region = SeaWorld.Regions[(int)target];
        if (captain && !captain.MayEnter(region.code))
        {
            captain.ServerGateNotice(region);
            return "";
        }
        StartRoutine(ServerTeleportTo(region, entry.TeleportDelay));
        ServerNotice($"Teleport to {region.Label} in {entry.TeleportDelay:0} s", true);
        return null;
    }

    IEnumerator<Wait> ServerTeleportTo(SeaWorld.Region region, float delay)
    {
        isTeleporting = true;
        // Ends at the set time or as soon as the ship sinks. The flag is cleared before the two
        // cases part, so a sunk ship doesn't keep a turning compass.
        for (var end = Clock.Time + delay; Clock.Time < end && hull is { IsSunk: false }; )
            yield return Wait.NextFrame;
        isTeleporting = false;
        if (hull is not { IsSunk: false })
            yield break;
        var from = Position;
        var (place, turn) = region.code == "1-1" ? GreyboxShipSpawner.HomePose : (ArrivalIn(region), Turn.Yaw(region.def.playerSpawnYaw));
        if (Get<ShipMotor>() is { } motor)
            motor.ServerTeleport(place, turn);
        TeleportArriveClientRpc(from, place);
        ServerNotice($"The compass brought you to {region.Label}", true);
        Log.Info($"Teleport Compass: {Name} {from.InMetres()} -> {place.InMetres()}");
    }

    /// <summary>
    /// A spawn point within 1 m of the region's middle counts as not set, and usualArrival is used.
    /// While the place is blocked, candidates circle the middle and move outwards: 200 m at turn 0,
    /// 210 m at turn 30, up to 310 m at turn 330.
    /// </summary>
    static Vector3 ArrivalIn(SeaWorld.Region region)
    {
        ShipNavGrid.EnsureBuilt(720);
        var spawn = region.def.playerSpawn with { Y = 0 };
        var place = region.offset + (spawn.Length() > 1 ? spawn : usualArrival);
        for (var i = 0; i < PlacesTried && ShipNavGrid.Blocked(place); i++)
            place = region.offset + Vector3.Transform(new Vector3(0, 0, -200 - 10 * i), Turn.Yaw(30 * i));
        return place with { Y = region.offset.Y + Waterline };
    }

    [ClientCall]
    public partial void TeleportArriveClientRpc(Vector3 from, Vector3 to);

    /// <summary>
    /// The first burst stays at the old place, while the second is given the ship's object. Only
    /// her owner's camera has to snap.
    /// </summary>
    void OnTeleportArriveClientRpc(Vector3 from, Vector3 to)
    {
        if (ItemFx.Available)
        {
            // Left behind: she herself will be hidden by then from all who saw her go.
            if (!Object.IsHidden)
                ItemFx.Ensure().TeleportBurst(from, null);
            ItemFx.Ensure().TeleportBurst(to, Object);
        }
        if (IsOwner)
            ShipCameraFollow.Instance.OrNull()?.SnapToShip();
    }
}
