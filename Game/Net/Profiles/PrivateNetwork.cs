using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Harrowdeep.Net.Profiles;

/// Addresses that no stranger's line leads to: only there may passwords and tokens go unencrypted.
static class PrivateNetwork
{
    public static bool Holds(IPAddress address) => Holds(address, OwnAddresses);

    internal static bool Holds(IPAddress address, Func<IEnumerable<IPAddress>> own)
    {
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        if (IPAddress.IsLoopback(address))
            return true;
        if (address.AddressFamily == AddressFamily.InterNetworkV6)
            return address.IsIPv6UniqueLocal || address.IsIPv6LinkLocal;
        return address.GetAddressBytes() switch
        {
            [10, ..] or [172, >= 16 and < 32, ..] or [192, 168, ..] or [169, 254, ..] or [100, >= 64 and < 128, ..] => true,
            // Some VPNs hand out addresses of these two blocks, which are private only for who has one himself.
            [(25 or 26) and var block, ..] => own().Any(mine => mine.GetAddressBytes() is [var first, _, _, _] && first == block),
            _ => false,
        };
    }

    static IEnumerable<IPAddress> OwnAddresses() =>
        NetworkInterface
            .GetAllNetworkInterfaces()
            .SelectMany(static one => one.GetIPProperties().UnicastAddresses)
            .Select(static given => given.Address);
}
