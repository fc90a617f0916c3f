using System.Runtime.Versioning;
using System.Security.AccessControl;
using System.Security.Principal;

namespace Harrowdeep.Engine;

/// Files that are whole at any moment: written beside, flushed to disk, then moved into place in one step.
/// When a write returns, the new version outlives a power cut.
public static class AtomicFile
{
    /// Tests put another system's refusals here.
    internal static Action<string, string> MoveOver { get; set; } = static (beside, path) => File.Move(beside, path, overwrite: true);

    public static void Write(string path, string text, bool ownerOnly = false) =>
        Write(path, System.Text.Encoding.UTF8.GetBytes(text), ownerOnly);

    /// What must be on disk before the new version counts is done just before it takes its place.
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool ownerOnly = false, Action? beforeReplace = null)
    {
        var beside = path + ".tmp";
        try
        {
            using (var file = new FileStream(beside, Prepare(beside, ownerOnly)))
            {
                file.Write(bytes);
                Disk.Flush(file.SafeFileHandle);
            }
            beforeReplace?.Invoke();
        }
        catch
        {
            Discard(beside);
            throw;
        }
        Replace(beside, path);
    }

    /// A record as an indented document.
    public static void WriteJson<T>(string path, T record, Action? beforeReplace = null) =>
        Write(path, Json.Fill(record, isIndented: true), ownerOnly: false, beforeReplace);

    /// For what is too large to be held as one text.
    public static void Write(string path, Action<Stream> write, bool ownerOnly = false)
    {
        var beside = path + ".tmp";
        try
        {
            using var file = new SteadyFile(beside, Prepare(beside, ownerOnly));
            write(file);
            file.Flush(flushToDisk: true);
        }
        catch
        {
            Discard(beside);
            throw;
        }
        Replace(beside, path);
    }

    /// Moves a file that can't be read out of the way, so that nothing is written over it. Answers its new path.
    public static string SetAside(string path)
    {
        var aside = $"{path}.{Clock.Utc:yyyyMMdd-HHmmss}.unreadable";
        for (var n = 2; File.Exists(aside); n++)
            aside = $"{path}.{Clock.Utc:yyyyMMdd-HHmmss}-{n}.unreadable";
        File.Move(path, aside);
        Log.Error($"{Path.GetFileName(path)} could not be read and was set aside as {aside}");
        return aside;
    }

    static FileStreamOptions Prepare(string path, bool ownerOnly)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder && !Directory.Exists(folder))
            Directory.CreateDirectory(folder);
        var options = new FileStreamOptions
        {
            Mode = FileMode.Create,
            Access = FileAccess.Write,
            BufferSize = 0,
        };
        if (!ownerOnly)
            return options;
        File.Delete(path); // the mode counts only for a new file
        if (OperatingSystem.IsWindows())
            CreateForOwner(path);
        else
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }

    /// Else whoever may look into the folder reads it too.
    [SupportedOSPlatform("windows")]
    static void CreateForOwner(string path)
    {
        using var user = WindowsIdentity.GetCurrent();
        var security = new FileSecurity();
        security.SetAccessRuleProtection(isProtected: true, preserveInheritance: false);
        security.AddAccessRule(new FileSystemAccessRule(user.User!, FileSystemRights.FullControl, AccessControlType.Allow));
        new FileInfo(path).Create(FileMode.CreateNew, FileSystemRights.Write, FileShare.None, 1, FileOptions.None, security).Dispose();
    }

    /// Half a file would only take the room that is missing.
    internal static void Discard(string beside)
    {
        try
        {
            File.Delete(beside);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // the write's own failure is the one to tell
    }

    internal static void Replace(string beside, string path)
    {
        Move(beside, path);
        Disk.FlushFolderOf(path);
    }

    static void Move(string beside, string path)
    {
        try
        {
            HeldFile.Wait(() => MoveOver(beside, path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            File.Copy(beside, path, overwrite: true);
            using (var copy = File.OpenHandle(path, FileMode.Open, FileAccess.Write, FileShare.ReadWrite))
                Disk.Flush(copy);
            File.Delete(beside);
        }
    }

    /// Goes to disk piece by piece: one flush of a large file would hold up everybody else's for as long as it takes.
    sealed class SteadyFile(string path, FileStreamOptions options) : FileStream(path, options)
    {
        const int Piece = 1 << 20;

        int pending;

        public override void Write(ReadOnlySpan<byte> bytes)
        {
            base.Write(bytes);
            if ((pending += bytes.Length) < Piece)
                return;
            pending = 0;
            Flush(flushToDisk: true);
        }
    }
}
