/*
 * Lays out a harbour by calling the given HarbourTown step by step, with the moles, bastions and
 * piers mirrored about x = 0. Bastion and BellTower place their landmarks through town.Put, whose
 * callback builds a mesh round an origin of its own, while Clear, Solidify and Lamps take town
 * coordinates. A landmark's place is therefore used more than once, and those uses must agree. The
 * skins iron and gold and the method Roof belong to the same partial class and are shared with
 * other plans.
 */
namespace Harrowdeep.Content;

static partial class TownPlans
{
    /// Grey houses that huddle behind two arms of stone; between the storms the bell tower calls the boats in.
    public static void Haven(HarbourTown town)
    {
        town.Quay(30);
        town.Mole(2.6f, 4.2f, new(-42, 0), new(-46, -14), new(-42, -28), new(-31, -39), new(-14, -44));
        town.Mole(2.6f, 4.2f, new(42, 0), new(46, -14), new(42, -28), new(31, -39), new(14, -44));
        // The moles end at x = -14 and 14, z = -44, and the bastions sit on those ends. Each
        // blocks 4.5 to either side of its centre, so the way in runs from x = -8.5 to 8.5; moving
        // a bastion changes its width.
        foreach (var x in new[] { -13, 13 })
            Bastion(town, x, -44);
        BellTower(town, 0, 17);
        // csharpier-ignore
        town.Houses(
            new(-27, 8, 4, 2.8f, 3.2f, 8), new(-18, 8.5f, 3, 3, 5, 90), new(-10, 7.5f, 3.4f, 2.6f, 3.2f, 4), new(10, 7.5f, 3.4f, 2.6f, 3.2f, -4), new(18.5f, 8.5f, 3, 3, 5, 90), new(27, 8, 3.6f, 2.8f, 3.2f, -8),
            new(-31, 18, 3.2f, 2.8f, 3.2f, 30), new(-22, 20, 3.6f, 2.6f, 3.2f, 14), new(-13, 21, 3, 2.8f, 4.8f, 100), new(13, 21, 3.4f, 2.8f, 3.2f, -10), new(22, 20, 3, 2.8f, 4.8f, 80), new(31, 18, 3.6f, 2.6f, 3.2f, -30),
            new(-17, 32, 3.6f, 2.6f, 3.2f, 20), new(-6, 33, 3, 2.8f, 3.2f, 90), new(6, 34, 3.6f, 2.6f, 3.2f), new(17, 32, 3.4f, 2.6f, 3.2f, -20));
        town.Pier(-16, 20, 2);
        town.Pier(16, 20, 2);
        foreach (
            var (x, z, turn) in new[]
            {
                (-11f, -17f, 5f),
                (-21.5f, -19, 180),
                (11, -18, 178),
                (21.5f, -16, 3),
                (-30, -22, 40),
                (31, -24, -40),
            }
        )
            town.Sloop(x, z, turn, (int)(50 + z));
        for (var i = 0; i < 7; i++)
            town.Boat(new(i * 4.4f - 13, 0.35f, -9), 86 + 20 * Noise.Chance(i, 4), paint: i * 3 + 3);
        town.Stalls(-12, 12, 4, -0.5f);
        town.Crane(27, -1);
        town.Crowd(22, new(-28, -3), new(28, 3));
    }

    /// It guards the way in with a fire.
    static void Bastion(HarbourTown town, float x, float z)
    {
        town.Put(new(x, 0, z), 0, made =>
        {
            var wall = new Skin(town.Style.Masonry, Surface.Stone, 0.08f);
            made.Bar(new(0, -5, 0), new(0, 9, 0), 4.4f, 3.9f, 12, wall);
            made.Bar(new(0, 9, 0), new(0, 10, 0), 4.5f, 4.5f, 12, wall.Tinted(1.2f));
            // Ten steps of 0.628 come to 6.28, just short of a full turn, so the blocks stand
            // evenly. The same angle turns each block to face outwards.
            for (var i = 0; i < 10; i++)
                made.Box(new(MathF.Sin(i * 0.628f) * 4, 10.6f, MathF.Cos(i * 0.628f) * 4), new(0.55f, 0.7f, 0.4f), wall, i * 0.628f);
            made.Bar(new(0, 10, 0), new(0, 11.6f, 0), 0.8f, 1.5f, 8, iron);
            made.Blob(new(0, 12.4f, 0), new(1.2f, 1.7f, 1.2f), 8, 6, _ => new Skin(0xffb040, Surface.Glass, 0.1f, 1), 0.4f, 6);
        });
        town.Solidify(x, z, 4.5f, 4.5f);
        town.Lamps.Add(new(x, 14, z));
    }

    static void BellTower(HarbourTown town, float x, float z)
    {
        town.Clear(x, z + 4, 14);
        town.Put(new(x, town.Ground(x, z), z), 0, made =>
        {
            var wall = new Skin(0x8d969c, Surface.Stone, 0.08f);
            House.Build(made, town.Style, new(0, 0, 8), MathF.PI / 2, new(7, 4.4f, 6), 0xa6acac, 0x4f9a8c, 9);
            // Box takes a centre and half sizes: 9 with 10.5 runs from -1.5 to 19.5. The foot is
            // sunk, and the slab above, which starts at 19.35, overlaps the top.
            made.Box(new(0, 9, 0), new(3.6f, 10.5f, 3.6f), wall);
            foreach (var side in new[] { -1, 1 })
            foreach (var end in new[] { -1, 1 })
            {
                made.Box(new(side * 3.6f, 6, end * 3.6f), new(0.7f, 7.5f, 0.7f), wall.Tinted(0.85f));
                made.Box(new(side * 3, 22, end * 3), new(0.6f, 2.6f, 0.6f), wall);
            }
            made.Box(new(0, 19.7f, 0), new(4.1f, 0.35f, 4.1f), wall.Tinted(1.2f));
            made.Bar(new(0, 20.2f, 0), new(0, 23.4f, 0), 2, 0.8f, 10, gold.Tinted(0.8f));
            Roof(made, 4.8f, 0.2f, 24.4f, 8, 0x4f9a8c);
            made.Bar(new(0, 32, 0), new(0, 39, 0), 0.22f, 0.05f, 5, iron, false);
            made.Blob(new(0, 39, 0), new(0.5f, 0.5f, 0.5f), 7, 5, _ => new Skin(0xbfe6ff, Surface.Glass, 0.4f, 1));
            foreach (var side in new[] { -1, 1 })
                made.Box(new(0, 13, side * 3.65f), new(1.5f, 1.5f, 0.1f), new Skin(town.Style.Lamp, Surface.Glass, 0.3f, 0.8f));
            made.Box(new(0, 1.5f, -3.7f), new(1, 1.6f, 0.1f), new Skin(0x3a2f28, Surface.Planks));
        });
        // Added outside the callback, so the ground height has to be put in by hand.
        town.Lamps.Add(new(x, town.Ground(x, z) + 14, z - 7));
    }
}
