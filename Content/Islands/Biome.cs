namespace Harrowdeep.Content;

/// The colours and plants of a region's land.
sealed record Biome(string Name)
{
    public uint Sand = 0xe9d49a, DarkSand = 0xd8bd7c, WetSand = 0xa8895a;
    public uint Grass = 0x7d8f3e, DarkGrass = 0x4a7034, Forest = 0x34602c;
    public uint Rock = 0xc2ae8c, DarkRock = 0x8a7a6a, Moss = 0x64803a;

    /// What covers the heights from so many metres on.
    public uint Peak = 0xf4f7fb;
    public float PeakFrom = 900;

    /// Tints of leaves and loose stones.
    public Colour Leaves = Colour.White, Stones = Colour.White;

    /// Share of the good ground that palms and trees take.
    public float Palms = 0.26f, Trees = 0.70f;

    public static readonly Biome Green = new("green");

    public static readonly Biome[] All =
    [
        Green,
        new("palms")
        {
            Sand = 0xf6e6b4, DarkSand = 0xecd28c, Grass = 0x9fae48, DarkGrass = 0x6f9438, Forest = 0x5a8a34, Rock = 0xe0c9a0, DarkRock = 0xb29a78,
            Leaves = new(1.12f, 1.08f, 0.78f), Palms = 0.62f, Trees = 0.42f,
        },
        new("marsh")
        {
            Sand = 0x6f6a52, DarkSand = 0x4d4f40, WetSand = 0x33392f, Grass = 0x4a5f3c, DarkGrass = 0x2c4634, Forest = 0x203a30,
            Rock = 0x6a6f68, DarkRock = 0x434b4a, Moss = 0x3f6148, Leaves = new(0.55f, 0.78f, 0.66f), Stones = new(0.6f, 0.66f, 0.66f), Palms = 0.05f, Trees = 0.74f,
        },
        new("embers")
        {
            Sand = 0xb98f62, DarkSand = 0x8c6748, WetSand = 0x5c4334, Grass = 0x8a6a3c, DarkGrass = 0x6a4e32, Forest = 0x55402c,
            Rock = 0x8d5a44, DarkRock = 0x5a3c34, Moss = 0x6e4a2e, Leaves = new(1.25f, 0.66f, 0.36f), Stones = new(0.75f, 0.52f, 0.46f), Palms = 0.16f, Trees = 0.40f,
        },
        new("snow")
        {
            Sand = 0xd9dee2, DarkSand = 0xb7c2ca, WetSand = 0x7f909c, Grass = 0xe6edf2, DarkGrass = 0xcfdbe4, Forest = 0xdfe8ef,
            Rock = 0x8e9aa6, DarkRock = 0x5f6c7a, Moss = 0xe8f0f6, PeakFrom = 12, Leaves = new(0.72f, 1.0f, 1.12f), Stones = new(0.86f, 0.95f, 1.05f), Palms = 0, Trees = 0.62f,
        },
        new("storm")
        {
            Sand = 0x8f9088, DarkSand = 0x6c7272, WetSand = 0x464f54, Grass = 0x5b7050, DarkGrass = 0x3d5848, Forest = 0x324a42,
            Rock = 0x77808a, DarkRock = 0x454f5c, Moss = 0x4d6658, Leaves = new(0.62f, 0.78f, 0.74f), Stones = new(0.7f, 0.78f, 0.86f), Palms = 0.04f, Trees = 0.52f,
        },
        new("blossom")
        {
            Sand = 0xf4e0d4, DarkSand = 0xe4c4b4, WetSand = 0xb08c84, Grass = 0xa9b06a, DarkGrass = 0x7f9a5e, Forest = 0x9a7fa0,
            Rock = 0xd9c4cc, DarkRock = 0xa68fa4, Moss = 0xc79ab4, Leaves = new(2.6f, 0.95f, 1.9f), Stones = new(1.05f, 0.95f, 1.05f), Palms = 0.05f, Trees = 0.72f,
        },
    ];

    public static Biome Of(string name) => Array.Find(All, b => b.Name == name) ?? throw new InvalidDataException($"There is no biome \"{name}\"");
}
