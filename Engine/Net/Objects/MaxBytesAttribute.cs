namespace Harrowdeep.Engine;

/// The longest text a call takes here, in bytes of UTF-8.
[AttributeUsage(AttributeTargets.Parameter)]
public sealed class MaxBytesAttribute(int count) : Attribute
{
    public int Count { get; } = count;
}
