namespace Harrowdeep.Tools;

/// A low view with horizon and islands, as in the front end and on tours.
[Order(40)]
sealed class Passage : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Shine(new(-0.62f, 0.58f, -0.62f));
        stage.Islands();
        stage.Ship("frigate", Vector3.Zero, 64, 7);
        stage.Look(new(2, 14, 6), -28, 12, 79, 42);
    }
}
