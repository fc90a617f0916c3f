/*
 * Tests rays and sphere overlaps against box, sphere and mesh colliders. The constructor shows an
 * empty scene, Solid places a collider in it, and the tests then ask Physics directly without
 * running frames. So changes to a collider must count at the very next question. Answers land in
 * the two arrays of the class, and the returned count tells how much of them is valid.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class PhysicsTests : IDisposable
{
    readonly Stage stage = new();
    /// <summary>
    /// Reused from one question to the next, so entries beyond the returned count may be left over
    /// from an earlier one.
    /// </summary>
    readonly RayHit[] hits = new RayHit[8];
    readonly Collider[] found = new Collider[8];

    public PhysicsTests() => stage.Show(static () => { });

    public void Dispose() => stage.Dispose();

    static T Solid<T>(string name, Vector3 at, float yaw = 0)
        where T : Collider, new()
    {
        var solid = new SceneObject(name, null, at);
        solid.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw);
        return solid.Add<T>();
    }

    /// A pyramid 20 m wide and 10 m high.
    static Mesh Island()
    {
        // Four corners of the base at height 0 and the tip as number 4. The indices make the four
        // sloping sides; the base stays open.
        Vector3[] corners = [new(-10, 0, -10), new(10, 0, -10), new(10, 0, 10), new(-10, 0, 10), new(0, 10, 0)];
        return new Mesh("island", [.. corners.Select(c => new Vertex { Position = c })], [0, 4, 1, 1, 4, 2, 2, 4, 3, 3, 4, 0]);
    }

    [Fact]
    public void A_ray_tells_everything_it_meets_nearest_first()
    {
        Solid<MeshCollider>("Island", new(500, -2, -300)).Mesh = Island();
        Solid<BoxCollider>("Cloud", new(500, 30, -300)).Size = new(4, 2, 4);
        Solid<SphereCollider>("Kite", new(500, 20, -300)).Radius = 1;
        Solid<BoxCollider>("Elsewhere", new(540, 30, -300));
        var count = Physics.RaycastAll(new(500, 120, -300), -Vector3.UnitY, 140, hits);
        // The tops are 30 + 2/2 = 31, 20 + 1 = 21 and -2 + 10 = 8. Elsewhere stands 40 m aside and
        // is missed.
        Assert.Equal(["Cloud 31", "Kite 21", "Island 8"], hits[..count].Select(h => $"{h.Collider.Name} {h.Point.Y:0.##}"));
        // The direction has length 5, yet distances come in metres. At y = 3 the ray is 5 m above
        // the base, where the pyramid is 5 m wide to either side, so it meets the slope at x =
        // 495, 115 m away. A reach of 110 falls short.
        Assert.True(Physics.Raycast(new(380, 3, -300), new(5, 0, 0), 200, out var hit));
        Assert.Equal(("Island", 115f), (hit.Collider.Name, MathF.Round(hit.Distance, 3)));
        Assert.True(hit.Normal.X < 0 && hit.Normal.Y > 0);
        Assert.False(Physics.Raycast(new(380, 3, -300), Vector3.UnitX, 110, out _));
        // With room for one hit, the nearest must be the one that is kept.
        Assert.Equal(1, Physics.RaycastAll(new(500, 120, -300), -Vector3.UnitY, 140, hits.AsSpan(0, 1)));
        Assert.Equal("Cloud", hits[0].Collider.Name);
    }

    [Fact]
    public void Layers_and_triggers_are_chosen_by_the_asker()
    {
        Solid<BoxCollider>("Zone", default).IsTrigger = true;
        Solid<BoxCollider>("Rock", new(0, 5, 0)).Object.Layer = 4;
        int Count(int layers, bool triggers) => Physics.RaycastAll(new(0, 50, 0), -Vector3.UnitY, 100, hits, layers, triggers);
        // Layers are a bit mask: 1 stands for layer 0, where Zone lies, and leaves out Rock on
        // layer 4. Zone is a trigger, so it counts only when triggers are asked for.
        Assert.Equal((1, 2, 1, 0), (Count(Physics.AllLayers, false), Count(Physics.AllLayers, true), Count(1, true), Count(1, false)));
    }

    [Fact]
    public void Balls_touch_turned_and_stretched_shapes()
    {
        Solid<BoxCollider>("Pier", new(100, 0, 100), MathF.PI / 4).Size = new(20, 2, 1);
        var island = Solid<MeshCollider>("Island", new(-100, 0, 0));
        island.Mesh = Island();
        island.Object.LocalScale = new(2, 1, 1);
        int At(float x, float z, float radius = 1) => Physics.OverlapSphere(new(x, 0, z), radius, found);
        // Turned by 45 degrees, the pier runs towards +x and -z. Both points lie about 9.9 m from
        // its middle: the first along its half length of 10, the second across its half width of
        // 0.5.
        Assert.Equal((1, 0), (At(107, 93), At(107, 107)));
        // Stretched in x, the base reaches from -120 to -80 and so touches the first ball. In z it
        // still ends at 10, which is 1.5 m from a ball of radius 1.
        Assert.Equal((1, 0), (At(-80.5f, 0), At(-100, 11.5f)));
    }

    [Fact]
    public void What_moved_changed_or_went_counts_at_the_next_question()
    {
        var fleet = new SceneObject("Fleet");
        var ship = new SceneObject("Ship", fleet).Add<BoxCollider>();
        int At(float x) => Physics.OverlapSphere(new(x, 0, 0), 1, found);
        Assert.Equal(1, At(0));
        // Moves the parent alone; the collider sits on the child and must follow.
        fleet.Position = new(900, 0, 0);
        Assert.Equal((0, 1), (At(0), At(900)));
        // Now 2000 m long around x = 900, the box reaches from -100 to 1900 and covers the origin
        // again.
        ship.Size = new(2000, 1, 1);
        Assert.Equal(1, At(0));
        ship.Object.Active = false;
        Assert.Equal(0, At(0));
        ship.Object.Active = true;
        Assert.Equal(1, At(0));
        fleet.Destroy();
        Assert.Equal(0, At(0));
    }

    [Fact]
    public void Trees_and_grid_find_what_a_look_at_every_triangle_finds()
    {
        // The fixed seed gives the same triangles and rays in each run, so a failure can be
        // repeated.
        var dice = new Dice(11);
        var vertices = new Vertex[900];
        for (var i = 0; i < vertices.Length; i += 3)
        {
            var middle = new Vector3(dice.Range(-200f, 200f), dice.Range(-20f, 20f), dice.Range(-200f, 200f));
            for (var c = 0; c < 3; c++)
                vertices[i + c].Position = middle + dice.OnSphere() * 15;
        }
        // The same 300 triangles exist twice: as separate colliders in the scene, and below as a
        // single mesh in one MeshTree that supplies the expected answers.
        for (var i = 0; i < vertices.Length; i += 3)
            Solid<MeshCollider>($"{i}", default).Mesh = new Mesh("", vertices[i..(i + 3)], [0, 1, 2]);
        var alone = new MeshTree(new Mesh("", vertices, [.. Enumerable.Range(0, vertices.Length)]));
        var met = 0;
        for (var n = 0; n < 400; n++)
        {
            var (from, way) = (
                new Vector3(dice.Range(-250f, 250f), dice.Range(-30f, 30f), dice.Range(-250f, 250f)),
                dice.OnSphere() * new Vector3(1, 0.1f, 1)
            );
            // The factor 0.1 flattened the direction, which keeps rays near the wide, low field of
            // triangles, but also shortened it. Unit length makes the distances of both searches
            // comparable.
            way = Vector3.Normalize(way);
            var expected = alone.Meets(from, way, 300, out var distance, out _);
            Assert.Equal(expected, Physics.Raycast(from, way, 300, out var hit));
            if (expected)
                Assert.Equal(distance, hit.Distance, 0.01f);
            if (expected)
                met++;
        }
        // Guards the test itself: enough rays must hit something, and at least one of the 400 must
        // miss.
        Assert.InRange(met, 50, 399);
    }
}
