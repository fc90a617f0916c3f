/*
 * Boards up to six different luggers, each twice, and judges the run by its counters. Each pass
 * finds one not yet in tried, Weaken brings her hull down, and Board makes the first attempt and
 * then a second that must gain nothing. Success needs more than two first attempts, with each of
 * them leaving hull and ship whole and its repeat refused. The run stops early when no prey is
 * found from any spot.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Ledger;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Boarding takes the crew's chance, never the ship's hull, and there is no second try on the same ship.
public sealed class BoardingProbe : Probe
{
    const int Passes = 6;
    const string Prey = "barnacle_lugger";

    static readonly Vector3[] spots = [new(-220, 0, 260), new(200, 0, 120), new(0, 0, 200)];

    /// <summary>
    /// Keeps a ship from being picked twice; her first boarding in a later pass would really be a
    /// repeat.
    /// </summary>
    readonly HashSet<ShipHullHealth> tried = [];
    ShipLoadout loadout = null!;
    /// <summary>
    /// Each first boarding raises tries and exactly one of won and repelled. The other three must
    /// reach the same number.
    /// </summary>
    int tries,
        won,
        repelled,
        unhurt,
        afloat,
        refusedTwice;
    long goldGained;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        loadout = Ship.Get<ShipLoadout>()!;
        if (CaptainsLedgerWindow.Instance.OrNull() is { } ledger)
            yield return Wait.For(Guns(ledger));
        var home = SeaWorld.Get("emerald")?.offset ?? Vector3.Zero;
        Motor.DevTeleport(home + new Vector3(200, 0, 120), Quaternion.Identity);
        yield return Wait.ForReal(4);
        for (var pass = 0; pass < Passes; pass++)
        {
            var target = Nearest();
            // Doesn't move at all when prey is already in view.
            for (var i = 0; i < spots.Length && !target; i++)
            {
                Motor.DevTeleport(home + spots[i], Quaternion.Identity);
                yield return Wait.ForReal(4);
                target = Nearest();
            }
            if (!target)
                break;
            // Entered before the weakening, so a ship that sinks under it isn't counted as a
            // boarding.
            tried.Add(target);
            yield return Wait.For(Weaken(target));
            if (target && !target.IsSunk)
                yield return Wait.For(Board(target, isFirst: pass == 0));
        }
        Finish(
            tries > 2 && unhurt == tries && afloat == tries && refusedTwice == tries && won + repelled == tries,
            $"{tries} boardings: {won} won (+{goldGained:N0} gold), {repelled} repelled; no hull damage {unhurt}/{tries}, still afloat {afloat}/{tries}, "
                + $"second boarding refused {refusedTwice}/{tries}"
        );
    }

    IEnumerator<Wait> Guns(CaptainsLedgerWindow ledger)
    {
        ledger.Open(CaptainsLedgerWindow.Tab.Foundry);
        ledger.SelectCannon("pdr20");
        yield return Wait.For(Snap("02_foundry_gold", 0.8));
        ledger.SelectCannon("overlord");
        yield return Wait.For(Snap("03_foundry_not_sold", 0.8));
        ledger.DebugShopView(3);
        ledger.Close();
    }

    ShipHullHealth? Nearest() =>
        Live.All<ShipHullHealth>()
            .ToArray()
            .Where(ship => !ship.IsSunk && !tried.Contains(ship) && NpcCatalog.FromName(ship.Name)?.id == Prey)
            .MinBy(ship => Vector3.Distance(ship.Position, Ship.Position));

    IEnumerator<Wait> Approach(ShipHullHealth target, double pause)
    {
        // Beside her on her own course, 18 m off her right side.
        Motor.DevTeleport(target.Position + target.Object.Right * 18, target.Rotation);
        yield return Wait.ForReal(pause);
    }

    IEnumerator<Wait> Weaken(ShipHullHealth target)
    {
        yield return Wait.For(Approach(target, 1.2));
        // Each blow takes a fifth of her full hull, so from full it goes 0.8, 0.6, 0.4, 0.2 and
        // stops after four. The blow falls on the nearest lugger, so the approach has to come
        // first.
        for (var i = 0; i < 6 && target && !target.IsSunk && target.Normalized > 0.3f; i++)
        {
            Captain.DevHitNearest(Prey, 0.2f * target.MaxHp);
            yield return Wait.ForReal(0.7);
        }
        if (target)
            yield return Wait.For(Approach(target, 0.8));
    }

    IEnumerator<Wait> Board(ShipHullHealth target, bool isFirst)
    {
        // A boarding during the cooldown would say nothing about the crew's chance.
        yield return MapTravel.Patiently(() => loadout.BoardCooldownLeft <= 0.05f, 20);
        Ship.Get<ShipTargeting>()!.SetManual(target);
        // Read only now, since the weakening has already cost her hull.
        var (hull, gold) = (target.Hp, Captain.Gold);
        loadout.Board();
        tries++;
        yield return Wait.ForReal(1.5);
        if (target && !target.IsSunk)
            afloat++;
        if (target && MathF.Abs(target.Hp - hull) < 0.5f)
            unhurt++;
        // Gold is the only sign of a win: less than 1 gained counts as repelled.
        var gained = Captain.Gold - gold;
        if (gained < 1)
            repelled++;
        else
        {
            won++;
            goldGained += gained;
        }
        if (isFirst)
            yield return Wait.For(Snap("01_boarded"));
        // The cooldown must be over again, or it could be the reason for the refusal instead of
        // the earlier try.
        yield return MapTravel.Patiently(() => loadout.BoardCooldownLeft <= 0.05f, 20);
        // A ship lost here leaves refusedTwice behind tries, which fails the run.
        if (!target || target.IsSunk)
            yield break;
        gold = Captain.Gold;
        Ship.Get<ShipTargeting>()!.SetManual(target);
        loadout.Board();
        yield return Wait.ForReal(1);
        // Unchanged gold counts as refused.
        if (Captain.Gold == gold)
            refusedTwice++;
    }
}
