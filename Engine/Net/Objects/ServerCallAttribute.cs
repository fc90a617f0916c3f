namespace Harrowdeep.Engine;

/// A partial method that the owner's client calls and the server runs, as `On<Name>(in Caller, …)`.
/// The game's flood guard is asked first; a call without a key is not guarded.
[AttributeUsage(AttributeTargets.Method)]
public sealed class ServerCallAttribute(string? key = null, float rate = 0, float burst = 0) : Attribute
{
    public string? Key { get; } = key;
    public float Rate { get; } = rate;
    public float Burst { get; } = burst;
}

/// Who sent a server call.
public readonly record struct Caller(ulong Client);
