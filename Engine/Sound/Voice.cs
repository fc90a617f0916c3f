namespace Harrowdeep.Engine;

/// One sound on its way to the loudspeakers. The game's thread sets what it should be, the sound thread gets there smoothly;
/// neither ever waits for the other.
sealed class Voice
{
    /// Frames over which loudness changes: too short to hear, long enough not to click.
    const float Ramp = 240;

    /// Seconds in which a sound counts as fallen silent after its loudest moment.
    const float Fading = 0.3f;

    public enum State
    {
        Free,
        Playing,
        Ending,
    }

    volatile State state;

    // Set by the game.
    public volatile float Left,
        Right,
        Speed = 1;
    public volatile bool IsLooping;

    // Of the sound thread, once it plays.
    short[] samples = [];
    StreamAhead? stream;
    int channels,
        frames,
        rate,
        all;
    double at;
    float left,
        right;
    long done;
    Passage passage;
    int still; // frames until it arrives
    (float Left, float Right) rounded,
        muffled;

    /// How far its samples reach now, up to 1.
    volatile float level;

    public bool IsFree => state == State.Free;
    public bool IsEnding => state == State.Ending;

    /// Counts the sounds it has played, so that nobody speaks to the next one by mistake.
    public int Turn { get; private set; }

    /// How loud it is now: the quietest gives way when all voices are taken.
    public float Loudness => (Left + Right) * level;

    /// Only for a free voice, by the game's thread.
    public void Play(AudioClip clip, bool isLooping) => Play(clip, isLooping, Passage.None);

    public void Play(AudioClip clip, bool isLooping, in Passage way)
    {
        Turn++;
        passage = way;
        still = (int)(way.Late * clip.Rate);
        rounded = default;
        muffled = default;
        channels = clip.Channels;
        rate = clip.Rate;
        all = clip.Frames;
        IsLooping = isLooping;
        if (clip.IsStreamed)
        {
            stream = new StreamAhead(clip.OpenStream(), channels);
            frames = stream.Take(out samples, isLooping);
        }
        else
        {
            stream = null;
            samples = clip.Samples;
            frames = clip.Frames;
        }
        at = 0;
        left = 0;
        right = 0;
        done = 0;
        level = 1;
        state = frames > 0 ? State.Playing : State.Free;
    }

    /// Fades out within some milliseconds.
    public void End()
    {
        if (state == State.Playing)
            state = State.Ending;
    }

    /// Adds its part to the mix, frames of two channels, and what the shores hear of it to theirs, which has one.
    public void Mix(Span<float> to, int outRate, Span<float> shores = default)
    {
        if (state == State.Free)
            return;
        if (still > 0)
        {
            var before = Math.Min(still, to.Length / 2);
            still -= before;
            to = to[(2 * before)..];
            if (shores.Length > 0)
                shores = shores[before..];
            if (to.Length == 0)
                return;
        }
        var isFar = passage.Top < outRate / 2f;
        var air = isFar ? 1 - MathF.Exp(-MathF.Tau * passage.Top / outRate) : 1;
        var echo = shores.Length > 0 ? passage.Echo / short.MaxValue : 0;
        var isEnding = state == State.Ending;
        var (wantLeft, wantRight) = isEnding ? (0f, 0f) : (Left, Right);
        // A stroke's first milliseconds are the stroke; only loops may begin in the middle of a wave.
        if (done == 0 && !IsLooping)
            (left, right) = (wantLeft, wantRight);
        var step = (double)Math.Clamp(Speed, 0.05f, 8) * rate / outRate;
        var highest = 0f;
        for (var i = 0; i < to.Length; i += 2)
        {
            if (at >= frames && !Continue())
            {
                Finish();
                return;
            }
            left += Math.Clamp(wantLeft - left, -1 / Ramp, 1 / Ramp);
            right += Math.Clamp(wantRight - right, -1 / Ramp, 1 / Ramp);
            var before = (int)at;
            var share = (float)(at - before);
            // Past the last sample lies the first one for a loop, and silence else.
            var after =
                before + 1 < frames ? before + 1
                : stream == null && IsLooping ? 0
                : before;
            float a = samples[before * channels],
                b = samples[after * channels];
            var sound = a + (b - a) * share;
            var other = sound;
            if (channels == 2)
            {
                (a, b) = (samples[before * 2 + 1], samples[after * 2 + 1]);
                other = a + (b - a) * share;
            }
            highest = MathF.Max(highest, MathF.Max(MathF.Abs(sound), MathF.Abs(other)));
            if (isFar)
            {
                rounded = (rounded.Left + (sound - rounded.Left) * air, rounded.Right + (other - rounded.Right) * air);
                muffled = (muffled.Left + (rounded.Left - muffled.Left) * air, muffled.Right + (rounded.Right - muffled.Right) * air);
                (sound, other) = muffled;
            }
            if (echo > 0)
                shores[i / 2] += (sound * left + other * right) * echo;
            to[i] += sound * left / short.MaxValue;
            to[i + 1] += other * right / short.MaxValue;
            at += step;
            if (isEnding && left == 0 && right == 0)
            {
                Finish();
                return;
            }
        }
        level = MathF.Max(highest / short.MaxValue, level * MathF.Exp(-to.Length / 2 / (Fading * outRate)));
        done += to.Length / 2;
    }

    /// Lets time go by where nobody can hear it: nothing is unpacked or mixed.
    public void Pass(int frames, int outRate)
    {
        if (state == State.Free)
            return;
        at += frames * (double)Math.Clamp(Speed, 0.05f, 8) * rate / outRate;
        done += frames;
        if (state == State.Ending || at >= all && !IsLooping)
            Finish();
    }

    bool Continue()
    {
        at -= frames;
        if (stream == null)
            return IsLooping;
        frames = stream.Take(out samples, IsLooping);
        return frames > 0;
    }

    void Finish()
    {
        stream = null;
        state = State.Free;
    }
}
