using Harrowdeep.UI.Settings;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// A bank of fog that lies on the joined sea. Whoever sails into it sees little and hears strange things.
public sealed class FogBank : Component
{
    public static readonly Vector3 Center = new(-440, 0, 200);
    public static readonly Colour FogColor = new(0.56f, 0.63f, 0.62f);

    const float Dense = 112,
        Edge = 88; // metres; thinner from the first on, over the second
    const float PerSecond = 0.6f,
        Loudness = 0.7f,
        Unheard = 0.01f;

    static readonly Property place = "_QV_FogBank",
        colour = "_QV_FogColor";

    AudioSource? whispers;

    /// How deep the player's ship is in it, 0 to 1.
    public static float Intensity { get; set; }

    public static FogBank? Create() => App.Headless || !SeaWorld.Active ? null : new SceneObject("FogBank", null, Center).Add<FogBank>();

    /// What it comes to at a distance from the middle.
    public static float DensityAt(float distance) => 1 - Math.Clamp((distance - Dense) / Edge, 0, 1);

    protected override void OnCreate()
    {
        if (GameRes.Load<AudioClip>("Audio/fogbank_ambience") is not { } clip)
            return;
        whispers = Object.Add<AudioSource>();
        (whispers.Clip, whispers.IsLooping, whispers.Volume, whispers.PlaysAtStart) = (clip, true, 0, false);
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
    void Lie(Camera camera) => Globals.Set(place, camera.ShowsFog ? new Vector4(Position.X, Position.Z, Dense + Edge, Edge) : Vector4.Zero);
}
