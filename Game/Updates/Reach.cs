/*
 * Tells from the system's network interfaces how the device is connected; nothing is remembered,
 * so each read of Now looks again unless Given is set.
 */
using System.Net.NetworkInformation;

namespace Harrowdeep.Updates;

public enum NetworkKind
{
    None,
    Carrier,
    Local,
}

/// How this device is connected: over a carrier every megabyte may cost its player money.
public static class Reach
{
    /// Tests set it.
    internal static NetworkKind? Given { get; set; }

    public static NetworkKind Now => Given ?? Look();

    static NetworkKind Look()
    {
        var kind = NetworkKind.None;
        foreach (var line in NetworkInterface.GetAllNetworkInterfaces())
        {
            // Loopback would otherwise pass for a local network.
            if (
                line.OperationalStatus is not (OperationalStatus.Up or OperationalStatus.Unknown)
                || line.NetworkInterfaceType == NetworkInterfaceType.Loopback
            )
                continue;
            // One other line settles it: carrier and Ethernet together give Local, in whichever
            // order they come.
            if (line.NetworkInterfaceType is not (NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2))
                return NetworkKind.Local;
            kind = NetworkKind.Carrier;
        }
        return kind;
    }
}
