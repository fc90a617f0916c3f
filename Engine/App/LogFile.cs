using System.Text;

namespace Harrowdeep.Engine;

/// The log of a program without a console, as a file that its player can send to somebody. It begins anew with each start.
public static class LogFile
{
    public static void Open(string path)
    {
        StreamWriter file;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // A second game on this machine goes without: the first one holds the file.
            file = new(new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read), new UTF8Encoding(false))
            {
                AutoFlush = true,
            };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"This log is not kept in a file: {e.Message}");
            return;
        }
        var writer = TextWriter.Synchronized(file);
        Log.Written += (_, line) => Write(line);
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Write(e.ExceptionObject.ToString());

        void Write(string? line)
        {
            try
            {
                writer.WriteLine(line);
            }
            catch (IOException) { } // a full disk ends no game
        }
    }
}
