using Harrowdeep.Catalogs;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// Ten ships off a coast from the usual distance, with the HUD: what a player's machine has to draw most of the time.
/// They lie before the home harbour, or in the waters that `--gallery-map MAP` names.
[Order(91)]
sealed class Skirmish : MeasuredPage
{
    const int Ships = 10,
        Own = 5; // in the middle of the picture

    public override void Build(Stage stage)
    {
        var maps = MapCatalog.Load()!;
        stage.Region(CommandLine.Get("--gallery-map") is { } wanted ? maps.Get(wanted)! : maps.Start!);
        for (var i = 0; i < Ships; i++)
        {
            var at = new Vector3(i % 4 * 30 - 130, 0, i / 4 * 30 - 360);
            if (i == Own)
                OwnSea.Join(stage, at, i * 41);
            else
                stage.Raider(DesignCatalog.All[i * 4].Id, at, i * 41, 5);
        }
        stage.Look(new(-110, 0, -330), 0, 49, 115);
    }
}
