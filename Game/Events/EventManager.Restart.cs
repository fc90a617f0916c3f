/*
 * Counts down to a restart that an operator orders. Restart sets the time and tells the captains;
 * RemindOfRestart, called in the manager's half-second step, repeats the notice as the time runs
 * out and quits the server at the end if the order said so. Both share restartAt, lastReminder and
 * quitsAtRestart, which a later order overwrites.
 */
using Harrowdeep.Captains;
using Harrowdeep.Operations;
using Harrowdeep.Tools;

namespace Harrowdeep.Events;

/// A restart that an operator has announced.
[ForOperators]
public sealed partial class EventManager
{
    const int UsualDelay = 60,
        ShortestDelay = 5,
        LongestDelay = 600;
    const double NobodyComesFor = 300;

    /// Seconds before it at which the captains hear of it again.
    static readonly int[] reminders = [30, 10];

    double restartAt; // on the steady clock; 0: none was announced
    /// <summary>
    /// The mark told last, in seconds. It starts at the ordered delay and falls; 0 means that the
    /// time has run out and nothing more is to be done.
    /// </summary>
    double lastReminder;
    bool quitsAtRestart;

    /// Nobody is let in while the server should be going down and up.
    public static bool RestartDue => Instance is { restartAt: > 0 } sea && Clock.Real - sea.restartAt is >= 0 and <= NobodyComesFor;

    Answer Restart(Order order)
    {
        var seconds = UsualDelay;
        if (order.Words.Length > 1 && (!int.TryParse(order.Words[1], out seconds) || seconds is < ShortestDelay or > LongestDelay))
            return Answer.No("usage: restart SECONDS (5..600) [quit]");
        quitsAtRestart = order.Words.ElementAtOrDefault(2)?.Equals("quit", StringComparison.OrdinalIgnoreCase) == true;
        restartAt = Clock.Real + seconds;
        lastReminder = seconds;
        Broadcast(RestartNotice());
        if (quitsAtRestart)
            OpsReporter.Feed("admin", $"server restart in {seconds}s by {order.By}");
        return Answer.Done($"restart in {seconds}s announced{(quitsAtRestart ? "; the server shuts down then and starts again" : "")}");
    }

    void RemindOfRestart()
    {
        var left = restartAt - Clock.Real;
        if (restartAt <= 0 || lastReminder <= 0)
            return;
        if (left <= 0)
        {
            // Set before anything else, so that later steps return at the top and Quit is asked
            // for once.
            lastReminder = 0;
            if (!quitsAtRestart)
                return;
            Log.Info("Admin restart: the server shuts down now (profiles are saved on quit)");
            App.Quit();
            return;
        }
        // After an order for 20 seconds lastReminder is 20, so the mark 30 is passed over and 10
        // alone is told.
        foreach (var at in reminders)
            if (left <= at && lastReminder > at)
            {
                lastReminder = at;
                Broadcast(RestartNotice());
            }
    }
}
