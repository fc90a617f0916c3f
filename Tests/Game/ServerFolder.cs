using Harrowdeep.Tests.Engine;

namespace Harrowdeep.Tests.Game;

/// An installed server's config folder, for as long as a test runs.
sealed class ServerFolder : IDisposable
{
    readonly string before = Folders.Data;
    readonly DirectoryInfo root = Directory.CreateTempSubdirectory("harrowdeep");
    readonly Stage stage = new();

    public ServerFolder()
    {
        Folders.Data = Path.Combine(root.FullName, "Data");
        Directory.CreateDirectory(Config);
    }

    public string Config => Path.Combine(root.FullName, "Server", "config");

    public void Write(string file, string text) => File.WriteAllText(Path.Combine(Config, file), text);

    /// Puts a folder where the file belongs, so that nobody can write it.
    public void Block(string file)
    {
        File.Delete(Path.Combine(Config, file));
        Directory.CreateDirectory(Path.Combine(Config, file, "blocked"));
    }

    /// Until all that changed lies on the disk.
    public void Settle()
    {
        for (var start = Environment.TickCount64; !StateFile.HaveAllBeenWritten(); Thread.Sleep(2))
        {
            Assert.True(Environment.TickCount64 - start < 10_000, $"State files are not written\n{stage.Said}");
            stage.Frames();
        }
    }

    public void Dispose()
    {
        Settle();
        stage.Dispose();
        Folders.Data = before;
        root.Delete(recursive: true);
    }
}
