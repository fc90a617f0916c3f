using System.Collections.Concurrent;

namespace Harrowdeep.Engine;

/// Work that other threads hand to the game's thread. It runs at the start of the next frame; an `await` resumes here too.
public static class MainThread
{
    static readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> queue = new();
    static int threadId = Environment.CurrentManagedThreadId;

    public static bool IsCurrent => Environment.CurrentManagedThreadId == threadId;

    public static void Post(Action work) => queue.Enqueue((static state => ((Action)state!)(), work));

    /// Makes the calling thread the main one.
    internal static void Claim()
    {
        threadId = Environment.CurrentManagedThreadId;
        SynchronizationContext.SetSynchronizationContext(new QueueContext());
    }

    internal static void Drain()
    {
        // Only what is there now: work that posts more work must not hold the frame.
        for (var left = queue.Count; left > 0 && queue.TryDequeue(out var work); left--)
            Guard.Run(static w => w.Call(w.State), work, "posted work");
    }

    sealed class QueueContext : SynchronizationContext
    {
        public override void Post(SendOrPostCallback call, object? state) => queue.Enqueue((call, state));

        public override void Send(SendOrPostCallback call, object? state)
        {
            if (IsCurrent)
            {
                call(state);
                return;
            }
            using var done = new ManualResetEventSlim();
            queue.Enqueue(
                (
                    s =>
                    {
                        try
                        {
                            call(s);
                        }
                        finally
                        {
                            done.Set();
                        }
                    },
                    state
                )
            );
            done.Wait();
        }

        public override SynchronizationContext CreateCopy() => this;
    }
}
