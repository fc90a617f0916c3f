namespace Harrowdeep.UI.KeyArt;

/// The shape of the lagoon's ground: a shelf with reefs that falls from the island's beach to the open sea.
static class LagoonGround
{
    const float Shallowest = -0.45f,
        Keel = -11;

    /// Middle (x, z) and radius.
    public static readonly Vector3[] Reefs =
    [
        new(-17, -12, 8),
        new(11, -15, 6),
        new(25, 6, 9),
        new(-31, 17, 10),
        new(6, 34, 8),
        new(-48, 30, 12),
        new(-52, 82, 14),
        new(38, 40, 12),
        new(-20, 60, 10),
    ];

    /// Metres, negative below the water.
    public static float Height(float x, float z)
    {
        var (deepZ, deepX) = (Share((z - 150) / 310), Share((MathF.Abs(x) - 170) / 100));
        var fromIsle = Smooth(Share((Distance(x, z, LoginLagoon.IslandPos) / 42 - 0.8f) / 1.5f));
        var fromHero = Smooth(Share((Distance(x, z, LoginLagoon.HeroPos) - 10) / 20));
        var floor = float.Lerp(float.Lerp(-4.6f - 5.4f * Share((z + 30) / 180), -28, deepZ), -30, deepX);
        var ripple =
            0.45f * MathF.Sin(0.09f * x + 0.05f * z)
            + 0.3f * MathF.Sin(0.21f * x - 0.17f * z + 1.3f)
            + 0.18f * MathF.Sin(0.05f * x + 0.33f * z);
        var height = (ripple + floor + 0.5f) * fromIsle - 0.5f;
        // The ship at anchor needs water under her keel.
        height = float.Lerp(MathF.Min(height, Keel), height, fromHero);
        return MathF.Min(height + 0.7f * Reef(x, z), Shallowest);
    }

    /// How much coral grows there, 0 to 1.
    public static float Reef(float x, float z)
    {
        var ragged = 0.18f * MathF.Sin(0.7f * x + 0.4f * z) + 0.12f * MathF.Sin(1.1f * z - 0.3f * x);
        var most = 0f;
        foreach (var reef in Reefs)
        {
            var away = new Vector2(x - reef.X, z - reef.Y).Length() / reef.Z;
            most = MathF.Max(most, 1 - Smooth(Share((away + ragged - 0.55f) / 0.5f)));
        }
        return most;
    }

    static float Distance(float x, float z, Vector3 from) => new Vector2(x - from.X, z - from.Z).Length();

    static float Share(float value) => Math.Clamp(value, 0, 1);

    static float Smooth(float share) => share * share * (3 - 2 * share);
}
