/*
 * Counts the draw calls, triangles and allocations of a DrawList. The constructor registers two
 * small shaders under the names by which materials find them, and sets Costs.SkipsDevice so that
 * drawing is only counted. Tests place ships with Ship, then call Gather, which picks what is
 * visible, or CallsDrawn, which also draws and counts. Dispose destroys the objects and resets the
 * static switch.
 */
namespace Harrowdeep.Tests.Engine.Render;

/// What a camera would send to the graphics device, without one.
[Collection("Engine")]
public sealed class DrawListTests : IDisposable
{
    readonly DrawList list = new();
    readonly Camera camera;
    readonly List<SceneObject> made = [];
    /// <summary>
    /// One triangle, so Costs.Triangles equals the number of ships drawn.
    /// </summary>
    readonly Mesh mesh = new("Box", [new() { Position = new(-1, 0, -1) }, new() { Position = new(1, 2, 1) }, new()], [0, 1, 2]);

    public DrawListTests()
    {
        App.Install();
        Costs.SkipsDevice = true;
        // _Fill is declared per instance and _Soot as a plain uniform; the tests on sharing calls
        // rest on that difference.
        _ = new Shader(
            "#shader Test/Ship\n#instance _Fill 0.7\n#vertex\nvoid main() { }\n#fragment\nuniform float _Soot;\nvoid main() { }"
        );
        _ = new Shader("#shader Test/Foam\n#queue 3000\n#vertex\nvoid main() { }\n#fragment\nvoid main() { }");
        camera = Object("Camera", new(0, 0, -50)).Add<Camera>();
    }

    public void Dispose()
    {
        foreach (var thing in made)
            thing.Destroy();
        Costs.SkipsDevice = false;
    }

    [Fact]
    public void Ships_of_one_design_share_a_call_though_each_has_values_of_its_own()
    {
        var material = new Material("Test/Ship");
        // The values run from 0/60 to 59/60 and all differ, yet they travel with the instances and
        // don't split the call.
        for (var i = 0; i < 60; i++)
            Ship(material, i % 10 - 5).OwnBlock.Set("_Fill", i / 60f);
        Assert.Equal(1, CallsDrawn());
    }

    [Fact]
    public void A_value_that_only_a_whole_draw_call_can_have_costs_one()
    {
        var material = new Material("Test/Ship");
        for (var i = 0; i < 5; i++)
            Ship(material, i);
        // A uniform holds for a whole call, so this ship needs its own. The five plain ships and
        // the one with the unread _Rust share the other, which makes two.
        Ship(material, 7).OwnBlock.Set("_Soot", 1);
        // Nobody reads this one.
        Ship(material, 8).OwnBlock.Set("_Rust", 1);
        Assert.Equal(2, CallsDrawn());
    }

    [Fact]
    public void Only_what_the_camera_may_see_is_drawn()
    {
        var material = new Material("Test/Ship");
        // The camera stands at z -50 and looks towards positive z, so the ship at -90 is behind
        // it. The other three are in view and each is left out for one reason alone.
        var (seen, behind, hidden, off, onLayer) = (
            Ship(material, 0),
            Ship(material, 0, -90),
            Ship(material, 1),
            Ship(material, 2),
            Ship(material, 3)
        );
        hidden.Object.Active = false;
        off.IsForcedOff = true;
        onLayer.Object.Layer = 30;
        // The mask has a bit for each layer, and only bit 30 is cleared.
        camera.Layers = ~(1u << 30);
        Gather();
        Assert.True(seen.IsVisible);
        Assert.DoesNotContain(true, new[] { behind, hidden, off, onLayer }.Select(r => r.IsVisible));
    }

    [Fact]
    public void A_repainting_camera_draws_the_surfaces_of_one_shader_alone()
    {
        for (var i = 0; i < 3; i++)
            Ship(new Material("Test/Foam"), i);
        Ship(new Material("Test/Ship"), 4);
        camera.Repaint = ("Test/Foam", new Material("Test/Ship"));
        // Three materials become one, and with it one call.
        Assert.Equal(1, CallsDrawn());
        Assert.Equal(3, Costs.Triangles);
    }

    [Fact]
    public void A_frame_that_repeats_makes_no_garbage()
    {
        var (solid, foam) = (new Material("Test/Ship"), new Material("Test/Foam"));
        for (var i = 0; i < 40; i++)
            Ship(i % 2 == 0 ? solid : foam, i % 10 - 5).OwnBlock.Set("_Fill", 1);
        // The first rounds may allocate while lists grow to their size; only later ones have to do
        // without.
        for (var i = 0; i < 3; i++)
            Gather();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 10; i++)
            Gather();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// All ships use the same mesh, without which they could not share a call.
    /// </summary>
    MeshRenderer Ship(Material material, float x, float z = 0)
    {
        var renderer = Object("Ship", new(x, 0, z)).Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (mesh, material);
        return renderer;
    }

    /// <summary>
    /// What is made here is remembered for Dispose, so that no test sees another's objects.
    /// </summary>
    SceneObject Object(string name, Vector3 at)
    {
        made.Add(new SceneObject(name, null, at));
        return made[^1];
    }

    void Gather() => list.Gather(camera, camera.View * camera.Projection, camera.Position);

    int CallsDrawn()
    {
        Gather();
        // Costs is static, so Begin and Mark enclose this draw alone. Triangles can still be read
        // after the return.
        Costs.Begin();
        list.Draw(0, int.MaxValue);
        Costs.Mark("test");
        return Costs.Calls;
    }
}
