/*
 * Builds the catalog text and, for each map, an island model, a texture of sea floor heights and a
 * texture of how calm the water is near the shore. The step reads all map files first and makes
 * every Land before it writes any map, because a map's floor also takes in the land of its
 * neighbours. Both textures come from the same array of heights, which AddNeighbour changes in
 * place, so the neighbours must be in it before either is made.
 */
using System.Text;

namespace Harrowdeep.Content;

/// Every map of the game: its values as the catalog wants them, its islands as a model, and what lies under its water.
static class Maps
{
    public const string Folder = "Content/Maps";
    /// <summary>
    /// In metres: 1700 around a map of 1200 leaves 250 on each side for the neighbours' shallows.
    /// </summary>
    const float Side = 1200,
        Width = 1700,
        Calm = 40; // as far beyond the map as one sees from its edge
    /// <summary>
    /// A floor pixel is about 1.33 m wide, a calm one 3.4 m.
    /// </summary>
    const int FloorPixels = 1280,
        CalmPixels = 500;

    /// <summary>
    /// Times Side, these give the middle of the next map: east lies at (1200, 0). A gate whose id
    /// is not one of these keys throws.
    /// </summary>
    static readonly Dictionary<string, Vector2> sides = new()
    {
        ["north"] = new(0, 1),
        ["east"] = new(1, 0),
        ["south"] = new(0, -1),
        ["west"] = new(-1, 0),
    };

    [Step("maps", Folder)]
    static void Make(Output output)
    {
        // The order in which a folder lists its files is not guaranteed; sorting keeps the catalog
        // the same everywhere.
        var files = Directory.GetFiles(Repository.PathOf(Folder), "*.json").Order(StringComparer.Ordinal).ToArray();
        var catalog = files.Single(f => Path.GetFileNameWithoutExtension(f) == "catalog");
        var maps = files.Where(f => f != catalog).Select(File.ReadAllText).ToList();
        // Cuts off the closing brace so that the maps can follow as a last member: { "a": 1 }
        // becomes { "a": 1, "maps": [...] }. The catalog needs a member of its own, since a comma
        // comes next.
        var head = File.ReadAllText(catalog).TrimEnd().TrimEnd('}').TrimEnd();
        output.Add("Maps/MapCatalog", "text", Encoding.UTF8.GetBytes($"{head},\n\"maps\": [\n{string.Join(",\n", maps)}\n]}}"));
        var recipes = maps.Select(static map => Json.Read<MapRecipe>(map)!).ToDictionary(static map => map.id);
        var lands = recipes.ToDictionary(static map => map.Key, static map => map.Value.Land());
        foreach (var recipe in recipes.Values)
            Make(output, recipe, lands);
    }

    static void Make(Output output, MapRecipe recipe, Dictionary<string, Land> lands)
    {
        var land = lands[recipe.id];
        output.Add(recipe.contentKey, "model", MapPacker.Pack(recipe, land).Write());
        var heights = SeaFloor.Measure(land, -Width / 2, -Width / 2, Width, FloorPixels);
        // Shallows don't end where the next map begins.
        foreach (var gate in recipe.gates)
            AddNeighbour(heights, lands[gate.targetMap], sides[gate.id] * Side);
        output.Add(recipe.contentKey + " floor", "texture", Texture.FromNumbers("Sea floor", FloorPixels, FloorPixels, heights).Write());
        output.Add(
            recipe.contentKey + " calm",
            "texture",
            new Texture("Shore calm", CalmPixels, CalmPixels, Calmness(heights), TextureFormat.One).Write()
        );
    }

    /// <summary>
    /// Works in the neighbour's coordinates: for the one in the east, x = 840 here is -360 there.
    /// It reaches 80 m past the neighbour's edge and can only raise the floor. Each thread writes
    /// its own rows, so no lock is needed.
    /// </summary>
    static void AddNeighbour(float[] heights, Land land, Vector2 centre) => Parallel.For(0, FloorPixels, j =>
        {
            for (var i = 0; i < FloorPixels; i++)
            {
                var at = new Vector2(i + 0.5f, j + 0.5f) / FloorPixels * Width - new Vector2(Width / 2) - centre;
                if (MathF.Max(MathF.Abs(at.X), MathF.Abs(at.Y)) < Side / 2 + 80)
                    heights[j * FloorPixels + i] = MathF.Max(heights[j * FloorPixels + i], land.Height(at.X, at.Y));
            }
        });

    /// How much of the waves is left: none at the beach, all of them forty metres out.
    static byte[] Calmness(float[] heights)
    {
        const float cell = Width / CalmPixels;
        var away = new float[CalmPixels * CalmPixels];
        // The division comes before the second multiplication to land on a whole row: z = 3 gives
        // 3 * 1280 / 500 = 7, then 7 * 1280.
        for (var z = 0; z < CalmPixels; z++)
        for (var x = 0; x < CalmPixels; x++)
            away[z * CalmPixels + x] =
                heights[z * FloorPixels / CalmPixels * FloorPixels + x * FloorPixels / CalmPixels] > -0.4f ? 0 : 1e9f;
        // Two passes carry the distance to the beach over the whole sea.
        for (var i = 0; i < away.Length; i++)
            Spread(away, i, -1);
        for (var i = away.Length - 1; i >= 0; i--)
            Spread(away, i, 1);
        // Distances are in pixels until here; 12 of them are 40.8 m, just beyond Calm.
        return [.. away.Select(d => (byte)MathF.Round(Noise.Step(0, Calm, d * cell) * 255))];
    }

    /// <summary>
    /// With step -1 it asks the left pixel and the three in the row before, with 1 the right one
    /// and the three in the row after. The loop must run the matching way, so that those are
    /// already done.
    /// </summary>
    static void Spread(float[] away, int at, int step)
    {
        var (x, z) = (at % CalmPixels, at / CalmPixels);
        foreach (var (dx, dz, cost) in ((int, int, float)[])[(step, 0, 1), (0, step, 1), (step, step, 1.4142f), (-step, step, 1.4142f)])
            if (x + dx is >= 0 and < CalmPixels && z + dz is >= 0 and < CalmPixels)
                away[at] = MathF.Min(away[at], away[at + dx + dz * CalmPixels] + cost);
    }
}
