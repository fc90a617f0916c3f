namespace Harrowdeep.Tools;

/// The sea as the player first sees it: 40 degrees, looking down from 115 m.
[Order(10)]
sealed class GameCamera : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate", new(-22, 0, 0), 20);
        stage.Ship("ghost", new(26, 0, 24), 12, 5);
        stage.Ship("sloop", new(-14, 0, 88), -14);
        stage.Look(new(0, 0, 10), 0, 49, 115);
    }
}
