/*
 * Times a captain with 1,500 logbook lines through Json.Write and Json.Read, and hands back what
 * Median.Of returns as the exit code.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Benchmarks;

static class StoredCaptain
{
    [Benchmark("json", "a stored captain with 1,500 logbook lines to JSON and back")]
    static int Run(string[] _)
    {
        var captain = new ProfileData { name = "Anne", uid = "QV-1" };
        // The quotation marks in the text make JSON escaping part of the work.
        for (var i = 0; i < 1500; i++)
            captain.logbook.Add(
                new LogbookEntry
                {
                    t = 1_780_000_000 + i,
                    c = "combat",
                    text = $"Sank \"The Drowned Rat\" off Port Royal for {i} gold",
                }
            );
        return Median.Of($"Captain of {Json.WriteBytes(captain).Length / 1024} KiB", () => Json.Read<ProfileData>(Json.Write(captain)), 5);
    }
}
