namespace Harrowdeep.Tests.Engine.Sound;

public class SoundTests
{
    const int Rate = 48000;

    /// A tone that fits its length, so that a loop joins smoothly.
    static float[] Tone(float seconds, int hertz = 200, int channels = 1)
    {
        var samples = new float[(int)(seconds * Rate) * channels];
        for (var i = 0; i < samples.Length; i++) samples[i] = 0.5f * MathF.Sin(i / channels * MathF.Tau * hertz / Rate);
        return samples;
    }

    static float[] Hear(Voice voice, float seconds)
    {
        var heard = new float[(int)(seconds * Rate) * 2];
        for (var from = 0; from < heard.Length; from += 1024) voice.Mix(heard.AsSpan(from, Math.Min(1024, heard.Length - from)), Rate);
        return heard;
    }

    static float LargestStep(float[] heard)
    {
        var largest = 0f;
        for (var i = 2; i < heard.Length; i++) largest = Math.Max(largest, MathF.Abs(heard[i] - heard[i - 2]));
        return largest;
    }

    static Voice Playing(AudioClip clip, bool isLooping)
    {
        var voice = new Voice { Left = 1, Right = 1 };
        voice.Play(clip, isLooping);
        return voice;
    }

    // The steepest part of the tone itself.
    const float Smooth = 0.5f * MathF.Tau * 200 / Rate * 1.3f;

    [Fact]
    public void A_loop_has_neither_gap_nor_click_and_its_end_fades()
    {
        var voice = Playing(new AudioClip("tone", Tone(0.1f), Rate), isLooping: true);
        var heard = Hear(voice, 1);
        Assert.True(LargestStep(heard) < Smooth, $"A click of {LargestStep(heard)}");
        Assert.True(heard[^4000..].Max() > 0.45f);
        voice.End();
        heard = Hear(voice, 0.1f);
        Assert.True(LargestStep(heard) < Smooth + 1f / 200);
        Assert.True(voice.IsFree);
    }

    [Fact]
    public void A_sound_ends_by_itself_after_its_length_at_its_pitch()
    {
        var voice = Playing(new AudioClip("tone", Tone(0.2f), Rate), isLooping: false);
        voice.Speed = 2;
        Hear(voice, 0.09f);
        Assert.False(voice.IsFree);
        Hear(voice, 0.02f);
        Assert.True(voice.IsFree);
    }

    [Theory]
    [InlineData(1, 0.5f)]
    [InlineData(2, 0.5f)]
    [InlineData(2, 13)]     // long enough to be unpacked while it plays
    public void A_packed_sound_keeps_its_length_and_joins_at_its_loop(int channels, float seconds)
    {
        var samples = Tone(seconds, channels: channels);
        var clip = AudioClip.Read("tone", PackedSound.Pack(samples, channels, 96000));
        Assert.Equal((samples.Length / channels, channels, seconds > 12), (clip.Frames, clip.Channels, clip.IsStreamed));
        var heard = Hear(Playing(clip, isLooping: true), seconds * 1.5f);
        Assert.True(LargestStep(heard) < Smooth * 1.5f, $"A click of {LargestStep(heard)}");
        // In step with the original: no delay from the codec.
        var (same, power) = (0f, 0f);
        for (var i = 2000; i < 12000; i++)
        {
            same += heard[i * 2] * samples[i * channels];
            power += samples[i * channels] * samples[i * channels];
        }
        Assert.InRange(same / power, 0.9f, 1.1f);
    }

    [Fact]
    public void A_loop_that_begins_at_full_swing_still_joins_after_packing()
    {
        var samples = new float[13 * Rate];
        for (var i = 0; i < samples.Length; i++) samples[i] = 0.5f * MathF.Cos(i * MathF.Tau * 200 / Rate);
        var heard = Hear(Playing(AudioClip.Read("tone", PackedSound.Pack(samples, 1, 64000, isLoop: true)), isLooping: true), 14);
        var joint = heard[(25 * Rate)..(27 * Rate)];
        Assert.True(LargestStep(joint) < Smooth * 1.2f, $"A click of {LargestStep(joint)}");
        Assert.InRange(joint.Max(), 0.45f, 0.55f);
    }

    [Fact]
    public void A_damaged_sound_is_refused()
    {
        var data = PackedSound.Pack(Tone(0.1f), 1, 64000);
        Assert.Throws<InvalidDataException>(() => AudioClip.Read("tone", data[..^5]));
    }
}
