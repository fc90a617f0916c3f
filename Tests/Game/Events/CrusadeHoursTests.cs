/*
 * Asks until when a crusade is open at a given moment and compares the answer in seconds since the
 * Unix epoch, where 0 means closed. Weekly hours count only in scheduled mode, so the same moment
 * is asked again in manual mode and must give 0.
 */
using Harrowdeep.Events;
using Harrowdeep.Events.Crusade;

namespace Harrowdeep.Tests.Game.Events;

public class CrusadeHoursTests
{
    /// <summary>
    /// The opening minute belongs to the hours and the closing one does not. Hours that end no
    /// later than they begin run into the next day: at 07:59 on Tuesday, "08:00" to "08:00" is
    /// still Monday's window and ends a minute later.
    /// </summary>
    [Theory]
    [InlineData("Fri", "22:00", "02:00", "2026-12-26 01:00", "2026-12-26 02:00")] // found through the day before
    [InlineData("Fri", "22:00", "02:00", "2026-12-26 02:00", null)]
    [InlineData("MON;tuesday", "18:00", "22:00", "2026-12-22 18:00", "2026-12-22 22:00")]
    [InlineData("*", "08:00", "08:00", "2026-12-22 07:59", "2026-12-22 08:00")]
    [InlineData("Mo", "00:00", "00:00", "2026-12-21 12:00", null)]
    public void Weekly_hours_may_lie_round_midnight(string days, string from, string to, string now, string? end)
    {
        var settings = new CrusadeConfig
        {
            mode = CrusadeConfig.Scheduled,
            weekly =
            [
                new()
                {
                    days = days,
                    from = from,
                    to = to,
                },
            ],
        };
        var open = CrusadeHours.OpenUntil(settings, EventPoster.TryTime(now)!.Value);
        Assert.Equal(end == null ? 0 : (EventPoster.TryTime(end)!.Value - DateTime.UnixEpoch).TotalSeconds, open);
        settings.mode = CrusadeConfig.Manual;
        Assert.Equal(0, CrusadeHours.OpenUntil(settings, EventPoster.TryTime(now)!.Value));
    }
}
