using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools;

/// Two volleys from the game's camera: one that strikes home, and one with other shot from other guns.
[Order(61)]
sealed class Broadsides : FilmPage
{
    const float Second = 5;

    SceneObject firer = null!,
        target = null!;
    int fired;

    protected override double[] Moments => [0.2, 0.5, 0.8, 1.1, 1.4, 1.8, 2.4, 3.4, 4.8];

    public override void Build(Stage stage)
    {
        fired = 0;
        stage.Look(new Vector3(0, 2, 0), 0, 50, 90);
        firer = stage.Design("elite_22", new Vector3(-22, 0, 0), 5);
        target = stage.Design("elite_12", new Vector3(22, 0, 4), 8);
    }

    protected override void Direct(double time)
    {
        if (fired > 0 && time < Second || fired > 1)
            return;
        fired++;
        NavalFx.Ensure().FireBroadside(firer, target, 1234, impactFx: true, 0, new VolleyStyle { HitFraction = 0.6f });
    }
}
