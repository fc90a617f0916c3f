using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Combat;

/// The bonus maps a captain can open, what their waves bring and what they pay. Waves count from 0.
public static partial class BonusMaps
{
    public sealed class Def
    {
        // csharpier-ignore-start
        public string Id = "";              // also the chart's item id
        public string Name = "";
        public int Item;                    // the chart's place in the item catalog
        public int Waves;
        public int Tier;                    // scales all pay
        public string[] Ships = [];         // kinds, from the weakest to the strongest
        public string Boss = "";            // joins the last wave
        public string MapId = "";           // the map whose islands fill the arena
        public float BossMul = 5;           // on the boss's hull
        public int Pieces;                  // of a chart
        public long TotalXp;
        // csharpier-ignore-end
    }

    public static readonly Def[] All =
    [
        new()
        {
            Id = "map_kraken",
            Name = "Kraken's Maw",
            Item = 11,
            Tier = 1,
            MapId = "bonus_kraken",
            Waves = 10,
            Pieces = 5,
            TotalXp = 8000,
            Boss = "maw_leviathan",
            BossMul = 4,
            Ships = ["maw_cutter", "maw_cutter", "maw_reaver", "maw_reaver"],
        },
        new()
        {
            Id = "map_frozen",
            Name = "Frozen Armada",
            Item = 12,
            Tier = 2,
            MapId = "bonus_frozen",
            Waves = 20,
            Pieces = 8,
            TotalXp = 22000,
            Boss = "rimewing",
            BossMul = 5,
            Ships = ["frost_sloop", "frost_frigate", "frost_frigate", "frost_warden"],
        },
        new()
        {
            Id = "map_gilded",
            Name = "Gilded Atoll",
            Item = 13,
            Tier = 3,
            MapId = "bonus_gilded",
            Waves = 30,
            Pieces = 12,
            TotalXp = 42000,
            Boss = "gilded_behemoth",
            BossMul = 6,
            Ships = ["gilded_privateer", "gilded_galleon", "gilded_privateer", "gilded_galleon"],
        },
    ];

    public static Def? ByItem(int item) => Array.Find(All, map => map.Item == item);

    public static Def? ById(string? id) => Array.Find(All, map => map.Id == id);

    /// Null where the catalog has none: the arena is open water then.
    public static MapDefinition? MapOf(Def? d) => d is not { MapId.Length: > 0 } ? null : MapCatalog.Load()?.Get(d.MapId);

    public static bool IsBonusNpc(ShipHullHealth? hull) => hull is { Commission: BonusWave };

    public static int PiecesHeld(ProfileData? p, Def? d) => d == null ? 0 : p?.bonusPieces.Find(held => held.id == d.Id)?.wave ?? 0;

    /// Answers how many whole charts the new pieces complete; the rest is kept.
    public static int AddPieces(ProfileData? p, Def? d, int n)
    {
        if (p == null || d == null || n <= 0)
            return 0;
        var held = p.bonusPieces.Find(held => held.id == d.Id);
        if (held == null)
            p.bonusPieces.Add(held = new BonusProgress { id = d.Id });
        var (charts, rest) = Math.DivRem(held.wave + n, Math.Max(d.Pieces, 1));
        held.wave = rest;
        return charts;
    }

    /// Two ships at first and one more every third wave, up to seven; each is of the wave's kind or the next weaker one.
    public static List<string> WaveShips(Def d, int wave, Dice dice)
    {
        var strongest = Math.Clamp(wave * d.Ships.Length / Math.Max(d.Waves, 1), 0, d.Ships.Length - 1);
        var ships = new List<string>();
        for (var left = 2 + Math.Clamp(wave / 3, 0, 5); left > 0; left--)
            ships.Add(d.Ships[Math.Max(strongest - dice.Range(0, 2), 0)]);
        if (wave + 1 == d.Waves && d.Boss != "")
            ships.Add(d.Boss);
        return ships;
    }

    /// A map opened in harder waters brings stronger ships.
    public static float HullFor(float mapAverage, int wave) => Math.Max(mapAverage, 400) * (0.8f + 0.04f * wave);
}
