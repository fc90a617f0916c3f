/*
 * Start runs the first steps at once and puts the routine in `running` only if it still waits.
 * RunFrame and RunEndOfFrame pass over that shared list, ask IsDue whether the wait is over, and
 * let Advance run the steps up to their next wait. An ending sets IsDone and disposes the steps
 * through End, but the entry stays listed until a pass drops it.
 */
namespace Harrowdeep.Engine;

/// A sequence of steps spread over frames. Belongs to a component: pauses while its object is inactive, ends with it.
public sealed class Routine
{
    static readonly List<Routine> running = [];

    readonly Component owner;
    /// <summary>
    /// Nested steps lie on top of the steps that wait for them, and only the top is moved on.
    /// </summary>
    readonly Stack<IEnumerator<Wait>> stack = new();
    Wait wait;
    /// <summary>
    /// A point on the clock, not time left, so a wait can run out while the object is inactive.
    /// </summary>
    double until;
    /// <summary>
    /// Keeps a routine started in frame 7, before that frame's pass, from leaving its first
    /// NextFrame until frame 8.
    /// </summary>
    long startedInFrame;
    bool isAdvancing;

    Routine(Component owner, IEnumerator<Wait> steps)
    {
        this.owner = owner;
        stack.Push(steps);
    }

    public bool IsDone { get; private set; }

    /// What a step threw; it ended the routine.
    public Exception? Error { get; private set; }

    internal static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps) { startedInFrame = Clock.Frame };
        routine.Advance();
        if (!routine.IsDone)
            running.Add(routine);
        return routine;
    }

    /// Ends it; its `finally` blocks run.
    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        // Steps that stop their own routine are ended when they come to their next wait.
        if (!isAdvancing)
            End();
    }

    internal static void StopAll(Component owner)
    {
        for (var i = running.Count - 1; i >= 0; i--)
            if (running[i].owner == owner)
                running[i].Stop();
    }

    internal static void RunFrame() => Run(false);

    internal static void RunEndOfFrame() => Run(true);

    static void Run(bool isEndOfFrame)
    {
        var finished = false;
        // The count is taken beforehand: routines that steps start during the pass are added
        // behind it and have already run their first steps.
        for (int i = 0, n = running.Count; i < n; i++)
        {
            var routine = running[i];
            if (!routine.IsDone && routine.IsDue(isEndOfFrame))
                routine.Advance();
            finished |= routine.IsDone;
        }
        if (finished)
            running.RemoveAll(static r => r.IsDone);
    }

    bool IsDue(bool isEndOfFrame)
    {
        if (wait.What == Wait.Kind.EndOfFrame != isEndOfFrame)
            return false;
        // StopAll can't find a routine that is still in its first steps, as Start lists it only
        // afterwards; if its owner is destroyed, it ends here.
        if (owner.IsDestroyed)
        {
            Stop();
            return false;
        }
        if (!owner.Object.IsActive)
            return false;
        return wait.What switch
        {
            Wait.Kind.Frame => Clock.Frame > startedInFrame,
            Wait.Kind.GameSeconds => Clock.Time >= until,
            Wait.Kind.RealSeconds => Clock.Unscaled >= until,
            Wait.Kind.Condition => IsMet((Func<bool>)wait.On!),
            Wait.Kind.Task => IsOver((Task)wait.On!),
            _ => true,
        };
    }

    static bool IsOver(Task work)
    {
        // A failed task is reported but counts as over, so the steps go on after it.
        if (work.Exception is { } fault)
            Guard.Report("Work that a routine waited for", fault);
        return work.IsCompleted;
    }

    bool IsMet(Func<bool> condition)
    {
        try
        {
            return condition();
        }
        catch (Exception e)
        {
            Fail(e);
            return false;
        }
    }

    void Advance()
    {
        isAdvancing = true;
        var waits = MoveOn();
        isAdvancing = false;
        if (waits && !IsDone)
            return;
        // Set before End, so that a `finally` block calling Stop returns at once.
        IsDone = true;
        End();
    }

    /// Runs the steps up to their next wait; false when there are no more.
    bool MoveOn()
    {
        while (!IsDone && stack.TryPeek(out var steps))
        {
            try
            {
                if (!steps.MoveNext())
                {
                    // The steps below go on in the same frame, without a wait in between.
                    stack.Pop().Dispose();
                    continue;
                }
            }
            catch (Exception e)
            {
                Fail(e);
                return false;
            }
            wait = steps.Current;
            if (wait.What == Wait.Kind.Steps)
            {
                stack.Push((IEnumerator<Wait>)wait.On!);
                continue;
            }
            // Counted from the moment of the yield: For(2) at game time 10 is due at the first
            // pass with time 12 or more.
            until = wait.Seconds + (wait.What == Wait.Kind.RealSeconds ? Clock.Unscaled : Clock.Time);
            return true;
        }
        return false;
    }

    void End()
    {
        // Innermost first, so nested steps clean up before those that wait for them.
        while (stack.TryPop(out var steps))
            Guard.Run(static s => s.Dispose(), steps, "The end of a routine");
    }

    void Fail(Exception e)
    {
        Error = e;
        Guard.Report($"A routine of {owner.GetType().Name}", e);
        Stop();
    }
}
