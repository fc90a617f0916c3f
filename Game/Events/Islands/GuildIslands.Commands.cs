/*
 * Turns an operator's words into changes of the running islands' state and answers with text.
 * Command finds the live instance and hands the words to CarryOut, which picks the step by the
 * second word. Null from there means nothing more to say, so the answer becomes a status line of
 * all islands; a changing order saves first, and a failed save is answered instead, though the
 * change stays in memory.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Tools;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Events;

/// What operators can do with the islands.
[ForOperators]
public sealed partial class GuildIslands
{
    public static Answer Command(string[] words, string by)
    {
        if (Instance.OrNull() is not { archive: not null } islands)
            return No("guild islands not running on this server");
        // Not only refusals: the json answer comes back this way too and replaces the status line.
        var refusal = islands.CarryOut(words, by);
        return refusal ?? Done(islands.Status());
    }

    /// Null when the islands' state says it all.
    Answer? CarryOut(string[] words, string by)
    {
        switch (words.ElementAtOrDefault(1)?.ToLowerInvariant())
        {
            case "json":
                return Done(Json.Write(Message));
            case "reset":
                foreach (var island in Called(words.ElementAtOrDefault(2)))
                    Reset(island, by);
                Broadcast();
                return Kept();
            case "give" when words.Length > 3:
                return Give(words[2], words[3], by);
            case "finish":
                FinishAll();
                return Kept();
            // Too few words or an unreadable number fall through to the plain status. NaN is kept
            // out because it fails "share > 0" in SetHulls and would fell the tower.
            case "hp"
                when words.Length > 3
                    && float.TryParse(words[3], NumberStyles.Float, CultureInfo.InvariantCulture, out var share)
                    && !float.IsNaN(share):
                SetHulls(words[2], share);
                return Kept();
            case "rise":
                foreach (var island in Called(words.ElementAtOrDefault(2)))
                    island.protectedUntil = 0;
                return Kept();
            default:
                return null;
        }
    }

    /// Null as well, but for a disk that refuses.
    Answer? Kept() => archive!.SaveNow() ? null : EventManager.NotKept;

    /// <summary>
    /// Without an id it is all islands; an unknown id gives an empty array, so the order changes
    /// nothing and still answers with the status.
    /// </summary>
    IsleState[] Called(string? id) => [.. Islands.Where(island => id == null || island.id == id)];

    void Reset(IsleState island, string by)
    {
        GiveTo(island, "", "");
        island.capturedAt = island.protectedUntil = 0;
        island.siege = false;
        island.contributions.Clear();
        TellOfReset(island, by);
        Garrison(island);
    }

    Answer? Give(string id, string name, string by)
    {
        // Name or uid, whatever the case; the first match wins. Captain and guild are both checked
        // before any island is touched.
        var captain = CaptainRegistry.All.FirstOrDefault(captain =>
            captain.Profile.name.Equals(name, StringComparison.OrdinalIgnoreCase)
            || captain.Profile.uid.Equals(name, StringComparison.OrdinalIgnoreCase)
        );
        if (captain == null)
            return No($"no captain '{name}' online");
        if (GuildOf(captain.ClientId, out var tag) is not { Length: > 0 } guild)
            return No($"{name} is in no guild");
        foreach (var island in Called(id))
        {
            GiveTo(island, guild, tag);
            island.siege = false;
            island.contributions.Clear();
            // Comes after GiveTo, as the history line takes guild and tag from the island itself.
            TellOfGift(island, by);
        }
        Broadcast();
        return Kept();
    }

    /// <summary>
    /// Only moves the end times to now. buildingLevel stays set here, so the status answered right
    /// after still says "building".
    /// </summary>
    void FinishAll()
    {
        foreach (var tower in Islands.SelectMany(static island => island.towers))
        {
            if (tower.buildingLevel > 0)
                tower.buildEndsAt = Now;
            if (tower.repairEndsAt > 0)
                tower.repairEndsAt = Now;
        }
    }

    /// With nothing left a tower falls.
    void SetHulls(string slot, float share)
    {
        // A slot id is matched on all islands. The loop runs over a copy, so standing may change
        // while towers fall.
        foreach (var (tower, hull) in standing.ToArray())
        {
            if (tower.slot != slot || !hull)
                continue;
            if (share > 0)
            {
                // A share above 1 counts as 1: with MaxHp 800, 0.25 leaves 200 and 3 leaves 800.
                hull.ServerSetHp(hull.MaxHp * Math.Min(share, 1));
                tower.hp = LeftOf(hull);
                continue;
            }
            // Taken from the hull before Despawn, because Fell needs it afterwards.
            var commission = (GuildTower)hull.Commission!;
            Despawn(tower);
            Fell(commission);
        }
        Broadcast();
    }

    string Status() => string.Join("; ", Islands.Select(Describe));

    static string Describe(IsleState island)
    {
        var owner = island.ownerTag.Length > 0 ? $" [{island.ownerTag}]" : "";
        var siege = island.siege ? ", " + string.Join(' ', island.contributions.Select(static one => $"[{one.tag}] {one.damage:0}")) : "";
        return $"{island.name} {island.map}: {island.Status(Now)}{owner}, towers {string.Join(' ', island.towers.Select(Describe))}{siege}";
    }

    /// <summary>
    /// Building is asked before hit points, so a tower under work shows the level it is building,
    /// not its hull.
    /// </summary>
    static string Describe(IsleTowerState tower) =>
        $"{tower.slot}:"
        + (
            !tower.Built ? "empty"
            : tower.buildingLevel > 0 ? $"building L{tower.buildingLevel}"
            : $"{tower.role} L{tower.level} {tower.hp:0}/{tower.maxHp:0}"
        );
}
