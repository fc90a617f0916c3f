namespace Harrowdeep.Tests.Engine;

/// Hears what this process logs, from its making to its end.
sealed class LogEar : IDisposable
{
    readonly List<string> lines = [];

    public LogEar() => Log.Written += Hear;

    /// All of it, without the prefix.
    public string Said
    {
        get
        {
            lock (lines)
                return string.Join('\n', lines);
        }
    }

    public void Dispose() => Log.Written -= Hear;

    void Hear(LogLevel level, string line)
    {
        lock (lines)
            lines.Add(line.Replace("[Harrowdeep] ", ""));
    }
}
