using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Ships;

/// Finds a place before the harbour for a ship that comes to sea, clear of those that lie there already.
static class HomeWaters
{
    const float Reach = 29,
        Grain = 1.5f;

    // Of any design, with its yards and a little water round it.
    const float HalfLength = 11.5f,
        HalfBeam = 4.5f;

    /// Everywhere within reach of the middle, nearest first.
    static readonly Vector3[] places = Places();

    /// The nearest free place in open water; in a crowd the one with the most room.
    /// Who would start at the tavern's berth stays in reach of it.
    public static Vector3 PlaceFor(Vector3 home, Quaternion heading)
    {
        ShipNavGrid.EnsureBuilt(720);
        var best = home;
        var most = Room(home, heading);
        var isAtBerth = TavernCatalog.AtBerth(home);
        foreach (var offset in places)
        {
            if (most >= 0)
                break;
            var place = home + offset;
            if (!ShipNavGrid.OpenWater(place, NavField.ShipRoom) || isAtBerth && !TavernCatalog.AtBerth(place))
                continue;
            var room = Room(place, heading);
            if (room > most)
                (most, best) = (room, place);
        }
        return best;
    }

    /// Metres to the nearest other ship; less than 0 where two would touch.
    static float Room(Vector3 place, Quaternion heading)
    {
        var room = float.MaxValue;
        var back = Quaternion.Conjugate(heading);
        foreach (var other in Live.All<ShipHullHealth>())
        {
            if (other.IsSunk)
                continue;
            var away = Vector3.Abs(Vector3.Transform(other.Position - place, back));
            var bow = Vector3.Abs(Vector3.Transform(ShipBuoyancy.Flat(other.Object.Forward), back));
            var alongside = away.X - HalfBeam - (bow.X * HalfLength + bow.Z * HalfBeam);
            var lengthwise = away.Z - HalfLength - (bow.Z * HalfLength + bow.X * HalfBeam);
            room = Math.Min(room, Math.Max(alongside, lengthwise));
        }
        return room;
    }

    static Vector3[] Places()
    {
        var found = new List<Vector3>();
        for (var x = -Reach; x <= Reach; x += Grain)
        for (var z = -Reach; z <= Reach; z += Grain)
            if (x * x + z * z <= Reach * Reach)
                found.Add(new Vector3(x, 0, z));
        return [.. found.OrderBy(static place => place.LengthSquared())];
    }
}
