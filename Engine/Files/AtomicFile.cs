namespace Harrowdeep.Engine;

/// Files that are whole at any moment: written beside, flushed to disk, then moved into place in one step.
public static class AtomicFile
{
    public static void Write(string path, string text) => Write(path, System.Text.Encoding.UTF8.GetBytes(text));

    public static void Write(string path, ReadOnlySpan<byte> bytes, bool ownerOnly = false)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        var beside = path + ".tmp";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, BufferSize = 0 };
        if (ownerOnly)
        {
            File.Delete(beside);        // the mode counts only for a new file
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        using (var file = new FileStream(beside, options))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }

    /// Moves a file that can't be read out of the way, so that nothing is written over it. Answers its new path.
    public static string SetAside(string path)
    {
        var aside = $"{path}.{Clock.Utc:yyyyMMdd-HHmmss}.unreadable";
        for (var n = 2; File.Exists(aside); n++) aside = $"{path}.{Clock.Utc:yyyyMMdd-HHmmss}-{n}.unreadable";
        File.Move(path, aside);
        Log.Error($"{Path.GetFileName(path)} could not be read and was set aside as {aside}");
        return aside;
    }
}
