/*
 * Checks how a server's profile secret comes to be, and how a sea server waits for it. The
 * temporary config folder receives profile.local.json, the stage collects what is logged, and the
 * command line decides which service the sea server asks. Field initializers run before the
 * constructor, so the usual arguments are remembered before they are replaced, and Dispose puts
 * them back before the folder goes.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Engine;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class ServerSecretTests : IDisposable
{
    readonly string[] usualArguments = [.. CommandLine.All.Skip(1)];
    readonly ServerFolder folder = new();
    readonly Stage stage = new();

    public ServerSecretTests() => CommandLine.Replace();

    string Place => Path.Combine(folder.Config, "profile.local.json");

    [Fact]
    public void Services_that_start_at_once_make_one_secret_for_their_owner_only()
    {
        // Eight calls race for one file. One file, one path in the log and 64 characters show that
        // a single secret came out of it.
        Parallel.For(0, 8, _ => ServerSecret.MakeIfMissing());
        var secret = ProfileArgs.ReadSecret();
        Assert.Equal(64, secret!.Length);
        Assert.Equal(Place, Assert.Single(Directory.GetFiles(folder.Config)));
        Assert.Contains(Place, stage.Said);
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Place));

        // With a secret in place a further call must leave it alone, or services that have already
        // read it would disagree.
        ServerSecret.MakeIfMissing();
        Assert.Equal(secret, ProfileArgs.ReadSecret());
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"secret\":")]
    public void What_cannot_be_read_is_told_and_stays(string text)
    {
        folder.Write("profile.local.json", text);
        ServerSecret.MakeIfMissing();
        Assert.Equal(text, File.ReadAllText(Place));
        Assert.Contains(Place, stage.Said);
    }

    [Fact]
    public void A_sea_server_waits_for_the_service_on_its_machine()
    {
        var waiting = Task.Run(ServerSecret.Await);
        Thread.Sleep(300);
        Assert.False(waiting.IsCompleted);
        ServerSecret.MakeIfMissing();
        Harbour.Eventually(() => waiting.IsCompleted, "it still waits");
        Assert.DoesNotContain("no secret", stage.Said);

        File.Delete(Place);
        // With the file gone and the profile service at another address, Await has nothing to wait
        // for: it must return and say that the secret is missing.
        CommandLine.Replace("--profile", "10.9.0.10:7800");
        ServerSecret.Await();
        Assert.Contains("This sea server has no secret", stage.Said);
    }

    public void Dispose()
    {
        CommandLine.Replace(usualArguments);
        stage.Dispose();
        folder.Dispose();
    }
}
