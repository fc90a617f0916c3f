/*
 * Appends one JSON line per request to a log file. Write makes the line at once and hangs the slow
 * part, Append, onto the task in writing; that chain keeps the order, and the exit waits for it.
 */
using System.Globalization;
using Harrowdeep.Events;

namespace Harrowdeep.Operations;

/// Who asked for what in the game, and what came of it: a file of JSON lines for each sea.
static class AdminAudit
{
    sealed class AuditLine
    {
        public string utc = "";
        public string who = "";
        public string op = "";
        public string line = "";
        public string result = "";
    }

    /// <summary>
    /// The end of the chain: finished once all lines handed over so far have been dealt with.
    /// </summary>
    static Task writing = Task.CompletedTask;

    static AdminAudit() => App.FinishBeforeExit("the admins' audit", static () => writing.IsCompleted);

    static string FilePath => Path.ChangeExtension(EventManager.RealmFile("admin_audit"), ".log");

    /// In their order, on another thread.
    public static void Write(string who, string op, string line, string result)
    {
        // Made before the append is queued, so the time is that of the request, however long the
        // disk takes.
        var (path, text) = (
            FilePath,
            Json.Write(
                new AuditLine
                {
                    utc = Clock.Utc.ToString("o", CultureInfo.InvariantCulture),
                    who = who,
                    op = op,
                    line = line,
                    result = result,
                }
            )
        );
        // Runs however the task before it ended, so one failed append doesn't stop the later ones.
        writing = writing.ContinueWith(_ => Append(path, text), TaskScheduler.Default);
    }

    static void Append(string path, string line)
    {
        try
        {
            LineFile.Append(path, line + "\n");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"admin audit not written: {e.Message}");
        }
    }
}
