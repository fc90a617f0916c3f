using System.Globalization;

namespace Harrowdeep.Events.Jolly;

/// A date on which the holiday is celebrated. The fields' names are the document's keys.
public sealed class JollyDay
{
    const int SomeLeapYear = 2024,
        FirstYear = 2020,
        LastYear = 2100;

    public int month;
    public int day;
    public int year; // 0 for every year
    public List<string> countries = [];
    public string occasion = "";
    public bool enabled = true;

    /// As operators write it: "07-04", or "2026-07-04".
    public string Key => year < 1 ? $"{month:00}-{day:00}" : $"{year:0000}-{month:00}-{day:00}";

    /// One text for the translators: "Republic Day (Türkiye)".
    public string Title => countries.Count == 0 ? occasion : $"{occasion} ({string.Join(", ", countries)})";

    public bool IsOn(DateTime date) => enabled && month == date.Month && day == date.Day && (year == 0 || year == date.Year);

    public bool IsSameDate(JollyDay other) => (year, month, day) == (other.year, other.month, other.day);

    /// Null for what is no date.
    public static JollyDay? TryRead(string? text)
    {
        var parts = new List<int>();
        foreach (var part in (text ?? "").Split('-'))
            if (int.TryParse(part, NumberStyles.None, CultureInfo.InvariantCulture, out var number))
                parts.Add(number);
            else
                return null;
        if (parts.Count == 2)
            parts.Insert(0, 0);
        if (parts is not [(0 or (>= FirstYear and <= LastYear)) and var year, >= 1 and <= 12 and var month, >= 1 and var day])
            return null;
        return day > DateTime.DaysInMonth(year == 0 ? SomeLeapYear : year, month)
            ? null
            : new JollyDay
            {
                year = year,
                month = month,
                day = day,
            };
    }
}
