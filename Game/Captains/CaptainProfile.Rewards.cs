/*
 * Books what a captain wins or loses at sea into his profile, on the server. The public methods do
 * nothing unless a captain is bound. Depending on the reward they raise profile counters and Hall
 * tallies, write pearls, crystals or flasks straight into the profile with a ledger line, and hand
 * experience, elite points and gold to Grant. Loss runs the other way: the ServerSunk event,
 * subscribed when the ship spawns, leads through OnAnySunk to LoseSails.
 */
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Captains;

/// What the sea pays: for fights, for ships sunk, for treasures found.
public sealed partial class CaptainProfile
{
    /// <summary>
    /// Both must be met for an Admiral Cannon: a share of 0.24 gets no roll, one of 0.25 gets a one
    /// in five chance.
    /// </summary>
    const float CannonShare = 0.25f,
        CannonChance = 0.2f;

    /// <summary>
    /// The event is static and shared by all ships, so without the comparison a captain would lose
    /// his sails when somebody else sank.
    /// </summary>
    void OnAnySunk(ShipHullHealth sunk)
    {
        if (sunk.Object == Object)
            LoseSails();
    }

    /// A ship that goes down loses the sails she carries, unless somebody aboard can save them.
    void LoseSails()
    {
        if (Captain is not { Profile: { } p } captain || EconomyCatalog.SailsMounted(p) == 0)
            return;
        if (Crew.SailRepair)
        {
            Notice("Your Sailmaker mended the sails", true);
            return;
        }
        var lost = 0;
        foreach (var stack in p.sails)
        {
            // Mounted sails are counted within owned, so both numbers fall: 5 owned with 3
            // equipped leaves 2 and 0, and adds 3 to lost. Zero equipped last, because the two
            // steps before it read it.
            lost += stack.equipped;
            stack.owned -= stack.equipped;
            stack.equipped = 0;
        }
        // Empty stacks go after the loop, since removing from a list while foreach walks it
        // throws.
        p.sails.RemoveAll(static stack => stack.owned < 1);
        captain.Ledger("sails_lost", $"sunk:-{lost}");
        ServerLog("received", $"Your ship sank: {lost} sails were torn away.");
        Notice($"{lost} sails torn away: buy new ones in the Shop (a Sailmaker keeps them)", false);
        // The sail speed bonus still counts the torn sails until it is worked out again from the
        // profile.
        ServerApplyShip();
    }

    /// Common ships pay experience and gold by the hull they had; the others everything. Some are worth something else than their kind.
    public void ServerSinkReward(string npcName, bool boarded, bool full, float hullScale, (long Xp, long Gold)? worth = null)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        // Null for a name the catalogue does not know: the raw name is then shown, the quest event
        // carries an empty id, and no monster or boss is counted.
        var kind = NpcCatalog.FromName(npcName);
        var (name, times) = (kind?.name ?? npcName, boarded ? 2 : 1);
        // The floor of 0.1 holds for the setting alone; a small hullScale can still bring the
        // factor below it. Pearls, crystals and renown do not use it.
        var factor = Math.Max(0.1f, GameBalanceManager.Settings.npcRewardMultiplier) * hullScale;
        // A given worth replaces the catalogue's figure. With factor 0.5, a worth of 100 XP and a
        // boarding, 0.5 * (100 * 2) pays 100.
        var xp = (long)MathF.Round(factor * ((worth?.Xp ?? EconomyCatalog.SinkXp(npcName)) * times));
        var gold = (long)MathF.Round(factor * ((worth?.Gold ?? EconomyCatalog.SinkGold(npcName)) * times));
        p.sinksNpc++;
        // The helper raises the Hall's npc_sinks but not p.sinksNpc, so the two steps belong
        // together.
        ServerCountNpcSink(kind, boarded);
        if (boarded)
            ServerLog("boarding", $"You boarded {name}.");
        else if (kind is { creature: true, wreck: false })
            ServerLog("monsters", $"Monster killed: {name}.");
        else
            ServerLog("npcs", $"You sank {name}.");
        Log.Info(
            $"Sink reward {npcName} -> {p.uid}: +{xp} XP +{gold} gold ({(full ? "full" : "xp+gold only")}, hull scale {hullScale:0.00}{(boarded ? ", boarded" : "")})"
        );

        var (pearls, crystals) = (0L, 0L);
        if (full)
        {
            ServerGrantRenown(RankCatalog.SinkRenown(npcName) * times);
            pearls = EconomyCatalog.SinkPearls(npcName) * times;
            // Rolled once and then doubled for a boarding, not rolled twice.
            crystals = EconomyCatalog.SinkCrystals(npcName, Dice.Shared) * times;
            p.pearls += pearls;
            p.crystals += crystals;
            if (pearls > 0)
                captain.Ledger("sink", $"pearls:+{pearls}");
            if (crystals > 0)
                captain.Ledger("sink", $"crystals:+{crystals}");
            LogReceived(pearls, "Pearls");
            LogReceived(crystals, "Crystals");
        }
        Grant(xp, 0, gold, boarded ? "board" : "sink");
        // Counts one ship even when boarding doubled the pay.
        ServerQuestEvent("sink", kind?.id ?? "", 1);
        Notice(
            $"+{xp:N0} XP  +{gold:N0} gold{(pearls > 0 ? $"  +{pearls:N0} pearls" : "")}{(crystals > 0 ? $"  +{crystals:N0} crystals" : "")}",
            true
        );
    }

    /// <summary>
    /// One sinking may count in several tallies: a boarded creature that is also a boss raises all
    /// five. A kind that is both boss and admiral still raises boss_sinks once.
    /// </summary>
    void ServerCountNpcSink(NpcType? kind, bool boarded)
    {
        if (Captain is not { Profile: { } p } captain)
            return;
        captain.Hall("npc_sinks", 1);
        captain.Hall("sinkings", 1);
        if (kind is { creature: true, wreck: false })
        {
            p.monsterSinks++;
            captain.Hall("monster_sinks", 1);
        }
        if (kind is { boss: true } or { admiral: true })
        {
            p.bossSinks++;
            captain.Hall("boss_sinks", 1);
        }
        if (!boarded)
            return;
        p.boardings++;
        captain.Hall("boardings", 1);
    }

    /// Sinking the same captain again and again pays less and less.
    public void ServerPvpSink(CaptainProfile? victim)
    {
        if (!IsServer || !victim || victim == this || victim.Captain is not { } other || Captain is not { Profile: { } p } captain)
            return;
        p.sinksPvp++;
        captain.Hall("player_sinks", 1);
        captain.Hall("sinkings", 1);
        var rules = RankCatalog.Rules;
        // Minutes become seconds here. A result of 0 means full pay, as any factor to the power 0
        // is 1.
        var repeats = CaptainRegistry.CountPvpKill(p.uid, other.Profile.uid, rules.pvpRepeatWindowMinutes * 60);
        // If pvp were 100 and the factor 0.5, repeats of 0, 1 and 2 would pay 100, 50 and 25; from
        // pvpRepeatMax on it is 0. The sinking itself is counted and written down all the same.
        var renown = repeats < rules.pvpRepeatMax ? (long)Math.Round(rules.pvp * Math.Pow(rules.pvpRepeatFactor, repeats)) : 0;
        captain.Ledger("pvp_sink", $"victim:{other.Profile.uid},repeat:{repeats},renown:+{renown}");
        var sunk = AsIs.Wrap(other.Profile.name);
        ServerLog("battles", $"You sank {sunk}'s ship.");
        victim.ServerLog("battles", $"{AsIs.Wrap(p.name)} sank your ship.");
        ServerGrantRenown(renown);
        Notice(renown < 1 ? $"Sank {sunk} again: no renown this soon" : $"Sank {sunk}: +{renown} renown", renown > 0);
        ServerRefresh();
    }

    /// After every volley.
    public void ServerCombatRewards(float dealt, float elitePoints, float bestHit, int ammo, int shots, float shotXp)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        // The cast cuts fractions off, so 99.9 damage adds 99, to the profile and the Hall alike.
        p.damageDealt += (long)dealt;
        captain.Hall("damage", (long)dealt);
        p.bestHit = Math.Max(p.bestHit, (long)bestHit);
        // Without a loadout the comparison with true also holds, so the shots are still counted as
        // spent. ammo is an index into LoadoutCatalog.All.
        if (shots > 0 && Get<ShipLoadout>()?.IsUnlimited(ammo) != true)
            captain.Count(LoadoutCatalog.All[ammo].Id, -shots);
        Grant((long)MathF.Round(shotXp), (long)MathF.Round(elitePoints), 0, null);
    }

    /// <summary>
    /// Gold, experience and pearls are paid exactly as passed; share scales only the renown and
    /// bears on loot, crew and the wording.
    /// </summary>
    public void ServerGrantAdmiralReward(string name, long gold, long xp, long pearls, float share, int captains, bool hasLoot)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        p.sinksNpc++;
        p.bossSinks++;
        foreach (var category in (ReadOnlySpan<string>)["npc_sinks", "boss_sinks", "sinkings"])
            captain.Hall(category, 1);
        // Two or more captains double the pot before it is shared: if boss were 100, half a share
        // among two gives 100, as much as sinking it alone. Nobody gets less than 1.
        ServerGrantRenown(Math.Max(1, (long)MathF.Round((captains < 2 ? 1 : 2) * Math.Clamp(share, 0, 1) * RankCatalog.Rules.boss)));
        ServerLog("npcs", captains > 1 ? $"You sank {name} (your share {share:P0})." : $"You sank {name}.");
        if (pearls > 0)
        {
            p.pearls += pearls;
            captain.Ledger("admiral", FormattableString.Invariant($"{name},share:{share:0.000},pearls:+{pearls}"));
            LogReceived(pearls, "Pearls");
        }
        Grant(xp, 0, gold, "admiral");
        Log.Info($"Admiral reward {name} -> {p.uid}: share {share:P1} of {captains}: +{xp} XP +{gold} gold +{pearls} pearls");
        var parts = $"+{xp:N0} XP{(gold > 0 ? $"  +{gold:N0} gold" : "")}{(pearls > 0 ? $"  +{pearls:N0} pearls" : "")}";
        Notice(captains > 1 ? $"{name} sunk! Your share ({share:P0}): {parts}" : $"{name} sunk! {parts}", true);
        if (hasLoot)
            SearchAdmiral(name, share);
        // Crew is the reward for a large enough share, and a still larger one lengthens the stay.
        if (share >= CrewRewards.AdmiralMinShare)
            ServerRewardCrew(
                CrewRewards.Veteran,
                share >= CrewRewards.AdmiralLongShare ? CrewRewards.AdmiralLongDays : CrewRewards.AdmiralDays,
                "admiral:" + name
            );
        ServerRefresh();
    }

    void SearchAdmiral(string name, float share)
    {
        if (Get<ShipLoadout>() is not { } loadout || Captain is not { Profile: { } p } captain)
            return;
        foreach (var (item, count) in LootTables.Admiral(Dice.Shared, share))
        {
            var entry = LoadoutCatalog.All[item];
            // Items go into the ship's loadout, which ServerPullInto later saves into the profile;
            // the cannon below goes into the profile directly.
            loadout.ServerAdd(item, count);
            captain.Ledger("admiral_item", $"{entry.Id}:+{count},from:{name}");
            ServerLog("received", $"You received {count:N0} x {entry.Name} from {name}.");
            Notice($"Found aboard {name}: {count:N0} x {entry.Name}", true);
        }
        if (share < CannonShare || !Dice.Shared.Chance(CannonChance))
            return;
        StackOf(p.cannons, "admiral", 0).owned++;
        captain.Ledger("admiral_cannon", $"admiral:+1,from:{name}");
        ServerLog("received", $"You received 1 x Admiral Cannon from {name}.");
        Notice($"You found an Admiral Cannon aboard {name}! Mount it in Ship Equipment (E).", true);
        // ServerRefresh does not copy cannons, so the owner learns of this one by snapshot.
        ServerSendSnapshot();
    }

    /// A treasure of the sea.
    public void ServerGrantPickup(string text, long xp, long gold, long pearls)
    {
        if (!IsServer || Captain is not { Profile: { } p } captain)
            return;
        ServerLog("treasures", "You found a sea treasure.");
        if (pearls > 0)
        {
            p.pearls += pearls;
            captain.Ledger("glitter", $"pearls:+{pearls}");
            LogReceived(pearls, "Pearls");
        }
        p.treasures++;
        captain.Hall("treasures", 1);
        ServerGrantRenown(RankCatalog.Rules.treasure);
        Grant(xp, 0, gold, "glitter");
        ServerQuestEvent("glitter", "", 1);
        Notice(text, true);
    }

    public void ServerGrantMojo(int flasks, string source)
    {
        // Zero or negative flasks are ignored, so this can only add.
        if (flasks <= 0 || !IsServer || Captain is not { Profile: { } p } captain)
            return;
        p.mojoFlasks += flasks;
        captain.Ledger("mojo", $"+{flasks},source:{source}");
        ServerRefresh();
    }
}
