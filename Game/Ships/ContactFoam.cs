namespace Harrowdeep.Ships;

/// Where a hull meets the sea: a dark line of contact and one ring of foam, on the map of wakes that the water reads.
static class ContactFoam
{
    const int Steps = 36;
    const float Foam = 0.62f, Dark = 0.55f;

    static readonly Dictionary<(int Length, int Beam), Mesh> rings = [];

    /// Lays the ring round a hull, or fits the one that is there to another hull.
    public static MeshRenderer Lay(SceneObject ship, MeshRenderer? ring, float centreZ, float length, float halfBeam)
    {
        if (!ring)
        {
            ring = new SceneObject("Contact foam", ship).Add<MeshRenderer>();
            ring.Material = Model.MaterialOf("Harrowdeep/Wake");
            ring.CastsShadows = false;
        }
        ring!.Object.LocalPosition = new Vector3(0, 0, centreZ);
        ring.Mesh = For(length, halfBeam);
        return ring;
    }

    /// Hulls of one size, to half a metre, share their ring.
    static Mesh For(float length, float halfBeam)
    {
        var size = ((int)MathF.Round(length * 2), (int)MathF.Round(halfBeam * 2));
        if (!rings.TryGetValue(size, out var ring)) rings[size] = ring = Make(size.Item1 / 4f, size.Item2 / 2f);
        return ring;
    }

    static Mesh Make(float halfLength, float halfBeam)
    {
        var vertices = new List<Vertex>();
        var triangles = new List<int>();
        Band(-0.6f, 1.3f, 0, Dark);
        Band(0.1f, 2.1f, Foam, 0);
        return new Mesh("Contact foam", [.. vertices], [.. triangles]);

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
                    var at = hull + outward * (edge == 0 ? from : to);
                    vertices.Add(new Vertex
                    {
                        Position = new Vector3(at.X, 0, at.Y),
                        Normal = Vector3.UnitY,
                        Uv = new Vector2(i / (float)Steps, edge),
                        Uv2 = new Vector2(0, dark),
                        Colour = new Rgba(255, 255, 255, (byte)(foam * 255)),
                    });
                }
                if (i == 0) continue;
                var last = vertices.Count - 1;
                triangles.AddRange([last - 3, last - 2, last - 1, last - 2, last, last - 1]);
            }
        }
    }
}
