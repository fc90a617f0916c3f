using System.Runtime.ExceptionServices;

namespace Harrowdeep.Engine;

/// Work that costs about the same for one as for many: one thread at a time does it for all that have gathered meanwhile.
public sealed class SharedRuns<T>(Action<IReadOnlyList<T>> work)
{
    sealed class Run
    {
        public readonly List<T> Riders = [];

        // Waits are long against a processor's time: nobody spins.
        public readonly ManualResetEventSlim MayStart = new(false, spinCount: 0),
            IsOver = new(false, spinCount: 0);
        public Exception? Failure;
    }

    readonly Lock gate = new();
    Run next = new();
    bool isBusy;

    /// Returns when a run has done the work for this one; a failure is everybody's on that run.
    public void Join(T rider)
    {
        Run run;
        bool isFirst;
        lock (gate)
        {
            run = next;
            run.Riders.Add(rider);
            isFirst = run.Riders.Count == 1;
            if (!isBusy)
                Begin(run);
        }
        if (isFirst)
            Lead(run);
        else
            run.IsOver.Wait();
        if (run.Failure != null)
            ExceptionDispatchInfo.Throw(run.Failure);
    }

    /// Under the lock.
    void Begin(Run run)
    {
        isBusy = true;
        run.MayStart.Set();
    }

    void Lead(Run run)
    {
        run.MayStart.Wait();
        lock (gate)
            next = new Run();
        try
        {
            work(run.Riders);
        }
        catch (Exception e)
        {
            run.Failure = e;
        }
        lock (gate)
        {
            isBusy = false;
            if (next.Riders.Count > 0)
                Begin(next);
        }
        run.IsOver.Set();
    }
}
