/*
 * Holds the tables of cannons, sails and decks together with the limits and tunable numbers, finds
 * a fitting by its id and works out how damage slows a ship. CannonSlots, MaxHp and DeckBuyCheck
 * build on the deck values and limits, and LevelOf and EliteLevelOf stop at the highest levels set
 * here.
 */
using static Harrowdeep.Catalogs.Currency;

namespace Harrowdeep.Catalogs;

/// A ship's fittings, and the numbers that turn a stored captain into a ship.
public static partial class EconomyCatalog
{
    public const int ShipBaseSlots = 20;
    /// <summary>
    /// Gold and elite decks share these berths. Each kind lists eight costs, so a change here
    /// concerns both lists too.
    /// </summary>
    public const int MaxDecks = 8;
    public const int MaxLevel = 50;
    /// <summary>
    /// Also the level at which an elite design reaches its full damage bonus.
    /// </summary>
    public const int MaxEliteLevel = 30;
    public const int SailSlots = 4;

    // Operators may tune these while the server runs.
    public static float ShipBaseHp = 45000;
    public static float EliteHpPerLevel = 1500;
    public static float RepairHealScale = 10;
    public static float VoodooBase = 2500;
    public static float VoodooScale = 1;
    /// <summary>
    /// Sail speeds are in points: 20 points times 0.001 make the 2 % named in the sail's text.
    /// </summary>
    public static float SailSpeedPerPoint = 0.001f;
    public static float DamageSlowFrom = 0.75f; // hull share below which a damaged ship slows down
    public static float DamageSlowMin = 0.7f; // speed of a wrecked hull
    public static float EventGoldAmmoFactor = 0.35f;

    public static readonly CannonDef[] Cannons = Guns();

    // csharpier-ignore
    public static readonly SailDef[] Sails =
    [
        Canvas("spirit",  "Spirit Sails",      Gold,    2000, 20, "Light canvas: +20 speed (+2 %)."),
        Canvas("lateen",  "Lateen Sails",      Gold,    6000, 30, "Triangular sails that point high into the wind: +30 speed (+3 %)."),
        Canvas("square",  "Square Rig Sails",  Gold,   15000, 38, "Broad square sails for a following wind: +38 speed (+3.8 %)."),
        Canvas("gaff",    "Gaff Sails",        Pearls,   150, 45, "Four-cornered fore-and-aft sails: +45 speed (+4.5 %)."),
        Canvas("bermuda", "Bermuda Sails",     Pearls,   400, 53, "Tall racing sails, the fastest canvas: +53 speed (+5.3 %)."),
    ];

    public static readonly DeckDef GoldDeck = new()
    {
        Id = "gold_deck",
        Name = "Gold Deck",
        Icon = "deck_gold",
        Currency = Gold,
        Slots = 6,
        Hp = 3000,
        Costs = [100000, 210000, 440000, 930000, 1900000, 4000000, 8500000, 18000000],
        Description = "A teak gun deck: +6 cannon slots, +3 000 hull.",
    };

    /// <summary>
    /// In place of a gold deck it brings 4 more slots and 3 000 more hull.
    /// </summary>
    public static readonly DeckDef EliteDeck = new()
    {
        Id = "elite_deck",
        Name = "Elite Deck",
        Icon = "deck_elite",
        Currency = Pearls,
        Slots = 10,
        Hp = 6000,
        Costs = [15000, 22000, 32000, 48000, 70000, 100000, 140000, 200000],
        Description = "A mahogany battery deck: +10 cannon slots, +6 000 hull.",
    };

    public static CannonDef? Cannon(string? id) => Array.Find(Cannons, cannon => cannon.Id == id);

    /// <summary>
    /// Null for an unknown id; SailPoints then counts such sails as 0.
    /// </summary>
    public static SailDef? Sail(string? id) => Array.Find(Sails, sail => sail.Id == id);

    /// The speed factor of a damaged hull. A negative minimum means the common one.
    public static float DamageSpeed(float hull01, float minFrac)
    {
        var slowest = Math.Clamp(minFrac < 0 ? DamageSlowMin : minFrac, 0, 1);
        // Never below 0.01, because the hull share is divided by it.
        var from = Math.Clamp(DamageSlowFrom, 0.01f, 1);
        // Falls in a straight line from full speed at the threshold to the slowest at zero hull.
        // With 0.75 and 0.7, a hull share of 0.375 is half the threshold and gives 0.7 + 0.3 × 0.5
        // = 0.85.
        return hull01 >= from ? 1 : slowest + (1 - slowest) * (Math.Clamp(hull01, 0, 1) / from);
    }

    static SailDef Canvas(string id, string name, Currency currency, long price, int speed, string description) =>
        new()
        {
            Id = id,
            Name = name,
            Icon = "sail_" + id,
            Description = description,
            Currency = currency,
            Price = price,
            Speed = speed,
        };
}
