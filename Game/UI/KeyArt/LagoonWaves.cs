namespace Harrowdeep.UI.KeyArt;

/// The lagoon's surface as three sines. Its shader draws the same three, so ships lie in the water that is seen.
public static class LagoonWaves
{
    public const float Amp = 0.3f;

    /// Radians a metre towards x and z, radians a second, a start, and a share of the height.
    // csharpier-ignore
    static readonly (float X, float Z, double Pace, double Start, float Share)[] waves =
    [
        (0.11f,   0.07f, 1.1, 0,   0.55f),
        (-0.06f,  0.13f, 1.5, 1.7, 0.3f),
        (0.21f,  -0.17f, 2.3, 0.4, 0.15f),
    ];

    public static float Height(float x, float z, double time)
    {
        var sum = 0f;
        for (var i = 0; i < waves.Length; i++)
            sum += waves[i].Share * MathF.Sin(waves[i].X * x + waves[i].Z * z + Phase(i, time));
        return Amp * sum;
    }

    public static Vector3 Normal(float x, float z, double time)
    {
        var slope = Vector2.Zero;
        for (var i = 0; i < waves.Length; i++)
            slope += new Vector2(waves[i].X, waves[i].Z) * (waves[i].Share * MathF.Cos(waves[i].X * x + waves[i].Z * z + Phase(i, time)));
        return Vector3.Normalize(new Vector3(-Amp * slope.X, 1, -Amp * slope.Y));
    }

    /// What time adds to a wave's angle, as exact after days as at first.
    public static float Phase(int wave, double time) => (float)((waves[wave].Pace * time + waves[wave].Start) % Math.Tau);
}
