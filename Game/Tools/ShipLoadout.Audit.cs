/*
 * Measures on the server what items really do and compares it with their LoadoutCatalog entries.
 * The owner's client asks through a Dev method, the server does the work in the matching On
 * method, and the verdict comes back through AuditClientRpc into DebugAuditReport. The combat
 * audit and the doom check finish in one go on the own ship; the target audit is a routine over
 * many frames on an NPC ship. They work on the live buffs, stacks and shields, so each takes
 * copies first and writes them back at the end.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Npc;

namespace Harrowdeep.Combat;

/// Tests can ask the sea server whether things do what the catalog says. What a check changes it gives back.
public sealed partial class ShipLoadout
{
    /// <summary>
    /// Tolerance is for factors and shares; blows of TestHit are compared to within 1. BurnInAWhile
    /// is the damage expected of burning during the wait after a shot.
    /// </summary>
    const float TestHit = 1000,
        Tolerance = 0.001f,
        BurnInAWhile = 45;

    /// A factor or share of the ship, and the catalog's field that should make it. Shares are added, factors multiplied.
    // csharpier-ignore
    static readonly (string Label, bool IsShare, Func<ShipLoadout, float> Measured, Func<LoadoutEntry, float> Wanted)[] effects =
    [
        ("damage x",   false, static ship => ship.DamageMultiplier,         static entry => entry.DamageMul),
        ("taken x",    false, static ship => ship.IncomingDamageMultiplier, static entry => entry.TakenMul),
        ("range x",    false, static ship => ship.RangeMultiplier,          static entry => entry.RangeMul),
        ("hit +",      true,  static ship => ship.HitBonus,                 static entry => entry.HitBonus),
        ("crit +",     true,  static ship => ship.CritChanceBonus,          static entry => entry.CritChance),
        ("crit dmg +", true,  static ship => ship.CritDamageBonus,          static entry => entry.CritDamage),
        ("speed x",    false, static ship => ship.SpeedMultiplier,          static entry => entry.SpeedMul),
        ("xp x",       false, static ship => ship.XpMultiplier,             static entry => entry.XpMul),
        ("elite x",    false, static ship => ship.ElpMultiplier,            static entry => entry.ElpMul),
        ("repair x",   false, static ship => ship.RepairMultiplier,         static entry => entry.RepairMul),
        ("voodoo x",   false, static ship => ship.VoodooMultiplier,         static entry => entry.VpMul),
    ];

    /// The last report, on the owner's client.
    public string? DebugAuditReport { get; private set; }

    public void DebugClearAuditReport() => DebugAuditReport = null;

    public void DevCombatAudit()
    {
        if (IsOwner)
            DevCombatAuditServerRpc();
    }

    public void DevVoodooDoomCheck()
    {
        if (IsOwner)
            DevVoodooDoomCheckServerRpc();
    }

    public void DevTargetAudit(ulong target)
    {
        if (IsOwner)
            DevTargetAuditServerRpc(target);
    }

    /// <summary>
    /// The call arrives on the server in OnDevCombatAuditServerRpc; the other calls here are paired
    /// with their On methods in the same way.
    /// </summary>
    [ServerCall("devaudit", 5, 2), DeveloperOnly]
    public partial void DevCombatAuditServerRpc();

    [ServerCall("devdoom", 2, 2), DeveloperOnly]
    public partial void DevVoodooDoomCheckServerRpc();

    [ServerCall("devaudit2", 5, 2), DeveloperOnly]
    public partial void DevTargetAuditServerRpc(ulong target);

    [ClientCall(Owner)]
    public partial void AuditClientRpc(string? report);

    void OnAuditClientRpc(string? report) => DebugAuditReport = report;

    /// <summary>
    /// Switches on one lasting item at a time and compares the change in each effect with the
    /// catalog. Without a hull it ends with no report.
    /// </summary>
    void OnDevCombatAuditServerRpc(in Caller caller)
    {
        if (!hull)
            return;
        var (buffs, stacked, counts) = (BuffEnd.ToArray(), stacks.ToArray(), Counts.ToArray());
        // With the running buffs ended, the baseline holds only what lasts without them.
        for (var i = 0; i < BuffEnd.Count; i++)
            BuffEnd[i] = 0;
        var before = Array.ConvertAll(effects, effect => effect.Measured(this));
        var (faults, items, hits) = ("", 0, 0);
        for (var i = LoadoutCatalog.FirstAction; i < catalog.Length; i++)
        {
            var entry = catalog[i];
            // Leaves things that need no target and either stay switched on or run for a time;
            // others have no lasting effect to measure here.
            if (
                entry is not { Target: ActionTarget.None, Retired: false, Locked: false, Stealth: false }
                || !entry.Toggle && entry.Duration <= 0
            )
                continue;
            BuffEnd[i] = Now + Switched;
            for (var k = 0; k < effects.Length; k++)
            {
                var measured = effects[k].Measured(this);
                // Takes the baseline out again: a damage factor of 1.2 that becomes 1.8 gives 1.8
                // / 1.2 = 1.5, and a hit bonus that goes from 0.05 to 0.15 gives 0.10.
                measured = effects[k].IsShare ? measured - before[k] : measured / before[k];
                faults += Differs(entry, effects[k].Label, measured, effects[k].Wanted(entry), Tolerance);
            }
            if (entry.TakenMul != 1 && !hull.IsSunk)
            {
                hits++;
                // before[1] is the "taken x" row, so that row must stay second in effects. With a
                // baseline of 1 and an entry of 0.8, the blow of 1 000 must do 800.
                faults += Differs(entry, "test hit", TryHit(0).Whole, before[1] * entry.TakenMul * TestHit, 1);
            }
            // Ended before the next item starts, or the two would be measured together.
            BuffEnd[i] = 0;
            items++;
        }
        Restore(buffs, stacked);
        for (var i = 0; i < counts.Length; i++)
            Counts[i] = counts[i];
        Report("Combat audit", $"{items} items, {hits} test hits, {Verdict(faults)}", "");
    }

    /// <summary>
    /// Gives an empty text when the values agree, so callers can add the result to their faults
    /// without asking.
    /// </summary>
    static string Differs(LoadoutEntry entry, string label, float measured, float wanted, float tolerance) =>
        MathF.Abs(measured - wanted) <= tolerance ? "" : $"{entry.Name}: {label} {measured:0.###} want {wanted:0.###}; ";

    static string Verdict(string faults) => faults.Length == 0 ? "all match" : "MISMATCH " + faults;

    /// <summary>
    /// The details go to the log only; the client gets the short report.
    /// </summary>
    void Report(string title, string report, string details)
    {
        Log.Info($"{title}: {report}{details}");
        AuditClientRpc(report);
    }

    void Restore(double[] buffs, KeyValuePair<int, int>[] stacked)
    {
        for (var i = 0; i < buffs.Length; i++)
            BuffEnd[i] = buffs[i];
        foreach (var (i, count) in stacked)
            stacks[i] = count;
    }

    /// A blow on the own ship, mended at once.
    (float Whole, float Shield, float Hull) TryHit(float hullShare)
    {
        // The losses are worked out before the mending, which would bring them to zero. hullShare
        // is the part that goes past the shield: of 1 000 with 0.4, the hull takes 400 and the
        // shield 600. Callers make sure that there is a hull.
        var (hp, vp) = (hull!.Hp, hull.Vp);
        var done = hull.ApplyDamage(TestHit, ShipHullHealth.Nobody, hullShare);
        var lost = (done, vp - hull.Vp, hp - hull.Hp);
        hull.ServerSetHp(hp);
        hull.ServerAddVoodoo(vp - hull.Vp);
        return lost;
    }

    void OnDevVoodooDoomCheckServerRpc(in Caller caller)
    {
        // Leaves room for a whole test blow in the shield; a smaller shield gets no report at all.
        if (hull is not { VpMax: >= 2000 })
            return;
        var before = hull.Vp;
        // Filled first, so that an almost empty shield does not let the plain blow through to the
        // hull.
        hull.ServerAddVoodoo(AllOfIt);
        var (doom, plain) = (TryHit(0.4f), TryHit(0));
        // Usually a negative amount, which takes the shield back down to where it was.
        hull.ServerAddVoodoo(before - hull.Vp);
        var matches =
            MathF.Abs(doom.Shield - 600) <= 1
            && MathF.Abs(doom.Hull - 400) <= 1
            && MathF.Abs(plain.Shield - TestHit) <= 1
            && plain.Hull < 1;
        // VoodooProbe searches this text for "all match", so the words must stay. The invariant
        // format keeps the numbers alike on every machine.
        AuditClientRpc(
            FormattableString.Invariant(
                $"doom: shield -{doom.Shield:0} hull -{doom.Hull:0}; plain: shield -{plain.Shield:0} hull -{plain.Hull:0} -> {(matches ? "all match" : "MISMATCH")}"
            )
        );
    }

    void OnDevTargetAuditServerRpc(in Caller caller, ulong targetId)
    {
        // Refuses silently if the target is gone, sunk or a player's ship.
        if (NetObject.Find(targetId).OrNull()?.Get<ShipHullHealth>() is not { IsSunk: false, IsPlayerShip: false } target)
            return;
        Log.Info($"Target audit started on {target.Name}");
        StartRoutine(TargetAudit(target, targetId));
    }

    /// <summary>
    /// Tries first what is used on an enemy, then the ammunition that goes on hurting after the
    /// hit. The target can sink or vanish during any wait, so both loops look at it again on each
    /// round.
    /// </summary>
    IEnumerator<Wait> TargetAudit(ShipHullHealth target, ulong targetId)
    {
        var (buffs, stacked) = (BuffEnd.ToArray(), stacks.ToArray());
        var (mostBefore, shieldBefore) = (target.VpMax, target.Vp);
        var (faults, passed, checkedCount) = ("", "", 0);
        for (var i = 0; i < BuffEnd.Count; i++)
            BuffEnd[i] = 0;
        // A huge shield lets the target outlive the blows; losses are therefore counted over hull
        // and shield together.
        target.ServerSetVoodoo(1_000_000, 0);
        try
        {
            for (var i = LoadoutCatalog.FirstAction; i < catalog.Length && target && !target.IsSunk; i++)
            {
                var entry = catalog[i];
                if (entry is not { Target: ActionTarget.Enemy, Retired: false, Locked: false, AdminOnly: false })
                    continue;
                checkedCount++;
                var fault = TryOn(target, targetId, i, entry);
                faults += fault;
                if (fault.Length > 0)
                    continue;
                passed += entry.Name + " ok; ";
                yield return Wait.NextFrame;
            }
            for (var i = 0; i < catalog.Length && target && !target.IsSunk; i++)
            {
                var entry = catalog[i];
                var ticks = entry is { DotTicks: > 0, DotDamage: > 0 };
                // Only ammunition that burns or ticks has an effect after the hit to wait for.
                if (!LoadoutCatalog.IsAmmo(i) || entry is not { Retired: false, Locked: false } || !entry.Burns && !ticks)
                    continue;
                ResetForAudit(target);
                yield return Wait.For(1.2);
                checkedCount++;
                var before = target.Hp + target.Vp;
                ServerApplyAmmoEffects(target, i, 2);
                // Five ticks 2 s apart take 10.4 s; the extra 0.4 s lets the last one land.
                var wait = ticks ? entry.DotInterval * entry.DotTicks + 0.4f : 3.3f;
                Log.Info($"Target audit: {entry.Name} effects, {wait:0.#} s");
                yield return Wait.For(wait);
                if (!target)
                    break;
                // The factor 2 matches the 2 given to ServerApplyAmmoEffects, and both must change
                // together. Five ticks of 20 make 200, and the wide limits below accept 132 to
                // 334, as timing is only rough.
                var (loss, expected) = (
                    before - target.Hp - target.Vp,
                    (ticks ? entry.DotDamage * 2 * entry.DotTicks : 0) + (entry.Burns ? BurnInAWhile : 0)
                );
                if (loss < 0.66f * expected || loss > 1.67f * expected)
                    faults += $"{entry.Name}: after-hit damage {loss:0} in {wait:0.#} s, about {expected:0} expected; ";
                else
                    passed += $"{entry.Name} {loss:0} ok; ";
            }
            Report("Target audit", $"targets: {checkedCount} checked, {Verdict(faults)}", " | " + passed);
        }
        finally
        {
            // Also when the target vanishes half-way.
            Restore(buffs, stacked);
            if (target)
            {
                // The reset comes before the old maximum, because it fills the shield; the last
                // call then moves the shield to its former height.
                ResetForAudit(target);
                target.ServerSetVoodoo(mostBefore, 0);
                target.ServerAddVoodoo(shieldBefore - target.Vp);
            }
        }
    }

    /// <summary>
    /// Brings the target to the same state before each trial. A weakness, hex or fire left by the
    /// last item would be counted against the next. The fire is found by target and LifeId
    /// together.
    /// </summary>
    void ResetForAudit(ShipHullHealth target)
    {
        target.DevClearVulnerability();
        target.Get<NpcShipCombat>()?.DevClearHex();
        target.ServerAddVoodoo(AllOfIt);
        target.Heal(target.MaxHp);
        burning.Remove((target, target.LifeId));
    }

    /// Uses one thing on the target without spending it; what was wrong, or nothing.
    string TryOn(ShipHullHealth target, ulong targetId, int i, LoadoutEntry entry)
    {
        ResetForAudit(target);
        var before = target.Hp + target.Vp;
        // Act gives null when the thing was used; anything else is a refusal, and then there is no
        // effect to measure.
        if (Act(i, entry, targetId) != null)
            return $"{entry.Name}: refused (range {entry.Range:0} m, at {Vector3.Distance(Position, target.Position):0} m); ";
        var dealt = before - target.Hp - target.Vp;
        // A rocket must deal its own damage to within 1; anything else must deal nothing, give or
        // take 0.5.
        var fault =
            entry.RocketDamage > 0 && MathF.Abs(dealt - entry.RocketDamage) > 1
                ? $"{entry.Name}: hit {dealt:0.#} want {entry.RocketDamage:0}; "
            : entry.RocketDamage <= 0 && dealt > 0.5f ? $"{entry.Name}: dealt {dealt:0.#}, should deal none; "
            : "";
        if (entry.Duration <= 0)
            return fault;
        if (entry.TargetTakenMul != 1)
        {
            // A second blow while the effect lasts: with a factor of 1.25, 1 000 must do 1 250.
            var hit = target.ApplyDamage(TestHit, OwnerId);
            if (MathF.Abs(hit - TestHit * entry.TargetTakenMul) > 1)
                fault += $"{entry.Name}: 1 000 hit took {hit:0.#} want {TestHit * entry.TargetTakenMul:0.#}; ";
        }
        // Ends here for a target without NpcShipCombat, or an entry that neither slows, delays
        // reloading nor stuns.
        if (target.Get<NpcShipCombat>() is not { } npc || entry is { TargetSlow: >= 1, TargetReloadMul: 1, TargetStun: false })
            return fault;
        // The wanted values are limited first: a slow of 1.3 counts as 1, and a reload factor
        // below 1 counts as 1.
        var (hex, slow, reload) = (npc.DebugHex, Math.Clamp(entry.TargetSlow, 0, 1), Math.Max(1, entry.TargetReloadMul));
        if (MathF.Abs(hex.Speed - slow) > Tolerance || MathF.Abs(hex.Reload - reload) > Tolerance || hex.IsStunned != entry.TargetStun)
            fault +=
                $"{entry.Name}: hex slow {hex.Speed:0.##} reload {hex.Reload:0.##} stun {hex.IsStunned}, want {slow:0.##} / {reload:0.##} / {entry.TargetStun}; ";
        return fault;
    }
}
