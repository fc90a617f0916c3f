namespace Harrowdeep.Engine;

/// A partial property that the server writes and clients read. `void On<Name>Changed(old, now)` hears its changes.
[AttributeUsage(AttributeTargets.Property)]
public sealed class NetValueAttribute(NetAudience readers = NetAudience.Everyone) : Attribute
{
    public NetAudience Readers { get; } = readers;

    /// Longer texts are cut to this many bytes of UTF-8, at a character.
    public int MaxBytes { get; set; } = int.MaxValue;
}

/// Whom a value or a client call is for.
public enum NetAudience : byte
{
    /// Every client that sees the object.
    Everyone,
    Owner,
}
