/*
 * Holds packed ship models to common limits: each NPC visual must pack into a model with one
 * visible hull of plausible length, and each design must match the first design's hull and stay
 * within the triangle budgets. The catalogs supply the cases by visual or id, and the model lists
 * are searched for the same name. HullOf measures both the cached first hull and the design under
 * test, so the two are compared alike.
 */
using Harrowdeep.Catalogs;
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

    /// <summary>
    /// Relies on the hull being node 0. Mesh bounds are unscaled, so the node's scale is applied
    /// per axis.
    /// </summary>
    static Vector3 HullOf(Model model) => model.Nodes[0].Levels[0].Mesh.Bounds.Size * model.Nodes[0].Scale;

    public static TheoryData<string> Visuals => [.. NpcCatalog.All.Select(npc => npc.visual).Distinct()];

    /// Parts that are not the hull must not be taken for it, and the other way round.
    [Theory]
    [MemberData(nameof(Visuals))]
    public void Everything_that_the_sea_sends_out_has_a_model_with_one_hull(string visual)
    {
        var model = Assert.Single(NpcModels.All, npc => npc.Name == visual).Pack();

        var hull = Assert.Single(model.Nodes, node => node.Name.Contains("hull", StringComparison.OrdinalIgnoreCase) && !node.IsHidden);
        Assert.All(
            (string[])["sail", "mast", "spar", "rig", "pennant", "flag", "wake", "foam", "fx", "yard", "rope", "crew", "smoke"],
            other => Assert.DoesNotContain(other, hull.Name, StringComparison.OrdinalIgnoreCase)
        );
        Assert.InRange(hull.Levels[0].Mesh.Bounds.Size.Z * hull.Scale.Z, 3, 31);
    }

    [Theory]
    [MemberData(nameof(Ids))]
    public void Every_design_has_a_ship_of_the_common_size_that_is_cheap_from_afar(string id)
    {
        var model = ShipPacker.PackForGame(Assert.Single(Designs.All, ship => ship.Name == id));

        Assert.Equal(27.7f, ShipDesignVisual.Diagonal(model), 0.7f);
        var (hull, first) = (HullOf(model), firstHull.Value);
        // Height is left free; X and Z must each lie within one unit of the first hull.
        Assert.True(MathF.Abs(hull.X - first.X) < 1 && MathF.Abs(hull.Z - first.Z) < 1, $"Hull {hull}, the first design's is {first}");
        var parts = model.Nodes.Where(node => node.Levels.Length > 0 && !node.IsHidden).ToArray();
        for (var i = 0; i < budget.Length; i++)
        {
            // Three indices make a triangle. Level i is summed over the visible parts, so a part
            // with fewer than three levels breaks the test.
            var triangles = parts.Sum(part => part.Levels[i].Mesh.Triangles.Length / 3);
            Assert.True(triangles <= budget[i], $"{triangles} triangles from {parts[0].Levels[i].From} m on, {budget[i]} are allowed");
        }
    }
}
