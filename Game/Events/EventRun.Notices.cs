/*
 * Works out how far a run has come and puts it into notices. Needed, Done and IsWon read the
 * Record's counts by the objective: all ships, a number of them, or else the flagships. Notice
 * gathers these with the time left and the place, and Tell sends the result to the clients.
 */
namespace Harrowdeep.Events;

/// What the captains must do, and how far they are.
sealed partial class EventRun
{
    int Recalled => Record.waveRecalled.Sum();

    /// <summary>
    /// Recalled ships can't be sunk any more, so they leave the plan.
    /// </summary>
    int Planned(bool onlyFlagships) =>
        Def.spawns.Where(row => row.boss || !onlyFlagships).Sum(static row => row.count) - (onlyFlagships ? Record.bossRecalled : Recalled);

    /// <summary>
    /// Recalled ships lower a fixed count too: of 10 with 3 recalled 7 remain. While any ship is
    /// left in the plan it stays at 1 or more, so recalls alone don't win.
    /// </summary>
    int Needed =>
        Def.objective switch
        {
            EventDef.SinkAll => Planned(onlyFlagships: false),
            EventDef.SinkCount => Math.Max(Math.Min(1, Planned(onlyFlagships: false)), Def.objectiveCount - Recalled),
            _ => Planned(onlyFlagships: true),
        };

    int Done => Def.objective is EventDef.SinkAll or EventDef.SinkCount ? Record.sunk : Record.bossSunk;

    /// Flagships that are still to come aren't waited for.
    bool IsWon =>
        Def.objective is EventDef.SinkAll or EventDef.SinkCount
            ? Record.total + Recalled > 0 && Record.sunk >= Needed
            : Record.bossTotal + Record.bossRecalled > 0 && Record.bossSunk >= Record.bossTotal;

    /// <summary>
    /// Never below 0, and 0 in states other than Starting and Active.
    /// </summary>
    public float SecondsLeft =>
        (float)
            Math.Max(
                0,
                Record.state switch
                {
                    EventState.Starting => Record.stateSince + Def.startingSeconds - Now,
                    EventState.Active => Record.endsAt - Now,
                    _ => 0,
                }
            );

    public EventNotice Notice(string kind, string text = "")
    {
        // The first row stands for the whole event. Without a row or a known region the place is
        // 0, 0.
        var row = Def.spawns.FirstOrDefault();
        var place = row != null && EventDefinitions.RegionOf(row) is { } region ? region.offset + new Vector3(row.x, 0, row.z) : default;
        return new EventNotice
        {
            kind = kind,
            objective = Def.objective,
            eventId = Def.id,
            instanceId = Record.instanceId,
            name = Def.name,
            text = text,
            zone = string.Join(" + ", Def.zones),
            state = Record.state.ToString(),
            secondsLeft = SecondsLeft,
            x = place.X,
            z = place.Z,
            progress = Done,
            total = Needed,
        };
    }

    public void Announce(string text) => Tell("announce", text);

    public void Tell(string kind, string text = "") => EventManager.Send(Notice(kind, text));
}
