/*
 * Fights a barnacle lugger and compares the floating damage numbers with what the hull really
 * lost. Play arms plates and powder in Tray, then runs Plated, Plain and Audits before the quest
 * and touch parts. The order counts: Plated needs both items on and switches them off at its end,
 * which Plain relies on. The fights share prey, which FindPrey renews, while Record fills losses
 * from hull changes. FloatingCombatText keeps running counters, so several checks compare them
 * with a value taken at the start.
 */
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Numbers over ships tell the truth: each is a loss that the hull had, plated hits look different, and items show their signs.
public sealed partial class CombatTextProbe : DuelProbe
{
    const string Prey = "barnacle_lugger";
    const int Charges = 40,
        PlatedTries = 6,
        PlainTries = 5;
    const double Look = 3.5;

    static readonly int plates = LoadoutCatalog.IndexOf("bronze_plates"),
        powder = LoadoutCatalog.IndexOf("keen_powder");

    readonly List<float> losses = [];
    ShipHullHealth? prey;
    float lastHull;

    /// <summary>
    /// Grows when either sign appears, which is the cue for a picture in Plated.
    /// </summary>
    static int Icons => FloatingCombatText.DebugPlateIcon + FloatingCombatText.DebugAttackIcon;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(Tray());
        FindPrey();
        if (!prey)
        {
            // One journey and one more look; without prey after that the probe fails early, as the
            // fights need a target.
            GoTo("emerald", new(200, 0, 120));
            yield return Wait.ForReal(4);
            FindPrey();
        }
        if (!prey)
        {
            Finish(false, Notes + "no NPC ship in 1-1");
            yield break;
        }
        yield return Wait.For(Plated());
        yield return Wait.For(Plain());
        yield return Wait.For(Audits());
        yield return Wait.For(Quest());
        yield return Wait.For(Touch());
        Finish();
    }

    void FindPrey()
    {
        // Keeps a target that is afloat. The second test catches a ship object that is gone though
        // the reference is not null. Callers must check again, since the search may find nothing.
        if (prey is not { IsSunk: false } || !prey)
            prey = Nearest(static npc => npc.Type?.id == Prey);
    }

    IEnumerator<Wait> Tray()
    {
        Captain.DevGiveItem("bronze_plates", Charges);
        yield return Wait.ForReal(2.6);
        Captain.DevGiveItem("keen_powder", Charges);
        yield return Wait.ForReal(2.6);
        Loadout.Use(plates);
        yield return Wait.ForReal(0.6);
        Loadout.Use(powder);
        yield return Wait.ForReal(1.2);
        // Waits for both switches to show as on, up to eight seconds, since the requirement below
        // reads them at once.
        yield return MapTravel.Patiently(() => Loadout.ToggleOn(plates) && Loadout.ToggleOn(powder), 8);
        Require(Loadout.ToggleOn(plates) && Loadout.ToggleOn(powder));
        Note($"plates {Loadout.Count(plates)} on {Loadout.ToggleOn(plates)}, powder {Loadout.Count(powder)} on {Loadout.ToggleOn(powder)}");
        yield return Wait.For(Snap("01_tray_counts"));
    }

    /// Whole again, beside the target, one broadside.
    IEnumerator<Wait> Volley()
    {
        Hull.DevSetHullServerRpc(1);
        // Takes 60% of the shorter range so that both sides can hit: with ranges of 50 and 80 the
        // ships lie 30 apart.
        Park(prey!, 0.6f * Math.Min(GameBalanceManager.Settings.npcFireRange, Battery.RangeMeters));
        yield return Wait.ForReal(1);
        Motor.Stop();
        Targeting.SetManual(prey);
        Battery.Fire();
    }

    /// <summary>
    /// Only drops count; a repair just moves the baseline. Hull 100, 88, 100, 90 gives losses of 12
    /// and 10.
    /// </summary>
    void Record(float hull, float most)
    {
        if (hull < lastHull)
            losses.Add(lastHull - hull);
        lastHull = hull;
    }

    IEnumerator<Wait> Plated()
    {
        // Set before subscribing, or the first change would be measured against an old value.
        lastHull = Hull.Hp;
        Hull.HpChanged += Record;
        var (first, icons) = (FloatingCombatText.DebugTakenValues.Count, 0);
        // Stops as soon as both signs have been seen, or after six volleys.
        for (
            var attempt = 0;
            attempt < PlatedTries && (FloatingCombatText.DebugAttackIcon == 0 || FloatingCombatText.DebugPlateIcon == 0);
            attempt++
        )
        {
            FindPrey();
            if (!prey)
                break;
            yield return Wait.For(Volley());
            for (var waited = 0.0; waited < Look; waited += 0.5)
            {
                yield return Wait.ForReal(0.5);
                if (Icons <= icons)
                    continue;
                icons = Icons;
                yield return Wait.For(Snap($"02_plated_{attempt}_{waited:0.0}"));
            }
        }
        // Lets late hits and their numbers arrive before the two lists are compared.
        yield return Wait.ForReal(2.5);
        float[] shown = [.. FloatingCombatText.DebugTakenValues.Skip(first)];
        // Every number shown needs some loss within 1 of it: for a loss of 12.4, 12 passes and 14
        // does not. No numbers at all counts as failure.
        var isHonest = shown.Length > 0 && shown.All(value => losses.Exists(loss => MathF.Abs(loss - value) <= 1));
        Require(isHonest);
        Note(
            $"plated: hull losses [{string.Join(' ', losses.Select(static loss => $"{loss:0.#}"))}], numbers shown [{string.Join(' ', shown.Select(static value => $"{value:0.#}"))}] -> {isHonest}"
        );
        Require(FloatingCombatText.DebugAttackIcon >= 1 && FloatingCombatText.DebugPlateIcon >= 1 && FloatingCombatText.DebugPlated > 0);
        Note(
            $"with plates + powder: dealt {FloatingCombatText.DebugDealt} (powder icon {FloatingCombatText.DebugAttackIcon}), "
                + $"taken navy {FloatingCombatText.DebugPlated} (plate icon {FloatingCombatText.DebugPlateIcon}), taken red {FloatingCombatText.DebugRed}"
        );
        // Use works as a switch, so a second call turns each item off for the plain volleys.
        Loadout.Use(plates);
        yield return Wait.ForReal(0.4);
        Loadout.Use(powder);
        yield return Wait.ForReal(1);
    }

    IEnumerator<Wait> Plain()
    {
        // Red numbers may already have appeared, so only the growth from here proves an unplated
        // hit.
        var red = FloatingCombatText.DebugRed;
        for (var attempt = 0; attempt < PlainTries && FloatingCombatText.DebugRed == red; attempt++)
        {
            FindPrey();
            if (!prey)
                break;
            yield return Wait.For(Volley());
            for (var waited = 0.0; waited < Look && FloatingCombatText.DebugRed == red; waited += 0.5)
                yield return Wait.ForReal(0.5);
        }
        yield return Wait.For(Snap("03_unplated_red", 0.15));
        Require(FloatingCombatText.DebugRed > red);
        Note($"plates off: red numbers {FloatingCombatText.DebugRed - red}");
    }

    IEnumerator<Wait> Audits()
    {
        Loadout.DevCombatAudit();
        yield return Wait.For(Report("combat audit", 8));
        FindPrey();
        if (!prey)
        {
            Require(false);
            Note("target audit: no Lugger");
            yield break;
        }
        Park(prey, 20);
        yield return Wait.ForReal(1.2);
        Motor.Stop();
        Hull.DevSetHullServerRpc(1);
        // Report stops waiting at any report that is not null, so the first audit's text must go
        // before the second begins.
        Loadout.DebugClearAuditReport();
        Loadout.DevTargetAudit(prey.Get<NetObject>()!.Id);
        yield return Wait.For(Report("target audit", 120));
    }

    IEnumerator<Wait> Report(string name, double within)
    {
        for (var waited = 0.0; Loadout.DebugAuditReport == null && waited < within; waited += 0.25)
            yield return Wait.ForReal(0.25);
        // A report that never came is null, which compares as not true and fails here.
        Require(Loadout.DebugAuditReport?.Contains("all match", StringComparison.Ordinal) == true);
        Note($"{name}: {Loadout.DebugAuditReport ?? "no report"}");
    }
}
