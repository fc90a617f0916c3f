/*
 * Lays out one harbour town as a list of calls on `HarbourTown`, with the quay along x, land at
 * positive z and the sea at negative z. `Den` places the ready-made parts, and its helpers draw
 * what only this town has through `town.Put`. Inside `Put` coordinates belong to the thing itself;
 * clearings and lamps are added outside it, in the town's. House numbers are given out in the
 * order of the calls, so a plot put in early changes the colours and wings of those after it.
 */
namespace Harrowdeep.Content;

static partial class TownPlans
{
    /// A stranded galleon that became a tavern, a skull of stone with fire in its eyes, and tents where stolen goods change hands.
    public static void Den(HarbourTown town)
    {
        town.Quay(20);
        // Starts at z -5, within the quay's edge at -5.9, so that no gap opens between stone and
        // boards.
        town.Walk(new(-13, -5), new(-19, -26), 2.2f);
        // Begins a metre before the first walk ends, which makes the boards overlap at the bend.
        town.Walk(new(-19, -25), new(-9, -41), 2);
        town.Walk(new(15, -5), new(17, -33), 2.3f);
        town.Walk(new(10, -33.5f), new(27, -31.5f), 2);
        Tavern(town, new(-36, 1.4f, -10), 128);
        SkullRock(town, 4, 31);
        town.Houses(
            new(-20, 10, 3.4f, 2.8f, 3.2f, 25),
            new(-27, 20, 3, 3, 5.4f, 70),
            new(-16, 23, 3.6f, 2.8f, 3.2f, -15),
            new(21, 9, 3.2f, 2.8f, 5.6f, 80),
            new(30, 13, 3.8f, 2.8f, 3.2f, -20),
            new(25, 23, 3, 2.8f, 5.2f, 100),
            new(36, 24, 3, 2.6f, 3.2f, 30),
            new(-30, 33, 3.2f, 2.8f, 3.4f, 110)
        );
        // `Houses` leaves out plots on ground of 1.4 or lower, so huts over the sea go one by one
        // to `OnPiles`, which doesn't ask for the ground.
        foreach (
            var plot in new Plot[]
            {
                new(24, -14, 2.6f, 2.8f, 3, 84),
                new(26, -23.5f, 2.8f, 2.4f, 4.8f, -8),
                new(-27, -31, 2.6f, 2.8f, 3, 100),
            }
        )
            town.OnPiles(plot);
        for (var i = 0; i < 9; i++)
        {
            // Nine steps of 0.7 radians close an oval of 9 by 5.5 round the fire. 0.7 is 40
            // degrees and 0.35 is 20, so the turn given below equals the angle of the place, and
            // each stall's front looks inwards. Change both together.
            var (sin, cos) = MathF.SinCos(i * 0.7f + 0.35f);
            town.Stall(2 + sin * 9, 8.5f + cos * 5.5f, i * 40 + 20, i);
        }
        town.Bonfire(2, 8.5f);
        town.Bonfire(-21, 30);
        foreach (
            var (x, z, size) in new[]
            {
                (-11f, 17f, 2.6f),
                (-6, 23, 2.2f),
                (13, 20, 3),
                (18, 28, 2.4f),
                (-13, 31, 2.2f),
                (30, 34, 2.8f),
                (-36, 25, 2.6f),
                (38, 14, 2.4f),
            }
        )
            town.Tent(x, z, size, (int)(x + z + 20));
        // From -15.5 to 15.7, which keeps all seven on a quay of half width 20.
        for (var i = 0; i < 7; i++)
            Cannon(town, i * 5.2f - 15.5f, -3.8f);
        Gallows(town, -7, -0.5f);
        town.Crowd(22, new(-12, 1), new(15, 14));
        // These corners lie on the walk to the right; people elsewhere over the water would stand
        // on nothing.
        town.Crowd(8, new(15, -31), new(17, -8));
        for (var i = 0; i < 7; i++)
            town.Goods(i * 5 - 16, -1.5f, i);
        // Adding 40 keeps the paint from going negative, as z is below zero here: -37 gives 3.
        foreach (var (x, z, turn) in new[] { (-12f, -18f, 196f), (11, -20, 5), (22, -37, 95), (-4, -35, 210) })
            town.Sloop(x, z, turn, (int)(40 + z));
        town.Lighthouse(58, -34);
    }

    /// Heeled over where the storm left it; light in every port.
    static void Tavern(HarbourTown town, Vector3 at, float turn)
    {
        // At 6.4 the hull is about 33 long, and the clearing of 17 just covers half of that.
        town.Boat(at, turn, 6.4f, 0, 0.16f);
        town.Clear(at.X, at.Z, 17);
        // Repeats the place, turn and heel given to `Boat`, but not its scale, so measures here
        // are metres. Changing the heel in one place only would part the masts from the hull.
        town.Put(at, turn, made => made.In(Matrix4x4.CreateRotationZ(0.16f), () =>
            {
                var (wood, light) = (boards.Tinted(0.62f), new Skin(town.Style.Lamp, Surface.Glass, 0.3f, 0.9f));
                // The cabins' floors lie a little above the ship's deck, which curves up towards
                // its ends; their plinths fill what is left between.
                House.Build(made, town.Style, new(0, 1.4f, -10.5f), MathF.PI / 2, new(4, 3.7f, 4.6f), 0x8a4a34, 0x6a2c22, 4);
                House.Build(made, town.Style, new(0, 1, 9), 0, new(3, 2.4f, 2.8f), 0x6d4c38, 0x8e3524, 7);
                foreach (var (z, height) in new[] { (-3.5f, 21f), (4.5f, 17) })
                {
                    made.Bar(new(0, 0, z), new(0, height, z), 0.48f, 0.2f, 7, wood, false);
                    made.Bar(new(-6, height * 0.72f, z), new(6, height * 0.72f, z), 0.22f, 0.22f, 6, wood, false);
                    // The sail hangs from the yard, and its foot is torn: each column drops
                    // between 4 and 7. Adding 0.5 before the cast rounds to the nearest column, so
                    // all points of one column share a draw. The height as a key makes the two
                    // sails differ.
                    made.Sheet(
                        5,
                        4,
                        (u, v) =>
                            new(
                                (2 * u - 1) * 5.6f,
                                height * 0.72f - v * (4 + 3 * Noise.Chance((int)(u * 5 + 0.5f), (int)height)),
                                z + 0.3f + MathF.Sin(v * 3) * 1.3f
                            ),
                        new Skin(0xb5a488, Surface.Sail)
                    );
                }
                // Flies from the top of the taller mast, so 21 and -3.5 must match that mast's
                // figures.
                made.Sheet(6, 2, (u, v) => new(0.2f + u * 5.5f, 21 - v * 3.2f, -3.5f + 0.6f * MathF.Sin(u * 5)), new Skin(0x9c1f1c));
                for (var i = 0; i < 7; i++)
                    foreach (var side in new[] { -1, 1 })
                        made.Box(new(side * 5.55f, 0.5f, i * 2.6f - 8), new(0.3f, 0.45f, 0.5f), light);
            }));
        // Added outside `Put`, so this offset runs along the town's axes and doesn't turn or heel
        // with the ship.
        town.Lamps.Add(at + new Vector3(6, 9, -9));
    }

    /// Someone saw a face in the rock and helped it along.
    static void SkullRock(HarbourTown town, float x, float z)
    {
        town.Clear(x, z, 14);
        // The tilt of 0.42 radians, about 24 degrees, leans the top inland, so the face looks up
        // and out to sea.
        town.Put(new(x, town.Ground(x, z) + 1.5f, z), 0, made => made.In(Matrix4x4.CreateRotationX(0.42f), () =>
            {
                var (bone, dark, fire) = (
                    new Skin(0xc9b79c, Surface.Stone, 0.05f),
                    new Skin(0x1a1214),
                    new Skin(0xff7a1f, Surface.Glass, 0.1f, 1)
                );
                made.Blob(new(0, 9, 1.5f), new(9, 7.6f, 8.5f), 20, 13, v => bone.Shaded(0.65f + 0.35f * v), 0.12f, 5);
                made.Blob(new(0, 3.6f, -2.2f), new(5.6f, 3.8f, 5), 14, 8, v => bone.Shaded(0.6f + 0.35f * v), 0.1f, 8);
                foreach (var side in new[] { -1, 1 })
                {
                    made.Blob(new(side * 3.5f, 8.4f, -5.4f), new(2.4f, 2.3f, 2), 12, 8, _ => dark);
                    // Reaches 0.3 further forward than the dark socket, otherwise the fire would
                    // be hidden within it.
                    made.Blob(new(side * 3.4f, 8.2f, -6.7f), new(1.2f, 1.2f, 1), 9, 6, _ => fire);
                    made.Blob(new(side * 6.1f, 5.5f, -2.6f), new(2, 1.3f, 2.4f), 9, 6, v => bone.Shaded(0.7f + 0.3f * v), 0.1f, 9);
                }
                made.Bar(new(0, 4.9f, -7.1f), new(0, 6.9f, -7.2f), 1.1f, 0.1f, 3, dark);
                // Six teeth, 1.5 apart and 1.24 wide, leave narrow gaps. The square sets the outer
                // ones back by 0.88, along the curve of the jaw.
                for (var i = 0; i < 6; i++)
                    made.Box(new(i * 1.5f - 3.75f, 2, -7.1f + 0.14f * MathF.Pow(i - 2.5f, 2)), new(0.62f, 1.3f, 0.5f), bone.Tinted(1.12f));
            }));
        foreach (var side in new[] { -4, 4 })
            town.Lamps.Add(new(x + side, town.Ground(x, z) + 9, z - 11));
    }

    /// <summary>
    /// Stands just above the quay's capping, whose top is at 2.78; the barrel points to the sea and
    /// rises by 0.2.
    /// </summary>
    static void Cannon(HarbourTown town, float x, float z) => town.Put(new(x, HarbourTown.Deck + 0.45f, z), 0, made =>
        {
            made.Bar(new(0, 0.75f, 1), new(0, 0.95f, -1.5f), 0.34f, 0.24f, 8, iron);
            made.Box(new(0, 0.3f, 0.4f), new(0.42f, 0.3f, 0.8f), boards.Tinted(0.6f));
        });

    /// <summary>
    /// The platform is 1.8 high, and the posts and ropes are measured from the deck, not from its
    /// top.
    /// </summary>
    static void Gallows(HarbourTown town, float x, float z) => town.Put(new(x, HarbourTown.Deck, z), 0, made =>
        {
            made.Box(new(0, 0.9f, 0), new(2.4f, 0.9f, 1.6f), boards.Tinted(0.6f));
            made.Bar(new(-1.8f, 1.8f, 0), new(-1.8f, 7, 0), 0.2f, 0.2f, 5, boards.Tinted(0.5f), false);
            made.Bar(new(-2.2f, 6.8f, 0), new(2, 6.8f, 0), 0.18f, 0.18f, 5, boards.Tinted(0.5f), false);
            foreach (var rope in new[] { 0f, 1.6f })
                made.Bar(new(rope, 6.8f, 0), new(rope, 4.6f, 0), 0.06f, 0.06f, 4, new Skin(0xc8b48a), false);
        });
}
