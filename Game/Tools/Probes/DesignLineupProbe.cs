/*
 * Sets up a row of ship designs ahead of the captain and photographs it twice from the same spot,
 * first at scale 1 and then at the scale that ShipDesignVisual gives each. The scales go to
 * lineup.json beside the pictures, for comparing by eye and by number.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Ships;

namespace Harrowdeep.Tools.Probes;

/// Eight designs side by side: as they were built, and as large as the game shows them.
public sealed class DesignLineupProbe : Probe
{
    const float Apart = 30,
        Ahead = 60;

    static readonly string[] ids =
    [
        "elite_1",
        "elite_26",
        "admin_frostbyte",
        "ev_pumpkin",
        "elite_spike20",
        "ev_longwei",
        "admin_wraith",
        "elite_blacksails",
    ];

    protected override string PictureName(string name) => name + ".png";

    protected override ResultLine Result(bool ok, string log) => new ResultLine().Time().Text("log", log);

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        var middle = Ship.Position + Ahead * Vector3.UnitZ;
        var row = new List<(string Id, Model Model, SceneObject Ship)>();
        for (var i = 0; i < ids.Length; i++)
        {
            var coming = GameContent.Prepare(DesignCatalog.Get(ids[i]).Visual);
            yield return Wait.Until(() => coming.IsCompleted);
            // A design without a model leaves a gap, since places follow the index in `ids`; the
            // count in the final log is then below eight.
            if (ShipDesignVisual.ModelOf(ids[i]) is not { } model)
                continue;
            // Centred on the middle: with eight designs 30 apart, x runs from -105 to 105.
            var place = new SceneObject("Lineup_" + ids[i])
            {
                Position = new(middle.X + (i - (ids.Length - 1) / 2f) * Apart, 0, middle.Z),
                Rotation = Turn.Yaw(90),
            };
            row.Add((ids[i], model, ShipDesignVisual.Wear(place, "Visual", model, 1)));
        }

        // 240 for eight designs. Pose scales with it, 100.8 up and 252 back, so a longer list
        // moves the camera away by itself.
        var width = Apart * ids.Length;
        var still = StillCamera.Make("LineupCam", 1920, 900);
        (Vector3, Vector3) Pose() => (middle with { Y = 0.42f * width, Z = middle.Z - 1.05f * width }, middle with { Y = 5 });
        IEnumerator<Wait> Take(string name) => still.Take(Path.Combine(Folder, PictureName(name)), 40, Pose);

        yield return Wait.ForReal(0.6);
        yield return Wait.For(Take("01_before"));
        var lines = new List<string>();
        foreach (var (id, model, ship) in row)
        {
            var scale = ShipDesignVisual.SizeScale(id, model);
            // Works as the final size because Wear was given a scale of 1; a second pass would
            // multiply again.
            ship.LocalScale *= scale;
            lines.Add(new ResultLine().Text("id", id).Number("scale", scale, "0.000").ToString());
        }
        yield return Wait.ForReal(0.6);
        yield return Wait.For(Take("02_after"));
        AtomicFile.Write(Path.Combine(Folder, "lineup.json"), $"[\n{string.Join(",\n", lines)}\n]");
        still.Object.Destroy();
        Finish(true, $"{row.Count} designs");
    }
}
