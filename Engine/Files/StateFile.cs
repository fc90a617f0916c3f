using System.Text.Json;

namespace Harrowdeep.Engine;

/// A record that outlives the process, however it ends. Whoever has changed it says `Change` and goes on: the record is copied soon after,
/// written on another thread, and on the disk within two seconds. On the main thread only.
public sealed class StateFile<T> : StateFile
    where T : class, new()
{
    readonly Func<T, T>? copy;

    /// `copy` is for records that take long to write: it answers one that nothing changes any more. Without it the text is made at once.
    public StateFile(string path, string notSaved, Func<T, T>? copy = null)
        : base(path, notSaved)
    {
        this.copy = copy;
        Value = Read() ?? new T();
    }

    public T Value { get; private set; }

    /// Another record in its place. The caller says when it is kept.
    public void Replace(T value) => Value = value;

    T? Read()
    {
        if (!File.Exists(Path))
            return null;
        try
        {
            return Json.Read<T>(HeldFile.ReadBytes(Path)) ?? throw new InvalidDataException("it is empty");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Reject(e.Message, isGarbled: false);
        }
        catch (Exception e) when (e is JsonException or InvalidDataException or FormatException or InvalidOperationException)
        {
            Reject(e.Message, isGarbled: true);
        }
        return null;
    }

    protected override Func<byte[]> Copied()
    {
        if (copy == null)
        {
            var text = Json.WriteBytes(Value, indented: true);
            return () => text;
        }
        var copied = copy(Value);
        return () => Json.WriteBytes(copied, indented: true);
    }
}

/// What all state files share: when they are written, and that none is forgotten when the program ends.
public abstract class StateFile
{
    /// Changes that come together are written together.
    static readonly TimeSpan gather = TimeSpan.FromSeconds(1);
    static readonly TimeSpan retryAfter = TimeSpan.FromSeconds(2);

    static readonly HashSet<StateFile> unwritten = [];

    readonly string notSaved;
    readonly List<(long Change, TaskCompletionSource Stored)> waiting = [];
    readonly Lock writing = new();
    TaskCompletionSource hurry = Signal();
    bool isUnreadable;

    // Changes are numbered: the newest, the one on the disk, and the last that the disk refused.
    long newest;
    long stored;
    long refused;

    /// `notSaved` begins the warning when the disk doesn't take a change.
    protected StateFile(string path, string notSaved)
    {
        Path = path;
        this.notSaved = notSaved;
    }

    static StateFile() => App.FinishBeforeExit("state files", HaveAllBeenWritten);

    public string Path { get; }

    /// Why the file could not be read. The record begins anew then, and the file is set aside before anything is written over it.
    public string? Fault { get; private set; }

    /// The fault lies in the text, not with the disk.
    public bool IsGarbled { get; private set; }

    /// The record is different from now on.
    public void Change()
    {
        newest++;
        if (unwritten.Add(this))
            Guard.Watch(Write(), notSaved);
    }

    /// Ends when the record, as it is now, lies on the disk.
    public Task Keep()
    {
        Change();
        var kept = Signal();
        waiting.Add((newest, kept));
        hurry.TrySetResult();
        return kept.Task;
    }

    /// Writes while everybody waits: for the rare order whose answer says that it is saved. False when the disk refused; it is tried again.
    public bool KeepNow()
    {
        Change();
        if (!Store(newest, Copied()))
            return false;
        Tell();
        return true;
    }

    /// What the next write has to say, as it is at this moment; the text itself may be made on another thread.
    protected abstract Func<byte[]> Copied();

    protected void Reject(string why, bool isGarbled)
    {
        Fault = why;
        IsGarbled = isGarbled;
        isUnreadable = true;
    }

    static TaskCompletionSource Signal() => new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// Asked again and again at the end: nobody waits for more changes then.
    public static bool HaveAllBeenWritten()
    {
        foreach (var file in unwritten)
            file.hurry.TrySetResult();
        return unwritten.Count == 0;
    }

    async Task Write()
    {
        try
        {
            while (stored < newest)
            {
                await Task.WhenAny(hurry.Task, Task.Delay(refused > stored ? retryAfter : gather));
                hurry = Signal();
                var change = newest;
                var text = Copied();
                if (await Task.Run(() => Store(change, text)))
                    Tell();
                else if (App.IsQuitting)
                    return;
            }
        }
        finally
        {
            unwritten.Remove(this);
        }
    }

    /// False when the disk refused.
    bool Store(long change, Func<byte[]> text)
    {
        lock (writing)
        {
            // Somebody who could not wait has written a newer version meanwhile.
            if (change <= stored)
                return true;
            try
            {
                if (isUnreadable && File.Exists(Path))
                    AtomicFile.SetAside(Path);
                isUnreadable = false;
                AtomicFile.Write(Path, text());
                stored = change;
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (change > refused)
                    Log.Warning($"{notSaved}: {e.Message}");
                refused = change;
                return false;
            }
        }
    }

    void Tell()
    {
        foreach (var (change, kept) in waiting)
            if (change <= stored)
                kept.SetResult();
        waiting.RemoveAll(one => one.Change <= stored);
    }
}
