namespace Harrowdeep.Combat.Wounds;

/// How a ship looks by what is left of her hull, 1 being whole: below three quarters she has holes, below half she burns,
/// below a third she is charred, and below a quarter she is a broken hull that barely swims.
public static class Harm
{
    public const float Torn = 0.75f,
        Burning = 0.5f,
        Broken = 0.25f;

    /// A broken hull is mended only when it is clearly above the mark.
    public const float Mended = 0.3f;

    /// Tears in the cloth, 0 to 1.
    public static float Tears(float hull) =>
        hull switch
        {
            >= Torn => 0,
            >= Burning => 0.15f + (Torn - hull),
            >= Broken => 0.4f + (Burning - hull),
            _ => 0.85f + 0.15f * Share(4 * (Broken - hull)),
        };

    /// How fiercely she burns, 0 to 1.
    public static float Fire(float hull) => hull >= Burning ? 0 : 0.3f + 0.7f * Share((Burning - hull) / 0.45f);

    /// How many seats of fire her hull has.
    public static int Fires(float fire) =>
        fire switch
        {
            <= 0 => 0,
            < 0.55f => 1,
            < 0.8f => 2,
            _ => 3,
        };

    /// How black her planks are, 0 to 1.
    public static float Soot(float hull) => Share(1.4f * (0.6f - hull));

    internal static float Share(float value) => Math.Clamp(value, 0, 1);
}
