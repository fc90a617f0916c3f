using System.Numerics;

namespace Harrowdeep.Engine;

public enum ParticleFacing : byte
{
    /// Towards the camera.
    Camera,

    /// Drawn out along its way.
    Stretched,

    /// Level, like foam on water.
    Flat,
}

public enum ParticleScaling : byte
{
    /// The whole tree above scales everything.
    Hierarchy,

    /// Only the system's own object does.
    Own,

    /// Only the place of birth is scaled.
    Shape,
}

public enum ParticleTiles : byte
{
    One,
    Random,
    Played,
}

/// So many particles at a moment of the system's time, again and again if told.
public readonly record struct ParticleBurst(float At, int Count, int Times = 1, float Every = 0);

/// An effect made of many small pictures: what is born, how it moves, how it looks.
/// All systems of the scene are sorted together and drawn in one call.
[Order(300)]
public sealed partial class ParticleSystem : Component
{
    // Time
    public float Duration = 1;
    public bool IsLooping;
    public bool PlaysAtStart = true;
    public bool IsPrewarmed; // a looping one looks as if it had run for long

    // Birth
    public Between Life = 1,
        StartSpeed = 1,
        StartSize = 1,
        StartTurn = 0; // turns in radians
    public (Vector3 Least, Vector3 Most) StartMotion; // added to the speed, each axis drawn by itself
    public Gradient StartColour = Gradient.White; // each draws its own place on it
    public float Rate; // a second
    public float RatePerMetre; // of the object's way
    public ParticleBurst[] Bursts = [];
    public Emitter Emitter = Emitter.Default;
    public int Most = 1000;

    // Motion
    // csharpier-ignore-start
    public bool IsInWorld = true;               // left behind by a moving object; else carried along
    public ParticleScaling Scaling;
    public float Gravity;                       // as a share of the world's
    public float SpeedLimit, Drag;              // above the limit, this share of the rest is lost every thirtieth of a second
    public Vector3 Force;                       // in the world
    public Vector3 Drift;                       // a steady speed, in the system's space
    public Vector3 Orbit;                       // radians a second about the system's axes
    public float Outward;                       // speed away from the system's centre
    public Curve MotionOverLife = Curve.One;    // of the three above
    public float Turbulence, TurbulenceScale = 0.5f;
    public Between Spin = 0;                    // radians a second
    // csharpier-ignore-end

    // Looks
    public Material? Material;
    public Curve SizeOverLife
    {
        get;
        set => Bake(field = value, sizes);
    } = Curve.One;
    public Gradient ColourOverLife
    {
        get;
        set => Bake(field = value, colours);
    } = Gradient.White;
    public Vector2 Shape = Vector2.One; // width and height as shares of the size
    public ParticleFacing Facing;
    public float SpeedStretch,
        LengthStretch = 1; // length added for each metre a second; length as a share of the size
    public (int Columns, int Rows) Sheet = (1, 1);
    public ParticleTiles Tiles;
    public float SortingOffset; // metres nearer (above 0) than it is, when sorted
    public float Shade; // how much of the sun each keeps off the water below, 0 to 1
    public float LargestOnScreen = 3; // share of the picture's height

    const int Steps = 32;
    float[] sizes = Filled(1f);
    Vector4[] colours = Filled(Vector4.One);

    public int Count { get; private set; }
    public bool IsPlaying { get; private set; }

    /// Something is seen, or will be.
    public bool IsAlive => Count > 0 || IsPlaying;

    /// In the world; what it covers now.
    public Bounds Bounds { get; private set; } = Bounds.None;

    /// Starts from the beginning; particles that are still there live on.
    public void Play()
    {
        Restart();
        IsPlaying = true;
        if (IsPrewarmed && IsLooping)
            Simulate(Math.Max(Duration, Life.Max));
    }

    /// Nothing more is born; what lives fades away.
    public void Stop() => IsPlaying = false;

    public void Clear() => Count = 0;

    /// So many at once, whether or not it plays.
    public void Emit(int count)
    {
        for (var i = 0; i < count; i++)
            Bear(Object.Position, 0);
    }

    public static void StopAll(SceneObject under, bool clear = false)
    {
        foreach (var system in under.AllBelow<ParticleSystem>())
        {
            system.Stop();
            if (clear)
                system.Clear();
        }
    }

    /// Sends a material's picture to the device before it is needed: in the middle of a fight the frame would wait for it.
    public static void Prepare(Material? material)
    {
        if (material.OrNull()?.Texture("_MainTex") is { } picture)
            ParticleSheets.LayerOf(picture);
    }

    protected override void OnStart()
    {
        if (App.Headless)
        {
            Enabled = false;
            return;
        }
        if (PlaysAtStart && !IsPlaying)
            Play();
    }

    protected override void OnEnable() => lastPlace = Object.Position;

    protected override void OnLateUpdate()
    {
        if (IsAlive)
            Advance(Clock.Delta);
    }

    protected override void OnCopied()
    {
        particles = [];
        (sizes, colours) = ((float[])sizes.Clone(), (Vector4[])colours.Clone());
        Count = 0;
        seed = new Seed((uint)Random.Shared.Next());
    }

    static T[] Filled<T>(T value)
    {
        var all = new T[Steps + 1];
        Array.Fill(all, value);
        return all;
    }

    /// Curves are read for every particle in every frame, so they are laid out as tables.
    static void Bake(Curve from, float[] to)
    {
        for (var i = 0; i <= Steps; i++)
            to[i] = from.At(i / (float)Steps);
    }

    static void Bake(Gradient from, Vector4[] to)
    {
        for (var i = 0; i <= Steps; i++)
            to[i] = from.At(i / (float)Steps).Linear;
    }
}
