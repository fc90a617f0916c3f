namespace Harrowdeep.Engine;

public enum FogMode
{
    Linear,
    Exponential,
}

/// The light that comes from everywhere, the sky, and the haze of the distance. One set for all cameras.
public static class Ambient
{
    /// Light from above, from the sides, from below.
    public static Colour Sky { get; set; }
    public static Colour Equator { get; set; }
    public static Colour Ground { get; set; }

    /// What the open sky shows overhead and at the horizon, and what water mirrors of it.
    public static Colour Zenith { get; set; }
    public static Colour Horizon { get; set; }

    /// Paints the sky behind everything; without one the camera's background stays.
    public static Material? SkyMaterial { get; set; }

    public static bool IsFogOn { get; set; }
    public static FogMode FogMode { get; set; }
    public static Colour FogColour { get; set; }
    public static float FogStart { get; set; }
    public static float FogEnd { get; set; }

    /// Share of the light lost per metre, in exponential fog.
    public static float FogDensity { get; set; }

    /// Brightness of windows and lanterns: low by day, high at night.
    public static float Glow { get; set; }

    static Ambient() => Reset();

    /// A clear day.
    public static void Reset()
    {
        Sky = Colour.Hex(0x85b2de);
        Equator = Colour.Hex(0x6691b2);
        Ground = Colour.Hex(0x306272);
        Zenith = Colour.Hex(0x2c74c8);
        Horizon = Colour.Hex(0xb9e6ff);
        SkyMaterial = null;
        IsFogOn = true;
        FogMode = FogMode.Exponential;
        FogColour = Colour.Hex(0xa9d6ee);
        (FogStart, FogEnd, FogDensity) = (300, 1500, 0.00042f);
        Glow = 1.5f;
    }
}
