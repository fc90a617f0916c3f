using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// A bank of fog that lies on the joined sea: mist on the water, and billows that stand in it. Whoever sails into it sees little and
/// hears strange things.
public sealed class FogBank : Component
{
    public static readonly Vector3 Center = new(-440, 0, 200);
    public static readonly Colour FogColor = new(0.56f, 0.63f, 0.62f);

    const float Radius = 160,
        InnerRadius = 136;
    const float Softness = 30; // metres over which a billow fades into what it meets
    const float Shaped = 0.4f; // by the light: less than smoke
    const float Dense = 112,
        Edge = 88; // metres; thinner from the first on, over the second
    const float PerSecond = 0.6f,
        Loudness = 0.7f,
        Unheard = 0.01f;

    static readonly Property place = "_QV_FogBank",
        colour = "_QV_FogColor",
        softness = "_Softness",
        lit = "_Lit";

    AudioSource? whispers;

    /// How deep the player's ship is in it, 0 to 1.
    public static float Intensity { get; set; }

    /// Lifts it, for pictures.
    public static bool Suspended { get; set; }

    public static FogBank? Create() => App.Headless || !SeaWorld.Active ? null : new SceneObject("FogBank", null, Center).Add<FogBank>();

    /// What it comes to at a distance from the middle.
    public static float DensityAt(float distance) => 1 - Math.Clamp((distance - Dense) / Edge, 0, 1);

    protected override void OnCreate()
    {
        if (FxLibrary.Load()?.smoke.OrNull() is { } smoke)
            Raise(smoke.Copy("M_FogBank"));
        if (GameRes.Load<AudioClip>("Audio/fogbank_ambience") is not { } clip)
            return;
        whispers = Object.Add<AudioSource>();
        whispers.Clip = clip;
        whispers.IsLooping = true;
        whispers.Volume = 0;
        whispers.PlaysAtStart = false;
    }

    void Raise(Material billow)
    {
        billow.Set(softness, Softness);
        billow.Set(lit, Shaped);
        var wall = Layer("FogWall", billow, 12, (14, 22), (0.3f, 1.2f), (45, 80), new Colour(0.78f, 0.84f, 0.83f, 0.5f), Radius);
        (wall.Most, wall.Rate, wall.Emitter.Thickness) = (260, 14, 0.15f);
        wall.Simulate(20);
        var inner = Layer("FogInner", billow, 4, (10, 16), (0.2f, 0.8f), (24, 40), new Colour(0.72f, 0.8f, 0.78f, 0.3f), InnerRadius);
        (inner.Most, inner.Rate) = (160, 9);
        inner.Simulate(15);
    }

    ParticleSystem Layer(string name, Material billow, float height, Between life, Between speed, Between size, Colour tint, float radius)
    {
        var layer = FxBuilder.Looping(Object, name, billow, life, speed, size, tint);
        (layer.Object.LocalPosition, layer.Object.LocalRotation) = (new Vector3(0, height, 0), Turn.Euler(90, 0));
        FxBuilder.Shape(layer, EmitterShape.Circle, 0, radius);
        FxBuilder.Sheet(layer);
        FxBuilder.FadeOut(layer, tint with { A = 1 }, tint with { A = 1 }, 0.25f);
        return layer;
    }

    protected override void OnEnable()
    {
        Globals.Set(colour, FogColor);
        Camera.BeforeDraw += Lie;
    }

    protected override void OnDisable()
    {
        Camera.BeforeDraw -= Lie;
        Globals.Set(place, Vector4.Zero);
    }

    protected override void OnDestroy() => Intensity = 0;

    protected override void OnUpdate()
    {
        Object.Hidden = Suspended;
        var wanted = MapRuntime.LocalShip().OrNull() is { } ship ? DensityAt(Vector3.Distance(ship.Position with { Y = 0 }, Center)) : 0;
        Intensity += Math.Clamp(wanted - Intensity, -PerSecond * Clock.Delta, PerSecond * Clock.Delta);
        if (!whispers)
            return;
        whispers.Volume = Intensity * Loudness * GameSettings.AmbienceGain;
        if (Intensity > Unheard == whispers.IsPlaying)
            return;
        if (whispers.IsPlaying)
            whispers.Stop();
        else
            whispers.Play();
    }

    /// Charts and the pictures in windows show none.
    void Lie(Camera camera) =>
        Globals.Set(place, camera.ShowsFog && !Suspended ? new Vector4(Position.X, Position.Z, Dense + Edge, Edge) : Vector4.Zero);
}
