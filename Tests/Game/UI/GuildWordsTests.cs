using Harrowdeep.UI.Guilds;

namespace Harrowdeep.Tests.Game.UI;

public sealed class GuildWordsTests
{
    [Theory]
    [InlineData("Accepted Gold", "Gold")]
    [InlineData("Gold is now officer", "Gold")]
    [InlineData("Paid 1 000 gold to Old Tom (900 after the fee)", "Old Tom")]
    [InlineData("Renamed the guild to Members", "Members")]
    [InlineData("Donated 5 000 gold", null)]
    public void Names_in_the_logbook_are_never_translated(string line, string? name) =>
        Assert.Equal(name == null ? line : line.Replace(name, AsIs.Wrap(name)), GuildWords.Marked(line));

    [Theory]
    [InlineData("1 000 g", 1000)]
    [InlineData("-5", 5)]
    [InlineData("", 0)]
    [InlineData("999999999999", 999999999999)]
    [InlineData("9999999999999", 0)]
    public void Sums_are_the_digits_that_were_typed(string typed, long sum) => Assert.Equal(sum, GuildWords.Num(typed));
}
