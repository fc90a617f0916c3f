/*
 * Chooses places for plants and rocks. The constructor walks a square grid round the island and
 * calls Plant for each cell, which shifts the spot, drops it if it is deep, cleared or in town,
 * and lets height, slope and noise pick a list of names; the local Add files the place under one
 * of them. The chances depend on the cell's position alone, so they do not change with the order
 * of the walk.
 */
namespace Harrowdeep.Content;

/// Where an island's plants and rocks stand: some along the beaches, woods above, flowers in the open, rafts in the shallows.
sealed class Woods
{
    /// By the name of the plant.
    public SortedDictionary<string, List<Scatter.Place>> Places { get; } = new(StringComparer.Ordinal);

    readonly IReadOnlyList<Clearing> built;

    public Woods(Land land, IslandRecipe island, IReadOnlyList<Clearing> built)
    {
        // Must be set before the loops, since Plant reads it through IsTown.
        this.built = built;
        var isBig = island.Radius > 200;
        var step =
            isBig ? 9
            : island.Radius < 80 ? 5.2f
            : 4.9f;
        for (var z = island.Z - island.Radius * 1.6f; z < island.Z + island.Radius * 1.6f; z += step)
        for (var x = island.X - island.Radius * 1.6f; x < island.X + island.Radius * 1.6f; x += step)
            Plant(land, x, z, step, isBig);
    }

    void Plant(Land land, float gridX, float gridZ, float step, bool isBig)
    {
        int a = (int)(gridX * 7),
            b = (int)(gridZ * 7);
        // The same n gives the same number throughout a cell: a spot that fails ShoreShare is
        // tested against OpenShare with the same Chance(5), not a new one.
        float Chance(int n) => Noise.Chance(a, b, n);
        float x = gridX + (Chance(1) - 0.5f) * step,
            z = gridZ + (Chance(2) - 0.5f) * step,
            height = land.Height(x, z),
            luck = Chance(3);
        if (height < -4 || land.IsCleared(x, z) || IsTown(land, x, z, height, luck))
            return;
        // The slope is the upward part of the normal: 1 on flat ground, and 0.62 at about 52
        // degrees.
        var (biome, slope, patch) = (land.Biome, land.Normal(x, z).Y, Noise.Layers(x * 0.022f + 5, 5 - z * 0.022f, 3, 77));
        var tint = 0.84f + 0.32f * Chance(6);
        void Add(string[] kinds, float scale, float? level = null)
        {
            if (kinds.Length == 0)
                return;
            // Stays within the array only while Chance is below 1.
            var name = kinds[(int)(Chance(11) * kinds.Length)];
            if (!Places.TryGetValue(name, out var places))
                Places[name] = places = [];
            places.Add(
                new(
                    new(x, level ?? height, z),
                    luck * 1000,
                    scale,
                    new Colour(tint * (1 + 0.16f * (Chance(8) - 0.5f)), tint, tint * 0.95f) with
                    {
                        A = luck,
                    }
                )
            );
        }

        // The first branch that fits decides, so the last three see only ground at height 1 or
        // more that is not steep.
        if (height < -0.7f)
        {
            if (height > -2.6f && patch > 0.46f && Chance(5) < biome.AfloatShare)
                Add(biome.Afloat, 0.7f + 0.6f * luck, 0);
        }
        else if (height < 1)
        {
            if (Chance(5) < 0.05f)
                Add(["rock"], 0.7f + 1.9f * Chance(9));
        }
        else if (slope < 0.62f)
        {
            if (Chance(5) < 0.16f)
                Add(["rock"], 0.8f + 1.8f * Chance(9));
        }
        else if (height < 5 && slope > 0.9f && Chance(5) < biome.ShoreShare)
            Add(biome.Shore, 0.85f + 0.4f * luck);
        else if (height > 3.2f && patch > 1 - biome.WoodShare)
            Add(biome.Wood, (isBig ? 1.9f : 0.95f) * (0.75f + 0.65f * Chance(9)));
        else if (height > 2.4f && Chance(5) < biome.OpenShare)
            Add(biome.Open, 0.8f + 0.7f * Chance(9));
    }

    bool IsTown(Land land, float x, float z, float height, float luck)
    {
        var (away, core) = (land.FromHarbour(x, z, 18), land.Biome.Town.Core);
        // Within the core, plants are let in only on its outer 8 units, at height 2.6 or more and
        // with luck of at most 0.12. With a core of 40, a spot 35 away at height 3 is let through
        // for luck 0.05 and refused for 0.5.
        if (away < core && (luck > 0.12f || height < 2.6f || away < core - 8))
            return true;
        foreach (var room in built)
            if (Vector2.Distance(room.Centre, new(x, z)) < room.Radius)
                return true;
        return false;
    }
}
