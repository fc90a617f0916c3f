/*
 * Checks which probe runs a command line starts, and how a run's result is written as JSON. The
 * first test swaps the process-wide arguments, so the class keeps the usual ones and puts them
 * back after each test.
 */
using Harrowdeep.Tools.Probes;

namespace Harrowdeep.Tests.Game.Tools;

[Collection("Engine")]
public sealed class ProbeTests : IDisposable
{
    readonly string[] usualArguments = [.. CommandLine.All.Skip(1)];

    // csharpier-ignore-start
    [Theory]
    [InlineData("--move-test out",         "--move-test out")]
    [InlineData("--MOVE-TEST out",         "--move-test out")]
    [InlineData("--join-local --move-test", "")]
    [InlineData("--bot-probe 30 out",      "--bot-probe 30 out")]
    [InlineData("--bot-probe out",         "")]
    [InlineData("--BOT-PROBE 30 out",      "")]
    [InlineData("--REPAIR-TEST out",       "")]
    [InlineData("--repair-cannon-test out --repair-mate-probe", "--repair-mate-probe")]
    public void A_run_starts_only_with_all_its_values(string arguments, string started)
    {
        CommandLine.Replace(arguments.Split(' '));
        // Each wanted run is written back as its option and values, so an empty string means that
        // nothing starts.
        Assert.Equal(started, string.Join(' ', ProbeTable.Wanted.Select(static run => string.Join(' ', [run.Row.Option, .. run.Values]))));
    }
    // csharpier-ignore-end

    [Fact]
    public void A_result_is_one_line_of_JSON_whatever_it_tells()
    {
        // The format rounds 1234.56 to 1234.6; quotes, backslash and line break are escaped, while
        // the arrow stays as it is.
        var line = new ResultLine().Flag("ok", false).Number("metres", 1234.56, "0.0").Text("log", "a\\b \"c\"\nd → e").ToString();
        Assert.Equal("""{"ok":false,"metres":1234.6,"log":"a\\b \"c\"\nd → e"}""", line);
    }

    public void Dispose() => CommandLine.Replace(usualArguments);
}
