namespace Harrowdeep.Content;

/// The crab colossus, and its young.
static partial class Beasts
{
    /// It wades: half of its shell and the feet are under water.
    public static Model Crab(string name, float size, uint shell, uint claw)
    {
        var dark = Skin.Mix(shell, 0x1a1410, 0.45f);
        var pale = Skin.Mix(claw, 0xf3e2bf, 0.5f);
        // Worn where the sea rubs, dark in the dents.
        Skin Armour(Vector3 at, float up) => new Skin(Skin.Mix(dark, shell, 0.25f + 0.75f * Noise.Layers(at.X * 0.9f / size + 20, at.Z * 0.9f / size + 20, 3, 3)), Gloss: 0.3f)
            .Mixed(0x5c7a3c, 0.55f * Noise.Step(0.6f, 0.8f, Noise.Layers(at.X * 0.5f / size + 9, at.Z * 0.5f / size + 5, 2, 8)) * up);
        Func<float, float, Skin> limb = (q, up) => new Skin(Skin.Mix(pale, claw, Noise.Step(0.1f, 0.55f, up)), Gloss: 0.35f).Tinted(0.78f + 0.3f * Noise.At(q * 9, up * 6, 4));

        List<Piece> pieces =
        [
            new(name + "_Hull", new Vector3(0, -0.2f, 0) * size, made =>
            {
                Vector3 At(float u, float v)
                {
                    var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                    var (across, up) = (MathF.Sin(v * MathF.PI), MathF.Cos(v * MathF.PI));
                    // Broader ahead, with a rim of teeth and three ridges.
                    var rim = 1 + 0.07f * MathF.Max(0, MathF.Cos(u * 22 * MathF.PI)) * across * across;
                    var ridge = 1 + 0.12f * MathF.Pow(MathF.Abs(MathF.Cos(sin * across * 4.5f)), 3);
                    return new Vector3(5.6f * sin * across * rim * (1 + 0.14f * cos), (up > 0 ? 3.1f : 1.9f) * up * ridge, 4.2f * cos * across * rim) * size;
                }
                made.Sheet((int)(44 * made.Fineness), (int)(14 * made.Fineness), At, (u, v) => Armour(At(u, v), Noise.Step(0.6f, 0.1f, v)));
                for (var i = 0; i < 26; i++)
                {
                    // Barnacles in clumps, and a few old spikes.
                    var (u, v) = (0.13f * (i / 5) + 0.05f * Noise.Chance(i, 31), 0.16f + 0.05f * (i % 5) + 0.04f * Noise.Chance(i, 32));
                    var (at, spike) = (At(u, v), i % 5 == 0);
                    made.Bar(at * 0.97f, at * (spike ? 1.26f : 1.09f), (spike ? 0.5f : 0.3f) * size, (spike ? 0.04f : 0.17f) * size, 6, spike ? horn : new Skin(0xcfc8b2, Gloss: 0.1f));
                }
                for (var i = 0; i < 9; i++)
                {
                    // Weed that the last storm left.
                    var root = At(0.07f + i * 0.115f, 0.3f);
                    made.Sheet(1, 5, (u, v) => root * (1.02f + 0.2f * MathF.Sin(v * 1.5f)) + new Vector3((u - 0.5f) * 0.55f, -v * 2.6f, 0.2f * MathF.Sin(v * 7 + i)) * size, new Skin(0x3f6a34, Gloss: 0.4f));
                }
                for (var i = -2; i <= 2; i++)
                    made.Limb(q => new Vector3(i * (0.62f - 0.1f * q), 0.3f - 1.5f * q, 4 + MathF.Sin(q * 2.4f) * 0.7f) * size, q => (0.26f - 0.2f * q) * size, Vector3.UnitX, 5, 6, limb);
            }),
            new(name + "_EyeStalks", new Vector3(0, 1.2f, 3.5f) * size, made =>
            {
                foreach (var side in sides)
                {
                    made.Limb(q => new Vector3(side * (1 + 0.55f * q), 2.3f * q, 0.9f * q * q) * size, q => (0.36f - 0.1f * q) * size, Vector3.UnitX, 6, 8, limb);
                    Eye(made, new Vector3(side * 1.58f, 2.55f, 1) * size, 0.5f * size, 0xffcf3a);
                }
            }),
        ];
        foreach (var side in sides)
        {
            var mark = side > 0 ? "R" : "L";
            pieces.Add(new($"{name}_Claw_{mark}", new Vector3(side * 3.9f, 0.2f, 2.8f) * size, made => Pincer(made, side, side > 0 ? size * 1.18f : size, limb)));
            for (var i = 0; i < 3; i++)
            {
                var aft = 1.4f - i * 2.1f;
                pieces.Add(new($"{name}_Leg_{mark}{i}", new Vector3(side * 4.4f, -0.1f, aft) * size, made =>
                {
                    // Up to the knee, then far down: nobody sees where it stands.
                    Vector3 Path(float q) => new Vector3(side * (0.2f + 6.6f * q), 2.9f * MathF.Sin(MathF.Min(q * 2.1f, 1.571f)) - 9.5f * MathF.Pow(MathF.Max(0, q - 0.42f), 1.25f) * 1.7f, aft * 0.75f * q) * size;
                    made.Limb(q => Path(1 - q), q => (0.14f + 0.56f * MathF.Pow(q, 0.7f) + 0.12f * MathF.Exp(-MathF.Pow((q - 0.55f) * 12, 2))) * size, Vector3.UnitZ * -side, 16, 8, limb);
                    for (var hair = 0.25f; hair < 0.6f; hair += 0.09f) made.Bar(Path(hair), Path(hair) + new Vector3(side * 0.3f, 1.05f, 0) * size, 0.16f * size, 0.02f, 4, horn);
                }));
            }
        }
        return Pack(pieces);
    }

    /// An arm and a hand with a fixed finger and one that closes.
    static void Pincer(MeshMaker made, int side, float size, Func<float, float, Skin> limb)
    {
        Vector3 Arm(float q) => new Vector3(side * (2.9f * MathF.Sin(q * 1.7f)), 1.2f * q + 0.6f * MathF.Sin(q * 3), 2.2f * q * q) * size;
        made.Limb(Arm, q => (0.72f + 0.2f * q) * size, Vector3.UnitX, 9, 9, limb);
        var wrist = Arm(1);
        Vector3 Hand(float q) => wrist + new Vector3(-side * 0.5f * q, 0.25f * MathF.Sin(q * 3), 3.6f * q - 0.4f) * size;
        made.Limb(Hand, q => 1.45f * Arc(0.25f + q * 2.3f, 0.7f) * size, Vector3.UnitX, 11, 11, limb);
        foreach (var (bow, thick) in new[] { (1f, 0.72f), (-0.85f, 0.5f) })
        {
            Vector3 Finger(float q) => Hand(0.86f) + new Vector3(side * bow * 0.9f * MathF.Cos(q * 1.75f) + side * bow * 0.15f, 0, 3.3f * q) * size;
            made.Limb(Finger, q => (thick * (1 - 0.9f * q * q) + 0.02f) * size, Vector3.UnitX, 10, 8, limb);
            for (var q = 0.2f; q < 0.9f; q += 0.16f)
                made.Bar(Finger(q), Finger(q) - new Vector3(side * bow * thick * 1.35f, 0, 0) * size, 0.2f * size, 0.05f * size, 5, horn);
        }
    }
}
