namespace Harrowdeep.Net.Profiles;

/// Every quest of the sea. None is listed yet.
public static class QuestCatalog
{
    public static QuestDef[] All { get; internal set; } = [];

    public static QuestDef? Get(string? id) => string.IsNullOrEmpty(id) ? null : Array.Find(All, quest => quest.id == id);
}
