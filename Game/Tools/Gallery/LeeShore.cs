using Harrowdeep.CameraFx;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// A ship where the land hides her most from the game's camera, or at the place that `--gallery-look X,Z,DISTANCE` names:
/// hills, trees and houses must let her be seen, and still look whole.
sealed class LeeShore(MapDefinition map, int number) : GalleryPage
{
    const float Pitch = 49;
    const int Places = 2;

    static readonly RayHit[] hits = new RayHit[8];

    public static IEnumerable<GalleryPage> All =>
        from map in MapCatalog.Load()?.maps ?? []
        where GameRes.Load<Model>(map.contentKey) != null
        from number in Enumerable.Range(1, RegionPage.Wanted == null ? Places : 1)
        select new LeeShore(map, number);

    public override string Name => $"Lee shore {map.id} {number}";

    public override void Build(Stage stage)
    {
        stage.Region(map);
        var (at, distance) = RegionPage.Wanted is [var x, var z, var far] ? (new Vector3(x, 0, z), far) : (Berth(), 115);
        MapRuntime.Preview = stage.Design("elite_1", at, 85, 0);
        stage.Camera.Object.Add<SightHole>();
        stage.Look(at, 0, Pitch, distance);
    }

    /// Behind most of the land, the first two far from each other.
    Vector3 Berth()
    {
        var found = new List<(Vector3 At, int Behind)>();
        var toEye = -Vector3.Transform(Vector3.UnitZ, Turn.Euler(Pitch, 0));
        for (var x = -560; x <= 560; x += 7)
        for (var z = -560; z <= 560; z += 7)
            if (new Vector3(x, 0, z) is var at && HasRoom(at) && Behind(at, toEye) is > 0 and var behind)
                found.Add((at, behind));
        var chosen = new List<Vector3>();
        foreach (var (at, _) in found.OrderByDescending(static f => f.Behind))
            if (chosen.TrueForAll(other => Vector3.Distance(other, at) > 150))
                chosen.Add(at);
        return chosen.ElementAtOrDefault(number - 1);
    }

    static bool HasRoom(Vector3 at)
    {
        for (var x = -15; x <= 15; x += 5)
        for (var z = -5; z <= 5; z += 5)
            if (ShipNavGrid.KeelOnLand(at + new Vector3(x, 0, z)))
                return false;
        return true;
    }

    /// How many points of a ship the land covers.
    static int Behind(Vector3 at, Vector3 toEye)
    {
        var count = 0;
        for (var i = 0; i < 12; i++)
            if (Physics.RaycastAll(at + new Vector3(i % 4 * 8 - 12, 2 + i / 4 * 6, 0), toEye, 115, hits) > 0)
                count++;
        return count;
    }
}
