/*
 * Builds coral meshes from lumpy balls and open bars, one model node for each entry of a table.
 * Nodes gives every entry a MeshMaker of its own, lets the entry's grower fill it and finishes the
 * mesh under the coral's name. The growers place their pieces by loop index and Noise, so a build
 * repeats exactly, and take their skins from Tip, which darkens the foot.
 */
namespace Harrowdeep.Content;

/// Coral heads a metre or two across, for reefs that are seen through clear water.
static class Corals
{
    // csharpier-ignore
    static readonly (string Name, Action<MeshMaker> Grow)[] kinds =
    [
        ("Coral brain",   static m => Brain(m, 0xd9a441, 0x8a5a24)),
        ("Coral rose",    static m => Brain(m, 0xe0708c, 0x7c2c48)),
        ("Coral table",   static m => Table(m, 0xb58ad8, 0x51397a)),
        ("Coral antlers", static m => Antlers(m, 0xf7b26a, 0xc2592e)),
        ("Coral fingers", static m => Fingers(m, 0x7fd8c8, 0x1f6f74)),
    ];

    /// <summary>
    /// The sequence is lazy: meshes are made while the caller walks it and made again on a second
    /// walk, so walk it once or keep the result.
    /// </summary>
    public static IEnumerable<Model.Node> Nodes() =>
        kinds.Select(static kind =>
        {
            var made = new MeshMaker();
            kind.Grow(made);
            return new Model.Node(kind.Name) { Levels = [(0, made.Finish(kind.Name))], Materials = ["Harrowdeep/Land"] };
        });

    static void Brain(MeshMaker made, uint light, uint dark)
    {
        for (var i = 0; i < 3; i++)
        {
            // Sizes run 0.85, 0.61, 0.37 while the balls step along x and swap sides in z. The
            // first reaches down to 0.12 - 0.612, about -0.49, so its foot sinks below zero.
            var size = 0.85f - 0.24f * i;
            made.Blob(
                new(i * 0.85f - 0.4f, 0.12f, (i % 2 - 0.5f) * 0.9f),
                new(size, size * 0.72f, size),
                9,
                6,
                v => Tip(dark, light, v),
                0.24f,
                i + 3,
                roundNormals: true
            );
        }
    }

    /// Plates on short stalks, one above the other.
    static void Table(MeshMaker made, uint light, uint dark)
    {
        foreach (
            var (x, y, z, size) in ((float, float, float, float)[])
                [(0, 0.55f, 0, 1.15f), (0.7f, 0.95f, 0.35f, 0.75f), (-0.55f, 0.85f, -0.5f, 0.6f)]
        )
        {
            // The stalk leans from half the plate's offset out to its centre. It needs no end
            // discs, as its top is hidden inside the plate.
            made.Bar(new(x * 0.5f, -0.3f, z * 0.5f), new(x, y, z), 0.16f, 0.24f, 5, Tip(dark, light, 0.2f), hasEnds: false);
            // The seed comes from the size, so resizing a plate also changes its lumps.
            made.Blob(new(x, y, z), new(size, 0.13f, size), 11, 4, v => Tip(dark, light, v), 0.2f, (int)(size * 20));
        }
    }

    static void Antlers(MeshMaker made, uint light, uint dark)
    {
        for (var i = 0; i < 11; i++)
        {
            // A turn of 2.4 radians, about 137.5 degrees, from stem to stem spreads them round the
            // middle without lining them up in spokes.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var lean = 0.25f + 0.75f * Noise.Chance(i, 5);
            var fork = new Vector3(cos * lean * 0.6f, 0.6f + 0.25f * Noise.Chance(i, 6), sin * lean * 0.6f);
            made.Bar(new(cos * 0.1f, -0.2f, sin * 0.1f), fork, 0.10f, 0.075f, 4, Tip(dark, light, 0.35f), hasEnds: false);
            // Both branches leave the fork 0.6 radians to either side of the stem's own heading.
            foreach (var turn in new[] { -0.6f, 0.6f })
                made.Bar(
                    fork,
                    fork + new Vector3(MathF.Cos(i * 2.4f + turn) * 0.36f, 0.48f, MathF.Sin(i * 2.4f + turn) * 0.36f),
                    0.07f,
                    0.03f,
                    4,
                    Tip(dark, light, 0.95f),
                    hasEnds: false
                );
        }
    }

    static void Fingers(MeshMaker made, uint light, uint dark)
    {
        for (var i = 0; i < 9; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The square root keeps the fingers evenly dense as they spread, from 0 out to 0.79. A
            // finger with high = 1 spans -0.35 to 1.15 before lumps, so its foot is buried.
            var (far, high) = (0.28f * MathF.Sqrt(i), 0.5f + 0.7f * Noise.Chance(i, 9));
            made.Blob(
                new(cos * far, high * 0.4f, sin * far),
                new(0.19f, high * 0.75f, 0.19f),
                6,
                5,
                v => Tip(dark, light, v),
                0.1f,
                i,
                roundNormals: true
            );
        }
    }

    /// <summary>
    /// Dark comes first here but second in the growers, and both are plain uint, so a swap still
    /// compiles. Shade runs from 0.55 at the foot to 1 at the top.
    /// </summary>
    static Skin Tip(uint dark, uint light, float up) => new(Skin.Mix(dark, light, Noise.Step(0.1f, 0.95f, up)), Shade: 0.55f + 0.45f * up);
}
