/*
 * Holds the spawn plans, hull values and special-encounter settings of the sea as tables keyed by
 * zone code or kind id. Sea1 names kinds by string, and Get turns such an id into its NpcType.
 * CommonShips joins three sources: MapHp decides whether a zone has common ships, Sea1 lists what
 * sails there, and IsSpecial drops the special kinds. QuestCatalog.Where reads Sea1 too, to tell
 * players where a target sails, so moving a line's centre or reordering zones can change quest
 * texts.
 */
namespace Harrowdeep.Catalogs;

/// Who cruises where on the joined sea, and what brings out the great ones.
public static partial class NpcCatalog
{
    /// <summary>
    /// Sea1 repeats some of these ids as plain text, reef_raider and clawmaw among them, so a
    /// changed id must be changed there as well. FromName looks for an id between underscores in a
    /// ship's object name: an id such as raider would also match inside reef_raider, and the order
    /// of All would decide.
    /// </summary>
    public const string RaiderId = "reef_raider",
        CommodoreId = "raider_commodore",
        BossId = "drowned_commodore",
        BeastId = "duskwing",
        ClawmawId = "clawmaw",
        ClawlingId = "clawling";
    public const int RaidersForCommodore = 10,
        ClawlingsPerCall = 2;
    public const float BossInterval = 1800,
        BeastInterval = 1200; // seconds
    public const float HpSpread = 0.2f;
    public const string BeastZone = "1-1";

    public static readonly string[] BossZones = ["1-1", "2-1"];

    /// What is left of a Clawmaw's hull when it calls its young.
    public static readonly float[] ClawlingAt = [0.75f, 0.5f, 0.25f];

    /// The hull of common ships by zone.
    public static readonly Dictionary<string, float> MapHp = new()
    {
        ["1-1"] = 900,
        ["2-1"] = 1800,
        ["3-1"] = 3600,
        ["4-1"] = 7000,
        ["5-1"] = 14000,
        ["5-2"] = 28000,
    };

    /// The common ships of that size in a zone; where none is as large or as small, all. Empty where none sails.
    public static NpcType[] CommonShips(string zone, NpcHull size)
    {
        // 6-1 has a plan in Sea1 but no entry in MapHp, so it ends here with an empty array. A
        // zone added to MapHp needs a plan too, or the Sea1 lookup below throws.
        if (!MapHp.ContainsKey(zone))
            return [];
        // Goes by plan lines, not ship counts: a kind with two lines, as reef_raider has in 2-1,
        // comes out twice unless it is special. A type that Get doesn't know passes IsSpecial as
        // null and fails at kind.hull below, so plan types must exist in All.
        var common = Sea1[zone].Select(static line => Get(line.type)!).Where(static kind => !IsSpecial(kind)).ToArray();
        return Array.FindAll(common, kind => kind.hull == size) is { Length: > 0 } alike ? alike : common;
    }

    /// <summary>
    /// In Sea1 the trigger sails in 5-2 alone, 10 ships by its plan, so 50 sinkings equal five full
    /// sets. AdmiralFor returns the first rule with a matching admiral and would pass over a second
    /// one.
    /// </summary>
    public static readonly AdmiralRule[] Admirals =
    [
        new(
            "santa_lucia",
            "admiral_lucia",
            count: 50,
            hpMin: 400_000,
            hpMax: 500_000,
            gold: 1_000_000,
            xp: 25_000,
            pearls: 50_000,
            crew: "crown_mercenary_3",
            crewDays: 3
        ),
    ];

    /// By zone; places in metres from the zone's centre.
    // csharpier-ignore
    public static readonly Dictionary<string, NpcSpawn[]> Sea1 = new()
    {
        //       kind               count     x     z radius
        ["1-1"] =
        [
            new("salt_trader",         2, -280, -200, 160),
            new("salt_trader",         1,  260,  260, 150),
            new("barnacle_lugger",     2,  200,  120, 170),
            new("barnacle_lugger",     1, -220,  260, 160),
            new("mist_wraith",         2, -440,  200,  90),
            new("reefcoil",            1,  420,  420, 120),
        ],
        ["2-1"] =
        [
            new("reef_raider",         3, -150,  220, 170),
            new("reef_raider",         2,  250, -230, 170),
            new("crimson_frigate",     1,  260,  220, 150),
            new("reefcoil",            1,    0,  320, 170),
            new("clawmaw",             1, -300, -300, 120),
            new("reefcoil",            1, -380,   60, 150),
            new("clawmaw",             1,  380,   20, 120),
        ],
        ["3-1"] =
        [
            new("reef_raider",         2, -250, -200, 160),
            new("crimson_frigate",     1,  200,  250, 150),
            new("wasp_fluyt",          2, -220,  260, 170),
            new("wayward_brig",        1,  260, -240, 160),
            new("reefcoil",            1,    0, -320, 170),
            new("reefcoil",            1, -360,   60, 150),
            new("clawmaw",             1,  360,   20, 120),
        ],
        ["4-1"] =
        [
            new("reef_raider",         2, -260,    0, 170),
            new("wasp_fluyt",          1,    0,  300, 160),
            new("wayward_brig",        1,  250,  250, 150),
            new("saint_isadora",       1,  260, -250, 150),
            new("iron_envoy",          1,    0, -320, 150),
            new("reefcoil",            1, -250,  300, 160),
            new("clawmaw",             1,  300,   40, 120),
            new("reefcoil",            1,  330,  380, 140),
            new("clawmaw",             1, -330, -330, 120),
        ],
        ["5-1"] =
        [
            new("rat_pack",           10, -170,  120, 330, exact: true),
            new("sinclaire_galley",   10,  170, -120, 330, exact: true),
            new("blackflame_corsair",  5,    0,  150, 380, exact: true),
            new("reefcoil",            2,    0, -380, 200, exact: true),
            new("clawmaw",             1,  380,  380, 120, exact: true),
        ],
        ["5-2"] =
        [
            new("amistador_elite",    10, -170, -120, 330, exact: true),
            new("santa_lucia",        10,  170,  120, 330, exact: true),
            new("blackflame_corsair",  5,    0,  150, 380, exact: true),
            new("reefcoil",            2,    0, -380, 200, exact: true),
            new("clawmaw",             1,  380,  380, 120, exact: true),
        ],
        ["6-1"] =
        [
            new("reefcoil",            2, -320, -300, 180),
            new("clawmaw",             1, -320,  320, 120),
        ],
    };
}
