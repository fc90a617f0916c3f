/*
 * Builds a flat, wavy ring of foam as a mesh of its own and lays it in the water with a sloop
 * beside it for scale.
 */
namespace Harrowdeep.Tools;

/// The strip of foam that lies round an island, here round a bare rock in open water.
[Order(21)]
sealed class Breakers : GalleryPage
{
    const int Steps = 96;

    public override void Build(Stage stage)
    {
        var strip = new SceneObject("Foam", stage.Root).Add<MeshRenderer>();
        (strip.Mesh, strip.Material) = (Ring(26, 42), Model.MaterialOf("Skelmire/IslandFoam; _Strength 0.9"));
        stage.Ship("sloop", new(52, 0, -10), 20, 4);
        stage.Look(new(10, 0, 0), 0, 52, 115);
    }

    static Mesh Ring(float inner, float outer)
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        // Runs to Steps inclusive: the last pair lies where the first does but carries the full U,
        // so the texture does not run backwards across the seam.
        for (var i = 0; i <= Steps; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Steps);
            // Whole numbers of waves, 3 and 7, let the outline meet itself after a full turn.
            var wobble = 1 + 0.12f * MathF.Sin(i * MathF.Tau / Steps * 3) + 0.07f * MathF.Sin(i * MathF.Tau / Steps * 7);
            foreach (var (radius, v) in new[] { (inner, 0), (outer, 1) })
                vertices.Add(
                    new Vertex
                    {
                        Position = new Vector3(sin, 0, cos) * radius * wobble,
                        Normal = Vector3.UnitY,
                        Uv = new(i * outer * MathF.Tau / Steps, v),
                    }
                );
            // Joins this pair to the one before; i = 1 gives 0, 1, 2 and 2, 1, 3.
            if (i > 0)
                triangles.AddRange([i * 2 - 2, i * 2 - 1, i * 2, i * 2, i * 2 - 1, i * 2 + 1]);
        }
        return new Mesh("Foam", [.. vertices], [.. triangles]);
    }
}
