/*
 * Answers the orders that captains send as JSON for the stands of an island. OnCommand parses one,
 * Handle checks it against the island, the sender's guild and the siege, and the answer goes back
 * to the sender as a notice. Build and Upgrade only start a payment through PayThenBuild; the
 * works begin once the treasury has said yes, whereas Repair starts at once. A stand's
 * buildingLevel ties these together: below zero an order is with the treasury, above zero works go
 * on.
 */
using System.Text.Json;
using Harrowdeep.Captains;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Events;

/// What captains order for the stands of their guild's island.
public sealed partial class GuildIslands
{
    const int LongestOrder = 512; // bytes
    const float UsualRepairMinutes = 10;

    readonly SparingLog unreadable = new();

    void OnCommand(NetMessage message)
    {
        // Stands if reading or handling throws one of the kinds caught below, so that the captain
        // still gets an answer.
        var answer = No("Order refused.");
        try
        {
            answer = Json.Read<IsleCommand>(message.Text) is { } order ? Handle(message.From, order) : No("Bad order.");
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            unreadable.Warning($"{message.From}", $"Guild island command unreadable: {e.Message}");
        }
        Notice(CaptainRegistry.UidOf(message.From), answer);
    }

    Answer Handle(ulong sender, IsleCommand order)
    {
        if (Islands.Find(island => island.id == order.isle) is not { } island)
            return No("Unknown island.");
        if (island.towers.Find(tower => tower.slot == order.slot) is not { } tower)
            return No("Unknown tower socket.");
        var guild = GuildOf(sender, out _);
        if (guild.Length == 0)
            return No("Only guild captains can build guild towers.");
        // An island without a holder but under siege passes this check and the next, and is
        // refused by the siege check.
        if (!island.IsHeld && !island.siege)
            return No($"Take {island.name} first: sink every tower of its garrison, the guild with the most damage holds it.");
        if (island.IsHeld && island.ownerGuildId != guild)
            return No($"{island.name} belongs to [{AsIs.Wrap(island.ownerTag)}].");
        if (island.siege)
            return No("Not during a siege.");
        return order.action.ToLowerInvariant() switch
        {
            "build" => Build(sender, island, tower, order.type),
            "upgrade" => Upgrade(sender, island, tower),
            "repair" => Repair(tower),
            _ => No("Unknown order."),
        };
    }

    Answer Build(ulong sender, IsleState island, IsleTowerState tower, string typeId)
    {
        if (tower.Built)
            return No("That socket already has a tower.");
        if (TType(typeId) is not { levels: [var level, ..] })
            return No("Unknown tower type.");
        if (tower.buildingLevel < 0)
            return No("An order for this socket is already with the treasury.");
        PayThenBuild(sender, island, tower, typeId, 1, level);
        return Done($"Ordering a {Cap(typeId)} tower: {CostText(level.cost)} from the guild treasury...");
    }

    Answer Upgrade(ulong sender, IsleState island, IsleTowerState tower)
    {
        if (!tower.Built || tower.buildingLevel > 0)
            return No("Nothing to upgrade here (or work already under way).");
        if (tower.buildingLevel < 0)
            return No("An order for this socket is already with the treasury.");
        if (TType(tower.role) is not { } type || tower.level >= type.levels.Count)
            return No("Already at the highest level.");
        var next = tower.level + 1;
        // Levels are stored from index 0, so the present level is the index of the next: at level
        // 1, next is 2 and its price is in levels[1]. With three levels, a tower at 3 was refused
        // above.
        var level = type.levels[tower.level];
        PayThenBuild(sender, island, tower, type.id, next, level);
        return Done($"Ordering the upgrade to level {next}: {CostText(level.cost)} from the guild treasury...");
    }

    /// Costs nothing.
    Answer Repair(IsleTowerState tower)
    {
        if (!tower.Built || tower.hp >= tower.maxHp - Noticeable)
            return No("That tower needs no repair.");
        if (tower.repairEndsAt > 0)
            return No("Repairs are already under way.");
        var minutes = Lvl(tower.role, tower.level)?.repairMinutes ?? UsualRepairMinutes;
        // Stored as an end time in seconds: 10 minutes give Now + 600. The hit points stay as they
        // are until FinishRepair fills them.
        tower.repairEndsAt = Now + (long)(minutes * 60);
        archive!.Save();
        Broadcast();
        return Done($"Repairs started: {minutes:0} minutes.");
    }
}
