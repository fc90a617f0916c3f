/*
 * Checks two promises of the content build: running the same steps twice gives identical files,
 * and the sources found behind a maker are those it reaches.
 */
using Harrowdeep.Content;

namespace Harrowdeep.Tests.Content;

public class ContentTests
{
    [Fact]
    public void The_same_sources_give_the_same_bytes()
    {
        var (first, second) = (Make(), Make());
        Assert.NotEmpty(first);
        Assert.Equal(first, second);

        static Dictionary<string, string> Make()
        {
            // Each run gets an empty folder, so the second can't pick up results of the first.
            var cache = Directory.CreateTempSubdirectory("harrowdeep").FullName;
            try
            {
                foreach (var step in Step.All().Where(s => s.Name is "texts" or "fonts" or "scenes"))
                    step.Run(cache);
                // Keyed by file name without the folder, which differs between runs; a missing,
                // extra or changed file breaks equality.
                return Directory
                    .GetFiles(cache)
                    .ToDictionary(
                        f => Path.GetFileName(f),
                        f => Convert.ToHexString(System.Security.Cryptography.SHA256.HashData(File.ReadAllBytes(f)))
                    );
            }
            finally
            {
                Directory.Delete(cache, true);
            }
        }
    }

    [Fact]
    public void A_maker_depends_on_the_code_it_reaches_and_on_no_other()
    {
        var behind = Sources.Behind(typeof(Fonts)).Select(Path.GetFileName).ToList();
        Assert.Contains("Fonts.cs", behind);
        Assert.Contains("BundleWriter.cs", behind);
        // Guards against an answer that simply lists all sources.
        Assert.DoesNotContain("Texts.cs", behind);
    }
}
