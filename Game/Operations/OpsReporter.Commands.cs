using Harrowdeep.Captains;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Operations;

/// What operators order through the harbour office.
[ForOperators]
public sealed partial class OpsReporter
{
    const int MostRemembered = 2000;

    /// Of results in one report, written out: with a snapshot it stays well below what the office reads.
    const int MostResultBytes = 400 * 1024;
    const int LongestResult = 300_000, // characters
        LongestFirstLine = 200;

    readonly HashSet<int> ran = [];
    List<OpsCommand> results = [];

    /// As many as one report can carry; the others go with the next ones.
    List<OpsCommand> TakeResults()
    {
        var (count, bytes) = (0, 0);
        while (count < results.Count)
        {
            bytes += Json.WriteBytes(results[count]).Length;
            if (count > 0 && bytes > MostResultBytes)
                break;
            count++;
        }
        var taken = results[..count];
        results = results[count..];
        return taken;
    }

    /// The office repeats a command until it has the result.
    void Run(OpsCommand command)
    {
        if (!ran.Add(command.id))
            return;
        // Numbers rise. One whose result is still on its way must be remembered, or it would be carried out twice.
        if (ran.Count > MostRemembered)
            ran.RemoveWhere(old => old < command.id - MostRemembered);
        Guard.Watch(Answer(command), "Answering an operator");
    }

    async Task Answer(OpsCommand command)
    {
        var answer = await CarryOut(command.line, "monitor:" + command.by);
        Feed("command", $"#{command.id} {command.by}: {FirstLine(command.line)} → {FirstLine(answer.Text)}");
        results.Add(
            new OpsCommand
            {
                id = command.id,
                result = answer.Text.Length > LongestResult ? answer.Text.Within(LongestResult) + " …" : answer.Text,
                status = answer.IsDone ? "done" : "failed",
            }
        );
    }

    /// Begins at once, whoever orders it. What changed a captain counts when his save is stored: a kill before that undoes it,
    /// and nobody was told otherwise.
    internal static async Task<Answer> CarryOut(string line, string by)
    {
        var answer = Order(line, by);
        return answer.Kept is { } kept && !await kept
            ? Captains.Answer.No($"failed: another sea server has the captain, it doesn't count ({answer.Text})")
            : answer;
    }

    /// Whatever goes wrong is an answer, too.
    static Answer Order(string line, string by)
    {
        try
        {
            return EventManager.Instance.OrNull()?.Command(line, by) ?? Captains.Answer.No("events not running");
        }
        catch (Exception e)
        {
            Log.Error($"Command '{line}' failed: {e}");
            return Captains.Answer.No("failed: " + e.Message);
        }
    }

    /// For feed, log and audit. Some orders and answers are whole documents on one line: in the feed they would make every report too long.
    internal static string FirstLine(string text)
    {
        var line = text.Split('\n', 2)[0];
        return line.Length <= LongestFirstLine ? line : line.Within(LongestFirstLine) + " …";
    }
}
