using System.Text;
using Harrowdeep.Operations;

namespace Harrowdeep.Events;

/// Commands that come as files, for scripts on the server's machine: NAME.cmd is answered by NAME.result.
public sealed partial class EventManager
{
    /// Seconds. Who writes a file piece by piece pauses for less.
    const double StillWritten = 1;

    internal static string Inbox => Path.Combine(Folder, "inbox");
    static string Outbox => Path.Combine(Folder, "outbox");

    /// Who may write here may command the sea: nobody but the server's own user.
    static void PrepareInbox()
    {
        foreach (var folder in (string[])[Inbox, Outbox])
            if (OperatingSystem.IsWindows())
                Directory.CreateDirectory(folder);
            else
                Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    void PollInbox()
    {
        foreach (var file in Directory.EnumerateFiles(Inbox, "*.cmd"))
        {
            string text;
            try
            {
                // In both directions: a clock that was put back must not keep a file waiting.
                if (Math.Abs((Clock.Utc - File.GetLastWriteTimeUtc(file)).TotalSeconds) < StillWritten)
                    continue;
                text = File.ReadAllText(file);
                File.Delete(file);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                continue;
            }
            Guard.Watch(AnswerFile(Path.GetFileNameWithoutExtension(file), text), "Command file");
        }
    }

    static async Task AnswerFile(string name, string text)
    {
        // All begin now, in their order; only the answers wait.
        var orders = text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(static line => (Line: line, Answer: OpsReporter.CarryOut(line, "inbox")))
            .ToArray();
        var answers = new StringBuilder();
        foreach (var (line, answer) in orders)
            answers.Append("> ").Append(line).Append('\n').Append((await answer).Text).Append('\n');
        AtomicFile.Write(Path.Combine(Outbox, name + ".result"), answers.ToString());
    }
}
