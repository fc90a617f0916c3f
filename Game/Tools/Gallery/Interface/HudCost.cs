using Harrowdeep.CameraFx;
using Harrowdeep.Ships;

namespace Harrowdeep.Tools;

/// The HUD of a ship under way on a calm sea: what it costs in every frame.
[Order(94)]
sealed class HudCost : MeasuredPage
{
    public override void Build(Stage stage)
    {
        stage.Camera.Object.Add<ShipCameraFollow>();
        OwnSea.Join(stage, default, 0, static ship => ship.Get<ShipMotor>()!.SailTo(new(0, 0, 300)));
    }
}
