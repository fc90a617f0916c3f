/*
 * Sets off all its effects in the film's first frame and lets them run while the moments are
 * taken. Build lays seven ships in rows of four and three. Direct uses them by index: the first
 * four fire one gun each, 4 and 5 show the levels, 6 the frost.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools;

/// Volleys of the four special guns, and below them a new level, a new elite level and a frozen ship.
[Order(61)]
sealed class Honours : FilmPage
{
    static readonly string[] guns = ["gold", "firestorm", "doomhammer", "thunderbolt"];

    readonly List<SceneObject> ships = [];

    protected override double[] Moments => [0.2, 0.4, 0.7, 1.1, 1.8];

    public override void Build(Stage stage)
    {
        ships.Clear();
        for (var i = 0; i < 7; i++)
            ships.Add(stage.Design("elite_" + (12 + i), new Vector3(i % 4 * 34 - 58, 0, 20 - i / 4 * 36), 10, 0));
        stage.Look(new Vector3(0, 2, 0), 0, 50, 115);
    }

    protected override void Direct(double time)
    {
        if (time > 0)
            return;
        for (var i = 0; i < guns.Length; i++)
        {
            // The volley wants an object to aim at, so an empty one serves, 50 along the ship's
            // own x axis; it leaves with the ship.
            var aim = new SceneObject("Aim", ships[i], new Vector3(50, 0, 0));
            NavalFx.Ensure().FireBroadside(ships[i], aim, 0, impactFx: false, 0, new VolleyStyle { Cannon = guns[i], HitFraction = 0 });
        }
        AmmoFx.Ensure().LevelUp(ships[4], elite: false);
        AmmoFx.Ensure().LevelUp(ships[5], elite: true);
        AmmoFx.Ensure().Frozen(ships[6]);
    }
}
