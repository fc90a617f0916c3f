namespace Harrowdeep.Tests.Game.Combat;

/// An installed server's config folder, for as long as a test runs.
sealed class ServerFolder : IDisposable
{
    readonly string before = Folders.Data;
    readonly DirectoryInfo root = Directory.CreateTempSubdirectory("harrowdeep");

    public ServerFolder()
    {
        Folders.Data = Path.Combine(root.FullName, "Data");
        Directory.CreateDirectory(Config);
    }

    string Config => Path.Combine(root.FullName, "Server", "config");

    public void Write(string file, string text) => File.WriteAllText(Path.Combine(Config, file), text);

    /// Puts a folder where the file belongs, so that nobody can write it.
    public void Block(string file)
    {
        File.Delete(Path.Combine(Config, file));
        Directory.CreateDirectory(Path.Combine(Config, file, "blocked"));
    }

    public void Dispose()
    {
        Folders.Data = before;
        root.Delete(recursive: true);
    }
}
