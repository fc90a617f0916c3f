/*
 * Turns event records and definitions into the flat rows that the dashboard and the admins' panel
 * read, without changing any of them. OpsEvents picks the newest records and Row fills each one
 * in, joining the stored record with its running EventRun, if there is one, and with its
 * definition. OpsDefinitions lists the definitions, disabled ones included, with the countdowns
 * that NextIn and CooldownIn compute.
 */
using Harrowdeep.Operations;

namespace Harrowdeep.Events;

/// Events as the operations dashboard and the admins' panel show them.
public sealed partial class EventManager
{
    const int MostRows = 12,
        MostNamed = 5;

    /// <summary>
    /// Newest first: of 15 stored instances the three oldest are left out.
    /// </summary>
    public List<OpsEvent> OpsEvents() => [.. State.instances.OrderByDescending(static run => run.createdAt).Take(MostRows).Select(Row)];

    public List<OpsEventDef> OpsDefinitions() =>
        [
            .. Definitions.Select(def => new OpsEventDef
            {
                id = def.id,
                name = def.name,
                description = def.description,
                zones = string.Join(" + ", def.zones),
                objective = def.objective,
                enabled = def.enabled,
                nextIn = NextIn(def),
                cooldownIn = CooldownIn(def),
                intervalMinutes = def.intervalMinutes,
                durationSeconds = def.durationSeconds,
            }),
        ];

    OpsEvent Row(EventInstance record)
    {
        // Null when no run here carries this record; seconds left and ships afloat then show 0,
        // and the state comes from the record.
        var run = runs.Find(run => run.Record == record);
        // The definition may be gone while its record remains. The row then shows the event id as
        // its name, with empty zones and objective.
        var def = run?.Def ?? definitions.Get(record.eventId);
        return new OpsEvent
        {
            instanceId = record.instanceId,
            eventId = record.eventId,
            name = def?.name ?? record.eventId,
            // Whatever is told to be live has a lease from then on.
            state = (run is { IsOurs: false } ? EventState.Scheduled : record.state).ToString(),
            result = record.result,
            zones = string.Join(" + ", def?.zones ?? []),
            objective = def?.objective ?? "",
            startedBy = record.startedBy,
            createdAt = record.createdAt,
            activeAt = record.activeAt,
            endsAt = record.endsAt,
            secondsLeft = run?.SecondsLeft ?? 0,
            wave = record.wave,
            sunk = record.sunk,
            total = record.total,
            bossSunk = record.bossSunk,
            bossTotal = record.bossTotal,
            npcsAlive = run?.Afloat ?? 0,
            participants = record.participants.Count,
            top =
            [
                .. record
                    .participants.OrderByDescending(static captain => captain.damage)
                    .Take(MostNamed)
                    .Select(static captain =>
                        $"{captain.name}  {captain.damage:0} dmg  {captain.kills} kills{(captain.rewarded ? "  rewarded" : "")}"
                    ),
            ],
        };
    }
}
