using Harrowdeep.Balance;
using Harrowdeep.Chat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Events;

/// News on their way to the clients.
public sealed partial class EventManager
{
    const int FarthestNews = 2; // regions' first numbers apart
    public const string HarbourMaster = "Harbour master"; // over all that operators write

    /// What a captain who joins late must know, one function for each that has something to tell.
    public static List<Func<IEnumerable<EventNotice>>> ExtraSnapshots { get; } = [];

    /// To everybody at sea; nothing before the sea is ready.
    public static void Send(EventNotice notice)
    {
        if (Instance is { isReady: true })
            Broadcast(notice);
    }

    /// What is to be read stands in the chat, too, under its name unless it begins with that.
    public static void Broadcast(EventNotice notice)
    {
        if (notice.text.Length > 0 && notice.kind is not ("progress" or "poster" or "tunables"))
            ChatService.ServerSystem(Headed(notice));
        if (Session.IsServer)
            Session.Messages.ToAll(Channel, Json.Write(notice));
    }

    /// "Jolly Roger Day: Freedom has set sail…", but "Jolly Roger Day is over…".
    static string Headed(EventNotice notice)
    {
        var name = notice.name.TrimEnd('!');
        return notice.text.StartsWith(name) ? notice.text : $"{name}: {notice.text}";
    }

    /// News for the captains in and round a region.
    public static void AnnounceNear(string zone, string name, string text)
    {
        if (!Session.IsServer)
            return;
        ulong[] near = [.. Session.Clients.Where(client => client != 0 && IsNear(client, MapMajor(zone)))];
        Log.Info($"Announce near {zone} to {near.Length} captain(s): {text}");
        if (near.Length == 0)
            return;
        var notice = new EventNotice
        {
            kind = "announce",
            name = name,
            text = text,
            zone = zone,
        };
        Session.Messages.ToClients(near, Channel, Json.Write(notice));
    }

    static bool IsNear(ulong client, int major) =>
        NetObject.PlayerOf(client).OrNull() is { } ship
        && SeaWorld.ZoneAt(ship.Position) is { } region
        && Math.Abs(MapMajor(region.code) - major) <= FarthestNews;

    /// 3 of "3-2"; 0 where there is none.
    public static int MapMajor(string code) => int.TryParse(code.AsSpan(0, Math.Max(0, code.IndexOf('-'))), out var major) ? major : 0;

    /// The countdown in a definition's announcement.
    public static string Fill(string text, double seconds) => text.Replace("{s}", $"{Math.Round(seconds):0}");

    void SendSnapshotTo(ulong client)
    {
        if (client == 0 || !Session.IsServer)
            return;
        Tell(TunablesNotice());
        foreach (var run in LiveRuns)
            Tell(run.Notice("snapshot"));
        foreach (var notices in ExtraSnapshots)
        foreach (var notice in notices())
            Tell(notice);
        if (restartAt > Clock.Real)
            Tell(RestartNotice());
        foreach (var notice in EventPoster.Notices)
            Tell(notice);

        void Tell(EventNotice notice) => Session.Messages.ToClient(client, Channel, Json.Write(notice));
    }

    EventNotice RestartNotice() =>
        new()
        {
            kind = "restart",
            name = HarbourMaster,
            text = "The sea server restarts for an update. Your progress is saved; you rejoin automatically.",
            secondsLeft = (float)Math.Max(0, restartAt - Clock.Real),
        };

    static EventNotice TunablesNotice() => new() { kind = "tunables", zone = ServerTunables.ToJson() };
}
