/*
 * Shows plain cannon shots with one shared object, moved from gun to gun. Ensure creates it and
 * has Build make the layers once; each Spawn then places, turns and scales it and emits from every
 * layer. The particles live in world space, so smoke of an earlier shot stays behind when the
 * object moves on.
 */
namespace Harrowdeep.Combat.Fx;

/// Flash and smoke of a single plain shot. Three particle systems serve all guns.
public sealed class CannonMuzzleFx : Component
{
    const float Smallest = 0.7f,
        Largest = 2;

    static readonly Colour powder = new(0.97f, 0.95f, 0.91f),
        fire = new(2.6f, 1.5f, 0.6f);
    static CannonMuzzleFx? instance;

    readonly List<(ParticleSystem Layer, int Count)> layers = [];

    public static CannonMuzzleFx Ensure()
    {
        if (instance)
            return instance;
        var place = new SceneObject("CannonMuzzleFx");
        instance = place.Add<CannonMuzzleFx>();
        instance.Build();
        return instance;
    }

    void Build()
    {
        // Without a library no layers are added, and Spawn then emits nothing.
        if (FxLibrary.Load() is not { } library)
            return;
        var flash = Add("Flash", library.fire, 7, (0.1f, 0.22f), (8, 22), (1.4f, 2.6f), fire, 7);
        FxBuilder.SizeOverLife(flash, 0.7f, 1.3f);
        var smoke = Add("Smoke", library.smoke, 12, (1.4f, 2.6f), (3, 15), (1.8f, 3.2f), powder, 11);
        FxBuilder.SizeOverLife(smoke, 0.4f, 1.5f);
        FxBuilder.FadeOut(smoke, Colour.White, new Colour(0.8f, 0.82f, 0.86f), 0.03f);
        FxBuilder.Drag(smoke, 0.12f);
        FxBuilder.Wind(smoke, new Vector3(0.5f, 0.5f, 0.2f));
        FxBuilder.Spin(smoke, 22);
    }

    ParticleSystem Add(string name, Material? material, int count, Between life, Between speed, Between size, Colour colour, float angle)
    {
        var layer = FxBuilder.Make(Object, name, material, inWorld: true);
        FxBuilder.Burst(layer, 0, life, speed, size, colour);
        // Burst also sets up an automatic burst. It is removed because Spawn emits the stored
        // count itself, once for each shot.
        layer.Bursts = [];
        FxBuilder.Shape(layer, EmitterShape.Cone, angle, 0.2f);
        FxBuilder.Sheet(layer);
        layers.Add((layer, count));
        return layer;
    }

    /// Blown level towards the target.
    public void Spawn(Vector3 at, Vector3 towards, float scale)
    {
        towards.Y = 0;
        Object.Position = at;
        // With the height taken out, a shot aimed almost straight up or down has no direction
        // left, so it keeps the identity turn.
        Object.Rotation = towards.LengthSquared() < 0.01f ? Quaternion.Identity : Turn.Along(towards);
        Object.LocalScale = new Vector3(Math.Clamp(scale, Smallest, Largest));
        foreach (var (layer, count) in layers)
            layer.Emit(count);
    }
}
