/*
 * Works out what a bonus map gives, wave by wave and once more for the whole map, scaled by its
 * tier. WavePay takes its experience from WaveXp, while CompletionPay reads one row of the
 * completion table and lets the dice draw a prize from it. Both only build a Pay and credit
 * nobody; that is left to the caller.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat;

/// What bonus maps pay.
public static partial class BonusMaps
{
    public sealed class Pay
    {
        public long Gold;
        public long Pearls;
        public long Xp;
        public List<(string Id, int Count)> Items = [];
        public string? Prize; // the drawn prize, as the captain reads it
    }

    /// By tier, for the whole map; one prize is drawn.
    // csharpier-ignore
    static readonly (long Gold, long Pearls, (string Id, int Count)[] Prizes)[] completion =
    [
        (150000, 1000, [("tide_hourglass", 1), ("fog_pot", 5),  ("red_fury", 3)]),
        (400000, 2500, [("tide_hourglass", 2), ("fog_pot", 10), ("red_fury", 6),  ("menders_elixir", 5)]),
        (800000, 5000, [("tide_hourglass", 3), ("fog_pot", 15), ("red_fury", 10), ("lava", 300), ("harpoon_damask", 20)]),
    ];

    /// The last wave pays what the division left over.
    public static long WaveXp(Def d, int wave)
    {
        // With 100 experience over 3 waves this is 33, so waves 0 and 1 pay 33 and wave 2 pays 100
        // - 66 = 34.
        var each = d.TotalXp / Math.Max(d.Waves, 1);
        return wave + 1 == d.Waves ? d.TotalXp - each * wave : each;
    }

    public static Pay WavePay(Def d, int wave)
    {
        var pay = new Pay
        {
            Gold = d.Tier * (wave + 5) * 600L,
            Pearls = d.Tier * 10 + wave,
            Xp = WaveXp(d, wave),
            Items = [("keen_powder", d.Tier * 10), ("bronze_plates", d.Tier * 5)],
        };
        if (wave % 2 == 1)
            pay.Items.Add(("harpoon_steel", d.Tier));
        return pay;
    }

    public static Pay CompletionPay(Def d, Dice dice)
    {
        var (gold, pearls, prizes) = completion[Math.Clamp(d.Tier, 1, completion.Length) - 1];
        var prize = dice.Pick(prizes);
        // A prize that the catalog lacks gives a negative index and is shown by its bare id.
        var index = LoadoutCatalog.IndexOf(prize.Id);
        // Xp stays 0 here, because the waves have already shared out the whole of TotalXp.
        return new Pay
        {
            Gold = gold,
            Pearls = pearls,
            Items = [("keen_powder", d.Tier * 300), ("bronze_plates", d.Tier * 150), ("harpoon_steel", d.Tier * 15), prize],
            Prize = $"{prize.Count} x {(index < 0 ? prize.Id : LoadoutCatalog.All[index].Name)}",
        };
    }
}
