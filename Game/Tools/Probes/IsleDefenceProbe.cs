/*
 * Plays one side of a siege of the first guild island and checks how it ends. `Play` waits until
 * the island is held, then runs `Attack` or `Defend` by the first command value. Both take their
 * berth with `LieOff`, set a target, switch on automatic fire and photograph through `Look`. The
 * waits have a limit and go on when it passes, so the checks after them decide whether the thing
 * happened.
 */
using Harrowdeep.CameraFx;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Npc;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// A captain besieges the first guild island, which another guild holds, until one of its captains sinks him.
/// `--isle-defence-test attack FOLDER` and `--isle-defence-test defend FOLDER`, for gunners of level 6.
public sealed class IsleDefenceProbe : DuelProbe
{
    const float West = 215, // of the keep, before its outermost towers
        Beside = 45,
        Battered = 0.15f;
    const double Patience = 120;

    /// <summary>
    /// Looked up anew at each use, so the waiting conditions see the present state. Null as long as
    /// there is no live list or it is empty.
    /// </summary>
    static IsleState? Island => GuildIslands.Live?.islands.FirstOrDefault();

    /// <summary>
    /// The first structure found, not the nearest. Null if there is none or it has no hull.
    /// </summary>
    static ShipHullHealth? Tower =>
        Live.All<NpcIdentity>().ToArray().FirstOrDefault(static npc => npc is { Type.structure: true })?.Get<ShipHullHealth>();

    protected override IEnumerator<Wait> Play()
    {
        yield return MapTravel.Patiently(static () => Island is { IsHeld: true }, Patience);
        yield return Wait.ForReal(3); // until the ship knows her guild
        // Any first value other than "attack" means defence.
        yield return Wait.For(Values[0] == "attack" ? Attack() : Defend());
        Finish();
    }

    IEnumerator<Wait> Attack()
    {
        LieOff(0);
        yield return MapTravel.Patiently(static () => Tower, Patience);
        if (Tower.OrNull() is not { } tower)
        {
            Finish(false, "no tower");
            yield break;
        }
        // Kept before the guns are set on the tower, so that any later drop shows as damage.
        var hull = tower.Hp;
        Targeting.SetManual(tower);
        Battery.AutoAttack = true;
        yield return MapTravel.Patiently(() => tower.Hp < hull, Patience);
        Check(tower.Hp < hull, $"the tower is hurt ({hull:0} -> {tower.Hp:0})");
        yield return Wait.For(Look("01_siege"));
        // Her hull is lowered only after this wait, so that she is not made easy to sink before
        // the other ship has had time to appear.
        yield return MapTravel.Patiently(() => Mate(), Patience);
        Hull.DevSetHullServerRpc(Battered);
        yield return MapTravel.Patiently(() => Hull.IsSunk, Patience);
        Check(Hull.IsSunk, "sunk before the island");
        yield return Wait.For(Snap("02_sunk", 5));
        Hull.RespawnAtSeaServerRpc();
        yield return MapTravel.Patiently(() => !Hull.IsSunk, Patience);
        yield return Wait.ForReal(3);
        Check(!Hull.IsSunk && !SeesCaptains(), $"back at {Ship.Position.InMetres()}, out of sight");
        yield return Wait.For(Look("03_back"));
    }

    /// <summary>
    /// Her own ship is left out first, as it is a player ship too.
    /// </summary>
    bool SeesCaptains() =>
        Live.All<ShipHullHealth>().ToArray().Any(ship => ship.Object != Ship && ship.IsPlayerShip && World.FogOfWar.CanSee(ship));

    IEnumerator<Wait> Defend()
    {
        yield return MapTravel.Patiently(static () => Island is { siege: true }, Patience);
        yield return Wait.For(Snap("01_news", 1));
        LieOff(Beside);
        yield return MapTravel.Patiently(() => Mate(), Patience);
        if (Mate().OrNull() is not { } enemy)
        {
            Finish(false, "nobody attacks");
            yield break;
        }
        var hull = Hull.Hp;
        Targeting.SetManual(enemy);
        Battery.AutoAttack = true;
        yield return Wait.For(Look("02_defence"));
        yield return MapTravel.Patiently(() => enemy.IsSunk, Patience);
        yield return Wait.For(Snap("03_sunk", 3));
        Check(enemy.IsSunk, $"{enemy.Name} is sunk");
        // Compared with the hull from before the fight, so a single lost point fails this, whoever
        // caused it.
        Check(Hull.Hp >= hull, "the guild's own towers spare her");
        Check(Island is { IsHeld: true } island && island.ownerGuildId == Captain.GuildId, "the island is still ours");
    }

    /// <summary>
    /// Needs the island that `Play` waits for. With the keep at (300, 100) and `north` 45 she lies
    /// at (85, 145); the attacker passes 0, which keeps the two berths 45 m apart.
    /// </summary>
    void LieOff(float north)
    {
        var island = Island!;
        Motor.DevTeleport(new(island.keepX - West, 0.3f, island.keepZ + north), Turn.Along(Vector3.UnitZ));
    }

    IEnumerator<Wait> Look(string picture)
    {
        yield return Wait.ForReal(3);
        ShipCameraFollow.Instance.OrNull()?.SetZoom(3);
        ShipCameraFollow.Instance.OrNull()?.SnapToShip();
        yield return Wait.For(Snap(picture, 2));
    }
}
