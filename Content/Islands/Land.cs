using System.Collections.Concurrent;

namespace Harrowdeep.Content;

/// The ground of a map, above and below the water. One function feeds surface, plants, the sea's depth and charts.
sealed class Land(params IslandRecipe[] islands)
{
    public const float Deepest = -34;
    const float BasinFloor = -4.6f;

    public IReadOnlyList<IslandRecipe> Islands => islands;

    /// Round places where nothing grows, because something stands there; some want level ground.
    public Clearing[] Clearings { get; init; } = [];

    /// Where moles keep the sea out: level sand under quiet water.
    public Clearing[] Basins { get; init; } = [];

    /// Trodden ways between what stands on an island.
    public Trail[] Trails { get; init; } = [];

    readonly ConcurrentDictionary<Clearing, float> levels = [];

    public bool IsCleared(float x, float z)
    {
        foreach (var clearing in Clearings)
            if (Vector2.Distance(clearing.Centre, new(x, z)) < clearing.Radius)
                return true;
        return Path(x, z, 1.5f) > 0;
    }

    /// 1 on a path, less at its rim, and none beside it.
    public float Path(float x, float z, float beside = 0)
    {
        var most = 0f;
        foreach (var trail in Trails)
            most = MathF.Max(most, Noise.Step(1.9f + beside, 0.9f, trail.Away(x, z)));
        return most;
    }

    /// How high the rocks and bars in the water rise here.
    public float Skerries(float x, float z)
    {
        var highest = Deepest;
        foreach (var island in islands)
            if (Vector2.Distance(new(x, z), island.Centre) < island.Radius * 2.1f + 70)
                highest = MathF.Max(highest, Coastline.Skerries(island, Biome, x, z));
        return highest;
    }

    /// What grows and lies on it.
    public Biome Biome { get; init; } = Biomes.Green;

    public float Height(float x, float z)
    {
        var height = Grown(x, z);
        foreach (var clearing in Clearings)
            if (
                clearing.IsLevel
                && Vector2.Distance(clearing.Centre, new(x, z)) is var away
                && away < clearing.Radius * 1.9f
                && height > 0.5f
            )
                height = Noise.Lerp(
                    height,
                    levels.GetOrAdd(clearing, c => MathF.Max(2.4f, Grown(c.Centre.X, c.Centre.Y))),
                    Noise.Step(clearing.Radius * 1.9f, clearing.Radius * 0.8f, away) * Noise.Step(0.5f, 2, height) * 0.88f
                );
        foreach (var basin in Basins)
            if (Vector2.Distance(basin.Centre, new(x, z)) - basin.Radius is var outside && outside < basin.Radius)
                height = MathF.Max(height, BasinFloor - MathF.Max(0, outside) * 0.6f);
        return height;
    }

    /// As the sea and the hills made it, with the harbours.
    float Grown(float x, float z)
    {
        var height = MathF.Max(Washed(x, z), Skerries(x, z));
        foreach (var island in islands)
            if (island.Harbour is { } quay)
                height = Flatten(height, quay.From(x, z));
        return height;
    }

    /// The waves round off what sticks out of a shore.
    float Washed(float x, float z)
    {
        const int around = 8;
        const float reach = 9;
        var height = Risen(x, z);
        var share = Noise.Step(2.2f, 1, height) * Noise.Step(-3.6f, -2, height);
        if (share <= 0)
            return height;
        var sum = 0f;
        for (var i = 0; i < around; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / around);
            // Neither a cliff above nor the deep beside a shore counts in full.
            sum += Math.Clamp(Risen(x + sin * reach, z + cos * reach), height - 1.6f, height + 1.6f);
        }
        return Noise.Lerp(height, sum / around, share);
    }

    float Risen(float x, float z)
    {
        var highest = Deepest;
        foreach (var island in islands)
            if (Vector2.Distance(new(x, z), island.Centre) < island.Radius * 2.1f + 70)
                highest = MathF.Max(highest, Height(island, x, z));
        return highest;
    }

    public Vector3 Normal(float x, float z, float step = 1.5f) =>
        Vector3.Normalize(new(Height(x - step, z) - Height(x + step, z), 2 * step, Height(x, z - step) - Height(x, z + step)));

    /// How far a place lies from the nearest quay.
    public float FromHarbour(float x, float z, float inland = 0) =>
        islands.Min(island => island.Harbour is { } quay ? Vector2.Distance(quay.From(x, z), new Vector2(0, inland)) : float.MaxValue);

    float Height(IslandRecipe island, float x, float z)
    {
        var away = new Vector2(x, z) - island.Centre;
        var distance = away.Length();
        var to = distance > 1e-3f ? away / distance : Vector2.UnitX;
        var seed = island.Seed;
        // The coast wanders with the direction from the centre and with the place.
        var wander = 0.5f * (Noise.Layers(x * 0.012f + 90, 90 - z * 0.012f, 3, seed + 5) - 0.5f);
        var coast = Noise.Layers(to.X * 1.6f + 50, 50 - to.Y * 1.6f, 3, seed) - 0.5f + wander;
        var inland = Coastline.Cut(island, away, (1 - distance / island.Radius + coast * 0.85f) * island.Radius, wander);
        if (island.IsBank)
            return Bank(island, inland, x, z);
        if (inland < 0)
            return Shelf(island, inland, distance);
        var beach = MathF.Min(inland * 0.13f, 2.6f);
        if (island.Coast == Coast.Crater)
            return beach + Mountain(island, inland, distance, to);
        var rise = Noise.Step(12, island.Radius * 0.75f, inland);
        var hills = Noise.Layers(x * 0.011f + 200, 200 - z * 0.011f, 5, seed + 3);
        var ridges = 1 - MathF.Abs(2 * Noise.Layers(x * 0.008f + 300, 300 - z * 0.008f, 4, seed + 4) - 1);
        var cliffs =
            Noise.Step(0.50f, 0.60f, Noise.Layers(to.X * 2.1f + 30, 30 - to.Y * 2.1f, 2, seed + 9))
            * island.Cliffs
            * Noise.Step(0.15f, 0.4f, distance / island.Radius);
        return Terraced(
            beach
                + rise * island.Height * (0.25f + 0.55f * hills + 0.75f * ridges * ridges * rise)
                + MathF.Min(cliffs, 1.4f)
                    * Noise.Step(3, 9, inland)
                    * (7 + island.Height * 0.16f)
                    * (0.7f + 0.6f * Noise.At(x * 0.05f + 9, 9 - z * 0.05f, seed))
        );
    }

    /// A shallow shelf, then the slope into the deep; lagoons stay shallow.
    static float Shelf(IslandRecipe island, float inland, float distance)
    {
        var floor = island.Coast == Coast.Ring && distance < island.Radius * 0.6f ? -2.6f : Deepest;
        return MathF.Max(floor, inland < -14 ? (inland + 14) * 0.30f - 2 : inland * 0.143f);
    }

    /// Flat ground that never reaches the surface, with hollows in it, and a slow way down at its rim.
    static float Bank(IslandRecipe bank, float inland, float x, float z) =>
        MathF.Max(
            Deepest,
            bank.Height * (0.55f + 0.9f * Noise.Layers(x * 0.021f + 60, 60 - z * 0.021f, 3, bank.Seed + 7)) + MathF.Min(0, inland) * 0.16f
        );

    /// A cone with furrowed flanks and a bowl in its top.
    static float Mountain(IslandRecipe island, float inland, float distance, Vector2 to)
    {
        var furrows = Noise.Layers(to.X * 5 + 60, 60 - to.Y * 5, 2, island.Seed + 2);
        var cone = island.Height * 1.25f * MathF.Pow(Noise.Step(4, island.Radius * 1.05f, inland), 1.25f) * (0.82f + 0.36f * furrows);
        var rim = island.Radius * 0.24f;
        return distance < rim ? MathF.Min(cone, island.Height * (0.62f + 0.28f * MathF.Pow(distance / rim, 3))) : cone;
    }

    /// Steps along the hills, where the region has them.
    float Terraced(float height)
    {
        if (Biome.Terraces <= 0 || height < 3)
            return height;
        var steps = (height - 3) / Biome.Terraces;
        return 3 + Biome.Terraces * (MathF.Floor(steps) + Noise.Step(0.62f, 0.98f, steps - MathF.Floor(steps)));
    }

    /// A level quay with a basin before it and the town's slope or steps behind.
    float Flatten(float height, Vector2 at)
    {
        var (x, z) = (at.X, at.Y + Biome.Town.Bay * MathF.Min(2.4f, at.X * at.X / 1100));
        var share = Noise.Step(86, 42, at.Length());
        if (share <= 0 || height <= -8)
            return height;
        var beyondEnd = MathF.Max(0, MathF.Abs(x) - 33) * 1.1f;
        var ashore = Noise.Step(-5.5f - beyondEnd, -4 + beyondEnd * 0.6f, z);
        var level = Noise.Lerp(-4 - Noise.Step(8, 40, -z) * 7, 2.3f + Biome.Town.Rise(z), ashore);
        return Noise.Lerp(height, level, share);
    }
}
