using Harrowdeep.Combat;
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools;

/// Sixty ships near a coast in the smoke of their guns, with the HUD: more than any battle brings together.
[Order(90)]
sealed class CrowdedSea : MeasuredPage
{
    const int Clouds = 20, PuffsEach = 500;         // 10,000 particles in all

    public override void Build(Stage stage)
    {
        stage.Islands();
        var designs = DesignCatalog.All;
        for (var i = 0; i < 60; i++) stage.Design(designs[i % designs.Length].Id, new(i % 10 * 32 - 144, 0, i / 10 * 38 - 80), i * 37, 5);
        stage.Look(new(0, 0, 10), 0, 58, 260);
        InterfacePages.Hud().Parent = stage.Root;
        if (FxLibrary.Load() is { } library) for (var i = 0; i < Clouds; i++) Smoke(stage.Root, library, i);
    }

    static void Smoke(SceneObject root, FxLibrary library, int i)
    {
        var at = new SceneObject("Smoke", root, new Vector3(i % 10 * 46 - 210, 4, i / 10 * 104 - 110));
        var smoke = FxBuilder.Looping(at, "Puffs", library.smoke, (6, 8), (1, 6), (1.5f, 3), new Colour(0.97f, 0.95f, 0.91f));
        (smoke.Most, smoke.Rate) = (PuffsEach, PuffsEach / 6f);
        FxBuilder.Shape(smoke, EmitterShape.Sphere, 0, 4);
        FxBuilder.FadeOut(smoke, Colour.White, Colour.White, 0.2f);
        FxBuilder.Sheet(smoke);
        smoke.Play();
        smoke.Simulate(9);
    }
}
