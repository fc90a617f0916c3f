/*
 * Holds the hulls as recipes and picks four for the gallery. The public ones carry mostly
 * measures, for others to copy and colour, as sloop does here and PrizeFleet does with Frigate and
 * Galleon; ghost and galley are written out in full. Static fields are filled from top to bottom,
 * so Cutter must stand above sloop, and Gallery below the four it lists, or they would be read
 * before they are set.
 */
namespace Harrowdeep.Content;

/// The hulls that ships are made from, and those that the gallery shows as large as life.
static class Fleet
{
    /// <summary>
    /// QuarterdeckTo is a station as in HullShape, a share of the length from the stern: 0.27 * 23
    /// ends the quarterdeck 6.2 m along.
    /// </summary>
    public static readonly ShipRecipe Cutter = new("Cutter")
    {
        Length = 23,
        Beam = 7,
        Freeboard = 2.7f,
        Draught = 2,
        Quarterdeck = 1.4f,
        QuarterdeckTo = 0.27f,
        Forecastle = 0.6f,
        Guns = 4,
        Rig = Rig.Sloop,
        Brace = 0.25f,
    };

    public static readonly ShipRecipe Brig = new("Brig")
    {
        Length = 31,
        Beam = 9,
        Freeboard = 3.3f,
        Draught = 2.4f,
        Quarterdeck = 1.8f,
        Forecastle = 0.9f,
        Guns = 7,
        Rig = Rig.Brig,
    };

    public static readonly ShipRecipe Frigate = new("Frigate")
    {
        Length = 42,
        Beam = 11.6f,
        Freeboard = 4.3f,
        Quarterdeck = 2.4f,
        Forecastle = 1.2f,
        Emblem = Emblem.Anchor,
    };

    public static readonly ShipRecipe Galleon = new("Galleon")
    {
        Length = 50,
        Beam = 14,
        Freeboard = 5.2f,
        Draught = 3.4f,
        Quarterdeck = 3.6f,
        QuarterdeckTo = 0.32f,
        Forecastle = 2.2f,
        GunDecks = 2,
        Guns = 9,
    };

    /// <summary>
    /// Measures not named here, such as the length of 23 and the 4 guns, follow Cutter.
    /// </summary>
    static readonly ShipRecipe sloop = Cutter with
    {
        Name = "Sloop",
        Figurehead = Figurehead.Serpent,
        MastHeight = 1.12f,
        Band = 0x2b7f80,
        Hull = 0x6a3f27,
        Top = 0xe9dcc0,
        Flag = 0xc23b2e,
        Sail = 0xf6ead0,
        OddSail = 0xf6ead0,
        Wale = 0x2a1a14,
        Inside = 0x2f6f73,
    };

    /// <summary>
    /// IsIron changes the form in HullShape: amidships the sheer line draws in to 0.74 of the beam
    /// instead of 0.85, and the stem leans aft as it rises instead of forward.
    /// </summary>
    static readonly ShipRecipe ghost = new("Ghost")
    {
        Length = 50,
        Beam = 12.4f,
        Freeboard = 4.8f,
        Quarterdeck = 2.6f,
        Forecastle = 1.6f,
        GunDecks = 2,
        Guns = 9,
        Rig = Rig.Brig,
        MastHeight = 0.62f,
        Brace = 0.28f,
        IsIron = true,
        IsTorn = true,
        Fittings = Fittings.Funnels | Fittings.Spikes,
        Figurehead = Figurehead.Skull,
        Emblem = Emblem.SkullCrossedBones,
        Ink = 0x14261f,
        InkGlow = 0.3f,
        Bottom = 0x0c1214,
        Hull = 0x1b2529,
        Band = 0x253438,
        Wale = 0x101618,
        Trim = 0x7d5f35,
        Top = 0x16222a,
        Inside = 0x243438,
        Deck = 0x5d6a62,
        Wood = 0x3b4a48,
        Mast = 0x2c3432,
        Sail = 0x5d7a74,
        OddSail = 0x5d7a74,
        Flag = 0x14261f,
        FlagInk = 0x58ff9a,
        Lamp = 0x58ff9a,
        WindowGlow = 1,
    };

    /// <summary>
    /// The low middle runs from station 0.22 to 0.86, about 24 m of the 38.
    /// </summary>
    static readonly ShipRecipe galley = new("Galley")
    {
        Length = 38,
        Beam = 7.6f,
        Freeboard = 2.7f,
        Draught = 1.8f,
        Quarterdeck = 1.6f,
        QuarterdeckTo = 0.22f,
        Forecastle = 0.8f,
        ForecastleFrom = 0.86f,
        Guns = 0,
        Oars = 14,
        Rig = Rig.TwinGreat,
        MastHeight = 0.66f,
        Figurehead = Figurehead.Serpent,
        Emblem = Emblem.ShipWheel,
        Band = 0xa8322a,
        Hull = 0x6b4326,
        Top = 0xd9b45a,
        Flag = 0x8c1f24,
        Ink = 0x8c1f24,
        Sail = 0xf4e3c0,
        OddSail = 0xe7b98a,
        Inside = 0x7d2a22,
        Trim = 0xd8a63e,
    };

    public static readonly ShipRecipe[] Gallery = [Frigate, sloop, ghost, galley];
}
