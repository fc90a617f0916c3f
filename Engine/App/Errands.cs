namespace Harrowdeep.Engine;

/// Work that may wait: it is done in its order, and no frame does more of it than there is time for.
public sealed class Errands(string what, double secondsAFrame = 0.002)
{
    readonly Queue<Action> waiting = [];

    public bool AreDone => waiting.Count == 0;

    public void Add(Action errand) => waiting.Enqueue(errand);

    public void Forget() => waiting.Clear();

    /// Every frame; one at least.
    public void Step()
    {
        if (AreDone)
            return;
        var end = Clock.Real + secondsAFrame;
        do Guard.Run(waiting.Dequeue(), what);
        while (!AreDone && Clock.Real < end);
    }
}
