namespace Harrowdeep.Captains;

/// The tavern "The Salty Lantern", in the waters of 1-1.
public static class TavernCatalog
{
    const float BerthRadius = 32;

    public static readonly Vector3 BerthPos = new(-116, 0, -340);

    /// Near enough to be tied up there.
    public static bool AtBerth(Vector3 ship) => Vector3.DistanceSquared(ship with { Y = 0 }, BerthPos) <= BerthRadius * BerthRadius;
}
