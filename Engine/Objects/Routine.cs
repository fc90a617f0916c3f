namespace Harrowdeep.Engine;

/// A sequence of steps spread over frames. Belongs to a component: pauses while its object is inactive, ends with it.
public sealed class Routine
{
    static readonly List<Routine> running = [];

    readonly Component owner;
    readonly Stack<IEnumerator<Wait>> stack = new();
    Wait wait;
    double until;
    long startedInFrame;

    Routine(Component owner, IEnumerator<Wait> steps)
    {
        this.owner = owner;
        stack.Push(steps);
    }

    public bool IsDone { get; private set; }

    internal static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps) { startedInFrame = Clock.Frame };
        routine.Advance();
        if (!routine.IsDone) running.Add(routine);
        return routine;
    }

    /// Ends it; its `finally` blocks run.
    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        while (stack.TryPop(out var steps)) Guard.Run(static s => s.Dispose(), steps, "The end of a routine");
    }

    internal static void StopAll(Component owner)
    {
        for (var i = running.Count - 1; i >= 0; i--)
            if (running[i].owner == owner) running[i].Stop();
    }

    internal static void RunFrame() => Run(false);
    internal static void RunEndOfFrame() => Run(true);

    static void Run(bool isEndOfFrame)
    {
        var finished = false;
        for (int i = 0, n = running.Count; i < n; i++)
        {
            var routine = running[i];
            if (!routine.IsDone && routine.IsDue(isEndOfFrame)) routine.Advance();
            finished |= routine.IsDone;
        }
        if (finished) running.RemoveAll(static r => r.IsDone);
    }

    bool IsDue(bool isEndOfFrame)
    {
        if (wait.What == Wait.Kind.EndOfFrame != isEndOfFrame) return false;
        if (owner.IsDestroyed) { Stop(); return false; }
        if (!owner.Object.IsActive) return false;
        return wait.What switch
        {
            Wait.Kind.Frame => Clock.Frame > startedInFrame,
            Wait.Kind.GameSeconds => Clock.Time >= until,
            Wait.Kind.RealSeconds => Clock.Unscaled >= until,
            Wait.Kind.Condition => IsMet((Func<bool>)wait.On!),
            Wait.Kind.Routine => ((Routine)wait.On!).IsDone,
            Wait.Kind.Task => ((Task)wait.On!).IsCompleted,
            _ => true,
        };
    }

    bool IsMet(Func<bool> condition)
    {
        try { return condition(); }
        catch (Exception e) { Fail(e); return false; }
    }

    void Advance()
    {
        while (stack.TryPeek(out var steps))
        {
            try
            {
                if (!steps.MoveNext())
                {
                    if (IsDone) return;
                    stack.Pop().Dispose();
                    continue;
                }
            }
            catch (Exception e) { Fail(e); return; }
            if (IsDone) return;
            wait = steps.Current;
            if (wait.What == Wait.Kind.Steps) { stack.Push((IEnumerator<Wait>)wait.On!); continue; }
            until = wait.Seconds + (wait.What == Wait.Kind.RealSeconds ? Clock.Unscaled : Clock.Time);
            return;
        }
        IsDone = true;
    }

    void Fail(Exception e)
    {
        Guard.Report($"A routine of {owner.GetType().Name}", e);
        Stop();
    }
}
