namespace Harrowdeep.Engine;

/// Makes its scene object one that all peers share: an id, an owner, and the clients that see it.
public sealed class NetObject : Component
{
    static readonly List<ulong> gone = []; // while it is hidden from them

    /// Clients that should see it; who has it already is the server's book-keeping in KnownBy.
    HashSet<ulong> shownTo = [];
    internal List<Sight> KnownBy = [];
    internal NetComponent[] Parts = [];
    internal NetPose? Pose;
    internal NetTemplate? Template;
    internal NetWorld? World;
    internal bool IsChanged;

    /// The same on every peer, never used twice; 0 while not spawned.
    public ulong Id { get; internal set; }

    /// The client that may call it; 0 is the server and a host's own client. Stays after the owner has left.
    public ulong OwnerId { get; internal set; }

    public bool IsSpawned { get; internal set; }
    public bool IsPlayer { get; internal set; }
    public bool IsOwner => IsSpawned && OwnerId == World!.LocalClient;
    public bool IsLocalPlayer => IsPlayer && IsOwner;

    /// Stays at sea when its owner's connection ends.
    public bool OutlivesOwner { get; set; }

    /// Decides whether a client gets to see the object when one of the two is new. The owner always does.
    public Func<ulong, NetObject, bool>? VisibleTo { get; set; }

    /// A spawned object, or null.
    public static NetObject? Find(ulong id) => NetWorld.Current?.Find(id);

    /// The ship of a connected client.
    public static NetObject? PlayerOf(ulong client) => NetWorld.Current?.PlayerOf(client);

    /// Shares the object; the server alone can. Clients learn of it at the end of the tick, as it is then.
    public void Spawn(ulong owner = 0) => Server.Spawn(this, owner, false);

    public void SpawnAsPlayer(ulong client) => Server.Spawn(this, client, true);

    /// Ends the object on every peer.
    public void Despawn()
    {
        if (IsSpawned)
            Server.Despawn(this);
    }

    public bool IsShownTo(ulong client) => client == 0 || shownTo.Contains(client);

    public void Show(ulong client)
    {
        if (IsSpawned && Server.IsConnected(client) && shownTo.Add(client))
            Server.SightChanged(this, client);
    }

    public void Hide(ulong client)
    {
        if (shownTo.Remove(client))
            Server.SightChanged(this, client);
    }

    /// Hides it from all clients of whom that is true.
    public void HideFrom(Predicate<ulong> isGone)
    {
        foreach (var client in shownTo)
            if (isGone(client))
                gone.Add(client);
        foreach (var client in gone)
            Hide(client);
        gone.Clear();
    }

    /// Finds the components that take part.
    internal void Gather()
    {
        Parts = [.. Object.Components.OfType<NetComponent>().Where(part => part)];
        foreach (var part in Parts)
            part.Join(this);
        Pose = Object.Get<NetPose>();
    }

    internal void Forget(Predicate<ulong> hasLeft)
    {
        shownTo.RemoveWhere(hasLeft);
        KnownBy.RemoveAll(sight => hasLeft(sight.Client.Id));
    }

    /// The end of the scene, or of the object itself, ends it on the network too.
    protected override void OnDestroy() => World?.Gone(this);

    protected override void OnCopied()
    {
        Id = 0;
        OwnerId = 0;
        IsSpawned = false;
        IsPlayer = false;
        IsChanged = false;
        World = null;
        (shownTo, KnownBy, Parts) = ([], [], []);
    }

    NetWorld Server =>
        (World ?? NetWorld.Current) is { IsServer: true } world
            ? world
            : throw new InvalidOperationException($"Only a running server decides about {Name}");
}

/// A client that has the object, and the tick in which it got it.
readonly record struct Sight(NetClient Client, long Since);
