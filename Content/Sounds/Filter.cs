namespace Harrowdeep.Content;

/// Lets some pitches through. Its corner may move with every sample without a click.
struct Filter
{
    float first,
        second;

    public float Low(float x, float hz, float sharp = 0.7f) => Run(x, hz, sharp).Low;

    public float High(float x, float hz, float sharp = 0.7f) => Run(x, hz, sharp).High;

    /// As loud at its pitch as what came in, however sharp.
    public float Band(float x, float hz, float sharp) => Run(x, hz, sharp).Band / sharp;

    (float Low, float Band, float High) Run(float x, float hz, float sharp)
    {
        var g = MathF.Tan(MathF.PI * Math.Clamp(hz, 10, 20000) / Tape.Rate);
        var give = 1 / sharp;
        var share = 1 / (1 + g * (g + give));
        var rest = x - second;
        var band = share * (first + g * rest);
        var low = second + g * band;
        (first, second) = (2 * band - first, 2 * low - second);
        return (low, band, x - give * band - low);
    }
}
