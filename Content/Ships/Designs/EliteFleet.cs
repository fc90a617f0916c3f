/*
 * Turns a level n from 1 to 26 into a recipe by laying changes over a base ship from Fleet. Cutter
 * serves levels 1 to 3, Brig 4 to 8, Frigate 9 to 18 and Galleon 19 to 26, and they set what grows
 * with n; the last two also pass through Grand. The entry in All comes last, with colours, emblem
 * and fittings, and wins over what its level gave it. Names must stay unique, because Designs
 * makes the key of each model from them.
 */
namespace Harrowdeep.Content;

/// The elite series: from a fisherman's small three-master to the crowned flagship. Each is larger, better armed and richer than the one before.
static class EliteFleet
{
    /// <summary>
    /// Gold is the trim that Grand gives to levels 9 to 26, unless the entry names its own, as 13,
    /// 14, 17, 20, 23 and 26 do. Cutters and brigs do not get it: they keep the trim of their base
    /// ship, or their own as Cutter(1) does. Frigate(12) writes the same number out for its band
    /// and border, so a change to Gold alone would part them from its trim.
    /// </summary>
    const uint Gold = 0xe0aa3c,
        Ebony = 0x1b1716,
        Ivory = 0xf7f1e2;

    /// <summary>
    /// The with expression makes a changed copy, so Fleet.Cutter stays as it is for others, and
    /// whatever is not named here comes from it. Level 1 is 22 long and 5.95 wide with Guns at 3;
    /// level 3 is 24 long and 6.65 wide with Guns at 5. The entries must not set Name again, or the
    /// model would move to another key.
    /// </summary>
    static ShipRecipe Cutter(int n) => Fleet.Cutter with { Name = "elite_" + n, Length = 21 + n, Beam = 5.6f + n * 0.35f, Guns = 2 + n };

    /// <summary>
    /// Guns uses whole-number division, so it rises at even levels only: 6 at levels 4 and 5, 7 at
    /// 6 and 7, 8 at level 8. Splendour divides by a float and so grows at each level, from 0.04 at
    /// level 4 to 0.2 at level 8; a plain 25 would make it 0 for them all. The quarterdeck rises
    /// from 1.8 to 2.4 over the same levels.
    /// </summary>
    static ShipRecipe Brig(int n) =>
        Fleet.Brig with
        {
            Name = "elite_" + n,
            Length = 26 + n,
            Beam = 7.6f + n * 0.27f,
            Guns = 4 + n / 2,
            Quarterdeck = 1.2f + n * 0.15f,
            Splendour = (n - 3) / 25f,
        };

    /// <summary>
    /// The size is set first and Grand is laid over it, so Grand wins where both set a value. Level
    /// 9 is 37 long with Guns at 8, level 18 is 46 long with Guns at 13. Grand brings Splendour
    /// from about 0.06 at level 9 to 1 at level 26, and chooses the poops: none below 13, one from
    /// 13 to 21, two from 22. Frigate(15) and Frigate(18) set Poops back to 0 in their entries,
    /// though their level gives them one.
    /// </summary>
    static ShipRecipe Frigate(int n) =>
        Grand(n, Fleet.Frigate with { Length = 28 + n, Beam = 7.6f + n * 0.3f, Freeboard = 2.6f + n * 0.11f, Guns = 4 + n / 2 });

    /// <summary>
    /// Guns starts lower than where the frigates end: 8 at level 19 after 13 at level 18, while
    /// length goes on from 46 to 49 and beam from 13 to 13.9. Freeboard is not set here and stays
    /// that of Fleet.Galleon. Two entries depart from their level: Galleon(24) takes one poop
    /// instead of two, and Galleon(26) has Guns at 6 instead of 12, together with GunDecks at 3.
    /// </summary>
    static ShipRecipe Galleon(int n) => Grand(n, Fleet.Galleon with { Length = 30 + n, Beam = 8.2f + n * 0.3f, Guns = n / 2 - 1 });

    /// Castles and carving grow with the level, for length and beam are the same for all.
    static ShipRecipe Grand(int n, ShipRecipe ship) =>
        ship with
        {
            Name = "elite_" + n,
            Trim = Gold,
            Splendour = (n - 8) / 18f,
            Poops = n switch
            {
                < 13 => 0,
                < 22 => 1,
                _ => 2,
            },
            QuarterdeckTo = 0.28f + n * 0.003f,
        };

    // csharpier-ignore
    public static readonly ShipRecipe[] All =
    [
        Cutter(1) with { Rig = Rig.Ship, Sail = 0xf0e2c2, OddSail = 0xe2cda2, Band = 0x8a5a33, Top = 0xa9794a, Trim = 0x8a6238, Inside = 0x7b5233, Flag = 0x2f5f8a, FlagInk = Ivory },
        Cutter(2) with { Rig = Rig.Lateen, Sail = Ivory, Pattern = Emblem.Stripes, PatternInk = 0x3f8f5b, Band = 0x3f8f5b, Top = Ivory, Inside = 0x2f6f45, Flag = 0x3f8f5b, FlagInk = Ivory },
        Cutter(3) with
        {
            Rig = Rig.Ketch, Sail = 0xf2b23c, OddSail = 0xf7d67c, Emblem = Emblem.Seagull, Ink = 0x27405e, Band = 0x27405e, Top = 0xf2b23c, Flag = 0x27405e, Figurehead = Figurehead.Serpent,
        },
        Brig(4) with { Rig = Rig.Ketch, Sail = Ivory, OddSail = 0x7fb7d6, Emblem = Emblem.Anchor, Ink = 0x1d4f86, Band = Ivory, Top = 0x2f79ad, Inside = 0x1d4f86, Flag = 0x1d4f86, FlagInk = Ivory },
        Brig(5) with
        {
            Sail = 0xe98a5b, OddSail = 0xf4c9a4, Emblem = Emblem.Dolphin, Ink = 0x5d241c, Band = 0xf0d9b0, Top = 0xb8502f, Inside = 0x8a3524, Flag = 0xb8502f, FlagInk = Ivory, Figurehead = Figurehead.Serpent,
        },
        Brig(6) with { Rig = Rig.Xebec, Sail = Ivory, OddSail = Ivory, Pattern = Emblem.Bars, PatternInk = 0x22a39a, Band = 0x22a39a, Top = Ivory, Inside = 0x14736d, Flag = 0x22a39a, FlagInk = Ivory },
        Brig(7) with { Sail = 0xa9432f, OddSail = 0xa9432f, Emblem = Emblem.Compass, Ink = 0xf6deae, Hull = 0x4a2a1e, Band = 0xd9a35a, Top = 0x6d2a20, Flag = 0x6d2a20, Figurehead = Figurehead.Eagle },
        Brig(8) with { Sail = 0x5c9a4f, OddSail = 0xe9e6bd, Emblem = Emblem.Turtle, Ink = 0xfff0b4, Band = 0xe9d9a0, Top = 0x2f6b3a, Inside = 0x24522d, Flag = 0x2f6b3a, Figurehead = Figurehead.Horse },
        Frigate(9) with
        {
            Sail = 0xfaf0d6, OddSail = 0xfaf0d6, Pattern = Emblem.Rays, PatternInk = 0xf0a02e, Emblem = Emblem.Sun, Ink = 0xc4451c,
            Band = 0xf0a02e, Top = 0xb6411d, Flag = 0xc4451c, Figurehead = Figurehead.Sun,
        },
        Frigate(10) with
        {
            Rig = Rig.Clipper, Sail = Ivory, OddSail = Ivory, Pattern = Emblem.Stripes, PatternInk = 0x2b63b0, Band = Ivory, Hull = 0x24406b, Top = 0x2b63b0, Inside = 0x1c3f78, Flag = 0x2b63b0, FlagInk = Ivory,
            Emblem = Emblem.ShipWheel, Ink = 0xc9302c, Figurehead = Figurehead.Horse,
        },
        Frigate(11) with
        {
            Rig = Rig.Xebec, Sail = 0xb3202f, OddSail = 0xd9532f, Emblem = Emblem.Moon, Ink = 0xf8cf62, Band = 0xf0c35c, Hull = 0x5f1d20, Top = 0x8e1b28, Flag = 0x8e1b28,
            Fittings = Fittings.Awning, Figurehead = Figurehead.Serpent,
        },
        Frigate(12) with
        {
            Sail = 0x1f6b45, OddSail = 0x1f6b45, Emblem = Emblem.Lion, Ink = 0xf5c24c, Pattern = Emblem.Border, PatternInk = 0xe0aa3c, Band = 0xe0aa3c, Hull = 0x233d2c, Top = 0x1f6b45, Inside = 0x184f34,
            Flag = 0x1f6b45, Figurehead = Figurehead.Lion,
        },
        Frigate(13) with
        {
            HasBatSails = true, Sail = 0x6b4a8f, OddSail = 0x8f74b5, Emblem = Emblem.Raven, Ink = 0x17121f, Band = 0x9a86b8, Hull = 0x2b2236, Top = 0x3d2b55, Inside = 0x3d2b55, Deck = 0x9b8468, Flag = 0x2b2236, FlagInk = 0xc9b6e4,
            Trim = 0xb9b3c6, Figurehead = Figurehead.Eagle,
        },
        Frigate(14) with
        {
            Sail = 0xb9ad96, OddSail = 0xa39781, Emblem = Emblem.WolfHead, Ink = 0x2b2a2c, Band = 0x5b5f66, Hull = 0x35322f, Top = 0x3c4048, Inside = 0x55382c, Flag = 0x3c4048, FlagInk = 0xd8dbe0,
            Trim = 0x8e949c, Fittings = Fittings.Spikes, Figurehead = Figurehead.Ram,
        },
        Frigate(15) with
        {
            Rig = Rig.Great, Sail = 0xfbf4e4, OddSail = 0xfbf4e4, Emblem = Emblem.EagleEmblem, Ink = 0xb4232a, Pattern = Emblem.Border, PatternInk = 0xb4232a, Band = 0xd9b27a, Top = 0xb4232a, Flag = 0xb4232a,
            Poops = 0, Fittings = Fittings.DeckSign, Figurehead = Figurehead.Eagle,
        },
        Frigate(16) with
        {
            Rig = Rig.Clipper, Sail = 0x2a56b8, OddSail = 0x2a56b8, Emblem = Emblem.FleurDeLys, Ink = 0xf7c94f, Band = 0xf0c04a, Hull = 0x26365f, Top = 0x2a56b8, Inside = 0x22408a, Flag = 0x2a56b8,
            Fittings = Fittings.Awning, Figurehead = Figurehead.Angel,
        },
        Frigate(17) with
        {
            Sail = 0xffffff, OddSail = 0xffffff, Band = 0xe8e8e4, Hull = Ebony, Top = Ebony, Inside = 0x55585e, Deck = 0xa88c68, Flag = Ebony, FlagInk = 0xffffff, Trim = 0xc9ced4,
            Fittings = Fittings.Spikes, Figurehead = Figurehead.Sword, Emblem = Emblem.CrossedSabres, Ink = 0x3a3d44,
        },
        Frigate(18) with
        {
            Rig = Rig.Great, Sail = 0xe9a53a, OddSail = 0xe9a53a, Pattern = Emblem.Bars, PatternInk = 0x4a2318, Emblem = Emblem.BullHorns, Ink = 0xfff0cf, Band = 0x8a4a22, Hull = 0x3a2219, Top = 0x4a2318, Flag = 0x4a2318,
            Poops = 0, Fittings = Fittings.Spikes | Fittings.DeckSign, Figurehead = Figurehead.Ram,
        },
        Galleon(19) with
        {
            Rig = Rig.Polacca, Sail = 0x1b8f8a, OddSail = 0xdff2e6, Emblem = Emblem.Trident, Ink = 0xf7d26a, Band = 0xdff2e6, Hull = 0x1d4a52, Top = 0x146a6e, Inside = 0x11555a, Flag = 0x146a6e, Figurehead = Figurehead.Horse,
        },
        Galleon(20) with
        {
            IsIron = true, Sail = 0x7c4630, OddSail = 0x653728, Emblem = Emblem.BattleAxe, Ink = 0xe8d3b0, Band = 0x4b4f55, Hull = 0x33363b, Wale = 0x1a1b1e, Top = 0x2a2c31, Inside = 0x54342a, Deck = 0x8b7355, Flag = 0x7c2a1e,
            Trim = 0xa0703f, Fittings = Fittings.Spikes | Fittings.Shields, Figurehead = Figurehead.Ram,
        },
        Galleon(21) with
        {
            Sail = 0x1d1a1c, OddSail = 0x1d1a1c, Emblem = Emblem.Crown, Ink = 0xf5c24c, Pattern = Emblem.Border, PatternInk = 0xd9a030, Band = 0xd9a030, Hull = Ebony, Top = Ebony, Inside = 0x6e4d1c, Flag = Ebony,
            Figurehead = Figurehead.Lion, Fittings = Fittings.Lanterns,
        },
        Galleon(22) with
        {
            Rig = Rig.Clipper, Sail = 0xf7d3d6, OddSail = 0xfdf3ee, Emblem = Emblem.Rose, Ink = 0xb81f45, Band = 0xfdf3ee, Hull = 0x8c4a55, Top = 0xd98b98, Inside = 0xa6445a, Deck = 0xd9b48a, Flag = 0xb81f45,
            Figurehead = Figurehead.Angel, Fittings = Fittings.Lanterns | Fittings.Awning,
        },
        Galleon(23) with
        {
            Sail = 0x14506e, OddSail = 0x1f7f93, Pattern = Emblem.Scales, PatternInk = 0x5fd0c9, Emblem = Emblem.SpermWhale, Ink = 0xe8fbf4, Band = 0x2aa3a0, Hull = 0x102c40, Top = 0x123f5a, Inside = 0x0f5563, Flag = 0x102c40,
            FlagInk = 0x6fe3da, Lamp = 0x5ff0e0, WindowGlow = 1, Trim = 0x7fc7b4, Fittings = Fittings.Spikes, Figurehead = Figurehead.Serpent,
        },
        Galleon(24) with
        {
            Rig = Rig.Great, Sail = 0x5a2a86, OddSail = 0x5a2a86, Pattern = Emblem.Rays, PatternInk = 0x7440a6, Emblem = Emblem.QueenCrown, Ink = 0xffd05a, Band = 0xffd05a, Hull = 0x33204a, Top = 0x5a2a86, Inside = 0x43206a, Flag = 0x5a2a86,
            Poops = 1, Fittings = Fittings.Crown | Fittings.Lanterns | Fittings.DeckSign, Figurehead = Figurehead.Lion,
        },
        Galleon(25) with
        {
            Rig = Rig.FourMaster, Sail = 0xa30f1c, OddSail = 0x860a16, Band = 0x7c1118, Hull = 0x1d1213, Top = 0x5c0d13, Inside = 0x5c0d13, Deck = 0xa37a50, Flag = 0x1d1213, FlagInk = 0xd9343f, Emblem = Emblem.Sun, Ink = 0x2a0508,
            Fittings = Fittings.Lanterns, Lamp = 0xff5a2e, Figurehead = Figurehead.Angel,
        },
        Galleon(26) with
        {
            Rig = Rig.FourMaster, Sail = 0xc4121f, OddSail = 0xc4121f, Pattern = Emblem.Border, PatternInk = 0xffc845, Emblem = Emblem.Crown, Ink = 0xffc845, Band = 0xffc845, Hull = 0x6b0f18, Top = 0xc4121f, Inside = 0x8c0f1a, Flag = 0x9c0f1a,
            GunDecks = 3, Guns = 6, Trim = 0xffc23d, Fittings = Fittings.Crown | Fittings.Lanterns | Fittings.Awning, Figurehead = Figurehead.Lion,
        },
    ];
}
