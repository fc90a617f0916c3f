/*
 * Holds the cauldron's reward table and turns thrown flasks into results, and tells whether a ship
 * lies within the haven around it. Roll makes one weighted Pick per flask, draws an amount, lets
 * Drawn settle which item, map or crew it is, and adds equal results together. It only returns
 * lines and grants nothing itself. The static fields build on each other from top to bottom, so
 * their order matters.
 */
using static Harrowdeep.Catalogs.CauldronCatalog.Kind;

namespace Harrowdeep.Catalogs;

/// What the Cauldron of Aruba gives for Mojo Flasks, and where it stands.
public static class CauldronCatalog
{
    public const string Name = "Cauldron of Aruba";
    public const string Keeper = "Zedevi Dozo";
    public const string Where = "the Lighthouse pier of 1-1";

    public const int MaxThrow = 500;
    public static readonly int[] Amounts = [1, 10, 50, 100, MaxThrow];

    public const float HavenRadius = 90;
    public static readonly Vector3 HavenCentre = new(221.5f, 0, -417.3f);

    // Flasks found at sea: one draw decides, first for a handful, then for a single one.
    public const float GlitterFlaskChance = 0.35f;
    public const float GlitterHandfulChance = 0.04f;
    public const int GlitterHandfulMin = 3;
    public const int GlitterHandfulMax = 5;

    public enum Kind : byte
    {
        Item,
        Crew,
        Mojo,
        BonusMap,
    }

    /// One weighted reward. For crew the amount is a number of days.
    public sealed class Reward
    {
        public string id;
        public string label;
        public Kind kind;
        /// <summary>
        /// An index for Kind.Item only, and -1 for the other kinds: bonus maps draw theirs from
        /// BonusMaps instead.
        /// </summary>
        public int item; // place in the item catalog
        public string[] crew; // one of these is drawn
        public int min;
        public int max;
        /// <summary>
        /// Relative to the sum of all weights, which is 106.8: a weight of 14 comes up in about 13
        /// of 100 flasks. Changing one weight shifts the chances of every other reward.
        /// </summary>
        public float weight;

        /// What is granted are crew ids, or one item's id.
        internal Reward(string id, string label, Kind kind, int min, int max, float weight, params string[] granted)
        {
            this.id = id;
            this.label = label;
            this.kind = kind;
            this.min = min;
            this.max = max;
            this.weight = weight;
            crew = kind == Crew ? granted : [];
            // An item reward must name its item, or granted[0] throws while the table is being
            // built.
            item = kind == Item ? LoadoutCatalog.IndexOf(granted[0]) : -1;
        }
    }

    /// What a throw gave, flasks with the same result added up; sent to the captain under these keys.
    public sealed class Line
    {
        public string id = "";
        public string label = "";
        public string target = ""; // the item's place in the catalog, the crew id, or "mojo"
        public int amount;
        public int count; // flasks that gave this
    }

    /// <summary>
    /// Must stay above Rewards: static fields are set in the order of the text, and the table would
    /// otherwise receive null here.
    /// </summary>
    static readonly string[] commonCrew = [.. CrewRewards.Common, "rocketeer_1"];

    // csharpier-ignore
    public static readonly Reward[] Rewards =
    [
        new("explosive",         "Explosive Ammunition",                          Item,      40, 120,   14, "explosive"),
        new("flare",             "Flare Ammunition",                              Item,      40, 120,   14, "flare"),
        new("repair",            "Repair Ammunition",                             Item,      40, 120,   10, "repair_ammo"),
        new("black_gunpowder",   "Black Gunpowder",                               Item,      10,  30,    8, "keen_powder"),
        new("armor_plates",      "Agwe's Armor Plates",                           Item,      10,  30,    8, "bronze_plates"),
        new("hailstorm",         "Hailstorm",                                     Item,      10,  30,    7, "scatter_charge"),
        new("tempest_torpedo",   "Homing Mine (for Tempest I Torpedo)",           Item,       1,   2,    6, "seeker_mine"),
        new("lions_bulwark",     "Coated Armor Plates (for Lion's Bulwark)",      Item,      10,  30,    6, "coated_plates"),
        new("blacks_fire",       "Bloodlust (for Black's Fire)",                  Item,       1,   1,    6, "red_fury"),
        new("emergency_repairs", "Behemoth Repair Staff (for Emergency Repairs)", Item,       1,   1,    5, "master_kit"),
        new("damask_harpoons",   "Dragon Powder (until harpoons exist)",          Item,      10,  30,    5, "dragon_powder"),
        new("ammo_mix",          "Gold Ammunition",                               Item,     100, 300,    5, "fire"),
        new("teleport",          "Teleport Compass",                              Item,       1,   1,    2, "teleport_compass"),
        new("mojo",              "Additional Flasks of Mojo",                     Mojo,       1,   3,    5),
        new("bonus_map",         "Bonus Map Piece",                               BonusMap,   1,   1, 3.5f),
        new("crew",              "Crew Member",                                   Crew,       3,   7, 1.5f, commonCrew),
        new("voodoo_deck",       "Voodoo Deck (Hexwright)",                       Crew,       3,   7, 0.8f, "hexwright_1"),
    ];

    /// Pieces of these maps come out of the cauldron.
    public static readonly int[] BonusMaps =
    [
        LoadoutCatalog.IndexOf("map_kraken"),
        LoadoutCatalog.IndexOf("map_frozen"),
        LoadoutCatalog.IndexOf("map_gilded"),
    ];

    /// <summary>
    /// Must stay below Rewards, which has to be filled before it can be summed.
    /// </summary>
    static readonly double total = Rewards.Sum(reward => reward.weight);

    /// Without a region's code only the distance counts.
    public static bool InHaven(Vector3 shipPos, string? mapCode)
    {
        if (!string.IsNullOrEmpty(mapCode) && mapCode != "1-1")
            return false;
        // Height is left out, so only the distance across the water counts; exactly 90 is still
        // inside.
        var away = new Vector2(shipPos.X - HavenCentre.X, shipPos.Z - HavenCentre.Z);
        return away.LengthSquared() <= HavenRadius * HavenRadius;
    }

    /// <summary>
    /// An unknown or null id counts as an Item.
    /// </summary>
    public static Kind KindOf(string? rewardId) => Array.Find(Rewards, reward => reward.id == rewardId)?.kind ?? Kind.Item;

    /// <summary>
    /// Two flasks that give 40 and 75 of "explosive" become one line with amount 115 and count 2.
    /// With zero flasks the list is empty.
    /// </summary>
    public static List<Line> Roll(int flasks, Dice dice)
    {
        var lines = new List<Line>();
        for (var i = 0; i < flasks; i++)
        {
            var reward = Pick(dice);
            // One more than max is passed as the upper bound, so a reward of exactly 1 calls
            // Range(1, 2).
            var amount = dice.Range(reward.min, reward.max + 1);
            var (target, label) = Drawn(reward, dice);
            // The id alone is not enough: pieces of two different maps share "bonus_map" and need
            // a line each.
            var line = lines.Find(line => line.id == reward.id && line.target == target);
            if (line == null)
                lines.Add(
                    line = new Line
                    {
                        id = reward.id,
                        label = label,
                        target = target,
                    }
                );
            line.amount += amount;
            line.count++;
        }
        return lines;
    }

    /// <summary>
    /// Walks down the table, taking each weight off the draw until nothing is left. A draw of 0.2
    /// starts at 21.36; "explosive" leaves 7.36, "flare" takes it below zero and is picked.
    /// </summary>
    internal static Reward Pick(Dice dice)
    {
        var left = dice.Unit() * total;
        foreach (var reward in Rewards)
            if ((left -= reward.weight) <= 0)
                return reward;
        // Rounding can leave a tiny rest after the last reward when the draw is at its top; the
        // first entry then stands in.
        return Rewards[0];
    }

    static (string Target, string Label) Drawn(Reward reward, Dice dice)
    {
        switch (reward.kind)
        {
            case Kind.BonusMap:
                var map = dice.Pick(BonusMaps);
                return (map.ToString(), "Bonus Map Piece: " + LoadoutCatalog.All[map].Name);
            case Kind.Crew:
                var crew = dice.Pick(reward.crew);
                // Two rewards share Kind.Crew, so the id decides the wording.
                var what = reward.id == "voodoo_deck" ? "Voodoo Deck" : "Crew Member";
                // A crew id that the catalog gives no name for is shown as it is.
                return (crew, $"{what}: {CrewCatalog.Get(crew)?.name ?? crew} (days)");
            case Kind.Mojo:
                return ("mojo", reward.label);
            default:
                return (reward.item.ToString(), reward.label);
        }
    }
}
