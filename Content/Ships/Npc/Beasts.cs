namespace Harrowdeep.Content;

/// Sea monsters. Each moving piece is a part of its own that hangs on its joint; the game finds them by their names.
static class Beasts
{
    static readonly int[] sides = [1, -1];
    static readonly Skin horn = new(0xeadfc4, Gloss: 0.4f);

    /// Something to draw round a joint.
    readonly record struct Piece(string Name, Vector3 Joint, Action<MeshMaker> Make);

    static Model Pack(IEnumerable<Piece> pieces) => new(
    [
        .. pieces.Select(piece => new Model.Node(piece.Name)
        {
            Position = piece.Joint, Materials = ["Harrowdeep/Ship"], ShadowFall = 2,
            Levels = [.. new[] { (0f, 1f), (75, 0.65f), (185, 0.4f) }.Select(level =>
            {
                var made = new MeshMaker("Body") { Fineness = level.Item2 };
                piece.Make(made);
                return (level.Item1, made.Finish(piece.Name));
            })],
        }),
    ]);

    /// A serpent in coils: humps, a neck that strikes, a tail with a fan.
    public static Model Reefcoil()
    {
        var (back, belly, fin) = (new Skin(0x1d8a7c, Gloss: 0.5f), new Skin(0x9fe0b4, Gloss: 0.4f), new Skin(0xf08a3c, Gloss: 0.3f));
        List<Piece> pieces =
        [
            new("Reefcoil_Hull", new(0, -1.3f, -1), made => made.Tube(q => new(MathF.Sin(q * 9) * 1.2f, 0, Noise.Lerp(-10.5f, 10.5f, q)), q => 1.1f * MathF.Sin(0.3f + q * 2.6f), 14, 8, back)),
            new("Reefcoil_Neck", new(0, -0.6f, 8.6f), made =>
            {
                Vector3 Path(float q) => new(0, q * 8.2f, MathF.Sin(q * 3.4f) * 2.4f - q * 0.4f);
                made.Tube(Path, q => 1.25f - 0.45f * q, 12, 10, back);
                made.Tube(q => Path(q * 0.96f) + new Vector3(0, -0.15f, 0.5f), q => 0.85f - 0.3f * q, 10, 8, belly);
                for (var q = 0.15f; q < 1; q += 0.12f) made.Bar(Path(q) - new Vector3(0, 0, 0.6f), Path(q) + new Vector3(0, 0.9f, -1.9f), 0.34f, 0.03f, 4, fin);
                made.Blob(new(0, 8.3f, 0.3f), new(1.15f, 0.95f, 1.5f), 10, 8, _ => back);
                made.Bar(new(0, 8.3f, 1), new(0, 7.9f, 3.4f), 0.9f, 0.5f, 8, back);
                made.Bar(new(0, 7.5f, 0.8f), new(0, 6.9f, 2.9f), 0.65f, 0.3f, 7, belly);
                foreach (var side in sides)
                {
                    made.Blob(new(side * 0.8f, 8.8f, 1.1f), new(0.3f, 0.34f, 0.36f), 7, 5, _ => new Skin(0xffe04a, Surface.Glass, 0.6f, 1));
                    made.Sheet(4, 2, (u, v) => new(side * (0.9f + u * 2.4f), 8.4f + u * 0.9f - v * 1.5f * (1 - u * 0.4f), -0.4f - u * 1.5f), fin);
                    for (var i = 0; i < 3; i++) made.Bar(new(side * 0.4f, 7.9f, 1.6f + i * 0.6f), new(side * 0.4f, 7.3f, 1.7f + i * 0.6f), 0.12f, 0.02f, 4, horn);
                }
            }),
            new("Reefcoil_Tail", new(0, -0.8f, -11), made =>
            {
                made.Tube(q => new(0, q * 4.2f, -q * 2.6f), q => 0.9f - 0.65f * q, 8, 8, back);
                for (var i = -2; i <= 2; i++) made.Bar(new(0, 3.9f, -2.4f), new(i * 1.1f, 6.4f - MathF.Abs(i) * 0.5f, -3.8f), 0.3f, 0.05f, 4, fin);
                made.Sheet(8, 1, (u, v) => Vector3.Lerp(new(0, 3.9f, -2.4f), new((u - 0.5f) * 4.4f, 6.1f - MathF.Abs(u - 0.5f) * 2, -3.7f), v), fin.Tinted(0.85f));
            }),
        ];
        for (var i = 0; i < 4; i++)
        {
            var size = 2.7f - MathF.Abs(i - 1.2f) * 0.45f;
            pieces.Add(new($"Reefcoil_Hump{i}", new((i % 2 - 0.5f) * 1.3f, -0.9f, 5.6f - i * 4.3f), made =>
            {
                Vector3 Path(float q) => new(0, MathF.Sin(q * MathF.PI) * size * 1.15f, (0.5f - q) * size * 1.9f);
                made.Tube(Path, _ => size * 0.42f, 12, 9, back);
                for (var q = 0.2f; q < 0.85f; q += 0.12f) made.Bar(Path(q), Path(q) * 1.42f + new Vector3(0, 0.4f, -0.4f), 0.32f, 0.03f, 4, fin);
            }));
        }
        return Pack(pieces);
    }

    /// The crab colossus, and its young.
    public static Model Crab(string name, float size, uint shell, uint claw)
    {
        var (armour, limb, spot) = (new Skin(shell, Gloss: 0.45f), new Skin(claw, Gloss: 0.45f), new Skin(Skin.Mix(shell, 0xf6e6c4, 0.55f), Gloss: 0.3f));
        List<Piece> pieces =
        [
            new(name + "_Hull", new(0, 1.2f * size, 0), made =>
            {
                made.Blob(default, new Vector3(5.4f, 2.5f, 4.4f) * size, 18, 10, v => armour.Tinted(0.7f + 0.4f * v), 0.12f, 7);
                for (var i = 0; i < 11; i++)
                {
                    var (sin, cos) = MathF.SinCos(i * 2.4f);
                    var out3 = new Vector3(sin * 0.72f * Noise.Chance(i, 31), 0, cos * 0.72f * Noise.Chance(i, 32)) * 1.1f;
                    out3.Y = MathF.Sqrt(MathF.Max(0.1f, 1 - out3.LengthSquared()));
                    var at = out3 * new Vector3(5.2f, 2.4f, 4.2f) * size;
                    made.Bar(at, at * 1.32f, 0.75f * size, 0.06f, 6, i % 3 == 0 ? horn : spot);
                }
                for (var i = -3; i <= 3; i++) made.Bar(new Vector3(i * 0.5f, -0.4f, 4) * size, new Vector3(i * 0.42f, -1.2f, 4.7f) * size, 0.2f * size, 0.03f, 4, horn);
            }),
            new(name + "_EyeStalks", new Vector3(0, 2.4f, 3.2f) * size, made =>
            {
                foreach (var side in sides)
                {
                    made.Bar(new Vector3(side * 0.9f, 0, 0) * size, new Vector3(side * 1.3f, 1.9f, 0.6f) * size, 0.3f * size, 0.2f * size, 6, limb);
                    made.Blob(new Vector3(side * 1.3f, 2.2f, 0.7f) * size, new Vector3(0.46f * size), 8, 6, _ => new Skin(0xffd84a, Surface.Glass, 0.6f, 1));
                }
            }),
        ];
        foreach (var side in sides)
        {
            var mark = side > 0 ? "R" : "L";
            pieces.Add(new($"{name}_Claw_{mark}", new Vector3(side * 3.6f, 1.4f, 3) * size, made =>
            {
                made.Bar(default, new Vector3(side * 2.4f, 0.9f, 1.6f) * size, 0.85f * size, 0.7f * size, 8, limb);
                made.Blob(new Vector3(side * 2.4f, 1.2f, 3.4f) * size, new Vector3(1.5f, 1.1f, 2.1f) * size, 10, 7, _ => limb);
                foreach (var (out3, thick) in new[] { (0.75f, 0.8f), (-0.75f, 0.55f) })
                    made.Tube(q => new Vector3(side * (2.4f + out3 * MathF.Cos(q * 1.5f) * 1.2f), 1.2f, 4.6f + q * 2.8f) * size, q => thick * (1 - 0.92f * q) * size, 6, 7, out3 > 0 ? limb : spot);
            }));
            for (var i = 0; i < 3; i++)
            {
                var aft = 1.2f - i * 1.9f;
                pieces.Add(new($"{name}_Leg_{mark}{i}", new Vector3(side * 4.2f, 0.8f, aft) * size, made =>
                {
                    var (knee, foot) = (new Vector3(side * 2.6f, 2, aft * 0.4f) * size, new Vector3(side * 4.6f, -2.2f, aft * 0.8f) * size);
                    made.Bar(default, knee, 0.6f * size, 0.5f * size, 7, limb);
                    made.Bar(knee, foot, 0.5f * size, 0.06f, 7, spot);
                }));
            }
        }
        return Pack(pieces);
    }

    /// A ray as wide as a ship is long; its spots glow.
    public static Model Duskwing()
    {
        var (back, edge, light) = (new Skin(0x24386b, Gloss: 0.5f), new Skin(0x3f6fb8, Gloss: 0.5f), new Skin(0x5ff0ff, Surface.Glass, 0.6f, 1));
        List<Piece> pieces =
        [
            new("Duskwing_Hull", new(0, 0.7f, 0), made =>
            {
                made.Blob(default, new(3.2f, 1.3f, 8), 14, 8, v => back.Tinted(0.8f + 0.4f * v));
                foreach (var side in sides)
                {
                    made.Tube(q => new(side * (1.5f - 0.4f * q), -0.1f, 6.4f + q * 3), q => 0.7f - 0.45f * q, 4, 6, edge);
                    made.Blob(new(side * 2, 0.75f, 5), new(0.4f, 0.3f, 0.5f), 7, 5, _ => light);
                    for (var i = 0; i < 5; i++) made.Blob(new(side * 0.8f, 1.2f - MathF.Abs(i - 1.5f) * 0.1f, 3.5f - i * 1.9f), new(0.34f, 0.16f, 0.5f), 6, 4, _ => light);
                }
            }),
            new("Duskwing_Tail", new(0, 0.6f, -7.4f), made =>
            {
                made.Tube(q => new(MathF.Sin(q * 4) * 0.9f, q * 0.5f, -q * 9), q => 0.7f - 0.62f * q, 12, 7, back);
                made.Bar(new(0, 0.2f, -2), new(0, 1.9f, -3.4f), 0.4f, 0.04f, 5, edge);
            }),
        ];
        foreach (var side in sides)
            pieces.Add(new($"Duskwing_Wing_{(side > 0 ? "R" : "L")}", new(side * 2.2f, 0.7f, 0), made =>
            {
                Vector3 At(float u, float v)
                {
                    var (length, sweep) = (10 * MathF.Pow(1 - u, 0.8f) + 0.6f, u * u * 5.5f);
                    return new(side * u * 9.5f, 0.5f * MathF.Sin(u * 2.6f) + 0.35f * MathF.Sin(v * MathF.PI) * (1 - u), (0.5f - v) * length - sweep + 1.2f);
                }
                made.Sheet(12, 6, At, (u, v) => (v is < 0.1f or > 0.9f ? edge : back).Tinted(1 + u * 0.4f));
                for (var i = 1; i < 6; i++) made.Blob(At(i * 0.15f, 0.45f) + new Vector3(0, 0.08f, 0), new(0.42f - i * 0.04f, 0.12f, 0.6f - i * 0.06f), 6, 4, _ => light);
            }));
        return Pack(pieces);
    }
}
