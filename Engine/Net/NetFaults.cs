using LiteNetLib;

namespace Harrowdeep.Engine;

/// Faults that peers can cause as often as they like: each kind is logged once a second at most, with the number left out.
sealed class NetFaults : INetLogger
{
    const double Pause = 1;

    static readonly NetFaults instance = new();
    static readonly Dictionary<string, (double Next, int Silent)> kinds = [];

    static long complaints;

    /// How often the packet library could not make sense of a packet.
    public static long Complaints => Volatile.Read(ref complaints);

    /// Takes the place of the packet library's own lines on the console.
    public static void Install() => NetDebug.Logger = instance;

    public static void Report(string what, Exception e) => Say(what, $"{what} failed: {e}");

    void INetLogger.WriteNet(NetLogLevel level, string text, params object[] arguments)
    {
        if (level != NetLogLevel.Error) return;
        Interlocked.Increment(ref complaints);
        // One line, and one kind by its first words: the rest differs from datagram to datagram.
        var end = text.AsSpan().IndexOfAny(':', '\n');
        Say("network", "Network: " + (end < 0 ? text : text[..Math.Min(text.Length, end + 80)].ReplaceLineEndings(" ")));
    }

    static void Say(string kind, string text)
    {
        lock (kinds)
        {
            var (next, silent) = kinds.GetValueOrDefault(kind);
            if (Clock.Real < next) { kinds[kind] = (next, silent + 1); return; }
            kinds[kind] = (Clock.Real + Pause, 0);
            Log.Warning(silent == 0 ? text : $"{text} (and {silent} more like it)");
        }
    }
}
