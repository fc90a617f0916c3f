/*
 * Furnishes the town with stalls, people, goods, lamps, tents, trees and fires. A method takes a
 * place in town coordinates, finds its footing from `Ground`, often with a lower limit near `Deck`
 * so that things can stand on boards, and adds simple shapes to `made`. Variety comes from a
 * number that the caller passes or a loop counts, used as a remainder or as a key for `Noise`;
 * where it picks a colour it must not be negative. `Lamps` is filled here only by `LampPost` and
 * `Bonfire`; a garland's lanterns are drawn but not listed.
 */
namespace Harrowdeep.Content;

/// What brings a quay to life for few triangles.
sealed partial class HarbourTown
{
    /// <summary>
    /// `Crowd` and `Bonfire` pick with a fixed `% 5`, so removing a colour here would make them
    /// index past the end.
    /// </summary>
    static readonly uint[] shirts = [0xd8d2c0, 0x9c2f28, 0x31537a, 0xc7a05a, 0x5a7f4a];

    public void Stalls(float from, float to, int count, float z)
    {
        // The half puts each stall in the middle of its share: four between -10 and 10 stand at
        // -7.5, -2.5, 2.5 and 7.5 along the quay. A count of zero makes none and never divides.
        for (var i = 0; i < count; i++)
            Stall(Noise.Lerp(from, to, (i + 0.5f) / count), z - Noise.Chance(i, 21) * 1.6f, (0.5f - Noise.Chance(i, 22)) * 18, i);
    }

    /// A table under a striped awning.
    public void Stall(float x, float z, float turn, int i) => Put(new(x, MathF.Max(Ground(x, z), 2.3f), z), turn, made =>
        {
            // Coordinates are now the stall's own: -z is its front, where the awning hangs lowest.
            foreach (var side in new[] { -1.3f, 1.3f })
            foreach (var end in new[] { -0.8f, 0.8f })
                made.Bar(new(side, 0, end), new(side, 2.1f, end), 0.07f, 0.07f, 4, new Skin(0x6b4a2e), false);
            for (var stripe = 0; stripe < 5; stripe++)
            {
                // Five stripes of 0.6 run from -1.5 to 1.5. An odd number gives both outer edges
                // the coloured cloth. The fixed `% 5` below needs at least five awning colours in
                // the style.
                var left = stripe * 0.6f - 1.5f;
                made.Quad(
                    new(left + 0.6f, 1.9f, -1.25f),
                    new(left, 1.9f, -1.25f),
                    new(left, 2.6f, 1),
                    new(left + 0.6f, 2.6f, 1),
                    new Skin(stripe % 2 == 0 ? Style.Awnings[i % 5] : 0xf1e8d4u)
                );
            }
            made.Box(new(0, 0.5f, -0.2f), new(1.2f, 0.5f, 0.5f), boards with { Rgb = 0x9a6f42 });
            // The table's top is at 1, so heaps centred at 1.08 with a half height of 0.16 sink
            // into it a little and don't float.
            for (var heap = 0; heap < 4; heap++)
                made.Blob(new(heap * 0.6f - 0.9f, 1.08f, -0.2f), new(0.24f, 0.16f, 0.3f), 5, 4, _ => new Skin(
                    Style.Awnings[(i + heap) % 5]
                ));
        });

    /// People somewhere between two corners, on the ground or on boards.
    public void Crowd(int count, Vector2 from, Vector2 to)
    {
        for (var i = 0; i < count; i++)
        {
            // The keys 31 and 32 keep x and z from following the same draw, which would line
            // people up on a diagonal. The corner is a key too, so crowds that start elsewhere are
            // spread differently.
            var (x, z) = (
                Noise.Lerp(from.X, to.X, Noise.Chance(i, 31, (int)from.X)),
                Noise.Lerp(from.Y, to.Y, Noise.Chance(i, 32, (int)from.Y))
            );
            // Whoever would stand lower than 2.5 is lifted to it, with no test for boards, so over
            // water both corners must lie within a walk.
            People.Stand(made, new(x, MathF.Max(Ground(x, z), Deck + 0.15f), z), shirts[i % 5]);
        }
    }

    /// A few crates, or barrels.
    public void Goods(float x, float z, int seed)
    {
        // One height, measured at the first piece, serves all three; on a steep slope the others
        // would not follow the ground.
        var foot = MathF.Max(Ground(x, z), Deck + 0.1f);
        for (var i = 0; i < 3; i++)
        {
            // Two stand 1.15 apart along z, and the third lies on top, near the middle between
            // them.
            var at = i == 2 ? new Vector3(x + 0.1f, foot + 1.1f, z + 0.5f) : new Vector3(x, foot, z + i * 1.15f);
            if (seed % 2 == 0)
                made.Box(
                    at + new Vector3(0, 0.5f, 0),
                    new(0.5f, 0.5f, 0.5f),
                    boards with
                    {
                        Rgb = i % 2 == 0 ? 0xb98a4e : 0x8a5b35u,
                    },
                    0.3f * (seed + i)
                );
            else
                made.Bar(at, at + new Vector3(0, 1.1f, 0), 0.46f, 0.46f, 7, boards with { Rgb = i % 2 == 0 ? 0x7a4f2e : 0x94683eu });
        }
    }

    /// Only a few of them light up what is near.
    public void LampPost(Vector3 foot, bool isLight = false, float height = 3.4f)
    {
        // The foot must be in town coordinates for a post that gives light. Inside `Put` the
        // drawing would be moved, but the entry in `Lamps` would not.
        var top = foot + new Vector3(0, height, 0);
        made.Bar(foot, top, 0.1f, 0.1f, 5, plain, false);
        made.Box(top + new Vector3(0, 0.2f, 0), new(0.26f, 0.36f, 0.26f), lamp);
        // The glass above looks the same either way; only this entry marks a place that shines.
        if (isLight)
            Lamps.Add(top);
    }

    /// A rope with flags by day, or with lanterns.
    public void Garland(Vector3 from, Vector3 to, int count, bool isLit = false)
    {
        // The sag is a parabola, zero at both ends and 0.12 of the distance in the middle: a rope
        // of 20 hangs 2.4 lower at q = 0.5 and 1.8 lower at q = 0.25.
        Vector3 At(float q) =>
            Vector3.Lerp(from, to, q) - new Vector3(0, 0.12f * Vector3.Distance(from, to) * (1 - (2 * q - 1) * (2 * q - 1)), 0);
        for (var i = 0; i < count; i++)
        {
            // The cast matters: whole numbers would divide to 0 and every piece would start at
            // `from`. The end of one piece is the start of the next, so the rope has no gaps.
            Vector3 a = At(i / (float)count),
                b = At((i + 1f) / count),
                middle = (a + b) / 2;
            made.Rope(a, b, 0.04f);
            var colour = Style.Awnings[i % Style.Awnings.Length];
            if (isLit)
                made.Blob(middle - new Vector3(0, 0.4f, 0), new(0.48f, 0.58f, 0.48f), 6, 4, _ => new Skin(
                    i % 3 == 0 ? colour : Style.Lamp,
                    Surface.Glass,
                    0.3f,
                    0.95f
                ));
            else
                made.Triangle(
                    Vector3.Lerp(a, b, 0.1f),
                    Vector3.Lerp(a, b, 0.9f),
                    middle + new Vector3(0.4f, -1.3f, -0.4f),
                    new Skin(colour)
                );
        }
    }

    /// <summary>
    /// Heights are fixed and `Ground` isn't asked, so it has to stand at deck level: the cabin's
    /// floor is at 2.4. The arm reaches 8 towards the sea.
    /// </summary>
    public void Crane(float x, float z)
    {
        var wood = boards with { Rgb = 0x7a5535 };
        made.Box(new(x, 4.6f, z), new(1.2f, 2.2f, 1.2f), wood);
        made.Bar(new(x, 6.6f, z), new(x - 1, 12.5f, z - 8), 0.3f, 0.18f, 6, wood with { Surface = Surface.Plain });
        // Ends at 6, just inside the crate, whose top is at 6.1.
        made.Bar(new(x - 1, 12.4f, z - 8), new(x - 1, 6, z - 8), 0.05f, 0.05f, 4, new Skin(0x2a2019));
        made.Box(new(x - 1, 5.4f, z - 8), new(0.8f, 0.7f, 0.8f), boards with { Rgb = 0xb98a4e });
    }

    /// A tree that someone planted.
    public void Tree(float x, float z, float size, int kind)
    {
        var (foot, leaves) = (Ground(x, z), land.Biome.Leaves[kind % 3]);
        // Starts half a metre under the ground so that no gap shows on a slope.
        made.Bar(new(x, foot - 0.5f, z), new(x, foot + 2.4f * size, z), 0.3f * size, 0.2f * size, 5, plain with { Rgb = 0x5f4434 }, false);
        for (var i = 0; i < 3; i++)
        {
            // 2.1 radians is about a third of a turn, so the three crowns surround the trunk;
            // `kind` turns the whole group.
            var (sin, cos) = MathF.SinCos(i * 2.1f + kind);
            made.Blob(
                new(x + sin * size, foot + (3.2f + 0.5f * (i % 2)) * size, z + cos * size),
                new Vector3(1.6f, 1.3f, 1.6f) * size,
                8,
                5,
                v => new Skin(Skin.Mix(leaves.Low, leaves.High, Noise.Step(0.1f, 0.9f, v)), Surface.Leaves, Shade: Noise.Lerp(0.5f, 1, v)),
                0.35f,
                i + kind * 5,
                roundNormals: true
            );
        }
    }

    /// Cloth of two colours round a pole.
    public void Tent(float x, float z, float radius, int kind)
    {
        // `Clear` wants the town's coordinates, not those inside `Put`. The 1.5 more than covers
        // the roof's overhang of 0.12 of the radius for tents of this size.
        Clear(x, z, radius + 1.5f);
        Put(new(x, Ground(x, z), z), kind * 40, made =>
        {
            for (var wedge = 0; wedge < 10; wedge++)
            {
                // Corner n of ten, 36 degrees apart. Corner 10 falls on corner 0, which closes the
                // ring for the last wedge.
                Vector3 Round(int n, float wide, float y) =>
                    new(MathF.Sin(n * MathF.Tau / 10) * wide, y, MathF.Cos(n * MathF.Tau / 10) * wide);
                var cloth = new Skin(wedge % 2 == 0 ? Style.Awnings[kind % 5] : 0xd8c8a8u, Surface.Sail);
                // The wedge without a wall is the way in. It spans 144 to 180 degrees, so before
                // the tent is turned it looks almost straight to -z.
                if (wedge != 4)
                    made.Quad(
                        Round(wedge + 1, radius, 0),
                        Round(wedge, radius, 0),
                        Round(wedge, radius, 1.7f),
                        Round(wedge + 1, radius, 1.7f),
                        cloth.Tinted(0.9f)
                    );
                // The roof's edge is wider than the wall and 0.1 lower than its top, which hides
                // the seam between them.
                made.Triangle(Round(wedge + 1, radius * 1.12f, 1.6f), Round(wedge, radius * 1.12f, 1.6f), new(0, 1.7f + radius, 0), cloth);
            }
            made.Bar(new(0, 1.6f + radius, 0), new(0, 3 + radius, 0), 0.08f, 0.05f, 4, plain, false);
            made.Triangle(
                new(0, 3 + radius, 0),
                new(0, 2.2f + radius, 0),
                new(1.6f, 2.6f + radius, 0.2f),
                new Skin(Style.Awnings[(kind + 1) % 5])
            );
        });
    }

    /// A pole with the town's colours.
    public void Flag(Vector3 foot, float turn, float height, uint colour, uint stripe) => Put(foot, turn, made =>
        {
            made.Bar(default, new(0, height, 0), 0.2f, 0.1f, 6, new Skin(0xf1e8d4), false);
            made.Blob(new(0, height, 0), new(0.3f, 0.3f, 0.3f), 6, 4, _ => new Skin(0xe8c15a, Gloss: 0.8f));
            for (var band = 0; band < 3; band++)
            {
                // Each band starts where the one above ends: a height of 9 gives 8.7, 7.55 and
                // 6.4. Droop and wave depend on u alone, so the seams stay closed as the cloth
                // bends.
                var top = height - 0.3f - band * 1.15f;
                made.Sheet(
                    8,
                    1,
                    (u, v) => new(0.2f + u * 5.4f, top - v * 1.15f - u * 0.5f, 0.5f * MathF.Sin(u * 6)),
                    new Skin(band == 1 ? stripe : colour)
                );
            }
        });

    /// Logs that burn, and who sits round them.
    public void Bonfire(float x, float z)
    {
        // Without the lower limit at deck height that `Goods` and `Crowd` use, so a fire belongs
        // on land.
        var foot = Ground(x, z);
        Clear(x, z, 7);
        // All six logs lean to one point, 1.3 above the ground.
        for (var i = 0; i < 6; i++)
            made.Bar(
                new(x + MathF.Sin(i) * 1.1f, foot, z + MathF.Cos(i) * 1.1f),
                new(x, foot + 1.3f, z),
                0.16f,
                0.12f,
                5,
                boards.Tinted(0.5f),
                false
            );
        made.Blob(
            new(x, foot + 1.1f, z),
            new(0.7f, 1.3f, 0.7f),
            7,
            5,
            v => new Skin(Skin.Mix(0xffc040, 0xff5a1f, v), Surface.Glass, 0.1f, 1),
            0.4f,
            3
        );
        // Six steps of 1.05 radians make almost exactly a full turn, so the circle of people
        // closes evenly.
        for (var i = 0; i < 6; i++)
            People.Stand(made, new(x + MathF.Sin(i * 1.05f) * 2.6f, foot, z + MathF.Cos(i * 1.05f) * 2.6f), shirts[i % 5]);
        Lamps.Add(new(x, foot + 2, z));
    }
}
