using Harrowdeep.World;

namespace Harrowdeep.Tools;

/// Gulls round a ship, close enough to see them beat their wings.
[Order(45)]
sealed class Birds : GalleryPage
{
    public override void Build(Stage stage)
    {
        stage.Ship("sloop", Vector3.Zero, 30, 5);
        SeaBirds.CreateFlock(new(4, 0, 0), 13, 14, 12)!.Object.SetParent(stage.Root);
        stage.Look(new(3, 9, 2), -30, 40, 42);
    }
}
