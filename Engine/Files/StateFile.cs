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

    public T Value { get; }

    T? Read()
    {
        if (!File.Exists(Path))
            return null;
        try
        {
            return Json.Read<T>(File.ReadAllBytes(Path)) ?? throw new InvalidDataException("it is empty");
        }
        catch (Exception e)
            when (e is IOException or UnauthorizedAccessException or InvalidDataException or FormatException or JsonException)
        {
            Reject(e.Message);
            return null;
        }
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
    TaskCompletionSource hurry = new();
    long lastChange;
    long lastStored;
    bool isUnreadable;
    bool hasFailed;

    /// `notSaved` begins the warning when the disk doesn't take a change.
    protected StateFile(string path, string notSaved)
    {
        Path = path;
        this.notSaved = notSaved;
    }

    static StateFile() => App.FinishBeforeExit("state files", static () => HaveAllBeenWritten());

    public string Path { get; }

    /// Why the file could not be read; it was set aside then, and the record begins anew.
    public string? Fault { get; private set; }

    /// The record is different from now on.
    public void Change()
    {
        lastChange++;
        if (unwritten.Add(this))
            Guard.Watch(Write(), notSaved);
    }

    /// Ends when the record, as it is now, lies on the disk.
    public Task Keep()
    {
        Change();
        var stored = new TaskCompletionSource();
        waiting.Add((lastChange, stored));
        hurry.TrySetResult();
        return stored.Task;
    }

    /// What the next write has to say, as it is at this moment; the text itself may be made on another thread.
    protected abstract Func<byte[]> Copied();

    protected void Reject(string why)
    {
        Fault = why;
        isUnreadable = true;
        Guard.Run(SetAside, $"Setting {Path} aside");
    }

    /// Nothing is written over what somebody may still mend.
    void SetAside()
    {
        if (File.Exists(Path))
            AtomicFile.SetAside(Path);
        isUnreadable = false;
    }

    static bool HaveAllBeenWritten()
    {
        foreach (var file in unwritten)
            file.hurry.TrySetResult();
        return unwritten.Count == 0;
    }

    async Task Write()
    {
        try
        {
            await Task.WhenAny(hurry.Task, Task.Delay(gather));
            while (lastStored < lastChange)
            {
                hurry = new TaskCompletionSource();
                var change = lastChange;
                if (await Store(Copied()))
                    Arrive(change);
                else if (!App.IsQuitting)
                    await Task.Delay(retryAfter);
                else
                    return;
                if (lastStored < lastChange)
                    await Task.WhenAny(hurry.Task, Task.Delay(gather));
            }
        }
        finally
        {
            unwritten.Remove(this);
        }
    }

    async Task<bool> Store(Func<byte[]> text)
    {
        try
        {
            await Task.Run(() =>
            {
                if (isUnreadable)
                    SetAside();
                AtomicFile.Write(Path, text());
            });
            hasFailed = false;
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (!hasFailed)
                Log.Warning($"{notSaved}: {e.Message}");
            hasFailed = true;
            return false;
        }
    }

    void Arrive(long change)
    {
        lastStored = change;
        for (var i = waiting.Count - 1; i >= 0; i--)
        {
            if (waiting[i].Change > change)
                continue;
            waiting[i].Stored.SetResult();
            waiting.RemoveAt(i);
        }
    }
}
