namespace Harrowdeep.Engine;

/// One value or call as all peers must know it.
public readonly record struct NetMember(
    string Signature,
    bool IsOwnerOnly = false,
    string? Key = null,
    float Rate = 0,
    float Burst = 0,
    bool IsDeveloperOnly = false,
    string? Refusal = null
);

/// What all peers must agree on about one type of networked component. Written by the source generator.
public sealed class NetType(string name, NetMember[] values, NetMember[] serverCalls, NetMember[] clientCalls)
{
    public string Name { get; } = name;
    internal readonly NetMember[] Values = values,
        ServerCalls = serverCalls,
        ClientCalls = clientCalls;

    /// One bit a value.
    internal readonly ulong OwnerOnly = Bits(values, true),
        Public = Bits(values, false);

    /// The place among all types, the same on every peer.
    internal uint Number;

    static ulong Bits(NetMember[] values, bool isOwnerOnly)
    {
        ulong bits = 0;
        for (var i = 0; i < values.Length; i++)
            if (values[i].IsOwnerOnly == isOwnerOnly)
                bits |= 1UL << i;
        return bits;
    }
}
