/*
 * Builds crab models from named pieces, each with a place and a function that fills its mesh, and
 * hands the list to Pack. Crab shapes the shell and eye stalks itself; for either side it adds a
 * claw through Pincer and three legs through Leg. Lengths are written for a crab of size 1 and
 * multiplied by size, and `side` mirrors what is built twice, its sign turning x. X runs across, y
 * up and z ahead. The shell's height and its colour both come from Swelling, so the two must keep
 * using the same scale.
 */
namespace Harrowdeep.Content;

/// The crab colossus, and its young.
static partial class Beasts
{
    /// A leg from the hip on: where each piece ends and how thick it is. The last two are under water.
    // csharpier-ignore
    static readonly (float End, Vector3 At, float Thick)[] shanks =
    [
        (0.00f, new(0, 0, 0),           0),
        (0.40f, new(3.6f, 3.0f, 0),     0.70f),
        (0.52f, new(4.8f, 2.7f, 0),     0.54f),
        (0.80f, new(6.3f, -2.6f, 0),    0.50f),
        (1.00f, new(6.5f, -6.8f, 0),    0.34f),
    ];

    /// What parts the regions of its shell: middle, reach and height of each swelling, across and ahead.
    // csharpier-ignore
    static readonly (Vector2 At, float Reach, float High)[] swellings =
    [
        (new(0, 0.42f),      0.30f, 0.24f),
        (new(0.50f, 0.05f),  0.34f, 0.22f),
        (new(-0.50f, 0.05f), 0.34f, 0.22f),
        (new(0, -0.30f),     0.24f, 0.20f),
        (new(0, -0.78f),     0.26f, 0.10f),
    ];

    /// It wades: half of its shell and the feet are under water.
    public static Model Crab(string name, float size, uint shell, uint claw)
    {
        var dark = Skin.Mix(shell, 0x2a1410, 0.5f);
        var pale = Skin.Mix(claw, 0xf3e2bf, 0.5f);
        var thorn = new Skin(Skin.Mix(shell, 0xf3e2bf, 0.55f), Gloss: Wet);
        // Takes the highest swelling, not the sum, so overlaps don't pile up. A swelling has its
        // full height within a tenth of its reach and none beyond it. The point is in shares of
        // the shell, about -1 to 1, which is why Armour divides by 5.6, 4.2 and size.
        float Swelling(Vector2 at)
        {
            var high = 0f;
            foreach (var one in swellings)
                high = MathF.Max(high, one.High * Noise.Step(1, 0.1f, Vector2.Distance(at, one.At) / one.Reach));
            return high;
        }
        // Worn where the sea rubs, dark in the furrows, green where weed has taken hold.
        Skin Armour(Vector3 at, float up) =>
            new Skin(dark, Surface.Shell, Wet)
                .Mixed(shell, 0.3f + 0.7f * Noise.Step(0.02f, 0.16f, Swelling(new(at.X / 5.6f / size, at.Z / 4.2f / size))))
                .Mixed(pale, 0.45f * (1 - up))
                .Mixed(0x5c7a3c, 0.5f * Noise.Step(0.6f, 0.8f, Noise.Layers(at.X * 0.5f / size + 9, at.Z * 0.5f / size + 5, 2, 8)) * up);
        // Pale below, claw-coloured from 0.36 upwards; shared by the mouth parts, eye stalks and
        // claws, while Leg mixes its own.
        Func<float, float, Skin> limb = (q, up) => new Skin(Skin.Mix(pale, claw, Noise.Step(0, 0.36f, up)), Surface.Shell, Wet);

        List<Piece> pieces = [new(name + "_Hull", new Vector3(0, -0.2f, 0) * size, made =>
            {
                // U goes once round, starting ahead; v goes from the top at 0 over the rim at 0.5
                // to the belly at 1. At v = 0 no swelling reaches the middle, so the height is
                // 2.5; at v = 1 it is -1.9.
                Vector3 At(float u, float v)
                {
                    var (sin, cos) = MathF.SinCos(u * MathF.Tau);
                    var (across, up) = (MathF.Sin(v * MathF.PI), MathF.Cos(v * MathF.PI));
                    // Only the upper side swells. The same test guards the power below, which
                    // would give NaN for a negative `up`.
                    var swelling = up > 0 ? Swelling(new(sin * across, cos * across)) : 0;
                    // Broader ahead, flat on top.
                    var high = up > 0 ? 2.5f * MathF.Pow(up, 0.8f) + 2.6f * swelling : 1.9f * up;
                    return new Vector3(5.6f * sin * across * (1 + 0.14f * cos), high, 4.2f * cos * across) * size;
                }
                made.Sheet(
                    (int)(44 * made.Fineness),
                    (int)(16 * made.Fineness),
                    At,
                    (u, v) => Armour(At(u, v), Noise.Step(0.6f, 0.4f, v)),
                    (u, v) => new Vector2(MathF.Sin(u * MathF.Tau), MathF.Cos(u * MathF.Tau)) * (v * 22)
                );
                for (var i = -6; i <= 6; i++)
                {
                    // Teeth along the fore rim, the last one on each side the longest.
                    var (root, length) = (At(i * 0.041f + 1, 0.47f), (Math.Abs(i) == 6 ? 1.3f : 0.75f) * size);
                    // Setting Y to a low value before normalising makes the tooth point outwards,
                    // nearly level.
                    var tip = root + Vector3.Normalize(root with { Y = 0.25f * size }) * length;
                    made.Bar(root * 0.95f, tip, 0.42f * size, 0.03f * size, 6, thorn, false);
                }
                // Three colonies of seven.
                for (var i = 0; i < 21; i++)
                {
                    // Barnacles sit in colonies, each with a small mouth.
                    var (colony, ring) = (i / 7, i % 7);
                    // Turning by 2.4 radians, near the golden angle, with a distance growing as
                    // the square root spreads the seven evenly without rows.
                    var (sin, cos) = MathF.SinCos(ring * 2.4f + colony);
                    var far = MathF.Sqrt(ring);
                    var at = At(0.17f + colony * 0.31f + 0.018f * sin * far, 0.27f + 0.03f * (colony % 2) + 0.034f * cos * far);
                    var (out3, wide) = (Vector3.Normalize(at + new Vector3(0, size, 0)), (0.46f - 0.04f * ring) * size);
                    var chalk = new Skin(Skin.Mix(0xd2c6a8, 0x9a8a72, Noise.Chance(i, 31)), Surface.Shell, 0.4f);
                    made.Bar(at - out3 * 0.1f * size, at + out3 * wide * 0.55f, wide, wide * 0.5f, 7, chalk);
                    // The mouth reaches 0.58 of the width, just past the 0.55 of the cone around
                    // it, or it would be hidden inside.
                    made.Bar(at, at + out3 * wide * 0.58f, wide * 0.2f, wide * 0.22f, 5, new Skin(0x57483c));
                }
                // Five tapering limbs hang at the fore edge and draw together: the outermost goes
                // from x = 1.24 at its root to 1.04 at its end.
                for (var i = -2; i <= 2; i++)
                    made.Limb(
                        q => new Vector3(i * (0.62f - 0.1f * q), 0.3f - 1.5f * q, 4 + MathF.Sin(q * 2.4f) * 0.7f) * size,
                        q => (0.26f - 0.2f * q) * size,
                        Vector3.UnitX,
                        5,
                        6,
                        limb
                    );
            }), new(name + "_EyeStalks", new Vector3(0, 1.2f, 3.5f) * size, made =>
            {
                foreach (var side in sides)
                {
                    made.Limb(
                        q => new Vector3(side * (1 + 0.55f * q), 2.3f * q, 0.9f * q * q) * size,
                        q => (0.36f - 0.1f * q) * size,
                        Vector3.UnitX,
                        6,
                        8,
                        limb
                    );
                    // Set just above the stalk's end at (1.55, 2.3, 0.9), so the eye covers it.
                    Eye(made, new Vector3(side * 1.58f, 2.55f, 1) * size, 0.5f * size, 0xffcf3a);
                }
            })];
        foreach (var side in sides)
        {
            var mark = side > 0 ? "R" : "L";
            pieces.Add(
                new($"{name}_Claw_{mark}", new Vector3(side * 3.9f, 0.2f, 2.8f) * size, made =>
                    Pincer(made, side, side > 0 ? size * 1.18f : size, limb)
                )
            );
            for (var i = 0; i < 3; i++)
            {
                // Gives 1.4, -0.7 and -2.8. The lambda must use this copy, made anew in each turn,
                // and not i, which all turns share and which has moved on if the mesh is made
                // later.
                var aft = 1.4f - i * 2.1f;
                pieces.Add(
                    new($"{name}_Leg_{mark}{i}", new Vector3(side * 4.4f, -0.1f, aft) * size, made =>
                        Leg(made, side, aft * 0.75f, size, claw, pale, thorn)
                    )
                );
            }
        }
        return Pack(pieces);
    }

    /// Pieces of armour that swell between their joints, up to the knee and then far down: nobody sees where it stands.
    static void Leg(MeshMaker made, int side, float aft, float size, uint claw, uint pale, Skin thorn)
    {
        (int Number, float Along) On(float q)
        {
            // Starts at 1, as row 0 is only the hip. For q = 0.46 the piece is 2 and the share
            // along it (0.46 - 0.40) / 0.12 = 0.5.
            var number = 1;
            while (number < shanks.Length - 1 && q > shanks[number].End)
                number++;
            return (number, (q - shanks[number - 1].End) / (shanks[number].End - shanks[number - 1].End));
        }
        Vector3 Straight(float q)
        {
            var (number, along) = On(Math.Clamp(q, 0, 1));
            var at = Vector3.Lerp(shanks[number - 1].At, shanks[number].At, along);
            return new Vector3(side * at.X, at.Y, aft * q) * size;
        }
        // Averages three neighbouring points to round off the knees. The outer two can lie beyond
        // 0 or 1, hence the clamp in Straight.
        Vector3 Path(float q) => (Straight(q - 0.025f) + 2 * Straight(q) + Straight(q + 0.025f)) / 4;
        float Swell(float q) => Arc(MathF.PI * MathF.Pow(Math.Clamp(On(q).Along, 0, 1), 0.8f), 0.45f);
        // The last factor tapers each piece from 1.12 at its start to 0.86 at its end.
        float Thick(float q) => shanks[On(q).Number].Thick * (0.52f + 0.48f * Swell(q)) * (1.12f - 0.26f * On(q).Along) * size;
        made.Limb(
            Path,
            Thick,
            Vector3.UnitZ * -side,
            25,
            9,
            (q, up) =>
            {
                // Soft skin shows in the joints.
                var joint = Noise.Step(0.55f, 0.15f, Swell(q));
                return new Skin(Skin.Mix(Skin.Mix(pale, claw, Noise.Step(0, 0.36f, up)), 0x5a2a22, 0.75f * joint), Surface.Shell, Wet);
            },
            0.6f * size
        );
        // Four thorns, at 0.12, 0.19, 0.26 and 0.33, all before the first joint at 0.40.
        for (var q = 0.12f; q < 0.36f; q += 0.07f)
            made.Bar(Path(q), Path(q) + new Vector3(side * 0.1f, 0.95f, 0) * size, 0.22f * size, 0.02f, 5, thorn, false);
    }

    /// An arm and a hand with a fixed finger and one that closes; their tips are black.
    static void Pincer(MeshMaker made, int side, float size, Func<float, float, Skin> limb)
    {
        // X grows at once but z with the square of q, so the arm goes outwards first and then
        // bends ahead, ending near (2.9, 1.3, 2.2).
        Vector3 Arm(float q) => new Vector3(side * (2.9f * MathF.Sin(q * 1.7f)), 1.2f * q + 0.6f * MathF.Sin(q * 3), 2.2f * q * q) * size;
        // It swells twice: at the upper arm and at the wrist.
        made.Limb(
            Arm,
            q => (0.50f + 0.52f * MathF.Sqrt(MathF.Abs(MathF.Sin(q * 5.2f + 0.25f)))) * size,
            Vector3.UnitX,
            14,
            10,
            (q, up) => limb(q, up).Mixed(0x5a2a22, 0.7f * Noise.Step(0.45f, 0.1f, MathF.Abs(MathF.Sin(q * 5.2f + 0.25f)))),
            0.6f * size
        );
        var wrist = Arm(1);
        // Begins 0.4 behind the wrist, so hand and arm overlap without a gap.
        Vector3 Hand(float q) => wrist + new Vector3(-side * 0.5f * q, 0.25f * MathF.Sin(q * 3), 3.6f * q - 0.4f) * size;
        float Broad(float q) => 1.45f * Arc(0.25f + q * 2.3f, 0.7f) * size;
        made.Limb(Hand, Broad, Vector3.UnitX, 11, 11, limb, 0.6f * size);
        for (var i = 0; i < 8; i++)
        {
            // Knobs in two rows along its back.
            var (q, row) = (0.2f + 0.17f * (i / 2), i % 2 * 2 - 1);
            var out3 = Vector3.Normalize(new Vector3(row * 0.55f, 1, 0));
            // The root sits at 0.9 of the hand's thickness, inside the skin; the tip stands 0.26
            // above it.
            var (root, tip) = (Hand(q) + out3 * Broad(q) * 0.9f, Hand(q) + out3 * (Broad(q) + 0.26f * size));
            made.Bar(root, tip, 0.24f * size, 0.05f * size, 5, limb(q, 0.2f), false);
        }
        foreach (var (bow, thick) in new[] { (1f, 0.72f), (-0.85f, 0.5f) })
        {
            // Bow sets the side and the width of the curve. At q = 0 the finger stands 1.05 * bow
            // off the hand's line, at q = 1 only about 0.01, so the two tips nearly meet.
            Vector3 Finger(float q) =>
                Hand(0.86f) + new Vector3(side * bow * 0.9f * MathF.Cos(q * 1.75f) + side * bow * 0.15f, 0, 3.3f * q) * size;
            made.Limb(
                Finger,
                q => (thick * (1 - 0.9f * q * q) + 0.02f) * size,
                Vector3.UnitX,
                10,
                8,
                (q, up) => limb(q, up).Mixed(0x2a1c1c, 0.9f * Noise.Step(0.35f, 0.6f, q)),
                0.6f * size
            );
            // Five teeth per finger, from 0.2 to 0.84. The minus before side * bow turns them
            // towards the other finger.
            for (var q = 0.2f; q < 0.9f; q += 0.16f)
                made.Bar(Finger(q), Finger(q) - new Vector3(side * bow * thick * 1.35f, 0, 0) * size, 0.2f * size, 0.05f * size, 5, horn);
        }
    }
}
