/*
 * Assembles gulls from a table of parts, with meshes and materials made once per GullModel. Build
 * creates the root, BuildWing hangs an inner joint and an outer pivot on each side, and Add
 * attaches the table's parts that name the given joint. The returned Gull gets the joints it will
 * turn in flight. Since all gulls built here share the same meshes and materials, Destroy belongs
 * at the end of the whole flock, not of one bird.
 */
namespace Harrowdeep.World.Birds;

/// The parts that all gulls of a flock share: three meshes and four colours.
sealed class GullModel
{
    const int Rings = 10, Sides = 8;

    /// Part, joint ("" is the gull), mesh, colour, place and scale; the left wing is the right one mirrored.
    static readonly (string Name, string Joint, int Mesh, int Colour, Vector3 Place, Vector3 Scale)[] parts =
    [
        ("Body",  "",      0, 0, default,                      Vector3.One),
        ("Beak",  "",      0, 3, new(0, 0.02f, 0.5f),          new(0.18f, 0.18f, 0.22f)),
        ("Inner", "inner", 1, 1, default,                      Vector3.One),
        ("Outer", "outer", 2, 1, default,                      Vector3.One),
        ("Tip",   "outer", 2, 2, new(0.62f, 0.002f, -0.04f),   new(0.36f, 1, 0.75f)),
    ];

    /// <summary>
    /// The table refers to these by index, so their order must match its colour column: 3 is the
    /// beak.
    /// </summary>
    static readonly Colour[] colours = [new(0.96f, 0.96f, 0.94f), new(0.62f, 0.66f, 0.7f), new(0.12f, 0.12f, 0.13f), new(0.95f, 0.75f, 0.2f)];

    /// <summary>
    /// Same order as the table's mesh column. The outer wing starts with the chord of 0.44 at which
    /// the inner one ends, so the two meet without a step in width.
    /// </summary>
    readonly Mesh[] meshes = [Body(), Wing(0, 1, 0.5f, 0.44f), Wing(0, 0.95f, 0.44f, 0.1f)];
    readonly Material[] materials = [.. colours.Select(Paint)];

    public Gull Build(SceneObject flock, float scale)
    {
        var root = new SceneObject("Gull", flock) { LocalScale = new Vector3(scale) };
        var (left, outerLeft) = BuildWing(root, "WingL", -1);
        var (right, outerRight) = BuildWing(root, "WingR", 1);
        Add(root, "", 1);
        return new Gull { Root = root, WingL = left, WingR = right, OuterL = outerLeft, OuterR = outerRight };
    }

    public void Destroy()
    {
        foreach (var mesh in meshes) mesh.Destroy();
        foreach (var material in materials) material.Destroy();
    }

    (SceneObject Joint, SceneObject Outer) BuildWing(SceneObject gull, string name, int side)
    {
        var joint = new SceneObject(name, gull, new Vector3(side * 0.1f, 0.05f, 0.05f));
        // A child of the inner joint, one wing length out: when the inner wing swings, the outer
        // one is carried along and adds its own bend.
        var outer = new SceneObject("OuterPivot", joint, new Vector3(side, 0, -0.02f));
        Add(joint, "inner", side);
        Add(outer, "outer", side);
        return (joint, outer);
    }

    void Add(SceneObject to, string joint, int side)
    {
        // For side -1 this flips both place and scale, so the tip at x 0.62 goes to -0.62 and its
        // shape is mirrored too. The body passes 1 and stays as it is.
        var mirror = new Vector3(side, 1, 1);
        foreach (var part in parts)
        {
            if (part.Joint != joint) continue;
            var shown = new SceneObject(part.Name, to, part.Place * mirror) { LocalScale = part.Scale * mirror }.Add<MeshRenderer>();
            (shown.Mesh, shown.Material) = (meshes[part.Mesh], materials[part.Colour]);
        }
    }

    static Material Paint(Colour colour)
    {
        var material = new Material("Harrowdeep/Land", "Gull");
        material.Set("_BaseColor", colour.Linear);
        return material;
    }

    /// An oval body, thickest before its middle, with a flat tail that shows from both sides.
    static Mesh Body()
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        for (var i = 0; i < Rings; i++)
        {
            var u = i / (Rings - 1f);
            // The power moves the widest ring to u = 0.42, a little towards the tail, as u runs
            // from tail to beak. The extra 0.02 applies to the first two rings and keeps the tail
            // end from closing to a point.
            var radius = 0.13f * MathF.Sin(MathF.Pow(u, 0.8f) * MathF.PI) + (u < 0.15f ? 0.02f : 0);
            for (var j = 0; j < Sides; j++)
            {
                var (sin, cos) = MathF.SinCos(j * MathF.Tau / Sides);
                vertices.Add(Corner(new(radius * cos, 0.85f * radius * sin, u * 1.1f - 0.55f), new(cos, sin, 0)));
                // Triangles join a ring to the next one, and the last has none; going on would
                // index vertices that do not exist.
                if (i == Rings - 1) continue;
                // The remainder closes the ring: after side 7 comes side 0 of the same ring.
                var (a, b) = (Sides * i + j, Sides * i + (j + 1) % Sides);
                triangles.AddRange([a, a + Sides, b, b, a + Sides, b + Sides]);
            }
        }
        var tail = vertices.Count;
        vertices.AddRange([Corner(new(-0.12f, 0, -0.5f), Vector3.UnitY), Corner(new(0.12f, 0, -0.5f), Vector3.UnitY), Corner(new(0, 0.01f, -0.78f), Vector3.UnitY)]);
        // The same three corners in both windings, so the tail is not culled from above or below.
        triangles.AddRange([tail, tail + 2, tail + 1, tail, tail + 1, tail + 2]);
        return new Mesh("GullBody", [.. vertices], [.. triangles]);
    }

    static Mesh Wing(float from, float to, float chordRoot, float chordTip)
    {
        // Moves the tip back by a fifth of the narrowing: 0.068 for the outer wing.
        var sweep = (chordRoot - chordTip) * 0.2f;
        Vector3[] corners = [new(from, 0, 0.12f), new(to, 0, 0.06f - sweep), new(to, 0, 0.06f - chordTip - sweep), new(from, 0, 0.12f - chordRoot)];
        // Corners 0 to 3 face up and 4 to 7 face down, with opposite winding, so each side is lit
        // by its own normal.
        return new Mesh("GullWing", [.. corners.Select(c => Corner(c, Vector3.UnitY)), .. corners.Select(c => Corner(c, -Vector3.UnitY))],
            [0, 1, 2, 0, 2, 3, 4, 6, 5, 4, 7, 6]);
    }

    static Vertex Corner(Vector3 at, Vector3 normal) => new() { Position = at, Normal = Vector3.Normalize(normal), Colour = Rgba.Hex(0xffffff) };
}
