using System.Diagnostics.CodeAnalysis;

namespace Harrowdeep.Engine;

/// What can be destroyed: scene objects, components, assets made at run time.
/// `if (thing)` is false for null and for destroyed alike. `?.`, `??` and `is null` do not know about destruction:
/// use OrNull() in front of them.
public abstract class Thing
{
    public bool IsDestroyed { get; private protected set; }

    public static implicit operator bool([NotNullWhen(true)] Thing? thing) => thing is { IsDestroyed: false };
}

public static class ThingExtensions
{
    /// The thing, or a plain null when it is destroyed.
    public static T? OrNull<T>(this T? thing)
        where T : Thing => thing ? thing : null;
}
