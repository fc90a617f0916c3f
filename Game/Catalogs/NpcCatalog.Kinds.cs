/*
 * Defines the sea's NPC kinds as one table, from coastal traders to bosses, guild towers and event
 * ships. Each row gives its basic numbers by position, in the order of the heading above the rows,
 * and an initializer then sets what differs by name. Rows with 0 in the hp column carry hpMin and
 * hpMax instead; equal bounds, as for jr_freedom, leave a single value. The bonus map fleets share
 * a flat 2000 hp and no gold, xp or pearls. Blurbs are plain text: the ten Reef Raiders or 30
 * minutes they mention are set by no field here, so editing them changes only the wording.
 */
namespace Harrowdeep.Catalogs;

/// Every kind that the sea server can send out, but for ships in a captain's design.
public static partial class NpcCatalog
{
    /// <summary>
    /// Short names that keep the hull column of the table narrow. They are compile-time constants,
    /// so their place relative to All does not matter, and as members of the class they serve its
    /// other parts too. To read a row with them: reef_raider is a Light hull with 480 hp, dmg 1,
    /// cruise 6.5, 3000 gold, 160 xp, 5 pearls, ren 1 and tier 1. The positional numbers follow one
    /// another without names, so swapping two of them, such as gold and xp, can still compile and
    /// only shows in play.
    /// </summary>
    const NpcHull Light = NpcHull.Light,
        Heavy = NpcHull.Heavy,
        Merchant = NpcHull.Merchant;

    // csharpier-ignore
    public static readonly NpcType[] All =
    [
        //  id                     name                       hull         hp   dmg cruise     gold     xp pearls ren tier
        new("salt_trader",         "Salt Trader",             Merchant,    380, 0.4f,  4.5f,    1400,   100,     0,  1, 1)
            { blurb = "Unarmed coastal trader; fights back weakly." },
        new("barnacle_lugger",     "Barnacle Lugger",         Light,       420, 0.7f,  5.5f,    2400,   130,     0,  1, 1)
            { blurb = "Patched-up two-master; only fights when shot at." },
        new("reef_raider",         "Reef Raider",             Light,       480,    1,  6.5f,    3000,   160,     5,  1, 1)
            { aggressive = true, blurb = "Raider brigantine; ten sunk bring out their Commodore." },
        new("raider_commodore",    "Raider Commodore",        Heavy,      1900,    2,     6,   30000,   900,    40,  5, 3)
            { aggressive = true, blurb = "Raider flagship, appears after ten Reef Raiders are sunk." },
        new("crimson_frigate",     "Crimson Frigate",         Heavy,       600, 1.4f,     6,    7500,   320,     0,  2, 2)
            { aggressive = true, blurb = "Red-sailed corsair frigate." },
        new("wasp_fluyt",          "Wasp Fluyt",              Light,       700, 1.2f,     7,    4500,   220,     0,  2, 2)
            { aggressive = true, blurb = "Fast armed cargo ship in yellow and black." },
        new("wayward_brig",        "Wayward Brig",            Light,       800, 1.3f,  6.5f,    9000,   340,    10,  2, 2)
            { aggressive = true, blurb = "Lost privateer; boarding pays pearls." },
        new("saint_isadora",       "Saint Isadora",           Heavy,      1000, 1.8f,  5.5f,   16000,   520,    10,  3, 3)
            { aggressive = true, blurb = "Rose-sailed galleon of a fallen order." },
        new("iron_envoy",          "Iron Envoy",              Heavy,       900, 2.2f,     5,   45000,  1300,     0,  4, 3)
            { aggressive = true, blurb = "Iron-banded tax galleon; the richest prize of the first sea." },
        new("drowned_commodore",   "The Drowned Commodore",   Heavy,     30000,    3,     5,  300000, 25000,  2500, 50, 3)
            { aggressive = true, boss = true, blurb = "Ghost galleon that rises every 30 minutes in 1-1 or 2-1." },
        new("mist_wraith",         "Mist Wraith",             Light,       520, 0.8f,  4.5f,    3500,   180,     8,  2, 1)
            { leashed = true, blurb = "Ghost sloop of the fog bank off the Emerald lane; only fights back." },
        new("reefcoil",            "Reefcoil Serpent",        Heavy,      2600,    2,  5.5f,   20000,   800,    30,  4, 3)
            { aggressive = true, creature = true, blurb = "Sea serpent of the reef channels; lunges at ships that come close." },
        new("clawmaw",             "Clawmaw",                 Heavy,      4200, 2.4f,  3.5f,   35000,  1200,    50,  5, 3)
            { aggressive = true, creature = true, blurb = "Crab colossus; calls Clawlings as its shell cracks." },
        new("clawling",            "Clawling",                Light,       160, 0.5f,     6,     400,    30,     0,  1, 1)
            { aggressive = true, creature = true, oneOff = true, blurb = "Young crab called by a Clawmaw." },
        new("duskwing",            "Duskwing Ray",            Heavy,      2400, 1.2f,  5.5f,   25000,  1000,    60,  3, 3)
            { creature = true, oneOff = true, blurb = "Giant glowing ray that surfaces in 1-1 every 20 minutes; only fights back." },
        new("rat_pack",            "Rat Pack Raider",         Light,      7000, 2.6f,  6.5f,   60000,  2000,     0,  1, 1)
            { aggressive = true, blurb = "Ratty little raider with a big crew; runs in packs north of Rozevur Araza." },
        new("sinclaire_galley",    "Sinclaire Galley",        Heavy,      7000, 2.8f,  5.5f,   65000,  2200,     0,  1, 1)
            { aggressive = true, blurb = "Oared war galley of the Sinclaire men; slow to turn, hard to stop." },
        new("amistador_elite",     "Amistador Elite",         Heavy,     14000, 3.2f,     6,  120000,  4000,     0,  1, 1)
            { aggressive = true, blurb = "Black-and-gold elite of Los Amistadores; guards Stormcrest Waters." },
        new("santa_lucia",         "Santa Lucia",             Heavy,     14000, 3.4f,  5.5f,  130000,  4300,     0,  1, 1)
            { aggressive = true, blurb = "Three-decked galleon flying the Santa Lucia colours." },
        new("blackflame_corsair",  "Blackflame Corsair",      Heavy,    125000,    1,     5,       0,  2500,  2500,  0, 1)
            { aggressive = true, anchored = true, fixedReward = true, burningSails = true, hpMin = 100000, hpMax = 150000, damageMin = 1000, damageMax = 1500, respawnSeconds = 300, blurb = "Black-sailed corsair whose sails never stop burning. Holds its ground and hits hard." },
        new("maw_cutter",          "Maw Cutter",              Light,      2000, 1.2f,     7,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Red-sailed cutter of Kraken's Maw." },
        new("maw_reaver",          "Maw Reaver",              Heavy,      2000, 1.6f,     6,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Crimson raid ship of Kraken's Maw." },
        new("maw_leviathan",       "The Maw Leviathan",       Heavy,      2000, 2.6f,     5,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Flagship of Kraken's Maw; waits for the last wave." },
        new("frost_sloop",         "Frost Sloop",             Light,      2000, 1.3f,     7,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Grey-sailed sloop of the Frozen Armada." },
        new("frost_frigate",       "Frost Frigate",           Heavy,      2000, 1.7f,     6,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Blue-sailed frigate of the Frozen Armada." },
        new("frost_warden",        "Frost Warden",            Heavy,      2000,    2,  5.5f,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Blue raid ship guarding the Frozen Armada." },
        new("rimewing",            "The Rimewing",            Heavy,      2000, 2.8f,  5.5f,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Winged flagship of the Frozen Armada; waits for the last wave." },
        new("gilded_privateer",    "Gilded Privateer",        Light,      2000, 1.5f,     7,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Privateer of the Gilded Atoll." },
        new("gilded_galleon",      "Gilded Galleon",          Heavy,      2000,    2,     6,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Treasure galleon of the Gilded Atoll." },
        new("gilded_behemoth",     "The Gilded Behemoth",     Heavy,      2000, 3.2f,     5,       0,     0,     0,  1, 1)
            { aggressive = true, oneOff = true, blurb = "Flagship of the Gilded Atoll; waits for the last wave." },
        new("isle_tower_def",      "Defensive Guild Tower",   Heavy,     60000,    1, 0.01f,       0,     0,     0,  1, 1)
            { visual = "gtower_def", aggressive = true, oneOff = true, anchored = true, fixedReward = true, structure = true, blurb = "Guild island tower: high hull, lighter guns." },
        new("isle_tower_off",      "Offensive Guild Tower",   Heavy,     60000,    1, 0.01f,       0,     0,     0,  1, 1)
            { visual = "gtower_off", aggressive = true, oneOff = true, anchored = true, fixedReward = true, structure = true, blurb = "Guild island tower: heavy guns, thinner walls." },
        new("isle_tower_bal",      "Normal Guild Tower",      Heavy,     60000,    1, 0.01f,       0,     0,     0,  1, 1)
            { visual = "gtower_bal", aggressive = true, oneOff = true, anchored = true, fixedReward = true, structure = true, blurb = "Guild island tower: even walls and guns." },
        new("jr_freedom",          "Freedom",                 Heavy,         0,    1,     5,       0,     0,     0, 10, 3)
            { visual = "event_freedom", oneOff = true, hpMin = 500000, hpMax = 500000, damageMin = 300, damageMax = 450, blurb = "Jolly Roger Day event ship (maps 1-20). Elite ammunition only; Flare hits harder." },
        new("jr_freedom2",         "Freedom II",              Heavy,         0,    1,     5,       0,     0,     0, 20, 3)
            { visual = "event_freedom2", oneOff = true, hpMin = 1000000, hpMax = 1000000, damageMin = 2500, damageMax = 3500, fireCooldown = 5, blurb = "Jolly Roger Day event ship (maps 1-45). Elite ammunition only; Flare hits harder. Board her for a Commonwealth Officer." },
        new("jr_shipwreck",        "Shipwreck",               Light,         0,    1, 0.01f,       0,     0,     0,  1, 1)
            { creature = true, oneOff = true, leashed = true, wreck = true, hpMin = 400, hpMax = 400, blurb = "Jolly Roger Day: a wreck afloat. Harpoon it for Flare Ammunition, Crystals, Hailstorms and now and then a Lion Chest." },
        new("cc_crusader",         "Crimson Crusader",        Heavy,         0,    1,     5,       0,     0,     0, 20, 3)
            { visual = "crimson_crusader", oneOff = true, hpMin = 1000000, hpMax = 1500000, damageMin = 2500, damageMax = 3500, fireCooldown = 5, blurb = "Crimson Crusade event ship, five in every map. Find her; the last shot wins her design." },
        new("admiral_lucia",       "Admiral Lúcia",           Heavy,    450000, 4.5f,     5, 1000000, 25000, 50000,  0, 3)
            { aggressive = true, oneOff = true, admiral = true, blurb = "Flagship admiral of the Santa Lucia fleet. Appears only when enough of her galleons are sunk." },
    ];
}
