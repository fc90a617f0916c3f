/*
 * Counts the warnings and errors that the log reports from construction until Dispose, and
 * remembers the latest distinct errors for the health record. Hear may run on several threads at
 * once, so the counters rise through Interlocked and the list is read and changed only under the
 * gate. Latest hands out new strings, so its caller needs no lock.
 */
namespace Harrowdeep.Operations;

/// What this process logs as errors and warnings, whichever thread it comes from. It must log nothing itself: that would come back to it.
sealed class ErrorWatch : IDisposable
{
    const int MostKept = 10,
        LongestLine = 220;

    readonly Lock gate = new();
    readonly List<(string Line, int Count, string At)> latest = []; // oldest first
    int errors,
        warnings;

    public ErrorWatch() => Log.Written += Hear;

    public int Errors => errors;
    public int Warnings => warnings;

    public List<string> Latest
    {
        get
        {
            lock (gate)
                return latest.ConvertAll(static error => $"{error.At} ×{error.Count} {error.Line}");
        }
    }

    public void Dispose() => Log.Written -= Hear;

    void Hear(LogLevel level, string text)
    {
        if (level == LogLevel.Warning)
            Interlocked.Increment(ref warnings);
        if (level != LogLevel.Error)
            return;
        Interlocked.Increment(ref errors);
        var line = text.Split('\n', 2)[0].TrimEnd('\r');
        if (line.Length > LongestLine)
            line = line[..LongestLine];
        lock (gate)
        {
            // A repeated line moves to the end with its count raised and a new time, so
            // RemoveAt(0) drops the one unheard for longest.
            var known = latest.FindIndex(error => error.Line == line);
            var count = known < 0 ? 1 : latest[known].Count + 1;
            if (known >= 0)
                latest.RemoveAt(known);
            latest.Add((line, count, OpsReporter.TimeOfDay));
            if (latest.Count > MostKept)
                latest.RemoveAt(0);
        }
    }
}
