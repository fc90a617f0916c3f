using LiteNetLib;

namespace Harrowdeep.Engine;

/// Faults that peers can cause as often as they like.
sealed class NetFaults : INetLogger
{
    static readonly NetFaults instance = new();
    static readonly SparingLog log = new();

    static long complaints;

    /// How often the packet library could not make sense of a packet.
    public static long Complaints => Volatile.Read(ref complaints);

    /// Takes the place of the packet library's own lines on the console.
    public static void Install() => NetDebug.Logger = instance;

    public static void Report(string what, Exception e) => log.Warning(what, $"{what} failed: {e}");

    void INetLogger.WriteNet(NetLogLevel level, string text, params object[] arguments)
    {
        if (level != NetLogLevel.Error)
            return;
        Interlocked.Increment(ref complaints);
        // One line, and one kind by its first words: the rest differs from datagram to datagram.
        var end = text.AsSpan().IndexOfAny(':', '\n');
        log.Warning("network", "Network: " + (end < 0 ? text : text[..Math.Min(text.Length, end + 80)].ReplaceLineEndings(" ")));
    }
}
