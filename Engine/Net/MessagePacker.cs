using System.Buffers;
using System.Buffers.Binary;
using System.IO.Compression;

namespace Harrowdeep.Engine;

/// Long messages to clients travel packed: JSON says the same words again and again. Only the server packs, so it never unpacks a stranger's text.
static class MessagePacker
{
    const int WorthIt = 400, // bytes; what is shorter hardly shrinks
        QuickEnough = 256 * 1024; // what is longer would hold up the sea
    const int Quality = 4,
        Window = 20;
    const int SizeBytes = 4;

    public static (PacketKind Kind, byte[] Body) Pack(byte[] body)
    {
        if (body.Length is < WorthIt or > QuickEnough)
            return (PacketKind.Message, body);
        var room = ArrayPool<byte>.Shared.Rent(body.Length);
        try
        {
            BinaryPrimitives.WriteInt32LittleEndian(room, body.Length);
            var isSmaller = BrotliEncoder.TryCompress(body, room.AsSpan(SizeBytes, body.Length - SizeBytes), out var size, Quality, Window);
            return isSmaller ? (PacketKind.PackedMessage, room[..(SizeBytes + size)]) : (PacketKind.Message, body);
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(room);
        }
    }

    /// False when it is none, or says that it is longer than any message.
    public static bool TryUnpack(ReadOnlySpan<byte> packed, out byte[] body)
    {
        body = [];
        if (packed.Length < SizeBytes)
            return false;
        var size = BinaryPrimitives.ReadInt32LittleEndian(packed);
        if (size is <= 0 or > QuickEnough)
            return false;
        body = new byte[size];
        return BrotliDecoder.TryDecompress(packed[SizeBytes..], body, out var written) && written == size;
    }
}
