using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;
using Harrowdeep.World;

namespace Harrowdeep.Combat.Wounds;

/// Water thrown up by what plunges into the sea or bursts out of it, and the foam that stays on the waves. Goes with its scene.
public sealed class Spouts : Component
{
    const int MostPatches = 32,
        Rim = 20;
    const float PatchLife = 4.5f,
        PatchSize = 2.6f,
        PatchGrowth = 2.2f;

    /// Water of twice the size does not rise twice as high.
    const float Rises = 0.7f;

    /// What is greater is seen with minimal effects, too: a ship goes down, a beast strikes.
    const float Great = 1.6f;

    static readonly Property intensity = "_Intensity";
    static Spouts? instance;
    static Mesh? disc;

    struct Patch
    {
        public MeshRenderer Foam;
        public float Age,
            Size,
            Strength;
    }

    readonly Patch[] patches = new Patch[MostPatches];
    ParticleSystem? column,
        drops;
    int next;

    public static Spouts Ensure()
    {
        if (instance)
            return instance;
        instance = new SceneObject("Spouts").Add<Spouts>();
        instance.Build();
        return instance;
    }

    void Build()
    {
        if (FxLibrary.Load() is not { } library)
            return;
        column = Layer("Column", library.spray, (0.9f, 1.5f), (4, 12), (2, 3.4f), 7, 0.4f);
        // A veil of water stands upright.
        column.StartTurn = (-0.2f, 0.2f);
        column.Shape = new Vector2(0.8f, 1.5f);
        FxBuilder.Gravity(column, 1.15f);
        FxBuilder.SizeOverLife(column, 0.5f, 1.6f);
        FxBuilder.FadeOut(column, Colour.White, Colour.White, 0.04f);
        drops = Layer("Drops", library.droplets, (0.7f, 1.3f), (6, 11), (0.6f, 1.3f), 30, 0.8f);
        FxBuilder.Gravity(drops, 1.4f);
    }

    ParticleSystem Layer(string name, Material? material, Between life, Between speed, Between size, float angle, float radius)
    {
        var layer = FxBuilder.Looping(Object, name, material, life, speed, size, new Colour(1.2f, 1.23f, 1.25f));
        FxBuilder.Shape(layer, EmitterShape.Cone, angle, radius);
        layer.Emitter.Turn = Turn.Euler(-90, 0);
        FxBuilder.Sheet(layer);
        return layer;
    }

    /// At sea level below or above the point. Scale 1 is a cannon ball.
    public static void Throw(Vector3 at, float scale)
    {
        if (App.Headless || GameSettings.MinimalEffects && scale <= Great)
            return;
        Ensure().Rise(at with { Y = OceanWaves.SampleHeight(at) }, scale);
    }

    /// Exactly there, for water that is not the sea's.
    public static void ThrowFrom(Vector3 at, float scale)
    {
        if (!App.Headless && !GameSettings.MinimalEffects)
            Ensure().Rise(at, scale);
    }

    void Rise(Vector3 at, float scale)
    {
        if (!column || !drops)
            return;
        Position = at;
        Object.LocalScale = new Vector3(Math.Clamp(MathF.Pow(scale, Rises), 0.4f, 3));
        column.Emit(16);
        drops.Emit(22);
        Foam(at, PatchSize * scale, 0.9f);
    }

    /// Churned water that spreads and fades.
    public void Foam(Vector3 at, float size, float strength)
    {
        ref var patch = ref patches[next++ % MostPatches];
        if (!patch.Foam)
        {
            patch.Foam = new SceneObject("Foam").Add<MeshRenderer>();
            patch.Foam.Mesh = disc = disc ? disc : Disc();
            patch.Foam.Material = Model.MaterialOf("Harrowdeep/Wake");
            patch.Foam.CastsShadows = false;
        }
        patch.Foam.Position = at;
        patch.Foam.IsForcedOff = false;
        (patch.Age, patch.Size, patch.Strength) = (0, size, strength);
        Show(ref patch);
    }

    protected override void OnLateUpdate()
    {
        foreach (ref var patch in patches.AsSpan())
        {
            if (!patch.Foam || patch.Foam.IsForcedOff)
                continue;
            patch.Age += Clock.Delta / PatchLife;
            patch.Foam.IsForcedOff = patch.Age >= 1;
            Show(ref patch);
        }
    }

    static void Show(ref Patch patch)
    {
        var spread = 1 - (1 - patch.Age) * (1 - patch.Age);
        patch.Foam.Object.LocalScale = new Vector3(patch.Size * (1 + (PatchGrowth - 1) * spread));
        patch.Foam.OwnBlock.Set(intensity, patch.Strength * (1 - patch.Age) * (1 - patch.Age));
    }

    /// Thickest in the middle, with a wave that runs outwards: the middle lies where a wake has its keel, the rim at its edge.
    static Mesh Disc()
    {
        var (points, triangles) = (new Vertex[Rim + 1], new int[Rim * 3]);
        var white = new Rgba(255, 255, 255);
        points[0] = new Vertex { Colour = white, Uv = new Vector2(0, 0.5f) };
        for (var i = 0; i < Rim; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Rim);
            var away = new Vector3(sin, 0, cos);
            points[i + 1] = new Vertex
            {
                Position = away,
                Normal = away,
                Colour = white,
                Uv = Vector2.UnitY,
                Uv2 = new Vector2(0.5f, 0),
            };
            (triangles[i * 3], triangles[i * 3 + 1], triangles[i * 3 + 2]) = (0, i + 1, (i + 1) % Rim + 1);
        }
        return new Mesh("Foam", points, triangles);
    }
}
