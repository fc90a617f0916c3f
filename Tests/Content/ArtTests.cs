using Harrowdeep.Content;

namespace Harrowdeep.Tests.Content;

public class ArtTests
{
    public static TheoryData<string> Ships => [.. Fleet.Gallery.Select(s => s.Name)];

    [Theory]
    [MemberData(nameof(Ships))]
    public void Every_ship_floats_bow_north_with_its_guns_on_the_right_sides(string name)
    {
        var recipe = Fleet.Gallery.Single(s => s.Name == name);
        var ship = ShipMaker.Build(recipe);

        Assert.Equal(["Rig", "Ropes"], ship.Rig.Parts.Select(p => p.Name));
        Assert.InRange(ship.Hull.Bounds.Min.Y, -recipe.Draught - 1, -recipe.Draught / 2);
        Assert.All(ship.StarboardMuzzles, m => Assert.True(m.X > 1));
        Assert.Equal(recipe.Guns * recipe.GunDecks, ship.PortMuzzles.Count);
        Assert.True(ship.Rig.Bounds.Max.Z > ship.Hull.Bounds.Max.Z, "No bowsprit before the stem");
        // Plainer ones are really plainer, and as tall.
        var plain = ShipMaker.Build(recipe with { Detail = 0 });
        Assert.True(plain.Triangles < ship.Triangles / 3);
        Assert.Equal(ship.Height, plain.Height, 0.01f);
    }

    [Fact]
    public void A_harbour_has_a_level_quay_with_water_before_it()
    {
        var land = new Land(new IslandRecipe("Orlo", 150, 300, 185, 46, 3) { Harbour = new(118, 168) });
        Assert.InRange(land.Height(118, 174), 2, 2.7f);
        Assert.True(land.Height(118, 150) < -3);
        Assert.Equal(Land.Deepest, land.Height(5000, 5000));
    }
}
