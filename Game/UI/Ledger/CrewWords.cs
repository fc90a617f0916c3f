using Harrowdeep.Combat;

namespace Harrowdeep.UI.Ledger;

/// What a crew member does for the ship, in words.
static class CrewWords
{
    /// The hole takes the effect's value, as it stands in the catalogue.
    static readonly Dictionary<string, string> effects = new()
    {
        ["xp_pct"] = "+{0}% experience", ["hit_pct"] = "+{0}% hit chance", ["view_pct"] = "+{0}% sight through the sea mist",
        ["speed_pct"] = "+{0}% sailing speed", ["reload_pct"] = "{0}% reload time", ["npc_hit_pct"] = "+{0}% hit chance against NPC ships",
        ["sail_repair"] = "Mends destroyed sails", ["cannon_slots"] = "+{0} cannon slots", ["cannon_range"] = "+{0} m cannon range",
        ["repair_value"] = "+{0} hull mended every 3 s of repair", ["ammo_restock"] = "Buys Explosive ammunition for pearls when it runs low",
        ["rocket_shots"] = "+{0} rockets per volley", ["voodoo_repair"] = "Voodoo mending +{0}", ["voodoo_points"] = "+{0} Voodoo points",
        ["npc_dodge_pct"] = "NPC shots miss {0}% of the time", ["crew_capacity"] = "+{0} berths", ["boarding_bonus"] = "Boarding strength +{0}",
        ["glitter_detect"] = "Marks glitters on the chart", ["quest_capacity"] = "+{0} quests at a time", ["crit_damage_pct"] = "+{0}% critical damage",
        ["harpoon_reload_s"] = "Harpoon reload {0} s", ["repair_while_moving"] = "Repairs while under sail", ["boarding_protection"] = "Boarding defence +{0}",
        ["boarding_threshold_pct"] = "Board ships at +{0}% hull",
    };

    /// Those that take effect already.
    public static string Of(CrewDef member) => string.Join("  ·  ", member.effects.Where(static effect => effect.supported)
        .Select(static effect => effects.TryGetValue(effect.stat, out var words) ? L10n.F(words, $"{effect.value:#,0.#}") : $"{effect.stat.Replace("_pct", "").Replace('_', ' ')} {effect.value:0.#}"));
}
