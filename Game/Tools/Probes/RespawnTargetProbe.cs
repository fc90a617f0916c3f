/*
 * Picks the nearest ordinary NPC ship, makes her the manual target, turns attack mode on, has her
 * sunk and brought back, then reads what is left of the selection. Play runs this as one sequence,
 * and IsOrdinary sorts out the candidates. What was true before the respawn is kept in locals,
 * because the same object is expected to carry another LifeId afterwards. One Require at the end
 * joins all the findings.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// What comes back after sinking is not chosen and not attacked any more, but can be chosen anew.
public sealed class RespawnTargetProbe : Probe
{
    const int Looks = 30,
        MostBlows = 4;

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        var (targeting, battery) = (Ship.Get<ShipTargeting>()!, Ship.Get<ShipCannonBattery>()!);
        ShipHullHealth? npc = null;
        for (var look = 0; look < Looks && !npc; look++)
        {
            npc = Live.All<ShipHullHealth>().ToArray().Where(IsOrdinary).MinBy(ship => Vector3.Distance(ship.Position, Ship.Position));
            if (!npc)
                yield return Wait.ForReal(1);
        }
        if (!npc)
        {
            Finish(false, "no respawning NPC found");
            yield break;
        }
        targeting.SetManual(npc);
        battery.AutoAttack = true;
        var (life, wasSelected) = (npc.LifeId, targeting.Selected == npc);
        // One blow may hit a different ship, so up to four are tried, each with up to 5 s for this
        // one to sink.
        for (var blow = 0; blow < MostBlows && !npc.IsSunk; blow++)
        {
            // On the server another of her kind may be nearer.
            Captain.DevSinkNearest(NpcCatalog.FromName(npc.Name)!.id);
            yield return MapTravel.Patiently(() => npc.IsSunk, 5);
        }
        var (sank, sankAt, id) = (npc.IsSunk, Clock.Unscaled, npc.Net.Id);
        yield return Wait.ForReal(5);
        Captain.DevRespawnNear(id);
        yield return MapTravel.Patiently(() => !npc || !npc.IsSunk, 30);
        yield return Wait.ForReal(1);

        var isBack = npc && !npc.IsSunk;
        // A ship that is gone altogether gives life 0, and isBack is then false.
        var newLife = npc ? npc.LifeId : 0;
        // Read these before SetManual below, which selects her anew and would hide a selection
        // that had outlived the sinking.
        bool isSelected = targeting.Selected,
            isCurrent = targeting.Current,
            isAttacked = battery.AutoAttack;
        targeting.SetManual(npc);
        var reselected = targeting.Selected == npc;
        targeting.ClearManual();
        Note(
            $"{(npc ? npc.Name : "(gone)")}: life {life} -> {newLife}, selected before {wasSelected}, sank {sank}, back after {Clock.Unscaled - sankAt:0} s {isBack}; "
                + $"after respawn selected {isSelected}, current {isCurrent}, attack mode {isAttacked}; reselect {reselected}"
        );
        Require(reselected && isBack && wasSelected && sank && newLife != life && !isSelected && !isCurrent && !isAttacked);
        Finish();
    }

    static bool IsOrdinary(ShipHullHealth ship) =>
        !ship.IsSunk
        && !ship.IsPlayerShip
        && NpcCatalog.FromName(ship.Name) != null
        && !ship.Name.Contains("Admiral", StringComparison.Ordinal)
        && !ship.Name.Contains("Boss", StringComparison.Ordinal);
}
