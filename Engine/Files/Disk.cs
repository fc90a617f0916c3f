using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Harrowdeep.Engine;

/// Waits until the disk holds what was written. Who comes while it is busy for others shares the next flush:
/// that is several times as fast as each flushing for himself.
public static partial class Disk
{
    const int ReadOnly = 0,
        CloseOnExec = 0x80000;
    const uint StartWriting = 2;

    /// Files and folders together: the file system's journal is written once for all of them.
    static readonly SharedRuns<(SafeFileHandle? File, string? Folder)> flushes = new(Flush);

    public static void Flush(SafeFileHandle file)
    {
        flushes.Join((file, null));
        RandomAccess.FlushToDisk(file); // finds almost all done, but only this makes sure
    }

    /// For a file that was written over in place: what is left to share is the disk's own flush, and that the system shares.
    public static void FlushContent(SafeFileHandle file)
    {
        if (!OperatingSystem.IsLinux())
            RandomAccess.FlushToDisk(file);
        else if (DataSync(file) != 0)
            throw new IOException($"A file can't be flushed: error {Marshal.GetLastPInvokeError()}");
    }

    /// A file that is new in its folder, or has a new name, is safe only when the folder is.
    public static void FlushFolderOf(string path)
    {
        // Elsewhere folders can't be flushed; the file system's own journal keeps their order.
        if (OperatingSystem.IsLinux())
            flushes.Join((null, Path.GetDirectoryName(Path.GetFullPath(path))!));
    }

    static void Flush(IReadOnlyList<(SafeFileHandle? File, string? Folder)> batch)
    {
        // All are on their way before the first is waited for.
        if (OperatingSystem.IsLinux() && batch.Count > 1)
            foreach (var (file, _) in batch)
                if (file != null)
                    _ = SyncFileRange(file, 0, 0, StartWriting);
        // The first one's flush writes the file system's journal for all; the others do their own side by side.
        if (batch.FirstOrDefault(one => one.File != null).File is { } first)
            RandomAccess.FlushToDisk(first);
        foreach (var path in batch.Select(one => one.Folder).OfType<string>().Distinct())
            FlushFolder(path);
    }

    static void FlushFolder(string path)
    {
        using var folder = Open(path, ReadOnly | CloseOnExec);
        if (folder.IsInvalid)
            throw new IOException($"{path} can't be flushed: error {Marshal.GetLastPInvokeError()}");
        RandomAccess.FlushToDisk(folder);
    }

    [LibraryImport("libc", EntryPoint = "open", SetLastError = true, StringMarshalling = StringMarshalling.Utf8)]
    private static partial SafeFileHandle Open(string path, int flags);

    [LibraryImport("libc", EntryPoint = "fdatasync", SetLastError = true)]
    private static partial int DataSync(SafeFileHandle file);

    [LibraryImport("libc", EntryPoint = "sync_file_range")]
    private static partial int SyncFileRange(SafeFileHandle file, long offset, long count, uint flags);
}
