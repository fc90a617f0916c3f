/*
 * Starts the game's server roles as processes of their own and judges them from outside, by log,
 * exit code and mapped files. The tests cover a plain start and stop, a sea that can't be opened,
 * and game data that is damaged and then repaired while the server waits for it. A line in the log
 * shows how far a process has come, so the checks wait for that line before they look further.
 */
namespace Harrowdeep.Tests.Sea;

public class HeadlessProcess
{
    /// A sea server would wait for one that opens on this machine.
    static readonly string[] officeElsewhere = ["--profile", "127.0.0.1"];

    /// <summary>
    /// Parts of file names, compared without regard to case: SDL finds libSDL2.so as well as
    /// libsdl.so.
    /// </summary>
    static readonly string[] clientLibraries = ["SDL", "libGL", "libEGL", "Skia", "HarfBuzz", "asound", "pulse", "X11"];

    [Theory]
    [InlineData("--headless", "Boot →")]
    [InlineData("--profile-service", "Boot →")]
    public void Reaches_its_loop_without_window_graphics_or_sound_and_ends_when_told(string role, string reached)
    {
        using var server = new SeaProcess([role, .. officeElsewhere]);
        server.Says(reached);
        // Looked at only after the boot line; earlier, libraries might not be mapped yet and the
        // check would prove little.
        Assert.DoesNotContain(server.MappedFiles, file =>
            clientLibraries.Any(l => Path.GetFileName(file).Contains(l, StringComparison.OrdinalIgnoreCase))
        );
        Assert.Equal(0, server.Ends());
    }

    [Fact]
    public void A_sea_that_cannot_be_opened_ends_with_an_error_in_words()
    {
        var own = Directory.CreateTempSubdirectory("harrowdeep").FullName;
        try
        {
            var game = Path.Combine(own, "Data");
            var data = Path.Combine(own, "Server/data");
            Directory.CreateSymbolicLink(game, Path.Combine(SeaProcess.Repository, "out/game/Data"));
            Directory.CreateDirectory(Path.Combine(own, "Server/config"));
            // A plain file takes the place of the data folder, so nothing can be stored below it.
            // It is deleted before the other cases, which have to fail for their own reasons.
            File.WriteAllText(data, "nothing can be kept here");
            Fails("The sea can't be opened: ");
            File.Delete(data);
            Fails("Cannot listen on ::1", "--listen", "::1");
            Fails("there is no map 'nowhere'", "--map", "nowhere");

            void Fails(string why, params string[] options)
            {
                using var server = new SeaProcess(["--headless", "--data-folder", game, .. officeElsewhere, .. options]);
                server.Says(why);
                Assert.Equal(1, server.Ended(within: 20));
                // A line of a .NET stack trace begins this way; the reason has to be told without
                // one.
                Assert.DoesNotContain("   at ", server.Log);
            }
        }
        finally
        {
            Directory.Delete(own, true);
        }
    }

    [Fact]
    public void Waits_for_missing_or_damaged_data_and_starts_when_it_is_back()
    {
        var data = Directory.CreateTempSubdirectory("harrowdeep").FullName;
        var hot = Directory.CreateDirectory(Path.Combine(data, "hot")).FullName;
        try
        {
            foreach (var file in Directory.GetFiles(Path.Combine(SeaProcess.Repository, "out/game/Data/hot")))
                File.Copy(file, Path.Combine(hot, Path.GetFileName(file)));
            var res = Path.Combine(hot, "res");
            var whole = File.ReadAllBytes(res);
            File.WriteAllBytes(res, whole[..(whole.Length / 2)]);

            using var server = new SeaProcess(["--headless", "--data-folder", data, .. officeElsewhere]);
            server.Says("Could not start the game: the game data is missing Trying again in 10 s...");
            Assert.Contains("res is cut short", server.Log);
            server.Says("Trying again in 9 s...");
            // Repaired only once the countdown was seen to go from 10 to 9, so the same process
            // has to find the data by itself.
            File.WriteAllBytes(res, whole);
            server.Says("Boot →");
            Assert.Equal(0, server.Ends());
        }
        finally
        {
            Directory.Delete(data, true);
        }
    }
}
