/*
 * Holds the table that Biome.Of searches by exact name; a name that isn't in it throws there. An
 * entry sets only what differs from the initial values in Biome, so a change to one of those
 * reaches each entry that leaves it out: "snow" lowers PeakFrom to 12 but keeps the common Peak
 * colour. Heath colours start at 0 and count on HeathShare staying 0 too, as in "palms", so set
 * the three together. Array.Find returns the first match, which would hide a later entry of the
 * same name. The objects are shared and their fields writable, so a write to one changes it for
 * whoever holds it.
 */
namespace Harrowdeep.Content;

/// The regions' lands, one a map: what makes a captain know at a glance where he is.
static class Biomes
{
    /// <summary>
    /// Must stay above the array: static fields are set in the order of the text, so below it the
    /// array's first place would hold null and Biome.Of would fail on reading its name. It takes
    /// all its values from Biome, which makes it the plain case to measure the others by. Its
    /// SkerryHeight of 6 is above 2, so Coastline raises crags: a rock of size 10 gets a height of
    /// 6 * 10 * 0.14 = 8.4. At 2 or less, as with the 1.5 of "palms", the same code makes flat bars
    /// that rise no higher than that number.
    /// </summary>
    public static readonly Biome Green = new("green");

    // csharpier-ignore
    public static readonly Biome[] All =
    [
        Green,
        new("palms")
        {
            Sand = 0xfbeec4, DarkSand = 0xf2dca0, WetSand = 0xcdb184, Grass = 0x9db04c, DarkGrass = 0x709a3a, Forest = 0x5a8a34, Rock = 0xe8d6b2, DarkRock = 0xb9a586,
            Leaves = [(0x2c6a2a, 0x9cc548), (0x1f5f35, 0x62ad4a), (0x3a6a20, 0xa9c24e)], Blossoms = [0xff7a59, 0xffd24d, 0xf45a8c],
            Stone = 0xe0cfae, DarkStone = 0x93846c, Paving = 0xe6d2a2, Shore = ["palm", "tall palm", "palm"], Wood = ["tall palm", "olive", "palm"], ShoreShare = 0.62f, WoodShare = 0.52f, OpenShare = 0.26f,
            Skerries = 7, SkerryHeight = 1.5f, Town = TownStyle.Thatch,
        },
        new("marsh")
        {
            Heath = 0x4f9a6a, DarkHeath = 0xa8a04a, HeathShare = 0.7f,
            Sand = 0xa08f5c, DarkSand = 0x5c6f42, WetSand = 0x37402f, Grass = 0x74873f, DarkGrass = 0x466a3c, Forest = 0x243f33, Rock = 0x6f7468, DarkRock = 0x454d4a, Moss = 0x4a6f4a,
            Leaves = [(0x10301f, 0x5a9448), (0x16351f, 0x7c9a3c), (0x15362c, 0x3f8a62)], Blossoms = [0x63ffd0, 0xffc65c, 0x9be8ff],
            Stone = 0x7d8478, DarkStone = 0x3c4442, Paving = 0x857656, Shore = ["mangrove", "reeds", "mushrooms", "reeds"], Wood = ["mangrove", "willow", "bare"], Open = ["reeds", "mushrooms"], Afloat = ["mangrove", "lilies", "reeds"],
            ShoreShare = 0.40f, WoodShare = 0.62f, OpenShare = 0.34f, AfloatShare = 0.16f, Skerries = 8, SkerryHeight = 1.2f, Town = TownStyle.Stilts,
        },
        new("embers")
        {
            Heath = 0xa4532e, DarkHeath = 0xc09a3e, HeathShare = 0.75f,
            Sand = 0x55484a, DarkSand = 0x3d3539, WetSand = 0x28242a, Grass = 0x7a5a3a, DarkGrass = 0x54412f, Forest = 0x40332c, Rock = 0x5e4a48, DarkRock = 0x332b30, Moss = 0x7a3a22,
            Peak = 0x2a2428, PeakFrom = 26, Leaves = [(0x33201c, 0x8a4a2a), (0x2f2420, 0x7d6436), (0x3a1a18, 0x9c3a26)], Blossoms = [0xff8a2a, 0xd84a2a, 0xffc040],
            Stone = 0x6a5a58, DarkStone = 0x2a2428, Paving = 0x7a5c48, Shore = ["bare", "bush"], Wood = ["bare", "olive", "bare"], Open = ["bush", "embers"], ShoreShare = 0.13f, WoodShare = 0.44f, OpenShare = 0.16f,
            Skerries = 8, SkerryHeight = 13, Town = TownStyle.Den,
        },
        new("snow")
        {
            Sand = 0xdfe4e6, DarkSand = 0xbcc7ce, WetSand = 0x8797a2, Grass = 0xf0f5f8, DarkGrass = 0xdbe6ee, Forest = 0xe6eef4, Rock = 0x94a2b2, DarkRock = 0x5c6b7d, Moss = 0xf0f6fa, PeakFrom = 12,
            Leaves = [(0x0f2a28, 0x1d4a3c), (0x122f30, 0x255548), (0x173430, 0x2f604c)], Blossoms = [0xb5323a, 0xd8e8f2, 0x9fd0ea], Stone = 0xb7c6d4, DarkStone = 0x5d6c7c, Paving = 0xcfd3d2,
            Shore = ["pine", "floe"], Wood = ["pine", "tall pine", "young pine"], Open = ["young pine", "bush"], Afloat = ["floe"], ShoreShare = 0.10f, WoodShare = 0.66f, OpenShare = 0.09f, AfloatShare = 0.34f,
            Skerries = 6, SkerryHeight = 9, Town = TownStyle.Snowed,
        },
        new("storm")
        {
            Heath = 0x86608c, DarkHeath = 0xb89a48, HeathShare = 0.85f,
            Sand = 0x7c8084, DarkSand = 0x5b6268, WetSand = 0x3c454c, Grass = 0x6d7f4a, DarkGrass = 0x47633f, Forest = 0x3a5442, Rock = 0x6d7885, DarkRock = 0x39434f, Moss = 0x5c7a4c,
            Leaves = [(0x1c2f2b, 0x4a6a4e), (0x1a2c30, 0x3f6058), (0x2a3628, 0x6f7c46)], Blossoms = [0xb48cd0, 0xd8d0e8, 0xc8b45a], Stone = 0x7a8693, DarkStone = 0x2f3842, Paving = 0x8a8c84,
            Shore = ["basalt", "bush"], Wood = ["windswept", "bare", "windswept"], Open = ["flowers", "bush", "basalt"], Afloat = ["basalt"],
            ShoreShare = 0.14f, WoodShare = 0.50f, OpenShare = 0.34f, AfloatShare = 0.05f, Skerries = 9, SkerryHeight = 16, Town = TownStyle.Grey,
        },
        new("blossom")
        {
            Sand = 0xf2e2cc, DarkSand = 0xe2cbb2, WetSand = 0xb59a88, Grass = 0x93ad5c, DarkGrass = 0x6c9150, Forest = 0x86966a, Rock = 0xb5a8b4, DarkRock = 0x75697e, Moss = 0x8fa65e,
            Leaves = [(0xa84a76, 0xffc0d4), (0x8c3a62, 0xf58fb4), (0xb88a9a, 0xfff0f2)], Blossoms = [0xc79bff, 0xffa8c8, 0xfff4e0], Stone = 0xc8bcc4, DarkStone = 0x6a5f70, Paving = 0xdcc6b4,
            Shore = ["bush", "elm"], Wood = ["oak", "elm", "olive"], Open = ["flowers", "bush"], Afloat = ["petals"], ShoreShare = 0.14f, WoodShare = 0.66f, OpenShare = 0.34f, AfloatShare = 0.20f,
            Skerries = 6, SkerryHeight = 12, Terraces = 4.5f, Town = TownStyle.Temple,
        },
    ];
}
