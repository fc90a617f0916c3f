/*
 * Photographs the islands of each region from the south and writes their heights to a JSON list.
 * For each region the ship is teleported there first, since the search finds only islands that are
 * loaded by then. One still camera serves for the pictures and is destroyed at the end.
 */
using System.Globalization;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Every island of the joined sea from the south, and how low and high it is.
public sealed class IsleShotsProbe : Probe
{
    const string Isle = "Isle3D_";
    const float South = -500,
        Eye = 6,
        Away = 70;

    /// <summary>
    /// `ok` is left out of the line; it holds only the time and the log text.
    /// </summary>
    protected override ResultLine Result(bool ok, string log) => new ResultLine().Time().Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(3);
        yield return Wait.For(LightLantern());
        var still = StillCamera.Make("IsleShotCam", 1280, 640);
        var (seen, lines) = (new HashSet<SceneObject>(), new List<string>());
        foreach (var region in SeaWorld.Regions)
        {
            Motor.DevTeleport(region.offset + new Vector3(0, 0.3f, South), Quaternion.Identity);
            yield return Wait.ForReal(8);
            var isles = Named(Isle);
            Log.Info($"Isle shots: region {region.code}, ship at {Ship.Position.InMetres()}, islands loaded {isles.Length}");
            // `Add` is false for an island already met, so one that is still loaded in the next
            // region is listed once, under the first.
            foreach (var isle in isles.Where(seen.Add))
            {
                var box = isle.AllBelow<MeshRenderer>().Aggregate(Bounds.None, static (all, part) => all.With(part.Bounds));
                // An island without mesh renderers has no extent to frame and gets neither picture
                // nor entry.
                if (box.IsNone)
                    continue;
                var (middle, half) = (box.Centre, box.Size / 2);
                // Backs off by half the longer side plus `Away`: an island 100 m wide and 60 m
                // deep is taken from 120 m south of its middle.
                var from = new Vector3(middle.X, Eye, middle.Z - Math.Max(half.X, half.Z) - Away);
                var picture = Path.Combine(Folder, $"{region.code}_{isle.Name[Isle.Length..]}.png");
                yield return Wait.For(still.Take(picture, 40, () => (from, middle with { Y = 3 })));
                lines.Add(
                    new ResultLine()
                        .Text("map", region.code)
                        .Text("isle", isle.Name)
                        .Number("y", isle.Position.Y, "0.00")
                        .Number("minY", box.Min.Y, "0.0")
                        .Number("maxY", box.Max.Y, "0.0")
                        .ToString()
                );
            }
        }
        still.Object.Destroy();
        AtomicFile.Write(Path.Combine(Folder, "isle_shots.json"), $"[\n{string.Join(",\n", lines)}\n]");
        Finish(true, string.Create(CultureInfo.InvariantCulture, $"{lines.Count} islands"));
    }
}
