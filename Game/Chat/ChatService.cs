using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;

namespace Harrowdeep.Chat;

/// The sea server's voice: takes in what captains say, and hands it to those whom it concerns.
public sealed partial class ChatService : Component
{
    /// Where a line belongs.
    public enum Ch
    {
        General,
        GuildSearch,
        System,
        Guild,
        Whisper,
        Roster,
        Clear,
    }

    /// What a client asks for: a line as it was typed.
    public sealed class Send
    {
        public int ch;
        public string text = "";
    }

    public sealed class Line
    {
        public int ch;
        public string from = ""; // nobody: the game itself speaks
        public string text = "";
        public string to = ""; // a guild's tag, or who is whispered to
        public long t;
        public bool admin;
    }

    public sealed class Batch
    {
        public Line[] lines = [];
    }

    public const string Channel = "qvdr.chat";
    public const int MaxLen = 160;
    const int MostNews = MaxLen + 80; // with who brings them

    const int MostKept = 40; // lines of each public channel
    const int MostInWindow = 6;
    const double Window = 20,
        Pause = 1.5; // seconds

    // While many talk at once, their lines go out together: it is the packets that cost. Clients take more than four for history.
    const double Gather = 0.3;
    internal const int MostTogether = 4;
    const string Slower = "Easy, captain: wait a moment before the next message.";

    static readonly MessageRule rule = new("chat", 6, 12, MostBytes: 2048);

    readonly Queue<Line>[] history = [new(), new(), new()];
    readonly Dictionary<ulong, Queue<double>> spoken = []; // by client: when it was heard lately
    readonly List<Line> waiting = []; // said to everybody, not sent yet
    double nextPost;
    bool isReady;

    static NetSession Session => NetSession.Current;

    public static ChatService? Instance { get; private set; }

    public static long Now => Clock.SettledUnix;

    public static ChatService Create()
    {
        if (Instance)
            return Instance;
        return Scenes.Keep<ChatService>();
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
        if (!isReady)
            return;
        Session.Messages.ForgetOnServer(Channel);
        Session.Connected -= SendHistoryTo;
        Session.Disconnected -= Forget;
    }

    protected override void OnUpdate()
    {
        if (!Session.IsServer)
            return;
        if (!isReady)
            Open();
        else if (waiting.Count > 0 && Clock.Unscaled >= nextPost)
            SendWaiting(Session.Clients);
    }

    void Open()
    {
        isReady = true;
        Session.Messages.HandleOnServer(Channel, rule, OnClientMessage);
        Session.Connected += SendHistoryTo;
        Session.Disconnected += Forget;
    }

    void Forget(ulong client) => spoken.Remove(client);

    void OnClientMessage(NetMessage message)
    {
        var sender = message.From;
        if (!Json.TryRead<Send>(message.Text, out var asked))
        {
            PacketGuard.Strike(sender, "malformed chat packet");
            return;
        }
        if (CaptainOf(sender)?.Captain is not { } captain)
            return;
        var text = Clean(asked!.text);
        if (text.Length == 0)
            return;
        var (name, isAdmin) = (captain.Profile.name, AdminCatalog.ServerIsAdmin(captain.Profile));
        if (text == "/roster")
            Roster(sender);
        else if (text == "/guildsync")
            GuildSync.Now();
        else if (text[0] == '/')
            Command(sender, name, isAdmin, text);
        else
            Say(sender, name, isAdmin, asked.ch, text);
    }

    void Say(ulong sender, string name, bool isAdmin, int channel, string text)
    {
        if (channel is not ((int)Ch.General or (int)Ch.GuildSearch or (int)Ch.Guild))
            return;
        var captain = CaptainOf(sender)!;
        if (channel == (int)Ch.Guild && captain.GuildId.Length == 0)
        {
            Tell(sender, "Join a guild to use the guild chat.");
            return;
        }
        if (!MaySpeak(sender, name))
            return;
        var line = new Line
        {
            ch = channel,
            from = name,
            text = Filter(text),
            t = Now,
            admin = isAdmin,
        };
        if (channel != (int)Ch.Guild)
        {
            Post(line);
            return;
        }
        line.to = captain.GuildTag;
        Log.Info($"Chat [Guild {line.to}] {name}: {line.text}");
        SendTo(GuildClients(captain.GuildId), line);
    }

    /// Whoever is muted or too quick is told so.
    bool MaySpeak(ulong sender, string name)
    {
        if (Blocked(sender, name))
            return false;
        if (RateOk(sender))
            return true;
        Tell(sender, Slower);
        return false;
    }

    /// A refused line does not count.
    bool RateOk(ulong client)
    {
        if (!spoken.TryGetValue(client, out var times))
            spoken[client] = times = new();
        var now = Clock.Unscaled;
        while (times.TryPeek(out var oldest) && now - oldest > Window)
            times.Dequeue();
        if (times.Count >= MostInWindow || times.Count > 0 && now - times.Last() < Pause)
            return false;
        times.Enqueue(now);
        return true;
    }

    public static string Clean(string? text) => PlayersText.OnOneLine(AsIs.Unwrap(text ?? ""), MaxLen);

    /// News of the game for everybody at sea. Names in it come wrapped in `AsIs`: clients translate only what is ours.
    public static void ServerSystem(string text)
    {
        if (Instance && Session.IsServer && PlayersText.News(text, MostNews) is { Length: > 0 } news)
            Instance.Announce(news);
    }

    void Announce(string text) =>
        Post(
            new Line
            {
                ch = (int)Ch.System,
                text = text,
                t = Now,
            }
        );

    /// To everybody. Whoever comes later reads it too.
    void Post(Line line)
    {
        Log.Info($"Chat [{(Ch)line.ch}] {line.from}: {AsIs.Unwrap(line.text)}");
        var kept = history[line.ch];
        kept.Enqueue(line);
        if (kept.Count > MostKept)
            kept.Dequeue();
        waiting.Add(line);
        if (waiting.Count >= MostTogether || Clock.Unscaled >= nextPost)
            SendWaiting(Session.Clients);
    }

    void SendWaiting(IReadOnlyCollection<ulong> clients)
    {
        if (waiting.Count == 0)
            return;
        nextPost = Clock.Unscaled + Gather;
        SendTo(clients, [.. waiting]);
        waiting.Clear();
    }

    void Tell(ulong client, string text) =>
        SendTo(
            [client],
            new Line
            {
                ch = (int)Ch.System,
                text = text,
                t = Now,
            }
        );

    void TellByName(string name, string text)
    {
        if (ClientOf(name, out _) is { } client)
            Tell(client, text);
    }

    void Roster(ulong client) =>
        SendTo(
            [client],
            new Line
            {
                ch = (int)Ch.Roster,
                text = string.Join(',', OnlineNames()),
                t = Now,
            }
        );

    void SendHistoryTo(ulong client)
    {
        // The others first: what waits for them is part of the history already.
        SendWaiting([.. Session.Clients.Where(other => other != client)]);
        Line[] lines = [.. history.SelectMany(static kept => kept).OrderBy(static line => line.t)];
        if (lines.Length > 0)
            SendTo([client], lines);
        if (CaptainRegistry.Get(client) is { } captain)
            Log.Info($"Chat: {captain.Profile.name} joined");
    }

    static void SendTo(IReadOnlyCollection<ulong> clients, params Line[] lines)
    {
        if (clients.Count > 0)
            Session.Messages.ToClients(clients, Channel, Json.Write(new Batch { lines = lines }));
    }

    /// The captain on a client's ship.
    public static CaptainProfile? CaptainOf(ulong client) => (NetObject.PlayerOf(client).OrNull()?.Get<CaptainProfile>()).OrNull();

    /// The client of a captain at sea, in whatever case the name is written; `exact` is how the captain writes it.
    public static ulong? ClientOf(string name, out string exact)
    {
        foreach (var client in Session.Clients)
            if (CaptainOf(client)?.CaptainName is { Length: > 0 } own && IsSame(own, name))
            {
                exact = own;
                return client;
            }
        exact = name;
        return null;
    }

    public static List<string> OnlineNames() =>
        [
            .. Session
                .Clients.Select(static client => CaptainOf(client)?.CaptainName ?? "")
                .Where(static name => name.Length > 0)
                .Order(StringComparer.OrdinalIgnoreCase),
        ];

    public static List<ulong> GuildClients(string guild) =>
        guild.Length == 0 ? [] : [.. Session.Clients.Where(client => CaptainOf(client)?.GuildId == guild)];

    /// Lines are cleaned, so names with two blanks in a row are written with one.
    static bool IsSame(string name, string typed) =>
        string.Equals(PlayersText.Blanks.Replace(name, " "), typed, StringComparison.OrdinalIgnoreCase);
}
