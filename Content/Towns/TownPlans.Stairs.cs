/*
 * Lays out one harbour town: a walk over the water, a quay with stalls and boats, houses in rows
 * up the terraces, and a pagoda behind them. Stairs holds the whole layout and is run as the Plan
 * of the Temple style. Much of it is placed twice by a loop over side, -1 and 1, which also shifts
 * some heights and angles so that the halves are no exact mirror. Pagoda and MoonBridge give
 * town.Put a builder that draws around the spot passed to it.
 */
namespace Harrowdeep.Content;

static partial class TownPlans
{
    /// Red lanterns up a broad stair between blossoming trees, from the gate in the water to the pagoda on the hill.
    public static void Stairs(HarbourTown town)
    {
        town.Quay();
        town.Walk(new(0, -5), new(0, -41), 3);
        town.Terraces(40, 0, 4.2f);
        Pagoda(town, 0, 52);
        foreach (var side in new[] { -1, 1 })
        {
            town.Houses(
                new(side * 13, 8.5f, 4, 3, 3.4f + side),
                new(side * 23, 8, 3, 3, 5.4f - side, side * 90),
                new(side * 32, 9, 3.4f, 2.8f, 3.4f),
                new(side * 14, 22.5f, 3.2f, 3, 5.2f + side, 90),
                new(side * 24, 23, 4.2f, 3, 3.6f),
                new(side * 33.5f, 22, 2.8f, 2.8f, 4 - side),
                new(side * 18, 36, 4.4f, 3, 3.8f),
                new(side * 28.5f, 35.5f, 3, 2.8f, 4.4f + side, 90)
            );
            for (var i = 0; i < 4; i++)
            {
                var z = 6.5f + i * TownStyle.TerraceDepth;
                town.Tree(side * 7.2f, z + 0.5f, 1.25f, i);
                // The first turn has no lamp. For i = 1 the post stands at z = 16, but its height
                // is read at 20.5, further in, so its foot takes the level of the ground there and
                // not that of its own spot.
                if (i > 0)
                    town.LampPost(new(side * 4.9f, town.Ground(0, z + 1), z - 3.5f), isLight: side > 0 && i < 3, height: 2.2f);
            }
            for (var i = 0; i < 5; i++)
                town.LampPost(new(side * 2.7f, HarbourTown.Deck, -8 - i * 7.5f), isLight: i == 3, height: 2.6f);
            town.Garland(new(side * 2.7f, 5.2f, -8), new(side * 2.7f, 5.2f, -38), 16, isLit: true);
            MoonBridge(town, side * 20, -17, side);
            town.OnPiles(new(side * 32, -19, 3.6f, 3.4f, 3.4f));
            town.Stall(side * 12, 0, 0, 1);
            town.Stall(side * 17, -0.5f, 5, 2);
            town.Stall(side * 26, 0, -6, 4);
            town.Sloop(side * 8, -29 + side * 5, 180 - side * 4, 2 + side);
        }
        town.Crowd(30, new(-30, -3), new(30, 4));
        town.Crowd(12, new(-2.2f, -39), new(2.2f, -8));
        for (var i = 0; i < 6; i++)
            town.Boat(new(i * 8.8f - 22, 0.35f, -9.5f), 80 + 25 * Noise.Chance(i, 9), paint: i + 1);
        town.Lighthouse(58, -34);
    }

    /// Five roofs, each smaller than the one below it.
    static void Pagoda(HarbourTown town, float x, float z) => town.Put(new(x, town.Ground(x, z), z), 0, made =>
        {
            made.Box(new(0, 0.2f, 0), new(9.5f, 1.2f, 9.5f), new Skin(0xcabfc0, Surface.Stone));
            for (var storey = 0; storey < 5; storey++)
            {
                // The first storey starts at 1.4, the top of the stone base (0.2 + 1.2). Walls end
                // at low + 3.4 and the next storey starts at low + 5, so the roof has to close the
                // 1.6 between.
                var (half, low) = (5.6f - storey * 0.85f, 1.4f + storey * 5);
                made.Box(new(0, low + 1.7f, 0), new(half, 1.7f, half), new Skin(storey % 2 == 0 ? 0xb03a36u : 0xfaf0e4));
                foreach (var side in new[] { -1, 1 })
                    made.Box(new(0, low + 1.7f, side * half), new(half * 0.4f, 1, 0.12f), new Skin(0xffc8a0, Surface.Glass, 0.3f, 0.8f));
                Roof(made, half + 3, half - 1, low + 3.2f, 2, storey % 2 == 0 ? 0x3a5a78u : 0x6a3a6a);
            }
            made.Bar(new(0, 27.5f, 0), new(0, 34, 0), 0.55f, 0.06f, 7, gold, false);
            for (var ring = 0; ring < 4; ring++)
                made.Bar(new(0, 29 + ring, 0), new(0, 29.25f + ring, 0), 1.1f - ring * 0.2f, 1.1f - ring * 0.2f, 8, gold);
        });

    /// Curved so that boats pass below it.
    static void MoonBridge(HarbourTown town, float x, float z, int way) => town.Put(new(x, HarbourTown.Deck, z), 0, made =>
        {
            Vector3 Arc(float u, float side, float up) => new((2 * u - 1) * 8.6f, up + 3.2f * MathF.Sin(u * MathF.PI), side);
            made.Sheet(12, 1, (u, v) => Arc(u, 3 * v - 1.5f, 0), boards.Tinted(0.9f));
            foreach (var side in new[] { -1.5f, 1.5f })
            {
                made.Tube(u => Arc(u, side, 1.1f), _ => 0.14f, 10, 5, new Skin(0xc8352c));
                made.Tube(u => Arc(u, side, -0.1f), _ => 0.24f, 10, 5, new Skin(0xc8352c));
                for (var i = 0; i <= 6; i++)
                    made.Bar(Arc(i / 6f, side, -0.2f), Arc(i / 6f, side, 1.4f), 0.13f, 0.13f, 5, new Skin(0xa82a26), false);
            }
            // Its inner end rests on a walk from the quay's stair.
            made.Box(new(-way * 12.6f, 0, 0), new(4.4f, 0.16f, 1.5f), boards);
        });
}
