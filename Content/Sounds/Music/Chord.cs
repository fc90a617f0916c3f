/*
 * Turns a chord's name into tones from 0 to 11, then picks keys for them, twelve keys to the
 * octave. The constructor splits off the bass and looks up the kind; Step walks upwards from the
 * bass for single lines, and Lead tries every set of four keys and keeps the one Effort finds
 * cheapest.
 */
namespace Harrowdeep.Content;

/// "Em7/B": tones as steps of twelve, the lowest first.
sealed class Chord
{
    static readonly (string Kind, int[] Tones)[] kinds =
    [
        ("maj7", [0, 4, 7, 11]),
        ("m7", [0, 3, 7, 10]),
        ("7sus", [0, 5, 7, 10]),
        ("sus2", [0, 2, 7]),
        ("sus", [0, 5, 7]),
        ("7", [0, 4, 7, 10]),
        ("m", [0, 3, 7]),
        ("", [0, 4, 7]),
    ];

    readonly int bass;
    readonly int[] tones;

    public Chord(string name)
    {
        var (chord, under) = name.Split('/') is [var c, var b] ? (c, b) : (name, "");
        var root = Tone(chord, out var kind);
        // "Em7/B" has root 4, so its tones become 4, 7, 11 and 2, with bass 11. The kind must
        // match exactly; an unknown one throws.
        tones = [.. kinds.First(k => k.Kind == kind).Tones.Select(t => (t + root) % 12)];
        bass = under == "" ? root : Tone(under, out _);
    }

    /// 0 for C to 11 for B, and what stands behind it.
    public static int Tone(string name, out string rest)
    {
        // The blanks stand for the black keys, so the place in the text is the tone itself: F is
        // at 5.
        var tone = "C D EF G A B".IndexOf(name[0]);
        if (tone < 0)
            throw new FormatException($"No tone: {name}");
        var shift =
            name.Length > 1
                ? name[1] switch
                {
                    '#' => 1,
                    'b' => -1,
                    _ => 0,
                }
                : 0;
        rest = name[(shift == 0 ? 1 : 2)..];
        // Adding 12 keeps Cb from falling below zero: it becomes 11.
        return (tone + shift + 12) % 12;
    }

    /// The chord's tones upwards from its bass, the first one not below `low`.
    public int Step(int number, int low)
    {
        // Number 1 is the bass itself. For Em7/B and low 40, number 1 gives 47 and number 2 gives
        // 50.
        var key = low;
        while (key % 12 != bass)
            key++;
        while (--number > 0)
            do key++;
            while (!tones.Contains(key % 12));
        return key;
    }

    /// Four voices that move as little as they can from where they are, and not in bare fifths or octaves side by side.
    public int[] Lead(int[]? before, int low, int high)
    {
        var keys = Enumerable.Range(low, high - low + 1).Where(k => tones.Contains(k % 12)).ToArray();
        // With fewer than four chord tones in range this stays empty. On equal effort the earlier,
        // lower set wins.
        var (best, least) = ((int[])[], int.MaxValue);
        for (var a = 0; a < keys.Length; a++)
        for (var b = a + 1; b < keys.Length; b++)
        for (var c = b + 1; c < keys.Length; c++)
        for (var d = c + 1; d < keys.Length; d++)
        {
            int[] voices = [keys[a], keys[b], keys[c], keys[d]];
            var effort = Effort(before ?? [low + 2, low + 8, low + 12, low + 17], voices);
            if (effort < least)
                (best, least) = (voices, effort);
        }
        return best;
    }

    int Effort(int[] before, int[] after)
    {
        // A missing tone costs more than moving one voice by five keys (25), so chords stay
        // complete unless that takes larger leaps.
        var effort = 30 * tones.Count(t => !after.Any(k => k % 12 == t));
        for (var i = 0; i < after.Length; i++)
        {
            var way = Math.Abs(after[i] - before[i]);
            effort += way * way;
            if (i > 0 && after[i] - after[i - 1] > 9)
                effort += 12;
            // The same fifth or octave as before, with the voice moved, means both voices went in
            // parallel.
            for (var j = 0; j < i; j++)
                if (way > 0 && (after[i] - after[j]) % 12 is 0 or 7 && after[i] - after[j] == before[i] - before[j])
                    effort += 15;
        }
        return effort;
    }
}
