using System.Text;

namespace Harrowdeep.Engine;

/// Files that only grow, line by line, and hold whole lines whatever happens.
public static class LineFile
{
    /// Appends all of the text or none of it, on disk when this returns. A line that a crash cut off is ended first.
    public static void Append(string path, string text)
    {
        var options = new FileStreamOptions
        {
            Mode = FileMode.OpenOrCreate,
            Access = FileAccess.ReadWrite,
            Share = FileShare.ReadWrite,
            BufferSize = 0,
        };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var file = new FileStream(path, options);
        var length = file.Length;
        if (length > 0)
        {
            file.Position = length - 1;
            if (file.ReadByte() != '\n')
                text = "\n" + text;
        }
        if (text.Length == 0)
            return;
        try
        {
            file.Write(Encoding.UTF8.GetBytes(text));
            file.Flush(flushToDisk: true);
            if (length == 0)
                Disk.FlushFolderOf(path);
        }
        catch
        {
            file.SetLength(length);
            throw;
        }
    }
}
