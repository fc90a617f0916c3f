using Harrowdeep.Combat;

namespace Harrowdeep.Tools;

/// What wounds cost: ten ships, three of them burning and one going down, at rest otherwise.
[Order(92)]
sealed class WoundedFleet : MeasuredPage
{
    const ulong Nobody = ulong.MaxValue;

    public override void Build(Stage stage)
    {
        for (var i = 0; i < 10; i++)
        {
            var ship = new SceneObject("Ship " + i, stage.Root, new Vector3(i % 4 * 30 - 45, 0, i / 4 * 30 - 30)) { Rotation = Turn.Yaw(i * 41) };
            stage.Design(DesignCatalog.All[i * 4].Id, Vector3.Zero, 0, 0).Parent = ship;
            var hull = ship.Add<ShipHullHealth>();
            if (i < 3) hull.ServerSetHp((0.45f - 0.13f * i) * hull.MaxHp);
            if (i == 3) hull.ApplyDamage(hull.MaxHp + 1, Nobody);
        }
        stage.Look(new Vector3(0, 6, 0), 0, 49, 115);
    }
}
