namespace Harrowdeep.Engine;

/// A file that only others read: what `tell` answers, written like a state file whenever something has changed.
public sealed class ReportFile<T>(string path, string notSaved, Func<T> tell) : StateFile(path, notSaved)
{
    protected override Func<byte[]> Copied()
    {
        var told = tell();
        return () => Json.WriteBytes(told);
    }
}
