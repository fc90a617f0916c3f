using System.Runtime.Intrinsics;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.World;

/// The sea's surface as a formula of five sines, the same on server and clients: what floats, floats on this.
public static class OceanWaves
{
    /// Direction, factors on the base frequency and speed, share of the height. The shader draws the same five.
    // csharpier-ignore
    public static readonly (Vector2 Direction, float Frequency, float Speed, float Weight)[] Components =
    [
        (Vector2.Normalize(new(1, 0.35f)),    1,     1,    0.5f),
        (Vector2.Normalize(new(-0.4f, 1)),    1.7f,  1.3f, 0.3f),
        (Vector2.Normalize(new(0.2f, -1)),    0.55f, 0.7f, 0.2f),
        (Vector2.Normalize(new(0.8f, 0.6f)),  3.1f,  1.9f, 0.07f),
        (Vector2.Normalize(new(-0.7f, 0.5f)), 4.7f,  2.4f, 0.05f),
    ];

    /// The clock of everything that floats. A client's ships come from the server as they lay some moments ago: its sea is that old too.
    public static double Now() => NetWorld.Current?.ShownTime ?? Clock.Time;

    // csharpier-ignore-start
    public static float Height { get; set; } = 0.42f;
    public static float Frequency { get; set; } = 0.11f;    // radians a metre
    public static float Speed { get; set; } = 1.05f;        // radians a second
    public static float Steepness { get; set; } = 0.4f;     // of the normal only
    // csharpier-ignore-end

    /// A flat sea for plain pictures; never on a server.
    public static bool Flat { get; private set; }

    [StartUp(LoadType.AfterFirstScene)]
    static void Init()
    {
        if (App.Headless)
            return;
        FollowSettings();
        GameSettings.Changed += FollowSettings;
    }

    static void FollowSettings() => Flat = GameSettings.MinimalEffects;

    public static float SampleHeight(Vector3 at) => SampleHeight(at.X, at.Z, Now());

    public static float SampleHeight(float x, float z, double time)
    {
        if (Flat)
            return 0;
        float sum = 0;
        for (var i = 0; i < Components.Length; i++)
        {
            ref readonly var wave = ref Components[i];
            sum += wave.Weight * MathF.Sin((wave.Direction.X * x + wave.Direction.Y * z) * Frequency * wave.Frequency + Phase(i, time));
        }
        return sum * Height * ShoreCalm.At(x, z);
    }

    /// At eight places at once, for little more than one costs.
    public static Vector256<float> SampleHeights(Vector256<float> x, Vector256<float> z, double time)
    {
        var sum = Vector256<float>.Zero;
        if (Flat)
            return sum;
        for (var i = 0; i < Components.Length; i++)
        {
            ref readonly var wave = ref Components[i];
            var along = (wave.Direction.X * x + wave.Direction.Y * z) * (Frequency * wave.Frequency);
            sum += wave.Weight * Vector256.Sin(along + Vector256.Create(Phase(i, time)));
        }
        return sum * Height * ShoreCalm.At(x, z);
    }

    /// The part of a component's argument that time gives, reduced in double precision: after days it is as exact as at first.
    public static float Phase(int component, double time)
    {
        var turns = Speed * (double)Components[component].Speed * time / Math.Tau;
        return (float)((turns - Math.Floor(turns)) * Math.Tau);
    }

    /// The surface's direction, from heights `step` metres apart.
    public static Vector3 SampleNormal(float x, float z, double time, float step)
    {
        var here = SampleHeight(x, z, time);
        var steep = (1 + Steepness) / step;
        return Vector3.Normalize(
            new Vector3((here - SampleHeight(x + step, z, time)) * steep, 1, (here - SampleHeight(x, z + step, time)) * steep)
        );
    }
}
