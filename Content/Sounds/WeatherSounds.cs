namespace Harrowdeep.Content;

/// The sea and the sky, as loops, and thunder.
static class WeatherSounds
{
    const float SpeedOfSound = 343;

    /// What one hears for hours: nothing in it may be recognised when it comes round again, so no wave stands out by more
    /// than a few decibels.
    public static Tape Sea()
    {
        const float loop = 88;
        var (synth, tape) = (new Synth(11), new Tape(loop, isLoop: true));
        tape.AddWide(0, () => synth.Bed(loop, 80, 340), 0.50f);
        tape.AddWide(0, () => synth.Bed(loop, 450, 2600), 0.11f);
        var at = 0f;
        while (at < loop - 2.5f)
        {
            var (seconds, pan) = (synth.Between(5, 11), synth.Between(-0.8f, 0.8f));
            var (loud, swell) = (synth.Between(0.45f, 0.85f), Synth.Swell(seconds, synth.Between(0.25f, 0.45f)));
            tape.Add(at, synth.Hiss(seconds, _ => 140, t => 260 + 800 * swell(t), swell), loud * 0.7f, pan * 0.5f);
            tape.Add(at, synth.Hiss(seconds, _ => 800, t => 1100 + 3600 * swell(t), t => swell(t) * swell(t)), loud * 0.26f, pan);
            // Foam goes on whispering after the crest.
            tape.Add(at + seconds * 0.34f, synth.Hiss(5, 2600, 9000, Synth.Swell(5, 0.12f)), loud * 0.085f, Math.Clamp(pan * 1.2f, -1, 1));
            at += synth.Between(2.2f, 6.4f);
        }
        // Wind in the shrouds: two low voices that wander.
        foreach (var (from, pan) in new[] { (410f, -0.6f), (560f, 0.55f) })
        {
            Filter shroud = default;
            var turns = (int)synth.Between(4, 8);
            // Whole turns in the loop, so that it joins.
            float Turning(float times, float t) => MathF.Sin(MathF.Tau * times * t / loop);
            float Pitch(float t) => from * (1 + 0.14f * Turning(turns, t) + 0.06f * Turning(11, t));
            float Loud(float t) => 0.5f + 0.5f * MathF.Sin(MathF.Tau * (turns + 2) * t / loop + pan);
            tape.Add(0, Synth.Make(loop, t => shroud.Band(synth.Between(-1, 1), Pitch(t), 11) * Loud(t)), 0.16f, pan);
        }
        // Small water against the planks, and now and then the planks.
        for (var lap = 0; lap < 60; lap++)
        {
            var (when, pan) = (synth.Between(0, loop), synth.Between(-0.5f, 0.5f));
            for (var i = 0; i < 9; i++)
                tape.Add(when + synth.Between(0, 0.45f), synth.Bubble(synth.Pitch(240, 1300)), synth.Between(0.02f, 0.08f), pan);
        }
        for (var i = 0; i < 9; i++)
        {
            var hz = synth.Between(16, 30);
            var creak = synth.Creak(synth.Between(0.7f, 1.6f), hz, hz * synth.Between(0.6f, 1.5f));
            tape.Add(i * loop / 9 + synth.Between(0, 7), creak, synth.Between(0.02f, 0.05f), synth.Between(-0.6f, 0.6f));
        }
        return tape;
    }

    public static Tape Rain()
    {
        const float loop = 34;
        var (synth, tape) = (new Synth(12), new Tape(loop, isLoop: true));
        tape.AddWide(0, () => synth.Bed(loop, 900, 4200), 0.24f);
        tape.AddWide(0, () => synth.Bed(loop, 200, 1400), 0.34f);
        for (var i = 0; i < 5200; i++)
        {
            var drop = synth.Bubble(synth.Pitch(1100, 6500));
            tape.Add(synth.Between(0, loop), drop, 0.34f * MathF.Pow(synth.Between(0.2f, 1), 3), synth.Between(-1, 1));
        }
        // Drops on deck and canvas.
        for (var i = 0; i < 1300; i++)
        {
            var hz = synth.Pitch(280, 900);
            var tap = Synth.Ring((hz, 0.008f, 1), (hz * 2.3f, 0.004f, 0.7f));
            tape.Add(synth.Between(0, loop), tap, 0.30f * MathF.Pow(synth.Between(0.2f, 1), 2), synth.Between(-0.9f, 0.9f));
        }
        return tape;
    }

    /// Nothing to see: a low breath, voices that are only wind, and a bell buoy far out.
    public static Tape Fog()
    {
        const float loop = 40;
        var (synth, tape) = (new Synth(13), new Tape(loop, isLoop: true));
        tape.AddWide(0, () => synth.Bed(loop, 50, 230), 0.28f);
        for (var i = 0; i < 9; i++)
        {
            var (seconds, hz, bend) = (synth.Between(8, 12), synth.Pitch(170, 420), synth.Between(-0.12f, 0.12f));
            Filter voice = default;
            var swell = Synth.Swell(seconds, 0.5f);
            var moan = Synth.Make(seconds, t => voice.Band(synth.Between(-1, 1), hz * (1 + bend * MathF.Sin(t * 0.7f)), 28) * swell(t));
            tape.Add(i * loop / 9, moan, 2.2f, synth.Between(-0.8f, 0.8f));
        }
        foreach (var (at, loud) in new[] { (5f, 0.8f), (7.3f, 0.5f), (18.5f, 1f), (29.4f, 0.7f), (31.2f, 0.4f) })
            for (var echo = 0; echo < 4; echo++)
                tape.Add(
                    at + echo * 0.31f,
                    Synth.Ring((311, 2.2f, 0.6f), (622, 1.6f, 1), (746, 1.1f, 0.6f), (933, 0.8f, 0.4f), (1290, 0.4f, 0.25f)),
                    loud * 0.05f * MathF.Pow(0.5f, echo),
                    echo % 2 * 0.8f - 0.3f
                );
        for (var i = 0; i < 90; i++)
            tape.Add(synth.Between(0, loop), synth.Bubble(synth.Pitch(220, 900)), synth.Between(0.01f, 0.05f), synth.Between(-0.8f, 0.8f));
        return tape;
    }

    /// Every bit of a crooked bolt cracks at once; what is farther arrives later and duller. So one recipe claps and rolls.
    public static Tape Thunder(int seed, float away, float seconds)
    {
        const float piece = 6;
        const int pieces = 1300;
        var (synth, tape) = (new Synth(seed), new Tape(seconds));
        var (place, heading) = (new Vector3(away, 0, 0), Vector3.UnitY);
        for (var i = 0; i < pieces; i++)
        {
            // It climbs, then runs along below the cloud and away.
            var drift = place.Y < 900 ? new Vector3(0, 0.10f, 0) : new Vector3(0.10f, -0.04f, 0);
            heading = Vector3.Normalize(
                heading + drift + new Vector3(synth.Between(-0.5f, 0.5f), synth.Between(-0.5f, 0.5f), synth.Between(-0.5f, 0.5f))
            );
            place += heading * piece;
            var strength = 1 - i / (float)pieces;
            Crack(tape.Left, place - new Vector3(0, 0, 12), heading, away, strength);
            Crack(tape.Right, place + new Vector3(0, 0, 12), heading, away, strength);
        }
        tape.Add(0, synth.Hiss(seconds, _ => 32, t => 120 + 260 * MathF.Exp(-t / 1.5f), Synth.Struck(3, seconds * 0.3f)), 1.7f);
        // Close by, the air tears before it rolls: three or four rips, each shorter and duller.
        var near = Math.Clamp(1.3f - away / 700, 0, 1);
        for (var (at, rip) = (0f, 0); rip < 4 && near > 0; rip++, at += synth.Between(0.07f, 0.24f))
        {
            var (fade, top) = (0.10f / (1 + rip * 0.4f), 7500f / (1 + rip * 0.6f));
            float[] Rip() => synth.Hiss(0.7f, _ => 260, t => 500 + top * MathF.Exp(-t / 0.1f), synth.Torn(fade));
            tape.AddWide(at, Rip, near * 1.2f / (1 + rip * 0.5f));
        }
        tape.Change(x => MathF.Tanh(x * 1.5f));
        // The farther, the less sudden.
        tape.FadeIn(away / 5000);
        tape.FadeOut(seconds * 0.4f);
        return tape;
    }

    /// Pressure jumps up, sinks below and jumps back.
    static void Crack(float[] ear, Vector3 place, Vector3 heading, float nearest, float strength)
    {
        var way = place.Length();
        var at = (int)((way - nearest * 0.97f) / SpeedOfSound * Tape.Rate);
        var length = (int)((0.0022f + way * 4.5e-6f) * Tape.Rate);
        // Loudest to the side of the bolt.
        var loud = 0.34f * strength * nearest / way * (1 - 0.85f * MathF.Abs(Vector3.Dot(heading, place / way)));
        // Near ones still have their edges; the air has rounded the others.
        var sharp = Math.Clamp(1.2f - way / 700, 0, 1);
        for (var i = Math.Max(0, -at); i < length && at + i < ear.Length; i++)
        {
            var turn = i / (float)length;
            ear[at + i] += loud * Noise.Lerp(MathF.Sin(MathF.Tau * turn), 1 - 2 * turn, sharp);
        }
    }
}
