/*
 * Paints the particle textures by formula and adds them to the output. Make goes through the table
 * in parallel; for each entry Draw visits all 512 by 512 pixels, turns each into a place within
 * its tile and a variant number, and asks the painter for strength and brightness. Brightness
 * fills the three colour bytes, strength the fourth. Painters work from their arguments and fixed
 * seeds alone and share no state, which the parallel run relies on. Draw, Size and Mist also serve
 * the item pictures.
 */
namespace Harrowdeep.Content;

/// The small pictures that particles are made of, most as sheets of four variants.
static class EffectPictures
{
    internal const int Size = 512;

    /// Strength and brightness at a place of one tile: x and y from -1 to 1, and the variant's number.
    internal delegate (float Alpha, float Light) Painter(float x, float y, int variant);

    // csharpier-ignore
    static readonly (string Name, int Tiles, Painter Paint)[] pictures =
    [
        ("smoke",    2, Smoke),
        ("fire",     2, Flame),
        ("flash",    2, Flash),
        ("sparks",   2, Spark),
        ("glint",    1, Glint),
        ("droplets", 2, Droplets),
        ("spray",    2, Spray),
        ("foam",     2, Foam),
        ("trail",    1, Trail),
        ("debris",   2, Splinter),
        ("glow",     1, Glow),
        ("ring",     1, Ring),
        ("petal",    2, Petal),
        ("mist",     2, Mist),
        ("dot",      1, static (x, y, _) => (Noise.Step(1, 0.4f, MathF.Sqrt(x * x + y * y)), 1)),
    ];

    /// <summary>
    /// Output.Add may be called from several threads at once here, and the order of the entries is
    /// not fixed.
    /// </summary>
    [Step("effects")]
    static void Make(Output output) =>
        Parallel.ForEach(pictures, picture =>
            output.Add(
                "Fx/" + picture.Name,
                "texture",
                new Texture(picture.Name, Size, Size, Draw(picture.Tiles, picture.Paint)) { HasMips = true }.Write()
            )
        );

    internal static byte[] Draw(int tiles, Painter paint)
    {
        var pixels = new byte[Size * Size * 4];
        // Tiles must divide 512 evenly: with 3, side would be 170 and column 510 would fall into a
        // fourth tile.
        var side = Size / tiles;
        for (var v = 0; v < Size; v++)
        for (var u = 0; u < Size; u++)
        {
            // The half takes the pixel's centre, so x and y never quite reach -1 or 1. With two
            // tiles, column 0 gives 0.5 / 256 * 2 - 1, about -0.998. Y grows with the row, so
            // painters count upwards as (1 - y) / 2.
            var (x, y) = ((u % side + 0.5f) / side * 2 - 1, (v % side + 0.5f) / side * 2 - 1);
            // Variants are numbered row by row: with two tiles, column 300 in row 10 is variant 1,
            // column 10 in row 300 is variant 2. A single tile only ever gets variant 0.
            var (alpha, light) = paint(x, y, v / side * tiles + u / side);
            // Nothing may touch the tile's edge, or its neighbour would show.
            alpha *= Noise.Step(1, 0.93f, Math.Max(Math.Abs(x), Math.Abs(y)));
            var at = (v * Size + u) * 4;
            pixels[at] = pixels[at + 1] = pixels[at + 2] = Byte(light);
            pixels[at + 3] = Byte(alpha);
        }
        return pixels;
    }

    /// A soft billow, thick in the middle and thin towards its torn rim: many lie over one another and must look like one bank.
    static (float, float) Smoke(float x, float y, int variant)
    {
        var seed = 11 + variant * 7;
        var bend = Noise.Layers(x * 1.4f + 9, y * 1.4f + 5, 3, seed) - 0.5f;
        var curls = Noise.Layers(x * 2.6f + bend + 20, y * 2.6f - bend + 20, 4, seed + 3);
        var thick = 0f;
        // Seven puffs add up: the first is larger and sits in the middle, the others stand around
        // it. Chance is asked by puff and variant, not by place, so a puff keeps its shape across
        // all pixels.
        for (var i = 0; i < 7; i++)
        {
            var far = i == 0 ? 0 : 0.26f + 0.2f * Noise.Chance(i, variant, 12);
            var (sin, cos) = MathF.SinCos(i * 2.4f + variant);
            var size = 0.42f + 0.16f * Noise.Chance(i, variant, 13) + (i == 0 ? 0.16f : 0);
            var (dx, dy) = ((x - cos * far + bend * 0.3f) / size, (y - sin * far - bend * 0.3f) / size);
            // Squaring this lets a puff end without a crease at its edge.
            var within = Math.Max(0, 1 - dx * dx - dy * dy);
            thick += within * within;
        }
        // Curls eat into the rim first: the middle holds.
        var left = Math.Max(0, thick - 1.7f * (1 - curls) * Noise.Step(2.4f, 0.3f, thick));
        var rim = Noise.Step(1, 0.7f, MathF.Sqrt(x * x + y * y));
        // The exponential nears full strength but never gets there: 1 left gives about 0.61, 3
        // left about 0.94.
        return ((1 - MathF.Exp(-0.95f * left)) * rim, 0.72f + 0.28f * Noise.Step(0.3f, 0.7f, curls));
    }

    /// A tongue: broad below, licking upwards.
    static (float, float) Flame(float x, float y, int variant)
    {
        var seed = 31 + variant * 5;
        var up = (1 - y) / 2;
        // The factor up holds the foot still and lets the tip sway furthest.
        var sway = (Noise.Layers(up * 2.6f, variant * 3.1f, 3, seed) - 0.5f) * up * 1.1f;
        // Half the tongue's width at this height. The 0.02 at the end keeps the division by it
        // below from meeting zero at the foot.
        var broad = 0.62f * MathF.Pow(1 - up, 0.55f) * Noise.Step(0, 0.16f, up) + 0.02f;
        var torn = Noise.Layers(x * 3.2f + 4, y * 2.1f, 4, seed + 2);
        // 1 on the tongue's axis, 0 at its side, negative outside.
        var within = 1 - Math.Abs(x - sway) / broad;
        var body = Noise.Step(0.05f, 0.55f, within - (1 - torn) * up * 0.9f);
        return (body, 0.45f + 0.55f * Noise.Step(0.2f, 0.9f, within));
    }

    static (float, float) Flash(float x, float y, int variant)
    {
        var r = MathF.Sqrt(x * x + y * y);
        var turn = MathF.Atan2(y, x);
        // A full turn covers 14 units, from 13 to 27, and the same 14 is the last argument. Keep
        // the two equal, or the rays may not meet on the left, where Atan2 jumps.
        var rays = 0.5f + 0.5f * Noise.At(turn / MathF.Tau * 14 + 20, variant * 4.3f, 53, 14);
        var core = MathF.Exp(-r * r * 16);
        // Strong rays fade slowly, weak ones fast: at r = 0.5 about 0.20 is left where rays is 1,
        // and 0.01 where it is 0.
        var star = MathF.Exp(-r * (3.2f + 6 * (1 - rays))) * Noise.Step(0.95f, 0.3f, r);
        return (Math.Min(1, core + star), 1);
    }

    static (float, float) Spark(float x, float y, int variant)
    {
        var r = MathF.Sqrt(x * x + y * y);
        var cross =
            MathF.Exp(-Math.Abs(x) * 26) * MathF.Exp(-Math.Abs(y) * 4.5f) + MathF.Exp(-Math.Abs(y) * 26) * MathF.Exp(-Math.Abs(x) * 4.5f);
        // Even variants get a cross, odd ones are a bare dot. The sum passes 1 in the middle,
        // hence the limit.
        return (Math.Min(1, MathF.Exp(-r * r * 30) + (variant % 2 == 0 ? cross * 0.8f : 0)), 1);
    }

    /// The sun on polished metal: four rays that run out in points.
    static (float, float) Glint(float x, float y, int variant)
    {
        var r = MathF.Sqrt(x * x + y * y);
        return (Math.Min(1, Ray(x, y, 0.95f) + Ray(y, x, 0.7f) + MathF.Exp(-r * r * 90) + 0.3f * MathF.Exp(-r * r * 14)), 1);

        static float Ray(float across, float along, float length)
        {
            // What is left of the length also narrows the ray, which makes the point. The 0.0004
            // keeps the divisor above zero at the tip.
            var left = Math.Max(0, 1 - Math.Abs(along) / length);
            return left * MathF.Exp(-across * across / (0.0004f + 0.003f * left * left));
        }
    }

    static (float, float) Droplets(float x, float y, int variant)
    {
        var (alpha, light) = (0f, 0.8f);
        for (var i = 0; i < 11; i++)
        {
            // The root spreads the drops evenly over the disc; without it they would crowd in the
            // middle.
            var far = 0.72f * MathF.Sqrt(Noise.Chance(i, variant, 61));
            var (sin, cos) = MathF.SinCos(MathF.Tau * Noise.Chance(i, variant, 62));
            var size = 0.05f + 0.12f * Noise.Chance(i, variant, 63) * (1 - far * 0.6f);
            var (dx, dy) = ((x - cos * far) / size, (y - sin * far) / size);
            var r = MathF.Sqrt(dx * dx + dy * dy);
            // Places outside this drop are skipped, so they keep the light of an earlier one.
            if (Noise.Step(1, 0.75f, r) is not (> 0 and var drop))
                continue;
            alpha = Math.Max(alpha, drop);
            // The bright spot sits up and to the left of the drop's middle. Where drops overlap,
            // the last one sets the light, while the strongest sets alpha.
            light = 0.7f + 0.3f * Noise.Step(0.6f, 0.1f, MathF.Sqrt((dx + 0.3f) * (dx + 0.3f) + (dy + 0.35f) * (dy + 0.35f)));
        }
        return (alpha, light);
    }

    /// A torn veil of water that thins out upwards.
    static (float, float) Spray(float x, float y, int variant)
    {
        var seed = 71 + variant * 9;
        var up = (1 - y) / 2;
        var threads = Noise.Layers(x * 6.5f + 3, y * 1.6f + variant, 4, seed);
        var drops = Noise.Layers(x * 13, y * 11, 2, seed + 4);
        var form = Noise.Step(0.75f, 0.1f, Math.Abs(x) / (0.35f + 0.6f * up)) * Noise.Step(0, 0.12f, up) * Noise.Step(1, 0.35f, up);
        // Both thresholds rise with up, from 0.30 and 0.62 to 0.58 and 0.82, so fewer threads
        // survive near the top.
        return (form * Noise.Step(0.30f + up * 0.28f, 0.62f + up * 0.2f, threads * 0.7f + drops * 0.3f), 0.82f + 0.18f * threads);
    }

    /// A ring of lace on the water.
    static (float, float) Foam(float x, float y, int variant)
    {
        var seed = 91 + variant * 5;
        var r = MathF.Sqrt(x * x + y * y) + (Noise.Layers(x * 3 + 7, y * 3 + 7, 3, seed) - 0.5f) * 0.22f;
        // The web is 1 where the noise is one half and falls to 0 about 0.15 to either side, which
        // draws thin lines instead of patches.
        var web = 1 - Math.Abs(Noise.Layers(x * 5.5f + 20, y * 5.5f + 20, 3, seed + 1) * 2 - 1) * 3.4f;
        var band = Noise.Step(0.28f, 0.66f, r) * Noise.Step(0.88f, 0.72f, r);
        return (band * Noise.Step(0.05f, 0.7f, web + band * 0.75f), 0.95f);
    }

    /// <summary>
    /// Only the long sides fade here; the two ends are left to the margin in Draw.
    /// </summary>
    static (float, float) Trail(float x, float y, int variant) =>
        (Noise.Step(1, 0.2f, Math.Abs(y)) * (0.55f + 0.45f * Noise.Layers(x * 4 + 4, y * 2 + 4, 4, 101)), 0.85f);

    static (float, float) Splinter(float x, float y, int variant)
    {
        var (sin, cos) = MathF.SinCos(0.5f + variant * 1.1f);
        var (along, across) = (x * cos + y * sin, y * cos - x * sin);
        // Half the width, tapering from the middle to a quarter at either end, with a little noise
        // for a ragged edge.
        var broad =
            (0.10f + 0.10f * Noise.Chance(variant, 3)) * (1 - 0.75f * Math.Abs(along))
            + 0.05f * (Noise.Layers(along * 7 + 9, variant, 2, 111) - 0.5f);
        var grain = Noise.At(along * 2 + 5, across * 42 + 50, 113 + variant);
        // One side is lighter than the other. The floor of 0.02 guards the division where the
        // splinter is thinnest.
        return (
            Noise.Step(broad, broad - 0.025f, Math.Abs(across)) * Noise.Step(0.78f, 0.74f, Math.Abs(along)),
            0.55f + 0.4f * grain - 0.25f * (across / Math.Max(0.02f, broad))
        );
    }

    static (float, float) Glow(float x, float y, int variant)
    {
        // In the corners the distance passes 1, and a negative base with the power 2.2 would give
        // NaN.
        var r = MathF.Min(1, MathF.Sqrt(x * x + y * y));
        return (MathF.Pow(1 - r, 2.2f), 1);
    }

    internal static (float, float) Ring(float x, float y, int variant)
    {
        var r = MathF.Sqrt(x * x + y * y);
        return (MathF.Exp(-MathF.Pow((r - 0.78f) * 13, 2)) + 0.25f * Noise.Step(0.78f, 0.3f, r) * Noise.Step(0, 0.78f, r), 1);
    }

    /// Neither edge nor body: a veil that is a little thicker here than there.
    internal static (float, float) Mist(float x, float y, int variant)
    {
        var veil = Noise.Layers(x * 1.5f + 8, y * 1.5f + 8, 4, 131 + variant * 3);
        // The noise shifts the distance itself, so the outline is uneven and not round.
        var r = MathF.Sqrt(x * x + y * y) + (veil - 0.5f) * 0.5f;
        return (Noise.Step(0.98f, 0.2f, r) * Noise.Step(0.1f, 0.6f, veil), 0.9f + 0.1f * veil);
    }

    /// A blossom's leaf with a notch at its broad end, bent a little differently each time.
    static (float, float) Petal(float x, float y, int variant)
    {
        // Variants 0 and 3 bend by the same amount to opposite sides, 1 and 2 by a third of that.
        x += (variant - 1.5f) * 0.16f * (y * y - 0.3f);
        var up = (0.85f - y) / 1.7f;
        // Near the middle line up counts as 0.10 more, so the leaf ends sooner there: that is the
        // notch.
        var broad =
            0.62f * MathF.Sqrt(Math.Clamp(up * 1.25f, 0, 1)) * Noise.Step(1.04f, 0.72f, up + 0.10f * Noise.Step(0.14f, 0, Math.Abs(x)));
        return (
            Noise.Step(broad, broad - 0.06f, Math.Abs(x)) * Noise.Step(0, 0.04f, up),
            0.82f + 0.18f * Noise.Step(0, 0.5f, Math.Abs(x)) - 0.15f * (1 - up)
        );
    }

    /// <summary>
    /// Shares beyond the range are cut before the cast: Splinter's light, for one, can pass 1.
    /// </summary>
    static byte Byte(float share) => (byte)Math.Clamp(MathF.Round(share * 255), 0, 255);
}
