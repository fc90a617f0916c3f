/*
 * Builds four particle effects in code beside a frigate and holds them at one instant. Build makes
 * an anchor object for each and passes it with the loaded library to Broadside, Splash, Fire or
 * Sparks, which hang their particle systems below it. After that it runs the systems under the
 * stage's root forward to Moment, since the page's own time stands still.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.Tools;

/// Smoke, fire, splash and sparks side by side, as the game camera sees them.
[Order(60)]
sealed class Effects : GalleryPage
{
    static readonly Colour powder = new(0.97f, 0.95f, 0.91f),
        soot = new(0.16f, 0.15f, 0.15f),
        ember = new(1, 0.62f, 0.22f);

    /// The picture is taken so many seconds into the broadside.
    const float Moment = 3.7f;

    /// <summary>
    /// At pace 0 no frame moves the particles on, so what is seen comes from the Simulate call in
    /// Build.
    /// </summary>
    public override double Pace => 0;

    public override void Build(Stage stage)
    {
        stage.Look(new Vector3(0, 4, 0), 0, 48, 62);
        stage.Ship("frigate", new Vector3(-14, 0, 6), 90, 0);
        // Without the library the page still stands, with the frigate alone.
        if (FxLibrary.Load() is not { } library)
            return;
        Broadside(new SceneObject("Broadside", stage.Root, new Vector3(-14, 4, -2)), library);
        Splash(new SceneObject("Splash", stage.Root, new Vector3(14, 0.2f, -8)), library);
        Fire(new SceneObject("Fire", stage.Root, new Vector3(-8, 6, 8)), library);
        Sparks(new SceneObject("Sparks", stage.Root, new Vector3(20, 3, 8)), library);
        // Must come after the four builders: a system added later would not be found here and
        // would stay unplayed.
        foreach (var layer in stage.Root.AllBelow<ParticleSystem>())
        {
            layer.Play();
            layer.Simulate(Moment);
        }
    }

    static void Broadside(SceneObject at, FxLibrary library)
    {
        for (var gun = 0; gun < 9; gun++)
        {
            // Nine guns stand 3.4 apart, from -14 to 13.2 along the anchor, each turned half round
            // so that it points away from the frigate behind.
            var muzzle = new SceneObject("Gun", at, new Vector3(gun * 3.4f - 14, 0, 0)) { LocalRotation = Turn.Euler(0, 180) };
            var smoke = FxBuilder.Looping(muzzle, "Smoke", library.smoke, (2.4f, 4f), (4, 22), (2.6f, 4.6f), powder);
            (smoke.Rate, smoke.Duration) = (0, 3);
            // Each gun goes off 0.12 s after the one before, the ninth at 0.96 s; with the rate at
            // 0 the burst is the smoke's only source.
            smoke.Bursts = [new ParticleBurst(gun * 0.12f, 14)];
            FxBuilder.Shape(smoke, EmitterShape.Cone, 9, 0.2f);
            FxBuilder.SizeOverLife(smoke, 0.35f, 1.5f);
            FxBuilder.FadeOut(smoke, Colour.White, new Colour(0.8f, 0.82f, 0.86f), 0.03f);
            FxBuilder.Drag(smoke, 0.11f);
            FxBuilder.Wind(smoke, new Vector3(0.5f, 0.35f, 0.2f));
            FxBuilder.Sheet(smoke);
            FxBuilder.Spin(smoke, 22);
            var flash = FxBuilder.Looping(
                muzzle,
                "Flash",
                library.fire,
                (0.10f, 0.2f),
                (10, 26),
                (1.2f, 2.4f),
                new Colour(2.6f, 1.5f, 0.6f)
            );
            (flash.Duration, flash.Bursts) = (3, [new ParticleBurst(gun * 0.12f, 7)]);
            FxBuilder.Shape(flash, EmitterShape.Cone, 7, 0.1f);
            FxBuilder.Sheet(flash);
        }
    }

    static void Splash(SceneObject at, FxLibrary library)
    {
        var column = FxBuilder.Looping(at, "Column", library.spray, (0.9f, 1.5f), (6, 13), (1.8f, 3.4f), Colour.White);
        (column.Duration, column.Bursts) = (3, [new ParticleBurst(0, 26)]);
        // A quarter turn about X points the cone upwards, where it would otherwise lie level.
        column.Emitter = Emitter.Default with { Shape = EmitterShape.Cone, Angle = 11, Radius = 0.6f, Turn = Turn.Euler(-90, 0) };
        FxBuilder.Gravity(column, 1.1f);
        FxBuilder.SizeOverLife(column, 0.5f, 1.6f);
        FxBuilder.FadeOut(column, Colour.White, Colour.White, 0.05f);
        FxBuilder.Sheet(column);
        var drops = FxBuilder.Looping(at, "Drops", library.droplets, (0.7f, 1.3f), (7, 15), (0.8f, 1.6f), Colour.White);
        (drops.Duration, drops.Bursts) = (3, [new ParticleBurst(0, 24)]);
        // Copies the column's emitter and changes only the angle, from 11 to 30 degrees, so the
        // drops fly wider from the same base.
        drops.Emitter = column.Emitter with { Angle = 30 };
        FxBuilder.Gravity(drops, 1.4f);
        FxBuilder.Sheet(drops);
        var foam = FxBuilder.Looping(at, "Foam", library.foam, (1.6f, 2.4f), 0, (4, 6), Colour.White);
        (foam.Duration, foam.Bursts) = (3, [new ParticleBurst(0, 2)]);
        FxBuilder.Horizontal(foam);
        FxBuilder.SizeOverLife(foam, 0.3f, 1.5f);
        FxBuilder.FadeOut(foam, Colour.White, Colour.White, 0.1f);
        FxBuilder.Sheet(foam);
    }

    static void Fire(SceneObject at, FxLibrary library)
    {
        var flames = FxBuilder.Looping(at, "Flames", library.fire, (0.5f, 1), (1.5f, 4), (1.6f, 3), new Colour(2.2f, 1.15f, 0.4f));
        flames.Rate = 34;
        flames.StartTurn = (-0.25f, 0.25f);
        flames.Emitter = Emitter.Default with { Shape = EmitterShape.Cone, Angle = 8, Radius = 1.3f, Turn = Turn.Euler(-90, 0) };
        // Opacity climbs from 0 to 1 in the first 0.15 of a particle's life and is back at 0 at
        // its end, so no flame pops in or is cut off.
        flames.ColourOverLife = Gradient.Of(
            [(0, new Colour(1, 0.95f, 0.7f)), (0.5f, ember), (1, new Colour(0.7f, 0.12f, 0.03f))],
            [(0, 0), (0.15f, 1), (0.6f, 0.8f), (1, 0)]
        );
        FxBuilder.Sheet(flames);
        var column = FxBuilder.Looping(at, "Smoke", library.smoke, (3, 5), (2.5f, 4), (2.4f, 3.6f), soot);
        column.Rate = 11;
        // Same base and cone as the flames, so the smoke rises out of the fire; it must be read
        // after the flames' emitter is set.
        column.Emitter = flames.Emitter;
        FxBuilder.SizeOverLife(column, 0.6f, 2.4f);
        FxBuilder.FadeOut(column, Colour.White, new Colour(1.9f, 1.9f, 2f), 0.15f);
        FxBuilder.Wind(column, new Vector3(0.7f, 0, 0.3f));
        FxBuilder.Sheet(column);
        FxBuilder.Spin(column, 20);
    }

    static void Sparks(SceneObject at, FxLibrary library)
    {
        var sparks = FxBuilder.Looping(at, "Sparks", library.sparks, (0.5f, 1.2f), (4, 12), (0.25f, 0.5f), new Colour(3, 1.7f, 0.6f));
        // Fed by a steady rate and not by bursts, so Moment need not fall just after one to find
        // sparks in the air.
        sparks.Rate = 120;
        FxBuilder.Shape(sparks, EmitterShape.Sphere, 0, 0.4f);
        FxBuilder.Gravity(sparks, 0.8f);
        FxBuilder.Stretch(sparks, 0.06f, 1);
        FxBuilder.Sheet(sparks);
        var chips = FxBuilder.Looping(at, "Splinters", library.debris, (0.8f, 1.6f), (4, 10), (0.5f, 1.1f), new Colour(0.55f, 0.36f, 0.2f));
        chips.Rate = 22;
        FxBuilder.Shape(chips, EmitterShape.Sphere, 0, 0.4f);
        FxBuilder.Gravity(chips, 1);
        FxBuilder.Spin(chips, 500);
        FxBuilder.Sheet(chips);
    }
}
