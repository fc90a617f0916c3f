/*
 * Attacks three targets and watches what they do: a ship within her guns' reach, a ship from
 * beyond it, and a harpooned monster. Play finds a target with Find, has Attack do the shooting
 * and watching, and judges the case by the fields that Attack leaves behind. The next Attack
 * overwrites those fields, so each case is checked before the next begins. The ships must hold
 * their place, and only the one within reach may hurt the captain. The monster must do neither.
 */
using Harrowdeep.Balance;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Npc;

namespace Harrowdeep.Tools.Probes;

/// An attacked ship holds her place and fires back, but only at whom she reaches; a harpooned creature does nothing.
public sealed class NpcStandProbe : DuelProbe
{
    const int MostVolleys = 8;
    /// <summary>
    /// Still is how many metres a target may drift and yet count as holding her place. Company is
    /// how close a ship may not be to a chosen monster.
    /// </summary>
    const float Still = 10,
        Company = 120;
    const double Grudge = 46;

    /// <summary>
    /// Places round the anchor, tried in this order until one shows a monster without company.
    /// </summary>
    static readonly Vector3[] hunt =
    [
        new(0, 0, 320),
        new(-150, 0, 380),
        new(150, 0, 380),
        new(-300, 0, -300),
        new(300, 0, -300),
        new(-350, 0, 100),
        new(350, 0, 100),
        new(0, 0, -380),
    ];

    /// <summary>
    /// What the last Attack saw: the target's greatest distance from her place, whether the captain
    /// lost hull, and whether his shot told.
    /// </summary>
    float moved;
    bool isHurt,
        hasLanded;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        // Guns come before the range is read, since both distances below are built on it.
        yield return Wait.For(BuyGuns());
        var (reach, range) = (GameBalanceManager.Settings.npcFireRange, Battery.RangeMeters);
        var first = Find(false, null);
        if (!first)
        {
            GoTo("emerald", new(200, 0, 120));
            yield return Wait.ForReal(4);
            first = Find(false, null);
        }
        if (!first)
        {
            Finish(false, Notes + "no NPC ship found in 1-1");
            yield break;
        }

        // 60% of the shorter range, so that both sides can hit: 60 and 45 give 27.
        var near = 0.6f * Math.Min(reach, range);
        yield return Wait.For(Attack(first, near, 10));
        Check(
            hasLanded && moved < Still && isHurt,
            $"in reach ({near:0} m) of {first.Name}: hit {hasLanded}, it moved {moved:0.0} m, fired back {isHurt}"
        );
        yield return Wait.For(Snap("01_in_reach"));

        // At most 25 m past her reach, and 6 m inside our own range, the drift that Attack allows
        // before it parks again. With her reach at 60, our range of 100 gives 85 and the case
        // runs. A range of 70 gives 64, which is not over 66, and it is skipped.
        var far = Math.Min(range - 6, reach + 25);
        if (far > reach + 6)
        {
            // She remembers for a while who has hit her, and would shoot into the next duel.
            yield return Wait.ForReal(Grudge);
            // Another ship if there is one, otherwise the first again, which is why the grudge is
            // waited out.
            var second = Find(false, first) ?? first;
            Hull.DevSetHullServerRpc(1);
            yield return Wait.For(Attack(second, far, 10));
            Check(
                moved < Still && !isHurt,
                $"beyond its reach ({far:0} m > {reach:0} m) of {second.Name}: it moved {moved:0.0} m, fired back {isHurt}"
            );
            yield return Wait.For(Snap("02_beyond_reach"));
        }
        else
            Note($"beyond-reach case skipped: our guns reach {range:0} m, its guns {reach:0} m");

        yield return Wait.For(RiseToLevel2());
        ShipHullHealth? monster = null;
        foreach (var offset in hunt)
        {
            GoTo("palmshade", offset, otherwise: new(1200, 0, 0));
            yield return Wait.ForReal(4);
            // This assigns and tests in one step, so the monster is kept when the search stops.
            if (monster = Find(true, null))
                break;
        }
        if (!monster)
        {
            Finish(false, Notes + "no sea monster found in 2-1");
            yield break;
        }
        Hull.DevSetHullServerRpc(1);
        Loadout.Use(LoadoutCatalog.CopperHarpoon);
        yield return Wait.ForReal(1);
        yield return Wait.For(Attack(monster, 22, 14));
        Check(
            hasLanded && moved < Still && !isHurt,
            $"monster {monster.Name} harpooned at 22 m: hit {hasLanded}, it moved {moved:0.0} m, hurt the captain {isHurt}"
        );
        yield return Wait.For(Snap("03_monster"));
        Finish();
    }

    /// <summary>
    /// The hull comparison also drops NPCs that have no hull when no other ship is given, as null
    /// does not differ from null.
    /// </summary>
    ShipHullHealth? Find(bool isMonster, ShipHullHealth? other) =>
        Nearest(npc =>
            npc.Get<ShipHullHealth>() != other
            && ShipCannonBattery.IsMonster(npc.Get<ShipHullHealth>()) == isMonster
            && !(isMonster && HasCompany(npc))
        );

    /// Ships round a creature would join the fight.
    static bool HasCompany(NpcIdentity monster) =>
        Afloat()
            .Any(npc =>
                npc != monster
                && !ShipCannonBattery.IsMonster(npc.Get<ShipHullHealth>())
                && Vector3.Distance(npc.Position, monster.Position) < Company
            );

    IEnumerator<Wait> Attack(ShipHullHealth target, float distance, double seconds)
    {
        // The longest wait after a shot, in seconds. It ends sooner once the hit shows.
        var reload = ShipCannonBattery.IsMonster(target) ? 6.5 : 2.5;
        Park(target, distance);
        yield return Wait.ForReal(1.5);
        Choose();
        yield return Wait.ForReal(0.5);
        var sound = target.Hp;
        for (var i = 0; i < MostVolleys && target && target.Hp >= sound - Blow; i++)
        {
            if (Away(target) > distance + 6)
            {
                Park(target, distance);
                yield return Wait.ForReal(1);
                Choose();
            }
            Battery.Fire();
            // What is hit rests for 15 s: the watch below must begin with the hit, not with the next harpoon.
            for (var waited = 0.0; waited < reload && target && target.Hp >= sound - Blow; waited += 0.25)
                yield return Wait.ForReal(0.25);
        }
        hasLanded = target && target.Hp < sound - Blow;
        // Read after the volleys, so isHurt tells of what happens during the watch.
        var own = Hull.Hp;
        yield return Wait.ForReal(1);
        // Flattened, so that rising and falling on the waves is not taken for sailing.
        var (from, hasFired) = (Flat(target.Position), false);
        moved = 0;
        // By the clock: on a busy machine each wait takes longer, and she would have calmed down.
        for (var began = Clock.Unscaled; Clock.Unscaled - began < seconds && target && !target.IsSunk; )
        {
            yield return Wait.ForReal(0.5);
            // One more shot halfway through, at 5 s of 10 or 7 s of 14, to provoke her again while
            // she is watched.
            if (!hasFired && Clock.Unscaled - began >= seconds / 2)
            {
                hasFired = true;
                Battery.Fire();
            }
            if (target)
                moved = Math.Max(moved, Vector3.Distance(Flat(target.Position), from));
        }
        isHurt = Hull.Hp < own - Blow;
        yield return Wait.ForReal(0.5);

        void Choose()
        {
            Motor.Stop();
            Targeting.SetManual(target);
        }
    }
}
