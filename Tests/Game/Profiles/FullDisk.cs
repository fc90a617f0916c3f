using System.Reflection;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

/// A store that can still be read.
public class FullDisk : DispatchProxy
{
    IProfileStore store = null!;

    public static IProfileStore Before(IProfileStore store)
    {
        var full = Create<IProfileStore, FullDisk>();
        ((FullDisk)(object)full).store = store;
        return full;
    }

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        if (method!.Name.StartsWith("Save") || method.Name.StartsWith("Append")) throw new IOException("No space left on device");
        try { return method.Invoke(store, arguments); }
        catch (TargetInvocationException e) { throw e.InnerException!; }
    }
}
