namespace Harrowdeep.Combat;

/// How long a cannonball is in the air: seen on clients, and waited for by the server before a ship goes down.
public static class BallFlight
{
    const float Slowest = 10,
        Shortest = 0.45f,
        Longest = 2.6f;

    public static float Seconds(float distance, float speed) => Math.Clamp(distance / Math.Max(speed, Slowest), Shortest, Longest);
}
