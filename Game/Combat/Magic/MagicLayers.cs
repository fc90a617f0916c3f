/*
 * Two tables describe what items show: All holds the particle layers, and Moments gives effects of
 * one moment their time and flash. Keys in Moments are played through ItemFx.Play, whose rigs
 * build the rows that Of finds; fog, mark, teleport, repair and tortuga go through ItemFx.Begin,
 * and the aura_ keys through ItemAuras. The cast_ and aura_ keys end in the name of an ItemFamily,
 * so renaming a family means renaming its rows too. Ring stores the larger size and scales from
 * it: 34 to 10 becomes size 34 shrinking to about 0.29 of itself.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Combat.Magic;

/// Everything that items show, a row for each layer. Signs lie on the water and tell the item by their form; the colour is its family's.
static class MagicLayers
{
    /// <summary>
    /// Static fields are set in textual order, so these colours have to stay above Moments and All;
    /// placed below, they would be read while still unset. For glowing rows MagicLayer.Build
    /// doubles red, green and blue and leaves alpha alone, so fire is drawn as (2, 1, 0.36). Plain
    /// rows, among them those that use soot and water, keep the colour as written, and Moments
    /// takes it undoubled too. A fainter shade is made in its row with "with", which copies the
    /// colour and leaves the shared one as it is.
    /// </summary>
    static readonly Colour fire = new(1, 0.5f, 0.18f),
        frost = new(0.7f, 0.92f, 1),
        thunder = new(0.72f, 0.84f, 1),
        curse = new(1, 0.28f, 0.22f),
        bronze = new(1, 0.76f, 0.4f),
        wind = new(0.82f, 1, 1),
        gold = new(1, 0.84f, 0.4f),
        heal = new(0.6f, 1, 0.5f),
        banner = new(0.58f, 0.73f, 1),
        violet = new(0.7f, 0.55f, 1),
        sky = new(0.5f, 0.82f, 1),
        lantern = new(0.55f, 1, 0.6f),
        soot = new(0.3f, 0.28f, 0.26f, 0.6f),
        water = new(0.92f, 0.97f, 1, 0.85f);

    /// How long an effect of one moment lasts, and the flash that goes with it.
    // csharpier-ignore
    public static readonly FxMoment[] Moments =
    [
        new("hit_fire",     3,    fire,    22, 6,  0.5f),
        new("hit_powder",   3,    fire,    22, 6,  0.5f),
        new("hit_frost",    2.5f, frost,   24, 5,  0.7f),
        new("hit_thunder",  3,    thunder, 40, 10, 0.45f),
        new("mine_blast",   3,    fire,    26, 7,  0.5f),
        new("mine_pulse",   1.6f, default, 0,  0,  0),
        new("mark_stamp",   1.2f, curse,   24, 4,  0.5f),
        new("cast_Damage",  2.5f, fire,    30, 5,  0.6f),
        new("cast_Defence", 2.5f, bronze,  26, 3,  0.8f),
        new("cast_Speed",   2.2f, default, 0,  0,  0),
        new("cast_Wisdom",  3,    gold,    24, 3,  1.2f),
        new("cast_Time",    2.6f, gold,    30, 5,  0.8f),
        new("cast_Mending", 2.8f, heal,    24, 3,  1),
        new("cast_Banner",  2.6f, banner,  24, 3,  1),
        new("teleport_burst", 2.5f, sky,   45, 8,  0.6f),
        new("tortuga_vanish", 3.5f, default, 0, 0, 0),
    ];

    // csharpier-ignore
    public static readonly MagicLayer[] All =
    [
        new("hit_fire",   "Embers", "ember", fire, (0.6f, 1.4f), (0.5f, 1)) { Count = 50, Speed = (6, 16), Spread = Spread.Ball, Gravity = 0.6f, Stays = true },
        new("hit_fire",   "Smoke", "fog", soot, (1.4f, 2.4f), (2.4f, 4)) { Plain = true, Count = 8, Speed = (1, 3), Spread = Spread.Ball, Grows = (0.6f, 1.8f), Stays = true },
        new("hit_powder", "Embers", "ember", fire, (0.6f, 1.2f), (0.4f, 0.9f)) { Count = 25, Speed = (6, 14), Spread = Spread.Ball, Gravity = 0.6f, Stays = true },
        new("hit_powder", "Smoke", "fog", soot, (1.4f, 2.4f), (2.4f, 4)) { Plain = true, Count = 8, Speed = (1, 3), Spread = Spread.Ball, Grows = (0.6f, 1.8f), Stays = true },

        new("hit_frost", "Shards", "ice", frost, (0.5f, 1.1f), (0.9f, 1.8f)) { Count = 26, Speed = (5, 14), Spread = Spread.Ball, Gravity = 1.2f, Spin = 200, Stays = true },
        new("hit_frost", "Mist", "fog", frost with { A = 0.5f }, (1, 1.8f), (3, 5)) { Plain = true, Count = 8, Speed = (1, 3), Spread = Spread.Ball, Radius = 2, Grows = (0.6f, 1.6f), Stays = true },
        Ring("hit_frost", frost, 3, 22, 0.6f),

        new("hit_thunder", "Lightning", "lightning", thunder, (0.15f, 0.3f), (8, 14)) { Count = 5, Spread = Spread.Ball, Radius = 4, Up = 5, Peak = 0.02f },
        new("hit_thunder", "Smoke", "fog", soot, (1.6f, 2.6f), (3, 5)) { Plain = true, Count = 9, Speed = (2, 5), Spread = Spread.Ball, Radius = 2.5f, Grows = (0.6f, 1.8f), Stays = true },
        Ring("hit_thunder", thunder, 4, 34, 0.5f),

        new("mine_blast", "Column", "fog", water, (0.8f, 1.4f), (2, 4)) { Plain = true, Count = 18, Speed = (10, 20), Spread = Spread.Column, Radius = 1.5f, Gravity = 1.4f, Stays = true },
        Ring("mine_blast", fire, 3, 26, 0.6f),
        Ring("mine_pulse", new(1, 0.45f, 0.25f), 8, 120, 1.1f),
        Ring("mine_pulse", new(1, 0.8f, 0.5f, 0.6f), 4, 90, 1.3f),

        new("mark_stamp", "Stamp", "rune", curse, 0.9f, 30) { Count = 1, Spread = Spread.Flat, Grows = (1, 0.35f), Peak = 0.1f },

        new("cast_Damage", "Embers", "ember", fire, (0.8f, 1.6f), (0.7f, 1.4f)) { Count = 45, Speed = (3, 8), Spread = Spread.Disc, Radius = 9, Gravity = -0.4f, Stays = true },
        new("cast_Damage", "Rune", "star", fire, 0.9f, 30) { Count = 1, Spread = Spread.Flat, Spin = 60, Grows = (0.4f, 1) },
        Ring("cast_Damage", new(1, 0.35f, 0.2f), 6, 30, 0.8f),

        new("cast_Defence", "Shield", "shield", bronze, 1.3f, 14) { Count = 1, Spread = Spread.Flat, Spin = 30, Grows = (0.7f, 2.2f) },
        new("cast_Defence", "Glints", "star", bronze, (0.6f, 1.1f), (1, 1.8f)) { Count = 24, Speed = (1, 4), Spread = Spread.Disc, Radius = 12, Stays = true },
        Ring("cast_Defence", bronze, 10, 36, 1.1f),

        new("cast_Speed", "Wind", "wind", wind, (0.7f, 1.1f), (5, 8)) { Count = 12, Spread = Spread.Flat, Drift = new(0, 0, -20), Up = 1, Peak = 0.2f },
        new("cast_Speed", "Gusts", "wind", wind, (0.6f, 1.1f), 16) { Count = 3, Spread = Spread.Flat, Drift = new(0, 0, -14), Grows = (0.6f, 1.3f) },
        Ring("cast_Speed", wind with { A = 0.7f }, 8, 36, 0.9f),

        new("cast_Wisdom", "Stars", "star", gold, (1.4f, 2.4f), (1, 2)) { Count = 40, Speed = (1, 3), Spread = Spread.Disc, Radius = 9, Whirls = 1.5f, Drift = new(0, 4, 0) },
        new("cast_Wisdom", "Rune", "rune", gold with { A = 0.7f }, 1.6f, 26) { Count = 1, Spread = Spread.Flat, Spin = 25 },

        new("cast_Time", "Sand", "sand", gold, (1.4f, 1.8f), (16, 22)) { Count = 2, Spread = Spread.Flat, Spin = -200, Grows = (0.5f, 1.6f) },
        Ring("cast_Time", gold, 34, 10, 1.2f),

        new("cast_Mending", "Motes", "heal", heal, (1.2f, 2), (0.9f, 1.7f)) { Count = 30, Speed = (2, 5), Spread = Spread.Disc, Radius = 10, Gravity = -0.3f, Spin = 90, Stays = true },
        new("cast_Mending", "Cross", "cross", heal, 1.1f, 16) { Count = 1, Spread = Spread.Flat, Grows = (0.7f, 1.4f) },
        Ring("cast_Mending", heal, 6, 28, 1.1f),

        new("cast_Banner", "Glyph", "glyph", banner, 1.8f, 20) { Count = 1, Spread = Spread.Flat, Grows = (0.6f, 1.2f) },
        new("cast_Banner", "Stars", "star", banner, (0.8f, 1.4f), (0.9f, 1.8f)) { Count = 24, Speed = (2, 5), Spread = Spread.Ball, Radius = 8, Stays = true },

        new("teleport_burst", "Star", "star", sky, (0.6f, 1.2f), (1.2f, 2.6f)) { Count = 40, Speed = (8, 22), Spread = Spread.Ball, Radius = 4, Peak = 0.05f, Stays = true },
        Ring("teleport_burst", sky, 6, 42, 0.7f),
        new("tortuga_vanish", "Haze", "fog", lantern with { A = 0.5f }, (1.6f, 2.6f), (6, 11)) { Plain = true, Count = 14, Speed = (1, 4), Spread = Spread.Ball, Radius = 8, Stays = true },

        // What lasts, on a ship.
        new("fog", "Fog", "fog", new(0.86f, 0.88f, 0.9f, 0.6f), (3, 5), (7, 12)) { Plain = true, Count = 16, Rate = 9, Speed = (0.3f, 1.2f), Spread = Spread.Disc, Radius = 13, Up = 3.5f, Grows = (0.7f, 1.3f), Peak = 0.2f },
        new("mark", "Rune", "rune", curse, 2.2f, 24) { Count = 1, Rate = 1, Spread = Spread.Flat, Spin = 40, Grows = (0.85f, 1.1f), Peak = 0.25f },
        new("teleport", "Rune", "rune", sky, 1.6f, 28) { Count = 1, Rate = 1.2f, Spread = Spread.Flat, Spin = 70, Peak = 0.2f },
        new("teleport", "Ring", "ring", violet, 1, 8) { Rate = 1, Spread = Spread.Flat, Grows = (1, 4.2f), Peak = 0.1f },
        new("teleport", "Glyphs", "glyph", sky, (1.2f, 2), (0.9f, 1.7f)) { Rate = 22, Spread = Spread.Disc, Radius = 11, Gravity = -0.35f, Peak = 0.2f, Stays = true },
        new("repair", "Crosses", "cross", heal, (2.6f, 3.4f), (2, 3)) { Rate = 6, Spread = Spread.Disc, Radius = 13, Whirls = 0.9f, Drift = new(0, 1.3f, 0), Peak = 0.2f },
        new("repair", "GreenSmoke", "fog", heal with { A = 0.22f }, (3, 4.5f), (4, 7)) { Plain = true, Rate = 5, Speed = (0.5f, 1.2f), Spread = Spread.Disc, Radius = 9, Peak = 0.2f },
        new("tortuga", "Haze", "fog", lantern with { A = 0.13f }, (2.5f, 4), (5, 9)) { Plain = true, Rate = 4, Speed = (0.2f, 0.8f), Spread = Spread.Ball, Radius = 11, Peak = 0.25f },
        new("tortuga", "Motes", "ember", lantern, (1.5f, 2.5f), (0.6f, 1.2f)) { Rate = 14, Speed = 0.4f, Spread = Spread.Ball, Radius = 7, Gravity = -0.15f, Stays = true },

        // What a ship shows as long as a buff of that family runs.
        new("aura_Damage",  "Embers", "ember", fire, (1.2f, 2), (0.6f, 1.1f)) { Rate = 7, Speed = (0.5f, 2), Spread = Spread.Ball, Radius = 7, Gravity = -0.25f, Up = 3, Stays = true },
        new("aura_Defence", "Stars", "star", bronze, (1.2f, 2), (0.8f, 1.4f)) { Rate = 7, Speed = (0.5f, 2), Spread = Spread.Ball, Radius = 7, Gravity = -0.1f, Up = 3 },
        new("aura_Speed",   "Wind", "wind", wind with { A = 0.7f }, (0.8f, 1.4f), (3, 5)) { Rate = 5, Speed = (0.2f, 1), Spread = Spread.Flat, Radius = 8, Drift = new(0, 0, -14), Up = 1, Peak = 0.2f },
        new("aura_Wisdom",  "Stars", "star", gold, (1.2f, 2), (0.8f, 1.4f)) { Rate = 7, Speed = (0.5f, 2), Spread = Spread.Ball, Radius = 7, Gravity = -0.25f, Up = 3, Stays = true },
        new("aura_Mending", "Motes", "heal", heal, (1.2f, 2), (0.7f, 1.2f)) { Rate = 7, Speed = (0.5f, 2), Spread = Spread.Ball, Radius = 7, Gravity = -0.25f, Spin = 60, Up = 3, Stays = true },
        new("aura_Banner",  "Stars", "star", banner, (1.2f, 2), (0.8f, 1.4f)) { Rate = 7, Speed = (0.5f, 2), Spread = Spread.Ball, Radius = 7, Gravity = -0.25f, Up = 3, Stays = true },
    ];

    /// One that widens over the water, or closes.
    static MagicLayer Ring(string effect, Colour colour, float from, float to, float life) =>
        new(effect, "Ring", "ring", colour, life, Math.Max(from, to))
        {
            Count = 1,
            Spread = Spread.Flat,
            Grows = (from / Math.Max(from, to), to / Math.Max(from, to)),
        };

    /// <summary>
    /// Filters the whole table anew each time the result is walked, and gives the rows in table
    /// order: "hit_frost" yields Shards, Mist and Ring. The key has to match exactly, including
    /// case. An unknown key gives an empty sequence and no error, so ItemFx.Begin would make a root
    /// without particles, while ItemAuras calls First and would throw. ItemAuras also takes just
    /// that first row, so a second layer added to an aura would not appear. The rows themselves are
    /// shared; Build makes a new particle system from a row at each call.
    /// </summary>
    public static IEnumerable<MagicLayer> Of(string effect) => All.Where(row => row.Effect == effect);
}
