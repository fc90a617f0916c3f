namespace Harrowdeep.Engine;

/// A partial method that the server calls and clients run, as `On<Name>(…)`. A first parameter `ToClient` picks one client.
[AttributeUsage(AttributeTargets.Method)]
public sealed class ClientCallAttribute(NetAudience hearers = NetAudience.Everyone) : Attribute
{
    public NetAudience Hearers { get; } = hearers;
}

/// The one client that a client call is meant for.
public readonly record struct ToClient(ulong Id);
