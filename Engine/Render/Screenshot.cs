/*
 * Requests gather in a list until the end of the frame, when one read of the screen serves them
 * all and each picture is encoded and written in a task of its own. The list has no lock, so Take
 * belongs on the loop's thread; the count of running writes is shared with the tasks through
 * interlocked steps.
 */
namespace Harrowdeep.Engine;

/// Photographs the finished picture, interface included.
public static class Screenshot
{
    static readonly List<(string Path, Action<string>? Done)> asked = [];
    static int writing;
    static bool isReady;

    /// At the end of this frame. Several in one frame are fine; quitting waits until all are written.
    public static void Take(string path, Action<string>? done = null)
    {
        if (!isReady)
        {
            isReady = true;
            Loop.On(
                Phase.End,
                static () =>
                {
                    if (asked.Count > 0)
                        Develop();
                },
                -100
            );
            App.FinishBeforeExit("screenshots", static () => asked.Count == 0 && Volatile.Read(ref writing) == 0);
        }
        asked.Add((path, done));
    }

    static void Develop()
    {
        var (pixels, width, height) = (Screen.Target.Read(), Screen.Width, Screen.Height);
        foreach (var (path, done) in asked)
        {
            // Counted before the task starts: counted inside it, a write still waiting for a
            // thread would not hold up quitting.
            Interlocked.Increment(ref writing);
            Guard.Watch(Task.Run(() => Write(path, pixels, width, height, done)), "Screenshot");
        }
        asked.Clear();
    }

    static void Write(string path, byte[] pixels, int width, int height, Action<string>? done)
    {
        try
        {
            if (Path.GetDirectoryName(Path.GetFullPath(path)) is { } folder)
                Directory.CreateDirectory(folder);
            AtomicFile.Write(path, Device.ToPng(pixels, width, height, false));
            // Reached after a successful write alone; a failed one is logged and done is not
            // called.
            if (done != null)
                MainThread.Post(() => done(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The screenshot {path} could not be written: {e.Message}");
        }
        finally
        {
            // Also after a failure, or the count would never return to 0.
            Interlocked.Decrement(ref writing);
        }
    }
}
