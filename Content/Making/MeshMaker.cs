namespace Harrowdeep.Content;

/// Builds meshes from simple bodies. Corners are given counter-clockwise as seen from outside.
sealed class MeshMaker
{
    readonly List<Vertex> vertices = [];
    readonly SortedDictionary<string, List<int>> parts = new(StringComparer.Ordinal);
    List<int> triangles = [];

    public MeshMaker(string part = "") => Part(part);

    /// Moves everything that is made from now on.
    public Matrix4x4 Frame { get; set; } = Matrix4x4.Identity;

    /// Which mast things hang on, counted from 1, and how high its foot stands; they fall with it.
    public (int Number, float Foot) Mast { get; set; }

    /// Gives every corner from now on its freedom to move, by its place; null leaves it to the caller.
    public Func<Vector3, float>? Flex { get; set; }

    /// Below 1, round things get fewer sides and pieces.
    public float Fineness { get; init; } = 1;

    /// Everything from now on belongs to this part of the mesh; parts lie in the order of their names.
    public void Part(string name)
    {
        if (!parts.TryGetValue(name, out triangles!))
            parts[name] = triangles = [];
    }

    /// All of it, or only some parts with the corners that they need.
    public Mesh Finish(string name, params string[] only)
    {
        if (vertices.FindIndex(static v => !float.IsFinite(v.Position.LengthSquared() + v.Normal.LengthSquared())) is var bad and >= 0)
            throw new InvalidDataException($"{name}: corner {bad} has no place ({vertices[bad].Position}, {vertices[bad].Normal})");
        var chosen = parts.Where(part => only.Length == 0 || only.Contains(part.Key)).ToList();
        var (corners, places) = (new List<Vertex>(), new Dictionary<int, int>());
        int Place(int corner)
        {
            if (places.TryGetValue(corner, out var place))
                return place;
            corners.Add(vertices[corner]);
            return places[corner] = corners.Count - 1;
        }
        var mesh = new Mesh(name, [], []);
        int[] all = [.. chosen.SelectMany(part => part.Value).Select(Place)];
        mesh.Replace([.. corners], all);
        var start = 0;
        mesh.Parts = [.. chosen.Select(part => new MeshRange(part.Key, (start += part.Value.Count) - part.Value.Count, part.Value.Count))];
        return mesh;
    }

    /// Runs the calls in a frame of their own.
    public void In(Matrix4x4 frame, Action make)
    {
        var before = Frame;
        Frame = frame * before;
        make();
        Frame = before;
    }

    /// Flex says how far a point moves in the wind (0 to 1); ripple is its second coordinate there.
    public int Corner(Vector3 at, Vector3 normal, Skin skin, Vector2 uv, float flex = 0, float ripple = 0)
    {
        vertices.Add(
            new Vertex
            {
                Position = Rounded(Vector3.Transform(at, Frame), 1024),
                Normal = Rounded(Vector3.Normalize(Vector3.TransformNormal(normal, Frame)), 128),
                Colour = skin.Colour,
                Paint = skin.Paint(Flex?.Invoke(at) ?? flex),
                Uv = new(Rounded(uv.X, 1024), Rounded(uv.Y, 1024)),
                Uv2 = new Vector2(ripple, Mast.Number > 0 ? Mast.Number * 32 + Math.Clamp(Mast.Foot, 0, 31) : 0),
            }
        );
        return vertices.Count - 1;
    }

    /// Numbers with few digits: nobody sees the difference, and the packed content is a quarter smaller.
    static float Rounded(float number, float steps) => MathF.Round(number * steps) / steps;

    static Vector3 Rounded(Vector3 v, float steps) => new(Rounded(v.X, steps), Rounded(v.Y, steps), Rounded(v.Z, steps));

    public Vector3 At(int corner) => vertices[corner].Position;

    public void Triangle(int a, int b, int c)
    {
        triangles.Add(a);
        triangles.Add(c);
        triangles.Add(b);
    }

    /// Uv in metres, or 0 to 1.
    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Skin skin, bool wholeUv = false)
    {
        var normal = Vector3.Cross(d - a, b - a);
        if (normal.LengthSquared() < 1e-12f)
            normal = Vector3.Cross(d - b, c - b);
        if (normal.LengthSquared() < 1e-12f)
            return;
        var (u, v) = wholeUv ? (1, 1) : (Vector3.Distance(a, b), Vector3.Distance(a, d));
        int i = Corner(a, normal, skin, Vector2.Zero),
            j = Corner(b, normal, skin, new(u, 0));
        int k = Corner(c, normal, skin, new(u, v)),
            l = Corner(d, normal, skin, new(0, v));
        Triangle(i, j, k);
        Triangle(i, k, l);
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Skin skin)
    {
        var normal = Vector3.Cross(c - a, b - a);
        if (normal.LengthSquared() < 1e-12f)
            return;
        Triangle(
            Corner(a, normal, skin, Vector2.Zero),
            Corner(b, normal, skin, new(Vector3.Distance(a, b), 0)),
            Corner(c, normal, skin, new(0, Vector3.Distance(a, c)))
        );
    }

    /// A bent sheet: a point, its skin, its uv and its flex for every (u, v) from 0 to 1.
    public void Sheet(
        int columns,
        int rows,
        Func<float, float, Vector3> point,
        Func<float, float, Skin> skin,
        Func<float, float, Vector2>? uv = null,
        Func<float, float, (float Flex, float Ripple)>? flex = null
    )
    {
        var first = vertices.Count;
        for (var j = 0; j <= rows; j++)
        for (var i = 0; i <= columns; i++)
        {
            float u = i / (float)columns,
                v = j / (float)rows;
            var at = point(u, v);
            var (bend, ripple) = flex?.Invoke(u, v) ?? default;
            Corner(at, NormalOf(point, u, v), skin(u, v), uv?.Invoke(u, v) ?? new Vector2(at.Z, at.Y), bend, ripple);
        }
        var width = columns + 1;
        for (var j = 0; j < rows; j++)
        for (var i = 0; i < columns; i++)
        {
            var a = first + j * width + i;
            Triangle(a, a + 1, a + width + 1);
            Triangle(a, a + width + 1, a + width);
        }
    }

    public void Sheet(int columns, int rows, Func<float, float, Vector3> point, Skin skin) => Sheet(columns, rows, point, (_, _) => skin);

    /// A round bar from a to b.
    public void Bar(Vector3 a, Vector3 b, float radiusA, float radiusB, int sides, Skin skin, bool hasEnds = true)
    {
        sides = Math.Max(3, (int)(sides * Fineness));
        var along = Vector3.Normalize(b - a);
        var side = Vector3.Normalize(Vector3.Cross(along, MathF.Abs(along.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY));
        var other = Vector3.Cross(along, side);
        var length = Vector3.Distance(a, b);
        Vector3 Out(int i) => side * MathF.Cos(i * MathF.Tau / sides) + other * MathF.Sin(i * MathF.Tau / sides);
        var first = vertices.Count;
        for (var i = 0; i <= sides; i++)
        {
            var round = i * MathF.Tau / sides * radiusA;
            Corner(a + Out(i) * radiusA, Out(i), skin, new(0, round));
            Corner(b + Out(i) * radiusB, Out(i), skin, new(length, round));
        }
        for (var i = first; i < first + sides * 2; i += 2)
        {
            Triangle(i, i + 1, i + 3);
            Triangle(i, i + 3, i + 2);
        }
        if (!hasEnds)
            return;
        Disc(a, radiusA, -along);
        Disc(b, radiusB, along);

        void Disc(Vector3 centre, float radius, Vector3 facing)
        {
            if (radius <= 0.02f)
                return;
            var middle = Corner(centre, facing, skin, Vector2.Zero);
            for (var i = 0; i <= sides; i++)
                Corner(centre + Out(i) * radius, facing, skin, Vector2.Zero);
            for (var i = 0; i < sides; i++)
                Triangle(middle, middle + 1 + i, middle + 2 + i);
        }
    }

    /// A round bar that bends along a path.
    public void Tube(Func<float, Vector3> path, Func<float, float> radius, int pieces, int sides, Skin skin)
    {
        pieces = Math.Max(2, (int)(pieces * Fineness));
        for (var i = 0; i < pieces; i++)
        {
            float from = i / (float)pieces,
                to = (i + 1f) / pieces;
            Bar(path(from), path(to), radius(from), radius(to), sides, skin, i == 0 || i == pieces - 1);
        }
    }

    /// A limb: one smooth skin along a path that bends across `side`. The skin knows how far along it is, and how far up: 0 below, 1 on its back.
    /// The back is up where the path runs forward. Its uv count scales of the given size, alike on both sides of the back.
    public void Limb(
        Func<float, Vector3> path,
        Func<float, float> radius,
        Vector3 side,
        int pieces,
        int sides,
        Func<float, float, Skin> skin,
        float scale = 0.6f
    )
    {
        const float Ends = 0.001f;
        var (length, thickest) = (0f, 0f);
        for (var i = 0; i < 10; i++)
        {
            length += Vector3.Distance(path(i / 10f), path((i + 1) / 10f));
            thickest = MathF.Max(thickest, radius(i / 10f));
        }
        var round = MathF.Max(3, MathF.Round(thickest * MathF.PI / scale));
        Sheet(
            Math.Max(5, (int)(sides * Fineness)),
            Math.Max(3, (int)(pieces * Fineness)),
            (u, v) =>
            {
                v = Math.Clamp(v, 0, 1);
                var along = Vector3.Normalize(path(Math.Min(1, v + Ends)) - path(Math.Max(0, v - Ends)));
                var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                return path(v) + radius(v) * (side * sin + Vector3.Normalize(Vector3.Cross(along, side)) * cos);
            },
            (u, v) => skin(v, 0.5f + 0.5f * MathF.Cos(u * MathF.Tau)),
            (u, v) => new((1 - MathF.Abs(1 - 2 * u)) * round, v * length / scale)
        );
    }

    /// A box round its centre; half is half its size.
    public void Box(Vector3 centre, Vector3 half, Skin skin, float yaw = 0) =>
        In(Matrix4x4.CreateRotationY(yaw) * Matrix4x4.CreateTranslation(centre), () =>
        {
            Vector3 At(int x, int y, int z) => new(x * half.X, y * half.Y, z * half.Z);
            Quad(At(1, -1, -1), At(1, -1, 1), At(1, 1, 1), At(1, 1, -1), skin);
            Quad(At(-1, -1, 1), At(-1, -1, -1), At(-1, 1, -1), At(-1, 1, 1), skin);
            Quad(At(1, -1, 1), At(-1, -1, 1), At(-1, 1, 1), At(1, 1, 1), skin);
            Quad(At(-1, -1, -1), At(1, -1, -1), At(1, 1, -1), At(-1, 1, -1), skin);
            Quad(At(1, 1, -1), At(1, 1, 1), At(-1, 1, 1), At(-1, 1, -1), skin);
            if (half.Y > 0.25f)
                Quad(At(1, -1, 1), At(1, -1, -1), At(-1, -1, -1), At(-1, -1, 1), skin);
        });

    /// A lumpy ball; the skin may change from its foot (0) to its top (1). Round normals hide its corners.
    public void Blob(
        Vector3 centre,
        Vector3 radius,
        int columns,
        int rows,
        Func<float, Skin> skin,
        float lumps = 0,
        int seed = 0,
        bool roundNormals = false,
        float flex = 0
    )
    {
        (columns, rows) = (Math.Max(4, (int)(columns * Fineness)), Math.Max(3, (int)(rows * Fineness)));
        var first = vertices.Count;
        Sheet(
            columns,
            rows,
            (u, v) =>
            {
                var out3 = Out(u, v);
                var lump = 1 + lumps * (Noise.At(out3.X * 2.3f + out3.Y * 1.7f + 9, out3.Z * 2.3f - out3.Y + 9, seed) * 2 - 1);
                return centre + out3 * radius * lump;
            },
            (_, v) => skin(1 - v),
            flex: (_, v) => (flex * (1 - v * 0.5f), 0)
        );
        if (!roundNormals)
            return;
        for (var i = first; i < vertices.Count; i++)
        {
            var (u, v) = ((i - first) % (columns + 1) / (float)columns, (i - first) / (columns + 1) / (float)rows);
            var normal = Out(u, v) / radius * radius.X + new Vector3(0, 0.15f, 0);
            vertices[i] = vertices[i] with { Normal = Vector3.Normalize(Vector3.TransformNormal(normal, Frame)) };
        }

        static Vector3 Out(float u, float v) =>
            new(
                MathF.Sin(v * MathF.PI) * MathF.Sin(u * MathF.Tau),
                MathF.Cos(v * MathF.PI),
                MathF.Sin(v * MathF.PI) * MathF.Cos(u * MathF.Tau)
            );
    }

    /// A rope: the shader spreads it to a thin band that always faces the eye.
    public void Rope(Vector3 a, Vector3 b, float radius, uint rgb = 0x2a2019)
    {
        var skin = new Skin(rgb, Surface.Rope);
        var along = b - a;
        int i = Corner(a, along, skin, new(-1, radius)),
            j = Corner(a, along, skin, new(1, radius));
        int k = Corner(b, along, skin, new(1, radius)),
            l = Corner(b, along, skin, new(-1, radius));
        Triangle(i, j, k);
        Triangle(i, k, l);
    }

    static Vector3 NormalOf(Func<float, float, Vector3> point, float u, float v)
    {
        const float step = 0.004f;
        Vector3 Across(float u, float v) => point(MathF.Min(1, u + step), v) - point(MathF.Max(0, u - step), v);
        Vector3 Down(float u, float v) => point(u, MathF.Min(1, v + step)) - point(u, MathF.Max(0, v - step));
        var normal = Vector3.Cross(Down(u, v), Across(u, v));
        // At a pole all points of a row meet: look from a little further in.
        if (normal.LengthSquared() < 1e-14f)
        {
            (u, v) = (Noise.Lerp(u, 0.5f, 0.05f), Noise.Lerp(v, 0.5f, 0.05f));
            normal = Vector3.Cross(Down(u, v), Across(u, v));
        }
        return normal.LengthSquared() < 1e-16f ? Vector3.UnitY : normal;
    }
}
