namespace Harrowdeep.Content;

/// The sea and the sky, as loops, and thunder.
static class WeatherSounds
{
    const float SpeedOfSound = 343;

    public static Tape Sea()
    {
        const float loop = 48;
        var (synth, tape) = (new Synth(11), new Tape(loop, isLoop: true));
        tape.AddWide(0, () => synth.Bed(loop, 70, 420), 0.55f);
        tape.AddWide(0, () => synth.Bed(loop, 500, 2600), 0.07f);
        for (var wave = 0; wave < 14; wave++)
        {
            var (at, seconds, pan) = (wave * loop / 14 + synth.Between(-2, 2), synth.Between(5.5f, 12), synth.Between(-0.7f, 0.7f));
            var (loud, swell) = (synth.Between(0.3f, 1), Synth.Swell(seconds, synth.Between(0.3f, 0.5f)));
            tape.Add(at, synth.Hiss(seconds, _ => 90, t => 180 + 900 * swell(t), swell), loud * 0.9f, pan * 0.5f);
            tape.Add(at, synth.Hiss(seconds, _ => 700, t => 900 + 3400 * swell(t), t => swell(t) * swell(t)), loud * 0.20f, pan);
            // Foam goes on whispering after the crest.
            tape.Add(at + seconds * 0.36f, synth.Hiss(4, 3000, 9500, Synth.Swell(4, 0.12f)), loud * 0.045f, pan * 1.2f);
        }
        // Small water against the planks.
        for (var lap = 0; lap < 34; lap++)
        {
            var (at, pan) = (synth.Between(0, loop), synth.Between(-0.5f, 0.5f));
            for (var i = 0; i < 7; i++) tape.Add(at + synth.Between(0, 0.35f), synth.Bubble(synth.Pitch(260, 1300)), synth.Between(0.01f, 0.05f), pan);
        }
        return tape;
    }

    public static Tape Rain()
    {
        const float loop = 20;
        var (synth, tape) = (new Synth(12), new Tape(loop, isLoop: true));
        tape.AddWide(0, () => synth.Bed(loop, 1500, 8500), 0.30f);
        tape.AddWide(0, () => synth.Bed(loop, 180, 1100), 0.22f);
        for (var i = 0; i < 2600; i++) tape.Add(synth.Between(0, loop), synth.Bubble(synth.Pitch(1400, 7000)), 0.22f * MathF.Pow(synth.Between(0.2f, 1), 3), synth.Between(-1, 1));
        // Drops on deck and canvas.
        for (var i = 0; i < 500; i++)
        {
            var hz = synth.Pitch(280, 900);
            tape.Add(synth.Between(0, loop), Synth.Ring((hz, 0.008f, 1), (hz * 2.3f, 0.004f, 0.7f)), 0.16f * synth.Between(0.2f, 1), synth.Between(-0.9f, 0.9f));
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
                tape.Add(at + echo * 0.31f, Synth.Ring((311, 2.2f, 0.6f), (622, 1.6f, 1), (746, 1.1f, 0.6f), (933, 0.8f, 0.4f), (1290, 0.4f, 0.25f)), loud * 0.05f * MathF.Pow(0.5f, echo), echo % 2 * 0.8f - 0.3f);
        for (var i = 0; i < 90; i++) tape.Add(synth.Between(0, loop), synth.Bubble(synth.Pitch(220, 900)), synth.Between(0.01f, 0.05f), synth.Between(-0.8f, 0.8f));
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
            heading = Vector3.Normalize(heading + drift + new Vector3(synth.Between(-0.5f, 0.5f), synth.Between(-0.5f, 0.5f), synth.Between(-0.5f, 0.5f)));
            place += heading * piece;
            var strength = 1 - i / (float)pieces;
            Crack(tape.Left, place - new Vector3(0, 0, 12), heading, away, strength);
            Crack(tape.Right, place + new Vector3(0, 0, 12), heading, away, strength);
        }
        tape.Add(0, synth.Hiss(seconds, _ => 28, t => 110 + 240 * MathF.Exp(-t / 1.5f), t => Math.Min(1, t * 3) * MathF.Exp(-t / (seconds * 0.3f))), 3);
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
