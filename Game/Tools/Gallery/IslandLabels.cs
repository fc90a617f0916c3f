using Harrowdeep.Events;
using Harrowdeep.UI.Guilds;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// What floats over guild islands, from a ship at the gate. The camera stands at each of the game's distances.
abstract class IslandLabels(float pitch, float distance) : GalleryPage
{
    static readonly Vector3 keep = new(543, 0, -205);

    public override void Build(Stage stage)
    {
        if (MapCatalog.Load()?.Get(GuildIsland.Map) is { } map)
            stage.Region(map);
        var ship = stage.Design("elite_2", new Vector3(500, 0, -205), 90, 0);
        MapRuntime.Preview = ship;
        stage.Look(ship.Position, 0, pitch, distance);
        GuildIslands.Create().Hear(MadeUpIslands.Around(keep));
        new SceneObject("Labels", stage.Root).Add<GuildIslandLabels>();
    }
}

[Order(67)]
sealed class IslandLabelsNear() : IslandLabels(46, 55);

[Order(67)]
sealed class IslandLabelsUsual() : IslandLabels(49.5f, 115);

[Order(67)]
sealed class IslandLabelsFar() : IslandLabels(58, 260);
