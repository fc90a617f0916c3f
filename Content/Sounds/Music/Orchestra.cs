/*
 * Renders a score to a stereo tape through a sampled MIDI synthesizer. The public Play renders the
 * parts side by side, each on its own tape, then mixes them and feeds a mono sum, weighted by each
 * seat's Far, to the hall. Beneath it, one Play layers a seat's players across the stereo field
 * and sets the seat's level, and another turns the notes into timed strokes for a single player.
 * Breathe then shapes that player's track by the part's loudness marks.
 */
using MeltySynth;

namespace Harrowdeep.Content;

/// Plays scores. People play, so nobody is exactly in time, and whoever leads a phrase leans into it.
static class Orchestra
{
    const float RingOut = 4,
        Unsteady = 0.007f;
    const int Drums = 9;

    // csharpier-ignore
    public static readonly Seat[] Seats =
    [
        //   name          program  low high  level    pan    far  players  slow
        new("flute",            73,  72,  91,   -21, -0.15f, 0.32f, 1, 0.02f),
        new("oboe",             68,  67,  86,   -21,  0.10f, 0.32f, 1, 0.02f),
        new("clarinet",         71,  60,  81,   -23,  0.20f, 0.32f, 1, 0.02f),
        new("horn",             60,  50,  70,   -23, -0.35f, 0.45f, 2, 0.04f),
        new("trombones",        57,  43,  62,   -25,  0.40f, 0.45f, 2, 0.04f),
        new("violins",          48,  62,  84,   -20, -0.40f, 0.36f, 3, 0.07f),
        new("strings",          49,  52,  74,   -24,  0.00f, 0.40f, 3, 0.16f),
        new("cellos",           42,  40,  64,   -23,  0.40f, 0.32f, 2, 0.10f),
        new("basses",           48,  28,  50,   -23,  0.45f, 0.20f, 1, 0.15f),
        new("pizzicato",        45,  40,  64,   -26,  0.30f, 0.32f),
        new("choir",            52,  55,  76,   -27,  0.00f, 0.55f, 3, 0.12f),
        new("harp",             46,  43,  86,   -26,  0.30f, 0.32f),
        new("celesta",           8,  72,  98,   -32, -0.30f, 0.50f),
        new("bells",            14,  60,  84,   -30, -0.50f, 0.50f),
        new("timpani",          47,  36,  55,   -26, -0.10f, 0.40f),
        new("cymbals",          48,  35,  81,   -30,  0.15f, 0.40f),
    ];

    public static Tape Play(Score score, bool isLoop)
    {
        // A loop is exactly as long as its score, so what rings past the end wraps round to the
        // start; a piece that ends gets four more seconds.
        var tape = new Tape(score.Seconds + (isLoop ? 0 : RingOut), isLoop);
        var room = new float[(int)((score.Seconds + RingOut) * Tape.Rate)];
        var parts = score.Parts.ToArray();
        var played = new Tape[parts.Length];
        Parallel.For(0, parts.Length, i => played[i] = Play(score, parts[i]));
        for (var i = 0; i < parts.Length; i++)
        {
            tape.Add(0, played[i].Left, played[i].Right, 1, 1);
            for (var f = 0; f < room.Length; f++)
                room[f] += (played[i].Left[f] + played[i].Right[f]) * 0.5f * parts[i].Seat.Far;
        }
        Hall.Answer(room, tape);
        return tape;
    }

    static Tape Play(Score score, Score.Part part)
    {
        var (seat, tape) = (part.Seat, new Tape(score.Seconds + RingOut));
        for (var player = 0; player < seat.Players; player++)
        {
            // Spreads the players evenly from -1 to 1: three stand at -1, 0 and 1. A lone player
            // is set apart because the division would be 0 / 0.
            var aside = seat.Players == 1 ? 0 : player / (seat.Players - 1f) * 2 - 1;
            tape.Add(0, Play(score, part, player, aside), 1, Math.Clamp(seat.Pan + aside * 0.30f, -1, 1));
        }
        // Set after the players are summed, so their number doesn't change the seat's level.
        Loudness.Set(tape, seat.Level, peak: 9);
        return tape;
    }

    static float[] Play(Score score, Score.Part part, int player, float aside)
    {
        // The seed comes from program and player alone, so each run plays alike while the players
        // of a seat differ.
        var chance = new Synth(part.Seat.Program * 16 + player);
        var synth = new Synthesizer(
            Instruments.All.Value,
            new SynthesizerSettings(Tape.Rate) { EnableReverbAndChorus = false, MaximumPolyphony = 128 }
        );
        var channel = part.Seat.Name == "cymbals" ? Drums : 0;
        synth.ProcessMidiMessage(channel, 0xC0, part.Seat.Program, 0);
        // A few hundredths of a tone apart.
        synth.ProcessMidiMessage(channel, 0xE0, 0, 64 + (int)(aside * 2));

        var strokes = new List<(int At, int Key, int Force)>();
        var middle = (float)part.Notes.Average(n => n.Key);
        foreach (var note in part.Notes)
        {
            // Two draws added together cluster near zero and stay within 0.014 s. Slow is taken
            // off so that a sluggish instrument starts early: strings at 0.16 start 0.146 to 0.174
            // s ahead.
            var late = chance.Between(-Unsteady, Unsteady) + chance.Between(-Unsteady, Unsteady) - part.Seat.Slow;
            var (from, to) = (score.At(note.Bar) + late, score.At(note.Bar + note.Bars) + late);
            // The bar's first tone carries, its second half answers, and a line leans into its height.
            var stress =
                (
                    note.Bar % 1 < 0.01f ? 5
                    : MathF.Abs(note.Bar % 1 - 0.5f) < 0.01f ? 2
                    : -3
                )
                + (note.Key - middle) * 0.4f;
            // Force stays at 1 or above because 0 marks a release.
            strokes.Add(
                (
                    (int)(Math.Max(0, from) * Tape.Rate),
                    note.Key,
                    Math.Clamp((int)(part.LoudAt(note.Bar) + stress + chance.Between(-4, 4)), 1, 127)
                )
            );
            // Letting go 15 ms early usually frees a key before it is struck again.
            strokes.Add(((int)((to - 0.015f) * Tape.Rate), note.Key, 0));
        }
        var (left, right) = (
            new float[(int)((score.Seconds + RingOut) * Tape.Rate)],
            new float[(int)((score.Seconds + RingOut) * Tape.Rate)]
        );
        var done = 0;
        // Rendering only goes forward, so events are taken by time; within one frame releases
        // (force 0) come first, or a repeated key would be cut off as it starts.
        foreach (var (at, key, force) in strokes.OrderBy(s => s.At).ThenBy(s => s.Force).ThenBy(s => s.Key))
        {
            synth.Render(left.AsSpan(done, at - done), right.AsSpan(done, at - done));
            done = at;
            if (force > 0)
                synth.NoteOn(channel, key, force);
            else
                synth.NoteOff(channel, key);
        }
        synth.Render(left.AsSpan(done), right.AsSpan(done));
        Breathe(score, part, left, right);
        return left;
    }

    /// Held tones swell and fade with the phrase too.
    static void Breathe(Score score, Score.Part part, float[] left, float[] right)
    {
        const int step = 480;
        var (bar, loud) = (0, 0f);
        for (var i = 0; i < left.Length; i++)
        {
            if (i % step == 0)
            {
                var now = i / (float)Tape.Rate;
                // Stops moving at the score's end, so the ring-out stays on the last bar and takes
                // the last mark's loudness.
                while (score.At(bar + 1) <= now && now < score.Seconds)
                    bar++;
                var place = bar + (now - score.At(bar)) / (score.At(bar + 1) - score.At(bar));
                // 80 leaves the sound as it is; 104 gives 10^0.096, about 1.25, and 48 about 0.74.
                loud = MathF.Pow(10, (part.LoudAt(place) - 80) * 0.004f);
            }
            left[i] = (left[i] + right[i]) / 2 * loud;
        }
    }
}
