using Harrowdeep.Combat;

namespace Harrowdeep.Tools;

/// The four steps of a hurt ship as the game camera sees them, heading north and north-east; then they go down and come back whole.
[Order(32)]
sealed class Wounds : FilmPage
{
    static readonly float[] hulls = [0.7f, 0.45f, 0.3f, 0.2f];

    readonly List<ShipHullHealth> ships = [];

    protected override double[] Moments => [7, 8];

    public override void Build(Stage stage)
    {
        ships.Clear();
        for (var i = 0; i < 8; i++)
        {
            var ship = new SceneObject("Ship " + i, stage.Root, new Vector3(i % 4 * 30 - 45, 0, i / 4 * 40 - 22))
            {
                Rotation = Turn.Yaw(i / 4 * 45),
            };
            stage.Design("elite_" + (3 + i % 4), Vector3.Zero, 0, 0).Parent = ship;
            ships.Add(ship.Add<ShipHullHealth>());
        }
        stage.Look(new Vector3(0, 6, 0), 0, 50, 115);
    }

    protected override void Direct(double time)
    {
        for (var i = 0; i < ships.Count; i++)
        {
            ships[i].ServerSetHp(hulls[i % 4] * ships[i].MaxHp);
            ships[i].Object.Position += ships[i].Object.Forward * (i % 2 == 0 ? 0 : 0.1f);
        }
    }
}
