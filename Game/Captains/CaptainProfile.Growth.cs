using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Captains;

/// The ways in which a captain grows: experience, elite points, renown. All that pays him passes here.
public sealed partial class CaptainProfile
{
    /// Of the local captain: whether it is an elite level, and which.
    public static event Action<bool, int>? LevelUp;

    /// With a reason it is a line of its own in ledger and logbook; without one it is counted until the next save.
    public void Grant(long xp, long elitePoints, long gold, string? reason)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        if (Get<ShipLoadout>() is { } loadout)
        {
            if (xp > 0)
                xp = (long)MathF.Round(xp * loadout.XpMultiplier);
            if (elitePoints > 0)
                elitePoints = (long)MathF.Round(elitePoints * loadout.ElpMultiplier);
        }
        var level = p.eliteLevel;
        p.xp += xp;
        p.elitePoints += elitePoints;
        p.gold += gold;
        p.eliteLevel = EconomyCatalog.EliteLevelOf(p.elitePoints);
        captain.Hall("xp", xp);
        if (reason == null)
        {
            captain.Count("xp", xp);
            captain.Count("elp", elitePoints);
        }
        else
        {
            captain.Ledger(reason, $"xp:+{xp},gold:+{gold}");
            LogReceived(gold, "Gold");
            if (xp > 0)
                ServerLog("received", $"You received {xp:N0} XP (experience points).");
        }
        if (p.eliteLevel > level)
        {
            ServerLog("rank", $"You reached elite level {p.eliteLevel}.");
            LevelUpClientRpc(true, p.eliteLevel);
            ServerApplyShip();
        }
        ServerRefresh();
    }

    void LogReceived(long amount, string what)
    {
        if (amount > 0)
            ServerLog("received", $"You received {amount:N0} x {what}.");
    }

    /// Every fifth grade that it passes pays. The caller publishes it.
    public void ServerGrantRenown(long amount)
    {
        if (amount < 1 || !IsServer || Captain is not { Profile: { } p } captain)
            return;
        var grade = RankCatalog.RenownGrade(p.renown);
        p.renown += amount;
        captain.Ledger("renown", $"renown:+{amount}");
        captain.Hall("renown", amount);
        while (grade < RankCatalog.RenownGrade(p.renown))
        {
            captain.Ledger("renown_grade", $"grade:{++grade}");
            var (gold, pearls) = RankCatalog.RankReward(grade);
            if (gold <= 0 && pearls <= 0)
                continue;
            p.gold += gold;
            p.pearls += pearls;
            captain.Ledger("rank_reward", $"grade:{grade},gold:+{gold},pearls:+{pearls}");
            ServerLog("rank", $"Renown grade {grade} reached.");
            LogReceived(gold, "Gold");
            LogReceived(pearls, "Pearls");
            Notice($"Renown grade {grade}: +{gold:N0} gold, +{pearls:N0} pearls", true);
        }
    }

    [ClientCall]
    public partial void LevelUpClientRpc(bool isElite, int level);

    void OnLevelUpClientRpc(bool isElite, int level)
    {
        if (NavalFx.Available)
            AmmoFx.Ensure().LevelUp(Object, isElite);
        if (IsOwner)
            LevelUp?.Invoke(isElite, level);
    }
}
