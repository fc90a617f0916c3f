/*
 * Builds the list of ship designs once, when the class is first used, and answers which one a
 * captain wears, may wear and what damage it adds. Static fields are initialised in the order they
 * are written, and that order matters: the admin numbers feed Events, Events feeds All, and All
 * feeds the lookup by id. Find answers null for an unknown id, while Get falls back on the first
 * design, so code that must tell the two apart needs Find. Owned and Unlocked decide by elite
 * level, by the profile's list or by admin rank.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Catalogs;

/// The designs a captain's ship can wear: elite ones are earned by elite level, event ones won, admin ones belong to admins.
public static class DesignCatalog
{
    /// <summary>
    /// Has to match the id that Elite builds for 1, which is also the first entry of All.
    /// </summary>
    public const string Default = "elite_1";
    /// <summary>
    /// Fewer than EconomyCatalog.MaxEliteLevel, so even the last design can still gain damage as
    /// its captain rises from 26 to 30.
    /// </summary>
    public const int EliteSeries = 26;
    /// <summary>
    /// Multiply metres per second by this to get knots: 10 m/s is 19.4 knots.
    /// </summary>
    public const float KnotsPerMs = 1.94f;

    /// <summary>
    /// Copied into the admin designs when Events is built, as is AdminHull; both must therefore
    /// stand above that list.
    /// </summary>
    public static float AdminSpeedKn = 100;
    public static float PlayerSpeedKn = 35; // no captain's ship is slower
    public static float AdminHull = 10000000;

    /// Event and admin designs: id, name, damage bonus, hull, bonus against event ships, text, favourite ammunition.
    // csharpier-ignore
    public static readonly DesignDef[] Events =
    [
        Event("elite_blacksails",  "Black Sails",        0.05f, 200, 0,
            "Night-dyed canvas for raiders who strike first. Event design."),
        Event("elite_amistadores", "Los Amistadores",    0.06f, 250, 0,
            "A brotherhood's flagship. +10% with Hollow Shot. Event design.", "hollow", 0.1f),
        Event("ev_halloween",      "Hallowed Galleon",   0.08f, 300, 0.1f,  "Halloween event. +10% vs event ships."),
        Event("ev_pumpkin",        "Pumpkin Corsair",    0.08f, 350, 0.1f,  "Halloween event. +10% vs event ships."),
        Event("ev_skullbones",     "Skull & Bones",      0.1f,  400, 0.1f,
            "Halloween ranking. +20% with Flare Ammunition.", "flare", 0.2f),
        Event("ev_longwei",        "Long Wei",           0.09f, 400, 0.1f,  "Lunar New Year event."),
        Event("ev_eternaldragon",  "Eternal Dragon",     0.11f, 500, 0.1f,  "Lunar New Year ranking."),
        Event("ev_frozen",         "Frostbound",         0.09f, 450, 0.1f,
            "Winter event. +15% with Burning Ice Ammunition.", "burning_ice", 0.15f),
        Event("ev_unity",          "Unity",              0.09f, 450, 0.1f,
            "Jolly Roger Day prize. +10% vs event ships, +15% with Flare Ammunition.", "flare", 0.15f),
        Event("ev_jollyroger",     "Jolly Roger Legacy", 0.12f, 650, 0.15f, "Jolly Roger Day's rarest prize. +15% vs event ships."),
        Event("ev_crusader",       "Crimson Crusader",   0.12f, 650, 0.15f,
            "Crimson Crusade prize: the last shot on a Crimson Crusader. +15% vs event ships."),
        Event("ev_kraken",         "Kraken's Call",      0.12f, 600, 0.15f, "Sea-monster hunt. +15% vs event ships."),
        Event("ev_champion",       "Champion's Cup",     0.1f,  400, 0.1f,  "Tournament champions only."),
        Event("ev_reaper",         "Reaper Ciclona",     0.12f, 650, 0.12f, "Storm-season ranking prize."),
        Admin("admin_frostbyte", "Frostbyte",        0.2f, 1000, 0.2f,
            "The keepers' flagship: frost-white hull, glowing ice spikes, snowflake sails and the ice cannon. Admins only."),
        Admin("admin_wraith",    "Sovereign Wraith", 0.2f, 1000, 0.2f,
            "The spectral flagship of the realm's keepers: drowned silver, moonlit sails, soul-fire lanterns. Admins only."),
        Admin("admin_galley",    "Golden Galley",    0.2f, 1000, 0.2f,
            "A gilded war galley: twin chase cannons, skull-crowned mast, oars and teal gems along the hull. Admins only."),
    ];

    /// <summary>
    /// The elite series comes first, so that All[0] is the default design on which Get falls back.
    /// Ids must differ: the dictionary built from this list throws on a duplicate, and then the
    /// class can't be used at all.
    /// </summary>
    public static readonly DesignDef[] All = [.. Enumerable.Range(1, EliteSeries).Select(Elite), .. Events];

    /// Every ship asks for its own in every frame.
    static readonly Dictionary<string, DesignDef> byId = All.ToDictionary(static design => design.Id);

    /// The first design when no other has this id.
    public static DesignDef Get(string? id) => Find(id) ?? All[0];

    /// <summary>
    /// A dictionary throws on a null key, so null is answered beforehand.
    /// </summary>
    public static DesignDef? Find(string? id) => id == null ? null : byId.GetValueOrDefault(id);

    /// <summary>
    /// The result is a fraction. Skull &amp; Bones gives 0.1, and 0.3 with flare ammunition. Elite
    /// 20 starts at 0.12 and ends at 0.14 on level 30, so a captain of elite level 25 gets 0.13.
    /// </summary>
    public static float DamageBonus(ProfileData p, string? ammoId)
    {
        var design = Get(p.activeDesign);
        // Most designs have no favourite; the first test keeps an empty ammunition id from
        // matching them.
        var isFavourite = design.AmmoAffinity != "" && design.AmmoAffinity == ammoId;
        return design.DamageBonus(p.eliteLevel) + (isFavourite ? design.AmmoBonus : 0);
    }

    /// <summary>
    /// The default belongs to everybody, without a look at the profile. Find is used rather than
    /// Get, because Get would turn an unknown id into the default design and call it owned.
    /// </summary>
    public static bool Owned(ProfileData p, string? id) => id == Default || Find(id) is { } design && Unlocked(p, design);

    public static bool Unlocked(ProfileData p, DesignDef d)
    {
        // Admin designs end here: having one in the profile's list doesn't unlock it for anybody
        // else.
        if (d.Kind == DesignKind.Admin)
            return AdminCatalog.IsAdmin(p);
        // Enough elite levels open an elite design; being listed in the profile opens an elite or
        // event design whatever the level.
        return d.Kind == DesignKind.Elite && d.EliteLevel <= p.eliteLevel || p.designs.Contains(d.Id);
    }

    // csharpier-ignore
    public static string EliteText(int n) => n switch
    {
        1 =>  "The captain's first Elite. Comes with the ship.",
        14 => "Iron spikes along the gunwales. Elite level 14.",
        15 => "Single great sail and a bow chaser. Elite level 15.",
        17 => "Spiked hull, white canvas. Elite level 17.",
        18 => "One sail, twin bow cannons, spiked flanks. Elite level 18.",
        20 => "Heavy spiked hull. Elite level 20.",
        21 => "Black and gold, a crown on the canvas. Elite level 21.",
        23 => "Spiked hull in the colours of the deep. Elite level 23.",
        24 => "Crowned one-sail flagship. Elite level 24.",
        25 => "Red Redemption: blood-red sails. Elite level 25.",
        26 => "Sanguis Regalis: the crowned red flagship. The summit of the elite.",
        _ => $"Elite design of the {Ordinal(n)} elite rank.",
    };

    public static string Ordinal(int n)
    {
        // 11, 12 and 13 take "th" in every hundred, so they are caught before the last digit is
        // looked at: 112th, but 122nd.
        if (n % 100 is >= 11 and <= 13)
            return n + "th";
        return n
            + (n % 10) switch
            {
                1 => "st",
                2 => "nd",
                3 => "rd",
                _ => "th",
            };
    }

    /// <summary>
    /// The first design asks for level 0 and gives no bonus, so a new captain can sail it. The
    /// others grow with their number: design 10 has 250 hull and a damage bonus from 0.06 to 0.08.
    /// </summary>
    static DesignDef Elite(int n) =>
        new()
        {
            Id = "elite_" + n,
            Name = "Elite " + n,
            Visual = "Designs/Visual_elite_" + n,
            Description = EliteText(n),
            Kind = DesignKind.Elite,
            Currency = Currency.Gold,
            EliteLevel = n == 1 ? 0 : n,
            Hp = n == 1 ? 0 : 25 * n,
            Dmg0 = n == 1 ? 0 : 0.006f * n,
            Dmg1 = n == 1 ? 0 : 0.006f * n + 0.02f,
        };

    /// <summary>
    /// Dmg1 stays 0, so DamageBonus gives the same value at every elite level.
    /// </summary>
    static DesignDef Event(
        string id,
        string name,
        float damage,
        float hp,
        float vsEvent,
        string description,
        string ammo = "",
        float ammoBonus = 0
    ) =>
        new()
        {
            Id = id,
            Name = name,
            Visual = "Designs/Visual_" + id,
            Description = description,
            Kind = DesignKind.Event,
            Currency = Currency.Event,
            Dmg0 = damage,
            Hp = hp,
            VsEvent = vsEvent,
            AmmoAffinity = ammo,
            AmmoBonus = ammoBonus,
        };

    /// <summary>
    /// Starts as an event design and then changes kind, speed and hull. As HullTotal is above zero,
    /// EconomyCatalog.MaxHp answers with it alone and doesn't add the design's own hull points.
    /// </summary>
    static DesignDef Admin(string id, string name, float damage, float hp, float vsEvent, string description)
    {
        var design = Event(id, name, damage, hp, vsEvent, description);
        (design.Kind, design.SpeedKn, design.HullTotal) = (DesignKind.Admin, AdminSpeedKn, AdminHull);
        return design;
    }
}
