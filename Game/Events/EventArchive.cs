using System.Text.Json;
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Events;

/// What outlives this process: a file of its own, and at the harbour office a copy for the day on which this machine is gone.
sealed class EventArchive
{
    const int MostFinished = 20,
        MostKeys = 2000,
        MostOwedInCopy = 1500;
    const int LoadMs = 1500,
        StoreMs = 2500;
    const double SaveEvery = 2;
    const string KeepsNone = "unknown op"; // an older office

    readonly StateFile<EventStateFile> file;
    readonly HashSet<string> foreign = []; // runs that only the office knew of
    bool isDirty;
    bool isCopyOld;
    bool isCopyUnderWay;
    bool isCopyRefused;
    double savedAt = double.NegativeInfinity,
        copiedAt = double.NegativeInfinity;

    public EventArchive(string path)
    {
        file = new StateFile<EventStateFile>(path, "Events: save failed", Copied);
        if (file.Fault is { } fault)
            Log.Warning($"Events: state unreadable ({fault}); starting fresh");
        AskWhileOpening();
        State.realm = EventManager.Realm;
        Change();
    }

    public EventStateFile State => file.Value;
    public string Path => file.Path;

    /// What the office had kept is in the state. Until then nothing is written over it: it may be all that is left of what captains are owed.
    internal bool HasOfficeCopy { get; set; }

    /// The office answered late, and there are rewards in its copy.
    public event Action? DebtsFound;

    /// Another server of the realm may be at it.
    public bool IsForeign(EventInstance run) => foreign.Contains(run.instanceId);

    public EventSchedule? Schedule(string eventId) => State.schedule.Find(entry => entry.eventId == eventId);

    /// Once, while the sea opens: it holds up nobody.
    void AskWhileOpening()
    {
        var asked = ProfileClient.Send(Request("event_load"), LoadMs);
        if (!asked.Wait(LoadMs) || CopyIn(asked.Result) is not { } copy)
            return;
        var own = State.instances.Select(static run => run.instanceId).ToHashSet();
        EventJoin.Take(State, copy);
        foreign.UnionWith(State.instances.Select(static run => run.instanceId).Except(own));
    }

    /// The sea has sailed on meanwhile: what the office knew of runs is over, but not what captains are owed.
    async Task AskAgain()
    {
        if (CopyIn(await ProfileClient.Send(Request("event_load"), LoadMs)) is not { } copy)
            return;
        EventJoin.TakeRewards(State, copy);
        Change();
        DebtsFound?.Invoke();
    }

    /// Only a sound answer counts. Null for any other: the office is asked again.
    EventStateFile? CopyIn(ProfileResponse reply)
    {
        if (reply is { ok: false, error: not KeepsNone })
        {
            Complain(reply);
            return null;
        }
        var copy = Read(reply.state);
        HasOfficeCopy = copy != null;
        return copy;
    }

    /// What can't be read is set aside: the next copy goes over it. Null when that failed.
    static EventStateFile? Read(string text)
    {
        if (text.Length == 0)
            return new EventStateFile();
        try
        {
            return Json.Read<EventStateFile>(text) ?? new EventStateFile();
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            return SetAside(text, e.Message) ? new EventStateFile() : null;
        }
    }

    static bool SetAside(string text, string why)
    {
        var aside = $"{EventManager.RealmFile("state_unreadable")}.{Clock.Utc:yyyyMMddHHmmss}";
        try
        {
            AtomicFile.Write(aside, text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Events: the harbour office's copy is unreadable ({why}) and could not be set aside: {e.Message}");
            return false;
        }
        Log.Warning($"Events: the harbour office's copy is unreadable, kept in {System.IO.Path.GetFileName(aside)}: {why}");
        return true;
    }

    ProfileRequest Request(string op, string state = "") =>
        new()
        {
            op = op,
            secret = CaptainRegistry.Secret,
            realm = EventManager.Realm,
            state = state,
        };

    /// Every hit is a change: they are saved together.
    public void Change() => isDirty = true;

    public void SaveIfDue()
    {
        if (isDirty && Clock.Real - savedAt >= SaveEvery)
            Save();
        if (isCopyOld && !isCopyUnderWay && Clock.Real - copiedAt >= SaveEvery)
            Guard.Watch(BringCopyUpToDate(), "The harbour office's copy of the events");
    }

    public void Save()
    {
        isDirty = false;
        isCopyOld = true;
        savedAt = Clock.Real;
        Tidy();
        State.savedAt = EventManager.Now;
        file.Change();
    }

    /// Ends when all of it lies on the disk.
    public Task Keep()
    {
        Save();
        return file.Keep();
    }

    void Tidy()
    {
        var finished = State.instances.Where(static run => !run.IsLive).OrderByDescending(static run => run.stateSince);
        foreach (var old in finished.Skip(MostFinished).ToArray())
            State.instances.Remove(old);
        State.rewardedKeys.RemoveRange(0, Math.Max(0, State.rewardedKeys.Count - MostKeys));
    }

    /// Only what still changes needs to be copied.
    static EventStateFile Copied(EventStateFile state) =>
        new()
        {
            realm = state.realm,
            savedAt = state.savedAt,
            instances = state.instances.ConvertAll(static run => run.IsLive ? run.Copy() : run),
            schedule = state.schedule.ConvertAll(static entry => entry.Copy()),
            pending = [.. state.pending],
            rewardedKeys = [.. state.rewardedKeys],
        };

    /// Captains who never come back are owed for ever. Whoever reads the copy must not take their rewards for paid.
    static void LeaveOutOldDebts(EventStateFile copy)
    {
        var tooMany = copy.pending.Count - MostOwedInCopy;
        if (tooMany <= 0)
            return;
        var leftOut = copy.pending.Take(tooMany).Select(static reward => reward.key).ToHashSet();
        copy.pending.RemoveRange(0, tooMany);
        copy.rewardedKeys.RemoveAll(leftOut.Contains);
    }

    async Task BringCopyUpToDate()
    {
        isCopyUnderWay = true;
        copiedAt = Clock.Real;
        try
        {
            if (!HasOfficeCopy)
                await AskAgain();
            if (HasOfficeCopy)
                await SendCopy();
        }
        finally
        {
            isCopyUnderWay = false;
        }
    }

    /// Without the old runs, which would be more than the office reads.
    async Task SendCopy()
    {
        isCopyOld = false;
        var copy = Copied(State);
        copy.instances.RemoveAll(static run => !run.IsLive);
        LeaveOutOldDebts(copy);
        var reply = await ProfileClient.Send(await Task.Run(() => ProfileLine.Of(Request("event_store", Json.Write(copy)))), StoreMs);
        isCopyOld |= reply.IsUnanswered;
        Complain(reply);
    }

    /// Once, however often it refuses.
    void Complain(ProfileResponse reply)
    {
        var isRefused = !reply.ok && !reply.IsUnanswered;
        if (isRefused && !isCopyRefused)
            Log.Warning($"Events: the harbour office keeps no copy: {reply.error}");
        isCopyRefused = isRefused;
    }
}
