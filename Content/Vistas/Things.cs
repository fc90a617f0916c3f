/*
 * Gathers models and loose meshes into shared lists of corners and triangles, already moved to
 * their places in the world. Adding a model works out the place of its nodes and hands their
 * meshes to the overload for a single mesh, which appends corners and shifts the indices. Finish
 * then copies the lists into the arrays that the rasters and Surfaces read; what is added later
 * stays out of them. The eye is needed only to give ropes their width.
 */
namespace Harrowdeep.Content;

/// Everything solid in a picture, as one heap of triangles in the world.
sealed class Things(Eye eye)
{
    const float ThinnestRope = 0.42f; // pixels

    /// <summary>
    /// Glow depends on the surface: the cell of a sign on emblems and flags, brightness on glass,
    /// rockiness on land.
    /// </summary>
    public struct Corner
    {
        public Vector3 At,
            Normal,
            Colour;
        public Vector2 Uv;
        public float Shade,
            Gloss,
            Glow;
        public Surface Surface;
        public uint Ink;
    }

    readonly List<Corner> corners = [];
    readonly List<int> triangles = [];

    public Corner[] Corners { get; private set; } = [];
    public int[] Triangles { get; private set; } = [];
    /// <summary>
    /// Read straight from this list, so lamps need no Finish.
    /// </summary>
    public List<(Vector3 At, Vector3 Light, float Range)> Lamps { get; } = [];

    /// Call once all is in place.
    public void Finish() => (Corners, Triangles) = ([.. corners], [.. triangles]);

    public void Add(Model model, Matrix4x4 place)
    {
        var places = new Matrix4x4[model.Nodes.Count];
        for (var i = 0; i < places.Length; i++)
        {
            var node = model.Nodes[i];
            var own =
                Matrix4x4.CreateScale(node.Scale)
                * Matrix4x4.CreateFromQuaternion(node.Rotation)
                * Matrix4x4.CreateTranslation(node.Position);
            // Takes the parent's place from the same array, so a parent must stand before its
            // children in Nodes.
            places[i] = own * (node.Parent < 0 ? place : places[node.Parent]);
            // Skipped after its place is known, because children of a hidden or empty node still
            // build on it.
            if (node.Levels.Length == 0 || node.IsHidden)
                continue;
            if (node.Places.Length == 0)
                Add(node.Levels[0].Mesh, places[i], Vector3.One);
            // A node with places is drawn once for each of them and not at its own spot.
            foreach (var one in node.Places)
                Add(
                    node.Levels[0].Mesh,
                    Matrix4x4.CreateScale(one.Scale) * Matrix4x4.CreateRotationY(one.Yaw) * Matrix4x4.CreateTranslation(one.At) * places[i],
                    new(one.Tint.R, one.Tint.G, one.Tint.B)
                );
        }
    }

    public void Add(Mesh mesh, Matrix4x4 place, Vector3 tint)
    {
        // A mesh counts its corners from 0: with 100 corners in the list already, its index 3
        // becomes 103.
        var first = corners.Count;
        foreach (ref readonly var vertex in mesh.Vertices.AsSpan())
        {
            var (at, normal) = (Vector3.Transform(vertex.Position, place), Vector3.TransformNormal(vertex.Normal, place));
            // A normal squeezed to nothing would become NaN when normalised, so it points up
            // instead.
            normal = normal.LengthSquared() > 1e-12f ? Vector3.Normalize(normal) : Vector3.UnitY;
            var surface = (Surface)vertex.Paint.R;
            // A rope's normal holds the direction in which it runs, uv.X the side and uv.Y the
            // width.
            if (surface == Surface.Rope)
                at += Spread(at, normal, vertex.Uv, Vector3.TransformNormal(Vector3.UnitX, place).Length());
            corners.Add(
                new Corner
                {
                    At = at,
                    Normal = normal,
                    Colour = Tone.Light(vertex.Colour) * tint,
                    Uv = vertex.Uv,
                    Shade = vertex.Colour.A / 255f,
                    Surface = surface,
                    Gloss = vertex.Paint.G / 255f,
                    Glow = vertex.Paint.B / 255f,
                    Ink = (uint)vertex.Uv2.X,
                }
            );
        }
        foreach (var corner in mesh.Triangles)
            triangles.Add(first + corner);
    }

    /// Ropes are lines; here they become bands that face the eye, never thinner than can be seen.
    Vector3 Spread(Vector3 at, Vector3 along, Vector2 uv, float scale)
    {
        var way = at - eye.Place;
        var side = Vector3.Cross(along, way);
        // A rope that points straight at the eye has no side and stays a line. Elsewhere, where a
        // pixel covers 0.05 m, the offset uses at least 0.021 m.
        return side.LengthSquared() < 1e-9f
            ? default
            : Vector3.Normalize(side) * (uv.X * MathF.Max(uv.Y * scale, ThinnestRope * eye.PixelAt(way.Length())));
    }
}
