/*
 * Builds a sea serpent as separate arches over a sunken body: a hull below the water, a neck with
 * its head, a tail with a fan, and four humps. The pieces name no parent, so each moves on a joint
 * of its own, and Pack draws them when the list is complete. The ends of neck, tail and humps go
 * down to SerpentDeep, where the gaps between them are out of sight. Crests and outward directions
 * are taken from the slope of a path, so it matters which way a path runs.
 */
namespace Harrowdeep.Content;

/// The serpent of the reefs.
static partial class Beasts
{
    /// <summary>
    /// Counted from the joint and not from the water: with joints at -0.8 and -0.9 the ends come to
    /// -4.2 and -4.3, about as deep as the hull, whose middle lies at -3.6.
    /// </summary>
    const float SerpentDeep = -3.4f; // below a joint, where its coils leave the sight

    /// Coils that come up one behind the other, a neck that strikes, a tail with a fan.
    public static Model Reefcoil()
    {
        var hide = Hide(0x15796e, 0xb9e6b0, 3);
        var fin = new Skin(0xee7a33, Gloss: Wet);
        List<Piece> pieces =
        [
            // The rest of it is only guessed under the waves.
            new("Reefcoil_Hull", new(0, -3.6f, -1), made =>
                made.Limb(
                    q => new(MathF.Sin(q * 9) * 1.4f, 0, Noise.Lerp(-11, 10, q)),
                    q => 1.3f * MathF.Sin(0.3f + q * 2.5f),
                    Vector3.UnitX,
                    16,
                    9,
                    hide
                )
            ),
            new("Reefcoil_Neck", new(0, -0.8f, 8.2f), made => Neck(made, hide, fin)),
            new("Reefcoil_Tail", new(0, -0.9f, -12.4f), made =>
            {
                // It leaves the water, bends over and lifts its fan.
                Vector3 Path(float q)
                {
                    // q 1 is the root, deep and ahead of the joint; q 0 is the tip, about 5.1
                    // above it and 5.4 behind. The sixth power lifts little but the last stretch.
                    var rise = 1 - q;
                    return new(
                        0,
                        SerpentDeep + 7.4f * MathF.Sin(rise * 1.5f) + 1.1f * MathF.Pow(rise, 6),
                        1.8f - 7.2f * MathF.Pow(rise, 1.5f)
                    );
                }
                made.Limb(Path, q => 0.2f + 0.95f * MathF.Pow(q, 0.8f), Vector3.UnitX, 16, 10, hide);
                // Each half of the fan starts narrow at v 0 and spreads towards v 1. The cosine is
                // scaled by v, so just the free edge is scalloped and the root stays closed on the
                // tail.
                foreach (var side in sides)
                    made.Sheet(
                        8,
                        4,
                        (u, v) =>
                            Path(0.03f)
                            + new Vector3(
                                side * 3.1f * u * (0.25f + 0.75f * v),
                                v * (1.5f - 0.9f * u),
                                -v * (3.1f - 1.9f * u * u) - 0.2f * MathF.Cos(u * 4 * MathF.PI) * v
                            ),
                        (u, v) => fin.Tinted(0.75f + 0.35f * v + 0.2f * MathF.Abs(MathF.Cos(u * 3.5f * MathF.PI)))
                    );
            }),
        ];
        for (var i = 0; i < 4; i++)
        {
            // From front to back the sizes are 2.6, 2.9, 2.4 and 1.9, so the second hump is the
            // highest. The delegate below runs after the loop: it may use size, which is new in
            // each round, but i would by then be 4.
            var size = 3 - 0.5f * MathF.Abs(i - 0.8f);
            // Numbered from the tail: the wave that lifts them runs aft, as it must to push her ahead.
            pieces.Add(new($"Reefcoil_Hump{3 - i}", new((i % 2 - 0.5f) * 1.1f, -0.9f, 4.6f - i * 4.4f), made =>
                {
                    // From the water and into it, steep at both ends.
                    Vector3 Path(float q) =>
                        new(0, SerpentDeep + (size + 0.5f - SerpentDeep) * Arc(q * MathF.PI, 0.75f), (q - 0.5f) * size * 2);
                    float Thick(float q) => size * (0.3f + 0.1f * MathF.Sin(q * MathF.PI));
                    made.Limb(Path, Thick, Vector3.UnitX, 18, 12, hide);
                    // The crest stands at 0.9 of the thickness, a little inside the skin, so that
                    // no gap opens under it.
                    Crest(made, q => Path(q) + Thick(q) * 0.9f * Out(Path, q), 0.2f, 0.8f, 1.25f, 6, fin);
                }));
        }
        return Pack(pieces);

        // Takes the slope from two points close by, held within 0 to 1 so that the ends work too.
        // The cross product points up only for a path that runs forward, as those of the humps do.
        static Vector3 Out(Func<float, Vector3> path, float q) =>
            Vector3.Normalize(Vector3.Cross(path(Math.Min(1, q + 0.01f)) - path(Math.Max(0, q - 0.01f)), Vector3.UnitX));
    }

    static void Neck(MeshMaker made, Func<float, float, Skin> hide, Skin fin)
    {
        // Up out of the water like a swan's; its back looks aft.
        Vector3 Path(float q) => new(0, Noise.Lerp(7.9f, SerpentDeep, q), 1.1f * MathF.Cos(q * 5.2f) - 0.7f - q * 0.6f);
        // Hide paints the back where its second number is high. This path runs downward, and 1 -
        // up turns the shades round so that the dark side looks aft.
        made.Limb(Path, q => 0.78f + 0.75f * q, Vector3.UnitX, 18, 13, (q, up) => hide(q, 1 - up));
        // Path(1 - q) climbs from the water to the head. Crest raises its spines by the direction
        // of travel, so the downward path would make them stand out in front.
        Crest(made, q => Path(1 - q) - new Vector3(0, 0, 0.72f + 0.68f * (1 - q)), 0.3f, 0.98f, 1.5f, 8, fin);

        // Skull, jaws, eyes, horns, frill and teeth are all set from this point; the top of the
        // neck, at 7.9, ends inside the skull.
        var head = new Vector3(0, 8.2f, 0.9f);
        made.Limb(
            q => head + new Vector3(0, 0.25f * MathF.Sin(q * 3) - 0.45f * q, -1.1f + q * 4.6f),
            q => 0.98f * Arc(Math.Clamp(0.1f + q * 0.86f, 0, 1) * MathF.PI, 0.45f) * (1 - 0.52f * q),
            Vector3.UnitX,
            14,
            12,
            hide
        );
        // The floor of 0.02 leaves a blunt chin about 0.14 thick where 1 - q runs out, and up *
        // 0.4 holds the colour near that of the belly.
        made.Limb(
            q => head + new Vector3(0, -0.75f - 0.6f * q, -0.3f + q * 3.1f),
            q => 0.55f * MathF.Pow(MathF.Max(0.02f, 1 - q), 0.35f),
            Vector3.UnitX,
            9,
            9,
            (q, up) => hide(q, up * 0.4f)
        );
        made.Limb(
            q => head + new Vector3(0, -0.62f - 0.42f * q, q * 2.5f),
            _ => 0.36f,
            Vector3.UnitX,
            5,
            7,
            (_, _) => new Skin(0x8c2430, Gloss: 0.5f)
        );
        foreach (var side in sides)
        {
            Eye(made, head + new Vector3(side * 0.72f, 0.42f, 0.75f), 0.34f, 0xffd23c);
            made.Limb(
                q => head + new Vector3(side * (0.5f + 0.5f * q), 0.6f + 1.5f * q, -0.5f - 1.9f * q + 0.5f * q * q),
                q => 0.24f * (1.02f - q),
                Vector3.UnitX,
                7,
                6,
                (_, _) => horn
            );
            made.Sheet(
                8,
                3,
                (u, v) =>
                    head + new Vector3(side * (0.75f + v * (2 - 0.9f * MathF.Abs(u - 0.4f))), 0.7f - 2.1f * u + v * 0.5f, -0.6f - v * 1.4f),
                (u, v) => fin.Tinted(0.6f + 0.4f * v + 0.2f * MathF.Abs(MathF.Cos(u * 4 * MathF.PI)))
            );
            // Six teeth a side, 0.36 apart; each starts 0.07 lower than the last, to follow the
            // droop of the mouth.
            for (var i = 0; i < 6; i++)
                made.Bar(
                    head + new Vector3(side * 0.36f, -0.5f - i * 0.07f, 1 + i * 0.36f),
                    head + new Vector3(side * 0.34f, -0.95f - i * 0.08f, 1.06f + i * 0.36f),
                    0.09f,
                    0.01f,
                    4,
                    horn
                );
        }
    }
}
