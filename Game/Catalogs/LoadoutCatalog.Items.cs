using static Harrowdeep.Catalogs.ActionTarget;
using static Harrowdeep.Catalogs.Currency;
using static Harrowdeep.Catalogs.LoadoutCategory;

namespace Harrowdeep.Catalogs;

public static partial class LoadoutCatalog
{
    /// What acts at once: mending, rockets, mines, curses on a target.
    // csharpier-ignore
    static LoadoutEntry[] Items() =>
    [
        //   place, category, id, name, icon, count at the start, cooldown, duration, currency, price
        new(  7, Item, "repair_kit",       "Repair Kit",            "item_repairkit",        5,   12,   0, Gold,      0,
            "Patches the hull at once: +4 % of max hull.") { Retired = true },
        new(  8, Item, "spirit_tonic",     "Spirit Tonic",          "item_tonic",            5,   12,   0, Gold,      0,
            "Restores 60 spirit.") { Retired = true },
        new(  9, Item, "powder_rocket",    "Powder Rocket",         "item_rocket",          20,    4,   0, Gold,      0,
            "Fires a war rocket at your target: 24 damage, range 85 m.") { Retired = true },
        new( 10, Item, "fire_rocket",      "Fire Rocket",           "item_firerocket",      10,    6,   0, Gold,      0,
            "Incendiary rocket: 12 damage and sets the target ablaze. Range 85 m.") { Retired = true },
        new( 41, Item, "menders_draught",  "Triton's Blessing",     "act_draught",           5,   60,   0, Pearls,  500,
            "Mends 2 500 hull at once.") { Group = "heal", HealFlat = 2500 },
        new( 42, Item, "menders_tonic",    "Triton's Benevolence",  "act_tonic",             3,   60,   0, Pearls, 1250,
            "Mends 5 000 hull at once.") { Group = "heal", HealFlat = 5000 },
        new( 43, Item, "menders_elixir",   "Triton's Crown",        "act_elixir",            1,   60,   0, Pearls,    0,
            "Mends 7 500 hull at once.") { Group = "heal", HealFlat = 7500, Source = "Events, chests" },
        new( 44, Item, "master_kit",       "Behemoth Repair Staff", "act_master_kit",        1, 3600,   0, Pearls,    0,
            "Repairs the whole hull at once. Not in or just after combat.") { FullRepair = true, Source = "Events, battle ranks" },
        new( 45, Item, "thunder_rocket",   "Skyfire",               "act_thunder_rocket",    5,   10,   0, Pearls,  150,
            "A war rocket: 550-600 damage, range 96 m. Rockets share one 10 s reload.")
            { Target = Enemy, Range = 96, Group = "rocket", RocketDamage = 575 },
        new( 46, Item, "frostbolt_rocket", "Elmo's Fire",           "act_frostbolt",         5,   20,  20, Pearls,  500,
            "For 20 s the target sails 30 % slower, takes 10 % more damage and reloads 10 % slower. Range 60 m.")
            { Target = Enemy, Range = 60, TargetSlow = 0.7f, TargetReloadMul = 1.1f, TargetTakenMul = 1.1f },
        new( 47, Item, "fog_pot",          "Smoke Bomb",            "act_fog_pot",           2,  180,   7, Pearls,    0,
            "Smothers the target for 7 s: it cannot sail or fire, and takes almost no damage. Your escape.")
            { Target = Enemy, TargetSlow = 0.1f, TargetTakenMul = 0.01f, TargetStun = true, Source = "Bonus maps, events" },
        new( 48, Item, "seeker_mine",      "Homing Mine",           "act_seeker_mine",       3,    5,   0, Pearls,    0,
            "3 500 damage shared between every NPC ship within 45 m of you.") { MineDamage = 3500, MineRadius = 45, Source = "Events" },
        new( 49, Item, "hunters_mark",     "Lost Love",             "act_hunters_mark",      2,  300, 300, Pearls,    0,
            "For 5 min an NPC ship takes 40 % more damage from everyone (not admirals).")
            { Target = Enemy, TargetTakenMul = 1.4f, Source = "Events" },
        new( 50, Item, "healers_blessing", "Asklepios' Talent",     "act_healers_blessing",  2,  180,   0, Pearls,    0,
            "Mends 15 000 of the selected captain's hull.") { Target = Ally, HealFlat = 15000, Source = "Events" },
        new( 54, Item, "teleport_compass", "Teleport Compass",      "act_teleport",          2,  300,   0, Pearls,   40,
            "Opens the sea chart: pick a map, a rune aura gathers round your ship for 10 s, then takes it there. " +
            "5 min cooldown. Sinking cancels it.") { TeleportDelay = 10 },
        new( 92, Item, "lionsfire",        "Lionsfire",             "act_lionsfire",         0,   10,   0, Pearls,    0,
            "A heavy rocket for NPC ships: 2 800 damage, range 96 m. Rockets share one 10 s reload.")
            { Target = Enemy, Range = 96, Group = "rocket", RocketDamage = 2800, Source = "Boarding, events" },
        new( 93, Item, "dragonfire",       "Dragonfire",            "act_dragonfire",        0,   10,   0, Pearls,    0,
            "A dragon's rocket: 3 200 damage at close range (30 m). Rockets share one 10 s reload.")
            { Target = Enemy, Range = 30, Group = "rocket", RocketDamage = 3200, Source = "Events" },
        new( 98, Item, "ogoun_amulet",     "Ogoun Amulet",          "act_ogoun_amulet",      0,   30,   0, Pearls,  250,
            "Refills 1 500 of your voodoo shield. Amulets share a 30 s cooldown.") { Group = "amulet", VpHeal = 1500 },
        new( 99, Item, "agwe_amulet",      "Agwe Amulet",           "act_agwe_amulet",       0,   30,   0, Pearls,  500,
            "Refills 3 750 of your voodoo shield. Amulets share a 30 s cooldown.") { Group = "amulet", VpHeal = 3750 },
        new(100, Item, "legba_amulet",     "Legba Amulet",          "act_legba_amulet",      0,   30,   0, Pearls, 1250,
            "Refills 7 500 of your voodoo shield. Amulets share a 30 s cooldown.") { Group = "amulet", VpHeal = 7500 },
        new(101, Item, "simbi_amulet",     "Simbi Amulet",          "act_simbi_amulet",      0,   30,   0, Pearls,    0,
            "Refills 11 250 of your voodoo shield. Amulets share a 30 s cooldown.")
            { Group = "amulet", VpHeal = 11250, Source = "Events" },
        new(102, Item, "taureau_amulet",   "Taureau Amulet",        "act_taureau_amulet",    0,   30,   0, Pearls,    0,
            "Refills 15 000 of your voodoo shield. Amulets share a 30 s cooldown.")
            { Group = "amulet", VpHeal = 15000, Source = "Events" },
        new(104, Item, "blood_pact",       "Blood Pact",            "act_blood_pact",        0,  600,   0, Pearls,    0,
            "Turns up to 20 000 of your voodoo shield into 1.25 times as much hull.") { PactVpToHp = 20000, Source = "Events" },
        new(105, Item, "voodoo_pact",      "Voodoo Pact",           "act_voodoo_pact",       0,  300,   0, Pearls,    0,
            "Turns up to 20 000 of your hull into 1.25 times as much voodoo shield (never below 1 hull).")
            { PactHpToVp = 20000, Source = "Events" },
        new(106, Item, "asklepios_curse",  "Asklepios Curse",       "act_asklepios_curse",   0,  180,   0, Pearls,    0,
            "Refills 15 000 of the selected captain's voodoo shield.") { Target = Ally, VpHeal = 15000, Source = "Events" },
        new(114, Item, "lion_chest",       "Lion Chest",            "act_lion_chest",        0,    1,   0, Gold,      0,
            "Open it with a Lion Key: " +
            "Crystals, Super Armor Plates, Lionheart, Bloodlust, Unstoppable, Dragonfire, Triton's Crown, Mojo and more.")
            { LionChest = true, Source = "Jolly Roger Day: event ships, shipwrecks" },
    ];
}
