using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Guilds;

/// How the guild window writes and reads things.
static class GuildWords
{
    const int MostDigits = 12;

    /// "officer" gives "Officer".
    public static string Cap(string? text) => string.IsNullOrEmpty(text) ? "" : char.ToUpperInvariant(text[0]) + text[1..];

    /// "socket_05" is read as "Socket 05", also within a line of the history.
    public static string Sockets(string text) => text.Replace("socket_", "Socket ");

    /// The captain's own time.
    public static string When(long unix) => $"{DateTimeOffset.FromUnixTimeSeconds(unix).LocalDateTime:yyyy-MM-dd HH:mm}";

    /// "59:59", from an hour on "1h 30m".
    public static string Duration(long seconds)
    {
        seconds = Math.Max(0, seconds);
        return seconds < 3600 ? $"{seconds / 60}:{seconds % 60:00}" : L10n.F("{0:N0}h {1:00}m", seconds / 3600, seconds / 60 % 60);
    }

    public static string Day(long unix) => unix < 1 ? "—" : $"{DateTimeOffset.FromUnixTimeSeconds(unix).LocalDateTime:yyyy-MM-dd}";

    /// The digits of what was typed: "1 000 g" is 1000. Nothing, or more than anybody owns, is 0.
    public static long Num(string typed)
    {
        var digits = string.Concat(typed.Where(char.IsAsciiDigit));
        return digits.Length is > 0 and <= MostDigits ? long.Parse(digits) : 0;
    }

    /// By rank, then by name.
    public static List<GuildMember> Sorted(IEnumerable<GuildMember> members) =>
        [
            .. members
                .OrderBy(static member =>
                    member.role switch
                    {
                        GuildMember.Leader => 0,
                        GuildMember.Officer => 1,
                        _ => 2,
                    }
                )
                .ThenBy(static member => member.name, StringComparer.OrdinalIgnoreCase),
        ];
}
