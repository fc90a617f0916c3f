namespace Harrowdeep.Ships;

/// Where a ship can be put.
public static partial class ShipNavGrid
{
    /// What a ship that comes to sea wants round her.
    const float UsualClearance = 20;
    const int PlacesTried = 40;
    const float HalfShip = 25;

    /// The place itself, else the nearest open water that rings round the middle find.
    public static Vector3 WaterNear(Vector3 position, Vector3 center, float radius, float clearance = UsualClearance)
    {
        EnsureBuilt(720);
        if (IsWater(position, clearance))
            return position;
        for (var ring = 1; ring <= 12; ring++)
        {
            var phase = Dice.Shared.Range(0, MathF.Tau);
            for (var i = 0; i < 12; i++)
                if (center + Along(phase + i * MathF.PI / 6) * (ring * radius * 0.2f) is var place && IsWater(place, clearance))
                    return place;
        }
        for (var i = 1; i <= 8; i++)
            if (center + Along(i * MathF.PI / 4) * (i * radius * 0.25f) is var place && !Blocked(place))
                return place;
        Log.Warning($"No open water near {center.InMetres()} (radius {radius:0}); spawning at {position.InMetres()}");
        return position;
    }

    /// Anywhere in the square round the middle that has water for a ship.
    public static Vector3 SomeWater(Vector3 center, float half)
    {
        EnsureBuilt(720);
        var ahead = new Vector3(0, 0, HalfShip);
        for (var i = 0; i < PlacesTried; i++)
        {
            var place = center + new Vector3(Dice.Shared.Range(-half, half), 0, Dice.Shared.Range(-half, half));
            if (!Blocked(place) && !Blocked(place + ahead) && !Blocked(place - ahead))
                return place;
        }
        return WaterNear(center, center, half);
    }

    static bool IsWater(Vector3 place, float clearance) => OpenWater(place, clearance) && !KeelOnLand(place);

    static Vector3 Along(float angle) => new(MathF.Cos(angle), 0, MathF.Sin(angle));
}
