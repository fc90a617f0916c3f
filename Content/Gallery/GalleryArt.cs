namespace Harrowdeep.Content;

/// The art that the gallery shows: ships, an archipelago with a harbour, and the pictures that all shaders share.
static class GalleryArt
{
    /// The islands of the gallery, and the square of sea round them that has a measured floor.
    static readonly IslandRecipe[] islands =
    [
        new("Orlo", 150, 300, 185, 46, 3) { Harbour = new(118, 168) },
        new("Needle", -60, 205, 22, 9, 31) { Cliffs = 2 },
        new("Tooth", 330, 120, 26, 14, 37) { Cliffs = 2 },
        new("Hump", -330, 560, 150, 60, 11),
        new("Bar", -250, -170, 60, 16, 47),
        new("Crown", 620, 900, 300, 120, 23),
    ];

    [Step("gallery")]
    static void Make(Output output)
    {
        foreach (var ship in Fleet.Gallery)
        {
            output.Add($"gallery/{ship.Name.ToLowerInvariant()}", "model", ShipPacker.Pack(ship).Write());
            output.Add($"gallery/{ship.Name.ToLowerInvariant()} furled", "model", ShipPacker.Pack(ship with { IsFurled = true }).Write());
        }
        var land = new Land(islands);
        output.Add("gallery/islands", "model", IslandPacker.Pack(land).Write());
        output.Add(
            "gallery/sea floor",
            "texture",
            Texture.FromNumbers("Sea floor", 1536, 1536, SeaFloor.Measure(land, -1100, -900, 2200, 1536)).Write()
        );
        output.Add(
            "fx/noise",
            "texture",
            new Texture("Noise", NoisePicture.Size, NoisePicture.Size, NoisePicture.Make(), TextureFormat.Raw)
            {
                Repeats = true,
                HasMips = true,
            }.Write()
        );
        output.Add("fx/emblems", "texture", Emblems.Paint().Write());
    }
}
