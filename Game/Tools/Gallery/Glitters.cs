using Harrowdeep.World;

namespace Harrowdeep.Tools;

/// Every kind of treasure from near, and one from 200 m away.
[Order(62)]
sealed class Glitters : GalleryPage
{
    public override void Build(Stage stage)
    {
        foreach (var kind in Enum.GetValues<GlitterKind>())
            SeaGlitters.Display(stage.Root, new Vector3(-48 + 24 * (int)kind, 0.6f, 0), kind);
        SeaGlitters.Display(stage.Root, new Vector3(30, 0.6f, 150), GlitterKind.Gold);
        stage.Ship("frigate", new(-10, 0, -38), 20);
        stage.Look(new(0, 0, 10), 0, 49, 115);
    }
}
