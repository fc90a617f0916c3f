/*
 * Drives the sea's events on the server; on a client OnUpdate returns at once. It waits for the
 * ship spawner, then Open loads the definitions and the archive, resumes old runs and subscribes
 * to what OnDestroy later unsubscribes from. From then on a frame pays at most one captain's
 * rewards, and twice a second the events, the command files and the restart are stepped. Until
 * Open has run, archive and rewards are null, which isReady tells.
 */
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Events.Jolly;
using Harrowdeep.Npc;
using Harrowdeep.Operations;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// The sea server's hand on the whole sea: world events, the operator's commands, and the news that go to every client.
public sealed partial class EventManager : Component
{
    public const string Channel = "qvdr.event";
    const double StepEvery = 0.5,
        ProgressEvery = 5;

    readonly EventDefinitions definitions = new();
    EventArchive archive = null!;
    EventRewards rewards = null!;
    bool isReady;
    double nextStep,
        nextProgress;

    static NetSession Session => NetSession.Current;

    public static EventManager? Instance { get; private set; }

    /// Seconds since 1970, as all of an event's times.
    public static double Now => Clock.SettledUnixMs / 1000.0;

    /// This sea's own name.
    public static string Realm => $"{MapSession.CurrentMapId}_{CaptainRegistry.Port}";

    static string Folder => Path.Combine(ServerTunables.Dir, "events");

    public static EventManager Create()
    {
        if (Instance)
            return Instance;
        return Scenes.Keep<EventManager>();
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnDestroy()
    {
        // One that is destroyed after another took its place must not clear the newer one's entry.
        if (Instance == this)
            Instance = null;
        // Before Open there is no archive to save and nothing was subscribed.
        if (!isReady)
            return;
        SaveLast();
        App.Quitting -= SaveLast;
        Session.Connected -= SendSnapshotTo;
        ServerTunables.Changed -= OnTunablesChanged;
    }

    protected override void OnUpdate()
    {
        if (!Session.IsServer)
            return;
        if (!isReady)
        {
            if (NpcShipSpawner.Instance)
                Open();
            return;
        }
        rewards.PayNext();
        if (Clock.Unscaled < nextStep)
            return;
        // Counted from now and not from the last due time, so that steps missed in a long frame
        // aren't caught up in a burst.
        nextStep = Clock.Unscaled + StepEvery;
        Guard.Run(StepEvents, "World events");
        Guard.Run(PollInbox, "Command files");
        Guard.Run(RemindOfRestart, "The restart");
        // After the steps, so that what they changed can go into this save.
        archive.SaveIfDue();
        if (Clock.Unscaled < nextProgress)
            return;
        nextProgress = Clock.Unscaled + ProgressEvery;
        foreach (var run in LiveRuns)
            run.Tell("progress");
    }

    void Open()
    {
        PrepareInbox();
        definitions.Open();
        // The archive comes first: EventRewards reads its pending rewards as soon as it is built.
        archive = new EventArchive(RealmFile("state"));
        rewards = new EventRewards(archive);
        archive.DebtsFound += rewards.LearnDebts;
        // Set before the rest, so that OnUpdate doesn't enter Open again if something below
        // throws.
        isReady = true;
        PlanEvents();
        ResumeEvents();
        CrimsonCrusade.Create();
        JollyRogerDay.Create();
        OpsReporter.Ensure();
        AdminService.Register();
        App.Quitting += SaveLast;
        Session.Connected += SendSnapshotTo;
        ServerTunables.Changed += OnTunablesChanged;
        // After ResumeEvents, so that a run taken up from before is already known when the command
        // is carried out.
        if (CommandLine.Get("--event-start") is { } wanted)
            Log.Info($"Events: {Command($"start {wanted} now", "arg").Text}");
        Log.Info($"Events: {definitions.All.Count} definitions ({definitions.Ids}), realm {Realm}, state {archive.Path}");
    }

    /// Quitting destroys nothing.
    void SaveLast() => archive.Save();

    /// A file of this sea alone.
    public static string RealmFile(string name)
    {
        Directory.CreateDirectory(Folder);
        return Path.Combine(Folder, $"{name}_{Realm}.json");
    }

    /// The same, where all seas of this folder once had one together: each goes on from there by itself.
    public static string RealmFile(string name, string shared)
    {
        var own = RealmFile(name);
        try
        {
            // Copied only while this sea has no file of its own; from then on the shared one is no
            // longer looked at.
            if (!File.Exists(own) && File.Exists(shared))
                AtomicFile.Write(own, HeldFile.ReadBytes(shared));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path.GetFileName(own)} can't go on from {shared}: {e.Message}");
        }
        // Returned even when the copy failed: the caller then gets the path of a file that may not
        // exist.
        return own;
    }

    static void OnTunablesChanged()
    {
        Broadcast(TunablesNotice());
        foreach (var captain in CaptainRegistry.All.Concat(CaptainRegistry.Lingering))
            if (captain.Ship)
                Guard.Run(Refit, captain.Ship, "Ship rebuild after a stats change");
    }

    static void Refit(CaptainProfile ship)
    {
        ship.ServerApplyShip();
        ship.ServerRefresh();
        ship.ServerSendSnapshot();
    }
}
