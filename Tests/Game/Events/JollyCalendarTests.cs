/*
 * Checks how a date is read from an operator's text, and that the dates delivered with the game
 * keep the same rules. TryRead gives null for what it refuses, else a day whose Key has two digits
 * each for month and day.
 */
using Harrowdeep.Content;
using Harrowdeep.Events.Jolly;

namespace Harrowdeep.Tests.Game.Events;

public class JollyCalendarTests
{
    /// <summary>
    /// Year 0 counts as none. Without a year 29 February is accepted; with one the day must exist
    /// in it, so 2023 is refused.
    /// </summary>
    [Theory]
    [InlineData("2-29", "02-29")]
    [InlineData("2024-02-29", "2024-02-29")]
    [InlineData("0-12-25", "12-25")]
    [InlineData("2023-02-29", null)]
    [InlineData("2019-05-01", null)]
    [InlineData("2101-01-01", null)]
    [InlineData("13-01", null)]
    [InlineData("04-31", null)]
    [InlineData("12--25", null)]
    [InlineData("christmas", null)]
    public void Operators_write_a_date_with_or_without_its_year(string written, string? key) =>
        Assert.Equal(key, JollyDay.TryRead(written)?.Key);

    /// Translators have each of them as one text, and the announcement no room for more.
    [Fact]
    public void Every_date_that_comes_with_the_game_is_one()
    {
        var days = Json.Read<JollyCalendar.DayFile>(File.ReadAllText(Repository.PathOf("Content/Data/Events/jolly_roger_days.json")))!.days;
        Assert.All(days, static day =>
        {
            // A key must read back as itself, so the list has to be written in the padded form.
            Assert.Equal(day.Key, JollyDay.TryRead(day.Key)?.Key);
            Assert.InRange(day.Title.Length, 1, 60);
        });
        Assert.Equal(days.Count, days.DistinctBy(static day => day.Key).Count());
        // This counts on the first entry being the one for 6 January.
        Assert.False(days[0].IsOn(new DateTime(2026, 1, 7)));
        Assert.True(days[0].IsOn(new DateTime(2026, 1, 6)));
    }
}
