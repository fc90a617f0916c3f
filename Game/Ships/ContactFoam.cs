namespace Harrowdeep.Ships;

/// Where a hull meets the sea: a dark line of contact and one ring of foam, on the map of wakes that the water reads.
static class ContactFoam
{
    const int Steps = 36;
    const float Foam = 0.62f,
        AtLimbs = 0.42f,
        Dark = 0.55f;

    static readonly Dictionary<(int Length, int Beam, bool IsLimb), Mesh> rings = [];

    /// Lays the ring round a hull, or fits the one that is there to another hull.
    public static MeshRenderer Lay(SceneObject ship, MeshRenderer? ring, float centreZ, float length, float halfBeam)
    {
        ring = ring.OrNull() ?? Make(ship);
        ring.Object.LocalPosition = new Vector3(0, 0, centreZ);
        ring.Mesh = For(length, halfBeam);
        return ring;
    }

    /// A ring of its own for a limb of a creature. Limbs stand close together: each churns less than a hull.
    public static MeshRenderer LayLimb(SceneObject creature, float halfLength, float halfBeam)
    {
        var ring = Make(creature);
        ring.Mesh = For(2 * halfLength, halfBeam, isLimb: true);
        return ring;
    }

    static MeshRenderer Make(SceneObject ship)
    {
        var ring = new SceneObject("Contact foam", ship).Add<MeshRenderer>();
        ring.Material = Model.MaterialOf("Harrowdeep/Wake");
        ring.CastsShadows = false;
        return ring;
    }

    /// Hulls of one size, to half a metre, share their ring.
    static Mesh For(float length, float halfBeam, bool isLimb = false)
    {
        var size = (Math.Max(1, (int)MathF.Round(length * 2)), Math.Max(1, (int)MathF.Round(halfBeam * 2)), isLimb);
        if (!rings.TryGetValue(size, out var ring))
            rings[size] = ring = Draw(size.Item1 / 4f, size.Item2 / 2f, isLimb);
        return ring;
    }

    static Mesh Draw(float halfLength, float halfBeam, bool isLimb)
    {
        var (vertices, triangles) = (new List<Vertex>(), new List<int>());
        // Less round a leg than round a hull.
        var broad = Math.Clamp(Math.Min(halfBeam, halfLength) / 1.6f, isLimb ? 0.2f : 0.3f, 1);
        Band(-0.6f, 1.3f, 0, Dark);
        Band(0.1f, 2.1f, isLimb ? AtLimbs : Foam, 0);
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
                    var at = hull + outward * broad * (edge == 0 ? from : to);
                    vertices.Add(
                        new Vertex
                        {
                            Position = new Vector3(at.X, 0, at.Y),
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
