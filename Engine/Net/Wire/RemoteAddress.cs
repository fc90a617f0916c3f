using System.Buffers.Binary;
using System.Net;

namespace Harrowdeep.Engine;

/// An internet address with its port, as a key that costs no garbage.
readonly record struct RemoteAddress(ulong High, ulong Low, int Port)
{
    public static RemoteAddress Of(IPEndPoint point)
    {
        Span<byte> bytes = stackalloc byte[16];
        bytes.Clear();
        point.Address.TryWriteBytes(bytes, out _);
        return new(BinaryPrimitives.ReadUInt64LittleEndian(bytes), BinaryPrimitives.ReadUInt64LittleEndian(bytes[8..]), point.Port);
    }

    public bool IsSameMachine(RemoteAddress other) => High == other.High && Low == other.Low;
}
