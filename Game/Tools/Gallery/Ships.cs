/*
 * Sets a sloop, a frigate and a ghost ship along X on one heading and views them almost level from
 * afar, through a narrow field of view.
 */
namespace Harrowdeep.Tools;

/// One maker, three recipes.
[Order(30)]
sealed class Ships : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Shine(new(0.35f, 0.55f, -0.75f));
        stage.Ship("sloop", new(-60, 0, -14), 90);
        stage.Ship("frigate", new(-14, 0, -6), 90);
        stage.Ship("ghost", new(47, 0, 0), 90);
        stage.Look(new(4, 15.5f, 0), -20, 6, 250, 19.8f);
    }
}
