/*
 * Shows where plain balls strike the water, with one shared object whose layers Build makes once,
 * at the first Ensure. Each Spawn moves and scales that object and emits every layer's stored
 * count, so splashes can overlap: particles already out live in world space and stay where they
 * are.
 */
namespace Harrowdeep.Combat.Fx;

/// Where a plain ball comes down: a fiery blow, splinters of light, and the water thrown up round it.
public sealed class CannonSplashFx : Component
{
    const float Smallest = 0.7f,
        Largest = 2.8f;

    static readonly Colour ember = new(2.4f, 1.3f, 0.4f),
        water = new(0.97f, 1, 1);
    static CannonSplashFx? instance;

    readonly List<(ParticleSystem Layer, int Count)> layers = [];

    public static CannonSplashFx Ensure()
    {
        if (instance)
            return instance;
        var place = new SceneObject("CannonSplashFx");
        instance = place.Add<CannonSplashFx>();
        instance.Build();
        return instance;
    }

    void Build()
    {
        if (FxLibrary.Load() is not { } library)
            return;
        // A single ring without speed, which spreads by growing: from 3 * 0.5 = 1.5 to 3 * 3.4 =
        // 10.2 in 0.75 seconds, before the object's scale.
        var ring = Add("Ring", library.ripple, 1, 0.75f, 0, 3, water, 0);
        // Undoes the two by two sheet that Add has set, so the ring shows its whole picture; it
        // must come after Add.
        ring.Sheet = (1, 1);
        FxBuilder.Horizontal(ring);
        FxBuilder.SizeOverLife(ring, 0.5f, 3.4f);
        FxBuilder.FadeOut(ring, Colour.White, Colour.White, 0.1f);
        var blow = Add("Blow", library.fire, 3, (0.2f, 0.42f), (1, 3), (1.6f, 2.8f), ember, 40);
        FxBuilder.SizeOverLife(blow, 0.6f, 1.5f);
        var embers = Add("Embers", library.sparks, 18, (0.32f, 0.54f), (5, 12), (0.4f, 0.9f), ember, 55);
        FxBuilder.Gravity(embers, 0.8f);
        FxBuilder.Stretch(embers, 0.05f, 1);
        var drops = Add("Drops", library.droplets, 20, (0.65f, 1.05f), (8, 16), (0.6f, 1.4f), water, 32);
        FxBuilder.Gravity(drops, 1.3f);
        var column = Add("Column", library.spray, 14, (0.7f, 1.2f), (5, 11), (1.4f, 2.6f), water, 13);
        FxBuilder.Gravity(column, 1.1f);
        FxBuilder.SizeOverLife(column, 0.5f, 1.6f);
        FxBuilder.FadeOut(column, Colour.White, Colour.White, 0.05f);
    }

    ParticleSystem Add(string name, Material? material, int count, Between life, Between speed, Between size, Colour colour, float angle)
    {
        // Turned to throw upwards. Spawn never sets a rotation, so this turn alone decides the
        // direction.
        var layer = FxBuilder.Make(Object, name, material, inWorld: true, Turn.Along(Vector3.UnitY, Vector3.UnitZ));
        FxBuilder.Burst(layer, 0, life, speed, size, colour);
        layer.Bursts = [];
        FxBuilder.Shape(layer, EmitterShape.Cone, angle, 0.4f);
        FxBuilder.Sheet(layer);
        layers.Add((layer, count));
        return layer;
    }

    public void Spawn(Vector3 at, float scale)
    {
        Object.Position = at;
        // Scales outside 0.7 to 2.8 are held at the nearer limit, so 0.2 still gives a visible
        // splash of 0.7.
        Object.LocalScale = new Vector3(Math.Clamp(scale, Smallest, Largest));
        foreach (var (layer, count) in layers)
            layer.Emit(count);
    }
}
