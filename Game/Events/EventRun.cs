using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;

namespace Harrowdeep.Events;

/// A run of an event while it lives: its countdown, its ships, who fights them, and how it ends.
sealed partial class EventRun
{
    const string Resumed = "resumed";
    const double LeastActive = 60; // also for one that a restart has interrupted
    const double ShortCountdown = 15; // after a restart

    readonly EventArchive archive;
    readonly EventRewards rewards;
    readonly Dictionary<string, EventParticipant> byUid = [];

    public EventRun(EventArchive archive, EventRewards rewards, EventDef def, EventInstance record)
    {
        this.archive = archive;
        this.rewards = rewards;
        Record = record;
        Def = def;
        foreach (var captain in record.participants)
            byUid[captain.uid] = captain;
    }

    public EventInstance Record { get; }

    /// Another one when the definitions were read again.
    public EventDef Def
    {
        get;
        set
        {
            field = value;
            while (Record.waveSunk.Count <= LastWave)
                Record.waveSunk.Add(0);
            while (Record.waveRecalled.Count <= LastWave)
                Record.waveRecalled.Add(0);
        }
    }

    /// No other server process of this realm runs it. Until that is known it stands still.
    public bool IsOurs { get; set; }

    static double Now => EventManager.Now;

    public void Step()
    {
        if (!IsOurs)
            return;
        // The clock may have been put back since.
        Record.stateSince = Math.Min(Record.stateSince, Now);
        Record.endsAt = Math.Min(Record.endsAt, Now + Math.Max(Def.durationSeconds, LeastActive));
        switch (Record.state)
        {
            case EventState.Starting when Now - Record.stateSince >= Def.startingSeconds:
                Activate();
                break;
            case EventState.Active:
                AdvanceWaves();
                if (IsWon)
                    End("success", Def.announceSuccess);
                else if (Now >= Record.endsAt && !afloat.Any(static ship => ship && ship.IsDoomed))
                    End("expired", Def.announceFail);
                break;
            case EventState.Ending when Now - Record.stateSince >= Def.endingSeconds:
                Finish();
                break;
        }
    }

    /// What a restart leaves of the countdown. Its ships come back when it is over.
    public void Resume()
    {
        IsOurs = true;
        if (Record.state == EventState.Active)
            Record.result = Resumed;
        Enter(EventState.Starting);
        Record.stateSince -= Math.Max(0, Def.startingSeconds - ShortCountdown);
        Engine.Log.Info($"Events: resuming {Record.instanceId} ({Def.id}) wave {Record.wave}, {Record.participants.Count} participants");
    }

    void Activate()
    {
        Enter(EventState.Active);
        if (Record.activeAt == 0)
        {
            Record.activeAt = Now;
            Record.endsAt = Now + Def.durationSeconds;
        }
        Record.endsAt = Math.Max(Record.endsAt, Now + LeastActive);
        // Who was there before the restart has read it.
        var isResumed = Record.result == Resumed;
        if (isResumed)
            BringBackFleet();
        else
            SendWave(Record.wave);
        Record.result = "";
        Log($"Starting → Active (wave {Record.wave}, {afloat.Count} NPCs)");
        Announce(isResumed ? "" : Def.announceActive);
    }

    void End(string result, string announcement)
    {
        Enter(EventState.Ending);
        Record.result = result;
        if (result == "success")
            rewards.Decide(Record, Def);
        Log($"Active → Ending ({result})");
        Announce(announcement);
    }

    public void Finish()
    {
        RemoveFleet();
        Enter(EventState.Completed);
        Rest();
        Log($"Ending → Completed ({Record.result})");
        Tell("ended");
    }

    public void Cancel(string by)
    {
        Record.result = "cancelled by " + by;
        CallOff();
        Rest();
        Log($"→ Cancelled ({by})");
    }

    /// Nobody knows any more what this event is.
    public void Abandon()
    {
        Record.result = "definition removed";
        CallOff();
        Log("→ Cancelled (definition removed)");
    }

    void CallOff()
    {
        RemoveFleet();
        Enter(EventState.Cancelled);
        Tell("ended", $"{Def.name} was called off.");
    }

    void Enter(EventState state)
    {
        Record.state = state;
        Record.stateSince = Now;
        archive.Change();
    }

    void Rest()
    {
        if (archive.Schedule(Def.id) is { } schedule)
            schedule.cooldownUntil = Now + Def.cooldownSeconds;
    }

    /// A captain's damage. Null when it doesn't count.
    public EventParticipant? Count(ProfileData captain, float done)
    {
        if (Record.state != EventState.Active || captain.level < Def.minLevel)
            return null;
        if (!byUid.TryGetValue(captain.uid, out var found))
        {
            found = new EventParticipant
            {
                uid = captain.uid,
                name = captain.name,
                firstSeen = Now,
            };
            byUid.Add(captain.uid, found);
            Record.participants.Add(found);
        }
        found.damage += done;
        found.lastSeen = Now;
        archive.Change();
        return found;
    }

    /// One of its ships goes down.
    public void Lose(ShipHullHealth ship, EventSpawnDef row, string lastHit)
    {
        afloat.Remove(ship);
        if (Record.state != EventState.Active)
            return;
        Record.sunk++;
        if (row.boss)
            Record.bossSunk++;
        if (row.wave < Record.waveSunk.Count)
            Record.waveSunk[row.wave]++;
        if (byUid.TryGetValue(lastHit, out var captain))
            captain.kills++;
        archive.Change();
        Tell("progress");
    }

    /// An operator has taken one of its ships away: it asks for one fewer.
    public void DoWithout(ShipHullHealth ship, EventSpawnDef row)
    {
        if (!afloat.Remove(ship) || Record.state != EventState.Active)
            return;
        Record.total--;
        if (row.wave < Record.waveRecalled.Count)
            Record.waveRecalled[row.wave]++;
        if (row.boss)
        {
            Record.bossTotal--;
            Record.bossRecalled++;
        }
        archive.Change();
        Tell("progress");
    }

    public void Log(string text)
    {
        Engine.Log.Info($"Event {Record.instanceId}: {text}");
        OpsReporter.Feed("event", $"{Def.name}: {text}");
    }
}
