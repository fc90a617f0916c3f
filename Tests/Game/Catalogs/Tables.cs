/*
 * Turns the game's catalogs into lines of text, so that a changed number shows as a changed line.
 * Rows puts the tables in a fixed order; Of sets table and name before a row, Columns reads the
 * row's public members by reflection and Written makes text of each value. Rows without a name of
 * their own go by their place in the list.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tests.Game.Catalogs;

/// Every catalog, one line a row: the row's table and name, then each column that is not empty. Wordings and pictures may change.
static class Tables
{
    /// <summary>
    /// Columns with exactly these names are left out, so a change to one of them alone does not
    /// show there. Where Of writes the line, the id already stands before the colon.
    /// </summary>
    static readonly string[] looks = ["Description", "Icon", "Id", "Name"];

    public static string[] Rows() =>
        [
            .. Of("item", LoadoutCatalog.All, static row => row.Id),
            .. Of("cannon", EconomyCatalog.Cannons, static row => row.Id),
            .. Of("sail", EconomyCatalog.Sails, static row => row.Id),
            .. Of("deck", [EconomyCatalog.GoldDeck, EconomyCatalog.EliteDeck], static row => row.Id),
            .. Of("design", DesignCatalog.All, static row => row.Id),
            .. Enumerable.Range(1, RankCatalog.MaxRank).Select(rank => $"rank {rank}: from {RankCatalog.Threshold(rank)}"),
            .. RankCatalog.SharePct.Select((share, i) => string.Create(CultureInfo.InvariantCulture, $"rank share {i}: {share} %")),
            .. BonusMaps.All.Select((map, i) => $"bonus map {i}: {map.Waves} waves, {map.TotalXp} experience"),
            .. CauldronCatalog.Rewards.Select((reward, i) => $"cauldron {i}: {Columns(reward)}"),
            .. LootTables.EventItems.Select((item, i) => $"event loot {i}: {Columns(item)}"),
            .. LootTables.AdmiralItems.Select((item, i) => $"admiral loot {i}: {Columns(item)}"),
        ];

    static IEnumerable<string> Of<T>(string table, IEnumerable<T> rows, Func<T, string> name)
        where T : notnull => rows.Select(row => $"{table} {name(row)}: {Columns(row)}");

    static string Columns(object row)
    {
        // Without this a string would be listed by its properties, as "Length 5".
        if (row is string || row.GetType().IsPrimitive)
            return Written(row);
        const BindingFlags own = BindingFlags.Public | BindingFlags.Instance;
        var type = row.GetType();
        // An indexer needs an argument and would throw when read with none.
        var columns = type.GetFields(own)
            .Select(field => (field.Name, Value: field.GetValue(row)))
            .Concat(type.GetProperties(own).Where(p => p.GetIndexParameters().Length == 0).Select(p => (p.Name, Value: p.GetValue(row))));
        // Reflection promises no order, hence the sorting by name. B = 2, A = 0 and C = true give
        // "B 2, C True".
        return string.Join(
            ", ",
            columns
                .Where(c => !looks.Contains(c.Name))
                .Select(c => (c.Name, Text: Written(c.Value)))
                .Where(c => c.Text is not ("" or "0" or "False"))
                .OrderBy(c => c.Name, StringComparer.Ordinal)
                .Select(c => $"{c.Name} {c.Text}")
        );
    }

    /// <summary>
    /// A string is also a list of characters, so its case must come first, or "ab" would be written
    /// "a b". An empty list gives "" and its column is dropped.
    /// </summary>
    static string Written(object? value) =>
        value switch
        {
            null => "",
            string text => text,
            IEnumerable list => string.Join(' ', list.Cast<object>().Select(Written)),
            IFormattable number => number.ToString(null, CultureInfo.InvariantCulture),
            _ => value.ToString() ?? "",
        };
}
