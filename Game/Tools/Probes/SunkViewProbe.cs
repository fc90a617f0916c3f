/*
 * Finds an NPC ship, sinks her from 70 metres away, leaves until the wreck should be gone, and
 * comes back to see that no sunk ship turns up there again. Last it counts the ships drawn beyond
 * the fog's range. The findings are noted as they are made and required together at the end, so a
 * failed one doesn't cut the later ones short. The points approach and wreck, fixed around the
 * sinking, serve the rest of the run.
 */
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A ship goes down in sight; sailed away from, her wreck is gone for good, and nothing beyond the fog's rim is drawn.
public sealed class SunkViewProbe : Probe
{
    const float NearWreck = 80,
        Clearance = 30;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        // OpenFrom asks this grid for open water, so it must be built before the first teleport.
        ShipNavGrid.EnsureBuilt(720);
        ShipHullHealth? npc = null;
        // Goes from region to region, giving ships 3.5 seconds to appear at each stop, until one
        // is found.
        foreach (var region in SeaWorld.Regions.ToArray())
        {
            Motor.DevTeleport(OpenFrom(region.offset, new(37, 0, 23)), Quaternion.Identity);
            yield return Wait.ForReal(3.5);
            npc = Nearest();
            if (npc)
                break;
        }
        if (!npc)
        {
            Finish(false, "no NPC found");
            yield break;
        }
        // Taken while she is there: her object may be gone by the time the name is needed to look
        // for the wreck.
        var (name, kind) = (npc.Name, npc.Get<NpcIdentity>()!.Type!.id);
        var approach = npc.Position + Towards(npc.Position, Ship.Position) * 70;
        Motor.DevTeleport(Flat(approach), Quaternion.Identity);
        yield return Wait.ForReal(2.5);
        Captain.DevSinkNearest(kind);
        yield return MapTravel.Patiently(() => npc && npc.IsSunk, 5);
        var sank = npc && npc.IsSunk;
        var wreck = npc ? npc.Position : approach;
        Note($"sank {name} ({kind}) -> {sank}");
        yield return Wait.ForReal(1);
        yield return Wait.For(Snap("01_sinking"));

        // The point lies 650 metres from the wreck on the side of the approach, moved on if there
        // is no open water.
        Motor.DevTeleport(OpenFrom(wreck + Towards(wreck, approach) * 650, new(41, 0, -29)), Quaternion.Identity);
        yield return Wait.ForReal(4);
        var isGone = !Live.All<ShipHullHealth>()
            .ToArray()
            .Any(ship => ship.Name == name && Vector3.Distance(ship.Position, wreck) < NearWreck);
        Note($"sailed 650 m away: wreck no longer sent -> {isGone}");

        Motor.DevTeleport(Flat(approach), Quaternion.Identity);
        var isReplayed = false;
        // Looks 16 times over four seconds. One glimpse of a sunk NPC near the wreck is enough to
        // set the flag, even if she is gone at the next look.
        for (var i = 0; i < 16; i++)
        {
            yield return Wait.ForReal(0.25);
            isReplayed |= Live.All<ShipHullHealth>()
                .ToArray()
                .Any(ship => ship.IsSunk && !ship.IsPlayerShip && Vector3.Distance(ship.Position, wreck) < NearWreck);
        }
        Note($"back at the wreck: a sunk ship sent again (sinking replayed) -> {isReplayed}");
        yield return Wait.For(Snap("02_back_at_wreck"));
        yield return Wait.ForReal(1);

        ShipHullHealth[] drawn =
        [
            .. Live.All<ShipHullHealth>().ToArray().Where(ship => ship.Object != Ship && World.FogOfWar.CanSee(ship)),
        ];
        // Heights are left out of the distance, and half a metre is allowed: with a range of 300,
        // a ship counts as past from just over 300.5.
        var past = drawn.Count(ship => Vector3.Distance(Flat(ship.Position), Flat(Ship.Position)) > World.FogOfWar.Range + 0.5f);
        Note(
            $"fog starts at {World.FogOfWar.Range:0} m (sight {World.FogOfWar.Range:0} m): {drawn.Length} ships drawn, {past} past the fog start"
        );
        Require(sank && isGone && past == 0 && !isReplayed);
        Finish();
    }

    static Vector3 Towards(Vector3 from, Vector3 to)
    {
        // Points closer than a centimetre on the map have no direction. Normalizing a zero vector
        // would give NaN, which would spoil the teleport's target.
        var way = Flat(to - from);
        return way.Length() < 0.01f ? Vector3.Zero : Vector3.Normalize(way);
    }

    static Vector3 OpenFrom(Vector3 place, Vector3 step)
    {
        // Takes up to 12 steps; if none finds open water, the last place is returned all the same.
        // A step of (37, 0, 23) is about 44 metres, so the search reaches some 520 metres.
        for (var i = 0; i < 12 && !ShipNavGrid.OpenWater(place, Clearance); i++)
            place += step;
        return place;
    }

    /// <summary>
    /// Leaves out structures, creatures and ships without an NPC type. With no ship left, MinBy
    /// gives null, which Play takes as a sign to try the next region.
    /// </summary>
    ShipHullHealth? Nearest() =>
        Live.All<ShipHullHealth>()
            .ToArray()
            .Where(static ship =>
                !ship.IsSunk && !ship.IsPlayerShip && ship.Get<NpcIdentity>() is { Type: { structure: false, creature: false } }
            )
            .MinBy(ship => Vector3.Distance(ship.Position, Ship.Position));
}
