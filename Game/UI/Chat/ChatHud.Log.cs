/*
 * Takes chat lines from the server, keeps them in ChatLog and writes the open tab as one rich
 * text. OnMessage reads a batch, Take carries out its orders and passes the other lines through
 * Add and Count, and Render then draws once for the whole batch. Tell's result stays in
 * Entry.Shown until Retell drops it. Local brings in the client's own notices by the same way,
 * without the server.
 */
using System.Text;
using Harrowdeep.Captains;
using Harrowdeep.Chat;
using Harrowdeep.UI.Settings;
using static Harrowdeep.Chat.ChatService;

namespace Harrowdeep.UI.Chat;

/// The lines that come, and how they look.
public sealed partial class ChatHud
{
    const string Time = "#A9B4BE",
        Game = "#9FE3EE",
        Guild = "#B9A6FF",
        Captain = "#FFD98A",
        Admin = "#7FE0D0",
        Called = "#FFE96A",
        Whispered = "#6DF58A",
        Whispering = "#A8E6B4";

    readonly StringBuilder text = new();

    /// The log as it is shown, with its tags.
    public string Visible => log.Text;

    static bool HasGuild => CaptainProfile.Local.OrNull()?.GuildId is { Length: > 0 };

    /// <summary>
    /// What cannot be read as a batch, or has no lines, is dropped and changes nothing.
    /// </summary>
    void OnMessage(NetMessage message)
    {
        if (Json.TryRead<ChatService.Batch>(message.Text, out var batch) && batch!.lines != null)
            Take(batch);
    }

    internal void Take(ChatService.Batch batch)
    {
        // Asked for again because the owner, made of user and address, may have changed since the
        // panel was made; ChatLog.Of then starts an empty log.
        lines = ChatLog.Of(Owner);
        // The sea tells whoever comes what was said lately. After a lost connection most of it is known.
        var isAgain = isFresh;
        // Only the first batch after the panel was made is checked for known lines. Later, the
        // same words said twice within one second are both kept.
        isFresh = false;
        foreach (var line in batch.lines)
            if (line.ch == (int)Ch.Clear)
                lines.Clear();
            else if (line.ch == (int)Ch.Roster)
                SetRoster(line.text);
            else if (!isAgain || !lines.IsKnown(line))
                Add(line, batch.lines.Length <= MostTogether);
        Render();
    }

    /// <summary>
    /// A batch larger than MostTogether counts as history, so old whispers and mentions in it do
    /// not shake the panel.
    /// </summary>
    void Add(ChatService.Line line, bool isNews)
    {
        lines.Add(line, tab);
        Count(line);
        if (isNews && MyName.Length > 0 && !IsMine(line) && (line.ch == (int)Ch.Whisper || Mentions(line.text)))
            Shake();
    }

    void Count(ChatService.Line line)
    {
        Lines++;
        lastActivity = Clock.Unscaled;
        if (isCollapsed && !(MyName.Length > 0 && IsMine(line)))
            Unread++;
    }

    /// A line of this client's own.
    void Local(string said)
    {
        var line = new ChatService.Line
        {
            ch = (int)Ch.System,
            text = said,
            t = Now,
        };
        // Leaves ChatLog's newest time alone: with a client clock that runs ahead, server lines
        // would otherwise pass as known after a reconnect.
        lines.AddLocal(line, tab);
        Count(line);
        Render();
    }

    /// <summary>
    /// Without a profile MyName is empty and would equal the empty sender of the game's own lines,
    /// so Add and Count check its length first.
    /// </summary>
    static bool IsMine(ChatService.Line line) => string.Equals(line.from, MyName, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// With an empty name, any "@" would count as a mention.
    /// </summary>
    static bool Mentions(string text) => MyName.Length > 0 && text.Contains("@" + MyName, StringComparison.OrdinalIgnoreCase);

    void Show(int to)
    {
        // Needs the tabs to be built: with none, the upper bound is -1 and Math.Clamp throws.
        tab = Math.Clamp(to, 0, tabs.Count - 1);
        Render();
    }

    /// Every line anew: in another language, or for another reader.
    void Retell()
    {
        // The kept texts depend on the language and on the reader's name. Resetting fitted makes
        // the next Fit lay the tabs again, as their widths follow the translated captions.
        lines.ForgetShown();
        fitted = default;
        Render();
    }

    void OnGuildChanged(CaptainProfile captain)
    {
        if (captain == CaptainProfile.Local)
            Render();
    }

    void Render()
    {
        // Before the captions are written, so that the open tab shows no dot.
        lines.HasRead(tab);
        for (var i = 0; i < tabs.Count; i++)
        {
            var (face, caption) = tabs[i];
            var isGuild = i == (int)Ch.Guild;
            face.Colour = UiStyle.Fill(i == tab ? UiStyle.Kind.Selected : UiStyle.Kind.Normal);
            caption.Text = L10n.T(TabNames[i]) + (!isGuild && lines.HasNews(i) ? " •" : "");
            caption.Colour = isGuild && !HasGuild ? asleep : UiStyle.ButtonText;
        }
        text.Clear();
        // Each entry is told once and then reused; a whisper that stands in two tabs shares one
        // entry.
        foreach (var entry in lines.Lines(tab))
            text.Append(text.Length > 0 ? "\n" : "").Append(entry.Shown ??= Tell(entry.Line));
        if (tab == (int)Ch.Guild && !HasGuild)
            text.Append(text.Length > 0 ? "\n" : "")
                .Append($"<color={Time}>{KeyHint.Own("Join a guild to use the guild chat (Guild window, G).", Bind.Guild)}</color>");
        log.Text = text.ToString();
        LayLog();
    }

    static string Tell(ChatService.Line line)
    {
        var (from, to, said) = (Esc(line.from), Esc(line.to), Esc(line.text));
        var name = $"<color={(line.admin ? Admin : Captain)}><b>{from}</b></color>: ";
        // FromUnixTimeSeconds throws for times beyond the year 9999, hence the upper bound.
        var at = DateTimeOffset.FromUnixTimeSeconds(Math.Clamp(line.t, 0, 253402300799)).LocalDateTime;
        // The first match wins. A whisper stays a whisper even if it mentions the reader, and one
        // sent to oneself reads as "From". Game lines have no sender and come before mentions; a
        // guild line with a mention is shown as a mention.
        return $"<color={Time}>{at:HH:mm}</color> "
            + line switch
            {
                { ch: (int)Ch.Whisper } when IsMine(line) && !string.Equals(line.to, MyName, StringComparison.OrdinalIgnoreCase) =>
                    $"<color={Whispering}>{L10n.F("To {0}:", to)} {said}</color>",
                { ch: (int)Ch.Whisper } => $"<color={Whispered}><b>{L10n.F("From {0}:", from)}</b> {said}</color>",
                { from: "" } => $"<color={Game}>{Esc(PieceTranslator.News(line.text))}</color>",
                _ when Mentions(line.text) => $"{name}<color={Called}><b>{said}</b></color>",
                { ch: (int)Ch.Guild } => $"<color={Guild}><b>[{to}] {from}</b></color>: {said}",
                _ => name + said,
            };
    }

    /// Players' words bring no tags and no marks of their own.
    static string Esc(string? written) =>
        (written ?? "").Replace('<', '‹').Replace('>', '›').Replace($"{AsIs.Begin}", "").Replace($"{AsIs.End}", "");
}
