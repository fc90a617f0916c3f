/*
 * Lets a row of ships fade in at time zero, then fade out and be destroyed once LeavesAt is
 * reached, with the ships list carrying them from Build to Direct.
 */
using Harrowdeep.Ships;

namespace Harrowdeep.Tools;

/// An event's fleet comes into sight, and out of it again.
[Order(34)]
sealed class Arrivals : FilmPage
{
    const double LeavesAt = 2;

    static readonly string[] fleet = ["gilded_privateer", "rimewing", "saint_isadora", "reefcoil"];

    readonly List<SceneObject> ships = [];

    protected override double[] Moments => [0.3, 0.6, 0.9, 1.5, 2.4, 2.7, 3.2];

    public override void Build(Stage stage)
    {
        ships.Clear();
        for (var i = 0; i < fleet.Length; i++)
            ships.Add(stage.Npc(fleet[i], new Vector3(i * 34 - 51, 0, 0), 30 * i));
        stage.Look(new Vector3(0, 4, 0), 0, 50, 95);
    }

    protected override void Direct(double time)
    {
        if (time == 0)
            ships.ForEach(ShipFade.Appear);
        if (time < LeavesAt)
            return;
        foreach (var ship in ships)
        {
            ShipFade.Vanish(ship);
            ship.Destroy();
        }
        // The empty list makes each later call past LeavesAt do nothing, so no ship vanishes or is
        // destroyed twice.
        ships.Clear();
    }
}
