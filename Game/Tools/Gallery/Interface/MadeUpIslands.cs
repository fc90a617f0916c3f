/*
 * Builds one fixed message with four guild islands. Around is the way in: it calls one method for
 * each state, then sets the keeps' places itself, as those methods leave them unset. Each of them
 * takes a common island from Island and changes what its state needs. Times count from the
 * constant Now, which also goes into the message, so the spans between them are the same on every
 * run.
 */
using Harrowdeep.Events;

namespace Harrowdeep.Tools;

/// Guild islands in every state that captains can see: the own guild's, one in a siege, one that is protected, and nobody's.
static class MadeUpIslands
{
    const long Now = 1_798_000_000;

    static readonly string[] roles = ["defensive", "normal", "offensive"];

    /// Round a place in the world, 60 m from keep to keep.
    public static IsleMessage Around(Vector3 place)
    {
        var news = new IsleMessage { now = Now, islands = [Own(), Besieged(), Protected(), Nobodys()] };
        // The index is read as column and row: i % 2 picks X - 30 or X + 30, i / 2 picks Z - 20 or
        // Z + 20. Island 2 thus stands at (X - 30, Z + 20).
        for (var i = 0; i < news.islands.Count; i++)
            (news.islands[i].keepX, news.islands[i].keepZ) = (place.X + (i % 2 * 2 - 1) * 30, place.Z + (i / 2 * 2 - 1) * 20);
        return news;
    }

    static IsleState Island(string name, string map, string guild, string tag) =>
        new()
        {
            id = name,
            name = name,
            biome = "blossom",
            map = map,
            ownerGuildId = guild,
            ownerTag = tag,
            towers = [.. Enumerable.Range(0, 12).Select(static i => Tower(i, 1, i == 5 ? 0.4f : 1))],
            history =
            [
                Line(1, $"[{AsIs.Wrap("SALT")}] has captured Lastlight."),
                Line(5, "Defensive tower (socket_03) repaired."),
                Line(29, "The siege of Lastlight broke off."),
            ],
        };

    /// <summary>
    /// Stands 0 to 3 get new towers and lose what Island gave them; 4 and 6 keep their other
    /// fields. Now + 754 leaves 12 min 34 s of building.
    /// </summary>
    static IsleState Own()
    {
        var island = Island("Lastlight", "6-1", "old", "SALT");
        island.towers[0] = new() { slot = "socket_01" };
        island.towers[1] = new() { slot = "socket_02", buildingLevel = IsleTowerState.AtTreasury };
        island.towers[2] = Tower(2, 1, 0.2f);
        (island.towers[2].buildingLevel, island.towers[2].buildEndsAt) = (1, Now + 754);
        island.towers[3] = Tower(3, 3, 1);
        (island.towers[4].buildingLevel, island.towers[4].buildEndsAt) = (2, Now + 5430);
        (island.towers[6].hp, island.towers[6].repairEndsAt) = (120_000, Now + 59);
        return island;
    }

    static IsleState Besieged()
    {
        var island = Island("The Veil", "6-1", "GOLD", "GOLD");
        island.siege = true;
        island.towers[0] = new() { slot = "socket_01" };
        // SALT has the guild id "old", the same as the owner in Own.
        island.contributions = [Share("SALT", "old", 1_204_311), Share("KARA", "KARA", 960_020), Share("ΑΙΓ", "ΑΙΓ", 12_500)];
        return island;
    }

    static IsleState Protected()
    {
        var island = Island("Stormwatch", "4-1", "GOLD", "GOLD");
        // One second short of an hour.
        island.protectedUntil = Now + 3599;
        return island;
    }

    static IsleState Nobodys()
    {
        var island = Island("Coral Gate", "4-1", "", "");
        island.history.Clear();
        return island;
    }

    /// <summary>
    /// Stands count from 0 but slots from 1: stand 2 is socket_03, with the role roles[2],
    /// offensive. Hull is a share from 0 to 1.
    /// </summary>
    static IsleTowerState Tower(int stand, int level, float hull) =>
        new()
        {
            slot = $"socket_{stand + 1:00}",
            role = roles[stand % 3],
            level = level,
            hp = 1_000_000 * hull,
            maxHp = 1_000_000,
        };

    static IsleContribution Share(string tag, string guild, double damage) =>
        new()
        {
            guildId = guild,
            tag = tag,
            damage = damage,
        };

    static IsleHistory Line(int hours, string text) => new() { t = Now - hours * 3600, text = text };
}
