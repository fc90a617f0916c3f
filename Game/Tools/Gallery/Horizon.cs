using Harrowdeep.World;

namespace Harrowdeep.Tools;

/// Where the sea ends, from a ship's deck: haze, and the bank of fog standing in the water.
[Order(48)]
sealed class Horizon : GalleryPage
{
    public override void Build(Stage stage)
    {
        new SceneObject("FogBank", stage.Root, new Vector3(-170, 0, 420)).Add<FogBank>();
        stage.Ship("frigate", new(40, 0, 60), -60);
        stage.Look(new(0, 8, 60), 0, 5, 120);
        stage.Camera.Far = 1600;
        HorizonHaze.Create()?.Object.SetParent(stage.Root);
    }
}
