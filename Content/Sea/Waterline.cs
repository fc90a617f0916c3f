namespace Harrowdeep.Content;

/// What stands in the water gets a dark line where it does so, and one ring of foam: ribbons for the map of wakes that the sea reads.
static class Waterline
{
    const string Material = "Harrowdeep/Wake";
    const float Foam = 0.62f,
        Dark = 0.55f;

    /// Where things are cut, a little above the still sea: its foam lies in front of them.
    const float Level = 0.1f;

    /// What is thinner than this cuts the water without a trace; what is wider than the other has the full ring.
    const float Thin = 0.2f,
        Broad = 1.6f;

    /// Below this share of a full ring, foam and dark line are one: harbours stand on hundreds of piles.
    const float Pile = 0.5f;

    /// One side of the cut through a thing, its outside to the left.
    readonly record struct Side(Vector2 From, Vector2 To)
    {
        public Vector2 Outward => Vector2.Normalize(new(From.Y - To.Y, To.X - From.X));
    }

    /// Nothing when all of it stands ashore or under water.
    public static Model.Node? Round(string name, IEnumerable<(Mesh Mesh, Matrix4x4 Frame)> things, Func<float, float, float>? ground = null)
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        foreach (var (mesh, frame) in things)
        foreach (var outline in Outlines([.. Cut(mesh, frame)]))
            Draw(Outward(outline), ground, vertices, triangles);
        return triangles.Count == 0
            ? null
            : new(name + " foam")
            {
                Levels = [(0, new Mesh(name + " foam", [.. vertices], [.. triangles]))],
                Materials = [Material],
                CastsShadows = false,
            };
    }

    static IEnumerable<Side> Cut(Mesh mesh, Matrix4x4 frame)
    {
        var corners = Array.ConvertAll(mesh.Vertices, vertex => Vector3.Transform(vertex.Position, frame) - new Vector3(0, Level, 0));
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (corners[mesh.Triangles[i]], corners[mesh.Triangles[i + 1]], corners[mesh.Triangles[i + 2]]);
            // Turned until a stands alone on its side of the water.
            if (a.Y < 0 == b.Y < 0)
                (a, b, c) = (c, a, b);
            else if (a.Y < 0 == c.Y < 0)
                (a, b, c) = (b, c, a);
            if (a.Y < 0 == b.Y < 0 || a.Y < 0 == c.Y < 0)
                continue;
            var (left, right) = (Meet(a, b), Meet(a, c));
            if (Vector2.DistanceSquared(left, right) < 1e-4f)
                continue;
            var outward = Vector3.Cross(b - a, c - a);
            var side = new Side(left, right);
            yield return Vector2.Dot(side.Outward, new(outward.X, outward.Z)) > 0 ? side : new(right, left);
        }

        static Vector2 Meet(Vector3 a, Vector3 b) => Vector3.Lerp(a, b, a.Y / (a.Y - b.Y)) is var at ? new(at.X, at.Z) : default;
    }

    /// Sides that touch, together.
    static IEnumerable<List<Side>> Outlines(Side[] sides)
    {
        var found = new Dictionary<(int, int), List<Side>>();
        foreach (var side in sides)
        {
            var (one, other) = (Of(side.From), Of(side.To));
            if (one != other)
            {
                one.AddRange(other);
                foreach (var place in found.Where(place => place.Value == other).Select(static place => place.Key).ToArray())
                    found[place] = one;
            }
            one.Add(side);
        }
        return found.Values.Distinct();

        List<Side> Of(Vector2 at) => found.TryGetValue(Place(at), out var known) ? known : found[Place(at)] = [];
    }

    static (int, int) Place(Vector2 at) => ((int)MathF.Round(at.X * 20), (int)MathF.Round(at.Y * 20));

    /// Some sheets are made with their inside out; nobody sees it, but the foam would lie under them.
    static List<Side> Outward(List<Side> outline) =>
        outline.Sum(static side => side.From.X * side.To.Y - side.To.X * side.From.Y) <= 0
            ? outline
            : outline.ConvertAll(static side => new Side(side.To, side.From));

    static void Draw(List<Side> outline, Func<float, float, float>? ground, List<Vertex> vertices, List<int> triangles)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var corners = new Dictionary<(int, int), Vector2>();
        foreach (var side in outline)
        foreach (var at in new[] { side.From, side.To })
        {
            (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
            corners[Place(at)] = corners.GetValueOrDefault(Place(at)) + side.Outward;
        }
        var half = MathF.Min(high.X - low.X, high.Y - low.Y) / 2;
        if (MathF.Max(high.X - low.X, high.Y - low.Y) / 2 < Thin)
            return;
        // A long wall is broad however thin it is; a pile has less foam than a rock.
        var broad = Math.Clamp(MathF.Max(half, (high - low).Length() / 8) / Broad, 0.4f, 1);
        foreach (var side in outline)
        {
            var beside = (side.From + side.To) / 2 + side.Outward * broad;
            if (ground != null && ground(beside.X, beside.Y) > 0.3f)
                continue;
            if (broad < Pile)
            {
                Band(side, -0.2f, 2.1f, Foam, Dark / 2);
                continue;
            }
            Band(side, -0.6f, 1.3f, 0, Dark);
            Band(side, 0.1f, 2.1f, Foam, 0);
        }

        void Band(Side side, float from, float to, float foam, float dark)
        {
            foreach (var at in new[] { side.From, side.To })
            {
                // Bands meet at corners, and do not run far out of sharp ones.
                var corner = corners[Place(at)];
                var outward = corner.LengthSquared() < 1e-3f ? side.Outward : Vector2.Normalize(corner);
                outward /= MathF.Max(0.7f, Vector2.Dot(outward, side.Outward));
                for (var edge = 0; edge < 2; edge++)
                {
                    var place = at + outward * broad * (edge == 0 ? from : to);
                    vertices.Add(
                        new Vertex
                        {
                            Position = new(place.X, 0, place.Y),
                            Normal = Vector3.UnitY,
                            Uv = new(0, edge),
                            Uv2 = new(0, dark),
                            Colour = new Rgba(255, 255, 255, (byte)(foam * 255)),
                        }
                    );
                }
            }
            var last = vertices.Count - 1;
            triangles.AddRange([last - 3, last - 2, last - 1, last - 2, last, last - 1]);
        }
    }
}
