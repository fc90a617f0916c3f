using System.Globalization;
using Harrowdeep.Combat;

namespace Harrowdeep.Tools;

/// A plain ball from gun to hull, with all that is seen of it, as a row of pictures.
[Order(61)]
sealed class Shots : GalleryPage
{
    static readonly float[] moments = [0.05f, 0.2f, 0.6f, 0.95f, 1.05f, 1.3f, 1.8f];

    SceneObject firer = null!, target = null!;

    /// Slow enough for a machine without a graphics card.
    public override double Pace => 0.1;
    public override bool IsMeasure => true;

    public override void Build(Stage stage)
    {
        stage.Look(new Vector3(0, 2, 0), 0, 50, 115);
        firer = stage.Design("elite_5", new Vector3(-26, 0, 0), 10, 0);
        target = stage.Npc("reef_raider", new Vector3(24, 0, 6), 40, 0);
    }

    public override IEnumerator<Wait>? Measure(string folder) => Film(folder);

    IEnumerator<Wait> Film(string folder)
    {
        ProjectilePool.Ensure().FireVolley(firer, target, 1234);
        var began = Clock.Time;
        foreach (var moment in moments)
        {
            while (Clock.Time - began < moment) yield return Wait.NextFrame;
            Screenshot.Take(Path.Combine(folder, string.Create(CultureInfo.InvariantCulture, $"Shots {moment:0.00}.png")));
            yield return Wait.NextFrame;
        }
    }
}
