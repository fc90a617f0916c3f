namespace Harrowdeep.Ships;

/// Where a hull meets the sea: a dark line of contact and one ring of foam, on the map of wakes that the water reads.
static class ContactFoam
{
    const int Steps = 36;
    const float Foam = 0.62f,
        Dark = 0.55f;

    /// What a part must not foam with: it beats over the water and through it.
    const string Wing = "Wing";

    static readonly Dictionary<(int Length, int Beam), Mesh> rings = [];
    static readonly Dictionary<Mesh, Mesh> creatures = [];

    /// Lays the ring round a hull, or fits the one that is there to another hull.
    public static MeshRenderer Lay(SceneObject ship, MeshRenderer? ring, float centreZ, float length, float halfBeam)
    {
        ring = ring.OrNull() ?? Make(ship);
        ring.Object.LocalPosition = new Vector3(0, 0, centreZ);
        ring.Mesh = For(length, halfBeam);
        return ring;
    }

    /// The same round every leg, coil and shell of a creature that stands in the water.
    public static MeshRenderer LayRound(SceneObject creature, MeshRenderer? ring, IReadOnlyList<MeshRenderer> parts)
    {
        ring = ring.OrNull() ?? Make(creature);
        if (!creatures.TryGetValue(parts[0].Mesh!, out var foam))
        {
            Matrix4x4.Invert(creature.World, out var toCreature);
            var drawn = new Rings();
            foreach (var part in parts)
                if (!part.Name.Contains(Wing, StringComparison.Ordinal))
                    foreach (var cut in Waterline(part.Mesh!, part.Object.World * toCreature))
                        drawn.Add(cut.Centre, cut.Size.Z / 2, cut.Size.X / 2);
            creatures[parts[0].Mesh!] = foam = drawn.Finish();
        }
        ring.Object.LocalPosition = default;
        ring.Mesh = foam;
        return ring;
    }

    static MeshRenderer Make(SceneObject ship)
    {
        var ring = new SceneObject("Contact foam", ship).Add<MeshRenderer>();
        ring.Material = Model.MaterialOf("Harrowdeep/Wake");
        ring.CastsShadows = false;
        return ring;
    }

    /// Boxes round the places where a part goes through the water; an arch does so twice.
    static List<Bounds> Waterline(Mesh mesh, Matrix4x4 toCreature)
    {
        const float near = 0.8f;
        var cuts = new List<Bounds>();
        for (var i = 0; i < mesh.Triangles.Length; i++)
        {
            var next = i % 3 == 2 ? i - 2 : i + 1;
            var a = Vector3.Transform(mesh.Vertices[mesh.Triangles[i]].Position, toCreature);
            var b = Vector3.Transform(mesh.Vertices[mesh.Triangles[next]].Position, toCreature);
            if (a.Y < 0 == b.Y < 0)
                continue;
            var cut = Bounds.None.With(Vector3.Lerp(a, b, a.Y / (a.Y - b.Y)));
            // What it touches becomes one with it.
            for (var other = cuts.Count - 1; other >= 0; other--)
            {
                var apart = Vector3.Abs(cuts[other].Centre - cut.Centre) - (cuts[other].Size + cut.Size) / 2;
                if (Math.Max(apart.X, apart.Z) > near)
                    continue;
                cut = cut.With(cuts[other]);
                cuts.RemoveAt(other);
            }
            cuts.Add(cut);
        }
        return cuts;
    }

    /// Hulls of one size, to half a metre, share their ring.
    static Mesh For(float length, float halfBeam)
    {
        var size = ((int)MathF.Round(length * 2), (int)MathF.Round(halfBeam * 2));
        if (!rings.TryGetValue(size, out var ring))
        {
            var drawn = new Rings();
            drawn.Add(default, size.Item1 / 4f, size.Item2 / 2f);
            rings[size] = ring = drawn.Finish();
        }
        return ring;
    }

    sealed class Rings
    {
        readonly List<Vertex> vertices = [];
        readonly List<int> triangles = [];

        public Mesh Finish() => new("Contact foam", [.. vertices], [.. triangles]);

        public void Add(Vector3 centre, float halfLength, float halfBeam)
        {
            // Less round a leg than round a hull.
            var broad = Math.Clamp(Math.Min(halfBeam, halfLength) / 1.6f, 0.3f, 1);
            Band(-0.6f, 1.3f, 0, Dark);
            Band(0.1f, 2.1f, Foam, 0);

            void Band(float from, float to, float foam, float dark)
            {
                for (var i = 0; i <= Steps; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.Tau / Steps);
                    // Fuller than an ellipse, as hulls are.
                    var hull = new Vector2(MathF.CopySign(MathF.Pow(MathF.Abs(sin), 0.75f), sin) * halfBeam, cos * halfLength);
                    var outward = Vector2.Normalize(new Vector2(sin / halfBeam, cos / halfLength));
                    for (var edge = 0; edge < 2; edge++)
                    {
                        var at = hull + outward * broad * (edge == 0 ? from : to);
                        vertices.Add(
                            new Vertex
                            {
                                Position = centre + new Vector3(at.X, 0, at.Y),
                                Normal = Vector3.UnitY,
                                Uv = new Vector2(i / (float)Steps, edge),
                                Uv2 = new Vector2(0, dark),
                                Colour = new Rgba(255, 255, 255, (byte)(foam * 255)),
                            }
                        );
                    }
                    if (i == 0)
                        continue;
                    var last = vertices.Count - 1;
                    triangles.AddRange([last - 3, last - 2, last - 1, last - 2, last, last - 1]);
                }
            }
        }
    }
}
