/*
 * Puts crew effects, categories, prices and contract times into words. Fixed tables map the keys
 * of the catalogue to English phrases; a method picks a phrase, fills in its numbers and passes it
 * through L10n. Lookups have a fallback, so a key that is missing from a table still gives some
 * text instead of an exception. No state changes between calls, and the caller passes in the
 * present time where time left is counted.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// Crew members, their contracts and what they do for the ship, in the player's words.
static class CrewWords
{
    /// <summary>
    /// Spans in seconds, as the expiry times are Unix seconds. They are long, so dividing by them
    /// drops the fraction unless one side is cast.
    /// </summary>
    const long Minute = 60,
        Hour = 3600,
        Day = 86400;

    /// The hole takes the effect's value, as it stands in the catalogue; `One` is said of a single thing.
    readonly record struct Effect(string Text, string? One = null);

    // csharpier-ignore
    static readonly Dictionary<string, Effect> effects = new()
    {
        ["xp_pct"]              = new("+{0}% experience"),
        ["hit_pct"]             = new("+{0}% hit chance"),
        ["view_pct"]            = new("+{0}% sight through the sea mist"),
        ["speed_pct"]           = new("+{0}% sailing speed"),
        ["reload_pct"]          = new("{0}% reload time"),
        ["npc_hit_pct"]         = new("+{0}% hit chance against NPC ships"),
        ["npc_dodge_pct"]       = new("NPC shots miss {0}% of the time"),
        ["crit_damage_pct"]     = new("+{0}% critical damage"),
        ["crit_damage_prevention_pct"] = new("Critical damage taken −{0}%"),
        ["battle_points_pct"]   = new("Battle points +{0}%"),
        ["sail_repair"]         = new("Mends destroyed sails"),
        ["repair_value"]        = new("+{0} hull mended every 3 s of repair"),
        ["repair_while_moving"] = new("Repairs while under sail"),
        ["cannon_slots"]        = new("+{0} cannon slots", "+{0} cannon slot"),
        ["cannon_range"]        = new("+{0} m cannon range"),
        ["harpoon_reload_s"]    = new("Harpoon reload {0} s"),
        ["rocket_shots"]        = new("+{0} rockets per volley", "+{0} rocket per volley"),
        ["ammo_restock"]        = new("Buys Explosive ammunition for pearls when it runs low"),
        ["voodoo_repair"]       = new("Voodoo mending +{0}"),
        ["voodoo_points"]       = new("+{0} Voodoo points"),
        ["crew_capacity"]       = new("+{0} berths", "+{0} berth"),
        ["quest_capacity"]      = new("+{0} quests at a time", "+{0} quest at a time"),
        ["glitter_detect"]      = new("Marks glitters on the chart"),
        ["boarding_bonus"]      = new("Boarding strength +{0}"),
        ["boarding_protection"] = new("Boarding defence +{0}"),
        ["boarding_threshold_pct"] = new("Board ships below {0}% hull"),
        ["pistol_slots"]        = new("+{0} pistol slots", "+{0} pistol slot"),
        ["cutlass_slots"]       = new("+{0} cutlass slots", "+{0} cutlass slot"),
        ["armour_slots"]        = new("+{0} armour slots", "+{0} armour slot"),
        ["expansion_slots"]     = new("+{0} expansion slots"),
        ["pet_hp"]              = new("Pet hull +{0}"),
        ["pet_voodoo"]          = new("Pet Voodoo +{0}"),
        ["pet_xp_pct"]          = new("Pet experience +{0}%"),
        ["pet_elp_pct"]         = new("Pet elite points +{0}%"),
        ["pet_dodge_pct"]       = new("Pet dodge +{0}%"),
        ["pet_npc_damage_pct"]  = new("Pet damage against NPC ships +{0}%"),
        ["pet_crit_chance_pct"] = new("Pet critical chance +{0}%"),
        ["pet_crit_damage_pct"] = new("Pet critical damage +{0}%"),
        ["pet_damage_prevention_pct"] = new("Pet damage taken −{0}%"),
        ["pet_pvp_prevention_pct"]    = new("Pet damage taken from captains −{0}%"),
    };

    /// <summary>
    /// Headings by category key. A key that isn't listed is shown as it is, through the fallback in
    /// Category.
    /// </summary>
    static readonly Dictionary<string, string> categories = new()
    {
        ["pet"] = "Pet trainer",
        ["repair"] = "Repair",
        ["supply"] = "Supply",
        ["voodoo"] = "Voodoo",
        ["command"] = "Command",
        ["gunnery"] = "Gunnery",
        ["officer"] = "Crown officer",
        ["boarding"] = "Boarding",
        ["navigation"] = "Navigation",
    };

    /// What the game must have before they can be hired; a category's reason comes first.
    static readonly Dictionary<string, string> reasons = new()
    {
        ["pet"] = "pets are not in the game yet",
        ["boarding"] = "boarding gear is not in the game yet",
        ["voodoo"] = "Voodoo is not in the game yet",
        ["rocketeer"] = "rockets are not in the game yet",
        ["sailmaker"] = "sail damage is not in the game yet",
        ["quartermaster"] = "automatic restocking is not in the game yet",
        ["tale_spinner"] = "quests at a time are not limited yet",
        ["treasure_seeker"] = "glitters already show on every chart",
    };

    /// <summary>
    /// Looks the stat up in the effects table and fills its phrase with the value. A new stat needs
    /// a line there to read well; without one it gets the plain wording at the end.
    /// </summary>
    public static string Of(CrewEffect effect)
    {
        // At most one decimal, with thousands grouped. A negative value brings its own minus, so
        // −15 for reload_pct reads "-15% reload time", which is why that phrase has no plus.
        var value = $"{effect.value:#,0.#}";
        // Compared with a tolerance because the value is a float. At 1, cannon_slots reads "+1
        // cannon slot"; a phrase without a One keeps its usual text.
        if (effects.TryGetValue(effect.stat, out var words))
            return L10n.F(Math.Abs(effect.value - 1) < 1e-6f ? words.One ?? words.Text : words.Text, value);
        // A stat without a phrase is made readable from its key and isn't translated:
        // "foo_bar_pct" with 5 gives "foo bar 5".
        return $"{effect.stat.Replace("_pct", "").Replace('_', ' ')} {value}";
    }

    /// <summary>
    /// An unknown category serves as its own caption.
    /// </summary>
    public static string Category(string category) => L10n.T(categories.GetValueOrDefault(category, category));

    /// <summary>
    /// The category is asked before the member's own key, so everyone in "boarding" gets the same
    /// reason, whatever the key. The last text covers members for whom neither is listed.
    /// </summary>
    public static string WaitsFor(CrewDef member) =>
        L10n.T(reasons.GetValueOrDefault(member.category) ?? reasons.GetValueOrDefault(member.key) ?? "its game system is not in yet");

    /// <summary>
    /// For whole days only; DaysLeft does the same for a count that may have a decimal.
    /// </summary>
    public static string Days(int days) => L10n.F(days == 1 ? "{0} day" : "{0} days", days);

    /// <summary>
    /// The arms are tried from the top: once "free" has taken the case without any price, each of
    /// the next two names the one currency that is asked, and the last has both above 0. So 0 gold
    /// and 1500 pearls names pearls alone.
    /// </summary>
    public static string Price(CrewDef level) =>
        (level.priceGold, level.pricePearls) switch
        {
            (<= 0, <= 0) => L10n.T("free"),
            (<= 0, var pearls) => L10n.F("{0:N0} pearls", pearls),
            (var gold, <= 0) => L10n.F("{0:N0} gold", gold),
            var (gold, pearls) => L10n.F("{0:N0} gold + {1:N0} pearls", gold, pearls),
        };

    /// <summary>
    /// Gives the largest unit that fits: days with one decimal, then whole hours, then whole
    /// minutes. Both times are Unix seconds.
    /// </summary>
    public static string TimeLeft(CrewOwned owned, long now)
    {
        // 0 marks a contract without an end, so it must be caught before the subtraction, which
        // would make it look long expired.
        if (owned.expiresUnix == 0)
            return L10n.T("permanent");
        // The order of the arms matters, as each relies on the ones above it. 129600 s gives "1.5
        // days left", 86399 s gives "23 h left", and 30 s is lifted from 0 to "1 min left".
        return (owned.expiresUnix - now) switch
        {
            < 1 => L10n.T("ran out"),
            >= Day and var left => DaysLeft($"{left / (double)Day:0.#}"),
            >= Hour and var left => L10n.F("{0} h left", left / Hour),
            var left => L10n.F("{0} min left", Math.Max(1, left / Minute)),
        };
    }

    /// <summary>
    /// Takes the number already rounded, so that the wording agrees with what is seen: 90000 s is
    /// 1.04 days, shown as "1", and reads "1 day left".
    /// </summary>
    static string DaysLeft(string days) => L10n.F(days == "1" ? "{0} day left" : "{0} days left", days);

    /// <summary>
    /// Starts with a space so that it can be put straight after other text; a contract without an
    /// end adds nothing.
    /// </summary>
    public static string Until(CrewOwned owned) =>
        owned.expiresUnix < 1 ? "" : " " + L10n.F("(until {0})", CaptainsLedgerWindow.Day(owned.expiresUnix, "d MMM"));
}
