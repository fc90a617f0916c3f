namespace Harrowdeep.Events;

/// The islands as a captain's own game knows them.
public sealed partial class GuildIslands
{
    public const string Channel = "qvdr.isle",
        OrderChannel = "qvdr.isle.cmd";
    const float AtStand = 3,
        Reach = 500;

    double liveAt;

    /// What the server told last; null before the first time.
    public static IsleMessage? Live { get; private set; }

    /// Whenever the server has told how the islands stand.
    public static event Action? LiveChanged;

    /// The server's clock now, in whole seconds since 1970; 0 before it has told anything.
    public static long LiveNow => Live is { } live && Instance.OrNull() is { } own ? live.now + (long)(Clock.Real - own.liveAt) : 0;

    void Listen()
    {
        Live = null;
        Session.Messages.HandleOnClient(Channel, OnMessage);
    }

    void OnMessage(NetMessage message)
    {
        try
        {
            if (Json.Read<IsleMessage>(message.Text) is { } told)
                Hear(told);
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or FormatException or InvalidOperationException)
        {
            Log.Warning($"Guild island message unreadable: {e.Message}");
        }
    }

    internal void Hear(IsleMessage told)
    {
        Live = told;
        liveAt = Clock.Real;
        LiveChanged?.Invoke();
    }

    /// An order for one of the guild's stands; the server's answer comes as a notice.
    public static void SendCommand(string isle, string slot, string action, string type = "")
    {
        if (!Session.IsClient)
            return;
        var order = new IsleCommand
        {
            isle = isle,
            slot = slot,
            action = action,
            type = type,
        };
        Session.Messages.ToServer(OrderChannel, Json.Write(order));
    }

    /// The guild that holds the island on whose stand a place lies; else empty.
    public static string TowerGuildAt(Vector3 place) => Instance.OrNull()?.StandAt(place)?.Island.ownerGuildId ?? "";

    /// The island round a place, as far as its towers may stand from its keep.
    public static IsleState? Around(Vector3 place)
    {
        var (nearest, least) = ((IsleState?)null, Reach * Reach);
        foreach (var island in Live?.islands ?? [])
        {
            var away = Vector2.DistanceSquared(new(place.X, place.Z), new(island.keepX, island.keepZ));
            if (away < least)
                (nearest, least) = (island, away);
        }
        return nearest;
    }

    /// How far a new tower has risen there, 0 to 1; below 0 none is being built.
    public static float BuildProgressAt(Vector3 place)
    {
        if (Instance.OrNull() is not { } own || own.StandAt(place) is not { Tower: { IsRising: true } tower })
            return -1;
        return Math.Clamp(1 - (float)((tower.buildEndsAt - LiveNow) / own.BuildSeconds(tower.role)), 0, 1);
    }

    (IsleState Island, IsleTowerState? Tower)? StandAt(Vector3 place)
    {
        foreach (var island in Live?.islands ?? [])
        {
            if (Def(island) is not { } def || RegionOf(def) is not { } region)
                continue;
            foreach (var stand in def.slots)
                if (IsAt(place, region.offset.X + stand.x, region.offset.Z + stand.z))
                    return (island, TowerOn(island, stand.id));
        }
        return null;
    }

    static bool IsAt(Vector3 place, float x, float z) => Vector2.DistanceSquared(new(place.X, place.Z), new(x, z)) <= AtStand * AtStand;

    static IsleTowerState? TowerOn(IsleState island, string stand)
    {
        foreach (var tower in island.towers)
            if (tower.slot == stand)
                return tower;
        return null;
    }
}
