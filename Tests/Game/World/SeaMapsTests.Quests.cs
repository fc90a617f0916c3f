/*
 * Checks that the shipped quests fit the shipped sea. The first test walks givers and quests:
 * Possible asks whether an objective can be met on its map, and Pay whether the reward fits what
 * the quest's ships pay. Place turns map coordinates into world ones, for the guild island tests
 * as well. The helpers note a fault in the shared list and go on or return rather than throw, so
 * one run shows all that is wrong.
 */
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.World;

/// The shipped quests: each can be done by a captain of its level, alone, whenever he likes.
public sealed partial class SeaMapsTests
{
    const float Talk = 60; // metres from a giver

    /// <summary>
    /// The first group needs a ship of the named kind on the map and counts for pay; the second
    /// needs none.
    /// </summary>
    static readonly string[] ofShips = ["sink", "board", "loot", "damage"],
        ofCaptains = ["equip", "reach", "glitter"];

    [Fact]
    public void Every_quest_can_be_done_where_its_captains_may_sail()
    {
        QuestCatalog.Forget();
        Assert.Equal([1, 2, 3, 4, 5], QuestCatalog.Givers.Select(static giver => giver.level));
        Assert.Equal(55, QuestCatalog.All.DistinctBy(static quest => quest.id).Count());
        foreach (var giver in QuestCatalog.Givers)
        {
            // Each level has its ordinary quests first and exactly one test, in the last place.
            Assert.Equal(
                Enumerable.Repeat(false, QuestCatalog.PerLevel).Append(true),
                QuestCatalog.ForLevel(giver.level).Select(static quest => quest.test)
            );
            Assert.All(QuestCatalog.ForLevel(giver.level), quest => Assert.Equal(giver.name, quest.giver));
            if (QuestCatalog.MapLevel(giver.map) > giver.level)
                faults.Add($"{giver.name} lives beyond his captains' level");
            if (Place(giver.name, giver.map, giver.x, giver.z) is not { } home)
                continue;
            // One bearing in 360 is enough. The 54 m leave a margin within the 60 m of Talk.
            if (!Enumerable.Range(0, 360).Any(turn => ShipNavGrid.Reachable(Vector3.Zero, home + Around(turn, Talk * 0.9f))))
                faults.Add($"{giver.name} can't be spoken to");
        }
        foreach (var quest in QuestCatalog.All)
        {
            foreach (var objective in quest.objectives)
                Possible(quest, objective);
            Pay(quest);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_new_captain_is_sent_to_the_shop_and_then_after_the_luggers()
    {
        QuestCatalog.Forget();
        // A quest that asks for no more guns than a new captain already has would be complete at
        // once.
        var first = QuestCatalog.ForLevel(1).First().objectives.Single();
        Assert.True(first.kind == "equip" && first.count > StarterProfile.FirstCannonCount, "The first quest is done before it is begun");

        var barnacles = QuestCatalog.Get("q_barnacles")!;
        Assert.Equal(
            (1, "Barnacles on the Bow", "barnacle_lugger", "1-1"),
            (barnacles.level, barnacles.title, barnacles.objectives[0].target, barnacles.objectives[0].map)
        );
        Assert.Equal("Sink Barnacle Luggers 0/2 (1-1 · 40 AY, 19 AR)", QuestCatalog.Describe(barnacles.objectives[0], 0));

        // Wren's lighthouse stands above the pier; ships come close, and there is open sea to the north.
        var wren = QuestCatalog.GiverFor(1)!;
        var home = new Vector3(wren.x, 0, wren.z);
        Assert.True(Vector3.Distance(home, new Vector3(232, 0, -417)) < 80);
        // Twelve bearings on each of four rings: i / 12 * 12 drops the remainder, so the rings lie
        // at 20, 32, 44 and 56 m, all within Talk.
        Assert.Contains(Enumerable.Range(0, 48), i => !ShipNavGrid.Blocked(home + Around(i * 30, 20 + i / 12 * 12)));
        Assert.False(ShipNavGrid.Blocked(home + new Vector3(0, 0, 300)));
    }

    Vector3? Place(string what, string map, float x, float z)
    {
        // The regions are asked first, so a code that none of them has is a fault whatever
        // WorldPos says. Null tells callers that the fault is noted and the place can be skipped.
        if (SeaWorld.Regions.Any(region => region.code == map) && SeaWorld.WorldPos(map, x, z, out var place))
            return place;
        faults.Add($"{what}: there is no map \"{map}\"");
        return null;
    }

    void Possible(QuestDef quest, QuestObjective objective)
    {
        var what = $"{quest.id}, {objective.kind} {objective.target}{objective.label}";
        if (objective.count < 1)
            faults.Add($"{what}: nothing to do");
        if (QuestCatalog.MapLevel(objective.map) > quest.level)
            faults.Add($"{what}: {objective.map} is closed to captains of level {quest.level}");
        if (objective.kind == "reach")
        {
            if (objective.count != 1 || objective.r < 20 || objective.label.Length == 0)
                faults.Add($"{what}: can't be reached or told");
            // An unknown map passes here, as Place has noted it. The place itself must be joined
            // to the world's origin by water and also have room for a whole ship.
            if (
                Place(what, objective.map, objective.x, objective.z) is { } place
                && !(ShipNavGrid.Reachable(Vector3.Zero, place) && ShipNavGrid.OpenWater(place, NavField.ShipRoom))
            )
                faults.Add($"{what}: no open water");
        }
        else if (ofShips.Contains(objective.kind))
        {
            var kind = NpcCatalog.Get(objective.target);
            // The comparison with true also catches a map without an entry, where the result is
            // null. In the branches below, kind is not null.
            if (kind == null || NpcCatalog.Sea1.GetValueOrDefault(objective.map)?.Any(line => line.type == kind.id) != true)
                faults.Add($"{what}: none sails in {objective.map}");
            else if (kind is { fixedReward: true } or { admiral: true } or { boss: true } or { oneOff: true })
                faults.Add($"{what}: comes by chance or counts for no quest");
            else if (kind.creature && objective.kind is "board" or "damage")
                faults.Add($"{what}: takes harpoons only");
            // Loot needs an item and the other kinds must have none; the two sides differ when
            // just one of them holds.
            if (objective.kind == "loot" != objective.item.Length > 0)
                faults.Add($"{what}: \"{objective.item}\"");
        }
        else if (!ofCaptains.Contains(objective.kind))
            faults.Add($"{what}: unknown");
    }

    /// About what its ships pay once more, a test three times that.
    void Pay(QuestDef quest)
    {
        var (gold, xp) = (0f, 0f);
        foreach (var objective in quest.objectives.Where(static one => ofShips.Contains(one.kind)))
        {
            // Possible has noted the unknown ship already; a sum without it would only add a
            // misleading fault.
            if (NpcCatalog.Get(objective.target) is not { } kind)
                return;
            var settings = GameBalanceManager.Settings;
            // The reward grows with the hull a map gives: 3000 on the map against a kind's 1000
            // times a multiplier of 1.5 makes a factor of 2. Special kinds keep 1.
            var hull = NpcCatalog.IsSpecial(kind)
                ? 1
                : NpcCatalog.MapHp.GetValueOrDefault(objective.map) / (kind.hp * settings.npcHpMultiplier);
            var paid = settings.npcRewardMultiplier * hull * objective.count * (quest.test ? 3 : 1);
            gold += paid * kind.gold;
            xp += paid * kind.xp;
        }
        // Quests without ships have no sum to compare with and are passed over. Ships that pay 400
        // gold allow a reward from 300 to 500.
        if (gold > 0 && (MathF.Abs(quest.gold / gold - 1) > 0.25f || MathF.Abs(quest.xp / xp - 1) > 0.25f))
            faults.Add($"{quest.id} pays {quest.gold} gold and {quest.xp} XP, its ships {gold:0} and {xp:0}");
    }
}
