namespace Harrowdeep.Engine;

/// Beside [ServerCall]: runs only where developers may do as they like.
/// A refusal is silent, or logged as this text, with {0} for the client.
[AttributeUsage(AttributeTargets.Method)]
public sealed class DeveloperOnlyAttribute(string? refusal = null) : Attribute
{
    public string? Refusal { get; } = refusal;
}
