namespace Harrowdeep.Engine;

/// A sound in memory. Short ones are unpacked when first played; long ones stay packed and are unpacked while they play.
public sealed class AudioClip : Thing
{
    /// Seconds from which on a packed sound is never held unpacked.
    const float Long = 12;

    short[]? samples;
    readonly PackedSound? packed;

    /// Samples from -1 to 1; those of two channels take turns.
    public AudioClip(string name, ReadOnlySpan<float> samples, int rate, int channels = 1)
        : this(name, rate, channels, samples.Length / channels)
    {
        this.samples = new short[samples.Length];
        for (var i = 0; i < samples.Length; i++)
            this.samples[i] = (short)MathF.Round(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
    }

    AudioClip(string name, int rate, int channels, int frames)
    {
        Name = name;
        Rate = rate;
        Channels = channels;
        Frames = frames;
    }

    AudioClip(string name, PackedSound packed)
        : this(name, PackedSound.Rate, packed.Channels, packed.Frames) => this.packed = packed;

    public string Name { get; }
    public int Rate { get; }
    public int Channels { get; }

    /// Moments that each channel has a sample for.
    public int Frames { get; }
    public float Seconds => Frames / (float)Rate;

    internal bool IsStreamed => packed != null && Seconds >= Long;

    /// As the content build packed it.
    public static AudioClip Read(string name, byte[] data) => new(name, new PackedSound(data));

    public void Destroy() => IsDestroyed = true;

    /// Unpacks on the calling thread: sounds needed at once can be made ready while loading.
    public AudioClip Prepare()
    {
        if (!IsStreamed)
            _ = Samples;
        return this;
    }

    internal short[] Samples => samples ??= packed!.Unpack();

    internal SoundStream OpenStream() => new(packed!);

    public override string ToString() => Name;
}
