namespace Harrowdeep.Tools;

/// A town with its piers, as a captain sees it who comes in.
[Order(20)]
sealed class Harbour : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate furled", new(92, 0, 143), 178, 0);
        stage.Ship("sloop", new(138, 0, 118), -58, 4);
        stage.Look(new(124, 4, 158), -22, 50, 115);
    }
}
