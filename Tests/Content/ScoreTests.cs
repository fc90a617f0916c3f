/*
 * Feeds short texts in the score notation to Score and compares the notes or the error message
 * that come out; a separate test checks how Chord leads its voices. Read goes through a temporary
 * file because Score takes a path. Notes turns the single part into text such as 74@0+2: key,
 * start and length, in sixths of a bar.
 */
using Harrowdeep.Content;

namespace Harrowdeep.Tests.Content;

public class ScoreTests
{
    static Score Read(string text)
    {
        var file = Path.GetTempFileName();
        try
        {
            File.WriteAllText(file, text);
            return new Score(file);
        }
        finally
        {
            // Runs also when Score throws. Score must be done with the file once its constructor
            // returns.
            File.Delete(file);
        }
    }

    static string Notes(Score score) => string.Join(" ", score.Parts.Single().Notes.Select(n => $"{n.Key}@{n.Bar * 6:0}+{n.Bars * 6:0}"));

    /// <summary>
    /// In the first case six words share a bar, so A5 starts at 5, and three dashes in the next bar
    /// stretch it from 1 sixth to 4.
    /// </summary>
    [Theory]
    [InlineData("| D5 - E5 F#5 - A5 | - - - . . . |", "74@0+2 76@2+1 78@3+2 81@5+4")] // held over the bar line
    [InlineData("| D4+A4 | Bb4 - - D5 - - |", "62@0+6 69@0+6 70@6+3 74@9+3")]
    [InlineData("1 . .", "50@0+2 54@6+2")] // the chord's bass, bar by bar
    [InlineData("x1 1 3 2", "50@0+2 57@2+2 54@4+2")]
    public void Bars_are_shared_evenly_by_their_words(string music, string notes) =>
        Assert.Equal(notes, Notes(Read($"section 2\nchords D | D/F#\nharp p {music}\n")));

    [Theory]
    [InlineData("harp p | D5 | D5 | D5 |", "1 bars too many")]
    [InlineData("harp p | - D5 |", "Nothing to hold")]
    [InlineData("harp p | X5 |", "No tone")]
    public void A_slip_of_the_pen_is_found_by_its_line(string line, string fault)
    {
        var thrown = Assert.Throws<FormatException>(() => Read($"# A remark\nsection 2\nchords D | G\n{line}\n"));
        Assert.Contains("(4): ", thrown.Message);
        Assert.Contains(fault, thrown.Message);
    }

    [Fact]
    public void Voices_move_little_and_sound_the_whole_chord()
    {
        var (from, to) = (new Chord("D"), new Chord("G/B"));
        var before = from.Lead(null, 52, 74);
        var after = to.Lead(before, 52, 74);
        Assert.True(before.Zip(after, (a, b) => Math.Abs(a - b)).Max() <= 3);
        // Modulo 12 drops the octave: D is 2, G is 7 and B is 11.
        Assert.Equal([2, 7, 11], after.Select(k => k % 12).Distinct().Order());
    }
}
