using System.Globalization;
using System.Text.RegularExpressions;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net;

namespace Harrowdeep.UI.Events;

/// The sea server said when it will restart: whoever is still there a moment later looks for the way back by himself.
static partial class RestartWatch
{
    const double LeavesAfter = 6;
    const double LastCall = 10.5;

    static double at;

    public static bool IsPending => at > 0;

    public static float SecondsLeft => (float)(at - Clock.Unscaled);

    /// A server that restarted earlier than it said must not be left again at the old time. Why it went stays known.
    public static void Forget() => at = 0;

    /// Whether the notice was about a restart.
    public static bool Hears(EventNotice notice)
    {
        var seconds = notice.kind == "restart" ? notice.secondsLeft : LegacyRestartSeconds(notice);
        if (seconds < 0)
            return false;
        if (!IsPending || seconds <= LastCall)
            CombatAudio.Ensure().PlayImpact(0.55f, 0.5f);
        at = Clock.Unscaled + seconds;
        SeaReconnect.ExpectRestart();
        return true;
    }

    public static void Step()
    {
        if (!IsPending || Clock.Unscaled < at + LeavesAfter || !NetSession.Current.IsConnected)
            return;
        at = 0;
        SeaReconnect.Begin(restartAnnounced: true);
    }

    /// Older servers say it in an announcement; -1 for any other.
    internal static float LegacyRestartSeconds(EventNotice notice) =>
        notice is { kind: "announce", instanceId: "" } && Legacy.Match(notice.text) is { Success: true } found
            ? float.Parse(found.Groups[1].ValueSpan, CultureInfo.InvariantCulture)
            : -1;

    [GeneratedRegex("restarts for an update in ([0-9]{1,6}) seconds")]
    private static partial Regex Legacy { get; }
}
