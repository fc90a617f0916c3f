namespace Harrowdeep.Tools;

/// A captain's whole view in battle.
[Order(50)]
sealed class Hud : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Islands();
        stage.Ship("frigate", new(-22, 0, 0), 20);
        stage.Ship("ghost", new(26, 0, 24), 12, 5);
        stage.Look(new(0, 0, 10), 0, 49, 115);
        InterfacePages.Hud().Parent = stage.Root;
    }
}
