using System.Globalization;

namespace Harrowdeep.Events.Crusade;

/// When the Crusade sails by itself, in UTC.
static class CrusadeHours
{
    const int DayLetters = 3;

    /// The end of the window that is open at that time, as Unix seconds; 0 when none is.
    public static double OpenUntil(CrusadeConfig settings, DateTime now)
    {
        if (settings.mode != CrusadeConfig.Scheduled)
            return 0;
        foreach (var window in settings.windows)
            if (EventPoster.TryTime(window.start) <= now && EventPoster.TryTime(window.end) is { } end && now < end)
                return Unix(end);
        foreach (var hours in settings.weekly)
        foreach (var day in (ReadOnlySpan<DateTime>)[now.Date, now.Date.AddDays(-1)])
            if (TryHours(hours, day) is var (start, end) && start <= now && now < end)
                return Unix(end);
        return 0;
    }

    /// Equal times make a whole day, and an earlier end lies behind midnight. Null on other days, and for what are no hours.
    static (DateTime Start, DateTime End)? TryHours(CrusadeConfig.Weekly hours, DateTime day)
    {
        if (!DayListed(hours.days, day.DayOfWeek) || TryHour(hours.from) is not { } from || TryHour(hours.to) is not { } to)
            return null;
        return (day + from, to > from ? day + to : day.AddDays(1) + to);
    }

    /// "18:00" after midnight.
    public static TimeSpan? TryHour(string? text) =>
        TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var hour) && hour >= TimeSpan.Zero && hour < TimeSpan.FromDays(1)
            ? hour
            : null;

    /// "Sat,Sun", "monday tuesday"; nothing, "all" and "*" mean every day.
    public static bool DayListed(string? days, DayOfWeek day)
    {
        var listed = (days ?? "").Trim();
        if (listed is "" or "*" || listed.Equals("all", StringComparison.OrdinalIgnoreCase))
            return true;
        foreach (var name in listed.Split([',', ' ', ';'], StringSplitOptions.RemoveEmptyEntries))
            if (name.Length >= DayLetters && $"{day}".StartsWith(name[..DayLetters], StringComparison.OrdinalIgnoreCase))
                return true;
        return false;
    }

    static double Unix(DateTime utc) => (utc - DateTime.UnixEpoch).TotalSeconds;
}
