/*
 * Turns a quest objective and its progress into one line of English. Describe picks the wording by
 * the objective's kind, with the target's name from Npc and the place from Where. Where looks the
 * target up in the plans of NpcCatalog.Sea1 and has Cell name the squares.
 */
using Harrowdeep.Npc;

namespace Harrowdeep.Net.Profiles;

/// How quests are told: what is to be done, and where.
public static partial class QuestCatalog
{
    const float HalfMap = 600, CellSize = 20;
    /// <summary>
    /// LastCell follows from the two above: 2 * 600 / 20 squares a side, counted from 0.
    /// </summary>
    const int LastCell = 59, MostPlaces = 3;

    /// A place as the sea chart names it: column and row.
    public static string Cell(float x, float z)
    {
        var column = Math.Clamp((int)MathF.Floor((x + HalfMap) / CellSize), 0, LastCell);
        // Rows count down from z = 600, so (0, 0) gives column 30, row 30: "30 BE". The clamp
        // keeps the far edge, which would be 60, in the last square.
        var row = Math.Clamp((int)MathF.Floor((HalfMap - z) / CellSize), 0, LastCell);
        return $"{column:00} {(char)('A' + row / 26)}{(char)('A' + row % 26)}";
    }

    public static string Where(QuestObjective objective)
    {
        if (objective.kind == "reach") return $"{objective.map} · {Cell(objective.x, objective.z)}";
        if (objective.kind is not ("sink" or "board" or "damage" or "loot") || objective.target is "" or "any") return objective.map;
        foreach (var (zone, plan) in NpcCatalog.Sea1)
        {
            // An objective without a map takes the first zone that has its target.
            if (objective.map.Length > 0 && zone != objective.map) continue;
            // Distinct comes before Take, so that several lines in one square use up only one of
            // the three places.
            string[] cells = [.. plan.Where(line => line.type == objective.target).Select(static line => Cell(line.center.X, line.center.Z)).Distinct().Take(MostPlaces)];
            if (cells.Length > 0) return $"{zone} · {string.Join(", ", cells)}";
        }
        return objective.map;
    }

    public static string Describe(QuestObjective objective, int progress)
    {
        var (name, count) = (Npc(objective.target), objective.count);
        var done = Math.Min(progress, count);
        var so = $"{done:N0}/{count:N0}";
        var place = Where(objective) is { Length: > 0 } where ? $" ({where})" : "";
        return objective.kind switch
        {
            "sink"    => $"Sink {name} {so}{place}",
            "board"   => $"Board {name} {so}{place}",
            "loot"    => $"Recover {objective.item} from {name} {so}{place}",
            "damage"  => $"Deal damage to {name} {so}{place}",
            "glitter" => $"Collect sea glitter {so}{place}",
            "equip"   => $"Mount {count} cannons ({done}/{count})",
            "reach"   => $"{(progress > 0 ? "✓ " : "")}{objective.label}{place}",
            _         => objective.kind,
        };
    }

    public static string Npc(string target) => target is "" or "any" ? "any ship" : NpcCatalog.Get(target) is { } kind ? Plural(kind.name) : target;

    /// <summary>
    /// "Galley" gives "Galleys", "Fury" gives "Furies"; a name that ends in s stays.
    /// </summary>
    public static string Plural(string name) =>
        name.EndsWith('s') ? name : name.EndsWith('y') && !name.EndsWith("ey", StringComparison.Ordinal) ? name[..^1] + "ies" : name + "s";
}
