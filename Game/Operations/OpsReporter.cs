/*
 * Sends a snapshot and the results of earlier commands to the harbour office at an interval the
 * office can set, and runs the commands in its reply. OnUpdate runs each frame and starts a report
 * when one is due, when results wait, or a last time when the process quits; isUnderWay keeps it
 * to one at a time. Report takes the waiting results along and puts them back if they didn't
 * arrive. Ensure makes the one instance, on headless servers only.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Operations;

/// Tells the harbour office how this sea server is doing, and carries out the commands that come back.
[ForOperators]
public sealed partial class OpsReporter : Component
{
    const int TimeoutMs = 2500;
    const double UsualInterval = 2,
        ShortestInterval = 0.2,
        LongestInterval = 5;

    static OpsReporter? instance;

    double interval = UsualInterval;
    double nextReport = Clock.Unscaled + UsualInterval;
    bool isUnderWay;
    bool hasFailed;
    bool hasLeft;

    /// <summary>
    /// Exit waits until the last report has begun and ended; without a reporter there is nothing to
    /// wait for.
    /// </summary>
    static OpsReporter() => App.FinishBeforeExit("the last report", static () => !instance || instance.hasLeft && !instance.isUnderWay);

    /// Tells this run of the server from all others.
    public static string ProcessInstance { get; } = Guid.NewGuid().ToString("N")[..12];

    /// Dedicated servers have one.
    public static void Ensure()
    {
        if (instance || !App.Headless)
            return;
        instance = Scenes.Keep<OpsReporter>();
    }

    protected override void OnCreate()
    {
        NetSession.Current.Connected += OnConnected;
        NetSession.Current.Disconnected += OnDisconnected;
        CaptainRegistry.CaptainJoined += OnJoined;
    }

    protected override void OnDestroy()
    {
        NetSession.Current.Connected -= OnConnected;
        NetSession.Current.Disconnected -= OnDisconnected;
        CaptainRegistry.CaptainJoined -= OnJoined;
        errors.Dispose();
        if (instance == this)
            instance = null;
    }

    protected override void OnUpdate()
    {
        frames.Count(Clock.UnscaledDelta);
        if (!NetSession.Current.IsServer && !App.IsQuitting)
            return;
        FollowCaptains();
        if (isUnderWay || hasLeft)
            return;
        // Set only while no report is under way. One that began before the quitting thus ends
        // first, and then exactly one more goes out, marked as the last.
        hasLeft = App.IsQuitting;
        // Results go out at once, but not after a refused report: they would be sent again every
        // frame instead of at the interval.
        var isUrgent = results.Count > 0 && !hasFailed;
        if (Clock.Unscaled < nextReport && !isUrgent && !hasLeft)
            return;
        isUnderWay = true;
        Guard.Watch(Report(), "Report to the harbour office");
    }

    async Task Report()
    {
        // Taken out before the first await, since commands may add new results while the report
        // travels.
        var sent = TakeResults();
        try
        {
            // Read before the first await, so all of it shows the same moment; only the writing to
            // JSON goes to another thread.
            var (snapshot, port, map) = (Build(), CaptainRegistry.Port, MapSession.CurrentMapId);
            var reply = await ProfileClient.Send(
                new ProfileRequest
                {
                    op = "ops_snapshot",
                    secret = CaptainRegistry.Secret,
                    server = map,
                    instance = ProcessInstance,
                    port = port,
                    snapshot = await Task.Run(() => Json.Write(snapshot)),
                    results = sent,
                },
                TimeoutMs
            );
            hasFailed = !reply.ok;
            // Emptied once the office has them, so that the finally block puts nothing back.
            if (reply.ok)
                sent = [];
            // A pollMs of 100 becomes 0.2 s, 9000 becomes 5 s; zero or a refusal gives the usual 2
            // s.
            interval = reply is { ok: true, pollMs: > 0 }
                ? Math.Clamp(reply.pollMs / 1000.0, ShortestInterval, LongestInterval)
                : UsualInterval;
            // The reporter may have been destroyed during the wait.
            if (this && reply.ok)
                foreach (var command in reply.commands)
                    Run(command);
        }
        finally
        {
            // Runs after an exception, too: unsent results return to the front, ahead of newer
            // ones, and the next report can start.
            results.InsertRange(0, sent);
            nextReport = Clock.Unscaled + interval;
            isUnderWay = false;
        }
    }
}
