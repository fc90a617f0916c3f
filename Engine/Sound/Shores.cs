namespace Harrowdeep.Engine;

/// What comes back of loud strokes over open water: from the swell at once, then from coasts all round, duller each time and blurred
/// into one roll. All guns share it, so that a battle rings in one place and its end is not a hole.
sealed class Shores
{
    /// Seconds until a coast has answered for the last time, and those after which nobody hears it any more.
    const float Rolls = 3.4f,
        Over = 5;

    /// What is left above and below: each way back takes from both.
    const float Top = 1500,
        Bottom = 70;

    /// Among many strokes one hears the strokes, not their echoes: seconds over which the din is measured, and how much it hides.
    const float Din = 0.6f,
        Hides = 16;

    /// Seconds there and back; none is a multiple of another.
    static readonly float[] ways = [0.113f, 0.167f, 0.229f, 0.307f, 0.389f, 0.467f, 0.563f, 0.683f];
    static readonly float[] blurs = [0.0131f, 0.0197f, 0.0311f, 0.0433f];

    readonly float[][] coasts,
        swell;
    readonly int[] at = new int[ways.Length],
        blurAt = new int[blurs.Length];
    readonly float[] answers = new float[ways.Length],
        fades,
        tops = new float[ways.Length],
        bottoms = new float[ways.Length];
    readonly float top,
        bottom,
        slow;
    readonly int over;
    float din;
    int silent;

    public Shores(int rate)
    {
        coasts = Array.ConvertAll(ways, way => new float[(int)(way * rate)]);
        swell = Array.ConvertAll(blurs, blur => new float[(int)(blur * rate)]);
        fades = Array.ConvertAll(ways, static way => MathF.Pow(10, -3 * way / Rolls));
        (top, bottom) = (1 - MathF.Exp(-MathF.Tau * Top / rate), 1 - MathF.Exp(-MathF.Tau * Bottom / rate));
        slow = 1 / (Din * rate);
        silent = over = (int)(Over * rate);
    }

    /// Adds their answer to a mix of two channels.
    public void Answer(ReadOnlySpan<float> strokes, Span<float> mix)
    {
        for (var i = 0; i < strokes.Length; i++)
        {
            if (strokes[i] != 0)
                silent = 0;
            else if (++silent > over)
                continue;
            din += (MathF.Abs(strokes[i]) - din) * slow;
            var stroke = Blur(strokes[i] / (1 + Hides * din));
            var all = 0f;
            for (var c = 0; c < ways.Length; c++)
            {
                tops[c] += (coasts[c][at[c]] - tops[c]) * top;
                bottoms[c] += (tops[c] - bottoms[c]) * bottom;
                answers[c] = tops[c] - bottoms[c];
                all += answers[c];
            }
            var (left, right) = (0f, 0f);
            for (var c = 0; c < ways.Length; c++)
            {
                // Every coast hears the stroke and all the others, the far ones less.
                coasts[c][at[c]] = (stroke + answers[c] - all * 2 / ways.Length) * fades[c];
                if (++at[c] == coasts[c].Length)
                    at[c] = 0;
                if (c % 2 == 0)
                    left += answers[c];
                else
                    right += answers[c];
            }
            mix[2 * i] += left;
            mix[2 * i + 1] += right;
        }
    }

    /// No wave sends a stroke back as one.
    float Blur(float x)
    {
        for (var b = 0; b < blurs.Length; b++)
        {
            ref var held = ref swell[b][blurAt[b]];
            var back = held - 0.62f * x;
            held = x + 0.62f * back;
            x = back;
            if (++blurAt[b] == swell[b].Length)
                blurAt[b] = 0;
        }
        return x;
    }
}
