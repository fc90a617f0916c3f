/*
 * Adds up the bytes each connection delivers per whole clock second and cuts it for one huge
 * second or for several heavy ones in a row. Install hooks the session's traffic events, once
 * only, since a second hook would count every byte twice.
 */
namespace Harrowdeep.Net.Security;

/// Cuts connections that send more than any honest client could.
public static class TransportWatchdog
{
    const int MostPerSecond = 524288,
        HeavySecond = 98304,
        MostHeavy = 3;

    static readonly Dictionary<ulong, (long Second, int Bytes, int Heavy)> rates = [];
    static readonly SparingLog floods = new();
    static bool isInstalled;

    /// Connections cut since the start.
    public static int Cut { get; private set; }

    public static void Install(NetSession session)
    {
        if (isInstalled)
            return;
        isInstalled = true;
        session.Traffic += OnData;
        session.TrafficEnded += static connection => rates.Remove(connection);
    }

    static void OnData(ulong connection, int bytes)
    {
        var now = (long)Clock.Real;
        rates.TryGetValue(connection, out var rate);
        // The second just ended adds to the heavy count or resets it: after four heavy ones in a
        // row, 4 > 3 cuts at the next data. Seconds without data are passed over.
        if (rate.Second != now)
            rate = (now, 0, rate.Bytes <= HeavySecond ? 0 : rate.Heavy + 1);
        rate.Bytes += bytes;
        rates[connection] = rate;
        if (rate.Bytes <= MostPerSecond && rate.Heavy <= MostHeavy)
            return;
        rates.Remove(connection);
        Cut++;
        var machine = NetSession.Current.CutTraffic(connection, "Disconnected: too much data.");
        floods.Security(
            machine,
            $"transport connection {connection} flooding "
                + $"({rate.Bytes / 1024} KB this second, {rate.Heavy} s over {HeavySecond / 1024} KB/s): cut off"
        );
    }
}
