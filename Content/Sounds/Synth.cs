namespace Harrowdeep.Content;

/// What nature's sounds are built from. Functions of time say how pitch and loudness move.
sealed class Synth(int seed)
{
    readonly Random chance = new(seed);

    public float Between(float from, float to) => from + (to - from) * chance.NextSingle();

    /// As many between as above and below: for pitches.
    public float Pitch(float from, float to) => from * MathF.Pow(to / from, chance.NextSingle());

    public static Func<float, float> Fade(float seconds) => t => MathF.Exp(-t / seconds);

    /// Rises at so many times full loudness a second, then dies away.
    public static Func<float, float> Struck(float rise, float seconds) => t => Math.Min(1, t * rise) * MathF.Exp(-t / seconds);

    /// Fades in rags, as a cloud of burning powder does.
    public Func<float, float> Torn(float seconds)
    {
        var (next, rag, smooth) = (0f, 1f, 1f);
        return t =>
        {
            if (t >= next)
                (next, rag) = (t + Between(0.004f, 0.022f), Between(0.35f, 1.5f));
            smooth += (rag - smooth) * 0.012f;
            return smooth * MathF.Exp(-t / seconds);
        };
    }

    /// Swells until `top`, a share of the whole, and ebbs away.
    public static Func<float, float> Swell(float seconds, float top) =>
        t =>
        {
            var way = t / seconds;
            return way < top ? Noise.Step(0, top, way) : MathF.Pow(Noise.Step(1, top, way), 1.6f);
        };

    public static float[] Make(float seconds, Func<float, float> sound)
    {
        var made = new float[(int)(seconds * Tape.Rate)];
        for (var i = 0; i < made.Length; i++)
            made[i] = sound(i / (float)Tape.Rate);
        return made;
    }

    /// Noise between two pitches: wind, water, powder.
    public float[] Hiss(float seconds, Func<float, float> from, Func<float, float> to, Func<float, float> loud)
    {
        Filter low = default,
            high = default;
        return Make(seconds, t => low.Low(high.High(Between(-1, 1), from(t)), to(t)) * loud(t));
    }

    public float[] Hiss(float seconds, float from, float to, Func<float, float> loud) => Hiss(seconds, _ => from, _ => to, loud);

    /// Noise without end for a loop: its first and last moments lie upon each other.
    public float[] Bed(float loop, float from, float to)
    {
        const float joint = 2;
        return Hiss(loop + joint, from, to, t => MathF.Sqrt(Math.Clamp(Math.Min(t, loop + joint - t) / joint, 0, 1)));
    }

    public static float[] Tone(float seconds, Func<float, float> hz, Func<float, float> loud)
    {
        var turn = 0.0;
        return Make(seconds, t => MathF.Sin((float)(turn = (turn + hz(t) / Tape.Rate) % 1) * MathF.Tau) * loud(t));
    }

    /// Something struck, that rings in its own pitches; each dies at its own speed.
    public static float[] Ring(params (float Hz, float Seconds, float Loud)[] tones)
    {
        var made = new float[(int)(tones.Max(t => t.Seconds) * 6 * Tape.Rate)];
        foreach (var (hz, seconds, loud) in tones)
            for (var i = 0; i < made.Length; i++)
            {
                var t = i / (float)Tape.Rate;
                made[i] += MathF.Sin(hz * t % 1 * MathF.Tau) * MathF.Exp(-t / seconds) * loud;
            }
        return made;
    }

    /// Air that leaves water; the smaller, the higher and shorter.
    public float[] Bubble(float hz)
    {
        var fade = 0.13f * hz + 0.0072f * MathF.Pow(hz, 1.5f);
        var rise = Between(0, 0.12f) * fade;
        return Tone(5 / fade, t => hz * (1 + rise * t), t => MathF.Exp(-fade * t) * Math.Min(1, t * 2000));
    }

    /// Timber under strain: it slips in little jerks, and the ship's body answers.
    public float[] Creak(float seconds, float from, float to, float size = 1)
    {
        Filter belly = default,
            plank = default,
            edge = default,
            air = default;
        var (next, swell) = (0f, Swell(seconds, 0.4f));
        return Make(seconds, t =>
        {
            var jerk = 0f;
            if (t >= next)
            {
                var way = t / seconds;
                next += Between(0.75f, 1.25f) / (Noise.Lerp(from, to, way) * (1 + 0.3f * MathF.Sin(way * 9)));
                jerk = Between(60, 140);
            }
            return air.Low(belly.Band(jerk, 230 / size, 9) + plank.Band(jerk, 540 / size, 12) + edge.Band(jerk, 1130 / size, 8), 2200)
                * swell(t);
        });
    }
}
