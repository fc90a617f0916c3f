/*
 * Builds two particle systems once; each splash then moves both to its place, scales them and
 * emits from them by hand.
 */
using Harrowdeep.Combat.Fx;

namespace Harrowdeep.UI.KeyArt;

/// Water thrown up where a dolphin or a finger breaks the surface. Two systems serve all splashes.
sealed class Splashes
{
    static readonly Colour white = new(0.97f, 1, 1);

    readonly ParticleSystem? drops, veil;

    public Splashes(SceneObject parent)
    {
        // Without the library both fields stay null, and Throw skips them, so At can be called all
        // the same.
        if (FxLibrary.Load() is not { } fx) return;
        drops = Make(parent, "Drops", fx.droplets, (0.7f, 1.3f), (3.5f, 8.5f), (0.5f, 1.1f), 24);
        FxBuilder.Gravity(drops, 1);
        veil = Make(parent, "Veil", fx.spray, (0.6f, 1.1f), (2.0f, 5.0f), (1.5f, 2.8f), 38);
        FxBuilder.Gravity(veil, 0.55f);
        FxBuilder.SizeOverLife(veil, 0.5f, 1.5f);
    }

    public void At(Vector3 place, float scale)
    {
        Throw(drops, place, scale, 40);
        Throw(veil, place, scale, 16);
    }

    static void Throw(ParticleSystem? layer, Vector3 place, float scale, int count)
    {
        if (!layer) return;
        layer.Object.Position = place;
        layer.Object.LocalScale = new Vector3(scale * 2);
        layer.Emit(count);
    }

    static ParticleSystem Make(SceneObject parent, string name, Material? material, Between life, Between speed, Between size, float angle)
    {
        // In the world, since the same system is moved on for the next splash while earlier drops
        // may still fly.
        var layer = FxBuilder.Make(parent, name, material, inWorld: true, Turn.Along(Vector3.UnitY, Vector3.UnitZ));
        FxBuilder.Burst(layer, 0, life, speed, size, white);
        // With no bursts left, particles come from Emit in Throw: 40 drops and 16 of the veil for
        // a splash.
        layer.Bursts = [];
        FxBuilder.Shape(layer, EmitterShape.Cone, angle, 0.35f);
        FxBuilder.FadeOut(layer, Colour.White, Colour.White, 0.12f);
        FxBuilder.Sheet(layer);
        return layer;
    }
}
