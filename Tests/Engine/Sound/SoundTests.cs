/*
 * Checks voices, packed sounds, the mixer, the limiter and the echo by computing samples, with no
 * sound device. Tone makes the input, Playing starts a voice on a clip, Hear mixes it into stereo
 * floats, and LargestStep finds clicks as jumps between neighbouring samples. Voices, streams,
 * limiters and shores keep state from call to call, so the order of calls within a test matters.
 * The mixer's voices are shared by all tests and have to be given back.
 */
namespace Harrowdeep.Tests.Engine.Sound;

[Collection("Engine")]
public class SoundTests
{
    const int Rate = 48000;

    /// A tone that fits its length, so that a loop joins smoothly.
    static float[] Tone(float seconds, int hertz = 200, int channels = 1)
    {
        var samples = new float[(int)(seconds * Rate) * channels];
        // The channels are interleaved, and the whole-number division gives both samples of a
        // stereo frame the same value.
        for (var i = 0; i < samples.Length; i++)
            samples[i] = 0.5f * MathF.Sin(i / channels * MathF.Tau * hertz / Rate);
        return samples;
    }

    static float[] Hear(Voice voice, float seconds)
    {
        // The output has two channels whatever the clip has, hence the factor 2 in lengths and
        // indices.
        var heard = new float[(int)(seconds * Rate) * 2];
        for (var from = 0; from < heard.Length; from += 1024)
            voice.Mix(heard.AsSpan(from, Math.Min(1024, heard.Length - from)), Rate);
        return heard;
    }

    static float LargestStep(float[] heard)
    {
        var largest = 0f;
        // Two back is the previous sample of the same channel; one back would compare left with
        // right.
        for (var i = 2; i < heard.Length; i++)
            largest = Math.Max(largest, MathF.Abs(heard[i] - heard[i - 2]));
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
        // One second plays the clip of 0.1 seconds ten times, so nine joints are heard. The tone's
        // steepest step is about 0.013, and Smooth allows 0.017.
        var heard = Hear(voice, 1);
        Assert.True(LargestStep(heard) < Smooth, $"A click of {LargestStep(heard)}");
        Assert.True(heard[^4000..].Max() > 0.45f);
        voice.End();
        heard = Hear(voice, 0.1f);
        // The fade may add up to 1/200 per sample to the tone's own step, and within 0.1 seconds
        // the voice must be free.
        Assert.True(LargestStep(heard) < Smooth + 1f / 200);
        Assert.True(voice.IsFree);
    }

    [Fact]
    public void A_sound_ends_by_itself_after_its_length_at_its_pitch()
    {
        var voice = Playing(new AudioClip("tone", Tone(0.2f), Rate), isLooping: false);
        // At double speed 0.2 seconds last 0.1: the voice still plays after 0.09 and is free after
        // 0.11.
        voice.Speed = 2;
        Hear(voice, 0.09f);
        Assert.False(voice.IsFree);
        Hear(voice, 0.02f);
        Assert.True(voice.IsFree);
    }

    [Theory]
    [InlineData(1, 0.5f)]
    [InlineData(2, 0.5f)]
    [InlineData(2, 13)] // long enough to be unpacked while it plays
    public void A_packed_sound_keeps_its_length_and_joins_at_its_loop(int channels, float seconds)
    {
        var samples = Tone(seconds, channels: channels);
        var clip = AudioClip.Read("tone", PackedSound.Pack(samples, channels, 96000));
        Assert.Equal((samples.Length / channels, channels, seconds > 12), (clip.Frames, clip.Channels, clip.IsStreamed));
        // One and a half lengths take the sound over its loop point once.
        var heard = Hear(Playing(clip, isLooping: true), seconds * 1.5f);
        Assert.True(LargestStep(heard) < Smooth * 1.5f, $"A click of {LargestStep(heard)}");
        // In step with the original: no delay from the codec.
        var (same, power) = (0f, 0f);
        // The sum compares what is heard with the input, sample by sample. A period has 240
        // samples, so a delay of 60 would bring the ratio to about 0 and one of 120 to about -1.
        // The first samples are left out because a loop fades in.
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
        for (var i = 0; i < samples.Length; i++)
            samples[i] = 0.5f * MathF.Cos(i * MathF.Tau * 200 / Rate);
        var heard = Hear(Playing(AudioClip.Read("tone", PackedSound.Pack(samples, 1, 64000, isLoop: true)), isLooping: true), 14);
        // Indices count stereo floats, so this is the stretch from 12.5 to 13.5 seconds, around
        // the joint at 13.
        var joint = heard[(25 * Rate)..(27 * Rate)];
        Assert.True(LargestStep(joint) < Smooth * 1.2f, $"A click of {LargestStep(joint)}");
        Assert.InRange(joint.Max(), 0.45f, 0.55f);
    }

    [Fact]
    public void The_sound_thread_leaves_the_codec_and_its_garbage_to_another_one()
    {
        var clip = AudioClip.Read("tone", PackedSound.Pack(Tone(13), 1, 64000));
        var stream = new StreamAhead(clip.OpenStream(), 1);
        // The first take may come before anything is unpacked, so its result isn't checked and it
        // stays outside the measuring.
        stream.Take(out _, loops: false);
        var garbage = 0L;
        for (var i = 0; i < 20; i++)
        {
            // Waiting until a piece is ready, and counting only this thread's allocations, shows
            // that the unpacking happens elsewhere.
            Assert.True(SpinWait.SpinUntil(() => stream.IsReady, TimeSpan.FromSeconds(20)));
            var before = GC.GetAllocatedBytesForCurrentThread();
            Assert.True(stream.Take(out _, loops: false) > 0);
            garbage += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Assert.InRange(garbage, 0, 2000);
    }

    [Fact]
    public void A_stroke_begins_at_full_level_and_a_loop_does_not()
    {
        // The clip is level at 0.5 from its first sample, so the first sample heard shows whether
        // the voice fades in.
        var clip = new AudioClip("wall", Enumerable.Repeat(0.5f, 4800).ToArray(), Rate);
        Assert.InRange(Hear(Playing(clip, isLooping: false), 0.01f)[0], 0.49f, 0.51f);
        Assert.InRange(Hear(Playing(clip, isLooping: true), 0.01f)[0], 0, 0.01f);
    }

    [Fact]
    public void The_loudest_get_the_voices_and_a_loop_keeps_its_own()
    {
        var taken = new List<Voice>();
        Voice? Start(float loudness, bool isLooping = false)
        {
            if (Mixer.Take(loudness, isLooping) is not { } voice)
                return null;
            (voice.Left, voice.Right) = (loudness / 2, loudness / 2);
            voice.Play(new AudioClip("tone", Tone(0.1f), Rate), isLooping);
            taken.Add(voice);
            return voice;
        }
        try
        {
            var sea = Start(0.01f, isLooping: true)!;
            var shots = Enumerable.Range(1, Mixer.Voices).Select(i => Start(i * 0.01f)!).ToArray();
            // Quieter than all that plays, so it gets no voice.
            Assert.Null(Start(0.005f));
            Assert.NotNull(Start(0.9f));
            Assert.NotNull(Start(0.8f));
            // The two loud sounds pushed out the two quietest shots, 0.01 and 0.02. The loop at
            // 0.01 is spared although it is no louder.
            Assert.Equal([true, true, false], shots[..3].Select(static shot => shot.IsEnding));
            Assert.NotNull(Start(0.01f, isLooping: true));
            Assert.False(sea.IsFree || sea.IsEnding);

            // The last rumble of a loud shot gives way before a quieter one that has just begun.
            Hear(shots[^1], 0.09f);
            // The new clip is silent and one second long; after 0.9 seconds of it the voice counts
            // as nearly done, however loud it was started.
            shots[^1].Play(new AudioClip("rumble", new float[Rate], Rate), false);
            Hear(shots[^1], 0.9f);
            Assert.NotNull(Start(0.02f));
            Assert.True(shots[^1].IsEnding);
        }
        finally
        {
            foreach (var voice in taken)
            {
                // End only begins the fade, and Pass lets a second go by so that the voice becomes
                // free for other tests.
                voice.End();
                voice.Pass(1, Rate);
            }
        }
    }

    [Fact]
    public void A_theme_left_behind_rings_on_into_the_next_scene_and_fades()
    {
        using var stage = new Stage();
        AudioSource theme = null!;
        stage.Show(() =>
        {
            var place = new SceneObject("Theme");
            place.KeepAcrossScenes();
            theme = place.Add<AudioSource>();
            (theme.Clip, theme.IsLooping, theme.Volume) = (new AudioClip("tone", Tone(0.1f), Rate), true, 0.5f);
            theme.Play();
        });
        theme.LeaveToEnd(2);
        stage.Show(static () => { });
        // 50 frames are one of the two seconds, so the volume has gone from 0.5 to about 0.25. The
        // 55 that follow pass the end, and the object is destroyed with its sound.
        stage.Frames(50);
        Assert.True(theme.IsPlaying);
        Assert.InRange(theme.Volume, 0.2f, 0.3f);
        stage.Frames(55);
        Assert.True(theme.Object.IsDestroyed);
    }

    [Fact]
    public void A_battle_is_held_down_and_the_sea_after_it_is_as_before()
    {
        var limiter = new Limiter(Rate);
        float Loud(float seconds, float amplitude)
        {
            // Tone swings to 0.5, so the factor 2 makes amplitude the true peak.
            var mix = Tone(seconds, channels: 2).Select(x => x * 2 * amplitude).ToArray();
            for (var from = 0; from < mix.Length; from += 1000)
                limiter.Hold(mix.AsSpan(from, Math.Min(1000, mix.Length - from)));
            // The last 450 frames hold more than one period of 240, so the peak is among them.
            return mix[^900..].Max();
        }
        // The same limiter goes through all four: quiet sound passes unchanged, a sudden loud one
        // is hardly held at first, is pressed down within two seconds, and after six quiet seconds
        // the level is back.
        Assert.Equal(0.05f, Loud(1, 0.05f), 0.001f);
        Assert.InRange(Loud(0.01f, 1), 0.8f, 1);
        Assert.InRange(Loud(2, 1), 0.2f, 0.4f);
        Assert.Equal(0.05f, Loud(6, 0.05f), 0.001f);
    }

    [Fact]
    public void A_far_stroke_comes_late_and_dull_and_the_shores_answer_for_a_while()
    {
        // A tenth of a second, to match the 0.1 given to the Passage.
        const int late = Rate / 10;
        var voice = new Voice { Left = 1, Right = 1 };
        voice.Play(new AudioClip("stroke", Tone(0.1f), Rate), false, new Passage(0, 0.1f, 40, 1));
        // heard is stereo and strokes is mono, so one has twice the length and twice the offsets
        // of the other.
        var (heard, strokes) = (new float[4 * late], new float[2 * late]);
        for (var from = 0; from < strokes.Length; from += 300)
            voice.Mix(heard.AsSpan(2 * from, 600), Rate, strokes.AsSpan(from, 300));
        Assert.All(heard[..(2 * late)], static x => Assert.Equal(0, x));
        Assert.InRange(heard.Max(), 0.001f, 0.1f);

        var (shores, second) = (new Shores(Rate), new float[2 * Rate]);
        shores.Answer(strokes, second);
        float Loudest(int seconds)
        {
            for (var i = 0; i < seconds; i++)
            {
                // Cleared each time, so the peak returned belongs to the last second alone.
                Array.Clear(second);
                shores.Answer(new float[Rate], second);
            }
            return second.Max(MathF.Abs);
        }
        var soon = Loudest(1);
        Assert.InRange(soon, 0.0005f, 1);
        // This goes on from the second already heard. Six seconds later the echo must be below a
        // thousandth of that.
        Assert.InRange(Loudest(6), 0, soon / 1000);
    }

    [Fact]
    public void A_damaged_sound_is_refused()
    {
        var data = PackedSound.Pack(Tone(0.1f), 1, 64000);
        // With its last 5 bytes missing the sound must be refused on reading, not later while it
        // plays.
        Assert.Throws<InvalidDataException>(() => AudioClip.Read("tone", data[..^5]));
    }
}
