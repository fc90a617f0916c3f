/*
 * Checks measuring, wrapping, shortening and tags of Label. Fonts differ between machines, so
 * sizes are compared with ones measured in the same test, and boxes are cut a little narrower or
 * wider than these to force or prevent a break. Write makes the label; Signs and label.Flow then
 * show which characters each line holds. No frame is run: reading a measure or Flow after a change
 * must already give the new result.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class TextTests
{
    static Label Write(Sheet sheet, string text, float width = 400, float height = 100)
    {
        // Skipping throws, so on a machine without a font the test stops here and is reported as
        // skipped, not failed.
        Assert.SkipWhen(Font.Builtin.Face.Skia == null, "No font on this machine");
        return Label.Make(sheet.Root, text, null, 20, Colour.White, box: new(width, height));
    }

    [Fact]
    public void Measures_are_right_at_once()
    {
        using var sheet = new Sheet();
        var label = Write(sheet, "Sink the pirate");
        var (width, height) = (label.PreferredWidth, label.PreferredHeight);
        Assert.InRange(width, 80, 200);
        label.FontSize = 40;
        Assert.Equal(width * 2, label.PreferredWidth, 0.1f);
        label.FontSize = 20;
        label.Text = "Sink the pirate\nSink the pirate";
        Assert.Equal(height * 2, label.PreferredHeight, 0.1f);
        label.Text = "Sink the pirate Sink the pirate";
        label.Wraps = true;
        // The box is still 400 wide and holds both sentences, so wrapping alone adds no line.
        Assert.Equal(height, label.PreferredHeight, 0.1f);
        label.Rect.Size = new Vector2(width + 4, 100);
        Assert.Equal(height * 2, label.PreferredHeight, 0.1f);
        // PreferredWidth tells what the text would need on one line, two sentences and the space
        // between them, whatever the box is.
        Assert.True(label.PreferredWidth > width * 2);
        // The font may now shrink from 20 down to 8, so the height must come to fit a box lower
        // than one line.
        label.SmallestSize = 8;
        label.Rect.Size = new Vector2(width, height * 0.8f);
        Assert.InRange(label.PreferredHeight, 1, height * 0.8f);
    }

    [Fact]
    public void No_line_ends_within_a_number()
    {
        using var sheet = new Sheet();
        var label = Write(sheet, "Gold: 1 234 567");
        // Four units short of the whole line force one break, and the only place allowed is before
        // the number, not at the gaps between its groups of digits.
        label.Rect.Size = new(label.PreferredWidth - 4, 100);
        label.Wraps = true;
        Assert.Equal("Gold: ", string.Concat(Signs(label).Take(label.Flow.Lines[0].End)));
    }

    [Fact]
    public void Dots_tell_what_a_box_has_no_room_for()
    {
        using var sheet = new Sheet();
        var label = Write(sheet, "");
        label.Wraps = label.Truncates = true;
        label.Text = "Crusade";
        var (width, height) = (label.PreferredWidth, label.PreferredHeight);
        // Room for two lines, each three times as wide as "Crusade".
        label.Rect.Size = new(width * 3, height * 2);
        Assert.Equal("Crusade", Drawn());
        label.Text = "Crusade of the seventh crimson sea beyond the northern capes";
        Assert.Matches("^Crusade of the seventh .*[a-z]…$", Drawn());
        // Only the first LineCount entries belong to the present text, so the rest of Lines is
        // left out.
        Assert.All(label.Flow.Lines.Take(label.Flow.LineCount), line => Assert.InRange(line.Width, 1, width * 3));
        // Line breaks at the end carry nothing to read, so they are dropped without dots.
        label.Text = "Crusade\nagain\n\n";
        Assert.Equal("Crusade\nagain\n", Drawn());
        // The second line is empty and "and more" finds no room; the empty line stays as it is and
        // gets no dots.
        label.Text = "Crusade\n\n\nand more";
        Assert.Equal("Crusade\n\n", Drawn());

        // End is the index after a line's last sign, so the End of the last line bounds everything
        // that is drawn.
        string Drawn() => string.Concat(Signs(label).Take(label.Flow.Lines[label.Flow.LineCount - 1].End));
    }

    [Fact]
    public void A_percent_sign_stays_with_its_number()
    {
        using var sheet = new Sheet();
        var label = Write(sheet, "Elite points +100 %");
        label.Wraps = true;
        label.Rect.Size = new(label.PreferredWidth - 4, 100);
        // The sign count alone would not show it: the second line must begin at the plus, with
        // number and percent sign together.
        Assert.Equal("+100 %", string.Concat(Signs(label).Skip(label.Flow.Lines[1].First)));
    }

    [Fact]
    public void Tags_change_the_look_and_players_text_stays_as_it_is()
    {
        using var sheet = new Sheet();
        var plain = Write(sheet, "Anna");
        var tagged = Write(sheet, "<b><color=#ff0000>Anna</color></b>");
        // Bold letters may be somewhat wider, hence the 1.3, but tags that were drawn as text
        // would go far beyond it, as the check with IsRich off shows.
        Assert.InRange(tagged.PreferredWidth, plain.PreferredWidth, plain.PreferredWidth * 1.3f);
        // Unknown tags and a size without a value are kept as plain text.
        Assert.Equal("1 < 2 <none> <size=>", string.Concat(Signs(Write(sheet, "1 < 2 <none> <size=>"))));
        tagged.IsRich = false;
        Assert.True(tagged.PreferredWidth > plain.PreferredWidth * 3);
        var large = Write(sheet, "<size=40>Anna</size>");
        Assert.Equal(plain.PreferredWidth * 2, large.PreferredWidth, 0.1f);
    }

    /// <summary>
    /// SignCount bounds the part of Signs in use. The cast keeps 16 bits, which is enough for the
    /// characters in these tests.
    /// </summary>
    static IEnumerable<char> Signs(Label label) => label.Flow.Signs.Take(label.Flow.SignCount).Select(static s => (char)s.Code);

    [Fact]
    public void Numbers_do_not_wobble_and_make_no_garbage()
    {
        using var sheet = new Sheet();
        var label = Write(sheet, "");
        var widths = new HashSet<float>();
        for (var i = 100; i < 200; i++)
        {
            label.Write($"{i}");
            widths.Add(MathF.Round(label.PreferredWidth, 1));
        }
        // Every number from 100 to 199 must measure the same, so digits have to share one width.
        Assert.Single(widths);
        // Until the runtime has compiled it for good, which takes long on a busy machine, every number is put into a box.
        var garbage = long.MaxValue;
        // Stops at the first round whose hundred writes allocate at most 200 bytes, and gives up
        // after 200 rounds. The short sleep leaves the runtime time to compile in the background.
        for (var round = 0; round < 200 && garbage > 200; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 100; i < 200; i++)
                label.Write($"{i} / {200}");
            garbage = GC.GetAllocatedBytesForCurrentThread() - before;
            if (garbage > 200)
                Thread.Sleep(20);
        }
        Assert.InRange(garbage, 0, 200);
        Assert.Equal("199 / 200", label.Text);
    }
}
