namespace Harrowdeep.Engine;

/// A scanner or a backup may hold a file for a moment, and Windows refuses it to everybody else meanwhile.
public static class HeldFile
{
    const int Attempts = 7;
    const int FirstPauseMs = 40;

    public static string ReadText(string path) => Wait(() => File.ReadAllText(path));

    public static byte[] ReadBytes(string path) => Wait(() => File.ReadAllBytes(path));

    public static void Wait(Action work) =>
        Wait(() =>
        {
            work();
            return true;
        });

    /// Does what needs the file, and again for most of a second while it is refused. The last refusal is the caller's.
    public static T Wait<T>(Func<T> work)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                return work();
            }
            catch (Exception e) when (attempt < Attempts && MayPass(e))
            {
                Thread.Sleep(FirstPauseMs * attempt);
            }
        }
    }

    /// Windows calls it forbidden, not busy, to replace a file that somebody reads.
    static bool MayPass(Exception e) =>
        e is UnauthorizedAccessException or IOException and not (FileNotFoundException or DirectoryNotFoundException);
}
