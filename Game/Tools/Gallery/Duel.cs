/*
 * Stages two ships 62 apart and lets one fire at the other while FilmPage's clock runs. Build
 * places both and starts the count of volleys again. Direct, called before each frame, settles the
 * damage first and hands the amount dealt to the effects.
 */
using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools;

/// A fight of two as everybody sees it: the sea server's figures come at once, and what they did when the balls land.
[Order(33)]
sealed class Duel : FilmPage
{
    const float Across = 62,
        EveryDamage = 0.42f;
    const double FirstVolley = 1,
        Reload = 5;

    ShipHullHealth gunner = null!,
        prey = null!;
    int volleys;

    protected override double[] Moments =>
        [1.1, 1.4, 1.8, 2.2, 2.6, 3.4, 5, 6.2, 6.8, 7.4, 8.2, 11.2, 11.7, 12.2, 12.7, 13.2, 14, 15, 17, 20];

    public override void Build(Stage stage)
    {
        volleys = 0;
        gunner = Ship("elite_4", -Across / 2);
        prey = Ship("elite_5", Across / 2);
        stage.Look(new Vector3(0, 4, 0), 0, 49, 95);

        ShipHullHealth Ship(string design, float x)
        {
            var ship = new SceneObject("Ship " + design, stage.Root, new Vector3(x, 0, 0));
            stage.Design(design, Vector3.Zero, 0, 0).Parent = ship;
            return ship.Add<ShipHullHealth>();
        }
    }

    protected override void Direct(double time)
    {
        // Volleys fall due at 1, 6, 11 and 16 seconds; at 0.42 of the full hull each, the third
        // makes 1.26 if nothing lessens it, and a sunk prey ends the fire.
        if (!prey || prey.IsSunk || time < FirstVolley + volleys * Reload)
            return;
        volleys++;
        var dealt = prey.ApplyShot(EveryDamage * prey.MaxHp, ShipHullHealth.TheSea, gunner.Position, 55);
        NavalFx.Ensure().FireBroadside(gunner.Object, prey.Object, dealt, impactFx: true, 0, new VolleyStyle());
    }
}
