/*
 * Wraps an IProfileStore in a proxy whose writes fail with an IOException while other calls reach
 * the real store.
 */
using System.Reflection;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

/// A store that can still be read, but takes nothing more: from nobody, or for one captain.
public class FullDisk : DispatchProxy
{
    IProfileStore store = null!;
    string? captain;

    public static IProfileStore Before(IProfileStore store, string? captain = null)
    {
        // Create returns an object that is both the interface and this class but takes no
        // constructor arguments, so the fields are set through a cast afterwards.
        var full = Create<IProfileStore, FullDisk>();
        ((FullDisk)(object)full).store = store;
        ((FullDisk)(object)full).captain = captain;
        return full;
    }

    protected override object? Invoke(MethodInfo? method, object?[]? arguments)
    {
        // Writing is told by the method's name. With a captain given, only calls that carry her
        // ProfileData fail.
        var isWriting = method!.Name.StartsWith("Save") || method.Name.StartsWith("Append");
        if (isWriting && (captain == null || arguments!.Any(argument => argument is ProfileData profile && profile.uid == captain)))
            throw new IOException("No space left on device");
        try
        {
            return method.Invoke(store, arguments);
        }
        catch (TargetInvocationException e)
        {
            // Reflection wraps what the store throws; callers have to see the exception itself.
            throw e.InnerException!;
        }
    }
}
