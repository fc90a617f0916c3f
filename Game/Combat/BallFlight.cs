using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat;

/// How long a cannonball is in the air, or what else is fired: seen on clients, and waited for by the server before a ship goes down.
public static class BallFlight
{
    public const float Harpoon = 46; // metres a second

    const float Slowest = 10,
        Shortest = 0.45f,
        Longest = 2.6f;

    /// A ship's guns speak one after another, and the first ones may miss.
    const float FirstHitWithin = 0.45f;

    public static float Rocket(int item) => item == LoadoutCatalog.ThunderRocket ? 55 : 70;

    public static float Seconds(float distance, float speed) => Math.Clamp(distance / Math.Max(speed, Slowest), Shortest, Longest);

    /// Until everybody has seen what a volley did.
    public static float SecondsToTell(float distance, float speed) => Seconds(distance, speed) + FirstHitWithin;
}
