using Harrowdeep.UI.Hud;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// The edge between two regions as a captain comes near it; in a storm with `--gallery-light stormcrest`.
[Order(46)]
sealed class BorderPage : GalleryPage
{
    public override string Name => "Border";

    public override void Build(Stage stage)
    {
        SeaEdges.Create().SetParent(stage.Root, keepWorldPlace: true);
        BorderLabels.Create().Object.SetParent(stage.Root);
        var region = SeaWorld.ZoneAt(new Vector3(560, 0, 40))!;
        MapIsolation.DrawBounds(region);
        Stage.LightAs(region.def);
        stage.Ship("frigate", new Vector3(560, 0, 40), 60);
        stage.Look(new(560, 0, 40), 90, 50, 130);
    }
}
