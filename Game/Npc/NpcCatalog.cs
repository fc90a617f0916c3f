namespace Harrowdeep.Npc;

/// The kinds of computer-led ships. None is listed yet, so every ship counts as one without a kind.
public static class NpcCatalog
{
    public static readonly NpcType[] All = [];

    /// A ship's object carries its kind in its name.
    public static NpcType? FromName(string? name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        foreach (var kind in All)
            if ((name + "_").Contains($"_{kind.id}_", StringComparison.Ordinal)) return kind;
        return null;
    }
}
