/*
 * Leaves the bytes of packets as they are, but keeps a line for each sender and drops a packet, by
 * setting its length to 0, when its line is cut or can't be opened.
 */
using System.Net;

namespace Harrowdeep.Engine;

/// Unencrypted traffic: hosts, local and test servers.
sealed class PlainWire() : Wire(0)
{
    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        // TryOpen runs only for an address without a line.
        if (!TryFind(endPoint, out var line) && !TryOpen(line = new WireLine(endPoint)))
        {
            Refuse();
            length = 0;
            return;
        }
        line.Heard();
        if (line.IsCut)
            length = 0;
        else
            line.Count(length);
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length) { }
}
