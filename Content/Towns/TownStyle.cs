namespace Harrowdeep.Content;

/// How people of a region build: walls, roofs, cloth and light.
sealed record TownStyle(uint[] Walls, uint[] Roofs)
{
    public uint[] Awnings = [0xc8452f, 0xe2a23a, 0x2f6f8f, 0xe9e0cc, 0x4f8a4a];
    public uint Beams = 0x5d402a,
        Masonry = 0xa99d88,
        HallRoof = 0x3c6a86,
        HallWall = 0xf2ead8,
        Stripe = 0xc23b2e,
        Lamp = 0xffc35a;
    public Surface WallSurface = Surface.Plain,
        RoofSurface = Surface.Tiles;

    /// The roof's height against half the house's depth, how far it hangs over, and how much its corners sweep up.
    public float Ridge = 0.95f,
        Eaves = 0.45f,
        Sweep;

    /// Round huts under a cone of straw.
    public bool IsRound;

    /// What stands where in its harbours.
    public Action<HarbourTown> Plan = TownPlans.Home;

    /// How high each step of the ground behind the quay is (0 is a gentle slope), and how far the shore's ends reach out round a bay.
    public float Terrace,
        Bay;

    /// Round the town's middle nothing wild grows so far, and the ground is trodden.
    public float Core = 38;

    public const float FirstTerrace = 15,
        TerraceDepth = 13;
    public const int Terraces = 3;

    /// How far the ground lies above the quay.
    public float Rise(float inland)
    {
        if (Terrace <= 0)
            return MathF.Max(0, inland - 14) * 0.24f;
        var steps = (inland - FirstTerrace) / TerraceDepth;
        return Terrace * Math.Clamp(MathF.Floor(steps) + Noise.Step(0, 0.2f, steps - MathF.Floor(steps)), 0, Terraces);
    }

    public static readonly TownStyle Harbour = new(
        [0xf4e6c8, 0xf0d3a4, 0xe9e4d8, 0xe2b58e, 0xf7efe0],
        [0xc85a3a, 0xb6482f, 0xd67245, 0xe0925a, 0xa8442c]
    )
    {
        Terrace = 3.4f,
        Masonry = 0xc8b592,
    };

    public static readonly TownStyle Thatch = new(
        [0xfbf1dc, 0xf6d9b8, 0x9fd6cf, 0xf7b9a0, 0xfdf6e6],
        [0xd9b566, 0xc99f50, 0xe4c67c, 0xd0ab5c]
    )
    {
        Awnings = [0xff7a59, 0x35b5b0, 0xffc94a, 0xfdf3dc, 0xf45a8c],
        HallRoof = 0xe0bd6c,
        Stripe = 0x2f9fa8,
        Masonry = 0xdccfb0,
        RoofSurface = Surface.Plain,
        Ridge = 1.2f,
        Eaves = 0.9f,
        IsRound = true,
        Plan = TownPlans.Lagoon,
        Bay = 16,
        Core = 17,
    };

    public static readonly TownStyle Stilts = new([0x7a6248, 0x5f5040, 0x86694a, 0x6a5a4a], [0x4f6a5c, 0x3f5850, 0x6a5f48, 0x46606a])
    {
        Awnings = [0xffb04a, 0x4fd0b0, 0xb0563a, 0xd8c8a0, 0x6a4f8a],
        Beams = 0x3a2c22,
        HallRoof = 0x35685f,
        HallWall = 0x8a7050,
        Stripe = 0x2f6f66,
        Masonry = 0x6f6a5a,
        WallSurface = Surface.Planks,
        RoofSurface = Surface.Planks,
        Ridge = 1.25f,
        Eaves = 0.8f,
        Lamp = 0xffb347,
        Plan = TownPlans.Lanterns,
        Core = 14,
    };

    public static readonly TownStyle Den = new([0x6d4c38, 0x80583c, 0x5a4034, 0x93683f], [0x8e3524, 0x6a2c22, 0x4a3a38, 0xa5492a])
    {
        Awnings = [0x9c1f1c, 0x2a2428, 0xd8842a, 0x6a2c22, 0xc8b08a],
        Beams = 0x2c2220,
        HallRoof = 0x2f2a30,
        HallWall = 0x7a5640,
        Stripe = 0x2a2428,
        Masonry = 0x5a4c4a,
        WallSurface = Surface.Planks,
        RoofSurface = Surface.Planks,
        Ridge = 0.8f,
        Eaves = 0.5f,
        Lamp = 0xff8a3a,
        Plan = TownPlans.Den,
        Core = 28,
    };

    public static readonly TownStyle Snowed = new([0x8a5f3e, 0x7a5236, 0x9c4a3a, 0x9a7048], [0xf4f8fb, 0xe6eff5, 0xfafcfd])
    {
        Awnings = [0xb5323a, 0x3f6f9c, 0xf0e8d8, 0x2f6a5a, 0xd8a24a],
        Beams = 0x4a3424,
        HallRoof = 0xeef5f9,
        HallWall = 0xa04a3a,
        Stripe = 0x2f6a9c,
        Masonry = 0x98a6b2,
        WallSurface = Surface.Planks,
        RoofSurface = Surface.Plain,
        Ridge = 1.25f,
        Eaves = 0.75f,
        Lamp = 0xffc066,
        Plan = TownPlans.Whalers,
        Core = 26,
    };

    public static readonly TownStyle Grey = new([0x9aa0a2, 0x868e92, 0xaeb0aa], [0x3f4a58, 0x4a5560, 0x35404c])
    {
        Awnings = [0x4a6a7a, 0xc8b45a, 0x7a4a4a, 0xb8bcb8, 0x4a5a4a],
        Beams = 0x33383c,
        HallRoof = 0x2f3a48,
        HallWall = 0x9aa0a2,
        Stripe = 0xd8a22a,
        Masonry = 0x707a84,
        Ridge = 1.05f,
        Eaves = 0.25f,
        Plan = TownPlans.Haven,
        Core = 28,
    };

    public static readonly TownStyle Temple = new([0xfaf0e4, 0xf3e2d6, 0xfdf7ee], [0x3f5f8a, 0x7a3f5a, 0x355a6a, 0x8a4a4a])
    {
        Awnings = [0xff9cc0, 0xb03a4a, 0xfff0e0, 0x7a5fb0, 0xe8bf58],
        Beams = 0x9c2f2f,
        HallRoof = 0x6a3a6a,
        HallWall = 0xfaf0e4,
        Stripe = 0xc8506a,
        Masonry = 0xcabfc0,
        Ridge = 0.9f,
        Eaves = 0.9f,
        Sweep = 0.75f,
        Lamp = 0xffa0b8,
        Plan = TownPlans.Stairs,
        Terrace = 4,
    };
}
