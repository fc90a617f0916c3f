/*
 * Pairs each name with a function that builds its model, so that listing them packs nothing; Make
 * calls the functions and writes the results.
 */
namespace Harrowdeep.Content;

/// Everything that the sea sends out, by the names under which the game asks for it.
static class NpcModels
{
    // csharpier-ignore
    public static readonly (string Name, Func<Model> Pack)[] All =
    [
        .. NpcFleet.All.Append(NpcFleet.Wreck).Select(static ship => (ship.Name, (Func<Model>)(() => ShipPacker.PackForGame(ship)))),
        ("reefcoil",   Beasts.Reefcoil),
        ("duskwing",   Beasts.Duskwing),
        ("clawmaw",    static () => Beasts.Crab("Clawmaw", 1.15f, 0x8c3a2a, 0xc4562f)),
        ("clawling",   static () => Beasts.Crab("Clawling", 0.42f, 0xd97a3a, 0xf0a04a)),
        ("gtower_def", static () => GuildTower.Pack(GuildTower.Defensive)),
        ("gtower_off", static () => GuildTower.Pack(GuildTower.Offensive)),
        ("gtower_bal", static () => GuildTower.Pack(GuildTower.Normal)),
    ];

    /// <summary>
    /// Packing runs on several threads in no fixed order, so no Pack may rely on another or change
    /// state they share.
    /// </summary>
    [Step("npcs")]
    static void Make(Output output) => Parallel.ForEach(All, npc => output.Add("Npc/Visual_" + npc.Name, "model", npc.Pack().Write()));
}
