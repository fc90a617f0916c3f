/*
 * Describes, as data only, the ships met at sea that are not players' own, and builds no geometry
 * itself. An entry starts from a class helper, which copies a recipe of Fleet under a new name,
 * may then pass through a faction's palette, and ends with the ship's own `with`. Later steps win,
 * so a palette has to wrap the class helper and stand inside the ship's own changes. What no step
 * sets stays as Fleet's recipe has it. NpcModels reads All, appends Wreck and turns each recipe
 * into a model under its Name, so names must differ from one another.
 */
namespace Harrowdeep.Content;

/// The ships that the sea itself sends out: traders, raiders, armadas and event ships.
static class NpcFleet
{
    /// <summary>
    /// Colours are packed as 0xRRGGBB, so Gold is red 224, green 170 and blue 60. A change here
    /// reaches just the entries that use the name: the border of `admiral_lucia` has the same value
    /// as Gold but writes it out, and would stay behind. As constants they are ready before the
    /// static recipes below are built, wherever they stand in the class.
    /// </summary>
    const uint Gold = 0xe0aa3c,
        Night = 0x18171b,
        Bone = 0xdcd6bd,
        Cream = 0xf1e6cb;

    /// <summary>
    /// The smallest of the four classes, and the one whose length is fixed here as well as its
    /// size; the others take their Length from Fleet. No cutter in All changes Size, Length or Guns
    /// afterwards, so a new number here alters them all, those of the Maw, the Frost and the
    /// Drowned included. Several do change the Rig, such as `rat_pack`, which becomes a Lateen.
    /// </summary>
    static ShipRecipe Cutter(string name) => Fleet.Cutter with { Name = name, Size = 14, Length = 25, Guns = 5 };

    /// <summary>
    /// Just the name and size are set, so guns, beam and rig come from Fleet.Brig unless an entry
    /// says otherwise: `salt_trader` cuts its guns to 2 and sets its beam to 10, while
    /// `reef_raider` keeps what it is given. Wreck is built on this too, so a change of size here
    /// also changes the drifting hull.
    /// </summary>
    static ShipRecipe Brig(string name) => Fleet.Brig with { Name = name, Size = 17 };

    /// <summary>
    /// The emblem is cleared so that none is handed down from Fleet.Frigate: `crimson_frigate`
    /// names none and so sails without one. A palette that sets an emblem still puts its own on,
    /// because it is applied afterwards, as with `maw_reaver` and its octopus. The 9 guns are also
    /// a default, which `sinclaire_galley` replaces with 0 guns and 14 oars.
    /// </summary>
    static ShipRecipe Frigate(string name) => Fleet.Frigate with { Name = name, Size = 21, Emblem = Emblem.None, Guns = 9 };

    /// <summary>
    /// Size 24 is the common galleon; the great ones raise it to between 28 and 30 in their own
    /// entries. Unlike Frigate this keeps the emblem of Fleet.Galleon, which does not show in All
    /// because each galleon there gets one from its palette or its own entry. A new galleon that
    /// names none would carry the one from Fleet.
    /// </summary>
    static ShipRecipe Galleon(string name) => Fleet.Galleon with { Name = name, Size = 24 };

    /// Ships of one armada share their colours.
    static ShipRecipe OfTheMaw(ShipRecipe ship) =>
        ship with
        {
            Sail = 0xa3202a,
            OddSail = 0x7c1620,
            Emblem = Emblem.Octopus,
            Ink = 0x1c0b10,
            Band = 0x4a1a24,
            Hull = 0x22141a,
            Top = 0x5c1822,
            Inside = 0x7c1620,
            Deck = 0x86705a,
            Flag = 0x22141a,
            FlagInk = 0xff5a4a,
            Trim = 0x8a4a3a,
            Lamp = 0xff4a2a,
            WindowGlow = 0.9f,
        };

    /// <summary>
    /// Sail and OddSail are left out on purpose of the palette's reach: each frost ship gives its
    /// own pair, and one that did not would keep the sails of its class. The Ink is nearly white
    /// and suits dark sails such as those of `frost_warden`. On the pale sails of `frost_sloop` and
    /// `rimewing` it would hardly show, so both replace it with a dark blue.
    /// </summary>
    static ShipRecipe OfTheFrost(ShipRecipe ship) =>
        ship with
        {
            Emblem = Emblem.Snowflake,
            Ink = 0xf2fbff,
            Band = 0x8fb4cc,
            Hull = 0x33506a,
            Top = 0x4a7394,
            Inside = 0x5c8cab,
            Deck = 0xb9c6cc,
            Wood = 0x7c95a3,
            Mast = 0x8096a2,
            Flag = 0x24425c,
            FlagInk = 0xd8f2ff,
            Trim = 0xcfe4ee,
            Lamp = 0x8fe4ff,
            WindowGlow = 0.9f,
        };

    /// <summary>
    /// Deck, Wood, Mast, Lamp and WindowGlow are not set, so these ships keep the timber and lights
    /// of their class, where the Maw and the Frost bring their own lamps. That is why
    /// `gilded_behemoth` names its Lamp itself. The three ships otherwise keep these colours
    /// unchanged and differ in class, fittings and figurehead.
    /// </summary>
    static ShipRecipe OfTheAtoll(ShipRecipe ship) =>
        ship with
        {
            Sail = 0xfff0c4,
            OddSail = 0xf2c750,
            Emblem = Emblem.Sun,
            Ink = 0xc98a1c,
            Band = 0xf2c750,
            Hull = 0x7c4f1c,
            Top = 0xd9a02e,
            Inside = 0x14806f,
            Flag = 0x14806f,
            FlagInk = 0xffdf8a,
            Trim = 0xffc845,
        };

    /// <summary>
    /// No emblem is set, so each ship must bring one: `drowned_commodore` a crowned skull,
    /// `mist_wraith` a ghost. Ink, FlagInk and Lamp share one green, 0x58ff9a, and have to be
    /// changed together to stay matched. `mist_wraith` sets paler sails after this call; were the
    /// palette applied last, its 0xb4c9c8 would be overwritten with 0x5d7a74.
    /// </summary>
    static ShipRecipe OfTheDrowned(ShipRecipe ship) =>
        ship with
        {
            Sail = 0x5d7a74,
            OddSail = 0x4a655f,
            IsTorn = true,
            Ink = 0x58ff9a,
            InkGlow = 0.7f,
            Band = 0x2f4a4a,
            Hull = 0x1b2a2c,
            Wale = 0x101a1a,
            Top = 0x223c3c,
            Inside = 0x2a4a44,
            Deck = 0x5d6a62,
            Wood = 0x3b4a48,
            Mast = 0x33403e,
            Flag = 0x14261f,
            FlagInk = 0x58ff9a,
            Trim = 0x6a8a76,
            Lamp = 0x58ff9a,
            WindowGlow = 1,
        };

    // csharpier-ignore
    public static readonly ShipRecipe[] All =
    [
        Brig("salt_trader") with { Beam = 10, Guns = 2, Sail = Cream, OddSail = 0xd9c299, Band = 0xd9b98a, Top = 0x7c9a7a, Inside = 0x5c7a5a, Flag = 0x5c7a5a, FlagInk = Cream, Fittings = Fittings.Cargo },
        Cutter("barnacle_lugger") with
        {
            Rig = Rig.Ketch, Sail = 0x8f9a72, OddSail = 0xb3a27a, IsTorn = true, Band = 0x6a7a5c, Hull = 0x4a4234, Top = 0x7a7050, Inside = 0x5c5a40, Deck = 0x9a8460, Flag = 0x5a6a4a, FlagInk = Cream,
            Fittings = Fittings.Cargo, Emblem = Emblem.Crab, Ink = 0x3f4a30,
        },
        Brig("reef_raider") with
        {
            Sail = 0x5a5350, OddSail = 0x8c2f26, Emblem = Emblem.CrossedSabres, Ink = 0xe9d9b8, Band = 0x8c2f26, Hull = 0x32231c, Top = 0x2a2220, Flag = Night, FlagInk = 0xd9453a, Figurehead = Figurehead.Serpent, Fittings = Fittings.Shields,
        },
        Galleon("raider_commodore") with
        {
            Sail = 0x8c1f1c, OddSail = 0x2a2322, Emblem = Emblem.PirateSkull, Ink = 0xf0dfb8, Band = 0x8c1f1c, Hull = 0x2a1c18, Top = Night, Flag = Night, FlagInk = 0xf0c04a, Trim = Gold, Figurehead = Figurehead.Skull,
            Fittings = Fittings.Shields | Fittings.Lanterns,
        },
        Frigate("crimson_frigate") with { Sail = 0xc4262c, OddSail = 0xc4262c, Band = 0xe0b070, Hull = 0x5a2a20, Top = 0x8c1f24, Flag = 0x8c1f24, Figurehead = Figurehead.Lion },
        Brig("wasp_fluyt") with
        {
            Sail = 0xf6c21e, OddSail = 0xf6c21e, Pattern = Emblem.Bars, PatternInk = 0x1c1a16, Emblem = Emblem.WaspSting, Ink = 0xfff6dc, Band = 0xf6c21e, Hull = 0x1c1a16, Top = 0x1c1a16, Inside = 0xb98a14, Flag = 0x1c1a16, FlagInk = 0xf6c21e,
            Figurehead = Figurehead.Sword,
        },
        Brig("wayward_brig") with
        {
            Sail = 0x8fb0c0, OddSail = 0xc9d0c4, Emblem = Emblem.Compass, Ink = 0x2c4a5c, IsTorn = true, Band = 0xc4b48c, Hull = 0x4a4038, Top = 0x4a6a7c, Inside = 0x3f5a6a, Flag = 0x2c4a5c, FlagInk = 0xe9dfc4, Figurehead = Figurehead.Horse,
        },
        Galleon("saint_isadora") with
        {
            Sail = 0xe89aa4, OddSail = 0xf6dcd8, Emblem = Emblem.Rose, Ink = 0x9c1f3f, Band = 0xf2e4d4, Hull = 0x6a3a34, Top = 0x9c4a5a, Flag = 0x9c1f3f, FlagInk = 0xf6dcd8, Trim = Gold, Figurehead = Figurehead.Angel,
        },
        Galleon("iron_envoy") with
        {
            IsIron = true, Sail = 0x6a7078, OddSail = 0x7c838c, Emblem = Emblem.Crown, Ink = 0xf0c04a, Band = 0x5a6068, Hull = 0x3a3f46, Top = 0x2a2e34, Inside = 0x6a4a2a, Flag = 0x2a2e34, FlagInk = 0xf0c04a, Trim = 0xc49a4a,
            Fittings = Fittings.Cargo | Fittings.Funnels, Figurehead = Figurehead.Ram,
        },
        OfTheDrowned(Galleon("drowned_commodore")) with { Size = 29, Rig = Rig.FourMaster, Emblem = Emblem.CrownedSkull, Fittings = Fittings.Tentacles | Fittings.Lanterns | Fittings.MastSkull, Figurehead = Figurehead.Skull, Carving = 0x3f7a6a },
        OfTheDrowned(Cutter("mist_wraith")) with { Rig = Rig.Sloop, Emblem = Emblem.Ghost, Sail = 0xb4c9c8, OddSail = 0x93aeb0, Figurehead = Figurehead.Skull },
        Cutter("rat_pack") with { Rig = Rig.Lateen, Sail = 0x8a7a66, OddSail = 0x8a7a66, IsTorn = true, Emblem = Emblem.Rat, Ink = 0x2c241c, Band = 0x6a5a48, Hull = 0x3f342a, Top = 0x54483a, Flag = 0x2c241c, FlagInk = 0xd9c9a8, Fittings = Fittings.Spikes },
        Frigate("sinclaire_galley") with
        {
            Rig = Rig.TwinGreat, Beam = 13, Guns = 0, Oars = 14, Sail = 0xf0e4cc, OddSail = 0xf0e4cc, Pattern = Emblem.Stripes, PatternInk = 0x2a5a4a, Emblem = Emblem.BullHorns, Ink = 0x8c2a1f, Band = 0x2a5a4a, Hull = 0x5a3a24, Top = 0xc49a4a,
            Flag = 0x2a5a4a, Fittings = Fittings.Shields, Figurehead = Figurehead.Ram,
        },
        Galleon("amistador_elite") with
        {
            Sail = 0x1f1c1a, OddSail = 0xe9b52e, Emblem = Emblem.ShakingHands, Ink = 0xf6c944, Band = 0xe9b52e, Hull = 0x1f1c1a, Top = 0x1f1c1a, Inside = 0x8a5c14, Flag = 0x1f1c1a, Trim = Gold, Figurehead = Figurehead.Eagle,
        },
        Galleon("santa_lucia") with
        {
            GunDecks = 3, Guns = 7, Sail = 0xfaf6ea, OddSail = 0xfaf6ea, Emblem = Emblem.Cross, Ink = 0x2a5fae, Band = 0xfaf0d4, Hull = 0x5a3a2a, Top = 0x2a5fae, Inside = 0x8c2a2a, Flag = 0x2a5fae, FlagInk = 0xffdf8a, Trim = Gold,
            Figurehead = Figurehead.Angel,
        },
        Galleon("blackflame_corsair") with
        {
            Sail = 0x17151a, OddSail = 0x17151a, IsTorn = true, Emblem = Emblem.Flame, Ink = 0xff7a1f, InkGlow = 1, Band = 0x3a1a12, Hull = Night, Top = Night, Inside = 0x5c2414, Deck = 0x5a463a, Mast = 0x2a221e, Flag = Night, FlagInk = 0xff7a1f,
            Trim = 0x8a3a1c, Lamp = 0xff6a1f, WindowGlow = 1, Fittings = Fittings.Spikes, Figurehead = Figurehead.Dragon, Carving = 0x2a2226,
        },
        OfTheMaw(Cutter("maw_cutter")),
        OfTheMaw(Frigate("maw_reaver")) with { Fittings = Fittings.Spikes, Figurehead = Figurehead.Serpent },
        OfTheMaw(Galleon("maw_leviathan")) with { Size = 29, Rig = Rig.FourMaster, Fittings = Fittings.Tentacles | Fittings.Lanterns, Carving = 0x8c1f34, Figurehead = Figurehead.Skull },
        OfTheFrost(Cutter("frost_sloop")) with { Sail = 0xa4b0b9, OddSail = 0xc4ced4, Ink = 0x2f5a7a },
        OfTheFrost(Frigate("frost_frigate")) with { Sail = 0x3f7fb5, OddSail = 0x6fa8d2, Figurehead = Figurehead.Ice },
        OfTheFrost(Galleon("frost_warden")) with { Sail = 0x2a5f9c, OddSail = 0x2a5f9c, Fittings = Fittings.Ice, Figurehead = Figurehead.Ram },
        OfTheFrost(Galleon("rimewing")) with { Size = 29, Sail = 0xd4edf9, OddSail = 0x8fc6e6, Ink = 0x2a72b8, Carving = 0xbfe6f9, Fittings = Fittings.Wings | Fittings.Ice | Fittings.Crown, Figurehead = Figurehead.Eagle },
        OfTheAtoll(Brig("gilded_privateer")) with { Figurehead = Figurehead.Horse },
        OfTheAtoll(Galleon("gilded_galleon")) with { Fittings = Fittings.Cargo | Fittings.Gems, Figurehead = Figurehead.Sun },
        OfTheAtoll(Galleon("gilded_behemoth")) with { Size = 30, Poops = 2, Splendour = 1, Rig = Rig.FourMaster, GunDecks = 3, Guns = 6, Fittings = Fittings.Gems | Fittings.Crown | Fittings.Lanterns, Lamp = 0x2ff0dc, Figurehead = Figurehead.Lion },
        Frigate("event_freedom") with
        {
            Size = 24, Sail = 0xffffff, OddSail = 0xd9343f, Emblem = Emblem.PirateSkull, Ink = 0x1d3f73, Band = 0xffffff, Hull = 0x1d3f73, Top = 0x1d3f73, Inside = 0xb32a34, Flag = 0x1d3f73, FlagInk = 0xffffff, Trim = Gold, Figurehead = Figurehead.Eagle,
        },
        Galleon("event_freedom2") with
        {
            Size = 28, Poops = 1, Splendour = 0.6f, Rig = Rig.FourMaster, Sail = 0x1d3f73, OddSail = 0xffffff, Pattern = Emblem.Border, PatternInk = 0xd9343f, Emblem = Emblem.PirateSkull, Ink = 0xffffff, Band = 0xd9343f, Hull = 0x16294a, Top = 0x16294a, Inside = 0xb32a34,
            Flag = 0xd9343f, FlagInk = 0xffffff, Trim = 0xffc845, Fittings = Fittings.Lanterns | Fittings.Crown, Figurehead = Figurehead.Eagle,
        },
        Galleon("crimson_crusader") with
        {
            Size = 28, Sail = 0xb81524, OddSail = 0xb81524, Emblem = Emblem.Cross, Ink = 0xfaf4e6, Band = 0xd9dce0, Hull = 0x5c0f18, Top = 0x8c121e, Inside = 0x5c0f18, Flag = 0xb81524, FlagInk = 0xfaf4e6, Trim = 0xd9dce0, Fittings = Fittings.Shields,
            Figurehead = Figurehead.Sword,
        },
        Galleon("admiral_lucia") with
        {
            Size = 30, Poops = 2, Splendour = 0.9f, Rig = Rig.FourMaster, GunDecks = 3, Guns = 6, Sail = 0x2a5fae, OddSail = 0xfaf6ea, Emblem = Emblem.QueenCrown, Ink = 0xffd25a, Pattern = Emblem.Border, PatternInk = 0xe0aa3c, Band = 0xffd25a, Hull = 0x24406b, Top = 0x2a5fae,
            Inside = 0x8c2a2a, Flag = 0x2a5fae, FlagInk = 0xffd25a, Trim = 0xffc845, Fittings = Fittings.Lanterns | Fittings.Crown | Fittings.Awning, Figurehead = Figurehead.Angel,
        },
    ];

    /// A hull that drifts without masts or crew.
    public static readonly ShipRecipe Wreck = Brig("jr_shipwreck") with
    {
        IsBroken = true,
        IsFurled = true,
        Guns = 3,
        Sail = 0x8a7f68,
        Band = 0x6a5a48,
        Top = 0x4a4036,
    };
}
