/*
 * Carries out the chat lines that begin with a slash, once OnClientMessage has taken out those it
 * answers itself. Command splits off the verb, serves whispers and /who for everybody, and lets
 * only admins go further. Moderate then finds the captain meant and passes the order on. Mutes and
 * bans become entries that Blocked checks before a later line is let through, while a kick acts on
 * the connection at once.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Chat;

/// What begins with a slash.
public sealed partial class ChatService
{
    /// <summary>
    /// The longest mute is 30 days.
    /// </summary>
    const int UsualMute = 30,
        LongestMute = 43200; // minutes
    const int LongestBan = 3650; // days
    const string PlayerHelp = "Commands: /w Name message · /who · @Name to call a captain";
    const string AdminHelp =
        "Admin: /sys text · /mute Name [min] · /unmute Name · /ban Name [days, 0 = for good] · /unban Name · /kick Name · /clear · /mods · /who";

    void Command(ulong sender, string name, bool isAdmin, string text)
    {
        var (verb, rest) = Split(text);
        switch (verb.ToLowerInvariant())
        {
            case "/w" or "/whisper" or "/msg":
                Whisper(sender, name, isAdmin, rest);
                break;
            case "/who":
                Tell(sender, $"At sea: {AsIs.Wrap(string.Join(", ", OnlineNames()))}");
                break;
            // Must stay below the players' commands and above the admins': it catches every other
            // verb from someone who is no admin, so no case below needs a check of its own.
            case var _ when !isAdmin:
                Tell(sender, PlayerHelp);
                break;
            case "/clear":
                ClearAll();
                break;
            case "/mods":
                Tell(sender, ModsText());
                break;
            default:
                // These orders all need an argument. A missing one, an unknown verb or an empty
                // target ends in the help text.
                if (rest.Length == 0 || !Moderate(sender, verb.ToLowerInvariant(), rest))
                    Tell(sender, AdminHelp);
                break;
        }
    }

    void Whisper(ulong sender, string name, bool isAdmin, string rest)
    {
        // The text is also empty when no name was given, so one check covers both mistakes.
        var (to, text) = Target(rest, OnlineNames());
        if (text.Length == 0)
        {
            Tell(sender, "Whisper: /w Name message");
            return;
        }
        // Asked before the receiver is looked up, so a whisper to somebody who is not at sea still
        // counts towards the sender's rate limit.
        if (!MaySpeak(sender, name))
            return;
        if (ClientOf(to, out var exact) is not { } receiver)
        {
            TellNobody(sender, to);
            return;
        }
        var line = new Line
        {
            ch = (int)Ch.Whisper,
            from = name,
            to = exact,
            text = Filter(text),
            t = Now,
            admin = isAdmin,
        };
        Log.Info($"Chat whisper {name} -> {exact}: {line.text}");
        // Sent directly and not through Post, which would keep it in the history for later comers.
        // The sender gets a copy as well, but only one when whispering to himself.
        SendTo(receiver == sender ? [sender] : [sender, receiver], line);
    }

    /// An admin's order about a captain. False when there is no such order.
    bool Moderate(ulong admin, string order, string rest)
    {
        // Comes before the search for a target, because here the whole rest is the message.
        if (order == "/sys")
        {
            Announce(AsIs.Wrap(rest));
            return true;
        }
        // A pardon also reaches those who have left.
        var names = order is "/unmute" or "/unban" ? OnlineNames().Concat(Load().Select(static entry => entry.name)) : OnlineNames();
        var (target, argument) = Target(rest.TrimStart('@'), names);
        if (target.Length == 0)
            return false;
        switch (order)
        {
            case "/mute":
                Mute(admin, target, argument);
                return true;
            case "/ban":
                Ban(admin, target, argument);
                return true;
            case "/kick":
                Kick(admin, target);
                return true;
            case "/unmute":
                ClearMod(target, MuteKind);
                Tell(admin, $"{AsIs.Wrap(target)} can chat again.");
                TellByName(target, "You can chat again.");
                return true;
            case "/unban":
                ClearMod(target, BanKind);
                Tell(admin, $"{AsIs.Wrap(target)}'s chat ban is lifted.");
                TellByName(target, "Your chat ban is lifted.");
                return true;
            default:
                return false;
        }
    }

    void Mute(ulong admin, string target, string argument)
    {
        // No number means 30 minutes; 0 and negative numbers become 1.
        var minutes = Number(argument) is { } given ? Math.Clamp(given, 1, LongestMute) : UsualMute;
        SetMod(target, MuteKind, Now + minutes * 60L, NameOf(admin));
        Tell(admin, $"{AsIs.Wrap(target)} is muted for {minutes} minute(s).");
        TellByName(target, $"An admin muted you in chat for {minutes} minute(s).");
        CaptainRegistry.Record(admin, "chat_mute", $"{target}:{minutes}m");
    }

    void Ban(ulong admin, string target, string argument)
    {
        // Zero days stands for good, and is stored as an until of 0. No number, 0 or a negative
        // one all lead there; "2" gives Now + 172800, and 5000 is cut to 3650. Only chat is
        // barred: the captain stays connected.
        var days = Number(argument) is > 0 and var given ? Math.Min(given, LongestBan) : 0;
        SetMod(target, BanKind, days > 0 ? Now + days * 86400L : 0, NameOf(admin));
        Tell(
            admin,
            days > 0 ? $"{AsIs.Wrap(target)} is banned from chat for {days} day(s)." : $"{AsIs.Wrap(target)} is banned from chat for good."
        );
        TellByName(target, days > 0 ? $"An admin banned you from chat for {days} day(s)." : "An admin banned you from chat for good.");
        CaptainRegistry.Record(admin, "chat_ban", $"{target}:{(days > 0 ? $"{days}d" : "permanent")}");
    }

    void Kick(ulong admin, string target)
    {
        // Works on a connection, so the captain must be at sea, unlike for a mute or a ban.
        if (ClientOf(target, out var exact) is not { } client)
            TellNobody(admin, target);
        else if (client == admin)
            Tell(admin, "You cannot kick yourself.");
        else
        {
            Announce($"{AsIs.Wrap(exact)} was removed from the sea by an admin.");
            CaptainRegistry.Record(admin, "chat_kick", exact);
            CaptainRegistry.Remove(client, "Removed from the sea by an admin.");
        }
    }

    void ClearAll()
    {
        foreach (var kept in history)
            kept.Clear();
        // Lines still waiting would otherwise go out after the clearing and show up again.
        waiting.Clear();
        // Goes around Post, whose history has queues only for the first three channels. The
        // announcement follows last, so that it outlives the clearing and is kept for those who
        // join later.
        SendTo(Session.Clients, new Line { ch = (int)Ch.Clear, t = Now });
        Announce("The chat was cleared by an admin.");
    }

    void TellNobody(ulong client, string name) => Tell(client, $"No captain named {AsIs.Wrap(name)} is at sea.");

    static string NameOf(ulong client) => CaptainOf(client)?.CaptainName ?? "";

    /// <summary>
    /// Reads the first word only, so "10 spam" gives 10. Null for an empty text, for anything that
    /// is no whole number, and for one too large for an int; each caller then takes its own
    /// default.
    /// </summary>
    static int? Number(string text) =>
        int.TryParse(Split(text).First, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// The captain with whom the text begins, and the rest. Names may hold blanks: the longest of those given counts, else the first word.
    static (string Name, string Then) Target(string text, IEnumerable<string> names)
    {
        // Length of the best match so far. With "Red" and "Red Tom" at sea, "Red Tom 10" matches
        // both, 7 beats 3, and the result is "Red Tom" and "10". The blank or end required after a
        // name keeps "Red" from matching "Redbeard". The name returned is spelled as typed, so
        // later comparisons must ignore case.
        var length = 0;
        foreach (var name in names.Select(static name => PlayersText.Blanks.Replace(name, " ")))
            if (
                name.Length > length
                && text.StartsWith(name, StringComparison.OrdinalIgnoreCase)
                && (text.Length == name.Length || text[name.Length] == ' ')
            )
                length = name.Length;
        return length > 0 ? (text[..length], text[length..].TrimStart()) : Split(text);
    }

    static (string First, string Then) Split(string text)
    {
        var end = text.IndexOf(' ');
        return end < 0 ? (text, "") : (text[..end], text[(end + 1)..]);
    }
}
