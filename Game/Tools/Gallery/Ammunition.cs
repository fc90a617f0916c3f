/*
 * Sets out a grid of target ships, one for each entry of kinds, each with a bare object as the
 * battery that fires at her. Build fills pairs in the order of kinds and Direct reads both by the
 * same index, so Build must come first. Volleys leave only on a call whose time is not above zero.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools;

/// Every kind of ammunition on its way to a ship of its own, and striking her.
[Order(61)]
sealed class Ammunition : FilmPage
{
    static readonly string[] kinds =
    [
        "round",
        "stone",
        "splinter",
        "heated",
        "hollow",
        "burning_ice",
        "confetti",
        "explosive",
        "flare",
        "ice",
        "skull",
        "grape",
        "shrapnel",
        "chain",
        "repair",
    ];

    readonly List<(SceneObject From, SceneObject To)> pairs = [];

    protected override double[] Moments => [0.3, 0.5, 0.7, 0.9, 1.3, 2];

    public override void Build(Stage stage)
    {
        pairs.Clear();
        for (var i = 0; i < kinds.Length; i++)
        {
            // Five to a row: i = 7 gives column 2 and row 1, so x = 10 and z = 0, with the battery
            // at x = -16.
            var at = new Vector3(i % 5 * 40 - 70, 0, 32 - i / 5 * 32);
            var battery = new SceneObject("Battery", stage.Root, at - Vector3.UnitX * 26);
            pairs.Add((battery, stage.Design("elite_" + (1 + i), at, 0, 0)));
        }
        stage.Look(new Vector3(0, 2, 0), 0, 55, 150);
    }

    protected override void Direct(double time)
    {
        if (time > 0)
            return;
        for (var i = 0; i < kinds.Length; i++)
            NavalFx
                .Ensure()
                .FireBroadside(pairs[i].From, pairs[i].To, 10, impactFx: true, 0, new VolleyStyle { Ammo = kinds[i], HitFraction = 1 });
    }
}
