using System.Text.RegularExpressions;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Updates;

namespace Harrowdeep.UI;

/// What a player reads when he is refused or something fails: what he can do now. Servers and this program's own network code
/// speak in short words, which stay as they are on the wire and in the log.
public static partial class Refusals
{
    const string Closed = "The harbour office is closed. Try again in a minute.";
    const string Troubled = "The harbour office has a problem. Try again in a minute.";
    const string Unreachable = "The harbour office can't be reached. Check your internet connection.";
    const string Unsafe = "This server can't be joined safely. Tell the people who run it.";
    const string Unready = "This sea can't take captains aboard just now. Tell the people who run it.";
    const string Outdated = "This game and the server are of different versions. Close the game and start it again.";
    const string OutdatedForGood = "This game and the server are of different versions. Everybody needs the same one.";

    // csharpier-ignore
    static readonly (string Begins, string Says)[] all =
    [
        ("invalid session",                                 ProfileService.SignInAgain),
        ("Sign in failed",                                  ProfileService.SignInAgain),
        ("still docked at",                                 "Your ship is still at anchor in another sea. Try again in a minute."),
        ("forbidden",                                       Unready),
        ("profile missing",                                 Unready),
        (Outdated,                                          Outdated),
        ("unknown op",                                      Outdated),
        ("bad ",                                            Outdated),
        ("The server speaks another language",              Outdated),
        ("The harbour office is closed (bad certificate)",      Unsafe),
        ("The harbour office is too far away",              Unsafe),
        ("The sea server's certificate can't be used",             Unsafe),
        ("The harbour office is closed (HostNotFound)",     Unreachable),
        ("The harbour office is closed (TryAgain)",         Unreachable),
        ("The harbour office is closed (NetworkUnreach",    Unreachable),
        ("The harbour office is closed (HostUnreach",       Unreachable),
        ("The harbour office is closed (",                  Closed),
    ];

    /// Until when a captain is banned, and what an operator wrote about it.
    [GeneratedRegex("(?<=^This captain is banned until )[0-9: -]+(?= UTC)|(?<=^This captain is banned.* Reason: ).+$")]
    private static partial Regex OfBans { get; }

    /// Most refusals are sentences for players already. What begins with a small letter never is.
    public static string ForPlayers(string sent)
    {
        foreach (var (begins, says) in all)
            if (sent.StartsWith(begins, StringComparison.Ordinal))
                return says == Outdated && PatchHost.Find() == null ? OutdatedForGood : says; // no start of it would bring a newer one
        sent = OfBans.Replace(sent, static part => AsIs.Wrap(part.Value));
        return sent.Length > 0 && char.IsAsciiLetterLower(sent[0]) ? Troubled : sent;
    }
}
