/*
 * Renders one strike sound per call: each method makes a tape of fixed length, lays noise, tones
 * and rings on it at chosen seconds, fades the end and returns it. The argument is added to the
 * method's own base, from 500 to 600 in steps of 20, and given to Synth, so arguments from 0 to 19
 * never make two kinds share a number. A take draws its chances from that one synth in turn, so a
 * draw added or moved changes those after it.
 */
namespace Harrowdeep.Content;

/// What special shot adds where it strikes. The blow itself is always the same, so each of these has its own place among the pitches.
static class AmmoSounds
{
    /// Powder in the shell: low and slow.
    public static Tape Blast(int shell)
    {
        var (synth, tape) = (new Synth(500 + shell), new Tape(1.8f));
        // The push of 0.005 s is about twice that of a gun of calibre 1 in BattleSounds.Shot, so
        // the wave is longer and deeper; it lasts nine pushes, 0.045 s.
        tape.Add(0, BattleSounds.Blast(0.005f), 1.3f);
        // Drops from 94 Hz towards 34: after 0.07 s it has reached 34 + 60 * 0.37, about 56 Hz.
        tape.Add(0, Synth.Tone(1.2f, t => 34 + 60 * MathF.Exp(-t / 0.07f), Synth.Struck(300, 0.22f)), 0.9f);
        tape.AddWide(0.01f, () => synth.Hiss(1.5f, _ => 60, t => 240 + 2600 * MathF.Exp(-t / 0.16f), synth.Torn(0.26f)), 3.4f);
        for (var i = 0; i < 60; i++)
            tape.Add(
                0.3f + 1.3f * synth.Between(0, 1),
                synth.Hiss(0.03f, 900, 4200, Synth.Fade(0.005f)),
                synth.Between(0.05f, 0.3f),
                synth.Between(-0.9f, 0.9f)
            );
        // The layers add up to far more than full scale; tanh bends the sum into -1 to 1 and
        // leaves quiet samples nearly as they were.
        tape.Change(x => MathF.Tanh(x));
        tape.FadeOut(0.5f);
        return tape;
    }

    /// Red iron in wet wood.
    public static Tape Fire(int ball)
    {
        var (synth, tape) = (new Synth(520 + ball), new Tape(1.7f));
        var flare = Synth.Swell(1, 0.16f);
        // One curve drives both loudness and upper edge, so the flare brightens as it grows.
        tape.AddWide(0, () => synth.Hiss(1, _ => 180, t => 500 + 2400 * flare(t), flare), 1.4f);
        tape.AddWide(0.03f, () => synth.Hiss(1.6f, t => 3800 - 900 * t, _ => 11000, synth.Torn(0.38f)), 0.8f);
        // Squaring 0.2 to 1 gives 0.04 to 1, so most crackles are faint and a few stand out.
        for (var i = 0; i < 45; i++)
            tape.Add(
                0.1f + 1.4f * synth.Between(0, 1),
                synth.Hiss(0.04f, 1100, 7000, Synth.Fade(0.005f)),
                0.7f * MathF.Pow(synth.Between(0.2f, 1), 2),
                synth.Between(-0.7f, 0.7f)
            );
        tape.FadeOut(0.4f);
        return tape;
    }

    /// Shards that ring while they fly.
    public static Tape Ice(int ball)
    {
        var (synth, tape) = (new Synth(540 + ball), new Tape(1.4f));
        tape.Add(0, synth.Hiss(0.1f, 2200, 12000, Synth.Fade(0.012f)), 1.6f);
        for (var i = 0; i < 85; i++)
        {
            // The power crowds the shards towards the blow: a draw of 0.5 lands at 0.24 s, not
            // 0.55.
            var (at, hz) = (1.1f * MathF.Pow(synth.Between(0, 1), 2.2f), synth.Pitch(1900, 7800));
            var shard = Synth.Ring((hz, synth.Between(0.012f, 0.07f), 1), (hz * 1.83f, 0.012f, 0.5f));
            tape.Add(at, shard, 0.3f * synth.Between(0.2f, 1) * MathF.Exp(-at / 0.5f), synth.Between(-0.9f, 0.9f));
        }
        tape.FadeOut(0.3f);
        return tape;
    }

    /// A sackful of small iron: a rattle, and some pieces fly on.
    public static Tape Scatter(int sack)
    {
        var (synth, tape) = (new Synth(560 + sack), new Tape(1));
        for (var i = 0; i < 34; i++)
        {
            var (at, hz) = (0.34f * MathF.Pow(synth.Between(0, 1), 1.5f), synth.Pitch(700, 2900));
            tape.Add(
                at,
                Synth.Ring((hz, 0.009f, 1), (hz * 1.6f, 0.006f, 0.8f), (hz * 2.9f, 0.003f, 0.6f)),
                synth.Between(0.2f, 0.8f),
                synth.Between(-0.9f, 0.9f)
            );
        }
        for (var i = 0; i < 3; i++)
        {
            // Drawn outside the function below, which runs for each sample; drawn inside, the
            // pitch would jump all the time. Over 0.6 s it sinks by a third, wobbling 60 Hz either
            // way.
            var hz = synth.Pitch(1500, 2600);
            tape.Add(
                synth.Between(0.02f, 0.2f),
                Synth.Tone(0.6f, t => hz * (1 - 0.55f * t) + 60 * MathF.Sin(t * 190), Synth.Struck(40, 0.13f)),
                0.13f,
                synth.Between(-1, 1)
            );
        }
        tape.FadeOut(0.3f);
        return tape;
    }

    /// Fireworks in the shot locker.
    public static Tape Cracker(int row)
    {
        var (synth, tape) = (new Synth(580 + row), new Tape(1.5f));
        // Each pop is placed from the one before, 0.07 s later on average, which keeps the row
        // uneven.
        for (var (at, pop) = (0f, 0); pop < 16; pop++, at += synth.Between(0.02f, 0.12f))
            tape.Add(
                at,
                synth.Hiss(0.09f, _ => 500, t => 1500 + 7000 * MathF.Exp(-t / 0.008f), Synth.Fade(0.011f)),
                synth.Between(0.5f, 1.4f),
                synth.Between(-0.9f, 0.9f)
            );
        // The whistles climb as they sound: 1300 Hz ends near 2240 after 0.8 s.
        foreach (var (at, hz) in new[] { (0.05f, 1300f), (0.3f, 1700f) })
            tape.Add(at, Synth.Tone(0.8f, t => hz * (1 + 0.9f * t), Synth.Swell(0.8f, 0.6f)), 0.10f, synth.Between(-0.8f, 0.8f));
        tape.FadeOut(0.3f);
        return tape;
    }

    /// Wind with a throat.
    public static Tape Ghost(int skull)
    {
        var (synth, tape) = (new Synth(600 + skull), new Tape(1.9f));
        foreach (var (hz, loud, pan) in new[] { (270f, 1f, -0.3f), (640f, 0.9f, 0.4f), (1080f, 0.5f, -0.5f), (2350f, 0.25f, 0.2f) })
        {
            // The filter remembers past samples, so each voice needs its own, declared outside the
            // function; made anew per sample it could not ring.
            Filter throat = default;
            var (bend, swell) = (synth.Between(0.25f, 0.5f), Synth.Swell(1.8f, 0.22f));
            // Noise through a band this narrow is heard as a breathy pitch. The sine lifts it
            // until 0.6 s, brings it home at 1.2 s and has it lowest at the end.
            tape.Add(
                0.02f,
                Synth.Make(1.8f, t => throat.Band(synth.Between(-1, 1), hz * (1 + bend * MathF.Sin(2.6f * t)), 22) * swell(t)),
                loud * 3,
                pan
            );
        }
        tape.FadeOut(0.4f);
        return tape;
    }
}
