using Harrowdeep.Chat;
using static Harrowdeep.Chat.ChatService;

namespace Harrowdeep.UI.Chat;

/// What a captain has read at sea, by tabs. It outlives the panel that shows it: a reconnect loads the sea anew.
public sealed class ChatLog(string owner)
{
    /// A line, and what the panel made of it.
    public sealed class Entry(ChatService.Line line)
    {
        public readonly ChatService.Line Line = line;
        public string? Shown;
    }

    public const int Tabs = 4,
        MostLines = 60;

    static ChatLog kept = new("");

    readonly List<Entry>[] tabs =
    [
        [],
        [],
        [],
        [],
    ];
    readonly bool[] hasNews = new bool[Tabs];
    long newest;

    /// The lines that this captain has read on this sea. Those of another one are forgotten.
    public static ChatLog Of(string owner)
    {
        if (kept.Owner != owner)
            kept = new(owner);
        return kept;
    }

    public string Owner { get; } = owner;

    public IReadOnlyList<Entry> Lines(int tab) => tabs[tab];

    public bool HasNews(int tab) => hasNews[tab];

    public void HasRead(int tab) => hasNews[tab] = false;

    /// Lines come in the order in which they were said, so of a history that comes again only its end is new.
    public bool IsKnown(ChatService.Line line) =>
        line.t < newest || line.t == newest && Array.Exists(tabs, tab => tab.Exists(entry => IsSame(entry.Line, line)));

    static bool IsSame(ChatService.Line a, ChatService.Line b) => (a.t, a.ch, a.from, a.text) == (b.t, b.ch, b.from, b.text);

    /// From the server, while the captain reads that tab.
    public void Add(ChatService.Line line, int reading)
    {
        newest = Math.Max(newest, line.t);
        AddLocal(line, reading);
    }

    /// This client's own, by its own clock.
    public void AddLocal(ChatService.Line line, int reading)
    {
        var entry = new Entry(line);
        switch ((Ch)line.ch)
        {
            case Ch.Whisper:
                Push(reading == (int)Ch.System ? (int)Ch.General : reading, entry, reading);
                Push((int)Ch.General, entry, reading);
                break;
            case < Ch.General:
                Push((int)Ch.General, entry, reading);
                break;
            case Ch.General or Ch.GuildSearch:
                Push(line.ch, entry, reading);
                break;
            case Ch.System:
                Push((int)Ch.System, entry, reading);
                if (line.from.Length == 0)
                    Push((int)Ch.General, entry, reading);
                break;
            default:
                Push((int)Ch.Guild, entry, reading);
                break;
        }
    }

    void Push(int tab, Entry entry, int reading)
    {
        var lines = tabs[tab];
        if (lines.Count > 0 && lines[^1] == entry)
            return;
        lines.Add(entry);
        if (lines.Count > MostLines)
            lines.RemoveAt(0);
        hasNews[tab] |= tab != reading;
    }

    public void Clear()
    {
        foreach (var lines in tabs)
            lines.Clear();
    }

    /// The language has changed, or who reads.
    public void ForgetShown()
    {
        foreach (var entry in tabs.SelectMany(static lines => lines))
            entry.Shown = null;
    }
}
