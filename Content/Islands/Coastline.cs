namespace Harrowdeep.Content;

/// Cuts bays, lagoons and straits into round islands, and sets rocks and bars into the water before them.
static class Coastline
{
    /// How far from the shore a place lies, inland counted up, once the sea has taken its part.
    public static float Cut(IslandRecipe island, Vector2 away, float inland, float wander)
    {
        if (island.Coast is Coast.Round or Coast.Crater)
            return inland;
        var (sin, cos) = MathF.SinCos(island.Opens * MathF.PI / 180);
        var (along, across, radius) = (away.X * sin + away.Y * cos, away.X * cos - away.Y * sin, island.Radius);
        var rough =
            radius * (wander * 0.7f + 0.30f * (Noise.Layers(away.X * 0.031f + 80, 80 - away.Y * 0.031f, 3, island.Seed + 6) - 0.5f));
        float Basin(float a, float b, float size) => new Vector2(along - a * radius, across - b * radius).Length() - size * radius + rough;
        return island.Coast switch
        {
            Coast.Bay => MathF.Min(inland, Basin(0.82f, 0.05f, 0.62f)),
            Coast.Ring => MathF.Min(inland, MathF.Min(Basin(0, 0, 0.50f), along > 0 ? MathF.Abs(across) - 0.13f * radius + rough : radius)),
            Coast.Ridge => MathF.Min(
                inland,
                radius * 0.50f - MathF.Abs(across + 0.22f * radius * MathF.Sin(along / radius * 2.6f)) + rough
            ),
            Coast.Neck => MathF.Min(inland, MathF.Min(Basin(0.02f, 0.86f, 0.70f), Basin(-0.05f, -0.88f, 0.66f))),
            _ => inland,
        };
    }

    /// Rocks and sandbars round an island, as they were thrown; the highest that reaches up here.
    public static float Skerries(IslandRecipe island, Biome biome, float x, float z)
    {
        var highest = Land.Deepest;
        // The small ones are skerries themselves.
        if (island.Radius < 40 || island.IsGuilds)
            return highest;
        for (var i = 0; i < biome.Skerries; i++)
        {
            var (sin, cos) = MathF.SinCos(Noise.Chance(island.Rocks, i, 61) * MathF.Tau);
            var far = island.Radius * (1.08f + 0.32f * Noise.Chance(island.Rocks, i, 62));
            var size = Noise.Lerp(4, 10, Noise.Chance(island.Rocks, i, 63)) * MathF.Min(1.3f, island.Radius / 60);
            var inner =
                size * (0.75f + 0.6f * Noise.At(x * 0.16f + 40, z * 0.16f + 40, island.Seed + i))
                - Vector2.Distance(new(x, z), island.Centre + new Vector2(sin, cos) * far);
            if (inner < -70)
                continue;
            highest = MathF.Max(
                highest,
                inner < -10 ? (inner + 10) * 0.55f - 1.8f
                    : inner < 0 ? Foot(inner, biome.SkerryHeight > 2)
                    : biome.SkerryHeight > 2 ? Crag(inner, biome.SkerryHeight * size * 0.14f, x, z)
                    : MathF.Min(inner * 0.22f, biome.SkerryHeight)
            );
        }
        return highest;
    }

    /// The last metres under water: sand runs out flat, rock goes down first, so that the waterline lies on a slope.
    static float Foot(float inner, bool isRock) =>
        !isRock ? inner * 0.18f
        : inner > -0.9f ? inner
        : -0.9f + (inner + 0.9f) * 0.099f;

    /// Steep from the water, round on top, with a few shoulders.
    static float Crag(float inner, float height, float x, float z) =>
        height * (1 - MathF.Exp(-inner * 1.5f / height)) * (0.72f + 0.56f * Noise.At(x * 0.30f + 70, z * 0.30f + 70, 8));
}
