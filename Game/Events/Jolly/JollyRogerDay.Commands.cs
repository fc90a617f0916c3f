/*
 * Carries out the operators' text commands for the holiday and reports its state, as a line of
 * text and as a row of data. Command finds the live instance, reads the verb and either acts on
 * the calendar and the berths or hands over to AddDay and ChangeDay. The verbs on, off, auto and
 * spawn work indirectly: they set the calendar's decision or the berths' times, and Watch and
 * SendShips act on those later. Status and Row read the same state without changing it.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Operations;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Events.Jolly;

/// What operators can do with the holiday.
[ForOperators]
public sealed partial class JollyRogerDay
{
    const int LongestOccasion = 60;
    const string DateForms = "<MM-DD | YYYY-MM-DD>";

    public static Answer Command(string[] words, string by)
    {
        if (Instance.OrNull() is not { } holiday)
            return No("Jolly Roger Day not running on this server");
        // The first word is the command's own name, so the verb is words[1]. A missing verb counts
        // as "status". The third word keeps its case, as it may be a region code.
        var (verb, third) = ((words.ElementAtOrDefault(1) ?? "status").ToLowerInvariant(), words.ElementAtOrDefault(2));
        switch (verb)
        {
            case "on":
                // Without a third word this becomes null, which clears a zone named by an earlier
                // command.
                holiday.spawnZone = third;
                holiday.calendar.Force(true);
                break;
            case "off":
                holiday.calendar.Force(false);
                break;
            case "auto":
                holiday.calendar.Force(null);
                break;
            // Must stand before the plain "spawn" case, which would otherwise take the word on a
            // day that is not running.
            case "spawn" when !holiday.IsRunning:
                return No("the day is not running (jolly on)");
            case "spawn":
                holiday.spawnZone = third;
                // A time of 0 makes each missing ship due. SendShips then sends one per call, so
                // two missing ships come one after the other. Ships afloat keep their times.
                foreach (var ship in holiday.ships.Where(static ship => !ship.IsAfloat))
                    ship.NextAt = 0;
                break;
            case "days":
                return Done(holiday.ListDays());
            case "add":
                return holiday.AddDay(words, by);
            case "remove" or "enable" or "disable":
                return holiday.ChangeDay(verb, third, by);
            case "defaults":
                // Reset answers null when it went well, otherwise the fault as text.
                return holiday.calendar.Reset() is { } fault
                    ? No("failed: " + fault)
                    : Done($"Calendar back to the default {holiday.calendar.Days.Count} dates");
        }
        Log.Info($"Jolly Roger Day command by {by}: {string.Join(' ', words)}");
        // The verbs on, off and auto have changed the calendar's decision, so their answer depends
        // on KeepNow. The others that get here, spawn, status and unknown words, save nothing and
        // just answer the state.
        return verb is "on" or "off" or "auto" ? holiday.Kept(holiday.Status()) : Done(holiday.Status());
    }

    /// The calendar has changed.
    Answer Kept(string text) => calendar.KeepNow() ? Done(text) : EventManager.NotKept;

    string Status()
    {
        var mode = calendar.Forced switch
        {
            null => "calendar",
            true => "forced on",
            false => "forced off",
        };
        var today = calendar.On(JollyCalendar.Today)?.occasion ?? "no national day";
        var afloat = string.Join(", ", AtSea.Select(static ship => $"{ship.Design.Id}@{ship.Waters.code}"));
        return $"Jolly Roger Day: {(IsRunning ? "running" : "off")}, mode {mode}, today {today}, ships {afloat}, wrecks {Wrecks}";
    }

    /// <summary>
    /// Berth.Waters reads through Ship, which may be null, so Status and Row go through this filter
    /// before they ask for it.
    /// </summary>
    IEnumerable<Berth> AtSea => ships.Where(static ship => ship.IsAfloat);

    /// <summary>
    /// Counted afresh from the fleet by commission, so there is no separate number to keep in step
    /// when a wreck comes or sinks.
    /// </summary>
    int Wrecks => Fleet.Afloat.Count(static ship => ship.Commission is Shipwreck);

    string ListDays() =>
        $"{calendar.Days.Count} dates: "
        + string.Join("; ", calendar.Days.Select(static day => $"{day.Key} {day.occasion}{(day.enabled ? "" : " (off)")}"));

    Answer AddDay(string[] words, string by)
    {
        // Four words are the least: the command, "add", the date and one word of the occasion. The
        // rest of the words are joined to it with spaces.
        if (words.Length < 4 || JollyDay.TryRead(words[2]) is not { } day)
            return No($"usage: jolly add {DateForms} <occasion>");
        day.occasion = string.Join(' ', words[3..]).Trim().Within(LongestOccasion);
        // An entry of the same date is replaced, not doubled. The number removed also tells
        // whether the answer says "Changed" or "Added".
        var hasChanged = calendar.Days.RemoveAll(day.IsSameDate) > 0;
        calendar.Days.Add(day);
        Log.Info($"Jolly Roger calendar: {by} {(hasChanged ? "changed" : "added")} {words[2]} {day.occasion}");
        return Kept($"{(hasChanged ? "Changed" : "Added")} {words[2]}: {day.occasion}");
    }

    Answer ChangeDay(string verb, string? date, string by)
    {
        if (JollyDay.TryRead(date) is not { } wanted)
            return No($"usage: jolly {verb} {DateForms}");
        // Find gives the calendar's own entry, not the one just read from the text, so setting
        // enabled below changes the calendar itself.
        if (calendar.Days.Find(wanted.IsSameDate) is not { } day)
            return No($"no date {date} in the calendar");
        if (verb == "remove")
            calendar.Days.Remove(day);
        else
            day.enabled = verb == "enable";
        Log.Info($"Jolly Roger calendar: {by} {verb} {date} {day.occasion}");
        return Kept($"{date} {day.occasion}: {(verb == "remove" ? "removed" : day.enabled ? "on" : "off")}");
    }

    /// For the operations dashboard.
    public static OpsJolly? Ops() => Instance.OrNull()?.Row();

    OpsJolly Row()
    {
        var next = calendar.Next();
        // Minutes to the next ships are cut to whole ones here: 119 seconds left show as 1 min,
        // while Whereabouts rounds up to 2. The hull is a percentage, 4500 of 6000 giving 75, and
        // Math.Max keeps the divisor at 1 or more. With no next date, nextInDays is -1 and next is
        // empty.
        return new OpsJolly
        {
            running = IsRunning,
            mode = calendar.Forced switch
            {
                null => "calendar",
                true => "started by an admin for today",
                false => "stopped by an admin for today",
            },
            today = calendar.On(JollyCalendar.Today)?.occasion ?? "",
            occasion = IsRunning ? Occasion : "",
            next = next is var (date, day) ? $"{date.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture)} {day.occasion}" : "",
            serverTime = Clock.SettledLocal.ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture),
            nextInDays = next is var (on, _) ? (on - JollyCalendar.Today).Days : -1,
            wrecks = Wrecks,
            ships =
            [
                .. AtSea.Select(static ship =>
                    $"{ship.Design.Label} in {ship.Waters.code} · hull {100 * ship.Ship!.Hp / Math.Max(1, ship.Ship.MaxHp):0} %"
                ),
            ],
            nextShips = IsRunning
                ?
                [
                    .. ships
                        .Where(static ship => !ship.IsAfloat)
                        .Select(static ship => $"{ship.Design.Label} in {(long)Math.Max(0, ship.NextAt - Clock.Real) / 60} min"),
                ]
                : [],
            days =
            [
                .. calendar.Days.Select(static day => new OpsJollyDay
                {
                    key = day.Key,
                    occasion = day.occasion,
                    countries = string.Join(", ", day.countries),
                    enabled = day.enabled,
                    yearly = day.year == 0,
                }),
            ],
        };
    }
}
