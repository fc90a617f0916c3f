/*
 * Lays out a snowed-in whaling harbour and builds its special pieces. Whalers places everything
 * and is run as the Plan of the Snowed style; the other methods each add one piece at the spot it
 * gives them. They draw inside town.Put, in coordinates around that spot, and share the bone, ice
 * and snow skins. BoatShed and Frozen use several calls that must agree on place and angle, since
 * a shed and its slip, or a hull and its masts, are put down separately.
 */
namespace Harrowdeep.Content;

static partial class TownPlans
{
    static readonly Skin bone = new(0xe9e2cf, Gloss: 0.2f),
        ice = new(0xdcecf4, Gloss: 0.3f),
        snow = new(0xf6fafc, Gloss: 0.1f);

    /// Boat sheds on their slips, a whale's bones on the flensing deck, and a ship that the ice did not let go.
    public static void Whalers(HarbourTown town)
    {
        town.Pier(-3, 40, 2.5f);
        town.Quay(8);
        town.Clear(2, 11, 12);
        JawGate(town, -3, -9);
        for (var i = 0; i < 3; i++)
            BoatShed(town, 13 + i * 11.5f, i);
        // This deck runs from z = -5 to -29, so the skeleton placed at -17 lies at its middle. The
        // second crowd below is kept to the same stretch, from -28 to -7.
        town.Walk(new(-29, -5), new(-29, -29), 8);
        Bones(town, -29, -17);
        town.Houses(
            new(-3, 22, 10.5f, 3.8f, 4.2f),
            new(-20, 8, 3.4f, 2.8f, 3.2f, 10),
            new(-30, 9, 3.2f, 3, 5.4f, 90),
            new(-39, 12, 3.6f, 2.8f, 3.2f, -12),
            new(-24, 21, 3, 3, 3.2f, 80),
            new(21, 25, 3.6f, 3, 3.2f, -10),
            new(31, 26, 3, 3, 5.4f, 90),
            new(-14, 34, 3.2f, 2.8f, 3.2f, 14),
            new(12, 36, 3.4f, 2.8f, 3.2f, 95)
        );
        town.Bonfire(-8, 9.5f);
        for (var i = 0; i < 4; i++)
            Rack(town, 3.5f, 6 + i * 3.2f);
        for (var i = 0; i < 8; i++)
            town.Goods(i * 2.6f - 17, 1.5f + i % 2, i * 2 + 1);
        town.Crowd(16, new(-16, -1), new(8, 7));
        town.Crowd(9, new(-36, -28), new(-23, -7));
        Frozen(town, 31, -35);
        town.Sloop(-9, -20, 4, 0);
        town.Sloop(2.8f, -31, 183, 1);
        town.Lighthouse(58, -34);
    }

    /// Two ribs of the greatest of them: who comes ashore walks between.
    static void JawGate(HarbourTown town, float x, float z) => town.Put(new(x, HarbourTown.Deck, z), 0, made =>
        {
            foreach (var side in new[] { -1, 1 })
                made.Tube(
                    q => new(side * (4.3f * MathF.Cos(q * 1.45f) + 0.1f), 13.5f * MathF.Sin(q * 1.5f), 0),
                    q => 0.85f - 0.5f * q,
                    9,
                    7,
                    bone
                );
            made.Blob(new(0, 9.6f, 0), new(0.6f, 0.8f, 0.6f), 7, 5, _ => new Skin(0xffc066, Surface.Glass, 0.3f, 1));
            made.Bar(new(0, 10.3f, 0), new(0, 13, 0), 0.05f, 0.05f, 4, iron, false);
        });

    static void BoatShed(HarbourTown town, float x, int i)
    {
        // Read once and used for shed, slip and door alike, so that they meet at one height even
        // where the ground slopes.
        var ground = town.Ground(x, 9);
        town.Clear(x, 7, 11);
        // Turned by 90, the house has its 7.5 along z, which puts its front at 10 - 7.5 = 2.5. The
        // slip ends there and the dark door stands just before it, so a change of length or place
        // must be carried over to both.
        town.Put(new(x, ground, 10), 90, made =>
            House.Build(made, town.Style, default, 0, new(7.5f, 4.2f, 4), i == 1 ? 0x3f6f9cu : 0xa8382eu, 0xf4f8fb, 30 + i)
        );
        // Put at height 0, unlike the shed, because the slip runs from a fixed depth below the
        // water up to the ground: its heights are the town's own, and ground is added where it is
        // needed.
        town.Put(new(x, 0, 0), 0, made =>
        {
            made.Quad(
                new(3, -1.6f, -15),
                new(-3, -1.6f, -15),
                new(-3, ground + 0.15f, 2.5f),
                new(3, ground + 0.15f, 2.5f),
                boards.Tinted(0.8f)
            );
            foreach (var rail in new[] { -1.2f, 1.2f })
                made.Bar(new(rail, -1.5f, -15), new(rail, ground + 0.2f, 2.5f), 0.16f, 0.16f, 4, boards.Tinted(0.5f), false);
            made.Box(new(0, ground + 1.7f, 2.4f), new(2.6f, 1.7f, 0.1f), new Skin(0x2a2420));
        });
        town.Boat(new(x, 2.6f, -3), 0, 1.7f, i, 0.05f);
    }

    static void Bones(HarbourTown town, float x, float z) => town.Put(new(x, HarbourTown.Deck + 0.2f, z), 6, made =>
        {
            made.Tube(q => new(0.6f * MathF.Sin(q * 4), 0.6f, 10 - 21 * q), q => 0.75f - 0.5f * q, 10, 6, bone);
            for (var i = 0; i < 8; i++)
                foreach (var side in new[] { -1, 1 })
                    made.Tube(
                        q =>
                            new(
                                side * (4.6f - 0.32f * i) * MathF.Sin(q * 2.5f),
                                0.5f + (3.7f - 0.26f * i) * (1 - MathF.Cos(q * 2.2f)) * 0.72f,
                                5.5f - i * 1.7f - q * 0.8f
                            ),
                        q => 0.4f - 0.24f * q,
                        5,
                        5,
                        bone.Tinted(0.92f + 0.1f * (i % 2))
                    );
            made.Blob(new(0, 1.5f, 10), new(2.3f, 1.7f, 3.6f), 10, 7, v => bone.Shaded(0.7f + 0.3f * v), 0.2f, 4);
            foreach (var side in new[] { -1, 1 })
                made.Triangle(new(0, 0.4f, -10), new(side * 4.4f, 0.4f, -12.4f), new(side * 0.6f, 0.5f, -11.6f), bone);
        });

    /// Cod that dries in the wind.
    static void Rack(HarbourTown town, float x, float z) => town.Put(new(x, town.Ground(x, z), z), 0, made =>
        {
            foreach (var side in new[] { -2.4f, 2.4f })
                made.Bar(new(side, 0, 0), new(side, 2.5f, 0), 0.1f, 0.1f, 4, boards.Tinted(0.6f), false);
            made.Bar(new(-2.6f, 2.5f, 0), new(2.6f, 2.5f, 0), 0.09f, 0.09f, 4, boards.Tinted(0.6f), false);
            // Eight fish from x = -2.17 to 2.17 stay between the posts at 2.4. Their tops are at
            // 1.9 + 0.5 = 2.4, just under the bar at 2.5.
            for (var i = 0; i < 8; i++)
                made.Box(new(i * 0.62f - 2.17f, 1.9f, 0), new(0.17f, 0.5f, 0.08f), new Skin(i % 3 == 0 ? 0xb98a6a : 0xa8b0b4u));
        });

    /// Its crew left over the ice; its lamps still burn.
    static void Frozen(HarbourTown town, float x, float z)
    {
        for (var i = 0; i < 16; i++)
        {
            // Turning by 2.4 radians each time while the distance grows with the root of i spreads
            // the floes evenly, without rows. The first lies under the ship; the last is about 15
            // out before the stretch along z, and smaller.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            var (far, wide) = (3.9f * MathF.Sqrt(i), 4.4f - 0.1f * i);
            // The builder reads i from the loop itself, one variable for the whole loop, so it has
            // to run before i moves on; wide is new in each turn.
            town.Put(new(x + sin * far * 0.8f, 0.1f, z + cos * far * 1.1f), i * 47, made =>
                made.Blob(default, new(wide, 0.75f, wide * 0.85f), 7, 4, v => ice.Mixed(0x8fc4dc, 1 - v), 0.45f, i + 60)
            );
        }
        town.Boat(new(x, 1.6f, z), 158, 5.4f, 0, -0.14f);
        // Place, turn of 158 and lean of -0.14 repeat those of the hull above, so that cabin, snow
        // and masts tilt with it. Change them together.
        town.Put(new(x, 1.6f, z), 158, made => made.In(Matrix4x4.CreateRotationZ(-0.14f), () =>
            {
                House.Build(made, town.Style, new(0, 1, -8.8f), 0, new(3.1f, 2.6f, 2.7f), 0x6a4a34, 0xf4f8fb, 3);
                for (var i = 0; i < 5; i++)
                    made.Blob(new(1.4f * MathF.Sin(i * 2), 0.9f, i * 3 - 4), new(2.4f, 0.6f, 2), 8, 4, _ => snow, 0.3f, i);
                foreach (var (at, height) in new[] { (-3f, 19f), (5, 16) })
                {
                    made.Bar(new(0, 0, at), new(0, height, at), 0.42f, 0.18f, 6, boards.Tinted(0.6f), false);
                    // The higher yard is the shorter: at 0.55 of the mast it reaches 4.05 to each
                    // side, at 0.8 only 2.7. The snow on it is cut by the same factor and so never
                    // overhangs.
                    foreach (var yard in new[] { 0.55f, 0.8f })
                    {
                        made.Bar(
                            new(-5.4f * (1.3f - yard), height * yard, at),
                            new(5.4f * (1.3f - yard), height * yard, at),
                            0.2f,
                            0.2f,
                            5,
                            boards.Tinted(0.6f),
                            false
                        );
                        made.Box(new(0, height * yard + 0.28f, at), new(5 * (1.3f - yard), 0.14f, 0.3f), snow);
                    }
                    foreach (var side in new[] { -4.2f, 4.2f })
                        made.Rope(new(0, height * 0.92f, at), new(side, 1, at - 2.5f), 0.06f);
                }
            }));
        // This is added outside the builder, so it is given in the town's coordinates and does not
        // follow the ship's turn or lean.
        town.Lamps.Add(new(x + 2, 5, z + 6));
        town.Solidify(x, z, 8, 15);
    }
}
