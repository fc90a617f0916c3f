using Harrowdeep.Combat.Fx;
using Harrowdeep.World;

namespace Harrowdeep.Combat.Wounds;

/// A ship's two halves on their way down: they rear up over the break, settle ever faster in boiling water, and are gone.
/// It needs the ship no more.
public sealed class WreckFounder : Component
{
    const float Lasts = 12, Drifts = 7, Glows = 7, Burns = 4.5f, Boils = 9, LastGasp = 8.2f;
    const float SteamFrom = 2.5f, SteamTo = 8;
    const float MastsFall = 3.6f;
    const float UsualHalfLength = 9;

    static readonly Property toHalf = "_WorldToHalf", glow = "_Glow", topple = "_Topple";

    /// One half, and how it goes down.
    struct Half
    {
        public SceneObject Object;
        public Material Look;
        public Vector3 Start;
        public float Pitch, Roll, Sinks, Drift, Bob, Topples;
    }

    Half bow, stern;
    Vector3 breakPoint, ahead, right;
    Quaternion heading;
    float halfLength, size = 1, time, nextBoil;
    bool isTimber, hasGasped;
    SceneObject fx = null!;
    ParticleSystem smoke = null!, fire = null!, steam = null!;
    Light light = null!;

    /// Takes over both halves, which stand where the ship broke, and their materials.
    public void Begin(FxLibrary library, (SceneObject Object, Material Look) fore, (SceneObject Object, Material Look) aft, float halfLength, bool isTimber)
    {
        (this.halfLength, this.isTimber) = (halfLength, isTimber);
        (breakPoint, heading) = (fore.Object.Position, fore.Object.Rotation);
        (ahead, right) = (fore.Object.Forward, fore.Object.Right);
        size = Math.Clamp(halfLength / UsualHalfLength, 0.7f, 1.3f);
        var side = Random.Shared.Next(2) * 2 - 1;
        bow = new Half
        {
            Object = fore.Object, Look = fore.Look, Start = breakPoint, Drift = 0.6f, Bob = 1,
            Pitch = -Any(34, 46), Roll = Any(-10, 10), Sinks = Any(0.9f, 1.05f), Topples = side,
        };
        stern = new Half
        {
            Object = aft.Object, Look = aft.Look, Start = breakPoint, Drift = -0.45f, Bob = -1,
            Pitch = Any(26, 36), Roll = Any(-10, 10), Sinks = Any(1.1f, 1.25f), Topples = side,
        };
        fx = new SceneObject("BreakFx", Object) { Position = breakPoint, Rotation = heading };
        MakeFx(library);
        Settle();
    }

    static float Any(float from, float to) => float.Lerp(from, to, Random.Shared.NextSingle());

    void MakeFx(FxLibrary library)
    {
        smoke = Layer("BreakSmoke", library.smoke, (2.6f, 4.4f), (2.5f, 5), (1.8f, 3.2f), new Colour(0.12f, 0.11f, 0.11f, 0.8f), new(3, 1, 0.4f * halfLength));
        FxBuilder.SizeOverLife(smoke, 0.6f, 2.4f);
        FxBuilder.FadeOut(smoke, Colour.White, new Colour(2.2f, 2.2f, 2.3f), 0.06f);
        FxBuilder.Wind(smoke, new Vector3(1.2f, 0.6f, 0.4f));
        FxBuilder.Spin(smoke, 20);
        fire = Layer("BreakFire", library.fire, (0.5f, 1.1f), (2, 5), (1.8f, 3.6f), new Colour(2.5f, 1.2f, 0.38f), new(2.6f, 0.6f, 0.35f * halfLength));
        fire.StartTurn = (-0.3f, 0.3f);
        FxBuilder.SizeOverLife(fire, 1, 0.3f);
        FxBuilder.FadeOut(fire, Colour.White, new Colour(0.9f, 0.25f, 0.08f), 0.02f);
        steam = Layer("BreakSteam", library.smoke, (1.6f, 2.8f), (2, 4), (2, 3.6f), new Colour(0.92f, 0.94f, 0.95f, 0.3f), new(4, 0.2f, 0.5f * halfLength));
        FxBuilder.SizeOverLife(steam, 0.6f, 2.2f);
        FxBuilder.FadeOut(steam, Colour.White, new Colour(0.85f, 0.87f, 0.9f), 0.05f);
        (smoke.Rate, fire.Rate) = isTimber ? (9, 30) : (0, 0);
        light = new SceneObject("BreakLight", fx, Vector3.UnitY * 2).Add<Light>();
        (light.Colour, light.Range, light.Intensity, light.CastsShadows) = (new Colour(1, 0.55f, 0.2f), 26, 0, false);
    }

    ParticleSystem Layer(string name, Material? material, Between life, Between speed, Between size, Colour colour, Vector3 box)
    {
        var layer = FxBuilder.Looping(fx, name, material, life, speed, size, colour);
        layer.Emitter = Emitter.Default with { Shape = EmitterShape.Box, Box = box with { Y = box.Z, Z = box.Y }, Turn = Turn.Euler(-90, 0) };
        FxBuilder.Sheet(layer);
        return layer;
    }

    protected override void OnUpdate()
    {
        if (!bow.Object || !stern.Object || time >= Lasts) { Object.Destroy(); return; }
        time += Clock.Delta;
        Settle();
        if (!Object.IsHidden) Boil();
    }

    protected override void OnDestroy()
    {
        foreach (var half in (ReadOnlySpan<Half>)[bow, stern])
        {
            if (half.Object) half.Object.Destroy();
            if (half.Look) half.Look.Destroy();
        }
    }

    void Settle()
    {
        var depth = size * 0.2f * MathF.Pow(time, 1.85f);
        Settle(bow, depth);
        Settle(stern, depth);
        var middle = (bow.Object.Position + stern.Object.Position) / 2;
        fx.Position = middle + Vector3.UnitY * Math.Max(0, 1.2f - Math.Max(0, depth - 1.2f));
        if (time > Burns) smoke.Rate = fire.Rate = 0;
        steam.Rate = time is > SteamFrom and < SteamTo ? 8 : 0;
        light.Intensity = isTimber ? 3.5f * Harm.Share(1 - time / Burns) : 0;
    }

    void Settle(in Half half, float depth)
    {
        var tilt = 1 - MathF.Exp(-0.6f * time);
        var bob = 0.25f * MathF.Sin(1.7f * time) * Harm.Share(1 - time / 5) * half.Bob;
        half.Object.Position = half.Start + ahead * (half.Drift * Math.Min(time, Drifts)) - Vector3.UnitY * (depth * half.Sinks - bob);
        half.Object.Rotation = heading * Turn.Euler(half.Pitch * tilt, 0, half.Roll * tilt);
        Matrix4x4.Invert(half.Object.World, out var inverse);
        half.Look.Set(toHalf, inverse);
        half.Look.Set(glow, isTimber ? Harm.Share(1 - time / Glows) : 0);
        var fallen = Harm.Share(time / MastsFall);
        half.Look.Set(topple, half.Topples * fallen * fallen * (3 - 2 * fallen));
    }

    void Boil()
    {
        if (time < Boils && time > nextBoil)
        {
            nextBoil = time + Any(0.16f, 0.32f);
            Spouts.Throw(breakPoint + ahead * Any(-halfLength, halfLength) + right * Any(-3, 3), Any(0.6f, 1.3f));
        }
        if (hasGasped || time <= LastGasp) return;
        hasGasped = true;
        Spouts.Throw(bow.Object.Position, 2.2f);
        Spouts.Throw(bow.Object.Position + ahead * 3, 1.6f);
    }
}
