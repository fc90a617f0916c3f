/*
 * Lets operators steer the Crusade by command and read how it stands. "on" and "off" change only
 * the kept state; the ships come and go when Watch next compares it with IsRunning. Configure puts
 * a settings document through Refusal before it replaces the old one, then retunes what is afloat.
 * Row gathers the figures for both the status answer and the dashboard.
 */
using System.Globalization;
using System.Text.Json;
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Npc;
using Harrowdeep.Operations;
using static Harrowdeep.Captains.Answer;

namespace Harrowdeep.Events.Crusade;

/// What operators can do with the Crusade.
[ForOperators]
public sealed partial class CrimsonCrusade
{
    /// <summary>
    /// Refusal spells both numbers out in its answers, so they change together.
    /// </summary>
    const int MostOfAnEntry = 30,
        MostInAMap = 40;
    /// <summary>
    /// Comes to 87,600 hours. The cap keeps a huge or infinite count within the dates that Proclaim
    /// can write.
    /// </summary>
    const double LongestHours = 10 * 365 * 24;

    public static Answer Command(string[] words, string by, string line)
    {
        if (Instance.OrNull() is not { } crusade)
            return No("Crimson Crusade not running on this server");
        switch (words.ElementAtOrDefault(1)?.ToLowerInvariant())
        {
            case "on":
                if (EndOf(words.ElementAtOrDefault(2)) is not { } end)
                    return No("usage: crusade on [HOURS], such as 1.5");
                crusade.SwitchOn(end);
                if (!crusade.state.KeepNow())
                    return EventManager.NotKept;
                break;
            case "off":
                crusade.SwitchOff();
                if (!crusade.state.KeepNow())
                    return EventManager.NotKept;
                break;
            case "config":
                return crusade.Configure(line, by);
            case "spawn" when !crusade.IsRunning:
                return No("the Crusade is not running (crusade on)");
            case "spawn":
                crusade.Fleet.ExpectSoon(() => crusade.FillUp(words.ElementAtOrDefault(2)));
                break;
        }
        Log.Info($"Crimson Crusade command by {by}: {string.Join(' ', words)}");
        return Done(crusade.Status());
    }

    /// 0 for no end. Null for a slip: "1,5" is neither fifteen hours nor for ever.
    static double? EndOf(string? hours)
    {
        // Float allows no thousands separator, so "1,5" fails here instead of being read as 15.
        // "1.5" gives Now + 5400; zero or less gives no end.
        if (double.TryParse(hours, NumberStyles.Float, CultureInfo.InvariantCulture, out var count))
            return count > 0 ? Now + Math.Min(count, LongestHours) * 3600 : 0;
        // Text without a digit was no attempt at a number: "crusade on" alone sails without end,
        // while "2h" is refused.
        return hours?.Any(char.IsDigit) == true ? null : 0;
    }

    string Status()
    {
        var row = Row();
        var end = State.endsAt > 0 ? FormattableString.Invariant($", ends in {row.endsIn / 3600.0:0.0} h") : "";
        return $"{Settings.name} ({Settings.mode}): {(State.on ? "on" : "off")}{end}, {row.afloat} afloat, {row.sunk} sunk";
    }

    /// The sunk ones of those maps come back at once, and no second time.
    void FillUp(string? region)
    {
        foreach (var waters in Maps().Where(one => region == null || one.code == region))
        {
            // Returns still due would otherwise launch on top of the ships that the loop below
            // adds.
            ForgetReturns(waters);
            foreach (var entry in Settings.fleet)
            {
                // With 5 wanted and 3 afloat, i runs over 3 and 4 and two sail; with 5 or more
                // afloat none does.
                var there = Crusaders.Count(ship => ship.Waters == waters && ship.Ship == entry.ship);
                for (var i = there; i < entry.count; i++)
                    Launch(waters, entry.ship);
            }
        }
    }

    /// <summary>
    /// The cast rests on Launch, which gives each ship a Crusader.
    /// </summary>
    IEnumerable<Crusader> Crusaders => Fleet.Afloat.Select(static ship => (Crusader)ship.Commission!);

    /// <summary>
    /// A document replaces the settings as a whole: a key left out gets its default from
    /// CrusadeConfig, not its present value, so one without a mode goes back to manual.
    /// </summary>
    Answer Configure(string line, string by)
    {
        var begin = line.IndexOf('{');
        if (begin < 0)
            return Done(Json.Write(Settings));
        CrusadeConfig? wanted;
        try
        {
            wanted = Json.Read<CrusadeConfig>(line[begin..]);
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            return No($"bad settings JSON: {e.Message}");
        }
        if (wanted == null)
            return No("bad settings JSON");
        // Whole comes first, since Refusal walks lists and names without looking for null. A
        // refused document leaves the settings untouched.
        if (Refusal(wanted.Whole()) is { } refusal)
            return No(refusal);
        if (string.IsNullOrWhiteSpace(wanted.name))
            wanted.name = Title;

        settings.Replace(wanted);
        // WatchHours acts only on a change, and 0 differs from any open end. If the new settings
        // have no open hours it sees 0 against 0, and a Crusade that sails goes on.
        openUntil = 0; // so that hours which are open now begin
        // Has to follow Replace, because TypeFor reads the settings. New fleet counts launch
        // nothing here.
        foreach (var ship in Fleet.Afloat)
            if (TypeFor(((Crusader)ship.Commission!).Ship) is { } kind)
                ship.Get<NpcIdentity>()?.ServerRetune(kind);
        var text = Json.Write(wanted);
        Log.Info($"Crimson Crusade settings by {by}: {text}");
        return settings.KeepNow()
            ? Done($"settings saved: {text}")
            : No("failed: the settings hold until the next restart, their file could not be written");
    }

    static string? Refusal(CrusadeConfig wanted)
    {
        if (wanted.mode is not (CrusadeConfig.Manual or CrusadeConfig.Scheduled))
            return "mode: manual | schedule";
        foreach (var entry in wanted.fleet)
        {
            if (entry.count is < 0 or > MostOfAnEntry)
                return "a fleet count is 0..30 per map";
            if (KindOf(entry.ship) == null)
                return $"unknown ship '{entry.ship}' (an NPC type id or design:<design id>)";
        }
        // Entries can each pass and still be too many together, as 25 and 16 do.
        if (wanted.ShipsPerMapTotal > MostInAMap)
            return "at most 40 ships per map";
        if (wanted.giveDesign && DesignCatalog.Find(wanted.designId) == null)
            return $"unknown design '{wanted.designId}'";
        foreach (var window in wanted.windows)
            if (EventPoster.TryTime(window.start) == null || EventPoster.TryTime(window.end) == null)
                return $"window '{window.start}' - '{window.end}' is not two dates (yyyy-MM-dd HH:mm UTC)";
        foreach (var hours in wanted.weekly)
            if (CrusadeHours.TryHour(hours.from) == null || CrusadeHours.TryHour(hours.to) == null)
                return $"weekly hours '{hours.from}'-'{hours.to}' are not HH:mm";
        return null;
    }

    /// For the operations dashboard.
    public static OpsCrusade? Ops() => Instance.OrNull()?.Row();

    /// <summary>
    /// endsIn is -1 without an end and 0 once the end is past; the clamp keeps the cast to int in
    /// range.
    /// </summary>
    OpsCrusade Row() =>
        new()
        {
            running = IsRunning,
            afloat = Fleet.Afloat.Count(),
            sunk = State.sunk,
            endsIn = State.endsAt > 0 ? (int)Math.Clamp(State.endsAt - Now, 0, int.MaxValue) : -1,
            mode = Settings.mode,
            config = Json.Write(Settings),
            perMap =
            [
                .. Crusaders
                    .GroupBy(static ship => ship.Waters.code)
                    .OrderBy(static map => map.Key, StringComparer.Ordinal)
                    .Select(static map => $"{map.Key}: {map.Count()}"),
            ],
        };
}
