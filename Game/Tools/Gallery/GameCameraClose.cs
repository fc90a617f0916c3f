namespace Harrowdeep.Tools;

/// The same sea from the nearest zoom step.
[Order(11)]
sealed class GameCameraClose : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate", new(-8, 0, 0), 20);
        stage.Ship("ghost", new(40, 0, 24), 12, 5);
        stage.Look(new(0, 4, 4), 0, 46, 55);
    }
}
