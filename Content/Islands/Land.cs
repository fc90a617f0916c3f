namespace Harrowdeep.Content;

/// The ground of a map, above and below the water. One function feeds surface, plants, the sea's depth and charts.
sealed class Land(params IslandRecipe[] islands)
{
    public const float Deepest = -34;

    public IReadOnlyList<IslandRecipe> Islands => islands;

    /// What grows and lies on it.
    public Biome Biome { get; init; } = Biome.Green;

    public float Height(float x, float z)
    {
        var highest = Deepest;
        foreach (var island in islands)
            if (Vector2.Distance(new(x, z), island.Centre) < island.Radius * 2.1f + 70) highest = MathF.Max(highest, Height(island, x, z));
        foreach (var island in islands)
            if (island.Harbour is { } quay) highest = Flatten(highest, x - quay.X, z - quay.Y);
        return highest;
    }

    public Vector3 Normal(float x, float z, float step = 1.5f) =>
        Vector3.Normalize(new(Height(x - step, z) - Height(x + step, z), 2 * step, Height(x, z - step) - Height(x, z + step)));

    /// How far a place lies from the nearest quay.
    public float FromHarbour(float x, float z, float inland = 0) =>
        islands.Min(island => island.Harbour is { } quay ? Vector2.Distance(new(x, z), quay + new Vector2(0, inland)) : float.MaxValue);

    static float Height(IslandRecipe island, float x, float z)
    {
        var away = new Vector2(x, z) - island.Centre;
        var distance = away.Length();
        var to = distance > 1e-3f ? away / distance : Vector2.UnitX;
        var seed = island.Seed;
        // The coast wanders with the direction from the centre and with the place.
        var coast = Noise.Layers(to.X * 1.6f + 50, 50 - to.Y * 1.6f, 3, seed) - 0.5f + 0.5f * (Noise.Layers(x * 0.012f + 90, 90 - z * 0.012f, 3, seed + 5) - 0.5f);
        var inland = (1 - distance / island.Radius + coast * 0.85f) * island.Radius;
        if (inland < -14) return MathF.Max(Deepest, (inland + 14) * 0.30f - 2);
        if (inland < 0) return inland * 0.143f;
        var beach = MathF.Min(inland * 0.13f, 2.6f);
        var rise = Noise.Step(12, island.Radius * 0.75f, inland);
        var hills = Noise.Layers(x * 0.011f + 200, 200 - z * 0.011f, 5, seed + 3);
        var ridges = 1 - MathF.Abs(2 * Noise.Layers(x * 0.008f + 300, 300 - z * 0.008f, 4, seed + 4) - 1);
        var cliffs = Noise.Step(0.50f, 0.60f, Noise.Layers(to.X * 2.1f + 30, 30 - to.Y * 2.1f, 2, seed + 9)) * island.Cliffs;
        return beach + rise * island.Height * (0.25f + 0.55f * hills + 0.75f * ridges * ridges * rise)
            + MathF.Min(cliffs, 1.4f) * Noise.Step(3, 9, inland) * (7 + island.Height * 0.16f) * (0.7f + 0.6f * Noise.At(x * 0.05f + 9, 9 - z * 0.05f, seed));
    }

    /// A level quay with a basin to its south and a gentle slope for the town to its north.
    static float Flatten(float height, float x, float z)
    {
        var share = Noise.Step(86, 42, MathF.Sqrt(x * x + z * z));
        if (share <= 0 || height <= -8) return height;
        var beyondEnd = MathF.Max(0, MathF.Abs(x) - 33) * 1.1f;
        var ashore = Noise.Step(-5.5f - beyondEnd, -4 + beyondEnd * 0.6f, z);
        var level = Noise.Lerp(-4 - Noise.Step(8, 40, -z) * 7, 2.3f + MathF.Max(0, z - 14) * 0.24f, ashore);
        return Noise.Lerp(height, level, share);
    }
}
