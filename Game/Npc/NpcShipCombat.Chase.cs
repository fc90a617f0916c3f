/*
 * Moves a roused ship once per update, before OnUpdate lets her fire. Anchored kinds only turn;
 * others sail for a target beyond 0.9 of their fire range, unless they were hit lately and hunt no
 * single captain. NextPoint gives the place to steer for: the target itself where the line is
 * free, else a point of chasePath, which is kept between calls.
 */
using Harrowdeep.Ships;

namespace Harrowdeep.Npc;

/// The movements of a fight: after the target, or broadside on where a kind holds its ground.
public sealed partial class NpcShipCombat
{
    const float LandLook = 10,
        NextPointWithin = 12,
        NearEnough = 1;
    const double PlanEvery = 1.5;

    readonly List<Vector3> chasePath = [];
    int chaseIndex;
    double nextPlan;

    void Move(float distance)
    {
        var to = target!.Position;
        if (Type is { anchored: true })
        {
            // A quarter turn from the way to the target: (0, 0, 10) becomes (10, 0, 0), so her
            // side faces him.
            if (!IsTower && (to - Position).Flat() is var way && way.Length() > NearEnough)
                TurnTowards(new Vector3(way.Z, 0, -way.X), 0.5f * Balance.npcTurnSpeed);
            return;
        }
        if (distance > ChaseFrom * FireRange && (BonusHunter || !UnderAttack))
            Chase(to);
        else
            chasePath.Clear();
    }

    void Chase(Vector3 to)
    {
        var way = (NextPoint(to) - Position).Flat();
        if (way.Length() <= NearEnough)
            return;
        TurnTowards(way, Balance.npcTurnSpeed);
        var ahead = ShipBuoyancy.Flat(Object.Forward);
        // Who already stands on blocked ground is let through, or she could never sail off it.
        if (!ShipNavGrid.Blocked(Position) && ShipNavGrid.LandAhead(Position, ahead, LandLook))
            return;
        // The stronger of the two slowdowns counts, not their product: 0.5 and 0.7 give 0.5.
        var slowest = Math.Min(Hexed ? hexSpeed : 1, patrol ? patrol.SlowFactor : 1);
        Position += ahead * (Balance.npcChaseSpeed * slowest * (patrol ? patrol.DamageFactor : 1) * Clock.Delta);
    }

    Vector3 NextPoint(Vector3 to)
    {
        if (ShipNavGrid.LineFree(Position, to))
        {
            chasePath.Clear();
            return to;
        }
        if ((chasePath.Count == 0 || Clock.Time >= nextPlan) && ShipNavGrid.TryPathBudget())
        {
            nextPlan = Clock.Time + PlanEvery;
            ShipNavGrid.FindPath(Position, to, chasePath);
            chaseIndex = 0;
        }
        while (chaseIndex < chasePath.Count - 1 && (chasePath[chaseIndex] - Position).Flat().Length() < NextPointWithin)
            chaseIndex++;
        return chaseIndex < chasePath.Count ? chasePath[chaseIndex] : to;
    }

    void TurnTowards(Vector3 way, float degreesPerSecond) => ShipCourse.TurnTowards(Object, way, degreesPerSecond * Clock.Delta);
}
