using System.Numerics;

namespace Harrowdeep.Engine;

/// The light of a stage of its own, in place of the scene's sun and sky. Point lights that stand there shine as ever.
public sealed class StageLight
{
    /// From the stage towards the light.
    public Vector3 From { get; init; } = Vector3.UnitY;
    public Colour Colour { get; init; } = Colour.White;
    public float Intensity { get; init; } = 1;

    /// From above, from the sides and from below; what is polished mirrors them.
    public Colour Above { get; init; }
    public Colour Around { get; init; }
    public Colour Below { get; init; }

    /// Brightness of windows and lanterns.
    public float Glow { get; init; } = 1;

    internal void Replace(ref ViewBlock block)
    {
        var colour = Colour.Linear;
        block.Sun = new Vector4(Vector3.Normalize(From), 0);
        block.SunLight = new Vector4(new Vector3(colour.X, colour.Y, colour.Z) * Intensity, block.SunLight.W);
        (block.Sky, block.Equator, block.Ground) = (Above.Linear, Around.Linear, Below.Linear);
        (block.Zenith, block.Horizon) = (Above.Linear, Around.Linear);
        block.Haze.W = 0;
        block.HazeRange.W = Glow;
    }
}
