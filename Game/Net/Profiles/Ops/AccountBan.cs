using System.Globalization;

namespace Harrowdeep.Net.Profiles;

/// A captain who may not sign in.
public sealed class AccountBan
{
    public string uid = "";
    public string name = ""; // when he was banned
    public string reason = "";
    public string by = "";
    public long at; // Unix seconds
    public long until; // 0: for good

    public bool IsActive => until == 0 || Clock.SettledUnix < until;

    /// What he reads when he wants to sign in.
    public string Text
    {
        get
        {
            var (end, why) = (
                DateTimeOffset.FromUnixTimeSeconds(until).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture),
                AsIs.Wrap(reason)
            );
            if (until == 0)
                return reason.Length > 0 ? $"This captain is banned. Reason: {why}" : "This captain is banned.";
            return reason.Length > 0
                ? $"This captain is banned until {end} UTC. Reason: {why}"
                : $"This captain is banned until {end} UTC.";
        }
    }
}
