namespace Harrowdeep.Content;

/// How loud people find a sound, in decibels below full scale, after ITU-R BS.1770.
static class Loudness
{
    const int Rate = Tape.Rate,
        Step = Rate / 10;
    const float Silence = -70,
        Quiet = -10;

    /// The whole of a long sound without its pauses; of a short one its loudest moment.
    public static float Of(Tape tape)
    {
        var blocks = Blocks(tape);
        if (tape.Frames < Rate * 10)
            return blocks.Max(InDecibels);
        var heard = blocks.Where(p => InDecibels(p) > Silence).ToList();
        var gate = InDecibels(heard.Average()) + Quiet;
        return InDecibels(heard.Where(p => InDecibels(p) > gate).Average());
    }

    /// Makes it as loud as wanted, as far as its peaks allow.
    public static void Set(Tape tape, float decibels, float peak = 0.89f)
    {
        var highest = tape.Left.Concat(tape.Right).Max(MathF.Abs);
        var gain = Math.Min(MathF.Pow(10, (decibels - Of(tape)) / 20), peak / highest);
        tape.Change(x => x * gain);
    }

    static float InDecibels(double power) => (float)(-0.691 + 10 * Math.Log10(power + 1e-12));

    /// Mean power of each 0.4 s, ten times a second.
    static List<double> Blocks(Tape tape)
    {
        var tenths = new double[tape.Frames / Step + 4];
        foreach (var side in new[] { tape.Left, tape.Right })
        {
            // The head's lift above 1.5 kHz, then the ear's deafness below 60 Hz.
            double a1 = 0,
                a2 = 0,
                b1 = 0,
                b2 = 0;
            for (var i = 0; i < side.Length; i++)
            {
                var a = side[i] + 1.69065929318241 * a1 - 0.73248077421585 * a2;
                var lifted = 1.53512485958697 * a - 2.69169618940638 * a1 + 1.19839281085285 * a2;
                (a2, a1) = (a1, a);
                var b = lifted + 1.99004745483398 * b1 - 0.99007225036621 * b2;
                var heard = b - 2 * b1 + b2;
                (b2, b1) = (b1, b);
                tenths[i / Step] += heard * heard / Step;
            }
        }
        return [.. Enumerable.Range(0, tenths.Length - 3).Select(i => (tenths[i] + tenths[i + 1] + tenths[i + 2] + tenths[i + 3]) / 4)];
    }
}
