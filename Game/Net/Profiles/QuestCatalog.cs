namespace Harrowdeep.Net.Profiles;

/// Every quest of the sea. None is listed yet.
public static class QuestCatalog
{
    public static QuestDef[] All { get; internal set; } = [];

    public static QuestDef? Get(string? id) => string.IsNullOrEmpty(id) ? null : Array.Find(All, quest => quest.id == id);

    /// The level that a captain needs to sail into a region: the number before the dash of its code.
    public static int MapLevel(string code)
    {
        var dash = code.IndexOf('-');
        return int.TryParse(dash > 0 ? code[..dash] : code, out var level) ? Math.Max(1, level) : 1;
    }
}
