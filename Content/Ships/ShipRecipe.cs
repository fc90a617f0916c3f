namespace Harrowdeep.Content;

/// What makes one ship differ from the next. Lengths in metres, places along the hull from 0 (stern) to 1 (stem).
record ShipRecipe(string Name)
{
    // hull
    public float Length = 40,
        Beam = 11,
        Freeboard = 3.5f,
        Draught = 3;
    public float Quarterdeck = 2.1f,
        QuarterdeckTo = 0.30f;
    public float Forecastle = 1,
        ForecastleFrom = 0.79f;
    public int GunDecks = 1,
        Guns = 10;
    public Figurehead Figurehead;

    /// Decks on top of the quarterdeck, each shorter than the one below it.
    public int Poops;

    /// How richly she is carved and gilded, 0 to 1: broad gilded rails, turrets at the stern's corners, a carpet, a larger figurehead.
    public float Splendour;

    /// How long the hull lies in the game; all that captains sail are equal.
    public float Size = 19;

    public Fittings Fittings;

    /// Oars a side.
    public int Oars;

    /// Plates and a leaning stem instead of planks and a carved head.
    public bool IsIron;

    /// Great guns on the forecastle; a ship that has them fires no others.
    public int BowGuns;
    public string BowGun = "Big_cannon_body";

    // rig
    public Rig Rig = Rig.Ship;
    public float MastHeight = 0.86f,
        SailWidth = 1;

    /// How far the yards are turned, in radians: sails seen square-on look dead.
    public float Brace = 0.32f;
    public bool IsFurled,
        IsTorn,
        HasBatSails;

    /// What the sails show: a sign in the middle, and a pattern all over the cloth.
    public Emblem Emblem,
        Pattern;

    // colours
    public uint Bottom = 0x6b2c1f,
        Hull = 0x5a3320,
        Band = 0xb9742c,
        Wale = 0x1f1715,
        Trim = 0xb97a2b,
        Top = 0x1d3d66;
    public uint Inside = 0x97372a,
        Deck = 0xbd8d58,
        Wood = 0x8a5a33,
        Mast = 0x94653a;

    /// The figurehead, when it is not of the trim.
    public uint? Carving;

    public uint Sail = 0xf3e9d2,
        OddSail = 0xf3e9d2,
        Flag = 0x17355c,
        FlagInk = 0xd9a441,
        Lamp = 0xff9a3a;

    /// The sign and the pattern on the sails.
    public uint Ink = 0x17355c,
        PatternInk = 0x17355c;

    /// Brightness of the windows by day, and of the signs on the sails, 0 to 1.
    public float WindowGlow = 0.5f,
        InkGlow;

    /// Shot through: holes in the planking, gaps in the bulwarks, all blackened.
    public bool IsBroken;

    /// From afar: masts and yards belong to the hull's mesh, and ropes are left out. One draw less for every design in sight.
    public bool IsAfar;

    /// 2 is everything, 1 leaves out small parts, 0 keeps the silhouette.
    public int Detail = 2;

    public bool Has(Fittings fitting) => (Fittings & fitting) != 0;
}
