/*
 * Shows two neighbouring regions at once and moves the border's drawing from one state to the
 * other over 1.2 seconds. Build lays both lands and takes floor, light and water from the region
 * being entered; Direct then needs its next and left.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// A ship comes over a border: the land she leaves goes while the next region's comes.
[Order(47)]
sealed class Crossing : FilmPage
{
    static readonly Vector3 place = new(615, 0, -190);

    SeaWorld.Region next = null!;
    SceneObject? left;

    protected override double[] Moments => [0.1, 0.4, 0.7, 1, 1.3];

    public override void Build(Stage stage)
    {
        next = SeaWorld.ZoneAt(place)!;
        left = Lay(SeaWorld.ZoneAt(place with { X = 560 })!, stage);
        Lay(next, stage);
        SeaFloor.Show(next.def, next.offset);
        Stage.LightAs(next.def);
        MapRuntime.ApplyWater(next.def);
        stage.Ship("frigate", place, 80);
        stage.Look(place, 0, 52, 230);
    }

    protected override void Direct(double time)
    {
        // Falls from 1 to 0: 0.5 at 0.6 seconds, and 0 from 1.2 on, when the land left behind is
        // switched off.
        var stillToCome = Math.Max(0, 1 - (float)time / 1.2f);
        MapIsolation.DrawBounds(next, stillToCome);
        if (left)
            left!.Active = stillToCome > 0;
    }

    static SceneObject? Lay(SeaWorld.Region region, Stage stage)
    {
        var land = MapContent.Place(region.def, "MapContent_" + region.def.id, region.offset);
        if (land)
            land!.SetParent(stage.Root, keepWorldPlace: true);
        return land;
    }
}
