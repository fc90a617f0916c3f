/*
 * Shapes the bare tree, bush, flowers, reeds, rafts, ice and stones, each method filling its own
 * MeshMaker and returning what Finish gives. The table kinds names them, and Of calls them once
 * for each drawing distance, with level 0 the finest and level 1 made of fewer or coarser pieces.
 * Where a loop turns by i * 2.4 radians, about 137.5 degrees, successive pieces point well apart,
 * and a distance that grows with the square root of i spreads them evenly over a disc.
 */
namespace Harrowdeep.Content;

/// What grows low, floats, or never grew at all.
static partial class Plants
{
    /// A dead tree.
    static Mesh Bare(Biome biome, int level)
    {
        var made = new MeshMaker();
        var (wood, sides) = (greyBark.Mixed(biome.DarkStone, 0.55f), level == 0 ? 5 : 3);
        made.Bar(new(0, -0.8f, 0), new(0.4f, 4.2f, 0.2f), 0.36f, 0.2f, sides, wood, false);
        for (var i = 0; i < (level == 0 ? 6 : 4); i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // The feet climb with the leaning trunk from height 1.8 to 4.3 at i = 5, while the
            // reach shrinks from 2.3 to 1.4, so the tree narrows upwards.
            var (foot, reach) = (new Vector3(0.08f * i, 1.8f + i * 0.5f, 0.04f * i), 2.3f - i * 0.18f);
            var elbow = foot + new Vector3(sin * reach, 1.2f, cos * reach);
            made.Bar(foot, elbow, 0.17f, 0.1f, sides, wood, false);
            // The twig goes 0.5 outwards and 0.7 across, which turns it about 54 degrees aside
            // from its branch.
            if (level == 0)
                made.Bar(elbow, elbow + new Vector3(sin * 0.5f + cos * 0.7f, 1.1f, cos * 0.5f - sin * 0.7f), 0.1f, 0.03f, 3, wood, false);
        }
        return made.Finish($"Bare {biome.Name}.{level}");
    }

    static Mesh Bush(Biome biome, int level)
    {
        var made = new MeshMaker();
        var balls = new Ball[level == 0 ? 3 : 1];
        for (var i = 0; i < balls.Length; i++)
            balls[i] = new(new(0.9f * (i % 2), 0.45f, 0.8f * (i / 2)), new(1.15f - 0.15f * i, 0.85f, 1.1f - 0.1f * i));
        // A second loop, because Foliage measures each ball against the others and needs the whole
        // array filled. The 1 is the roundness, the same on both levels; only the number of balls
        // drops.
        for (var i = 0; i < balls.Length; i++)
            Foliage(made, balls, i, biome.Leaves[(i + 1) % 3], 1, i + 70);
        return made.Finish($"Bush {biome.Name}.{level}");
    }

    /// Dots of colour in the grass: petals, or things that glow.
    static Mesh Tufts(Biome biome, int level, int count, float size, Surface surface)
    {
        var made = new MeshMaker();
        for (var i = 0; i < (level == 0 ? count : count / 3); i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // From afar a third of the dots remain, but 1.7 times the width gives each 2.89 times
            // the area, so the patch keeps about the same colour.
            var (far, wide) = (0.62f * MathF.Sqrt(i), size * (0.8f + 0.5f * Noise.Chance(i, 3)) * (level == 0 ? 1 : 1.7f));
            // The lambda reads i, which the whole loop shares, so the colour is right only if Blob
            // calls it before the next turn.
            made.Blob(
                new(sin * far, 0.32f, cos * far),
                new(wide, wide * 0.7f, wide),
                5,
                3,
                _ => new Skin(biome.Blossoms[i % 3], surface, 0.1f, 0.8f),
                roundNormals: true
            );
        }
        return made.Finish($"Tufts {biome.Name} {surface} {count}.{level}");
    }

    static Mesh Reeds(Biome biome, int level)
    {
        var made = new MeshMaker();
        for (var i = 0; i < (level == 0 ? 16 : 6); i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var foot = new Vector3(sin, 0, cos) * (0.34f * MathF.Sqrt(i));
            // Scaling the foot by 1.7 makes the blades lean outwards, the outer ones more: the
            // first stands upright, the sixteenth starts 1.32 from the middle and ends 2.24 from
            // it.
            var top = foot * 1.7f + new Vector3(0, 1.7f + Noise.Chance(i, 9), 0);
            var side = new Vector3(cos, 0, -sin) * (level == 0 ? 0.13f : 0.3f);
            made.Triangle(
                foot - side - Vector3.UnitY,
                foot + side - Vector3.UnitY,
                top,
                new Skin(Skin.Mix(0x8f9a4a, 0xc9b66a, Noise.Chance(i)), Surface.Leaves)
            );
        }
        return made.Finish($"Reeds {biome.Name}.{level}");
    }

    /// Flat things on the water; they lie at its surface, whatever the ground below.
    static Mesh Rafts(Biome biome, int level, int count, float size, float thick, uint colour)
    {
        var made = new MeshMaker();
        for (var i = 0; i < (level == 0 ? count : count / 2); i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var (far, wide) = (size * 1.9f * MathF.Sqrt(i), size * (0.55f + 0.7f * Noise.Chance(i, 12)) * (level == 0 ? 1 : 1.35f));
            // Height 0 is the water's surface: Woods gives floating plants the level 0 instead of
            // the height of the ground.
            var at = new Vector3(sin * far, 0, cos * far);
            made.Blob(
                at,
                new(wide, thick + 0.05f, wide * 0.8f),
                9,
                4,
                v => new Skin(Skin.Mix(colour, biome.Leaves[i % 3].High, 0.16f * (i % 3) + 0.3f * (1 - v)), Gloss: 0.2f),
                0.5f,
                i
            );
        }
        return made.Finish($"Rafts {biome.Name} {count}.{level}");
    }

    /// Broken plates of ice: level and white above, with a blue edge that goes down under the water.
    static Mesh Floes(Biome biome, int level)
    {
        var made = new MeshMaker();
        for (var i = 0; i < (level == 0 ? 5 : 3); i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var (far, wide, thick) = (4.2f * MathF.Sqrt(i), 1.5f + 2.1f * Noise.Chance(i, 12), 0.28f + 0.3f * Noise.Chance(i, 13));
            var (middle, sides) = (new Vector3(sin * far, 0, cos * far), 6 + i % 3);
            // A corner of the plate, with out3 scaling its distance from the middle. The remainder
            // makes corner number sides the same as corner 0, which closes the ring. The shift of
            // at most 0.7 of a step keeps the corners in order as long as Chance stays within 0 to
            // 1.
            Vector3 Rim(int side, float out3, float y)
            {
                var (s, c) = MathF.SinCos(-(side % sides + 0.7f * Noise.Chance(side % sides, i, 14)) * MathF.Tau / sides);
                return middle
                    + new Vector3(s, 0, c * 0.8f) * (wide * out3 * (0.8f + 0.4f * Noise.Chance(side % sides, i, 15)))
                    + new Vector3(0, y, 0);
            }
            var (snow, ice) = (new Skin(0xf2f8fb, Gloss: 0.2f), new Skin(0x8cc4dc, Gloss: 0.5f));
            for (var side = 0; side < sides; side++)
            {
                made.Triangle(middle + new Vector3(0, thick + 0.08f, 0), Rim(side, 1, thick), Rim(side + 1, 1, thick), snow);
                // Takes the shared edge the other way round from the triangle above, so that both
                // face outwards.
                made.Quad(Rim(side + 1, 1, thick), Rim(side, 1, thick), Rim(side, 1.12f, -0.8f), Rim(side + 1, 1.12f, -0.8f), ice);
            }
        }
        return made.Finish($"Floes {biome.Name}.{level}");
    }

    /// Columns with six sides, broken off at many heights.
    static Mesh Basalt(Biome biome, int level)
    {
        var made = new MeshMaker();
        for (var i = 0; i < (level == 0 ? 9 : 5); i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            // Before chance is added, the middle column is 4.6 high and the ninth 1.24, so the
            // group falls off towards its edge.
            var (far, height) = (0.78f * MathF.Sqrt(i), 4.6f - 0.42f * i + 1.2f * Noise.Chance(i, 17));
            made.Bar(
                new(sin * far, -2.5f, cos * far),
                new(sin * far, height, cos * far),
                0.72f,
                0.68f,
                6,
                new Skin(Skin.Mix(biome.DarkStone, biome.Stone, 0.3f + 0.6f * Noise.Chance(i, 18)), Gloss: 0.12f)
            );
        }
        return made.Finish($"Basalt {biome.Name}.{level}");
    }

    /// <summary>
    /// A single blob whose v sets both the mix of the two stones and the shade, from 0.55 at v = 0
    /// to 1 at v = 1.
    /// </summary>
    static Mesh Rock(Biome biome, int level)
    {
        var made = new MeshMaker();
        made.Blob(
            new(0, 0.2f, 0),
            new(1.1f, 1, 1.3f),
            level == 0 ? 8 : 5,
            level == 0 ? 6 : 3,
            v => new Skin(Skin.Mix(biome.DarkStone, biome.Stone, v), Surface.Land, 0.1f, Shade: 0.55f + 0.45f * v),
            0.5f,
            2
        );
        return made.Finish($"Rock {biome.Name}.{level}");
    }
}
