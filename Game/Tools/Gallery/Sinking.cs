/*
 * Sinks two ships side by side while pictures are taken. Build fills the list that Direct walks:
 * before second 2 each ship is held at a fifth of her health, afterwards she is struck until she
 * counts as sunk.
 */
using Harrowdeep.Combat;

namespace Harrowdeep.Tools;

/// A ship's end from the game camera: she breaks, rears up, boils and is gone.
[Order(33)]
sealed class Sinking : FilmPage
{
    const double Struck = 2;

    readonly List<ShipHullHealth> ships = [];

    protected override double[] Moments => [1.8, 2.6, 3.2, 4, 5, 6.5, 8, 10, 12, 14.8];

    public override void Build(Stage stage)
    {
        ships.Clear();
        for (var i = 0; i < 2; i++)
        {
            var ship = new SceneObject("Ship " + i, stage.Root, new Vector3(i * 44 - 22, 0, 0)) { Rotation = Turn.Yaw(i * 60) };
            stage.Design("elite_" + (4 + i), Vector3.Zero, 0, 0).Parent = ship;
            ships.Add(ship.Add<ShipHullHealth>());
        }
        stage.Look(new Vector3(0, 4, 0), 0, 50, 80);
    }

    protected override void Direct(double time)
    {
        foreach (var ship in ships)
        {
            if (!ship || ship.IsSunk)
                continue;
            // The picture at 1.8 thus shows her damaged but not yet struck; the next, at 2.6,
            // comes after the blow.
            if (time < Struck)
                ship.ServerSetHp(0.2f * ship.MaxHp);
            else
                ship.ApplyDamage(ship.Hp + 1, ShipHullHealth.Nobody);
        }
    }
}
