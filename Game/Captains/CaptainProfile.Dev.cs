/*
 * Lets tests sink, hit or respawn ships around the captain's own. Each public method sends its
 * request only from the owner's side, and the handler with the matching name does the work on the
 * server. Targets for sinking and hitting come from NearestOf, and if it finds none, nothing
 * happens.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Captains;

/// What tests may order of a sea server that allows it.
public sealed partial class CaptainProfile
{
    const int KindText = 29; // bytes
    const float DevReach = 900,
        DevAhead = 60,
        LeastBlow = 1,
        HardestBlow = 100_000;

    public void DevSinkNearest(string kind)
    {
        if (IsOwner)
            DevSinkNearestServerRpc(kind);
    }

    public void DevHitNearest(string kind, float damage)
    {
        if (IsOwner)
            DevHitNearestServerRpc(kind, damage, false);
    }

    public void DevHurtNearestAnonymous(string kind, float damage)
    {
        if (IsOwner)
            DevHitNearestServerRpc(kind, damage, true);
    }

    public void DevRespawnNear(ulong ship)
    {
        if (IsOwner)
            DevRespawnNearServerRpc(ship);
    }

    [ServerCall("DevSinkNearest", 2, 5), DeveloperOnly]
    public partial void DevSinkNearestServerRpc([MaxBytes(KindText)] string kind);

    [ServerCall("DevHitNearest", 2, 5), DeveloperOnly]
    public partial void DevHitNearestServerRpc([MaxBytes(KindText)] string kind, float damage, bool anonymous);

    [ServerCall("DevRespawnNear", 2, 5), DeveloperOnly]
    public partial void DevRespawnNearServerRpc(ulong ship);

    void OnDevSinkNearestServerRpc(in Caller caller, string kind)
    {
        if (NearestOf(kind) is { } ship)
            ship.ApplyDamage(10 * ship.MaxHp, OwnerId);
    }

    void OnDevHitNearestServerRpc(in Caller caller, string kind, float damage, bool anonymous)
    {
        // Must come before the clamp, because Math.Clamp hands NaN on unchanged. Infinity is
        // refused here as well, not cut down to the hardest blow.
        if (!float.IsFinite(damage))
            return;
        NearestOf(kind)?.ApplyDamage(Math.Clamp(damage, LeastBlow, HardestBlow), anonymous ? ShipHullHealth.Nobody : OwnerId);
    }

    /// <summary>
    /// Places the ship 60 units ahead of this captain's bow. An id that leads to no object, or to
    /// one without a hull, is ignored.
    /// </summary>
    void OnDevRespawnNearServerRpc(in Caller caller, ulong ship) =>
        NetObject.Find(ship).OrNull()?.Get<ShipHullHealth>()?.ServerDevRespawnAt(Position + DevAhead * Object.Forward);

    /// The nearest ship afloat of a kind.
    ShipHullHealth? NearestOf(string kind)
    {
        // Distances stay squared, which spares the roots, and starting from the squared reach
        // shuts out ships at 900 or farther. Each match narrows the limit, so the catalog is asked
        // only about ships nearer than the best so far.
        var (best, distance) = ((ShipHullHealth?)null, DevReach * DevReach);
        foreach (var ship in Live.All<ShipHullHealth>())
            if (
                !ship.IsSunk
                && Vector3.DistanceSquared(ship.Position, Position) is var far
                && far < distance
                && NpcCatalog.FromName(ship.Name)?.id == kind
            )
                (best, distance) = (ship, far);
        return best;
    }
}
