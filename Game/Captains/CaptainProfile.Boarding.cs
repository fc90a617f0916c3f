/*
 * Settles on the server how a boarding ended. A won fight against an NPC creates gold, pearls and
 * goods by dice, while one against a captain moves gold from his profile to the boarder's. Both
 * then write ledger, logbook and notices and refresh the ship. A failed boarding only tells those
 * involved. Without a server or a captain's record nothing happens, and the winning methods answer
 * with an empty text.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Captains;

/// What boarders bring back. Each answers what was won, in a few words.
public sealed partial class CaptainProfile
{
    const long LeastPrize = 50;
    const double RichShip = 0.1,
        HasPearls = 0.25,
        HasMaterials = 0.3;

    static readonly int[] materials = [LoadoutCatalog.IronFittings, LoadoutCatalog.Gunpowder, LoadoutCatalog.HempRope];

    /// <summary>
    /// A given worth replaces the catalog's gold only; pearls still go by the name, and Xp is not
    /// read here.
    /// </summary>
    public string ServerBoardNpc(string npcName, (long Xp, long Gold)? worth = null)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return "";
        // An unknown name gives no kind: the raw name is shown, and the quest event gets an empty
        // id.
        var (kind, dice) = (NpcCatalog.FromName(npcName), Dice.Shared);
        var name = kind?.name ?? npcName;
        var factor = (float)dice.Unit() + 0.5f;
        if (dice.Chance(RichShip))
            factor *= 3;
        // A roll of 0.7 makes the factor 1.2: a worth of 200 pays 240, or 720 from a rich ship. A
        // worth of 30 would pay 36 and is raised to 50.
        var gold = Math.Max(LeastPrize, (long)MathF.Round(factor * (worth?.Gold ?? EconomyCatalog.SinkGold(npcName))));
        // The inner Max keeps the upper bound above the lower one, even if the catalog gives a
        // negative number.
        var pearls = dice.Chance(HasPearls) ? dice.Range(1, (int)Math.Max(1, EconomyCatalog.SinkPearls(npcName) + 3) + 1) : 0;
        p.gold += gold;
        p.pearls += pearls;
        p.boardings++;
        // Changing the profile's fields does not mark the captain as changed; Hall and Ledger set
        // Dirty.
        captain.Hall("boardings", 1);
        captain.Ledger("board", $"npc:{npcName},gold:+{gold},pearls:+{pearls}");
        var found = SearchHold(dice);
        var items = found.Length > 0 ? ", " + found : "";
        ServerLog("boarding", $"You boarded {name}: {gold:N0} gold{(pearls > 0 ? $", {pearls} pearls" : "")}{items}.");
        LogReceived(gold, "Gold");
        LogReceived(pearls, "Pearls");
        Notice(
            $"Boarded {name}: +{gold:N0} gold{(pearls > 0 ? $"  +{pearls} pearls" : "")}{(found.Length > 0 ? $"  +{found}" : "")}",
            true
        );
        ServerQuestEvent("board", kind?.id ?? "", 1);
        ServerRefresh();
        return $"+{gold:N0} gold";
    }

    /// <summary>
    /// Puts the finds into the ship's loadout and returns their names and counts; empty without a
    /// loadout. The materials are one extra draw beside the loot table.
    /// </summary>
    string SearchHold(Dice dice)
    {
        if (Get<ShipLoadout>() is not { } hold)
            return "";
        var found = new List<string>();
        if (dice.Chance(HasMaterials))
            Take(dice.Pick(materials), dice.Range(1, 4));
        foreach (var (item, count) in LootTables.Boarding(dice))
        {
            Take(item, count);
            LogReceived(count, LoadoutCatalog.All[item].Name);
        }
        return string.Join(", ", found);

        void Take(int item, int count)
        {
            hold.ServerFind(item, count);
            found.Add($"{count} x {LoadoutCatalog.All[item].Name}");
        }
    }

    public string ServerBoardCaptain(CaptainProfile victim)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain || !victim || victim.Captain is not { Profile: { } other } loser)
            return "";
        // The cast drops fractions, and the clamp keeps the prize between 0 and the cap, so an
        // empty or negative purse yields nothing.
        var gold = Math.Clamp((long)(LoadoutCatalog.BoardPlayerLoot * other.gold), 0, LoadoutCatalog.BoardPlayerLootCap);
        other.gold -= gold;
        p.gold += gold;
        p.boardings++;
        captain.Hall("boardings", 1);
        // Each side gets its own line with the other's uid and the same amount, so the two ledgers
        // can be matched.
        captain.Ledger("board", $"captain:{other.uid},gold:+{gold}");
        loser.Ledger("boarded", $"by:{p.uid},gold:-{gold}");
        var (boarder, boarded) = (AsIs.Wrap(p.name), AsIs.Wrap(other.name));
        ServerLog("boarding", $"You boarded {boarded}'s ship: {gold:N0} gold carried off.");
        victim.ServerLog("boarding", $"{boarder} boarded your ship and carried off {gold:N0} gold.");
        Notice($"Boarded {boarded}: +{gold:N0} gold", true);
        victim.Notice($"{boarder} boarded you: -{gold:N0} gold", false);
        ServerRefresh();
        victim.ServerRefresh();
        // Comes last, when both records are complete. Were only one of them stored, the gold would
        // exist twice or be lost.
        CaptainRegistry.SaveTogether(captain, loser);
        return $"+{gold:N0} gold";
    }

    public void ServerBoardFailed(string targetName, CaptainProfile? victim)
    {
        if (!IsServer || Captain is not { Profile: { } p })
            return;
        // A victim with a record goes by his captain's name; otherwise the target is looked up as
        // an NPC, and failing that its raw name serves.
        var name =
            victim && victim.Captain is { } other
                ? $"{AsIs.Wrap(other.Profile.name)}'s ship"
                : NpcCatalog.FromName(targetName)?.name ?? targetName;
        ServerLog("boarding", $"Your boarders were driven back from {name}.");
        if (victim)
            victim.ServerLog("boarding", $"Your crew drove off {AsIs.Wrap(p.name)}'s boarders.");
        Notice($"Boarders repelled by {name}", false);
    }
}
