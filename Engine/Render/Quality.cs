namespace Harrowdeep.Engine;

/// How much effort the picture gets. Changes count from the next frame on.
public static class Quality
{
    /// Size of the 3D picture as a share of the screen's; the interface always has full size.
    public static float RenderScale { get; set; } = 1;

    /// Samples a pixel for smooth edges: 1, 2, 4 or 8.
    public static int Samples { get; set; } = 4;

    /// Pixels a side of the sun's shadow map; 0 switches shadows off.
    public static int ShadowSize { get; set; } = 2048;

    /// Metres from the camera within which the sun casts shadows.
    public static float ShadowDistance { get; set; } = 420;

    /// Above 1, things turn plainer at a shorter distance.
    public static float DetailFall { get; set; } = 1;

    /// Point lights that count at once, at most 16.
    public static int Lights { get; set; } = 8;

    /// Glow around very bright things.
    public static bool HasBloom { get; set; } = true;

    /// Shaders leave out what only a graphics card can afford. Read when a shader is first used.
    public static bool IsPlain { get; set; }

    /// The player's render scale with what the bare picture takes off it.
    internal static float SceneScale => IsPlain ? RenderScale * BareScale : RenderScale;
    const float BareScale = 0.66f;

    static Quality()
    {
        if (CommandLine.Has("--bare"))
            Bare();
    }

    /// For automated runs without a graphics card (`--bare`): readable, nothing more.
    public static void Bare()
    {
        (Samples, ShadowSize, ShadowDistance) = (1, 0, 0);
        DetailFall = 5;
        Lights = 2;
        HasBloom = false;
        IsPlain = true;
    }
}
