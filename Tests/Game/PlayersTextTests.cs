/*
 * Runs text written by players through PlayersText and ChatService and compares what is left:
 * invisible, turning and control characters and tags go, letters of other scripts stay, and the
 * word mask works on the remainder.
 */
using Harrowdeep.Chat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game;

public class PlayersTextTests
{
    /// <summary>
    /// A letter and its accent become one character, and of six marks stacked on x the first three
    /// stay.
    /// </summary>
    [Theory]
    [InlineData("Pay \u202Edlog 005", "Pay dlog 005")] // would turn what follows
    [InlineData("\u2066a\u2067b\u2068c\u2069\uFEFF\U000E0041", "abc")]
    [InlineData("be\0ll\a", "bell")]
    [InlineData("Cafe\u0301, ι\u0308\u0301, s\u0327", "Caf\u00E9, \u0390, \u015F")]
    [InlineData("x\u0300\u0301\u0302\u0303\u0304\u0305y", "x\u0300\u0301\u0302y")]
    [InlineData("Καλημέρα, şşş çà và? ⚓ 🐙", "Καλημέρα, şşş çà và? ⚓ 🐙")]
    [InlineData(" <b>one</b> \r\n\t two ", "one two")]
    [InlineData("<\u200Bb>one</b>", "one")]
    public void What_hides_or_turns_other_signs_is_left_out(string written, string read) =>
        Assert.Equal(read, PlayersText.OnOneLine(written, 100));

    /// <summary>
    /// Clean has to run before Filter: the words have five characters, and four stars show that the
    /// invisible one was gone before masking.
    /// </summary>
    [Theory]
    [InlineData("fu\u200Bck")]
    [InlineData("fu\u034Fck")]
    [InlineData("fu\u3164ck")]
    public void A_word_is_not_saved_from_its_mask_by_what_nobody_sees(string written) =>
        Assert.Equal("****", ChatService.Filter(ChatService.Clean(written)));

    [Theory]
    [InlineData("SİKTİR")]
    [InlineData("AMINA KOY")]
    [InlineData("μαλακα")]
    [InlineData("ΠΟΥΤΑΝΑ")]
    public void A_word_is_masked_as_its_own_language_writes_it(string written) =>
        Assert.Equal(new string('*', written.Length), ChatService.Filter(written));

    /// <summary>
    /// CRLF becomes a plain line break, and the empty line in the middle stays.
    /// </summary>
    [Fact]
    public void A_guilds_text_keeps_its_lines() =>
        Assert.Equal("Muster\n\nat dusk", PlayersText.OnLines(" Muster\r\n\r\nat\u202E dusk\0 \n", 100));
}
