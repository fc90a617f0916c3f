using System.Globalization;
using Harrowdeep.Npc;

namespace Harrowdeep.Tools;

/// The sea's creatures as they move and strike, as a row of pictures.
[Order(63)]
sealed class Creatures : GalleryPage
{
    static readonly double[] moments = [0.5, 1, 1.5, 2, 2.25, 2.4, 2.8];

    readonly List<SceneObject> creatures = [];

    public override double Pace => 0.25;
    public override bool IsMeasure => true;

    public override void Build(Stage stage)
    {
        var x = -36;
        foreach (var visual in (string[])["reefcoil", "clawmaw", "duskwing", "clawling"])
        {
            var creature = stage.Npc(visual, new Vector3(x, 0, 0), visual == "reefcoil" ? 75 : 150, 0);
            creature.Add<CreatureMotion>();
            creatures.Add(creature);
            x += 24;
        }
        stage.Look(new Vector3(-4, 1, 0), 0, 34, 66);
    }

    public override IEnumerator<Wait>? Measure(string folder) => Film(folder);

    IEnumerator<Wait> Film(string folder)
    {
        var began = Clock.Time;
        foreach (var moment in moments)
        {
            while (Clock.Time - began < moment) yield return Wait.NextFrame;
            if (moment == 2) foreach (var creature in creatures) CreatureMotion.Attack(creature);
            Screenshot.Take(Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"Creatures {moment:0.00}.png")));
            yield return Wait.NextFrame;
        }
    }
}
