using Harrowdeep.Content;

namespace Harrowdeep.Tests.Content;

public class ArtTests
{
    public static TheoryData<string> Ships => [.. Fleet.All.Select(s => s.Name)];

    [Theory]
    [MemberData(nameof(Ships))]
    public void Every_ship_floats_bow_north_with_its_guns_on_the_right_sides(string name)
    {
        var recipe = Fleet.All.Single(s => s.Name == name);
        var ship = ShipMaker.Build(recipe);

        Assert.Equal(["Hull", "Ropes", "Sails"], ship.Mesh.Parts.Select(p => p.Name));
        Assert.InRange(ship.Mesh.Bounds.Min.Y, -recipe.Draught - 1, -recipe.Draught / 2);
        Assert.All(ship.StarboardMuzzles, m => Assert.True(m.X > 1));
        Assert.Equal(recipe.Guns * recipe.GunDecks, ship.PortMuzzles.Count);
        // The bowsprit reaches further than the stern.
        Assert.True(ship.Mesh.Bounds.Max.Z > -ship.Mesh.Bounds.Min.Z);
        // Plainer ones are really plainer, and as tall.
        var plain = ShipMaker.Build(recipe with { Detail = 0 });
        Assert.True(plain.Mesh.Triangles.Length < ship.Mesh.Triangles.Length / 3);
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
