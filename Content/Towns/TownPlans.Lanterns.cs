/*
 * Lays out a harbour on piles round one tall lantern tower, the hub of the plan: walks lead to its
 * floor and lit garlands run from it to posts. Lanterns sets the tower's centre once, passes it to
 * GreatLantern and uses it again for the garlands. Plots over the water, with negative z, go to
 * OnPiles, and those on land go to Houses. GreatLantern builds the mesh and adds its lamps in town
 * coordinates. Roof is a general helper for four-sided roofs, which BellTower uses as well.
 */
namespace Harrowdeep.Content;

static partial class TownPlans
{
    /// Crooked houses on piles with canals between them, all strung to one great lantern.
    public static void Lanterns(HarbourTown town)
    {
        var tower = new Vector2(0, -27);
        town.Quay(24);
        // The tower's floor runs from z = -20.5 to -33.5. This walk ends at -21 and the one out to
        // (0, -52) starts at -33, so each overlaps the floor by 0.5.
        town.Walk(new(0, -5), new(0, -21), 2.2f);
        town.Walk(new(-38, -18), new(-5, -19), 1.5f);
        town.Walk(new(5, -19), new(38, -17), 1.5f);
        town.Walk(new(-33, -37), new(-5, -34), 1.5f);
        town.Walk(new(5, -34), new(33, -38), 1.5f);
        town.Walk(new(-34, -19), new(-30, -36), 1.2f);
        town.Walk(new(34, -18), new(30, -37), 1.2f);
        town.Walk(new(0, -33), new(0, -52), 2);
        GreatLantern(town, tower);
        foreach (
            var plot in new Plot[]
            {
                new(-33, -12, 2.8f, 3.2f, 5.4f, 90),
                new(-24, -12.5f, 3.2f, 2.6f, 3.2f, 4),
                new(-14, -12.5f, 2.8f, 2.6f, 5.6f, -6),
                new(13, -12, 3, 2.6f, 3.2f, 8),
                new(22, -11.5f, 2.8f, 2.8f, 5.6f, 90),
                new(32, -11, 3.4f, 2.6f, 3.2f, -5),
                new(-23, -25, 3, 2.8f, 3.4f, 86),
                new(-14.5f, -26, 2.4f, 2.8f, 5.4f),
                new(14.5f, -26, 2.8f, 2.8f, 3.2f, 94),
                new(23, -26.5f, 2.6f, 2.6f, 5.8f, 5),
                new(-26, -43, 3.4f, 2.6f, 5.4f, -8),
                new(-15, -41.5f, 2.6f, 2.8f, 3, 88),
                new(15, -41.5f, 3, 2.6f, 5.4f, 6),
                new(25, -44, 2.8f, 3, 3.2f, 92),
                new(-41, -28, 2.8f, 2.6f, 3.2f, 80),
                new(41, -27, 2.6f, 2.8f, 5, 100),
            }
        )
            town.OnPiles(plot);
        town.Houses(
            new(-17, 7, 3.4f, 3, 5.4f),
            new(-7, 9, 3, 2.8f, 3.4f, 90),
            new(6, 8, 4, 3, 3.4f),
            new(16, 9, 3, 3, 5.6f, 90),
            new(-11, 20, 3.6f, 2.8f, 3.4f, 12),
            new(2, 21, 3, 3, 5.2f, 90),
            new(12, 20, 3, 2.6f, 3.4f, -10)
        );
        // The four posts further than 30 from the middle pass isLight as true, the other three as
        // false, but all seven get a lit garland. Its upper end, at 17.5, lies inside the tower's
        // globe.
        foreach (var (x, z) in new[] { (-38f, -18f), (38, -17), (-33, -37), (33, -38), (-18, -4), (18, -4), (0, -52) })
        {
            town.LampPost(new(x, HarbourTown.Deck, z), isLight: MathF.Abs(x) > 30, height: 6);
            town.Garland(new(tower.X, 17.5f, tower.Y), new(x, 8.4f, z), 11, isLit: true);
        }
        for (var i = 0; i < 9; i++)
        {
            var (x, z) = (i * 9.3f - 37, i % 2 == 0 ? -22 : -31.5f);
            // Drops i = 4 alone, whose x of 0.2 falls on the tower's floor. The other eight boats
            // are at least 9.1 from the middle.
            if (MathF.Abs(x) < 8)
                continue;
            town.Boat(new(x, 0.35f, z), 80 + 30 * Noise.Chance(i, 5), 1.1f, i);
            town.LampPost(new(x + 1.9f, 0.5f, z), height: 1.1f);
        }
        // These start above the posts set at x = -18 and 18, z = -4 in the list above, so move
        // both together.
        foreach (var x in new[] { -18, 18 })
            town.Garland(new(x, 8.4f, -4), new(x * 0.3f, 9.5f, 14), 9, isLit: true);
        for (var i = 0; i < 5; i++)
            town.LampPost(new(i * 9 - 18, town.Ground(i * 9 - 18, 14), 14 + i % 2 * 3), isLight: i % 4 == 1);
        town.Stalls(-20, 20, 5, -0.4f);
        town.Crowd(18, new(-22, -3), new(22, 3));
        town.Crowd(12, new(-35, -19.3f), new(-7, -18));
        town.Crowd(12, new(7, -35), new(30, -34));
        town.Lighthouse(58, -34);
    }

    /// Paper and copper, as high as a ship's mast: every boat of the mire finds home by it.
    static void GreatLantern(HarbourTown town, Vector2 at)
    {
        town.Walk(at - new Vector2(0, 6.5f), at + new Vector2(0, 6.5f), 6.5f);
        var light = new Skin(town.Style.Lamp, Surface.Glass, 0.3f, 1);
        town.Put(new(at.X, HarbourTown.Deck, at.Y), 0, made =>
        {
            foreach (var x in new[] { -1, 1 })
            foreach (var z in new[] { -1, 1 })
                made.Bar(new(x * 4.6f, 0, z * 4.6f), new(x * 2, 11, z * 2), 0.42f, 0.34f, 6, boards.Tinted(0.55f), false);
            // The legs lean from 4.6 in to 2 over a height of 11, so at 2.6, 5.8 and 9 they stand
            // at about 3.99, 3.23 and 2.47. The floors' half sizes of 4, 3.25 and 2.5 shrink to
            // meet them.
            for (var i = 0; i < 3; i++)
                made.Box(new(0, 2.6f + i * 3.2f, 0), new(4 - i * 0.75f, 0.18f, 4 - i * 0.75f), boards.Tinted(0.6f));
            Roof(made, 5.4f, 2.2f, 3.4f, 1.6f, 0x35685f);
            made.Blob(new(0, 15.6f, 0), new(5, 4.5f, 5), 20, 12, v => light with { Rgb = Skin.Mix(0xff8a2a, 0xffdc8a, v) });
            for (var i = 0; i < 5; i++)
            {
                // The hoops follow an ellipse a little wider than the globe, with radii of about
                // 3.69, 4.79, 5.1, 4.79 and 3.69. The spacing of 1.55 is 4.5 / 2.9, which keeps
                // heights and radii in step. A sixth hoop would put 3 / 2.9 under the root, which
                // gives NaN.
                var ring = MathF.Sqrt(1 - MathF.Pow((i - 2) / 2.9f, 2)) * 5.1f;
                made.Bar(new(0, 12.5f + i * 1.55f, 0), new(0, 12.62f + i * 1.55f, 0), ring, ring, 20, new Skin(0x7a3a1c), false);
            }
            made.Bar(new(0, 19.5f, 0), new(0, 21.3f, 0), 2.5f, 0.2f, 10, new Skin(0xb0402a, Surface.Tiles));
            made.Bar(new(0, 21, 0), new(0, 23.6f, 0), 0.35f, 0.05f, 6, gold, false);
        });
        town.Lamps.Add(new(at.X, 17, at.Y));
        town.Lamps.Add(new(at.X, 7, at.Y - 8));
    }

    /// Four sides that sweep up at their corners.
    static void Roof(MeshMaker made, float half, float top, float low, float height, uint colour)
    {
        // One side, made at -z, is turned into four. u runs along the eave and v from eave to top.
        // The lift is 0.9 at the eave's corners and falls to 0 at its middle and along the top; it
        // is equal at u = 0 and u = 1, so neighbouring sides meet.
        for (var side = 0; side < 4; side++)
            made.In(Matrix4x4.CreateRotationY(side * MathF.PI / 2), () =>
                made.Sheet(
                    6,
                    3,
                    (u, v) =>
                        new(
                            (2 * u - 1) * Noise.Lerp(half, top, v),
                            low + height * MathF.Pow(v, 1.4f) + MathF.Pow(MathF.Abs(2 * u - 1), 3) * 0.9f * (1 - v),
                            -Noise.Lerp(half, top, v)
                        ),
                    new Skin(colour, Surface.Tiles)
                )
            );
    }
}
