/*
 * Compares the keys of the sprite table with those built from the catalogs and with the list of
 * painters. The first check goes one way, from catalogs to table, while the second demands a match
 * in both directions. The last paints one row twice and compares the PNG bytes.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Content;

namespace Harrowdeep.Tests.Content;

/// The table of the interface's pictures against the game that asks for them and the makers that paint them.
public class PictureKeysTests
{
    static readonly HashSet<string> keys = [.. Sprites.Read().Select(row => row.Key)];

    [Fact]
    public void Everything_in_the_catalogs_has_a_picture()
    {
        // Prefix and number format must match the table letter by letter: rank 7 becomes
        // HudV2/Ranks/rank_07.
        string[] wanted =
        [
            .. LoadoutCatalog.All.Select(item => "HudV2/Bar/" + item.Icon),
            .. EconomyCatalog.Cannons.Select(cannon => "HudV2/Econ/" + cannon.Icon),
            .. EconomyCatalog.Sails.Select(sail => "HudV2/Econ/" + sail.Icon),
            "HudV2/Econ/" + EconomyCatalog.GoldDeck.Icon,
            "HudV2/Econ/" + EconomyCatalog.EliteDeck.Icon,
            .. Enumerable.Range(1, RankCatalog.MaxRank).Select(rank => $"HudV2/Ranks/rank_{rank:00}"),
            .. DesignCatalog.All.SelectMany(d => (string[])["HudV2/Designs/design_" + d.Id, "HudV2/Portraits/design_" + d.Id]),
            .. NpcCatalog.All.Select(npc => "HudV2/Portraits/npc_" + npc.visual),
        ];
        // What remains is wanted but missing; rows that no catalog asks for do not fail here.
        Assert.Empty(wanted.Except(keys));
    }

    /// <summary>
    /// Both sides are sorted, so order does not matter, but a key listed twice on one side does.
    /// </summary>
    [Fact]
    public void Every_row_has_its_painter_and_every_painter_its_row() =>
        Assert.Equal(Sprites.Read().Where(row => row.IsPainted).Select(row => row.Key).Order(), Sprites.Painted.Order());

    [Fact]
    public void A_picture_is_the_same_in_every_run()
    {
        var row = Sprites.Read().First(r => r.Key == "HudV2/Crew/crew_helmsman");
        using var first = row.Paint();
        using var second = row.Paint();
        Assert.Equal(first.Png(), second.Png());
    }
}
