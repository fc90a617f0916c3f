/*
 * Lays out a terraced harbour town round the line x = 1, on which the terraces, fountain and domed
 * church are centred, then furnishes the piers, the beach and the mole. Home makes the calls and
 * hands each landmark its place; Minster, SignalMast and Fountain each build a mesh inside
 * town.Put, round an origin of their own. Minster and the beached boats read town.Ground as they
 * are placed, so whatever shapes the ground must come before them. The skins boards, iron and gold
 * also serve the other plans of the class.
 */
namespace Harrowdeep.Content;

/// The plans of the regions' harbours: each a place of its own, with something that one knows it by from far away.
static partial class TownPlans
{
    /// <summary>
    /// C# sets no order for static initialisers across the declarations of a partial class, so a
    /// static field in another declaration must not be built from these. Use inside methods is
    /// fine.
    /// </summary>
    static readonly Skin boards = new(0xa07548, Surface.Planks, 0.1f),
        iron = new(0x2c3442, Gloss: 0.5f),
        gold = new(0xe8bf58, Gloss: 0.85f);

    /// White houses on three steps of a hill, a clock tower over the stairs, and a mole that leads to the signal mast.
    public static void Home(HarbourTown town)
    {
        town.Quay();
        town.Pier(-17, 42, 2.6f);
        town.Pier(14, 31, 2.4f);
        SaltyLantern(town, 17, -46);
        town.Walk(new(-25, -47.5f), new(-9, -47.5f), 2.6f);
        town.Terraces(38, 1, 3.4f);
        Minster(town, 1, 31.5f);
        Fountain(town, 1, 4.5f);
        // csharpier-ignore
        town.Houses(
            new(-29, 7.5f, 4.6f, 3.2f, 5.6f, 90), new(-20, 8, 3.4f, 3, 3.6f), new(-12, 8.5f, 3, 3.2f, 7.4f, 90), new(12, 8.5f, 3.2f, 3, 5.6f, 90), new(20.5f, 8, 4, 3.2f, 3.8f), new(30, 8, 5, 3.6f, 6.2f, 90),
            new(-30, 22.5f, 3.4f, 2.9f, 3.5f), new(-21, 23, 3, 3, 6, 90), new(-12.5f, 22.5f, 3.6f, 3, 3.6f), new(11, 23, 3, 2.9f, 3.6f, 90), new(19, 22.5f, 3.8f, 3, 5.8f), new(28.5f, 23, 3, 3, 3.6f, 90),
            new(-25, 36, 3.4f, 3, 5.6f, 90), new(-15.5f, 35.5f, 3.8f, 2.9f, 3.6f), new(14.5f, 36, 3.2f, 3, 5.6f, 90), new(23.5f, 35.5f, 3.6f, 2.9f, 3.6f),
            new(-12, 49, 3.4f, 3, 3.6f), new(1, 50, 5, 3.4f, 6), new(14, 49, 3.2f, 2.9f, 3.6f, 90));
        // x + z + 40 keeps the last argument positive and different for each tree: the one at
        // (-34, 13) gets 19, the one at (35.5, 18) gets 93.
        foreach (
            var (x, z, size) in new[]
            {
                (-6.5f, 5, 0.8f),
                (8, 5, 0.8f),
                (-6.5f, 24, 0.9f),
                (7, 21, 0.9f),
                (-7, 38, 1),
                (8.5f, 39, 1),
                (-34, 13, 1),
                (35.5f, 18, 1.1f),
            }
        )
            town.Tree(x, z, size, (int)(x + z + 40));
        town.Stalls(-31, 10, 8, -0.4f);
        town.Crane(27, -1);
        town.Crowd(34, new(-31, -3), new(31, 4));
        town.Crowd(9, new(-19, -44), new(-15, -8));
        town.Crowd(9, new(12.3f, -36), new(15.7f, -8));

        // Fishers live on the beach behind the mole.
        town.Houses(new(40, 7, 2.8f, 2.4f, 3, 70), new(45.5f, 13, 3, 2.6f, 3.2f, 30), new(52, 8, 2.4f, 2.2f, 2.8f, -20));
        for (var i = 0; i < 4; i++)
            town.Boat(new(36.5f + i * 2.6f, town.Ground(36.5f + i * 2.6f, 0.5f) + 0.65f, 0.5f - i * 0.6f), 10 + i * 9, 1.1f, i + 1);

        // What a new captain sees first: boats between the piers, flags over them, and the mole.
        town.Mole(2.1f, 2.4f, new(44, 3), new(53, -5), new(58, -17), new(58.5f, -28));
        town.Crowd(6, new(57, -26), new(59, -14));
        SignalMast(town, 58, -34);
        // The first two posts follow the slant of the mole, at (47, 0) and (52, -4.5). From i = 2
        // on, x stays at 58.3 and z goes to -14, -21 and -28, along the straight end.
        for (var i = 0; i < 5; i++)
            town.LampPost(new(i < 2 ? 47 + i * 5 : 58.3f, 2.5f, i < 2 ? 0 - i * 4.5f : 0 - i * 7), height: 3);
        town.OnPiles(new(25, -15, 3, 2.6f, 3.2f, 90));
        town.Walk(new(25, -11), new(25, -5.5f), 0.9f);
        town.OnPiles(new(33.5f, -13, 2.4f, 2.8f, 2.8f));
        town.Walk(new(33.5f, -9), new(33.5f, -4), 0.9f);
        foreach (var (x, z, turn) in new[] { (9.4f, -17, 4), (8.6f, -28.5f, 176), (-11.5f, -24, 3), (19.4f, -26, 184), (-22.6f, -14, 178) })
            town.Sloop(x, z, turn, (int)(20 - z));
        town.Sloop(-23.4f, -32, 3, 0, 1.7f);
        town.Flag(new(-10.5f, HarbourTown.Deck, -48.5f), -90, 12, 0x2f6f9c, 0xf0c45a);
        town.House(new(-22.3f, -47.5f, 1.9f, 1.7f, 2.5f), HarbourTown.Deck);
        for (var i = 0; i < 6; i++)
            town.Boat(new(i * 3.4f - 9, 0.35f, -9.5f - 3 * (i % 2)), 70 + 40 * Noise.Chance(i, 8), paint: i);
        // Each row has posts at z = -6, -16, -26 and -36. A garland runs from the post before to
        // this one, so the first post starts none. In the row at x = 16.1 the last post stands on
        // the tavern's boards, which begin at -46 + 12 = -34.
        foreach (var x in new[] { -19.3f, 16.1f })
            for (var i = 0; i < 4; i++)
            {
                town.LampPost(new(x, HarbourTown.Deck, -6 - i * 10), height: 5);
                if (i > 0)
                    town.Garland(new(x, 7.2f, 4 - i * 10), new(x, 7.2f, -6 - i * 10), 7);
            }
    }

    /// The only blue roofs of the town: dome, nave and a tower whose clock the ships set theirs by.
    static void Minster(HarbourTown town, float x, float z) => town.Put(new(x, town.Ground(x, z), z), 0, made =>
        {
            Skin wall = new(0xfaf4e6, Surface.Stone, 0.08f),
                blue = new(0x2f6f9c, Surface.Tiles, 0.3f),
                face = new(0xffdf9a, Surface.Glass, 0.3f, 0.6f);
            // House.Build takes its turn in radians, whereas town.Put and the plots take degrees.
            House.Build(made, town.Style, new(0, 0, 2), MathF.PI / 2, new(8, 4.2f, 6.4f), 0xfaf4e6, 0x2f6f9c, 77);
            made.Bar(new(0, 5, 5), new(0, 11, 5), 4.6f, 4.6f, 14, wall, false);
            made.Bar(new(0, 10.8f, 5), new(0, 11.5f, 5), 5, 5, 14, wall.Tinted(0.92f));
            made.Blob(new(0, 11.4f, 5), new(4.7f, 5, 4.7f), 18, 10, _ => blue, roundNormals: true);
            // The dome's top is at 11.4 + 5 = 16.4, so the spike starts at 16.2 to leave no gap.
            // The tower's slab, spire and tip overlap in the same way.
            made.Bar(new(0, 16.2f, 5), new(0, 19, 5), 0.5f, 0.06f, 6, gold, false);
            foreach (var side in new[] { -1, 1 })
            {
                made.Box(new(side * 5.6f, 3, -4), new(1.9f, 4, 1.9f), wall);
                made.Bar(new(side * 5.6f, 7, -4), new(side * 5.6f, 10, -4), 2.8f, 0.05f, 4, blue);
            }
            made.Box(new(0, 9, -6.5f), new(2.4f, 10.5f, 2.4f), wall);
            made.Box(new(0, 19.6f, -6.5f), new(2.9f, 0.3f, 2.9f), wall.Tinted(0.92f));
            made.Bar(new(0, 19.8f, -6.5f), new(0, 27, -6.5f), 3.9f, 0.05f, 4, blue);
            made.Bar(new(0, 26.8f, -6.5f), new(0, 29, -6.5f), 0.18f, 0.05f, 5, gold, false);
            // Each pass makes two of the four clock faces, as short bars lying along x and along
            // z. The tower's wall is at 2.4, so a bar from 2.3 to 2.55 is rooted 0.1 deep and
            // stands out by 0.15; a wider tower would swallow the faces.
            foreach (var side in new[] { -1, 1 })
            {
                made.Bar(new(side * 2.3f, 16.8f, -6.5f), new(side * 2.55f, 16.8f, -6.5f), 1.5f, 1.5f, 12, face);
                made.Bar(new(0, 16.8f, -6.5f + side * 2.3f), new(0, 16.8f, -6.5f + side * 2.55f), 1.5f, 1.5f, 12, face);
            }
        });

    /// Flags from its top to the rocks, and guns round its foot that greet who comes home. The region's lighthouse is another place.
    static void SignalMast(HarbourTown town, float x, float z)
    {
        // Constants, because a static callback cannot capture locals. The flag and garlands below
        // use them too, which keeps their ends on the mast when a size changes.
        const float Top = 27,
            Yard = 20,
            Half = 9;
        var foot = town.Head(x, z) + new Vector3(0, HarbourTown.Platform, 0);
        // The turn has to stay 0: the flag and garland ends are found by adding plain offsets to
        // foot and would not turn with the mesh.
        town.Put(foot, 0, static made =>
        {
            Skin stone = new(0xfaf4e6, Surface.Stone, 0.08f),
                spar = new(0xc98a45, Gloss: 0.2f);
            made.Bar(default, new(0, 1, 0), 3.4f, 3.4f, 8, stone.Tinted(0.92f));
            made.Bar(new(0, 1, 0), new(0, 3, 0), 2.2f, 1.6f, 8, stone);
            made.Bar(new(0, 2.8f, 0), new(0, Top, 0), 0.55f, 0.25f, 8, spar);
            made.Bar(new(0, Yard, -Half), new(0, Yard, Half), 0.3f, 0.3f, 6, spar);
            made.Blob(new(0, Top, 0), new(0.7f, 0.7f, 0.7f), 8, 6, static _ => gold);
            // The half step puts the guns at 30, 90, 150 degrees and so on. The garlands' lower
            // ends, about 53 degrees off the z axis, then fall between two guns.
            for (var i = 0; i < 6; i++)
            {
                var (sin, cos) = MathF.SinCos((i + 0.5f) * MathF.Tau / 6);
                made.Bar(new(3.6f * sin, 0.7f, 3.6f * cos), new(5.6f * sin, 1, 5.6f * cos), 0.36f, 0.26f, 8, iron);
                made.Box(new(3.9f * sin, 0.35f, 3.9f * cos), new(0.42f, 0.35f, 0.42f), boards);
            }
        });
        town.Flag(foot + new Vector3(0, Top - 0.4f, 0), -90, 5, 0x2f6f9c, 0xf0c45a);
        foreach (var side in new[] { -1, 1 })
        {
            var end = foot + new Vector3(0, Yard, side * Half);
            town.Garland(foot + new Vector3(0, Top - 0.6f, 0), end, 5);
            town.Garland(end, foot + new Vector3(4.5f, 0.6f, side * 3.4f), 9);
            town.Garland(end, foot + new Vector3(-4.5f, 0.6f, side * 3.4f), 9);
        }
    }

    static void Fountain(HarbourTown town, float x, float z) => town.Put(new(x, HarbourTown.Deck, z), 0, made =>
        {
            var rim = new Skin(0xe9dcc0, Surface.Stone, 0.1f);
            made.Bar(new(0, 0, 0), new(0, 0.9f, 0), 3, 3, 14, rim);
            // The water is a disc whose top, at 0.96, stands 0.06 above the rim's drum, so that
            // the wider drum does not hide it.
            made.Bar(new(0, 0.8f, 0), new(0, 0.96f, 0), 2.6f, 2.6f, 14, new Skin(0x4fc4cf, Gloss: 0.6f));
            made.Bar(new(0, 0.8f, 0), new(0, 2.4f, 0), 0.5f, 0.35f, 8, rim);
            made.Bar(new(0, 2.2f, 0), new(0, 2.5f, 0), 0.5f, 1.2f, 10, rim);
            made.Blob(new(0, 3.3f, 0), new(0.45f, 0.9f, 0.45f), 7, 6, _ => gold, 0.3f, 4);
        });
}
