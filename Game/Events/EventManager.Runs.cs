/*
 * Keeps the runs of events and begins new ones by their schedule. At the opening PlanEvents gives
 * new events their first time and ResumeEvents takes up the runs that were alive; after that
 * StepEvents holds the schedule in bounds, steps the runs, drops the ended ones and lets BeginNext
 * start one. Starting and resuming both wait for a lease, so they check again after each await
 * whether the run or event is still wanted. `runs` holds the working objects, State the records
 * behind them.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Events;

/// Which events run, and which begins next.
public sealed partial class EventManager
{
    const double AskAgainAfter = 1,
        NotBefore = 60;
    const double Late = 60,
        BetweenLateOnes = 20 * 60;
    const int MostAtOnce = 2; // that begin by themselves

    readonly List<EventRun> runs = [];
    readonly EventLease lease = new();
    /// <summary>
    /// True from BeginNext until BeginScheduled ends, so that the steps in between don't start a
    /// second one while the lease is asked for.
    /// </summary>
    bool isAsking;

    public IReadOnlyList<EventDef> Definitions => definitions.All;
    public EventStateFile State => archive.State;

    /// <summary>
    /// A run may stand in `runs` without being ours: ResumeEvents adds it before the lease is
    /// confirmed, while Begin sets IsOurs at once.
    /// </summary>
    IEnumerable<EventRun> LiveRuns => runs.Where(static run => run.IsOurs);

    /// All runs that this server has.
    public IEnumerable<EventInstance> LiveInstances => LiveRuns.Select(static run => run.Record);

    public EventInstance? Live(string eventId) => RunOf(eventId)?.Record;

    public EventSchedule? Schedule(string eventId) => archive.Schedule(eventId);

    EventRun? RunOf(string eventId) => runs.Find(run => run.Def.id == eventId);

    void StepEvents()
    {
        foreach (var def in Definitions)
            HoldToPlan(def);
        // Step must not add to or take from `runs`, or this loop throws. Ended runs go after it,
        // and before BeginNext, which can then fill their place in the same step.
        foreach (var run in runs)
            run.Step();
        runs.RemoveAll(static run => !run.Record.IsLive);
        BeginNext();
    }

    void PlanEvents()
    {
        // An event that has an entry keeps it, so neither a restart nor a reload begins its wait
        // anew.
        foreach (var def in Definitions)
            if (Schedule(def.id) == null)
                State.schedule.Add(new EventSchedule { eventId = def.id, nextAt = Now + def.firstDelayMinutes * 60 });
        archive.Change();
    }

    /// What was planned by a clock that ran ahead would wait until it is that late.
    void HoldToPlan(EventDef def)
    {
        if (Schedule(def.id) is not { } schedule)
            return;
        // Leaves room for the 20-minute steps of SpreadOthers. With a first delay of 10 minutes,
        // an interval of 30 and four definitions it is 1800 + 4 * 1200 = 6600 seconds.
        var longest = 60 * Math.Max(def.firstDelayMinutes, def.intervalMinutes) + Definitions.Count * BetweenLateOnes;
        schedule.nextAt = Math.Min(schedule.nextAt, Now + longest);
        schedule.cooldownUntil = Math.Min(schedule.cooldownUntil, Now + def.cooldownSeconds);
    }

    /// Whatever lived when this server's last run ended.
    void ResumeEvents()
    {
        // FindAll gives a list of its own, so State.instances may change while this loop runs.
        foreach (var record in State.instances.FindAll(static run => run.IsLive))
        {
            if (definitions.Get(record.eventId) is not { } def)
            {
                record.state = EventState.Cancelled;
                record.result = "definition removed";
                continue;
            }
            var run = new EventRun(archive, rewards, def, record);
            // Such a run only has its end to complete: it asks for no lease and never enters
            // `runs`.
            if (record.state == EventState.Ending)
            {
                run.Finish();
                continue;
            }
            // Must come before TakeUpAgain, which gives up a run that it doesn't find in `runs`.
            runs.Add(run);
            if (archive.IsForeign(record))
                lease.Doubt(record.eventId);
            Guard.Watch(TakeUpAgain(run), $"Resuming {record.instanceId}");
        }
    }

    /// Another server of this realm may have it by now; a lease of this one's last run ends soon.
    async Task TakeUpAgain(EventRun run)
    {
        // Start of the time in which the lease was refused for a reason other than NobodyKnows.
        // The run is given up only when that has lasted longer than LeaseLives.
        var since = Clock.Real;
        while (await lease.Refusal(run.Def.id) is { } refusal)
        {
            if (!this || !runs.Contains(run))
                return;
            // The office gives all leases that it knew another 30 s when it is back.
            if (refusal == EventLease.NobodyKnows)
                since = Clock.Real;
            else if (Clock.Real - since > OpsHub.LeaseLives)
            {
                run.Log($"left to the other server: {refusal}");
                runs.Remove(run);
                // The record goes too, or the next start would take this run up again.
                State.instances.Remove(run.Record);
                archive.Change();
                return;
            }
            await Task.Delay(TimeSpan.FromSeconds(AskAgainAfter));
        }
        if (this && runs.Contains(run))
            run.Resume();
    }

    /// The one that has waited longest.
    void BeginNext()
    {
        // Runs that still wait for their lease count towards MostAtOnce as well. MinBy gives null
        // when nothing is due, and then nothing begins.
        var captains = CaptainRegistry.All.Count;
        if (
            isAsking
            || runs.Count >= MostAtOnce
            || Definitions.Where(def => captains >= def.minPlayers && IsDue(def)).MinBy(DueAt) is not { } next
        )
            return;
        isAsking = true;
        Guard.Watch(BeginScheduled(next), $"Beginning {next.id}");
    }

    bool IsDue(EventDef def) => def.enabled && RunOf(def.id) == null && DueAt(def) <= Now;

    /// <summary>
    /// The later of the two times counts. Without an entry it is infinite, so IsDue is false; that
    /// is why BeginScheduled may take the entry for granted after its check.
    /// </summary>
    double DueAt(EventDef def) =>
        Schedule(def.id) is { } schedule ? Math.Max(schedule.nextAt, schedule.cooldownUntil) : double.PositiveInfinity;

    async Task BeginScheduled(EventDef def)
    {
        try
        {
            var refusal = await lease.Refusal(def.id);
            // During the await the manager may have gone, the definitions may have been read
            // again, or the event may have been started in another way.
            if (!this || definitions.Get(def.id) != def || !IsDue(def))
                return;
            if (refusal != null)
            {
                Schedule(def.id)!.nextAt = Now + NotBefore;
                archive.Change();
                Log.Info($"Events: {def.id} not started: {refusal}");
                return;
            }
            // Must be worked out before Begin, which moves nextAt on by a whole interval.
            var isLate = Now - DueAt(def) > Late;
            Begin(def, "schedule", skipsCountdown: false);
            if (isLate)
                SpreadOthers();
        }
        finally
        {
            isAsking = false;
        }
    }

    /// After hours without captains all are due: they come one after the other.
    void SpreadOthers()
    {
        var at = Now;
        // Ordered before the times change. Three events that are due get 20, 40 and 60 minutes
        // from now; the one just begun is in `runs` and so isn't among them.
        foreach (var def in Definitions.Where(IsDue).OrderBy(DueAt).ToArray())
            Schedule(def.id)!.nextAt = at += BetweenLateOnes;
    }

    /// Whoever calls it has the lease.
    EventRun Begin(EventDef def, string by, bool skipsCountdown)
    {
        // To skip the countdown stateSince is set back by its whole length: with 120 seconds it is
        // Now - 120, and SecondsLeft is 0 from the start.
        var run = new EventRun(
            archive,
            rewards,
            def,
            new EventInstance
            {
                instanceId = $"{def.id}-{Clock.SettledUtc:yyyyMMddHHmmss}-{Dice.Shared.Range(100, 999)}",
                eventId = def.id,
                startedBy = by,
                state = EventState.Starting,
                createdAt = Now,
                stateSince = skipsCountdown ? Now - def.startingSeconds : Now,
            }
        )
        {
            IsOurs = true,
        };
        runs.Add(run);
        State.instances.Add(run.Record);
        // The interval counts from the beginning of a run, not from its end.
        if (Schedule(def.id) is { } schedule)
            schedule.nextAt = Now + def.intervalMinutes * 60;
        archive.Change();
        run.Log($"Scheduled → Starting (by {by})");
        if (!skipsCountdown)
            run.Announce(Fill(def.announceStarting, def.startingSeconds));
        return run;
    }

    /// After the definitions were read again.
    void UseNewDefinitions()
    {
        PlanEvents();
        // A run whose event is still defined goes on under the new definition at once, with its
        // new waves, times and aim; the others are abandoned and dropped below.
        foreach (var run in runs)
            if (definitions.Get(run.Def.id) is { } def)
                run.Def = def;
            else
                run.Abandon();
        runs.RemoveAll(static run => !run.Record.IsLive);
    }
}
