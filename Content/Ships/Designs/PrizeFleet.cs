/*
 * Makes a table of ship recipes by copying a stock hull from Fleet and overwriting what sets the
 * ship apart. Two helpers start the copy with a name and gold trim, one of them also with guns;
 * the `with` block behind the call in All then copies once more, so it wins over the helper, and
 * the helper over Fleet. What neither names comes through from Fleet, so a change to a hull there
 * reaches these ships too. All is filled when the class is initialised, and reading Fleet at that
 * moment makes the runtime fill Fleet's fields first.
 */
namespace Harrowdeep.Content;

/// Ships that are won or belong to the keepers: each a shape of its own.
static class PrizeFleet
{
    /// <summary>
    /// Constants are put in at compile time, so the static array can use them wherever they stand.
    /// Gold is the trim that both helpers hand out; ev_longwei and ev_unity keep it, while
    /// ev_crusader swaps it for 0xd9dce0. The other two serve one ship each and hold several of its
    /// parts to the same colour: Night is hull, top and flag of elite_blacksails, Bone is ink,
    /// band, mast, flag ink and trim of ev_skullbones. Changing one recolours those parts together.
    /// </summary>
    const uint Gold = 0xe8b443,
        Night = 0x15161d,
        Bone = 0xdcd6bd;

    /// <summary>
    /// Fleet.Frigate states no guns, so the 9 is set here; a later block can still take it back.
    /// admin_galley does: it ends with Guns = 0, Oars = 13 and a beam of 13.2 instead of 11.6. No
    /// block in the table sets Length, so that ship is 42 long like the other frigates, and
    /// HullShape.Scale gives 42 / 40 = 1.05 for it. The Anchor that Fleet.Frigate brings is
    /// replaced in each entry; a new entry without an Emblem would bear it.
    /// </summary>
    static ShipRecipe Frigate(string name) => Fleet.Frigate with { Name = name, Guns = 9, Trim = Gold };

    /// <summary>
    /// Guns are left out because Fleet.Galleon brings its own 9, with two gun decks. So ev_crusader
    /// keeps 9, while admin_frostbyte ends with 0, its block being applied last. That block also
    /// widens Beam from 14 to 15.2: half the beam amidships becomes 7.6 instead of 7, and whatever
    /// asks HullShape for a place on the planking moves outwards with it. Fittings is replaced as a
    /// whole, not added to, so a ship with several must join them with |, as ev_halloween does with
    /// wings and lanterns.
    /// </summary>
    static ShipRecipe Galleon(string name) => Fleet.Galleon with { Name = name, Trim = Gold };

    // csharpier-ignore
    public static readonly ShipRecipe[] All =
    [
        Frigate("elite_blacksails") with
        {
            Sail = 0x16171f, OddSail = 0x22232e, IsTorn = true, Emblem = Emblem.PirateSkull, Ink = 0xc9ccd6, Band = 0x2a2d3a, Hull = Night, Top = Night, Inside = 0x2f2530, Deck = 0x6f5a48, Wood = 0x4a3b33, Mast = 0x2b2523,
            Flag = Night, FlagInk = 0xe2e4ea, Trim = 0x5b5f70, Lamp = 0xffb04a, Figurehead = Figurehead.Serpent,
        },
        Galleon("elite_amistadores") with
        {
            Sail = 0xf2c23e, OddSail = 0x1c1a1a, Emblem = Emblem.ShakingHands, Ink = 0x1c1a1a, Band = 0xf2c23e, Hull = 0x1c1a1a, Top = 0x1c1a1a, Inside = 0x8a5c14, Flag = 0x1c1a1a, Figurehead = Figurehead.Eagle, Fittings = Fittings.Shields,
        },
        Galleon("ev_halloween") with
        {
            Sail = 0x4a2a6b, OddSail = 0x38205a, HasBatSails = true, IsTorn = true, Emblem = Emblem.Bat, Ink = 0xff8a1f, InkGlow = 0.6f, Band = 0x5b3a80, Hull = 0x1f1729, Top = 0x2b1c40, Inside = 0x512a6e, Deck = 0x6b5a66,
            Mast = 0x2a2030, Flag = 0x1f1729, FlagInk = 0xff8a1f, Trim = 0xc96a1c, Lamp = 0xff8a1f, WindowGlow = 1, Carving = 0x3a2350, Fittings = Fittings.Wings | Fittings.Lanterns, Figurehead = Figurehead.Skull,
        },
        Frigate("ev_pumpkin") with
        {
            Sail = 0xe8741a, OddSail = 0xf29a3a, HasBatSails = true, Emblem = Emblem.PumpkinLantern, Ink = 0x2a1608, Band = 0x4c6b2a, Hull = 0x3b2416, Top = 0x4c6b2a, Inside = 0x354d1e, Flag = 0x2a1608, FlagInk = 0xff8a1f, Lamp = 0xffb52e,
            WindowGlow = 1, Rig = Rig.Brig, Fittings = Fittings.Pumpkins, Figurehead = Figurehead.Pumpkin,
        },
        Frigate("ev_skullbones") with
        {
            Sail = 0x1a1a1d, OddSail = 0x1a1a1d, Emblem = Emblem.SkullCrossedBones, Ink = Bone, Band = Bone, Hull = 0x2a2624, Top = 0x3a3430, Inside = 0x6b1f1a, Deck = 0x8b7a62, Mast = Bone, Flag = 0x1a1a1d, FlagInk = Bone, Trim = Bone,
            Lamp = 0xff4326, WindowGlow = 1, Fittings = Fittings.Bones | Fittings.MastSkull, Figurehead = Figurehead.Skull,
        },
        Frigate("ev_longwei") with
        {
            Rig = Rig.Junk, Sail = 0xc4281e, OddSail = 0xd9482a, Emblem = Emblem.DoubleDragon, Ink = 0xffd25a, Band = 0xf0b93e, Hull = 0x7a1c16, Top = 0xa3201a, Inside = 0x8c1a14, Flag = 0xc4281e, FlagInk = 0xffd25a,
            Fittings = Fittings.Pagoda | Fittings.Lanterns, Figurehead = Figurehead.Lion,
        },
        Frigate("ev_eternaldragon") with
        {
            Rig = Rig.Dragon, Sail = 0x1f9a6b, OddSail = 0x178a72, Pattern = Emblem.Scales, PatternInk = 0x0f5a48, Emblem = Emblem.DragonHead, Ink = 0xffd25a, Carving = 0x1c8a5e, Band = 0xffc845, Hull = 0x12543f, Top = 0x1c8a5e, Inside = 0x0f4a38,
            Flag = 0x0f4a38, FlagInk = 0xffd25a, Lamp = 0xffe04a, WindowGlow = 1, Fittings = Fittings.Wings | Fittings.Tail | Fittings.DeckSign, Figurehead = Figurehead.Dragon,
        },
        Frigate("ev_frozen") with
        {
            Sail = 0xbfe3f5, OddSail = 0xe4f5fd, Emblem = Emblem.Snowflake, Ink = 0x14508c, Band = 0x9fd4ee, Hull = 0x4a7f9c, Bottom = 0x2c566e, Wale = 0x35627c, Top = 0xd8f0fb, Inside = 0x6fb2d2, Deck = 0xc9dde4, Wood = 0x8fb4c4, Mast = 0x9fc0cf,
            Flag = 0x2f7fb5, FlagInk = 0xffffff, Trim = 0xe6f7ff, Lamp = 0x8fe4ff, WindowGlow = 1, IsTorn = true, Fittings = Fittings.Ice, Figurehead = Figurehead.Ice,
        },
        Galleon("ev_unity") with
        {
            Sail = 0x4aa3dd, OddSail = 0xffffff, Pattern = Emblem.Chevrons, PatternInk = 0xf6b73c, Emblem = Emblem.PeaceDove, Ink = 0x1d3f73, Band = 0xffffff, Hull = 0x2a5f96, Top = 0x4aa3dd, Inside = 0x245a8c, Flag = 0xffffff, FlagInk = 0x2a72b8,
            Fittings = Fittings.Awning | Fittings.Shields, Figurehead = Figurehead.Angel,
        },
        Galleon("ev_jollyroger") with
        {
            Rig = Rig.FourMaster, Sail = 0x141316, OddSail = 0x8e1420, Emblem = Emblem.PirateSkull, Ink = 0xf7f4ea, Band = 0x8e1420, Hull = 0x1a1314, Top = 0x1a1314, Inside = 0x8e1420, Flag = 0x141316, FlagInk = 0xf7f4ea,
            Fittings = Fittings.MastSkull | Fittings.Lanterns, Lamp = 0xff5a3a, Figurehead = Figurehead.Skull,
        },
        Galleon("ev_crusader") with
        {
            Sail = 0xf8f4ea, OddSail = 0xf8f4ea, Emblem = Emblem.Cross, Ink = 0xc4121f, Band = 0xbd1524, Hull = 0x6d1019, Top = 0xd9dce0, Inside = 0x8c121e, Flag = 0xf8f4ea, FlagInk = 0xbd1524, Trim = 0xd9dce0,
            Fittings = Fittings.Shields, Figurehead = Figurehead.Sword,
        },
        Frigate("ev_kraken") with
        {
            Sail = 0x33204e, OddSail = 0x2d4a66, Emblem = Emblem.CurledTentacle, Ink = 0xffc4f2, InkGlow = 0.6f, Band = 0x2f6a6e, Hull = 0x1c2c36, Top = 0x2b3f4a, Inside = 0x4a2a55, Deck = 0x77705c, Flag = 0x2d1c45, FlagInk = 0xffc4f2,
            Carving = 0x9a3f86, Trim = 0x6f9a86, Lamp = 0x7dffcf, WindowGlow = 1, Rig = Rig.Brig, Fittings = Fittings.Tentacles | Fittings.DeckSign, Figurehead = Figurehead.Serpent,
        },
        Frigate("ev_champion") with
        {
            Sail = 0xffffff, OddSail = 0xffd863, Emblem = Emblem.TrophyCup, Ink = 0xd9951a, Band = 0xffd863, Hull = 0xe9e2d0, Wale = 0x8c6a1e, Top = 0xffffff, Inside = 0xc48a1c, Deck = 0xd9b98a, Flag = 0xd9951a, FlagInk = 0xffffff,
            Trim = 0xffc845, Fittings = Fittings.Crown | Fittings.Awning, Figurehead = Figurehead.Cup,
        },
        Frigate("ev_reaper") with
        {
            Sail = 0x2b333d, OddSail = 0x3d4854, HasBatSails = true, IsTorn = true, Emblem = Emblem.Haunting, Ink = 0x9fe8ff, InkGlow = 0.7f, Band = 0x3d4854, Hull = 0x171b21, Top = 0x1d232b, Inside = 0x28323c, Deck = 0x5f625f, Wood = 0x3a3f44,
            Mast = 0x24282e, Flag = 0x171b21, FlagInk = 0x9fe8ff, Trim = 0x8fa3b0, Lamp = 0x7fd8ff, WindowGlow = 1, Rig = Rig.TwinGreat, Fittings = Fittings.Bones | Fittings.DeckSign, Figurehead = Figurehead.Scythe,
        },
        Galleon("admin_frostbyte") with
        {
            Sail = 0xf2fbff, OddSail = 0xcdeefe, Emblem = Emblem.Snowflake, Ink = 0x2fb4f0, InkGlow = 1, Pattern = Emblem.Border, PatternInk = 0x8fdcff, Band = 0xbfeaff, Hull = 0xe9f6fc, Bottom = 0x5d9dbd, Wale = 0x9fcfe6, Top = 0xffffff,
            Inside = 0x8fd0ee, Deck = 0xdfe9ee, Wood = 0xb5d3e0, Mast = 0xd5e9f2, Flag = 0x2fb4f0, FlagInk = 0xffffff, Trim = 0x8fe0ff, Lamp = 0x6fe0ff, WindowGlow = 1, Beam = 15.2f, Guns = 0, BowGuns = 1,
            Fittings = Fittings.Ice | Fittings.Crown, Figurehead = Figurehead.Ice,
        },
        Galleon("admin_wraith") with
        {
            Sail = 0xb9cdd6, OddSail = 0x93aebb, IsTorn = true, Emblem = Emblem.Ghost, Ink = 0x0d3a44, Band = 0x7d95a0, Hull = 0x3a4a54, Bottom = 0x1d2a30, Wale = 0x2a363d, Top = 0x8fa5b0, Inside = 0x45606a, Deck = 0x8a9a9c,
            Wood = 0x66787c, Mast = 0x6f8288, Flag = 0x2a363d, FlagInk = 0x7dffd8, Trim = 0xc9d8de, Lamp = 0x6fffd0, WindowGlow = 1, Rig = Rig.FourMaster,
            Fittings = Fittings.Lanterns | Fittings.Crown, Figurehead = Figurehead.Angel,
        },
        Frigate("admin_galley") with
        {
            Rig = Rig.TwinGreat, Sail = 0xfff2cc, OddSail = 0xfff2cc, Pattern = Emblem.Stripes, PatternInk = 0xe8b02e, Emblem = Emblem.CrownedSkull, Ink = 0x14736d, Band = 0xffc845, Hull = 0xb57a1c, Wale = 0x6e4510, Top = 0xffc845, Inside = 0x14736d,
            Flag = 0x14736d, FlagInk = 0xffd25a, Trim = 0xffcf4a, Lamp = 0x2ff0dc, WindowGlow = 1, Beam = 13.2f, Guns = 0, Oars = 13, BowGuns = 2, BowGun = "admin_galley2_Cannon",
            Fittings = Fittings.Gems | Fittings.MastSkull | Fittings.Crown | Fittings.DeckSign, Figurehead = Figurehead.Lion,
        },
    ];
}
