/*
 * Carries out what a used loadout entry does to the own ship, to a fellow captain or to enemies.
 * Act picks a handler by index or by the fields the entry has filled in; the handler checks its
 * conditions, changes hull, shield, buffs or cooldowns, and its answer goes back through Act. The
 * handlers take the own hull for granted, so a caller must have made sure of it before Act. Rocket
 * and mine damage goes through Launch, which applies DamageMultiplier, and mending the own hull
 * ends in HealedBy. Timed buffs are kept as end times in BuffEnd, on the clock of Now.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Npc;

namespace Harrowdeep.Combat;

/// What things do. Each branch answers why it refuses, or null when the thing has been used; an empty answer refuses in silence.
public sealed partial class ShipLoadout
{
    /// <summary>
    /// Points gained for each point given, in both directions: 100 shield mend 125 hull, and 100
    /// hull raise 125 shield. AllOfIt is simply more than a shield is expected to hold, for filling
    /// it in one call.
    /// </summary>
    const float PactRate = 1.25f,
        AllOfIt = 1e9f;
    const string InCombat = "Not in combat: break off for a few seconds",
        Sound = "The hull is already sound";

    /// <summary>
    /// The first arm that matches wins, so their order is a rule: an entry for allies that has
    /// VpHeal goes to Give and not to MendShield, and a full repair in combat is refused before the
    /// arm that would mend. An entry that matches none of the arms is taken for a buff.
    /// </summary>
    string? Act(int i, LoadoutEntry entry, ulong target)
    {
        if (entry.AdminOnly)
        {
            if (!AdminCatalog.ServerIsAdmin(captain.OrNull()?.Captain?.Profile))
                return "Admins only";
            // Using a running stealth entry again switches it off. The empty answer keeps this
            // from counting as a use, and the notice has told the captain already.
            if (entry.Stealth && BuffActive(i))
            {
                BuffEnd[i] = 0;
                ServerNotice($"{entry.Name} out: you are visible again", true);
                return "";
            }
        }
        // csharpier-ignore
        return i switch
        {
            < LoadoutCatalog.FirstAction                                     => ActEarly(i, entry, target),
            _ when entry.Target == ActionTarget.Ally                         => Give(i, entry, target),
            _ when entry.Target == ActionTarget.Enemy                        => Attack(i, entry, target),
            _ when entry.VpFull                                              => FillShield(i, entry),
            _ when entry.VpHeal > 0                                          => MendShield(entry),
            _ when entry.PactVpToHp > 0                                      => ShieldToHull(entry.PactVpToHp),
            _ when entry.PactHpToVp > 0                                      => HullToShield(entry.PactHpToVp),
            _ when entry.FullRepair && hull!.InCombat                        => InCombat,
            _ when entry.FullRepair || entry.HealFraction > 0 || entry.HealFlat > 0 => MendHull(entry),
            _ when entry.MineDamage > 0                                      => LayMine(i, entry),
            _ when entry.TeleportDelay > 0                                   => TurnCompass(entry, target),
            _                                                                => Begin(i, entry),
        };
    }

    /// The first items of the game, which are no longer sold.
    string? ActEarly(int i, LoadoutEntry entry, ulong targetId)
    {
        switch (i)
        {
            case LoadoutCatalog.PowderRocket or LoadoutCatalog.FireRocket:
                // Without a target the reason from ResolveTarget becomes the answer, so nothing is
                // launched.
                if (ResolveTarget(targetId, LoadoutCatalog.RocketRange, out var why) is not { } target)
                    return why;
                // Base damage before the multiplier: the fire rocket hits for half as much and
                // sets a burn on top.
                var dealt = Launch(i, target, i == LoadoutCatalog.PowderRocket ? 120 : 60);
                if (i == LoadoutCatalog.FireRocket)
                    StartBurn(target);
                RocketClientRpc(targetId, dealt, i);
                return null;
            case LoadoutCatalog.SpiritTonic:
                if (entry.Retired)
                    return "Spirit is no longer used";
                // The pattern also fails when the ship has no ShipResource at all, so that case
                // gets the same answer as a full one.
                if (Get<ShipResource>() is not { Normalized: < 0.999f } spirit)
                    return "Spirit is already full";
                spirit.Restore(60);
                Tell(hull!, Told.Spirit, "+60 Spirit");
                return null;
            case LoadoutCatalog.RepairKit:
                return entry.Retired ? "Repair kits are no longer used" : HealedBy(hull!.MaxHp * LoadoutCatalog.RepairKitFraction);
            default:
                // Other early entries work only as buffs; the rest are refused in silence.
                return entry.Category == LoadoutCategory.Buff ? Begin(i, entry) : "";
        }
    }

    /// <summary>
    /// Hull, shield and buff are looked at in turn, so one entry may give several of them.
    /// </summary>
    string? Give(int i, LoadoutEntry entry, ulong targetId)
    {
        if (ResolveAlly(targetId, entry.Range, out var why) is not { } ally)
            return why;
        if (entry.HealFraction > 0 || entry.HealFlat > 0)
        {
            if (ally.IsSound)
                return "That ship's hull is already sound";
            // Heal answers what was really mended, and that is what the label shows: with 950 of
            // 1000 hull and a HealFraction of 0.1, 100 is offered and +50 is told.
            Tell(ally, Told.Gain, $"+{ally.Heal(ally.MaxHp * entry.HealFraction + entry.HealFlat):N0} Hull");
        }
        if (entry.VpHeal > 0)
        {
            if (ally.VpMax <= 0)
                return "That captain has no voodoo shield";
            if (ally.HasFullShield)
                return "That captain's shield is already full";
            Tell(ally, Told.Gain, $"+{ally.ServerAddVoodoo(entry.VpHeal):N0} Voodoo");
        }
        // The buff is written into the ally's own loadout under the same index and on her clock.
        // It sets a new end and does not add to time that is left.
        if (entry.Duration > 0 && ally.Get<ShipLoadout>() is { } other)
        {
            other.BuffEnd[i] = other.Now + entry.Duration;
            other.ServerNotice($"{entry.Name} from a fellow captain", true);
            Tell(ally, Told.Name, entry.Name);
        }
        ServerNotice($"{entry.Name} given", true);
        return null;
    }

    string? Attack(int i, LoadoutEntry entry, ulong targetId)
    {
        if (ResolveTarget(targetId, entry.Range, out var why) is not { } target)
            return why;
        // ResolveTarget may answer a captain's ship, but these entries are for the sea's own
        // ships, so it is turned away before anything is launched.
        if (target.IsPlayerShip)
            return "Only enemy ships";
        if (entry.Id == "hunters_mark" && NpcCatalog.FromName(target.Name) is { admiral: true })
            return $"Admirals shrug off {entry.Name}";
        // Launch runs first, as an argument, so clients are told the damage that was dealt and not
        // the entry's nominal value.
        if (entry.RocketDamage > 0)
            RocketClientRpc(targetId, Launch(i, target, entry.RocketDamage), i);
        if (entry.Duration > 0)
            Curse(target, i, entry);
        // Both ships are marked even if the entry only curses and does no damage.
        target.MarkCombat();
        hull!.MarkCombat();
        return null;
    }

    /// Answers the damage done.
    float Launch(int rocket, ShipHullHealth target, float damage) =>
        target.ApplyShot(damage * DamageMultiplier, OwnerId, Position, BallFlight.Rocket(rocket));

    /// <summary>
    /// Each effect has a neutral value that leaves it out: 1 for the multipliers and for the
    /// slowdown, false for the stun. A target without the component that would carry an effect is
    /// passed over.
    /// </summary>
    void Curse(ShipHullHealth target, int i, LoadoutEntry entry)
    {
        if (entry.TargetTakenMul != 1)
            target.ServerAddVulnerability(entry.TargetTakenMul, entry.Duration);
        if (entry.TargetSlow < 1 || entry.TargetReloadMul != 1 || entry.TargetStun)
            target.Get<NpcShipCombat>()?.ServerHex(entry.TargetSlow, entry.TargetReloadMul, entry.TargetStun, entry.Duration);
        // The slowdown is handed to the patrol as well as to the combat component above, since
        // each is told separately.
        if (entry.TargetSlow < 1)
            target.Get<NpcShipPatrol>()?.Slow(entry.TargetSlow, entry.Duration);
        Tell(target, entry.TargetStun ? Told.Frozen : Told.Name, entry.Name);
        // Attack has already sent the rocket call if there is rocket damage. A pure slowdown has
        // none, so it is sent here with damage 0.
        if (entry.RocketDamage <= 0 && entry.TargetSlow < 1 && !entry.TargetStun)
            RocketClientRpc(target.Net.Id, 0, i);
    }

    string? FillShield(int i, LoadoutEntry entry)
    {
        if (hull!.VpMax <= 0)
            return NoShield;
        if (hull.InCombat)
            return InCombat;
        // Keep this order: the buff is already running when the shield is refreshed, and the
        // filling comes after the refresh.
        BuffEnd[i] = Now + entry.Duration;
        hull.ServerRefreshVoodoo();
        hull.ServerAddVoodoo(AllOfIt);
        Tell(hull, Told.Name, entry.Name);
        return null;
    }

    const string NoShield = "No voodoo shield: a Hexwright must serve aboard",
        FullShield = "Your voodoo shield is already full";

    string? MendShield(LoadoutEntry entry)
    {
        if (hull!.VpMax <= 0)
            return NoShield;
        if (hull.HasFullShield)
            return FullShield;
        Tell(hull, Told.Gain, $"+{hull.ServerAddVoodoo(entry.VpHeal):N0} Voodoo");
        return null;
    }

    string? ShieldToHull(float most)
    {
        if (hull!.VpMax <= 0)
            return NoShield;
        if (hull.IsSound)
            return Sound;
        // The smallest of three limits: what the entry allows, what the shield holds, and what the
        // hull lacks, turned into shield points. With most 500, 300 shield and 250 hull missing,
        // 200 shield are spent for 250 hull.
        var amount = Math.Min(Math.Min(most, hull.Vp), (hull.MaxHp - hull.Hp) / PactRate);
        if (amount < 1)
            return "Your voodoo shield is empty";
        // A negative amount takes from the shield. The hull is still unmended here, so the check
        // in HealedBy lets the mending through.
        hull.ServerAddVoodoo(-amount);
        return HealedBy(amount * PactRate);
    }

    /// Only the hull that the shield can take is spent.
    string? HullToShield(float most)
    {
        if (hull!.VpMax <= 0)
            return NoShield;
        // One point of hull stays behind, so a captain cannot spend his ship to nothing.
        var amount = Math.Min(most, hull.Hp - 1);
        if (amount < 1)
            return "Not enough hull left";
        if (hull.HasFullShield)
            return FullShield;
        var added = hull.ServerAddVoodoo(amount * PactRate);
        // The price follows from what was added: 40 hull would give 50 shield, but if only 25 fit,
        // 20 hull are taken.
        hull.ServerSetHp(hull.Hp - added / PactRate);
        Tell(hull, Told.Gain, $"+{added:N0} Voodoo");
        return null;
    }

    /// <summary>
    /// A full repair offers the whole MaxHp and leaves it to Heal to stop at the brim.
    /// </summary>
    string? MendHull(LoadoutEntry entry) => HealedBy(entry.FullRepair ? hull!.MaxHp : hull!.MaxHp * entry.HealFraction + entry.HealFlat);

    string? HealedBy(float amount)
    {
        // IsSound allows half a point, so a hull at 99.6 of 100 is refused and the item is not
        // wasted on it.
        if (hull!.IsSound)
            return Sound;
        Tell(hull, Told.Gain, $"+{hull.Heal(amount):N0} Hull");
        return null;
    }

    string? LayMine(int i, LoadoutEntry entry)
    {
        // All ships in reach are gathered before the first hit, because each one's share depends
        // on how many there are.
        var near = new List<ShipHullHealth>();
        foreach (var ship in Live.All<ShipHullHealth>())
            if (ship != hull && !ship.IsSunk && !ship.IsPlayerShip && Vector3.Distance(ship.Position, Position) <= entry.MineRadius)
                near.Add(ship);
        if (near.Count == 0)
            return $"No enemy ship within {entry.MineRadius:0} m";
        // The damage is divided, not repeated: 600 among three ships is 200 each, before
        // DamageMultiplier.
        var share = entry.MineDamage / near.Count;
        foreach (var ship in near)
            RocketClientRpc(ship.Net.Id, Launch(i, ship, share), i);
        ServerNotice($"{entry.Name}: {near.Count} ship{(near.Count == 1 ? "" : "s")} hit", true);
        return null;
    }

    /// A buff begins, or lasts longer and grows stronger.
    string? Begin(int i, LoadoutEntry entry)
    {
        // Clears the waiting times of other entries, but not its own, nor those of rockets, which
        // are known by the two early indexes or by their group.
        if (entry.ResetCooldowns)
            for (var j = 0; j < CooldownEnd.Count; j++)
                if (j != i && j is not (LoadoutCatalog.PowderRocket or LoadoutCatalog.FireRocket) && catalog[j].Group != "rocket")
                    CooldownEnd[j] = 0;
        if (entry.Duration <= 0)
            return "";
        // Must come before BuffEnd is renewed, or a lapsed buff would look active and keep its old
        // stacks. With MaxStack 3, uses in a row give 1, 2, 3, 3; after a lapse it starts at 1.
        if (entry.MaxStack > 1)
            stacks[i] = BuffActive(i) ? Math.Min(entry.MaxStack, Stacks(i) + 1) : 1;
        // Counted from now, so using it early renews the time and does not add up.
        BuffEnd[i] = Now + entry.Duration;
        Tell(hull!, Told.Name, entry.MaxStack > 1 ? $"{entry.Name} x{Stacks(i)}" : entry.Name);
        return null;
    }
}
