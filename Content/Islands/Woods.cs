namespace Harrowdeep.Content;

/// Where trees, palms and rocks stand on an island: palms along the beaches, woods above, rocks at the water and on steep ground.
sealed class Woods
{
    public readonly List<Scatter.Place>[] Trees = [[], [], []], Palms = [[], []];
    public readonly List<Scatter.Place> Rocks = [];

    public Woods(Land land, IslandRecipe island)
    {
        var isBig = island.Radius > 200;
        var step = isBig ? 9 : island.Radius < 80 ? 5.5f : 5.2f;
        for (var z = island.Z - island.Radius * 1.6f; z < island.Z + island.Radius * 1.6f; z += step)
            for (var x = island.X - island.Radius * 1.6f; x < island.X + island.Radius * 1.6f; x += step) Plant(land, x, z, step, isBig);
    }

    void Plant(Land land, float gridX, float gridZ, float step, bool isBig)
    {
        int a = (int)(gridX * 7), b = (int)(gridZ * 7);
        float Chance(int n) => Noise.Chance(a, b, n);
        float x = gridX + (Chance(1) - 0.5f) * step, z = gridZ + (Chance(2) - 0.5f) * step, height = land.Height(x, z), luck = Chance(3);
        if (height < -1.2f || IsTown(land, x, z, height, luck)) return;
        var slope = land.Normal(x, z).Y;
        var tint = 0.82f + 0.36f * Chance(6);
        var hue = (new Colour(tint * (1 + 0.2f * (Chance(8) - 0.5f)), tint, tint * 0.95f) * land.Biome.Leaves) with { A = luck };
        Scatter.Place At(float scale, Colour colour) => new(new(x, height, z), luck * 1000, scale, colour);
        if (height is > 1.3f and < 5 && slope > 0.9f && Chance(5) < land.Biome.Palms) Palms[(int)(luck * 97) % 2].Add(At(0.85f + 0.4f * luck, hue));
        else if (height > 3.6f && slope > 0.60f && Noise.Layers(x * 0.022f + 5, 5 - z * 0.022f, 3, 77) > 1 - land.Biome.Trees)
            Trees[(int)(luck * 97) % 3].Add(At((isBig ? 1.9f : 1.12f) * (0.8f + 0.75f * Chance(9)), hue));
        else if (height < 1 && Chance(5) < 0.05f || slope < 0.7f && Chance(5) < 0.25f) Rocks.Add(At(0.8f + 2.2f * Chance(9), land.Biome.Stones with { A = 0 }));
    }

    static bool IsTown(Land land, float x, float z, float height, float luck)
    {
        var away = land.FromHarbour(x, z, 18);
        return away < 38 && (luck > 0.12f || height < 2.6f || away < 30);
    }
}
