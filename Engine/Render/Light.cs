using System.Numerics;

namespace Harrowdeep.Engine;

/// A sun (it shines along its object's forward direction) or a point light. Many may burn; the strongest near the picture count.
public sealed class Light : Component
{
    public bool IsSun { get; set; }
    public Colour Colour { get; set; } = Colour.White;
    public float Intensity { get; set; } = 1;

    /// Point lights reach so many metres.
    public float Range { get; set; } = 10;

    /// The share of a point light that goes round corners, to what is turned away from it: much of a lantern's, little of a flash.
    public float Spill { get; set; } = 0.35f;

    public bool CastsShadows { get; set; } = true;

    /// 0 to 1: how dark the sun's shadows are.
    public float ShadowStrength { get; set; } = 1;

    /// The scene's sun: the first that shines, or null.
    public static Light? Sun
    {
        get
        {
            foreach (var light in Live.All<Light>())
                if (light.IsSun && light.IsLive)
                    return light;
            return null;
        }
    }

    /// The amount of light, red green blue.
    internal Vector3 Strength => Colour.Linear is var c ? new Vector3(c.X, c.Y, c.Z) * Intensity : default;
}
