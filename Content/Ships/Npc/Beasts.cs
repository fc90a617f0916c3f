namespace Harrowdeep.Content;

/// Sea monsters. Each moving piece is a part of its own that hangs on its joint; the game finds them by their names.
/// What is under way below the water is there too, so that nothing ends where a wave falls away.
static partial class Beasts
{
    const float Wet = 0.64f;

    static readonly int[] sides = [1, -1];
    static readonly Skin horn = new(0xeadfc4, Gloss: 0.4f);

    /// Something to draw round a joint; it may hang on an earlier piece.
    readonly record struct Piece(string Name, Vector3 Joint, Action<MeshMaker> Make, int On = -1);

    static Model Pack(IEnumerable<Piece> pieces) =>
        new([
            .. pieces.Select(piece => new Model.Node(piece.Name, piece.On)
            {
                Position = piece.Joint,
                Materials = ["Harrowdeep/Ship"],
                ShadowFall = 2,
                Levels =
                [
                    .. new[] { (0f, 1f), (75, 0.65f), (185, 0.4f) }.Select(level =>
                    {
                        var made = new MeshMaker("Body") { Fineness = level.Item2 };
                        piece.Make(made);
                        return (level.Item1, made.Finish(piece.Name));
                    }),
                ],
            }),
        ]);

    /// A back that turns into a belly, with darker bands across and a few odd scales.
    static Func<float, float, Skin> Hide(uint back, uint belly, float bands, Surface surface = Surface.Scales) =>
        (along, up) =>
        {
            var band = 0.5f + 0.5f * MathF.Sin(along * bands * MathF.Tau);
            var scale = Noise.At(along * bands * 9, up * 7, 5);
            var rgb = Skin.Mix(belly, back, Noise.Step(0.24f, 0.6f, up + 0.08f * (scale - 0.5f)));
            return new Skin(rgb, surface, Wet).Tinted(0.72f + 0.22f * band * up + 0.22f * scale);
        };

    /// A crest along a back: skin between spines that lean aft.
    static void Crest(MeshMaker made, Func<float, Vector3> back, float from, float to, float height, int spines, Skin skin)
    {
        Vector3 Up(float q)
        {
            var along = Vector3.Normalize(back(Math.Min(1, q + 0.01f)) - back(Math.Max(0, q - 0.01f)));
            return Vector3.Normalize(Vector3.Cross(along, Vector3.UnitX) - along * 0.5f);
        }
        float Height(float u) =>
            height * MathF.Sin(MathF.Pow(u, 0.8f) * MathF.PI) * (0.62f + 0.38f * MathF.Abs(MathF.Cos(u * spines * MathF.PI)));
        made.Sheet(
            spines * 4,
            2,
            (u, v) => back(Noise.Lerp(from, to, u)) + Up(Noise.Lerp(from, to, u)) * Height(u) * v,
            (u, v) => skin.Tinted(0.6f + 0.5f * v + 0.15f * MathF.Abs(MathF.Cos(u * spines * MathF.PI)))
        );
    }

    /// A sine bent by a power; below nothing it stays nothing.
    static float Arc(float angle, float power) => MathF.Pow(MathF.Max(0, MathF.Sin(angle)), power);

    static void Eye(MeshMaker made, Vector3 at, float size, uint rgb)
    {
        made.Blob(at, new Vector3(size), 9, 7, _ => new Skin(rgb, Surface.Glass, 0.6f, 1));
        made.Blob(
            at + new Vector3(MathF.Sign(at.X) * size * 0.55f, 0.05f, size * 0.4f),
            new Vector3(size * 0.3f, size * 0.75f, size * 0.42f),
            6,
            5,
            _ => new Skin(0x14100c, Gloss: 0.6f)
        );
    }
}
