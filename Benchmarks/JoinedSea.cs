using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// The whole sea with all its islands, as the sea server has it, but without a network.
static class JoinedSea
{
    /// Keep what it answers until the end: the islands come from it.
    public static Bundle Load()
    {
        App.Headless = true;
        App.Install();
        var bundle = Shipped.Load();
        Scenes.Register("Sea", PlaceIslands);
        Scenes.Load("Sea");
        Loop.Frame();
        return bundle;
    }

    static void PlaceIslands()
    {
        foreach (var region in SeaWorld.Regions)
            MapContent.Place(region.def, region.def.id, region.offset);
    }
}
