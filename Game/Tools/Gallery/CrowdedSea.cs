/*
 * Fills the start region with a grid of sixty ships and twenty clouds of smoke, as a heavy scene
 * to measure. One place in the grid goes to OwnSea.Join, the others to raiders that take the
 * designs in turn.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Fx;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools;

/// Sixty ships before the home harbour in the smoke of their guns, with the HUD: more than any battle brings together.
[Order(90)]
sealed class CrowdedSea : MeasuredPage
{
    const int Ships = 60,
        Own = 22; // in the middle of the picture
    const int Clouds = 20,
        PuffsEach = 500; // 10,000 particles in all

    public override void Build(Stage stage)
    {
        stage.Region(MapCatalog.Load()!.Start!);
        var designs = DesignCatalog.All;
        for (var i = 0; i < Ships; i++)
        {
            // Ten to a row: Own = 22 falls in column 2 of row 2, at x = -110 and z = -318, close
            // to where the camera looks.
            var at = new Vector3(i % 10 * 30 - 170, 0, i / 10 * 36 - 390);
            if (i == Own)
                OwnSea.Join(stage, at, i * 37);
            else
                stage.Raider(designs[i % designs.Length].Id, at, i * 37, 5);
        }
        stage.Look(new(-120, 0, -310), 0, 58, 260);
        if (FxLibrary.Load() is { } library)
            for (var i = 0; i < Clouds; i++)
                Smoke(stage.Root, library, i);
    }

    static void Smoke(SceneObject root, FxLibrary library, int i)
    {
        var at = new SceneObject("Smoke", root, new Vector3(i % 10 * 30 - 170, 4, i / 10 * 90 - 350));
        var smoke = FxBuilder.Looping(at, "Puffs", library.smoke, (6, 8), (0.5f, 2), (3, 5.5f), new Colour(0.97f, 0.95f, 0.91f, 0.3f));
        (smoke.Most, smoke.Rate) = (PuffsEach, PuffsEach / 6f);
        FxBuilder.Shape(smoke, EmitterShape.Sphere, 0, 4);
        FxBuilder.FadeOut(smoke, Colour.White, Colour.White, 0.2f);
        FxBuilder.Sheet(smoke);
        smoke.Play();
        // The rate brings 500 puffs in about six seconds, so running nine ahead starts the page
        // with full clouds.
        smoke.Simulate(9);
    }
}
