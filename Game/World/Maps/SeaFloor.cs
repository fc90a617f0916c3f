namespace Harrowdeep.World.Maps;

/// What lies under a region's water: its heights colour the sea, and the waves die down over its shallows.
static class SeaFloor
{
    static readonly Property floor = "_SeaFloor",
        floorPlace = "_SeaFloorST",
        isFloorOn = "_SeaFloorOn",
        ownFloor = "_SeaFloorOwn";
    static readonly Property calm = "_QV_ShoreCalm",
        calmPlace = "_QV_ShoreCalmST",
        isCalmOn = "_QV_ShoreCalmOn";

    /// The pictures reach this far beyond the map on every side.
    const float Margin = 250;

    /// The share of them that shows the map itself, without what belongs to its neighbours.
    const float Own = (MapGrid.Half + 35) / (MapGrid.Half + Margin);

    /// The pictures of a map lie beside its content, round its centre.
    public static void Show(MapDefinition map, Vector3 centre)
    {
        const float half = MapGrid.Half + Margin,
            width = half * 2;
        var place = new Vector4(1 / width, 1 / width, 0.5f - centre.X / width, 0.5f - centre.Z / width);
        Put(map, "floor", floor, floorPlace, isFloorOn, place);
        Globals.Set(ownFloor, MapGrid.Half / (MapGrid.Half + Margin));
        if (Put(map, "calm", calm, calmPlace, isCalmOn, place) is { } grid)
            ShoreCalm.Set(grid.Pixels, grid.Width, grid.Height, centre.X - half, centre.Z - half, width / grid.Width);
        else
            ShoreCalm.Clear();
    }

    static Texture? Put(MapDefinition map, string what, Property texture, Property where, Property isOn, Vector4 place)
    {
        var picture = map.contentKey.Length > 0 ? GameContent.Load<Texture>($"{map.contentKey} {what}") : null;
        Globals.Set(texture, picture);
        Globals.Set(where, place);
        Globals.Set(
            isOn,
            picture == null ? 0
                : SeaWorld.Active ? 1
                : Own
        );
        return picture;
    }
}
