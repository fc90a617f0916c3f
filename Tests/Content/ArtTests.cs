/*
 * Builds ships, land, foam and ground meshes with the content makers and checks their geometry by
 * measurement, not against stored pictures. The checks share one set of axes: Y is up with the
 * water at 0, +X is starboard and +Z is the bow. Each test makes its own input, so they can run in
 * any order.
 */
using Harrowdeep.Content;

namespace Harrowdeep.Tests.Content;

public class ArtTests
{
    /// <summary>
    /// Each name becomes a test case of its own; names must be unique, or Single below throws.
    /// </summary>
    public static TheoryData<string> Ships => [.. Fleet.Gallery.Select(s => s.Name)];

    [Theory]
    [MemberData(nameof(Ships))]
    public void Every_ship_floats_bow_north_with_its_guns_on_the_right_sides(string name)
    {
        var recipe = Fleet.Gallery.Single(s => s.Name == name);
        var ship = ShipMaker.Build(recipe);

        Assert.Equal(["Rig", "Ropes"], ship.Rig.Parts.Select(p => p.Name));
        // With a draught of 4, the lowest point of the hull must lie between -5 and -2.
        Assert.InRange(ship.Hull.Bounds.Min.Y, -recipe.Draught - 1, -recipe.Draught / 2);
        Assert.All(ship.StarboardMuzzles, m => Assert.True(m.X > 1));
        // Guns counts one side of one deck: 10 guns on 2 decks make 20 port muzzles.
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
        // The point lies 6 beyond the harbour's own Z of 168, and the water checked next lies 18
        // before it.
        Assert.InRange(land.Height(118, 174), 2, 2.7f);
        Assert.True(land.Height(118, 150) < -3);
        Assert.Equal(Land.Deepest, land.Height(5000, 5000));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)] // made with its inside out, as some rocks are
    public void What_stands_in_the_water_has_its_foam_round_it_and_what_stands_ashore_has_none(int size)
    {
        // A scale of -1 mirrors all three axes, which reverses the winding of the triangles while
        // the box keeps its extent.
        var block = new MeshMaker { Frame = Matrix4x4.CreateScale(size) };
        block.Box(default, new(4, 2, 9), default);
        var thing = (block.Finish("Block"), Matrix4x4.CreateTranslation(50, 0, 0));

        var foam = Waterline.Round("Block", [thing])!.Levels[0].Mesh;
        // Transparent vertices may lie under the block; only visible foam must be beyond its half
        // extents of 4 and 9.
        Assert.All(foam.Vertices.Where(static v => v.Colour.A > 0), v =>
            Assert.True(MathF.Abs(v.Position.X - 50) > 4 || MathF.Abs(v.Position.Z) > 9, $"Foam under the block at {v.Position}")
        );
        // The block is 8 wide, so foam reaching 1 to 3 past each side gives 10 to 14.
        Assert.InRange(foam.Bounds.Size.X, 10, 14);
        Assert.Null(Waterline.Round("Block", [thing], static (_, _) => 2));
    }

    [Fact]
    public void No_gaps_open_where_fine_ground_meets_coarse()
    {
        var island = new IslandRecipe("Reef", 0, 0, 70, 30, 61) { Cliffs = 1.8f };
        var land = new Land(island) { Trails = [new(new(-30, 0), new(30, 20))] };
        var joints = 0;
        foreach (var mesh in LandMaker.Make(land, island).SelectMany(static piece => new[] { piece.Near, piece.Far }))
        {
            var (low, high) = (mesh.Bounds.Min, mesh.Bounds.Max);
            bool IsRim(Vector3 at) => at.X <= low.X || at.Z <= low.Z || at.X >= high.X || at.Z >= high.Z;
            // An edge that only one triangle uses is an open border. Ordering the ends by X, then
            // Z, gives both directions one key: (1,0)-(0,0) and (0,0)-(1,0) count as the same
            // edge. Borders touching the outer rim of the mesh are dropped.
            var edges = mesh
                .Triangles.Select(i => mesh.Vertices[i].Position)
                .Chunk(3)
                .SelectMany(static t => new[] { (t[0], t[1]), (t[1], t[2]), (t[2], t[0]) })
                .GroupBy(static e => e.Item1.X < e.Item2.X || (e.Item1.X == e.Item2.X && e.Item1.Z < e.Item2.Z) ? e : (e.Item2, e.Item1))
                .Where(static same => same.Count() == 1)
                .Select(static same => same.Key)
                .Where(e => !IsRim(e.Item1) && !IsRim(e.Item2))
                .ToList();
            var corners = edges.SelectMany(static e => new[] { e.Item1, e.Item2 }).Distinct().ToList();
            foreach (var (a, b) in edges)
            foreach (var corner in corners)
            {
                // How far along the edge the corner lies, measured by Z where the edge has no
                // extent in X, which would divide by zero. For an edge from X 0 to 2, a corner at
                // X 1 gives 0.5, so its height must be the mean of both ends.
                var share = a.X == b.X ? (corner.Z - a.Z) / (b.Z - a.Z) : (corner.X - a.X) / (b.X - a.X);
                var on = Vector3.Lerp(a, b, share);
                // Skips the edge's own ends and corners that lie off it in plan; height is left to
                // the assertion.
                if (share is <= 0.01f or >= 0.99f || MathF.Abs(on.X - corner.X) + MathF.Abs(on.Z - corner.Z) > 0.01f)
                    continue;
                Assert.Equal(on.Y, corner.Y, 0.01f);
                joints++;
            }
        }
        // Without this the test would pass on a mesh where no corner ever met a longer edge.
        Assert.True(joints > 20, "No fine cell lies beside a coarse one");
    }
}
