using Harrowdeep.Combat.Fx;
using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// A bank of fog that lies on the joined sea. Whoever sails into it sees little and hears strange things.
public sealed class FogBank : Component
{
    public static readonly Vector3 Center = new(-440, 0, 200);
    public static readonly Colour FogColor = new(0.56f, 0.63f, 0.62f);

    const float Radius = 160, Dense = 112, Edge = 88;       // metres; thinner from the second on, over the third
    const float PerSecond = 0.6f, Loudness = 0.7f, Unheard = 0.01f;

    AudioSource? whispers;

    /// How deep the player's ship is in it, 0 to 1.
    public static float Intensity { get; set; }

    public static FogBank? Create() => App.Headless || !SeaWorld.Active ? null : new SceneObject("FogBank", null, Center).Add<FogBank>();

    /// What it comes to at a distance from the middle.
    public static float DensityAt(float distance) => 1 - Math.Clamp((distance - Dense) / Edge, 0, 1);

    protected override void OnCreate()
    {
        if (FxLibrary.Load()?.mist.OrNull() is { } mist)
        {
            var wall = Layer("FogWall", mist, 12, (14, 22), (0.3f, 1.2f), (45, 80), new Colour(0.78f, 0.84f, 0.83f, 0.5f), Radius);
            (wall.Most, wall.Rate, wall.Emitter.Thickness) = (260, 14, 0.15f);
            wall.Simulate(20);
            var inner = Layer("FogInner", mist, 4, (10, 16), (0.2f, 0.8f), (24, 40), new Colour(0.72f, 0.8f, 0.78f, 0.3f), Radius * 0.85f);
            (inner.Most, inner.Rate) = (160, 9);
            inner.Simulate(15);
        }
        if (GameRes.Load<AudioClip>("Audio/fogbank_ambience") is not { } clip) return;
        whispers = Object.Add<AudioSource>();
        (whispers.Clip, whispers.IsLooping, whispers.Volume, whispers.PlaysAtStart) = (clip, true, 0, false);
    }

    protected override void OnDestroy() => Intensity = 0;

    protected override void OnUpdate()
    {
        var wanted = MapRuntime.LocalShip().OrNull() is { } ship ? DensityAt(Vector3.Distance(ship.Position with { Y = 0 }, Center)) : 0;
        Intensity += Math.Clamp(wanted - Intensity, -PerSecond * Clock.Delta, PerSecond * Clock.Delta);
        if (!whispers) return;
        whispers.Volume = Intensity * Loudness * GameSettings.AmbienceGain;
        if (Intensity > Unheard == whispers.IsPlaying) return;
        if (whispers.IsPlaying) whispers.Stop();
        else whispers.Play();
    }

    ParticleSystem Layer(string name, Material mist, float height, Between life, Between speed, Between size, Colour colour, float radius)
    {
        var layer = FxBuilder.Looping(Object, name, mist, life, speed, size, colour);
        (layer.Object.LocalPosition, layer.Object.LocalRotation) = (new Vector3(0, height, 0), Turn.Euler(90, 0));
        FxBuilder.Shape(layer, EmitterShape.Circle, 0, radius);
        FxBuilder.Sheet(layer);
        FxBuilder.FadeOut(layer, colour with { A = 1 }, colour with { A = 1 }, 0.25f);
        return layer;
    }
}
