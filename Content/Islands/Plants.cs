namespace Harrowdeep.Content;

/// Trees, palms and rocks, in a few kinds and detail levels (0 is the finest).
static class Plants
{
    public const int Trees = 3, Palms = 2;

    static readonly (uint Low, uint High)[] leaves = [(0x14361f, 0x4f8f34), (0x184226, 0x3a7f3a), (0x234620, 0x7c9a3a)];

    public static Mesh Tree(int kind, int level)
    {
        var made = new MeshMaker();
        if (level == 0) made.Bar(new(0, -1, 0), new(0, 2.6f, 0), 0.35f, 0.25f, 4, new Skin(0x6b4a2e), false);
        var crowns = level == 2 ? 1 : 3 + kind;
        for (var i = 0; i < crowns; i++)
        {
            var (angle, away) = (i * 2.4f + kind, i == 0 ? 0 : 1.7f);
            var size = i == 0 ? 2.5f : 1.7f + 0.5f * Noise.Chance(i, kind);
            var centre = new Vector3(away * MathF.Sin(angle), 3.4f + (i == 0 ? 1.3f : Noise.Chance(i, kind, 2) * 1.2f), away * MathF.Cos(angle));
            var radius = new Vector3(size, size * 0.82f, size);
            if (level == 2) (centre, radius) = (new(0, 3.7f, 0), new(3.3f, 2.7f, 3.3f));
            made.Blob(centre, radius, level == 0 ? 9 : 6, level == 0 ? 6 : 4, v => new Skin(Skin.Mix(leaves[kind].Low, leaves[kind].High, Noise.Step(0.2f, 1, v)),
                Surface.Leaves, 0.06f, Shade: Noise.Lerp(0.45f, 1, v)), level == 0 ? 0.22f : 0.14f, i + kind * 9, roundNormals: true, flex: 0.12f);
        }
        return made.Finish($"Tree {kind}.{level}");
    }

    public static Mesh Palm(int kind, int level)
    {
        var made = new MeshMaker();
        var (pieces, fronds, height) = (level == 0 ? 4 : 2, level == 0 ? 9 : 6, 6.5f + kind * 1.4f);
        Vector3 Trunk(float q) => new(0, q * height - 0.5f, q * q * (1.9f + kind * 0.5f));
        made.Tube(Trunk, q => Noise.Lerp(0.34f, 0.18f, q), level == 0 ? 5 : 2, level == 0 ? 5 : 3, new Skin(0x9a7a52));
        var top = Trunk(1);
        for (var i = 0; i < fronds; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / fronds + 0.3f * Noise.Chance(i, kind));
            var (along, side, length) = (new Vector3(sin, 0, cos), new Vector3(cos, 0, -sin), 3.9f + Noise.Chance(i, kind, 3));
            made.Sheet(pieces, 2, (u, v) =>
            {
                var rib = v == 0.5f ? 0.28f : 0;
                var droop = new Vector3(0, 1.2f * u - 2.9f * u * u + rib - MathF.Abs(v - 0.5f) * 0.5f, 0);
                return top + along * (u * length) + droop + side * ((v - 0.5f) * 1.35f * MathF.Pow(MathF.Sin(MathF.Min(1, u * 0.9f + 0.12f) * 3.14f), 0.6f));
            }, (u, v) => new Skin(Skin.Mix(0x3f7d2c, 0xa6c24a, u * 0.8f + (v == 0.5f ? 0.15f : 0)), Surface.Leaves, 0.18f, Shade: 0.6f + 0.4f * u), flex: (u, _) => (0.35f * u, 0));
        }
        if (level == 0)
            for (var i = 0; i < 3; i++) made.Blob(top + new Vector3(0.3f * MathF.Sin(i * 2), -0.35f, 0.3f * MathF.Cos(i * 2)), new(0.2f, 0.22f, 0.2f), 5, 4, _ => new Skin(0x6a4526));
        return made.Finish($"Palm {kind}.{level}");
    }

    public static Mesh Rock(int kind, int level)
    {
        var made = new MeshMaker();
        made.Blob(new(0, 0.2f, 0), new(1.1f, 1, 1.3f), level == 0 ? 8 : 5, level == 0 ? 6 : 3,
            v => new Skin(Skin.Mix(0x5f564e, 0xb5a68c, v), Surface.Land, 0.1f, Shade: 0.55f + 0.45f * v), 0.55f, kind * 5 + 2);
        return made.Finish($"Rock {kind}.{level}");
    }
}
