namespace Harrowdeep.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// The process's log: one line a message, every line begins "[Harrowdeep] ". Any thread may write.
public static class Log
{
    const string Prefix = "[Harrowdeep] ";

    /// Raised on the writing thread, with the whole line.
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warning(string text) => Write(LogLevel.Warning, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    /// A breach or an attempt at one: operators search for this mark.
    public static void Security(string text) => Write(LogLevel.Warning, "[Security] " + text);

    static void Write(LogLevel level, string text)
    {
        var line = Prefix + text;
        try
        {
            // Console writers are synchronised, so lines of several threads never mix.
            (level == LogLevel.Error ? Console.Error : Console.Out).WriteLine(line);
        }
        catch (IOException) { } // a full disk, or a console that is gone: what was at work goes on without the line
        Written?.Invoke(level, line);
    }
}
