using Harrowdeep.Catalogs;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// Ten ships off a coast from the usual distance, with the HUD: what a player's machine has to draw most of the time.
/// They lie before the home harbour, or in the waters that `--gallery-map MAP` names.
[Order(91)]
sealed class Skirmish : MeasuredPage
{
    public override void Build(Stage stage)
    {
        var maps = MapCatalog.Load()!;
        stage.Region(CommandLine.Get("--gallery-map") is { } wanted ? maps.Get(wanted)! : maps.Start!);
        for (var i = 0; i < 10; i++)
            stage.Design(DesignCatalog.All[i * 4].Id, new(i % 4 * 30 - 130, 0, i / 4 * 30 - 360), i * 41, 5);
        stage.Look(new(-110, 0, -330), 0, 49, 115);
        InterfacePages.Hud().Parent = stage.Root;
    }
}
