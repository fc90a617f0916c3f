/*
 * Settles who gets what when a ship sinks. GrantSinkLoot sorts the case: a captain's ship goes to
 * the PvP reckoning, a commissioned ship is paid by its commission, and any other patrol ship goes
 * to PaySinker. That pays a fixed reward, or the usual reward with salvage added for special
 * ships. HullScale ties common pay to hull size, both for the real payment and for the averages of
 * UsualPay.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Npc;

namespace Harrowdeep.Combat;

/// Who is paid when a ship goes down, and what is fished out of the water.
public sealed partial class ShipLoadout
{
    const int MostNamed = 4;
    /// <summary>
    /// Bounds for the pay of common ships, from a tenth to fifty times the usual.
    /// </summary>
    const float LeastScale = 0.1f,
        LargestScale = 50;

    /// <summary>
    /// Each has to be an id in LoadoutCatalog, since the pick is turned into an index there.
    /// </summary>
    static readonly string[] luckyFinds = ["gunners_grog", "iron_plating", "fair_winds", "shipwrights_blessing"];

    public static void GrantSinkLoot(ShipHullHealth sunk)
    {
        if (sunk.Get<CaptainProfile>() is { } victim)
        {
            var sinker = sunk.Sinker.OrNull();
            // Without another captain to credit, the log takes the name of the last hitter, if
            // there is one.
            if (sinker == null || sinker == victim)
                victim.ServerLog(
                    "battles",
                    sunk.LastHitByName.Length > 0 ? $"{sunk.LastHitByName} sank your ship." : "Your ship was sunk."
                );
            sinker?.ServerPvpSink(victim);
            return;
        }
        // A commission comes before the patrol check, so a commissioned ship is not paid a second
        // time as a common one.
        if (sunk.Commission is { } commission)
            commission.Pay(sunk);
        else if (sunk.Get<NpcShipPatrol>() != null)
            PaySinker(sunk, isSpecial: false);
    }

    /// Whoever hit last is paid alone. Special ships pay in full, and salvage besides.
    public static void PaySinker(ShipHullHealth sunk, bool isSpecial)
    {
        if (sunk.Sinker.OrNull() is not { } captain)
            return;
        var kind = NpcCatalog.FromName(sunk.Name);
        // A fixed reward is the whole pay: no salvage and no scaling by hull.
        if (kind is { fixedReward: true })
        {
            captain.ServerGrantAdmiralReward(kind.name, kind.gold, kind.xp, kind.pearls, share: 1, captains: 1, hasLoot: false);
            return;
        }
        // The caller can make a ship special, but cannot make a special kind common.
        isSpecial |= NpcCatalog.IsSpecial(kind);
        if (isSpecial)
            captain.Get<ShipLoadout>()?.ServerGrantLoot(sunk.Name);
        captain.ServerSinkReward(
            sunk.Name,
            boarded: false,
            full: isSpecial,
            isSpecial ? 1 : HullScale(kind, sunk.MaxHp),
            sunk.Commission?.Worth
        );
    }

    /// Common ships pay by the hull they have.
    static float HullScale(NpcType? kind, float hull)
    {
        // A kind with 1000 hull under a multiplier of 2 usually has 2000, so a ship with 3000 pays
        // 1.5 times. An unknown kind, or one without hull, pays the plain rate.
        var usual = (kind?.hp ?? 0) * Math.Max(0.1f, GameBalanceManager.Settings.npcHpMultiplier);
        return usual <= 0 ? 1 : Math.Clamp(hull / usual, LeastScale, LargestScale);
    }

    /// What a common ship of that size pays in a zone, on the average. Null where none sails.
    public static (long Xp, long Gold)? UsualPay(string zone, NpcHull size)
    {
        if (NpcCatalog.CommonShips(zone, size) is not { Length: > 0 } kinds)
            return null;
        // Every zone with common ships needs its entry in MapHp. Each kind is scaled by that same
        // hull before averaging, and the fraction is dropped.
        var hull = NpcCatalog.MapHp[zone];
        return (
            (long)kinds.Average(kind => kind.xp * HullScale(kind, hull)),
            (long)kinds.Average(kind => kind.gold * HullScale(kind, hull))
        );
    }

    /// Salvage goes straight into the hold.
    void ServerGrantLoot(string npcName)
    {
        var (isHeavy, dice) = (EconomyCatalog.IsHeavy(npcName), Dice.Shared);
        // The order shows in the notice: these four come first and fill its four names, so later
        // finds are only counted there.
        List<(int Index, int Count)> loot =
        [
            (LoadoutCatalog.Gunpowder, isHeavy ? 6 : 3),
            (LoadoutCatalog.HempRope, 1),
            (LoadoutCatalog.Chain, isHeavy ? 60 : 30),
            (LoadoutCatalog.Stone, 12),
        ];
        if (EconomyCatalog.IsMerchant(npcName))
            loot.Add((LoadoutCatalog.IronFittings, 2));
        if (dice.Chance(0.2))
            loot.Add((LoadoutCatalog.Fire, 15));
        if (dice.Chance(0.02))
            loot.Add((LoadoutCatalog.Flare, 25));
        if (dice.Chance(0.12))
            loot.Add((LoadoutCatalog.IndexOf(dice.Pick(luckyFinds)), 1));
        loot.AddRange(LootTables.EventSink(dice, boarded: false, Clock.SettledUtc));

        var factor = Math.Max(0.1f, GameBalanceManager.Settings.npcRewardMultiplier);
        var found = new List<string>();
        foreach (var (i, count) in loot)
        {
            // Rounded up, so even the least factor of 0.1 leaves one of each find; 3 at a factor
            // of 1.5 make 4.5 and give 5.
            var amount = (int)MathF.Ceiling(factor * count);
            if (amount < 1)
                continue;
            ServerAdd(i, amount);
            found.Add($"+{amount} {catalog[i].Name}");
        }
        ServerNotice(
            $"Salvage: {string.Join(", ", found.Take(MostNamed))}{(found.Count > MostNamed ? $"  +{found.Count - MostNamed} more" : "")}",
            true
        );
        // The ledger and the log get the whole list, not just the four names.
        captain.OrNull()?.Captain?.Ledger("sink_loot", string.Join(',', found));
        Log.Info($"Loot to client {OwnerId}: {string.Join(", ", found)}");
    }
}
