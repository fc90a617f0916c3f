namespace Harrowdeep.Content;

/// The ground, plants and houses of a region's islands.
sealed record Biome(string Name)
{
    public uint Sand = 0xe9d49a,
        DarkSand = 0xd8bd7c,
        WetSand = 0xa8895a;
    public uint Grass = 0x7d8f3e,
        DarkGrass = 0x4a7034,
        Forest = 0x34602c;
    public uint Rock = 0xc2ae8c,
        DarkRock = 0x8a7a6a,
        Moss = 0x64803a;

    /// Heather, gorse or rust that takes part of the grass.
    public uint Heath,
        DarkHeath;
    public float HeathShare;

    /// What covers the heights from so many metres on.
    public uint Peak = 0xf4f7fb;
    public float PeakFrom = 900;

    /// From dark to light, for the kinds of leaves.
    public (uint Low, uint High)[] Leaves = [(0x14361f, 0x4f8f34), (0x184226, 0x3a7f3a), (0x234620, 0x7c9a3a)];

    /// Their petals and fruits.
    public uint[] Blossoms = [0xe8c04a, 0xd8604a, 0xf0e6d0];
    public uint Stone = 0xb5a68c,
        DarkStone = 0x5f564e,
        Paving = 0xc3b08c;

    /// What grows along the beaches, in the woods, in the open and in the shallows: names of plants.
    public string[] Shore = ["palm", "tall palm"],
        Wood = ["oak", "elm", "olive"],
        Open = ["bush", "flowers"],
        Afloat = [];

    /// The share of good ground that each of them takes.
    public float ShoreShare = 0.26f,
        WoodShare = 0.70f,
        OpenShare = 0.16f,
        AfloatShare = 0.1f;

    /// Rocks in the water round every island, their height against their width (below 2 they are sandbars), steps in the hills.
    public int Skerries = 4;
    public float SkerryHeight = 6,
        Terraces;

    public TownStyle Town = TownStyle.Harbour;

    public static Biome Of(string name) =>
        Array.Find(Biomes.All, b => b.Name == name) ?? throw new InvalidDataException($"There is no biome \"{name}\"");
}
