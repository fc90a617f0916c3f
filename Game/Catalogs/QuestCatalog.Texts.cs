using Harrowdeep.UI;

namespace Harrowdeep.Catalogs;

/// How quests are told: what is to be done, and where.
public static partial class QuestCatalog
{
    const float HalfMap = 600,
        CellSize = 20;
    const int LastCell = 59,
        MostPlaces = 3;

    /// A place as the sea chart names it: column and row.
    public static string Cell(float x, float z)
    {
        var column = Math.Clamp((int)MathF.Floor((x + HalfMap) / CellSize), 0, LastCell);
        var row = Math.Clamp((int)MathF.Floor((HalfMap - z) / CellSize), 0, LastCell);
        return $"{column:00} {(char)('A' + row / 26)}{(char)('A' + row % 26)}";
    }

    public static string Where(QuestObjective objective)
    {
        if (objective.kind == "reach")
            return $"{objective.map} · {Cell(objective.x, objective.z)}";
        if (objective.kind is not ("sink" or "board" or "damage" or "loot") || objective.target is "" or "any")
            return objective.map;
        foreach (var (zone, plan) in NpcCatalog.Sea1)
        {
            if (objective.map.Length > 0 && zone != objective.map)
                continue;
            string[] cells =
            [
                .. plan.Where(line => line.type == objective.target)
                    .Select(static line => Cell(line.center.X, line.center.Z))
                    .Distinct()
                    .Take(MostPlaces),
            ];
            if (cells.Length > 0)
                return $"{zone} · {string.Join(", ", cells)}";
        }
        return objective.map;
    }

    /// What is to be done, how much of it is, and where, in the player's language.
    public static string Describe(QuestObjective objective, int progress) =>
        Task(objective, progress, Where(objective) is { Length: > 0 } where ? $" ({where})" : "");

    /// The same in short, without the place. In other languages a kind of ship may change with what is done to it: the two are one text.
    public static string Task(QuestObjective objective, int progress, string place = "")
    {
        var (name, count) = (Npc(objective.target), objective.count);
        var done = Math.Min(progress, count);
        var end = $"{done:N0}/{count:N0}{place}";
        // csharpier-ignore
        return objective.kind switch
        {
            "sink"    => $"{L10n.T($"Sink {name}")} {end}",
            "board"   => $"{L10n.T($"Board {name}")} {end}",
            "loot"    => $"{L10n.T($"Recover {objective.item} from {name}")} {end}",
            "damage"  => $"{L10n.T($"Deal damage to {name}")} {end}",
            "glitter" => L10n.F("Collect sea glitter {0}", end),
            "equip"   => L10n.F("Mount {0} cannons ({1}/{2})", count, done, count),
            "reach"   => $"{(progress > 0 ? "✓ " : "")}{L10n.T(objective.label)}{place}",
            _         => objective.kind,
        };
    }

    public static string Npc(string target) =>
        target is "" or "any" ? "any ship"
        : NpcCatalog.Get(target) is { } kind ? Plural(kind.name)
        : target;

    public static string Plural(string name) =>
        name.EndsWith('s') ? name
        : name is [.., not ('a' or 'e' or 'i' or 'o' or 'u'), 'y'] ? name[..^1] + "ies"
        : name + "s";
}
