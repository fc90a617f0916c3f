/*
 * Turns a ship's id into a ship that may be fought or helped, or into null with a reason for the
 * captain. Both resolvers start from OtherShip and measure range with IsWithin, then add their own
 * rules about who may be touched.
 */
using Harrowdeep.Events;

namespace Harrowdeep.Combat;

/// Whom a thing can be used on. Distances run from the middle of one ship to the middle of the other.
public sealed partial class ShipLoadout
{
    ShipHullHealth? ResolveTarget(ulong id, float range, out string why)
    {
        why = "No target";
        if (OtherShip(id) is not { } target)
            return null;
        if (target.PvpBlockedFrom(hull))
        {
            why = "PvE waters: captains cannot fight each other here";
            return null;
        }
        if (GuildIslands.WhySpared(target, OwnerId) is { } spared)
        {
            why = spared;
            return null;
        }
        // A stealthed ship gives null while why still says "No target", just as if no ship were
        // there. That is why stealth is tested before range, which would write the distance into
        // why.
        return IsStealthed(target) || !IsWithin(target, range, ref why) ? null : target;
    }

    ShipHullHealth? ResolveAlly(ulong id, float range, out string why)
    {
        why = "Select another captain's ship first";
        if (OtherShip(id) is not { IsPlayerShip: true } ally || !IsWithin(ally, range, ref why))
            return null;
        if (ally.MayBeHelpedBy(hull))
            return ally;
        why = "In PvP waters you can only help captains of your guild";
        return null;
    }

    /// <summary>
    /// Nobody, an unknown id, a sunk ship and the captain's own ship all come out as null.
    /// </summary>
    ShipHullHealth? OtherShip(ulong id) =>
        id != ShipHullHealth.Nobody && NetObject.Find(id).OrNull()?.Get<ShipHullHealth>() is { IsSunk: false } ship && ship != hull
            ? ship
            : null;

    /// <summary>
    /// Changes why only on failure, so the caller's earlier text stands when the ship is near
    /// enough.
    /// </summary>
    bool IsWithin(ShipHullHealth ship, float range, ref string why)
    {
        var far = Vector3.Distance(ship.Position, Position);
        if (far <= range)
            return true;
        why = $"Out of range ({far:0} m, max {range:0} m)";
        return false;
    }
}
