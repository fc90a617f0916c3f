namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public class ClockTests
{
    /// Lebanon puts its clocks forward at midnight: its day begins at one. The Azores put theirs back at one, so midnight comes twice.
    // csharpier-ignore
    [Theory]
    [InlineData("Europe/Athens", "2026-03-29", 23)]
    [InlineData("Europe/Athens", "2026-10-25", 25)]
    [InlineData("Europe/Athens", "2026-12-24", 24)]
    [InlineData("Asia/Beirut", "2026-03-29", 23)]
    [InlineData("Atlantic/Azores", "2026-10-25", 25)]
    public void The_days_on_which_clocks_change_are_as_long_as_they_are(string zone, string date, double hours)
    {
        var usual = Clock.Source;
        Clock.Source = new ManualClock(new DateTime(2026, 1, 1)) { Zone = TimeZoneInfo.FindSystemTimeZoneById(zone) };
        try
        {
            var day = DateTime.Parse(date, System.Globalization.CultureInfo.InvariantCulture);
            Assert.Equal(hours, (Clock.UtcOfMidnight(day.AddDays(1)) - Clock.UtcOfMidnight(day)).TotalHours);
        }
        finally
        {
            Clock.Source = usual;
        }
    }
}
