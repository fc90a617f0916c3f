using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Events;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tools;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Operations;

/// Tells the harbour office how this sea server is doing, and carries out the commands that come back.
[ForOperators]
public sealed class OpsReporter : Component
{
    const int TimeoutMs = 2500;
    const double UsualInterval = 2,
        ShortestInterval = 0.2,
        LongestInterval = 5;
    const int MostRemembered = 2000;

    static OpsReporter? instance;

    readonly HashSet<int> ran = [];
    List<OpsCommand> results = [];
    double interval = UsualInterval;
    double nextReport = Clock.Unscaled + UsualInterval;
    bool isUnderWay;
    bool hasFailed;
    bool hasLeft;

    static OpsReporter() => App.FinishBeforeExit("the last report", static () => !instance || instance.hasLeft && !instance.isUnderWay);

    /// Tells this run of the server from all others.
    public static string ProcessInstance { get; } = Guid.NewGuid().ToString("N")[..12];

    /// Dedicated servers have one.
    public static void Ensure()
    {
        if (instance || !App.Headless)
            return;
        var made = new SceneObject("OpsReporter");
        made.KeepAcrossScenes();
        instance = made.Add<OpsReporter>();
    }

    public static OpsSnapshot Build() =>
        new()
        {
            utc = Clock.Utc.ToString("o", CultureInfo.InvariantCulture),
            // The last report has none: whoever goes on with them need not wait until this server's lease ends.
            events = App.IsQuitting ? [] : EventManager.Instance.OrNull()?.OpsEvents() ?? [],
            definitions = EventManager.Instance.OrNull()?.OpsDefinitions() ?? [],
            crusade = CrimsonCrusade.Ops(),
            jolly = JollyRogerDay.Ops(),
        };

    protected override void OnDestroy()
    {
        if (instance == this)
            instance = null;
    }

    protected override void OnUpdate()
    {
        if (isUnderWay || hasLeft || !NetSession.Current.IsServer && !App.IsQuitting)
            return;
        hasLeft = App.IsQuitting;
        var isUrgent = results.Count > 0 && !hasFailed;
        if (Clock.Unscaled < nextReport && !isUrgent && !hasLeft)
            return;
        isUnderWay = true;
        Guard.Watch(Report(), "Report to the harbour office");
    }

    async Task Report()
    {
        var sent = results;
        results = [];
        try
        {
            var reply = await ProfileClient.Send(
                new ProfileRequest
                {
                    op = "ops_snapshot",
                    secret = CaptainRegistry.Secret,
                    server = MapSession.CurrentMapId,
                    instance = ProcessInstance,
                    port = CaptainRegistry.Port,
                    snapshot = Json.Write(Build()),
                    results = sent,
                },
                TimeoutMs
            );
            hasFailed = !reply.ok;
            if (reply.ok)
                sent = [];
            interval = reply is { ok: true, pollMs: > 0 }
                ? Math.Clamp(reply.pollMs / 1000.0, ShortestInterval, LongestInterval)
                : UsualInterval;
            if (this && reply.ok)
                foreach (var command in reply.commands)
                    Run(command);
        }
        finally
        {
            results.InsertRange(0, sent);
            nextReport = Clock.Unscaled + interval;
            isUnderWay = false;
        }
    }

    /// The office repeats a command until it has the result.
    void Run(OpsCommand command)
    {
        if (!ran.Add(command.id))
            return;
        if (ran.Count > MostRemembered)
        {
            ran.Clear();
            ran.Add(command.id);
        }
        var answer = Answer.No("events not running");
        try
        {
            answer = EventManager.Instance.OrNull()?.Command(command.line, "monitor:" + command.by) ?? answer;
        }
        catch (Exception e)
        {
            Log.Error($"Command '{command.line}' failed: {e}");
            answer = Answer.No("failed: " + e.Message);
        }
        results.Add(
            new OpsCommand
            {
                id = command.id,
                result = answer.Text,
                status = answer.IsDone ? "done" : "failed",
            }
        );
    }
}
