namespace Harrowdeep.Engine;

/// Calls that must not take the frame down with them: what they throw is logged and the caller goes on.
public static class Guard
{
    public static void Run(Action call, string what)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            Report(what, e);
        }
    }

    public static void Run<T>(Action<T> call, T argument, string what)
    {
        try
        {
            call(argument);
        }
        catch (Exception e)
        {
            Report(what, e);
        }
    }

    /// For work that nobody waits for: what goes wrong in it is logged.
    public static void Watch(Task work, string what) =>
        work.ContinueWith(
            done => Report(what, done.Exception!.InnerException!),
            CancellationToken.None,
            TaskContinuationOptions.OnlyOnFaulted | TaskContinuationOptions.ExecuteSynchronously,
            TaskScheduler.Default
        );

    /// Raises a static event so that one subscriber's fault does not reach the others.
    public static void Raise(Action? handlers)
    {
        if (handlers == null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception e)
            {
                Report(Name(handler), e);
            }
        }
    }

    public static void Raise<T>(Action<T>? handlers, T argument)
    {
        if (handlers == null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(argument);
            }
            catch (Exception e)
            {
                Report(Name(handler), e);
            }
        }
    }

    public static void Raise<TFirst, TSecond, TThird>(Action<TFirst, TSecond, TThird>? handlers, TFirst first, TSecond second, TThird third)
    {
        if (handlers == null)
            return;
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(first, second, third);
            }
            catch (Exception e)
            {
                Report(Name(handler), e);
            }
        }
    }

    internal static void Report(string what, Exception e) => Log.Error($"{what} failed: {e}");

    static string Name(Delegate handler) => $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}";
}
