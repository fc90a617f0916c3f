/*
 * Draws the prizes of a Lion Chest, grants them and puts them into words. Open makes its draws
 * from the weighted table, adds up equal prizes and then grants each sum once through the call
 * that fits its kind. It takes no key itself, so that is up to the caller.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;

namespace Harrowdeep.Events.Jolly;

/// What lies in a Lion Chest.
public static class LionChests
{
    public const string Id = "lion_chest",
        KeyId = "lion_key",
        NoKey = "A Lion Chest needs a Lion Key (Black Market on Jolly Roger Day, event quests)";

    const int Draws = 2;
    const string From = "Lion Chest";

    /// Of a hundred.
    // csharpier-ignore
    static readonly (string Prize, int Min, int Max, int Weight)[] prizes =
    [
        ("crystals",       50, 200, 18),
        ("super_plates",   10,  30, 12),
        ("lionheart",       1,   3, 10),
        ("bloodlust",       1,   3, 10),
        ("unstoppable",     1,   2,  9),
        ("dragonfire",      1,   3,  9),
        ("menders_elixir",  1,   2,  9),
        ("mojo",            1,   3,  9),
        ("flare",          50, 100, 10),
        (KeyId,             1,   1,  4),
    ];

    /// Gives the captain what is in one. Answers it in words, for whoever opened it to say: "120 x Crystals, 2 x Mojo".
    public static string Open(CaptainProfile captain)
    {
        var found = new Dictionary<string, int>(); // the same prize may be drawn twice
        for (var i = 0; i < Draws; i++)
        {
            var (prize, min, max, _) = Draw(Dice.Shared);
            // The + 1 lets max itself come up, as in the key's row, where min and max are both 1.
            // Crystals drawn as 50 and then 200 become one grant of 250.
            found[prize] = found.GetValueOrDefault(prize) + Dice.Shared.Range(min, max + 1);
        }
        foreach (var (prize, count) in found)
            if (prize == "crystals")
                captain.ServerGrantCrystals(count, JollyRogerDay.EventId, From, isSaid: false);
            else if (prize == "mojo")
                captain.ServerGrantMojo(count, Id);
            else
                captain.ServerGrantItem(prize, count, JollyRogerDay.EventId, From, isSaid: false);
        return string.Join(", ", found.Select(static one => $"{one.Value:N0} x {Label(one.Key)}"));
    }

    static (string Prize, int Min, int Max, int Weight) Draw(Dice dice)
    {
        // The weights add up to 100, but the sum is taken from the table, so rows may change
        // without it.
        var left = dice.Range(0f, prizes.Sum(static row => row.Weight));
        // Find walks the rows in order while the lambda takes each weight off the roll. A roll of
        // 25 leaves 7 after crystals and -5 after super_plates, so super_plates is drawn.
        return Array.Find(prizes, row => (left -= row.Weight) <= 0);
    }

    /// <summary>
    /// Any prize but crystals and mojo must be in LoadoutCatalog, as the lookup has no fallback for
    /// an unknown id.
    /// </summary>
    static string Label(string prize) =>
        prize switch
        {
            "crystals" => "Crystals",
            "mojo" => "Mojo",
            _ => LoadoutCatalog.All[LoadoutCatalog.IndexOf(prize)].Name,
        };
}
