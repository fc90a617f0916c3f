namespace Harrowdeep.Engine;

/// A folder that several processes write belongs to one of them at a time.
public static class FolderLock
{
    /// Null while another process has it. Throws when the folder can't be written. The file stays: one deleted on closing
    /// could be locked by two processes at once.
    public static FileStream? TryTake(string folder)
    {
        var path = Path.Combine(Directory.CreateDirectory(folder).FullName, "lock");
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException e) when (IsHeld(e))
        {
            return null;
        }
    }

    /// "Sharing violation" on Windows, "would block" on Linux and on macOS.
    static bool IsHeld(IOException e) => (e.HResult & 0xFFFF) is 32 or 33 or 11 or 35;
}
