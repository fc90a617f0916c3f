/*
 * Keeps an operator's posters in a JSON file of this realm and turns them into notices for the
 * clients. Command picks the action; Set and Switch change the list and hand the poster to
 * Publish, which sends it if it shows now and then saves, while Remove saves by itself. Showing
 * decides by the switch, the content and the dates, both here and for Notices. The revision is
 * part of the notice's instanceId, so raising it makes the poster a new one to the clients.
 */
using System.Globalization;
using System.Text.Json;
using Harrowdeep.Balance;
using Harrowdeep.Captains;
using Harrowdeep.Tools;

namespace Harrowdeep.Events;

/// The harbour master's posters: an operator pins them up by the command "poster", and every captain who is at sea meanwhile sees them once.
[ForOperators]
public static class EventPoster
{
    public sealed class PosterFile
    {
        public List<Poster> posters = [];
    }

    /// <summary>
    /// JSON can put null into these texts in spite of their types, which is why Showing and Notice
    /// check for it.
    /// </summary>
    public sealed class Poster
    {
        public string id = "";
        public string title = "";
        public string text = "";
        public string art = ""; // names the picture
        public string from = ""; // UTC; empty for no limit
        public string to = "";
        public bool on = true;
        public int rev; // a new one is shown again to those who had it hidden
    }

    const int LongestTitle = 80;
    const int LongestText = 1500;
    const string Usage = "usage: poster list | set {json} | on ID | off ID | remove ID";

    static StateFile<PosterFile>? file;

    public static string PathOf => EventManager.RealmFile("posters");

    /// What is sent of every poster that hangs now.
    public static IEnumerable<EventNotice> Notices => File.Value.posters.Where(Showing).Select(Notice);

    /// <summary>
    /// The path holds the map and the port. When either changes, the next use opens that realm's
    /// file instead of the one held.
    /// </summary>
    static StateFile<PosterFile> File => file?.Path == PathOf ? file : file = Open();

    static StateFile<PosterFile> Open()
    {
        var shared = Path.Combine(ServerTunables.Dir, "events", "posters.json");
        var opened = new StateFile<PosterFile>(EventManager.RealmFile("posters", shared), "posters.json not saved");
        if (opened.Fault is { } fault)
            Log.Warning($"posters.json unreadable: {fault}");
        // A file may hold null for the list or for an entry. Both are cleared here, so that the
        // other methods can go through the list without checks.
        opened.Value.posters ??= [];
        opened.Value.posters.RemoveAll(static poster => poster == null);
        return opened;
    }

    /// "2026-05-01 18:00", in UTC unless it names another zone. Null for no time, and for what is none.
    public static DateTime? TryTime(string? text) =>
        DateTime.TryParse(
            text,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal | DateTimeStyles.AllowWhiteSpaces,
            out var time
        )
            ? time
            : null;

    public static bool Showing(Poster poster)
    {
        var now = Clock.SettledUtc;
        // A comparison with null is false, so a missing or unreadable date sets no limit. The end
        // itself is outside: with "18:00" the poster is gone at 18:00:00.
        return poster.on
            && !(string.IsNullOrWhiteSpace(poster.title) && string.IsNullOrWhiteSpace(poster.text))
            && !(now < TryTime(poster.from))
            && !(now >= TryTime(poster.to));
    }

    /// <summary>
    /// A minute before its end secondsLeft is 60; 0 stands for no end as well as for one that has
    /// passed.
    /// </summary>
    public static EventNotice Notice(Poster poster) =>
        new()
        {
            kind = "poster",
            eventId = poster.art ?? "",
            instanceId = $"{poster.id}#{poster.rev}",
            name = poster.title ?? "",
            text = poster.text ?? "",
            secondsLeft = TryTime(poster.to) is { } end ? (float)Math.Max(0, (end - Clock.SettledUtc).TotalSeconds) : 0,
        };

    public static Answer Command(string[] words, string by, string line)
    {
        // Compared exactly with the stored id, which IdOf has put into lower case. Set takes the
        // whole line instead, as its JSON may hold spaces.
        var id = words.Length > 2 ? words[2] : "";
        return (words.Length < 2 ? "list" : words[1].ToLowerInvariant()) switch
        {
            "list" => Answer.Done(Json.Write(File.Value)),
            "set" => Set(line, by),
            "on" => Switch(id, true),
            "off" => Switch(id, false),
            "remove" => Remove(id),
            _ => Answer.No(Usage),
        };
    }

    static Answer Set(string line, string by)
    {
        var begin = line.IndexOf('{');
        if (begin < 0)
            return Answer.No("usage: poster set {json}");
        Poster? poster;
        try
        {
            poster = Json.Read<Poster>(line[begin..]);
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            return Answer.No($"bad poster JSON: {e.Message}");
        }
        if (poster == null)
            return Answer.No("bad poster JSON");
        // Showing takes an unreadable date for no limit, so a mistyped one would let the poster
        // hang for good. It is refused here, before anything has changed.
        foreach (var (name, time) in ((string, string)[])[("from", poster.from), ("to", poster.to)])
            if (!string.IsNullOrWhiteSpace(time) && TryTime(time) == null)
                return Answer.No($"{name} '{time}' is not a date (yyyy-MM-dd HH:mm UTC)");

        // The id needs its final form before the older poster of that name is looked for.
        poster.id = IdOf(poster.id);
        poster.title = poster.title.Within(LongestTitle);
        poster.text = poster.text.Within(LongestText);
        var posters = File.Value.posters;
        // Read before the old poster is removed. A rev in the typed JSON is ignored: after rev 3
        // comes 4, and a new id begins at 1.
        poster.rev = 1 + (posters.Find(old => old.id == poster.id)?.rev ?? 0);
        posters.RemoveAll(old => old.id == poster.id);
        posters.Add(poster);
        var isKept = Publish(poster);
        var isShowing = Showing(poster);
        Log.Info($"Poster '{poster.id}' set by {by} (rev {poster.rev}, {(isShowing ? "showing" : "not showing now")})");
        return isKept
            ? Answer.Done(
                $"poster {poster.id} saved (rev {poster.rev}){(isShowing ? ", showing" : ", not showing now (off or outside its dates)")}"
            )
            : EventManager.NotKept;
    }

    static Answer Switch(string id, bool on)
    {
        if (id.Length == 0 || File.Value.posters.Find(poster => poster.id == id) is not { } found)
            return Answer.No($"no poster '{id}'");
        found.on = on;
        // Raised even if the poster was on already, so "on" shows it once more to everybody. "off"
        // leaves it, and Publish then only saves.
        if (on)
            found.rev++;
        return Publish(found) ? Answer.Done($"poster {id} {(on ? "on" : "off")}") : EventManager.NotKept;
    }

    static Answer Remove(string id)
    {
        // Without an id nothing matches, not even a poster whose stored id is empty.
        var hung = File.Value.posters.RemoveAll(poster => id.Length > 0 && poster.id == id);
        if (hung == 0)
            return Answer.No("no such poster");
        return File.KeepNow() ? Answer.Done($"poster {id} removed") : EventManager.NotKept;
    }

    /// False when the disk refused.
    static bool Publish(Poster poster)
    {
        // Sent before it is saved: the captains at sea get it even when the disk refuses.
        if (Showing(poster))
            EventManager.Send(Notice(poster));
        return File.KeepNow();
    }

    static string IdOf(string? typed)
    {
        // "Storm Night!" becomes "stormnight". If nothing is left, the time makes the name.
        var id = string.Concat((typed ?? "").ToLowerInvariant().Where(static c => char.IsLetterOrDigit(c) || c is '_' or '-'));
        return id.Length > 0 ? id : $"poster{Clock.Utc:MMddHHmmss}";
    }
}
