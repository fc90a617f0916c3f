using System.Text.RegularExpressions;
using Harrowdeep.Captains;
using Harrowdeep.Chat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game;

/// Reads along in the small sea. Where the game itself speaks of a captain or a guild, the name must be marked: else a captain called "Gold"
/// is translated.
sealed partial class NameWatch
{
    readonly HashSet<string> names = [];
    readonly Dictionary<Captain, LogbookEntry?> read = [];
    string? fault;

    public void Learn(string name)
    {
        if (name.Length > 0)
            names.Add(name);
    }

    /// Remembers the first fault; the next frame fails with it.
    public void Read(string text, string where)
    {
        var ours = Marked.Replace(text, "");
        foreach (var name in names)
            if (Regex.IsMatch(ours, $@"\b{Regex.Escape(name)}\b"))
                fault ??= $"{where} names \"{name}\" without AsIs.Wrap: {text}";
    }

    public void ReadChat(NetMessage message)
    {
        if (message.Name != ChatService.Channel)
            return;
        foreach (var line in Json.Read<ChatService.Batch>(message.Text)!.lines)
            if (line.from.Length == 0)
                Read(line.text, "News");
    }

    public void ReadLogbooks()
    {
        foreach (var captain in Live.All<CaptainProfile>())
            Learn(captain.GuildTag);
        foreach (var captain in CaptainRegistry.All)
        {
            var newest = captain.Profile.logbook.FirstOrDefault();
            var known = read.GetValueOrDefault(captain);
            foreach (var entry in captain.Profile.logbook.TakeWhile(entry => entry != known))
                Read(entry.text, "A logbook");
            read[captain] = newest;
        }
    }

    /// Once: the sea must still be taken down, or every test after this one fails too.
    public void Fails()
    {
        var found = fault;
        fault = null;
        Assert.True(found == null, found);
    }

    [GeneratedRegex("\uE000[^\uE001]*\uE001")]
    private static partial Regex Marked { get; }
}
