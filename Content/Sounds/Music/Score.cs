/*
 * Parses a score file into parts whose notes and loudness marks are placed in bars counted from
 * the start of the piece. Read takes one line at a time: a section line sets the pace, a chords
 * line appends bars, and any other goes to Write, which adds notes for one instrument. Chords must
 * therefore stand before the part lines that use them. FinishSection turns a section's bars into
 * start times, at the next section line or the end of the file; only then can At and Seconds
 * answer for them.
 */
namespace Harrowdeep.Content;

/// Music as text: sections with their chords, and below them every part's line, bar by bar. [LoginTheme.txt] explains itself.
sealed class Score
{
    public readonly record struct Note(float Bar, float Bars, int Key);

    /// What one instrument plays; loudness is a line through marks, 0 to 127.
    public sealed class Part(Seat seat)
    {
        public readonly Seat Seat = seat;
        public readonly List<Note> Notes = [];
        public readonly List<(float Bar, float Loud)> Marks = [];

        public float LoudAt(float bar)
        {
            // -1 means every mark is past and the last one holds; 0 means none has come and the
            // first holds. Between marks at bar 0 (59) and bar 4 (80), bar 2 gives 69.5. Marks
            // must stay in rising order.
            var next = Marks.FindIndex(m => m.Bar > bar);
            if (next <= 0)
                return Marks[next < 0 ? ^1 : 0].Loud;
            var (from, to) = (Marks[next - 1], Marks[next]);
            return Noise.Lerp(from.Loud, to.Loud, (bar - from.Bar) / (to.Bar - from.Bar));
        }
    }

    static readonly Dictionary<string, float> loudness = new()
    {
        ["pp"] = 48,
        ["p"] = 59,
        ["mp"] = 70,
        ["mf"] = 80,
        ["f"] = 92,
        ["ff"] = 104,
    };

    readonly Dictionary<string, Part> parts = [];
    readonly Dictionary<string, int> written = [];
    /// <summary>
    /// The second at which each bar begins, plus one last entry for the end of the piece.
    /// </summary>
    readonly List<float> starts = [0];
    readonly List<Chord[]> chords = [];
    int sectionStart;
    float pace,
        slowing;

    public Score(string file)
    {
        var number = 0;
        foreach (var line in File.ReadLines(file))
        {
            number++;
            if (line.Length == 0 || line[0] == '#')
                continue;
            try
            {
                Read(line.Trim());
            }
            catch (Exception e) when (e is FormatException or InvalidOperationException or KeyNotFoundException)
            {
                throw new FormatException($"{file}({number}): {e.Message}", e);
            }
        }
        FinishSection();
    }

    public IEnumerable<Part> Parts => parts.Values;
    public float Seconds => starts[^1];

    /// When a place in the music comes.
    public float At(float bar)
    {
        // The end of the piece counts as the last bar at fraction 1: with 4 bars, At(4) goes from
        // starts[3] to starts[4]. Without any bar Clamp throws.
        var whole = Math.Clamp((int)bar, 0, starts.Count - 2);
        return Noise.Lerp(starts[whole], starts[whole + 1], bar - whole);
    }

    void Read(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (words is ["section", var seconds, ..])
        {
            // Must come before pace and slowing are replaced, since it times the section just
            // ended.
            FinishSection();
            (sectionStart, pace) = (chords.Count, float.Parse(seconds));
            slowing = words.Contains("slowing") ? 0.22f : 0;
            written.Clear();
        }
        else if (words[0] == "chords")
            chords.AddRange(Bars(line[6..]).Select(bar => Array.ConvertAll(bar, c => new Chord(c))));
        else
            Write(words[0], words[1], line[line.IndexOf(words[1], words[0].Length, StringComparison.Ordinal)..][words[1].Length..].Trim());
    }

    /// How long its bars take: a breath ends every fourth, and the last ones may broaden.
    void FinishSection()
    {
        var bars = chords.Count - sectionStart;
        // At pace 2, the last of four slowing bars takes 2 * (1 + 0.03 + 0.22) = 2.5 seconds, the
        // first barely over 2.
        for (var i = 0; i < bars; i++)
            starts.Add(starts[^1] + pace * (1 + (i % 4 == 3 ? 0.03f : 0) + slowing * MathF.Pow((i + 1f) / bars, 4)));
    }

    void Write(string name, string loud, string music)
    {
        if (!parts.TryGetValue(name, out var part))
            parts[name] = part = new Part(Orchestra.Seats.First(s => s.Name == name));
        var from = sectionStart + written.GetValueOrDefault(name);
        var to = chords.Count;
        if (music == "led")
            Lead(part, from);
        else if (music.Contains('|'))
        {
            var bars = Bars(music);
            to = from + bars.Length;
            if (to > chords.Count)
                throw new FormatException($"{name} has {to - chords.Count} bars too many");
            for (var i = 0; i < bars.Length; i++)
                Add(part, from + i, bars[i]);
        }
        else
        {
            var words = music.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // Without bar lines the words are one bar's pattern, repeated to the last chord so
            // far, or for as many bars as x says: "x2" fills two.
            if (words[0][0] == 'x')
                (to, words) = (from + int.Parse(words[0][1..]), words[1..]);
            for (var bar = from; bar < to; bar++)
                Add(part, bar, words);
        }
        written[name] = to - sectionStart;
        var marks = loud.Split('<', '>');
        part.Marks.Add((from, loudness[marks[0]]));
        // Just short of the end, so that it stays before the next line's first mark and loudness
        // can change there almost at once.
        part.Marks.Add((to - 0.01f, loudness[marks[^1]]));
    }

    /// Words share the bar evenly: a tone, several at once ("D4+A4"), a step of the chord (1 is its bass), "-" holds, "." rests.
    void Add(Part part, int bar, string[] words)
    {
        var length = 1f / words.Length;
        for (var i = 0; i < words.Length; i++)
        {
            var at = bar + i * length;
            if (words[i] == ".")
                continue;
            if (words[i] == "-")
                Hold(part, at, length);
            else
                foreach (var tone in words[i].Split('+'))
                    part.Notes.Add(new Note(at, length, KeyOf(tone, part.Seat, ChordAt(at))));
        }
    }

    /// <summary>
    /// Lengthens the notes at the list's tail that end here, so a whole chord is held, even across
    /// a bar line; after a rest there is none and it throws.
    /// </summary>
    static void Hold(Part part, float at, float length)
    {
        var held = 0;
        for (var i = part.Notes.Count - 1; i >= 0 && MathF.Abs(part.Notes[i].Bar + part.Notes[i].Bars - at) < 0.001f; i--, held++)
            part.Notes[i] = part.Notes[i] with { Bars = part.Notes[i].Bars + length };
        if (held == 0)
            throw new FormatException("Nothing to hold");
    }

    /// Fills in the harmony; a tone that stays is not struck again.
    void Lead(Part part, int from)
    {
        int[]? voices = null;
        for (var bar = from; bar < chords.Count; bar++)
        for (var i = 0; i < chords[bar].Length; i++)
        {
            var (length, at) = (1f / chords[bar].Length, bar + i / (float)chords[bar].Length);
            voices = chords[bar][i].Lead(voices, part.Seat.Low, part.Seat.High);
            foreach (var key in voices)
            {
                // A tone is prolonged only while shorter than 2.5 bars: with one chord a bar it
                // grows to 3 bars and is then struck anew.
                var before = part.Notes.FindLastIndex(n => n.Key == key && MathF.Abs(n.Bar + n.Bars - at) < 0.001f && n.Bars < 2.5f);
                if (before >= 0)
                    part.Notes[before] = part.Notes[before] with { Bars = part.Notes[before].Bars + length };
                else
                    part.Notes.Add(new Note(at, length, key));
            }
        }
    }

    /// <summary>
    /// The nudge puts a place that rounding left just under a boundary, such as 2.9999, in the bar
    /// or chord it belongs to.
    /// </summary>
    Chord ChordAt(float bar) => chords[(int)(bar + 0.001f)] is var here ? here[(int)((bar + 0.001f) % 1 * here.Length)] : null!;

    static int KeyOf(string word, Seat seat, Chord chord)
    {
        if (int.TryParse(word, out var step))
            return chord.Step(step, seat.Low);
        var tone = Chord.Tone(word, out var octave);
        // Tone 9 in octave 4 gives 9 + 12 * 5 = 69, the MIDI key of A4.
        return tone + 12 * (int.Parse(octave) + 1);
    }

    /// <summary>
    /// Empty stretches between bar lines are dropped, so a silent bar needs a ".".
    /// </summary>
    static string[][] Bars(string text) =>
        [
            .. text.Split('|', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries)),
        ];
}
