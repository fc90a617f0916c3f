using Harrowdeep.World;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// Every kind of treasure and a Lion Chest from near, and one of each from far away; `--gallery-map MAP` takes them to a region.
[Order(62)]
sealed class Glitters : GalleryPage
{
    public override void Build(Stage stage)
    {
        if (CommandLine.Get("--gallery-map") is { } waters && MapCatalog.Load()?.Get(waters) is { } map)
            stage.Region(map);
        foreach (var kind in Enum.GetValues<GlitterKind>())
            if (kind != GlitterKind.LionChest)
                SeaGlitters.Display(stage.Root, new Vector3(-48 + 24 * (int)kind, 0.6f, 0), kind);
        SeaGlitters.Display(stage.Root, new Vector3(30, 0.6f, 84), GlitterKind.Gold);
        foreach (var at in (ReadOnlySpan<Vector3>)[new(-38, -0.35f, -20), new(0, -0.35f, 84)])
            SeaGlitters.Display(stage.Root, at, GlitterKind.LionChest);
        stage.Ship("frigate", new(-10, 0, -38), 20);
        stage.Look(new(0, 0, 10), 0, 49, 115);
    }
}
