/*
 * Sends fire requests straight to the server every 0.1 s and judges the answer by what changes:
 * the shots in the hold, the target's hull and the notices shown to the captain. Play first seeks
 * a strong ship and lets EmptyTheHold fire until nothing is left, then ShootAtMonster asks for
 * volleys at a sea monster. Hear collects the notices with their times in a list that both parts
 * read, so the second part clears it before it starts.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tools.Probes;

/// A client that ignores its own reload and asks for a volley ten times a second: it gets no more than its guns can fire, is told once
/// what it has run out of, and no ball at all against a sea monster.
public sealed class RawVolleyProbe : DuelProbe
{
    /// <summary>
    /// Times are in seconds, except ServerPatience, which is a share of the reload. Silence and
    /// HintEvery are the spacing expected between repeats of a notice.
    /// </summary>
    const double Every = 0.1,
        ServerPatience = 0.9,
        Silence = 6,
        AsksOnFor = 14,
        HintEvery = 15;

    readonly List<(double At, string Text)> heard = [];

    protected override IEnumerator<Wait> Play()
    {
        ShipLoadout.LocalNotice += Hear;
        yield return Wait.ForReal(3);
        ShipHullHealth? prey = null;
        yield return Wait.For(Seek(() => prey = Strongest()));
        if (!prey)
        {
            Finish(false, "nothing to shoot at");
            yield break;
        }
        Targeting.HoldAttackTarget(prey);
        Park(prey, 0.6f * Battery.RangeMeters);
        Motor.Stop();
        yield return Wait.ForReal(1);
        yield return Wait.For(EmptyTheHold(prey));
        yield return Wait.For(ShootAtMonster());
        Finish();
    }

    /// <summary>
    /// The event belongs to the type, not to a ship, so without this it would go on holding the
    /// probe and calling Hear.
    /// </summary>
    protected override void OnDestroy() => ShipLoadout.LocalNotice -= Hear;

    void Hear(string text, bool good) => heard.Add((Clock.Unscaled, text));

    /// <summary>
    /// The ship with the most hull is taken because the firing loop ends as soon as the prey sinks.
    /// Null when no ship that is not a monster lies within 180 m.
    /// </summary>
    ShipHullHealth? Strongest() =>
        Afloat()
            .Select(static npc => npc.Get<ShipHullHealth>()!)
            .Where(ship => !ShipCannonBattery.IsMonster(ship) && Away(ship) < 180)
            .MaxBy(static ship => ship.Hp);

    /// <summary>
    /// A change in this sum is how a volley is recognised, as the request itself gives nothing back
    /// here.
    /// </summary>
    int Shots() => LoadoutCatalog.GoldAmmo.Sum(Loadout.Count);

    IEnumerator<Wait> EmptyTheHold(ShipHullHealth prey)
    {
        var (shots, volleys, first) = (Shots(), new List<double>(), Loadout.SelectedAmmo);
        var (asked, emptyAt) = (0, double.MaxValue);
        // Ends 14 s after the hold runs empty, or after 120 s. Until then emptyAt is the largest
        // double, so the smaller value is the 120 s limit: begun at 1000 and empty at 1040, the
        // loop stops at 1054 instead of 1120. Passes that fired nothing still count as asked.
        for (var until = Clock.Unscaled + 120; Clock.Unscaled < Math.Min(until, emptyAt + AsksOnFor) && prey && !prey.IsSunk; asked++)
        {
            Battery.FireServerRpc(prey.Net.Id, prey.LifeId);
            yield return Wait.ForReal(Every);
            if (Shots() == shots)
                continue;
            shots = Shots();
            volleys.Add(Clock.Unscaled);
            if (shots == 0)
                emptyAt = Clock.Unscaled;
        }
        // Shortest gap between neighbouring volleys: times 3, 8 and 12.5 give gaps 5 and 4.5, so
        // 4.5. With fewer than two volleys the result is 0 instead of an exception, and the check
        // fails.
        var least = volleys.Zip(volleys.Skip(1), static (a, b) => b - a).DefaultIfEmpty().Min();
        // Half a second is allowed for uneven arrival: with a reload of 10 s the gaps must exceed
        // 0.9 * 10 - 0.5 = 8.5 s.
        Check(
            volleys.Count > 2 && least > ServerPatience * Battery.CooldownSeconds - 0.5,
            $"asked {asked} times: {volleys.Count} volleys, {least:0.0} s apart at least, reload {Battery.CooldownSeconds:0.0} s"
        );
        var second = LoadoutCatalog.All[Loadout.SelectedAmmo].Name;
        Check(
            heard.Count(one => one.Text == $"Out of {LoadoutCatalog.All[first].Name}: {second} loaded") == 1,
            $"after the last {LoadoutCatalog.All[first].Name}: {second}"
        );
        var empty = heard
            .Where(static one => one.Text.StartsWith("Out of ammunition", StringComparison.Ordinal))
            .Select(static one => one.At)
            .ToArray();
        // A notice repeated every 6 s falls at 0, 6 and 12 s within the 14 s, which makes three; a
        // somewhat slower rhythm makes two.
        Check(
            shots == 0
                && empty.Length is 2 or 3
                && empty.Zip(empty.Skip(1), static (a, b) => b - a).All(static pause => pause > Silence - 0.5),
            $"nothing left: told {empty.Length} times in {AsksOnFor:0} s"
        );
        yield return Wait.For(Snap("01_out_of_ammunition"));
    }

    IEnumerator<Wait> ShootAtMonster()
    {
        ShipHullHealth? monster = null;
        yield return Wait.For(Seek(() => monster = Monster()));
        if (!monster)
        {
            // Recorded as a failed check without finishing, because Play calls Finish after this
            // returns.
            Check(false, "a sea monster is found");
            yield break;
        }
        Park(monster, 25);
        yield return Wait.ForReal(1);
        var (hull, began) = (monster.Hp, Clock.Unscaled);
        heard.Clear();
        for (var i = 0; i < 30; i++)
        {
            Battery.FireServerRpc(monster.Net.Id, monster.LifeId);
            yield return Wait.ForReal(Every);
        }
        yield return Wait.ForReal(0.5);
        var hints = heard.Count(static one => one.Text.Contains("throw harpoons", StringComparison.Ordinal));
        // Thirty requests take about 3.5 s with the pause, so the limit is 1 + 3.5 / 15, about
        // 1.2: one hint passes, two fail. The hull may rise but not fall.
        Check(
            monster.Hp >= hull && hints > 0 && hints <= 1 + (Clock.Unscaled - began) / HintEvery,
            $"30 volleys asked for at {monster.Name} in {Clock.Unscaled - began:0} s: hull {hull:0} -> {monster.Hp:0}, told \"{string.Join(" | ", heard.Select(static one => one.Text))}\""
        );
        yield return Wait.For(Snap("02_harpoons_wanted"));
    }

    ShipHullHealth? Monster() => Afloat().Select(static npc => npc.Get<ShipHullHealth>()!).Where(ShipCannonBattery.IsMonster).MinBy(Away);
}
