using static Harrowdeep.Catalogs.ActionTarget;
using static Harrowdeep.Catalogs.Currency;
using static Harrowdeep.Catalogs.LoadoutCategory;

namespace Harrowdeep.Catalogs;

public static partial class LoadoutCatalog
{
    /// What acts for a while, and what is switched on and spent by the broadside or the hit.
    // csharpier-ignore
    static LoadoutEntry[] Buffs() =>
    [
        //   place, category, id, name, icon, count at the start, cooldown, duration, currency, price
        new( 14, Buff, "gunners_grog",         "Gunner's Grog",           "buff_damage",            3,    2,       60, Gold,     0,
            "+20% cannon damage for 60 s.") { DamageMul = 1.2f, Source = "Loot from sunk ships, the Cauldron" },
        new( 15, Buff, "iron_plating",         "Iron Plating",            "buff_armor",             3,    2,       60, Gold,     0,
            "-25% damage taken for 60 s.") { TakenMul = 0.75f, Source = "Loot from sunk ships, the Cauldron" },
        new( 16, Buff, "fair_winds",           "Fair Winds",              "buff_speed",             3,    2,       60, Gold,     0,
            "+25% sailing speed for 60 s.") { SpeedMul = 1.25f, Source = "Loot from sunk ships, the Cauldron" },
        new( 17, Buff, "shipwrights_blessing", "Shipwright's Blessing",   "buff_regen",             2,    2,       30, Gold,     0,
            "Repairs 0.25 % of max hull per second for 30 s.") { Source = "Loot from sunk ships, the Cauldron" },
        new( 30, Buff, "keen_powder",          "Black Gunpowder",         "act_keen_powder",      100,    1,        0, Pearls,   0,
            "Switch on: +10 % hit chance and +10 % critical damage. One charge per broadside.")
            { OnVolley = true, HitBonus = 0.1f, CritDamage = 0.1f, Source = "Cauldron of Aruba, bonus maps" },
        new( 31, Buff, "scatter_charge",       "Hailstorm",               "act_scatter_charge",   100,    1,        0, Pearls,   4,
            "Switch on: +10 % hit chance, -20 % range. One charge per broadside.") { OnVolley = true, HitBonus = 0.1f, RangeMul = 0.8f },
        new( 32, Buff, "bronze_plates",        "Agwe's Armor Plates",     "act_bronze_plates",    100,    1,        0, Pearls,   0,
            "Switch on: +10 % damage prevention. One plate per hit taken.")
            { OnHit = true, TakenMul = 0.9f, Source = "Cauldron of Aruba, bonus maps" },
        new( 33, Buff, "hawkeye_lens",         "Eye of Precision",        "act_hawkeye_lens",       5,   10,       60, Pearls, 150,
            "+2 % critical hit chance for 60 s. Stacks up to 5.") { MaxStack = 5, CritChance = 0.02f },
        new( 34, Buff, "red_fury",             "Bloodlust",               "act_red_fury",           2,  120,       45, Pearls,   0,
            "Every hit is critical for 45 s, but every hit you take is critical too.")
            { CritChance = 1, TakenMul = 1.5f, Source = "Bonus maps, events" },
        new( 35, Buff, "reckless_charge",      "Recklessness",            "act_reckless",           2,  120,       60, Pearls,   0,
            "+100 % critical damage for 60 s, but -50 % damage prevention.") { CritDamage = 1, TakenMul = 1.5f, Source = "Events" },
        new( 36, Buff, "gale_stone",           "Swiftstone",              "act_gale_stone",         5,   30,       10, Pearls, 150,
            "+25 % speed for 10 s.") { Group = "speed", SpeedMul = 1.25f },
        new( 37, Buff, "tempest_stone",        "Stone of Storms",         "act_tempest_stone",      3,   30,       15, Pearls, 250,
            "+25 % speed for 15 s.") { Group = "speed", SpeedMul = 1.25f },
        new( 38, Buff, "votive_lantern",       "Candle",                  "act_votive_lantern",     5,   10,      180, Pearls, 200,
            "+5 % XP for 3 min. Up to 5 candles burn at once (+25 %).") { MaxStack = 5, XpMul = 1.05f },
        new( 39, Buff, "lucky_figurehead",     "Snowman",                 "act_lucky_figurehead",   2,   30,      300, Pearls, 250,
            "+25 % XP for 5 min.") { XpMul = 1.25f },
        new( 40, Buff, "tide_hourglass",       "The Hour Glass",          "act_hourglass",          1, 5400,     1800, Pearls,   0,
            "Resets every item cooldown except rockets; +20 % cannon damage, +20 % speed and +50 % repair for 30 min.")
            { DamageMul = 1.2f, SpeedMul = 1.2f, RepairMul = 1.5f, ResetCooldowns = true, Source = "Events" },
        new( 51, Buff, "oath_of_brothers",     "Brothers in Arms",        "act_oath",               2,   30,      180, Pearls,  60,
            "The selected captain gets +10 % hit chance and +5 % damage prevention for 3 min.")
            { Target = Ally, HitBonus = 0.1f, TakenMul = 0.95f },
        new( 52, Buff, "mercys_banner",        "Companion of Mercy",      "act_mercy",              2,   30,      180, Pearls,  60,
            "The selected captain gets +10 % cannon damage and +5 % dodge for 3 min.")
            { Target = Ally, DamageMul = 1.1f, TakenMul = 0.95f },
        new( 53, Buff, "tortuga_light",        "Tortuga Light",           "act_tortuga_light",      2,  120,     1800, Pearls,  60,
            "A smuggler's lantern hides your ship for 30 min: NPCs and other captains lose sight of you. " +
            "Firing or logging out puts it out.") { Stealth = true },
        new( 55, Buff, "admin_tortuga_light",  "Admin Tortuga Light",     "act_admin_tortuga",      0,    1, 10000000, Gold,     0,
            "Admins only. Hidden from NPCs and other captains with no time limit; use again to show yourself. " +
            "Firing or logging out puts it out.") { AdminOnly = true, Stealth = true, Unlimited = true },
        new( 88, Buff, "dragon_powder",        "Dragon Powder",           "act_dragon_powder",      0,    1,        0, Pearls,   0,
            "Switch on: +15 % hit chance and +15 % critical damage. One charge per broadside.")
            { OnVolley = true, HitBonus = 0.15f, CritDamage = 0.15f, Source = "Events, bonus maps" },
        new( 89, Buff, "windstorm",            "Windstorm",               "act_windstorm",          0,    1,        0, Pearls,   5,
            "Switch on: +33 % range, -15 % hit chance. One charge per broadside.")
            { OnVolley = true, HitBonus = -0.15f, RangeMul = 1.33f },
        new( 90, Buff, "coated_plates",        "Coated Armor Plates",     "act_coated_plates",      0,    1,        0, Pearls,   0,
            "Switch on: +5 % dodge. One plate per hit taken; works with other plates.")
            { OnHit = true, TakenMul = 0.95f, Source = "Events" },
        new( 91, Buff, "super_plates",         "Super Armor Plates",      "act_super_plates",       0,    1,        0, Pearls, 200,
            "Switch on: +10 % damage prevention. One plate per hit taken.") { OnHit = true, TakenMul = 0.9f },
        new( 94, Buff, "stormforce",           "Stormforce",              "act_stormforce",         0,   30,       15, Pearls,   0,
            "+35 % speed for 15 s.") { Group = "speed", SpeedMul = 1.35f, Source = "Events" },
        new( 95, Buff, "pumpkin_power",        "Pumpkin Power",           "act_pumpkin_power",      0,   30,       10, Pearls,   0,
            "+35 % speed for 10 s.") { Group = "speed", SpeedMul = 1.35f, Source = "Events" },
        new( 96, Buff, "winter_lights",        "Winter Lights",           "act_winter_lights",      0,   60,       60, Pearls,   0,
            "+100 % elite points for 1 min.") { ElpMul = 2, Source = "Events" },
        new( 97, Buff, "candle_2",             "Candle Level 2",          "act_candle_2",           0,   10,      180, Pearls,   0,
            "+10 % XP and +10 % elite points for 3 min. Up to 5 burn at once.")
            { MaxStack = 5, XpMul = 1.1f, ElpMul = 1.1f, Source = "Events" },
        new(103, Buff, "ogoun_blessing",       "Ogoun's Battle Blessing", "act_ogoun_blessing",     0, 3600,      600, Pearls,   0,
            "Fills your voodoo shield and makes it 33 % stronger for 10 min. Not in combat.")
            { VpMul = 1.33f, VpFull = true, Source = "Events" },
        new(115, Buff, "lionheart",            "Lionheart",               "act_lionheart",          0,    2,      600, Pearls,   0,
            "+15 % cannon damage for 10 min.") { DamageMul = 1.15f, Source = "Lion Chests" },
        new(116, Buff, "bloodlust",            "Bloodlust",               "act_bloodlust",          0,    2,      600, Pearls,   0,
            "+10 % critical hit chance for 10 min.") { CritChance = 0.1f, Source = "Lion Chests" },
        new(117, Buff, "unstoppable",          "Unstoppable",             "act_unstoppable",        0,    2,      300, Pearls,   0,
            "+15 % speed and 10 % less damage taken for 5 min.") { TakenMul = 0.9f, SpeedMul = 1.15f, Source = "Lion Chests" },
    ];
}
