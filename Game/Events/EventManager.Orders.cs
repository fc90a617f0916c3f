/*
 * Carries out the operators' orders for world events: list, start, stop, inspect, reset, enable,
 * disable, reload, restart and announce. CommandEvents looks the verb up in eventOrders and logs
 * the line if the answer says that it was done. Handlers that need an event resolve it with Named
 * and answer with their usage when it is missing. They work on shared state: the runs in progress,
 * the stored instances and schedule, and the definitions.
 */
using Harrowdeep.Captains;
using Harrowdeep.Tools;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Events;

/// What operators can do with world events.
[ForOperators]
public sealed partial class EventManager
{
    const int LongestAnnouncement = 160;

    // csharpier-ignore
    static readonly Dictionary<string, Func<EventManager, Order, Answer>> eventOrders = new()
    {
        ["list"]     = static (sea, _)     => Done(sea.List()),
        ["start"]    = static (sea, order) => sea.Start(order),
        ["stop"]     = static (sea, order) => sea.Stop(order),
        ["inspect"]  = static (sea, order) => sea.Inspect(order),
        ["reset"]    = static (sea, order) => sea.Reset(order),
        ["enable"]   = static (sea, order) => sea.Enable(order, true),
        ["disable"]  = static (sea, order) => sea.Enable(order, false),
        ["reload"]   = static (sea, _)     => sea.Reload(),
        ["restart"]  = static (sea, order) => sea.Restart(order),
        ["announce"] = static (_, order)   => Announce(order),
    };

    string List() =>
        string.Join(
            '\n',
            Definitions.Select(def =>
                $"{def.id}  {(def.enabled ? "enabled" : "disabled")}  {Live(def.id)?.state.ToString() ?? "idle"}  next in {NextIn(def):0}s  cooldown {CooldownIn(def):0}s"
            )
        );

    float NextIn(EventDef def) => SecondsTo(Schedule(def.id)?.nextAt);

    float CooldownIn(EventDef def) => SecondsTo(Schedule(def.id)?.cooldownUntil);

    /// <summary>
    /// Never negative: at Now 1000 a time of 1090 gives 90, while a past time or a missing schedule
    /// entry gives 0.
    /// </summary>
    static float SecondsTo(double? time) => (float)Math.Max(0, (time ?? 0) - Now);

    /// The event that the order names, if it names one.
    EventDef? Named(Order order) => definitions.Get(order.Words.ElementAtOrDefault(1) ?? "");

    Answer Start(Order order)
    {
        if (Named(order) is not { } def)
            return No("usage: start ID [now]");
        if (RunOf(def.id) != null)
            return No($"{def.id} is already running");
        // Asked last, since it claims the event at the harbour office and can hold the caller up
        // for 800 ms; an order that fails for another reason shouldn't do that. Null means go
        // ahead, which can also be the case while the office is away.
        if (lease.RefusalNow(def.id) is { } refusal)
            return No($"{def.id} refused: {refusal}");
        return Done($"started {Begin(def, order.By, order.Words.ElementAtOrDefault(2) == "now").Record.instanceId}");
    }

    Answer Stop(Order order)
    {
        if (Named(order) is not { } def)
            return No("usage: stop ID");
        if (RunOf(def.id) is not { } run)
            return No($"{def.id} is not running");
        Cancel(run, order.By);
        return Done($"stopped {run.Record.instanceId}");
    }

    /// <summary>
    /// Stop and Reset both end a run here, so that a cancelled run doesn't remain in the list that
    /// Row searches.
    /// </summary>
    void Cancel(EventRun run, string by)
    {
        run.Cancel(by);
        runs.Remove(run);
    }

    Answer Inspect(Order order)
    {
        if (Named(order) is not { } def)
            return No("usage: inspect ID");
        // The live instance goes first, else the newest stored one. MaxBy gives null for an empty
        // list, which is answered below as no instance yet.
        var run = Live(def.id) ?? State.instances.FindAll(run => run.eventId == def.id).MaxBy(static run => run.createdAt);
        if (run == null)
            return No($"{def.id}: no instance yet");
        var captains = run.participants.Select(static captain =>
            $"{captain.name} dmg {captain.damage:0} kills {captain.kills}{(captain.rewarded ? " rewarded" : "")}"
        );
        return Done(
            $"{run.instanceId} {run.state} {run.result} wave {run.wave} sunk {run.sunk}/{run.total} boss {run.bossSunk}/{run.bossTotal} "
                + $"left {Math.Max(0, run.endsAt - Now):0}s participants: {string.Join(", ", captains)}"
        );
    }

    Answer Reset(Order order)
    {
        if (Named(order) is not { } def)
            return No("usage: reset ID");
        // Cancelled before the schedule is written, so that the values set below are the last
        // word.
        if (RunOf(def.id) is { } run)
            Cancel(run, order.By);
        var schedule = Schedule(def.id)!;
        schedule.cooldownUntil = 0;
        // The interval is in minutes and the schedule in seconds: 30 minutes puts the next start
        // at Now + 1800.
        schedule.nextAt = Now + def.intervalMinutes * 60;
        archive.Change();
        return Done($"{def.id} reset (next automatic start in {def.intervalMinutes:0} min)");
    }

    /// Until the definitions are read again.
    Answer Enable(Order order, bool isOn)
    {
        if (Named(order) is not { } def)
            return No($"usage: {order.Verb} ID");
        // Changes the flag alone; a run already under way isn't cancelled here.
        def.enabled = isOn;
        return Done($"{def.id} {order.Verb}d");
    }

    Answer Reload()
    {
        // Load returns null on success and otherwise the fault, in which case UseNewDefinitions is
        // not reached.
        if (definitions.Load() is { } fault)
            return No($"failed: {fault}");
        UseNewDefinitions();
        return Done($"reloaded {Definitions.Count} definitions: {definitions.Ids}");
    }

    static Answer Announce(Order order)
    {
        // Cut from the whole line instead of joined from the words, so that spacing inside the
        // text survives. The line is trimmed and begins with the verb, so the verb's length is the
        // right place to cut.
        var text = order.Line[order.Verb.Length..].Trim();
        if (text.Length == 0)
            return No("usage: announce TEXT");
        Broadcast(
            new EventNotice
            {
                kind = "announce",
                name = HarbourMaster,
                text = text.Within(LongestAnnouncement),
            }
        );
        return Done("announced");
    }
}
