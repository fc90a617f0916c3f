using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// The largest things that a sea is made of, read and unpacked beside the frames of the screens before it: its first frame then finds them.
static class SeaSupplies
{
    static Task? coming;

    /// Begins at the first call; done when everything lies ready.
    public static Task Load() =>
        coming ??= Task.WhenAll([GameRes.Prepare(ShipDesignVisual.BuiltInModel), .. Maps.Select(MapContent.Prepare), Pictures()]);

    static IEnumerable<string> Maps =>
        SeaWorld.Active ? SeaWorld.Regions.Select(static region => region.def.contentKey)
        : MapSession.Current is { } map ? [map.contentKey]
        : [];

    static Task Pictures()
    {
        var pictures = GameRes.LoadAll<Texture>("Fx");
        return Task.Run(() => Parallel.ForEach(pictures, static picture => picture.Unpack()));
    }
}
