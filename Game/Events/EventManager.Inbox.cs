using System.Text;

namespace Harrowdeep.Events;

/// Commands that come as files, for scripts on the server's machine: NAME.cmd is answered by NAME.result.
public sealed partial class EventManager
{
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
                text = File.ReadAllText(file);
                File.Delete(file);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                continue;
            }
            Guard.Run(
                () => AtomicFile.Write(Path.Combine(Outbox, Path.GetFileNameWithoutExtension(file) + ".result"), AnswerTo(text)),
                "command file"
            );
        }
    }

    string AnswerTo(string text)
    {
        var answers = new StringBuilder();
        foreach (var line in text.Split('\n').Select(l => l.Trim()).Where(l => l.Length > 0))
        {
            string reply;
            try
            {
                reply = Command(line, "inbox").Text;
            }
            catch (Exception e)
            {
                Log.Error($"Command '{line}' failed: {e}");
                reply = $"failed: {e.Message}";
            }
            answers.Append("> ").Append(line).Append('\n').Append(reply).Append('\n');
        }
        return answers.ToString();
    }
}
