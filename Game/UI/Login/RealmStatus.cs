using System.Net;
using System.Net.NetworkInformation;

namespace Harrowdeep.UI.Login;

/// Whether a sea server runs on this machine. Only looks: a trial bind could take the port from one that is starting.
static class RealmStatus
{
    public const int FirstPort = 7777;

    public static bool IsLocalServerUp(int port)
    {
        try
        {
            return IPGlobalProperties.GetIPGlobalProperties().GetActiveUdpListeners().Any(at => at.Port == port && IsOurs(at.Address));
        }
        catch (NetworkInformationException)
        {
            return false;
        }
    }

    static bool IsOurs(IPAddress address) =>
        IPAddress.IsLoopback(address) || address.Equals(IPAddress.Any) || address.Equals(IPAddress.IPv6Any);
}
