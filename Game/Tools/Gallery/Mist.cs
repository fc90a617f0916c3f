using Harrowdeep.World;

namespace Harrowdeep.Tools;

/// A ship about to vanish in a bank of fog.
[Order(47)]
sealed class Mist : GalleryPage
{
    public override void Build(Stage stage)
    {
        new SceneObject("FogBank", stage.Root).Add<FogBank>();
        stage.Ship("frigate", new(150, 0, -60), -60);
        stage.Look(new(110, 0, -20), 10, 50, 230);
    }
}
