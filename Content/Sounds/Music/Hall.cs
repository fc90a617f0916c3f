using System.Numerics;

namespace Harrowdeep.Content;

/// The room the orchestra plays in, as what it answers to a single clap.
static class Hall
{
    const float Seconds = 2.7f,
        Before = 0.024f;
    const int Size = 1 << 19;

    static readonly Fourier fourier = new(Size);
    static readonly Lazy<Complex[]> answer = new(Clap);

    /// Lays the room's answer to a sound on the tape: left and right travel through one transformation.
    public static void Answer(float[] sound, Tape to)
    {
        var piece = Size - (int)((Seconds + Before) * Tape.Rate);
        for (var from = 0; from < sound.Length; from += piece)
        {
            var data = new Complex[Size];
            for (var i = from; i < Math.Min(from + piece, sound.Length); i++)
                data[i - from] = sound[i];
            fourier.Apart(data);
            for (var i = 0; i < Size; i++)
                data[i] *= answer.Value[i];
            fourier.Together(data);
            to.Add(
                from / (float)Tape.Rate,
                Array.ConvertAll(data, c => (float)c.Real),
                Array.ConvertAll(data, c => (float)c.Imaginary),
                1,
                1
            );
        }
    }

    static Complex[] Clap()
    {
        var (synth, room) = (new Synth(77), new Tape(Seconds + Before));
        // Wood and people swallow the high tones first.
        foreach (var (from, to, fade, loud) in new[] { (60f, 300f, 0.34f, 1f), (300f, 2500f, 0.31f, 0.9f), (2500f, 7000f, 0.17f, 0.7f) })
            room.AddWide(Before, () => synth.Hiss(Seconds, from, to, t => Math.Min(1, t * 50) * MathF.Exp(-t / fade)), loud);
        for (var wall = 0; wall < 12; wall++)
            room.Add(Before * 0.4f + 0.06f * synth.Between(0, 1), [1f], 0.5f, synth.Between(-1, 1));
        var power = MathF.Sqrt(room.Left.Concat(room.Right).Sum(x => x * x) / 2);
        var data = new Complex[Size];
        for (var i = 0; i < room.Frames; i++)
            data[i] = new Complex(room.Left[i], room.Right[i]) / power;
        fourier.Apart(data);
        return data;
    }
}
