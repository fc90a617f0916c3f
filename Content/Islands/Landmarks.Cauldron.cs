/*
 * Builds the Cauldron landmark into a MeshMaker round the origin, at fixed heights. Cauldron lays
 * the floor with its glowing marks and the boulders at its foot, then calls Kettle for the vessel
 * and Brazier for each of the four lights, and sets a figure beside them. All of them stand on the
 * same floor height, which Cauldron hands on, and CauldronRim ties the lip, the brew and what runs
 * over it together.
 */
namespace Harrowdeep.Content;

static partial class Landmarks
{
    /// <summary>
    /// The height of the lip. The last row of shape, the ring on it, the brew's surface and the
    /// spills hang on it, while the lower rows of shape keep their own numbers.
    /// </summary>
    const float CauldronRim = 10.4f;

    /// The Cauldron of Aruba: black iron on three claws over a floor of black stone. What it holds shines, and runs over.
    static void Cauldron(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // Kettle gets the last two as iron and brew, each Brazier as black and flame, so a change
        // here recolours them all.
        Skin black = new(0x6b7280, Surface.Stone, 0.15f),
            kettle = new(0x15161b, Gloss: 0.62f),
            rune = new(0x4dff88, Surface.Glass, 0.3f, 1);
        const float Floor = 3.1f; // above the pier and its posts
        made.Bar(new(0, -5, 0), new(0, Floor, 0), 10.4f, 9.6f, 8, black);
        // The black disc on top is higher but narrower, 7.9 against 8.4, so only a thin shining
        // ring shows round it.
        made.Bar(new(0, Floor, 0), new(0, Floor + 0.14f, 0), 8.4f, 8.4f, 8, rune);
        made.Bar(new(0, Floor, 0), new(0, Floor + 0.28f, 0), 7.9f, 7.9f, 8, black.Tinted(1.25f));
        // Sixteen marks lie 22.5 degrees apart, each turned to point outward; every second turn
        // also sets a boulder at the foot, eight in all.
        for (var i = 0; i < 16; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 16);
            made.Box(new(sin * 7, Floor + 0.3f, cos * 7), new(0.13f, 0.06f, 0.5f), rune, i * MathF.Tau / 16);
            if (i % 2 == 0)
                made.Blob(
                    new(sin * 9.9f, 0.3f, cos * 9.9f),
                    new(2.3f, 2, 2.3f),
                    7,
                    5,
                    v => new Skin(Skin.Mix(0x2c3a38, 0x767c88, v), Gloss: 0.1f),
                    0.5f,
                    i
                );
        }
        Kettle(made, kettle, rune, Floor);
        foreach (var turn in new[] { 0.75f, 2.39f, 3.9f, 5.53f })
            Brazier(made, new(MathF.Sin(turn) * 8.7f, Floor, MathF.Cos(turn) * 8.7f), kettle, rune);
        // About 7 from the middle: clear of the kettle, which is 5.5 at its widest, and still on
        // the inner disc of 7.9.
        People.Stand(made, new(2.4f, Floor + 0.25f, -6.6f), 0x5a2f7a);
    }

    static void Kettle(MeshMaker made, Skin iron, Skin brew, float floor)
    {
        // From its foot to the lip: how wide, how high.
        (float Wide, float High)[] shape =
        [
            (0.1f, 3.9f),
            (2.6f, 4.1f),
            (4.5f, 5.2f),
            (5.5f, 6.9f),
            (5.3f, 8.5f),
            (4.5f, 9.5f),
            (4.9f, CauldronRim),
        ];
        // Starts at 1 because each section joins a row to the one before it: seven rows make six
        // sections.
        for (var i = 1; i < shape.Length; i++)
            made.Bar(new(0, shape[i - 1].High, 0), new(0, shape[i].High, 0), shape[i - 1].Wide, shape[i].Wide, 18, iron, false);
        for (var i = 0; i < 18; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 18);
            // The lip is a ring of short bars, each running to where the next begins. Its 4.9 must
            // match the last width in shape.
            var (next, wide) = (MathF.SinCos((i + 1) * MathF.Tau / 18), 4.9f);
            made.Bar(
                new(sin * wide, CauldronRim, cos * wide),
                new(next.Sin * wide, CauldronRim, next.Cos * wide),
                0.55f,
                0.55f,
                6,
                new Skin(0x3a3d48, Gloss: 0.8f),
                false
            );
            // At a height of 7.3 the wall has narrowed from 5.5 to 5.45, so the knobs sit half
            // sunk in it.
            if (i % 2 == 0)
                made.Blob(new(sin * 5.45f, 7.3f, cos * 5.45f), new(0.28f, 0.28f, 0.28f), 5, 4, _ => new Skin(0xb08a4a, Gloss: 0.8f));
        }
        // Narrower than the wall at both ends, so the brew doesn't show through the iron.
        made.Bar(new(0, 9.3f, 0), new(0, CauldronRim - 0.15f, 0), 4.2f, 4.5f, 18, brew);
        for (var i = 0; i < 9; i++)
        {
            // Turning by 2.4, about 137.5 degrees, while moving outward scatters the bubbles
            // without rows. The last centre lies 3.78 out, within the brew's 4.5.
            var (turn, far) = (i * 2.4f, 0.9f + i * 0.36f);
            var size = 0.4f + 0.6f * Noise.Chance(i, 61);
            made.Blob(new(MathF.Sin(turn) * far, CauldronRim - 0.1f, MathF.Cos(turn) * far), new(size, size * 0.8f, size), 8, 6, v =>
                brew with
                {
                    Rgb = Skin.Mix(0x2fd070, 0x9dffa0, v),
                }
            );
        }
        // Where it has run over.
        foreach (var (turn, run) in new[] { (2.7f, 4.4f), (3.5f, 2.8f), (4.4f, 3.6f), (1.6f, 3.2f), (0.4f, 2.4f) })
        {
            // Each spill starts at the lip, bulges from 5.5 to 5.9 on its way and thins as it
            // falls. The longest ends 4.4 lower, at a height of 6.
            var (sin, cos) = MathF.SinCos(turn);
            made.Blob(new(sin * 5, CauldronRim, cos * 5), new(1, 0.72f, 1), 8, 6, _ => brew);
            made.Tube(
                q => new(sin * (5.5f + 0.4f * MathF.Sin(q * 3.1f)), CauldronRim - q * run, cos * (5.5f + 0.4f * MathF.Sin(q * 3.1f))),
                q => 0.55f - 0.25f * q,
                5,
                6,
                brew
            );
        }
        for (var leg = 0; leg < 3; leg++)
        {
            var (sin, cos) = MathF.SinCos(leg * MathF.Tau / 3 + 0.5f);
            // A leg starts inside the kettle at a height of 6, bends out to a knee 6 from the
            // middle and comes back to about 5.2 at the floor.
            made.Tube(
                q => new(sin * (3.6f + 2.4f * MathF.Sin(q * 2.4f)), 6 - q * (6 - floor), cos * (3.6f + 2.4f * MathF.Sin(q * 2.4f))),
                q => 0.95f - 0.45f * q,
                6,
                7,
                iron.Tinted(1.3f)
            );
        }
        // What burns under it burns green too.
        made.Blob(new(0, floor + 0.6f, 0), new(2.6f, 1.3f, 2.6f), 9, 6, v => brew with { Rgb = Skin.Mix(0xa8ff9a, 0x1fae5c, v) }, 0.5f, 8);
    }

    /// A skull on a black spire, with a green flame in it.
    static void Brazier(MeshMaker made, Vector3 foot, Skin black, Skin flame)
    {
        Vector3 Up(float y) => foot + new Vector3(0, y, 0);
        // The spire starts 1 below its foot, so that no gap shows at the floor.
        made.Bar(Up(-1), Up(4.2f), 0.75f, 0.3f, 5, black);
        made.Blob(Up(4.9f), new(0.85f, 0.8f, 0.85f), 8, 6, _ => bone);
        // The flame reaches from 4.9 to 7.1 and so begins in the middle of the skull.
        made.Blob(Up(6), new(0.55f, 1.1f, 0.55f), 6, 5, _ => flame, 0.3f, 5);
    }
}
