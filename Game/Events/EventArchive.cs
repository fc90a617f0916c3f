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

    readonly StateFile<EventStateFile> file;
    bool isDirty;
    bool isCopyUnderWay;
    bool isCopyRefused;
    double savedAt = double.NegativeInfinity;

    public EventArchive(string path)
    {
        file = new StateFile<EventStateFile>(path, "Events: save failed", Copied);
        if (file.Fault is { } fault)
            Log.Warning($"Events: state unreadable ({fault}); starting fresh");
        AskOffice();
        State.realm = EventManager.Realm;
        Change();
    }

    public EventStateFile State => file.Value;
    public string Path => file.Path;

    public EventSchedule? Schedule(string eventId) => State.schedule.Find(entry => entry.eventId == eventId);

    /// Once, while the sea opens: it holds up nobody.
    void AskOffice()
    {
        var asked = ProfileClient.Send(Request("event_load"), LoadMs);
        if (asked.Wait(LoadMs) && asked.Result.ok && Json.TryRead<EventStateFile>(asked.Result.state, out var copy))
            EventJoin.Take(State, copy!);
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
        if (!isDirty || Clock.Real - savedAt < SaveEvery)
            return;
        Save();
        if (!isCopyUnderWay)
            Guard.Watch(SendCopy(), "The harbour office's copy of the events");
    }

    public void Save()
    {
        isDirty = false;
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

    /// Without the old runs, which would be more than the office reads.
    async Task SendCopy()
    {
        isCopyUnderWay = true;
        try
        {
            var copy = Copied(State);
            copy.instances.RemoveAll(static run => !run.IsLive);
            LeaveOutOldDebts(copy);
            var reply = await ProfileClient.Send(await Task.Run(() => ProfileLine.Of(Request("event_store", Json.Write(copy)))), StoreMs);
            if (!reply.ok && !reply.IsUnanswered && !isCopyRefused)
                Log.Warning($"Events: the harbour office keeps no copy: {reply.error}");
            isCopyRefused = !reply.ok && !reply.IsUnanswered;
        }
        finally
        {
            isCopyUnderWay = false;
        }
    }
}
