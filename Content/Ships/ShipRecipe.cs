namespace Harrowdeep.Content;

enum Figurehead { Eagle, Serpent, Skull }
enum Emblem { None, Anchor, Kraken, Skull, Wheel }

/// What makes one ship differ from the next. Lengths in metres, places along the hull from 0 (stern) to 1 (stem).
record ShipRecipe(string Name)
{
    // hull
    public float Length = 40, Beam = 10.2f, Freeboard = 3.5f, Draught = 3;
    public float Quarterdeck = 2.1f, QuarterdeckTo = 0.30f;
    public float Forecastle = 1, ForecastleFrom = 0.79f;
    public int GunDecks = 1, Guns = 10;
    public Figurehead Figurehead;

    /// Oars a side.
    public int Oars;

    /// Plates, funnels, a ram and spikes instead of planks and carvings.
    public bool IsIron;

    // rig
    public int Masts = 3;
    public float MastHeight = 0.86f, SailWidth = 1;

    /// How far the yards are turned, in radians: sails seen square-on look dead.
    public float Brace = 0.32f;
    public bool HasGaff, IsFurled, IsTorn;
    public Emblem Emblem;

    // colours
    public uint Bottom = 0x6b2c1f, Hull = 0x5a3320, Band = 0xb9742c, Wale = 0x1f1715, Trim = 0xb97a2b, Top = 0x1d3d66;
    public uint Inside = 0x97372a, Deck = 0xbd8d58, Wood = 0x8a5a33, Mast = 0x94653a;
    public uint Sail = 0xf3e9d2, OddSail = 0xf3e9d2, Flag = 0x17355c, Lamp = 0xff9a3a;

    /// Brightness of the windows by day, 0 to 1.
    public float WindowGlow = 0.5f;

    /// 2 is everything, 1 leaves out small parts, 0 keeps the silhouette.
    public int Detail = 2;
}
