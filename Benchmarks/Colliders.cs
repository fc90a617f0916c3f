/*
 * Scatters 5,000 colliders over a square of 6,000 by 6,000, then times ball and ray questions at
 * random places in it. The two results are joined with |, so both measurements run and a code
 * other than 0 from either one survives.
 */
namespace Harrowdeep.Benchmarks;

static class Colliders
{
    const int Questions = 1000;

    [Benchmark("physics", "1,000 ball and ray questions among 5,000 colliders, a tenth of them meshes")]
    static int Run(string[] _)
    {
        App.Install();
        var dice = new Dice(3);
        var island = Hill(60);
        for (var i = 0; i < 5000; i++)
        {
            var solid = new SceneObject("Solid", null, Place(dice));
            // The 500 mesh colliders share one hill; the other 4,500 are boxes.
            if (i % 10 == 0)
                solid.Add<MeshCollider>().Mesh = island;
            else
                solid.Add<BoxCollider>().Size = new Vector3(dice.Range(2f, 20f));
        }
        var found = new Collider[16];
        var hits = new RayHit[16];
        return Median.Of(
                "1,000 balls",
                () =>
                {
                    for (var i = 0; i < Questions; i++)
                        Physics.OverlapSphere(Place(dice), 7, found);
                },
                5
            )
            | Median.Of(
                "1,000 rays down",
                () =>
                {
                    // From 120 down to -20, so the ray passes the whole height of any collider
                    // here: none reaches above 12 or below -9.
                    for (var i = 0; i < Questions; i++)
                        Physics.RaycastAll(Place(dice) with { Y = 120 }, -Vector3.UnitY, 140, hits);
                },
                5
            );
    }

    static Vector3 Place(Dice dice) => new(dice.Range(-3000f, 3000f), 1.5f, dice.Range(-3000f, 3000f));

    /// 7,200 triangles of rolling land.
    static Mesh Hill(int side)
    {
        // A side of 60 needs 61 by 61 points for its 60 by 60 squares.
        var vertices = new Vertex[(side + 1) * (side + 1)];
        var triangles = new List<int>();
        for (var z = 0; z <= side; z++)
        for (var x = 0; x <= side; x++)
        {
            var at = z * (side + 1) + x;
            vertices[at].Position = new Vector3(x * 2 - side, MathF.Sin(x * 0.3f) * MathF.Cos(z * 0.2f) * 8, z * 2 - side);
            // The last row and column only close squares. Point 0 gives the triangles 0, 61, 1 and
            // 1, 61, 62.
            if (x < side && z < side)
                triangles.AddRange([at, at + side + 1, at + 1, at + 1, at + side + 1, at + side + 2]);
        }
        return new Mesh("hill", vertices, [.. triangles]);
    }
}
