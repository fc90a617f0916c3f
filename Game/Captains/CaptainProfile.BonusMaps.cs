/*
 * Turns map pieces into whole maps and pays out the reward of a bonus map. Both methods do nothing
 * unless they run on the server with a captain loaded. Gold and XP go through Grant, while pearls
 * are added to the profile directly, as Grant takes none.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Captains;

/// What bonus maps are made of, and what they pay.
public sealed partial class CaptainProfile
{
    /// Full sets become maps. Answers how many, and in words how far the next one is.
    public int ServerGrantMapPieces(int item, int pieces, out string progress)
    {
        progress = "";
        if (!IsServer || Captain is not { Profile: { } p } captain || BonusMaps.ByItem(item) is not { } map)
            return 0;
        var whole = BonusMaps.AddPieces(p, map, pieces);
        if (whole > 0)
            Get<ShipLoadout>()?.ServerFind(item, whole);
        // Read after the adding, so the progress text shows the count that AddPieces left behind.
        var held = BonusMaps.PiecesHeld(p, map);
        progress =
            whole < 1
                ? $"({held}/{map.Pieces})"
                : $"- {map.Pieces} pieces: full {map.Name} map{(whole > 1 ? $" x{whole}" : "")}! ({held}/{map.Pieces} towards the next)";
        captain.Dirty = true;
        return whole;
    }

    public void ServerBonusPay(BonusMaps.Pay pay, string label)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        p.pearls += pay.Pearls;
        Grant(pay.Xp, 0, pay.Gold, "bonus_map");
        var parts = new List<string> { $"{pay.Gold:N0} gold", $"{pay.Pearls:N0} pearls", $"{pay.Xp:N0} XP" };
        foreach (var (id, count) in pay.Items)
        {
            // An id that the catalog doesn't know, or a count below one, is passed over and so
            // stays out of the ledger and log lines too. The rest of the pay still goes through.
            var item = LoadoutCatalog.IndexOf(id);
            if (item < 0 || count < 1)
                continue;
            Get<ShipLoadout>()?.ServerFind(item, count);
            parts.Add($"{count:N0} x {LoadoutCatalog.All[item].Name}");
        }
        captain.Ledger("bonus_map", $"{label}:{string.Join(',', parts)}");
        ServerLog("bonus", $"{label}: {string.Join(", ", parts)}.");
        Notice(
            $"{label}: +{pay.Gold:N0} gold  +{pay.Pearls:N0} pearls{(string.IsNullOrEmpty(pay.Prize) ? "" : $"  ·  prize: {pay.Prize}")}",
            true
        );
        ServerRefresh();
    }
}
