using Harrowdeep.Combat;
using Harrowdeep.Content;
using Harrowdeep.Ships;

namespace Harrowdeep.Tests.Content;

public class DesignTests
{
    /// Most triangles for the drydock, for the game's first view and for the far one.
    static readonly int[] budget = [25000, 8000, 3000];

    /// The server measures every captain's reach on the first design.
    static readonly Lazy<Vector3> firstHull = new(() => HullOf(ShipPacker.PackForGame(Designs.All[0])));

    public static TheoryData<string> Ids => [.. DesignCatalog.All.Select(design => design.Id)];

    static Vector3 HullOf(Model model) => model.Nodes[0].Levels[0].Mesh.Bounds.Size * model.Nodes[0].Scale;

    [Theory]
    [MemberData(nameof(Ids))]
    public void Every_design_has_a_ship_of_the_common_size_that_is_cheap_from_afar(string id)
    {
        var model = ShipPacker.PackForGame(Assert.Single(Designs.All, ship => ship.Name == id));

        Assert.Equal(27.7f, ShipDesignVisual.Diagonal(model), 0.7f);
        var (hull, first) = (HullOf(model), firstHull.Value);
        Assert.True(MathF.Abs(hull.X - first.X) < 1 && MathF.Abs(hull.Z - first.Z) < 1, $"Hull {hull}, the first design's is {first}");
        var parts = model.Nodes.Where(node => node.Levels.Length > 0 && !node.IsHidden).ToArray();
        for (var i = 0; i < budget.Length; i++)
        {
            var triangles = parts.Sum(part => part.Levels[i].Mesh.Triangles.Length / 3);
            Assert.True(triangles <= budget[i], $"{triangles} triangles from {parts[0].Levels[i].From} m on, {budget[i]} are allowed");
        }
    }
}
