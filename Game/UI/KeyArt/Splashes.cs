using Harrowdeep.Combat.Fx;

namespace Harrowdeep.UI.KeyArt;

/// Water thrown up where a dolphin or a finger breaks the surface. Two systems serve all splashes.
sealed class Splashes
{
    static readonly Colour white = new(0.93f, 0.98f, 1, 0.9f);

    readonly ParticleSystem? drops, veil;

    public Splashes(SceneObject parent)
    {
        if (FxLibrary.Load() is not { } fx) return;
        drops = Make(parent, "Drops", fx.droplets, (0.5f, 1.0f), (2.5f, 6.5f), (0.25f, 0.6f), 28);
        FxBuilder.Gravity(drops, 1);
        veil = Make(parent, "Veil", fx.spray, (0.45f, 0.8f), (1.2f, 3.0f), (0.9f, 1.9f), 60);
        FxBuilder.Gravity(veil, 0.55f);
        FxBuilder.SizeOverLife(veil, 0.5f, 1.5f);
    }

    public void At(Vector3 place, float scale)
    {
        Throw(drops, place, scale, 26);
        Throw(veil, place, scale, 9);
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
        var layer = FxBuilder.Make(parent, name, material, inWorld: true, Turn.Along(Vector3.UnitY, Vector3.UnitZ));
        FxBuilder.Burst(layer, 0, life, speed, size, white);
        layer.Bursts = [];
        FxBuilder.Shape(layer, EmitterShape.Cone, angle, 0.35f);
        FxBuilder.FadeOut(layer, Colour.White, Colour.White, 0.12f);
        FxBuilder.Sheet(layer);
        return layer;
    }
}
