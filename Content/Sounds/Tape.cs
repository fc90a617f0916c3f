namespace Harrowdeep.Content;

/// Two channels that sounds are laid on. A loop's end runs on into its beginning, so it has no seam.
sealed class Tape(float seconds, bool isLoop = false)
{
    public const int Rate = PackedSound.Rate;

    public readonly float[] Left = new float[(int)(seconds * Rate)],
        Right = new float[(int)(seconds * Rate)];

    public int Frames => Left.Length;
    public bool IsLoop => isLoop;

    /// Pan from -1 left to 1 right, at equal power.
    public void Add(float at, float[] sound, float loud = 1, float pan = 0)
    {
        var (right, left) = MathF.SinCos((pan + 1) * MathF.PI / 4);
        Add(at, sound, sound, loud * left, loud * right);
    }

    public void Add(float at, float[] left, float[] right, float loudLeft, float loudRight)
    {
        var to = (int)(at * Rate);
        for (var i = 0; i < left.Length; i++, to++)
        {
            if (to >= Frames && !isLoop)
                return;
            var place = (to % Frames + Frames) % Frames;
            Left[place] += left[i] * loudLeft;
            Right[place] += right[i] * loudRight;
        }
    }

    /// A different sound for each ear, made twice by the same recipe: wide without being anywhere.
    public void AddWide(float at, Func<float[]> sound, float loud) => Add(at, sound(), sound(), loud, loud);

    public void Change(Func<float, float> change)
    {
        for (var i = 0; i < Frames; i++)
            (Left[i], Right[i]) = (change(Left[i]), change(Right[i]));
    }

    public void FadeIn(float seconds) => Fade(seconds, 0, 1);

    public void FadeOut(float seconds) => Fade(seconds, Frames - 1, -1);

    /// Silent at one end, as it was after so many seconds from there.
    void Fade(float seconds, int end, int step)
    {
        var count = (int)(seconds * Rate);
        for (var i = 0; i < count; i++)
        {
            var loud = Noise.Step(0, count, i);
            Left[end + i * step] *= loud;
            Right[end + i * step] *= loud;
        }
    }

    public byte[] Pack(int bitrate)
    {
        var both = new float[Frames * 2];
        for (var i = 0; i < Frames; i++)
            (both[i * 2], both[i * 2 + 1]) = (Left[i], Right[i]);
        return PackedSound.Pack(both, 2, bitrate, isLoop);
    }
}
