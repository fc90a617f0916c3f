/*
 * Builds the lagoon scene's content in one build step: a model with the island and the corals, a
 * texture measured from the same land, the animals and the caustics. Everything goes to the output
 * under Key or a path below it.
 */
namespace Harrowdeep.Content;

/// Everything that the lagoon behind the login screen is made of.
static class LagoonArt
{
    const string Key = "KeyArt/KA_Lagoon";
    const int ShorePixels = 256;
    /// <summary>
    /// The measured square is centred on the origin, from -75 to 75, which makes a pixel about 0.59
    /// wide.
    /// </summary>
    const float ShoreSize = 150;

    static readonly IslandRecipe isle = new("Lagoon isle", 0, 0, 38, 11, 23) { Cliffs = 0.4f };

    [Step("lagoon")]
    static void Make(Output output)
    {
        var land = new Land(isle) { Biome = Biome.Of("palms") };
        var nodes = new List<Model.Node> { new("Island") };
        IslandPacker.AddIsland(nodes, 0, land, isle);
        nodes.AddRange(Corals.Nodes());
        output.Add(Key, "model", new Model([.. nodes]).Write());
        output.Add(
            Key + "/shore",
            "texture",
            Texture
                .FromNumbers(
                    "Lagoon shore",
                    ShorePixels,
                    ShorePixels,
                    SeaFloor.Measure(land, -ShoreSize / 2, -ShoreSize / 2, ShoreSize, ShorePixels)
                )
                .Write()
        );
        Creatures.Make(output, Key);
        output.Add(Key + "/caustics", "texture", Caustics.Make().Write());
    }
}
