/*
 * Sets three ships among the islands and looks from 260 m, the tilt and distance that FogOfWar
 * uses too.
 */
namespace Harrowdeep.Tools;

/// The farthest zoom step, over a coast.
[Order(12)]
sealed class GameCameraFar : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate", new(-10, 0, 60), 40);
        stage.Ship("sloop", new(60, 0, 70), -60);
        stage.Ship("ghost", new(-70, 0, 110), 120, 5);
        stage.Look(new(20, 0, 100), 0, 58, 260);
    }
}
