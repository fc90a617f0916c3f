using System.ComponentModel;

namespace Harrowdeep.Engine;

/// A component with values and calls that all peers share. The source generator writes the members marked as such.
public abstract class NetComponent : Component
{
    /// For [NetValue(Owner)] and [ClientCall(Owner)].
    protected const NetAudience Owner = NetAudience.Owner;

    NetObject? net;

    /// Values that clients do not know yet, one bit each.
    internal ulong Changed;

    public NetObject Net => net ??= Object.GetOrAdd<NetObject>();
    public bool IsSpawned => net is { IsSpawned: true };
    public bool IsOwner => net is { IsOwner: true };
    public ulong OwnerId => Net.OwnerId;

    /// This process runs as a server or host.
    public bool IsServer => (net?.World ?? NetWorld.Current) is { IsServer: true };

    /// This process decides about the object: the server, or anyone while it is not spawned.
    public bool HasAuthority => net is not { IsSpawned: true } || net.World!.IsServer;

    /// The object is shared from now on; on a client its values can be read already.
    protected virtual void OnSpawn() { }

    protected virtual void OnDespawn() { }

    internal void Spawned() => Guard.Run(static c => c.OnSpawn(), this, GetType().Name + ".OnSpawn");

    internal void Despawned() => Guard.Run(static c => c.OnDespawn(), this, GetType().Name + ".OnDespawn");

    internal void Join(NetObject to) => net = to;

    protected override void OnCopied()
    {
        Changed = 0;
        NetForgetLists();
    }

    // What generated members use.

    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual NetType? NetType => null;

    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void NetWriteValue(int value, NetWriter to, bool isWhole) { }

    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual void NetReadValue(int value, ref NetReader from) { }

    /// Runs the handler, unless the arguments are malformed.
    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual bool NetServerCall(int call, ref NetReader arguments, in Caller caller) => false;

    [EditorBrowsable(EditorBrowsableState.Never)]
    public virtual bool NetClientCall(int call, ref NetReader arguments) => false;

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected virtual void NetForgetLists() { }

    /// Stores a value; true when it is a change that handlers should hear of.
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool NetSet<T>(ref T field, T value, int number)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return false;
        if (IsSpawned)
            NetTouch(number);
        field = value;
        return IsSpawned;
    }

    /// Notes a change of a spawned object's value.
    internal void NetTouch(int number)
    {
        if (net is { IsSpawned: true })
            net.World!.ValueChanged(this, number);
    }

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected void NetFault(string handler, Exception fault) => Guard.Report($"{GetType().Name}.{handler}", fault);

    /// For a developer's call that runs in this process.
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool NetAllowsDeveloper(int call) => NetWorld.AllowsDeveloper(0, NetType!.ServerCalls[call]);

    /// Where the arguments go; null when this client may not call.
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetWriter? NetCallServer(int call) => IsOwner ? net!.World!.BeginServerCall(this, call) : null;

    /// Where the arguments go; null when nobody is there to hear them.
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetWriter? NetCallClients(int call, NetAudience hearers) =>
        !IsSpawned ? null
        : hearers == NetAudience.Everyone ? net!.World!.BeginClientCall(this, call, NetWorld.AllClients)
        : NetCallClient(call, new ToClient(net!.OwnerId));

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected NetWriter? NetCallClient(int call, ToClient to) =>
        IsSpawned && to.Id != 0 ? net!.World!.BeginClientCall(this, call, to.Id) : null;

    /// Whether a client call runs in this process too: on a host, or for an object of its own where somebody plays.
    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool NetHears(NetAudience hearers) => NetHears(new ToClient(hearers == NetAudience.Everyone ? 0 : OwnerId));

    [EditorBrowsable(EditorBrowsableState.Never)]
    protected bool NetHears(ToClient to) =>
        IsSpawned ? to.Id == 0 && net!.World!.HasOwnClient : NetWorld.Current is not { IsServer: true, HasOwnClient: false };
}
