/*
 * Drives the chat panel as a player would and judges it by the text left on the screen. Play picks
 * one script by `--chat-role`: Admin and Banned run in two clients at once and keep in step only
 * by reading each other's lines, while Alone needs no partner. Scripts send a line, wait for it
 * through Heard or Reads, take a copy of the visible text and a picture, then call Finish. The
 * waits give up quietly, so the verdict rests on that text and not on a wait having ended well.
 */
using Harrowdeep.UI.Chat;

namespace Harrowdeep.Tools.Probes;

/// Chats. Alone with itself, or in two clients of one sea: "a", an admin, whispers to "b", calls him, bans him and forgives him.
public sealed class ChatProbe : Probe
{
    /// <summary>
    /// Each try lasts a second, so "a" looks for a partner for about 40 seconds.
    /// </summary>
    const int Tries = 40;
    const double Look = 0.5;

    static ChatHud Chat => ChatHud.Instance!;

    protected override string NoShip => "no ship or chat";

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        if (!ChatHud.Instance)
        {
            Finish(false, NoShip);
            yield break;
        }
        yield return Wait.ForReal(3);
        yield return Wait.For(
            CommandLine.Get("--chat-role") switch
            {
                "a" => Admin(),
                "b" => Banned(),
                _ => Alone(),
            }
        );
    }

    IEnumerator<Wait> Alone()
    {
        Chat.Send("Fair winds from the probe");
        // Sent with no pause after the first, so that the rate limit has something to refuse: the
        // verdict wants this line absent and "wait a moment" present.
        Chat.Send("second line too fast");
        yield return Wait.For(Heard("Fair winds"));
        Chat.Send("this is shit");
        yield return Wait.For(Heard("this is"));
        Chat.Send($"/w {Captain.CaptainName} a quiet word");
        yield return Wait.For(Heard("a quiet word"));
        var log = Chat.Visible;
        yield return Wait.For(Snap("01_general", 0.2));
        var hello = log.Contains("Fair winds from the probe");
        var isLimited = !log.Contains("second line too fast") && log.Contains("wait a moment");
        // Both halves are needed: a line that never showed up would also lack the bad word.
        var isFiltered = log.Contains("****") && !log.Contains("shit");
        var isWhispered = log.Contains("a quiet word");
        Finish(
            hello && isLimited && isFiltered && isWhispered,
            $"captain {Captain.CaptainName}; hello {hello}, rate limit {isLimited}, filter {isFiltered}, whisper {isWhispered}; lines {Chat.Lines}"
        );
    }

    IEnumerator<Wait> Admin()
    {
        string? other = null;
        for (var i = 0; i < Tries && other == null; i++)
        {
            Chat.DebugType("hello @");
            yield return Wait.ForReal(1);
            other = Chat.Suggestions.FirstOrDefault();
        }
        yield return Wait.For(Snap("a_01_mention_list", 0.1));
        // Empties the input on both paths, before the missing partner ends the script.
        Chat.DebugType("");
        if (other == null)
        {
            Finish(false, "no other captain in the @ list");
            yield break;
        }
        Chat.Send($"/w {other} a quiet word for you");
        yield return Wait.For(Heard("a quiet word for you"));
        Chat.Send($"ahoy @{other}, over here");
        yield return Wait.ForReal(4);
        Chat.Send($"/ban {other} 1");
        // These eight seconds are the window in which "b" must read of his ban and try to speak; a
        // shorter wait could lift the ban before his line goes out.
        yield return Wait.ForReal(8);
        Chat.Send($"/unban {other}");
        yield return Wait.For(Heard("chat ban is lifted"));
        var log = Chat.Visible;
        yield return Wait.For(Snap("a_02_after", 0.1));
        var (isBanned, isForgiven) = (log.Contains("banned from chat"), log.Contains("chat ban is lifted"));
        Finish(
            isBanned && isForgiven,
            $"a {Captain.CaptainName} found {other} in the @ list; ban confirmed {isBanned}, unban {isForgiven}"
        );
    }

    IEnumerator<Wait> Banned()
    {
        // Ninety seconds outlast the 40 tries that "a" may spend finding this captain.
        yield return Wait.For(Reads("a quiet word for you", 90));
        yield return Wait.For(Snap("b_01_whisper", 0.2));
        yield return Wait.For(Reads("over here", 20));
        yield return Wait.For(Snap("b_02_mention", 0.1));
        yield return Wait.For(Reads("banned you", 20));
        Chat.Send("may I speak?");
        yield return Wait.For(Heard("You are banned from chat"));
        var log = Chat.Visible;
        yield return Wait.For(Snap("b_03_banned", 0.1));
        var isGreen = log.Contains("a quiet word for you") && log.Contains("#6DF58A");
        var isCalled = log.Contains("over here");
        var isSilent = log.Contains("You are banned from chat") && !log.Contains(": may I speak?");
        Finish(
            isGreen && isCalled && isSilent && Chat.Shakes > 1,
            $"b {Captain.CaptainName}: green whisper {isGreen}, mention {isCalled}, shakes {Chat.Shakes}, ban stops lines {isSilent}"
        );
    }

    /// The next line goes out when the sea takes one again: it counts from when it heard the last, and that may be late.
    static IEnumerator<Wait> Heard(string line)
    {
        yield return Wait.For(Reads(line, 10));
        yield return Wait.ForReal(1.8);
    }

    static IEnumerator<Wait> Reads(string text, double patience)
    {
        // Looks before it waits, so text already on screen costs no time. A patience of 10 gives
        // at most 20 waits of half a second, and running out raises no error.
        for (var waited = 0.0; waited < patience && !Chat.Visible.Contains(text); waited += Look)
            yield return Wait.ForReal(Look);
    }
}
