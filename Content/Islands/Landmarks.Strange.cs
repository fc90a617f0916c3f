/*
 * Shapes the wreck, the bones, the lamps on poles, the crystals, the temple, the rock arch and the
 * beacon, each out of bars, boxes, tubes, blobs and sheets added to the MeshMaker that it is
 * handed. Build finds them through the kinds table and runs them inside the mark's frame, so all
 * numbers are in the landmark's own space, with y = 0 at the water. They share no state but the
 * common skins, and none needs another to have run. Wreck and Arch are set by the water alone and
 * never ask for the ground.
 */
namespace Harrowdeep.Content;

/// The stranger ones.
static partial class Landmarks
{
    /// A ship's bones on the reef, mast still standing.
    static void Wreck(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var wood = new Skin(0x5b4030, Surface.Planks, 0.08f);
        made.Bar(new(0, -1.2f, -13), new(0, -0.6f, 13), 0.6f, 0.6f, 6, wood);
        for (var i = 0; i < 11; i++)
        {
            // The half width follows an ellipse, so the hull narrows to both ends: 4.6 at i = 5,
            // about 2.7 at i = 0 and i = 10. With a divisor below 5 the root of a negative number
            // would give NaN there.
            var (z, wide) = (i * 2.4f - 12, 4.6f * MathF.Sqrt(1 - MathF.Pow((i - 5) / 6.2f, 2)));
            foreach (var side in new[] { -1, 1 })
                made.Tube(
                    q => new(side * wide * MathF.Sin(q * 1.5f), -1 + 5.2f * q * q + (1 - MathF.Cos(q)) * 1.2f, z),
                    _ => 0.32f,
                    5,
                    5,
                    wood.Tinted(0.8f + 0.3f * Noise.Chance(i, side))
                );
        }
        for (var i = 0; i < 5; i++)
            made.Box(new(-3.4f, 0.4f + i * 0.8f, -4 + i), new(0.16f, 0.34f, 6), wood.Tinted(0.9f), 0.04f * i);
        made.Bar(new(0.4f, -1, 2), new(5.5f, 15, 4), 0.5f, 0.25f, 7, wood);
        made.Bar(new(-2, 9.5f, 2.5f), new(9, 11.5f, 4.5f), 0.22f, 0.16f, 6, wood);
        // The upper edge climbs along the yard, while the drop below it swings between 1.7 and 5.3
        // as u grows, which leaves the lower edge in tatters.
        made.Sheet(
            6,
            4,
            (u, v) => new(-1 + 8 * u, 10 + 1.6f * u - v * (3.5f + 1.8f * MathF.Sin(u * 9)), 3 + 0.9f * MathF.Sin(u * 5 + v * 2)),
            new Skin(0x8d8674, Surface.Sail)
        );
    }

    /// What a leviathan left of itself.
    static void Ribs(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        // One height in the middle serves the whole skeleton and is not held above the water, so
        // on a sunken floor the bones lie sunken too.
        var foot = ground(0, 0);
        for (var i = 0; i < 9; i++)
        {
            var (z, tall) = (i * 5.5f - 22, 13 - MathF.Abs(i - 3.5f) * 1.7f);
            // The sine peaks near q = 0.6, so a rib bows outwards and then closes in to about half
            // its widest.
            foreach (var side in new[] { -1, 1 })
                made.Tube(
                    q => new(side * tall * 0.62f * MathF.Sin(q * 2.6f), foot - 2 + tall * (1 - MathF.Cos(q * 2.3f)) * 0.62f, z + q * 1.5f),
                    q => 0.95f - 0.7f * q,
                    8,
                    6,
                    bone.Tinted(0.85f + 0.2f * Noise.Chance(i))
                );
        }
        made.Tube(q => new(0, foot - 0.6f, -26 + 54 * q), q => 1.3f - 0.6f * q, 12, 7, bone);
        made.Blob(new(0, foot + 1.5f, -31), new(4.2f, 3.4f, 6), 10, 8, v => bone.Shaded(0.6f + 0.4f * v), 0.25f, 3);
    }

    /// Poles with lamps over the shallows, and a hut on stilts.
    static void Lanterns(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var wood = boards.Tinted(0.6f);
        for (var i = 0; i < 16; i++)
        {
            // Steps of 2.4 are close to the golden angle: the poles wind outwards without lining
            // up in spokes.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var far = 5 + i * 2.1f;
            var (x, z) = (cos * far, sin * far);
            // Poles are rooted at y = -5, and over a deeper bed they would hang in the water.
            if (ground(x, z) < -5)
                continue;
            var top = MathF.Max(0, ground(x, z)) + 3.5f + 2.5f * Noise.Chance(i, 7);
            made.Bar(new(x, -5, z), new(x, top, z), 0.16f, 0.11f, 5, wood);
            // The u suffix makes the whole choice a uint, as the other arm is a constant that
            // fits.
            made.Box(new(x, top + 0.4f, z), new(0.42f, 0.55f, 0.42f), lamp with { Rgb = i % 3 == 0 ? 0x7dffcf : 0xffc35au });
        }
        // The deck clears both the water and the ground in the middle: ground at 3 puts it at 5,
        // ground below 0.5 leaves it at 2.5.
        var deck = MathF.Max(2.5f, ground(0, 0) + 2);
        foreach (var x in new[] { -4f, 4 })
        foreach (var z in new[] { -4f, 4 })
            made.Bar(new(x, -5, z), new(x, deck, z), 0.3f, 0.3f, 6, wood);
        made.Box(new(0, deck, 0), new(5.5f, 0.2f, 5.5f), boards);
        House.Build(made, biome.Town, new(0, deck + 0.2f, 0), 0.3f, new(3, 2.6f, 3), 8);
    }

    static void Crystals(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        for (var i = 0; i < 17; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // Area grows with the square of the distance, so the root spreads the shards evenly:
            // the tallest, 15, in the middle, the last, 3, at 10.4 from it.
            var (far, tall) = (2.6f * MathF.Sqrt(i), 15 - i * 0.75f);
            var foot = new Vector3(cos * far, ground(cos * far, sin * far) - 1.5f, sin * far);
            var top = foot + new Vector3(cos * far * 0.45f, tall, sin * far * 0.45f);
            var ice = new Skin(Skin.Mix(0x8fdcff, 0xd8f6ff, Noise.Chance(i)), Surface.Glass, 0.6f, 0.45f);
            // Shaft and point meet at 0.78 of the length; the radius there is written in both
            // calls and must stay the same, or a step shows.
            made.Bar(foot, Vector3.Lerp(foot, top, 0.78f), 1.1f + tall * 0.05f, 0.9f + tall * 0.03f, 6, ice, false);
            made.Bar(Vector3.Lerp(foot, top, 0.78f), top, 0.9f + tall * 0.03f, 0.04f, 6, ice.Tinted(1.1f), false);
        }
    }

    /// Roof over roof, red pillars, golden ends.
    static void Temple(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var foot = MathF.Max(2, ground(0, 0));
        made.Box(new(0, foot - 1.5f, 0), new(11, 2.2f, 11), stone);
        var (pillar, roof) = (new Skin(0xb23a34, Gloss: 0.3f), new Skin(0x3f6f7c, Surface.Tiles));
        for (var storey = 0; storey < 4; storey++)
        {
            // The plinth ends at foot - 1.5 + 2.2 = foot + 0.7, where the first storey begins.
            // Half widths go 8, 6.3, 4.6, 2.9.
            var (half, y) = (8 - storey * 1.7f, foot + 0.7f + storey * 5.2f);
            foreach (var x in new[] { -1, 1 })
            foreach (var z in new[] { -1, 1 })
                made.Bar(new(x * half * 0.8f, y, z * half * 0.8f), new(x * half * 0.8f, y + 3.6f, z * half * 0.8f), 0.4f, 0.4f, 8, pillar);
            made.Box(new(0, y + 1.8f, 0), new(half * 0.62f, 1.8f, half * 0.62f), new Skin(0xf1e3cf));
            made.Box(new(0, y + 1.8f, -half * 0.63f), new(half * 0.3f, 1.1f, 0.1f), lamp with { Glow = 0.7f });
            for (var side = 0; side < 4; side++)
                made.In(Matrix4x4.CreateRotationY(side * MathF.PI / 2), () => made.Sheet(
                        6,
                        3,
                        (u, v) =>
                        {
                            var along = (2 * u - 1) * Noise.Lerp(half * 1.22f, half * 0.5f, v);
                            // The cube keeps the eaves nearly flat and curls only the corners: 1.3
                            // at the ends, 0.16 halfway to them. It fades to nothing at v = 1,
                            // where the slope reaches y + 5.2, the floor of the next storey.
                            var lift = MathF.Pow(MathF.Abs(2 * u - 1), 3) * 1.3f * (1 - v);
                            return new(along, y + 3.5f + 1.7f * MathF.Pow(v, 0.7f) + lift, -Noise.Lerp(half * 1.22f, half * 0.5f, v));
                        },
                        roof
                    ));
        }
        // The last roof ends at foot + 21.5, so the tip starts half a unit below that.
        made.Bar(new(0, foot + 21, 0), new(0, foot + 26, 0), 0.6f, 0.05f, 8, gold);
    }

    /// A rock gate through which the light falls: two broad feet in the surf and a thin span, worn out of one layered stone.
    static void Arch(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        made.Part(Rock);
        made.Sheet(18, 40, At, (u, v) =>
        {
            // Colour comes from the place and not from u and v, so the layers run nearly level
            // through feet and span.
            var at = At(u, v);
            var layer = Skin.Mix(
                biome.DarkStone,
                biome.Stone,
                0.1f + 0.9f * Noise.Step(0.3f, 0.7f, Noise.At(at.Y * 0.55f + 40 + at.X * 0.05f, 4 + at.Z * 0.06f, 31))
            );
            // Its back is overgrown.
            var moss =
                Noise.Step(0.55f, 0.95f, MathF.Sin(u * MathF.Tau))
                * Noise.Step(9, 15, at.Y)
                * Noise.Step(0.3f, 0.6f, Noise.At(at.X * 0.3f + 60, at.Z * 0.3f + 60, 32));
            return new Skin(
                Skin.Mix(layer, biome.Moss, 0.8f * moss),
                Surface.Land,
                0.1f,
                1 - moss,
                Shade: Noise.Lerp(0.5f, 1, Math.Clamp((at.Y + 1) / 12, 0, 1))
            );
        });
        // Ends the painted part, or whatever is built next would be counted as rock.
        made.Part("");

        static Vector3 At(float u, float v)
        {
            var (up, along) = MathF.SinCos(v * MathF.PI);
            var (outward, across) = MathF.SinCos(u * MathF.Tau);
            // In floats the sine of MathF.PI is a hair below zero, and a negative number to the
            // power 0.7 is NaN: without the Max the foot at v = 1 would break.
            var span = MathF.Pow(MathF.Max(0, up), 0.7f);
            // Ledges all round it, and knobs and hollows between them.
            var ledges = 0.16f * MathF.Abs(2 * Noise.At(span * 13 + 20, 3, 33) - 1);
            // The noise is asked by sine and cosine of u, so u = 0 and u = 1 agree and the skin
            // closes round the stone.
            var rough = 0.62f + ledges + 0.7f * Noise.Layers(across * 1.1f + 20 + v * 2, outward * 1.1f + 20 + v * 9, 3, 23);
            var (high, wide) = (Noise.Lerp(8, 3.8f, span) * rough, Noise.Lerp(9.5f, 4.8f, span) * rough);
            // At v = 0 the ring lies flat at y = -4, round x = 16. At v = 0.5 it stands upright
            // over the middle, from 14.2 to 21.8 high if rough is 1.
            return new(
                along * (16 + outward * high * (1 - 0.5f * span)),
                -4 + span * 22 + up * outward * high,
                across * wide + 2 * MathF.Sin(v * 15)
            );
        }
    }

    /// A stone finger with a fire that never goes out.
    static void Beacon(MeshMaker made, Func<float, float, float> ground, Biome biome)
    {
        var foot = MathF.Max(1, ground(0, 0));
        // Five drums of 5 each, from foot - 3 to foot + 22, where the iron bowl begins. Each
        // starts 0.2 narrower than the one below ends, which leaves a ledge.
        for (var i = 0; i < 5; i++)
            made.Bar(
                new(0, foot - 3 + i * 5, 0),
                new(0, foot + 2 + i * 5, 0),
                5 - i * 0.8f,
                4.4f - i * 0.8f,
                7,
                stone.Tinted(0.62f - 0.04f * i),
                i == 4
            );
        made.Bar(new(0, foot + 22, 0), new(0, foot + 23.4f, 0), 1.6f, 2.6f, 9, iron);
        // The flames shrink as they climb from foot + 24.4 to foot + 27.9, round the height of 26
        // that the lights table gives the beacon.
        for (var i = 0; i < 6; i++)
            made.Blob(
                new(0.8f * MathF.Sin(i * 2), foot + 24.4f + i * 0.7f, 0.8f * MathF.Cos(i * 2)),
                new(1.5f - i * 0.2f, 1.2f, 1.5f - i * 0.2f),
                6,
                5,
                _ => new Skin(i < 3 ? 0xffb340 : 0xff7a2au, Surface.Glass, 0.2f, 1),
                0.3f,
                i
            );
    }
}
