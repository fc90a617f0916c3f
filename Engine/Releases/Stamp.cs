using System.Globalization;

namespace Harrowdeep.Engine;

/// When a build was packed, to the minute: the end of its version ("0.1.0-202612241830"). Stamps compare as text.
public static class Stamp
{
    const string Form = "yyyyMMddHHmm";

    /// The text after the last "-", or "".
    public static string Of(string? version) => version?.LastIndexOf('-') is >= 0 and var dash ? version[(dash + 1)..] : "";

    public static bool IsNewer(string? a, string? b) => string.CompareOrdinal(Of(a), Of(b)) > 0;

    public static string At(DateTime utc) => utc.ToString(Form, CultureInfo.InvariantCulture);

    public static DateTime? Read(string stamp) =>
        DateTime.TryParseExact(
            stamp,
            Form,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out var at
        )
            ? at
            : null;
}
