namespace Harrowdeep.Engine;

/// The mood of a finished picture. 1 is the game's own.
public sealed class Grade
{
    public float Exposure { get; set; } = 1;
    public float Glow { get; set; } = 1;
    public float Contrast { get; set; } = 1;
    public float Saturation { get; set; } = 1;

    /// Darker corners, 0 to 1.
    public float Vignette { get; set; }
}
