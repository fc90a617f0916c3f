using System.Runtime.InteropServices;

namespace Harrowdeep.Tests.Sea;

/// What a client has played so far: two channels of floats, 48,000 of each a second.
sealed class Recording(string file)
{
    const int Second = 48000 * 2,
        Tenth = Second / 10;

    public double Seconds => new FileInfo(file).Length / (double)(Second * sizeof(float));

    /// Decibels of each tenth of a second.
    public double[] Loudness(double from, double to) =>
        [.. Samples(from, to).Chunk(Tenth).Where(static part => part.Length == Tenth).Select(Decibels)];

    /// The most samples in a row that reach the top.
    public int LongestClip()
    {
        var (longest, left, right) = (0, 0, 0);
        var samples = Samples(0, Seconds);
        for (var i = 0; i + 1 < samples.Length; i += 2)
        {
            left = MathF.Abs(samples[i]) > 0.999f ? left + 1 : 0;
            right = MathF.Abs(samples[i + 1]) > 0.999f ? right + 1 : 0;
            longest = Math.Max(longest, Math.Max(left, right));
        }
        return longest;
    }

    static double Decibels(float[] part) => 10 * Math.Log10(part.Average(static x => (double)x * x) + 1e-12);

    float[] Samples(double from, double to)
    {
        using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        stream.Position = (long)(from * Second / 2) * 2 * sizeof(float);
        var samples = new float[(int)((to - from) * Second / 2) * 2];
        var read = stream.ReadAtLeast(MemoryMarshal.AsBytes(samples.AsSpan()), samples.Length * sizeof(float), throwOnEndOfStream: false);
        return samples[..(read / sizeof(float))];
    }
}
