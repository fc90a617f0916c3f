namespace Harrowdeep.Engine;

/// What a routine waits for. A value, so that waiting costs no garbage.
public readonly struct Wait
{
    internal enum Kind
    {
        Frame,
        GameSeconds,
        RealSeconds,
        Condition,
        Steps,
        Task,
        EndOfFrame,
    }

    internal readonly Kind What;
    internal readonly double Seconds;
    internal readonly object? On;

    Wait(Kind what, double seconds = 0, object? on = null) => (What, Seconds, On) = (what, seconds, on);

    public static Wait NextFrame => default;
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    public static Wait For(double gameSeconds) => new(Kind.GameSeconds, gameSeconds);

    public static Wait ForReal(double seconds) => new(Kind.RealSeconds, seconds);

    public static Wait Until(Func<bool> condition) => new(Kind.Condition, 0, condition);

    /// Other steps as part of this routine.
    public static Wait For(IEnumerator<Wait> steps) => new(Kind.Steps, 0, steps);

    public static Wait For(Task task) => new(Kind.Task, 0, task);
}
