/*
 * Checks that GuildWords.Num reads an amount from its digits alone, dropping spaces and signs.
 */
using Harrowdeep.UI.Guilds;

namespace Harrowdeep.Tests.Game.UI;

public sealed class GuildWordsTests
{
    /// <summary>
    /// Twelve nines are accepted; thirteen give 0.
    /// </summary>
    [Theory]
    [InlineData("1 000 g", 1000)]
    [InlineData("-5", 5)]
    [InlineData("", 0)]
    [InlineData("999999999999", 999999999999)]
    [InlineData("9999999999999", 0)]
    public void Sums_are_the_digits_that_were_typed(string typed, long sum) => Assert.Equal(sum, GuildWords.Num(typed));
}
