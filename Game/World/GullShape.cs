/*
 * Builds the meshes a gull is put together from: a body, and an inner and an outer wing for either
 * side. Body and Wing make a mesh on first request and keep it in a static field, so gulls share
 * them and a change to a returned mesh shows on all its users. The Make methods gather corners and
 * triangles in two lists, which AddBody and AddFlat extend, and turn them into a Mesh at the end.
 */
namespace Harrowdeep.World;

/// The parts of a gull: z forward, one gull long. Wings lie flat and turn at their inner end.
static class GullShape
{
    const int Rings = 10,
        Sides = 8;
    const float Inner = 0.95f; // length of the outer wing

    static readonly Rgba white = new(245, 245, 240),
        grey = new(158, 168, 179),
        dark = new(31, 31, 33),
        beak = new(242, 191, 51),
        feathers = new(0, 64, 0, 0);

    static Mesh? body;
    static readonly Mesh?[] wings = new Mesh?[4];

    public static Mesh Body => body.OrNull() ?? (body = MakeBody());

    /// Side is -1 for the left one.
    public static Mesh Wing(int side, bool isOuter)
    {
        // Side must be -1 or 1: left takes slots 0 and 1, right 2 and 3, so (1, true) gives 2 / 2
        // * 2 + 1 = 3. Through the ref the next line stores a new mesh in the array itself.
        ref var wing = ref wings[(side + 1) / 2 * 2 + (isOuter ? 1 : 0)];
        return wing.OrNull() ?? (wing = isOuter ? MakeOuter(side) : MakeInner(side));
    }

    static Mesh MakeBody()
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        AddBody(vertices, triangles, Vector3.Zero, Vector3.One, white);
        Vector3 left = new(-0.12f, 0, -0.5f),
            right = new(0.12f, 0, -0.5f),
            tip = new(0, 0.01f, -0.78f);
        AddFlat(vertices, triangles, [left, right, tip], white);
        AddBody(vertices, triangles, new(0, 0.02f, 0.5f), new(0.18f, 0.18f, 0.22f), beak);
        return new Mesh("GullBody", [.. vertices], [.. triangles]);
    }

    static Mesh MakeInner(int side)
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        AddFlat(vertices, triangles, Feathers(side, 1, 0.5f, 0.44f, Vector3.Zero, Vector3.One), grey);
        return new Mesh("GullWing", [.. vertices], [.. triangles]);
    }

    static Mesh MakeOuter(int side)
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        AddFlat(vertices, triangles, Feathers(side, Inner, 0.44f, 0.1f, Vector3.Zero, Vector3.One), grey);
        // The dark tip is the same outline shrunk and moved out, reaching from 0.62 to 0.62 + 0.36
        // * 0.95 = 0.96. It lies 0.004 above the grey and again below it, since in one plane the
        // two would flicker.
        AddFlat(vertices, triangles, Feathers(side, Inner, 0.44f, 0.1f, new(0.62f, 0.004f, -0.04f), new(0.36f, 1, 0.75f)), dark);
        AddFlat(vertices, triangles, Feathers(side, Inner, 0.44f, 0.1f, new(0.62f, -0.004f, -0.04f), new(0.36f, 1, 0.75f)), dark);
        return new Mesh("GullWing", [.. vertices], [.. triangles]);
    }

    /// From root to tip, narrowing to the back.
    static Vector3[] Feathers(int side, float length, float root, float tip, Vector3 at, Vector3 scale)
    {
        var sweep = (root - tip) * 0.2f;
        Vector3[] corners = [new(0, 0, 0.12f), new(length, 0, 0.06f - sweep), new(length, 0, 0.06f - tip - sweep), new(0, 0, 0.12f - root)];
        // Mirroring comes last, so that the offset changes sides too. It reverses the winding on
        // the left, which is harmless because AddFlat draws both faces.
        return Array.ConvertAll(corners, c => (at + c * scale) * new Vector3(side, 1, 1));
    }

    /// An oval spindle, flatter than wide.
    static void AddBody(List<Vertex> vertices, List<int> triangles, Vector3 at, Vector3 scale, Rgba colour)
    {
        var first = vertices.Count;
        for (var ring = 0; ring < Rings; ring++)
        {
            var along = ring / (Rings - 1f);
            // The power puts the widest point at about 0.42 of the length, nearer the tail. The
            // extra 0.02 keeps the rear ring from shrinking to a point.
            var radius = 0.13f * MathF.Sin(MathF.Pow(along, 0.8f) * MathF.PI) + (along < 0.15f ? 0.02f : 0);
            for (var side = 0; side < Sides; side++)
            {
                var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                var place = new Vector3(radius * cos, 0.85f * radius * sin, along * 1.1f - 0.55f);
                vertices.Add(Corner(at + place * scale, Vector3.Normalize(new(cos, sin, (along - 0.5f) * 0.6f)), colour));
            }
        }
        for (var i = 0; i < (Rings - 1) * Sides; i++)
        {
            // The next corner on the same ring, wrapped at the seam: i = 7 gives 0 + 8 % 8 = 0,
            // not 8, which starts the next ring.
            var (a, b) = (first + i, first + i / Sides * Sides + (i + 1) % Sides);
            triangles.AddRange([a, b, a + Sides, b, b + Sides, a + Sides]);
        }
    }

    /// A thin fan of corners that shows from above and below.
    static void AddFlat(List<Vertex> vertices, List<int> triangles, Vector3[] corners, Rgba colour)
    {
        // The first three corners must not lie in one line, or there is no normal.
        var up = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]));
        foreach (var face in (ReadOnlySpan<int>)[1, -1])
        {
            var first = vertices.Count;
            foreach (var corner in corners)
                vertices.Add(Corner(corner, up * face, colour));
            for (var i = 1; i < corners.Length - 1; i++)
                triangles.AddRange(face > 0 ? [first, first + i, first + i + 1] : [first, first + i + 1, first + i]);
        }
    }

    static Vertex Corner(Vector3 at, Vector3 normal, Rgba colour) =>
        new()
        {
            Position = at,
            Normal = normal,
            Colour = colour,
            Paint = feathers,
        };
}
