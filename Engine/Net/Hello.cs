/*
 * Writes and reads the two little-endian messages that open a connection: the client's Hello and
 * the server's Welcome. Each Write has a TryRead that expects the same offsets, so the two must
 * change together. Callers may use the results only when TryRead returns true.
 */
using System.Buffers.Binary;

namespace Harrowdeep.Engine;

/// What a client says with its request: that it speaks our language, its configuration hash, and the game's payload.
static class Hello
{
    public const int LargestPayload = 1000;
    const uint Language = 0x31444848;
    const int HeaderSize = 12;

    public static byte[] Write(ulong hash, ReadOnlySpan<byte> payload)
    {
        // Bytes 0 to 3 hold Language, 4 to 11 the hash, and the payload follows: 3 bytes of it
        // make 15. The caller keeps to LargestPayload, as TryRead takes no more.
        var hello = new byte[HeaderSize + payload.Length];
        BinaryPrimitives.WriteUInt32LittleEndian(hello, Language);
        BinaryPrimitives.WriteUInt64LittleEndian(hello.AsSpan(4), hash);
        payload.CopyTo(hello.AsSpan(HeaderSize));
        return hello;
    }

    public static bool TryRead(ReadOnlySpan<byte> hello, out ulong hash, out byte[] payload)
    {
        (hash, payload) = (0, []);
        // Allows 12 to 1012 bytes, so the fixed reads below stay inside the span.
        if (hello.Length is < HeaderSize or > HeaderSize + LargestPayload)
            return false;
        if (BinaryPrimitives.ReadUInt32LittleEndian(hello) != Language)
            return false;
        hash = BinaryPrimitives.ReadUInt64LittleEndian(hello[4..]);
        payload = hello[HeaderSize..].ToArray();
        return true;
    }
}

/// What a server says to a client it admits: the client's number, the server's time and its time of day.
static class Welcome
{
    /// <summary>
    /// Three fields of 8 bytes, at 0, 8 and 16.
    /// </summary>
    const int Size = 24;

    public static byte[] Write(ulong client, double serverTime, double serverUnix)
    {
        var body = new byte[Size];
        BinaryPrimitives.WriteUInt64LittleEndian(body, client);
        BinaryPrimitives.WriteDoubleLittleEndian(body.AsSpan(8), serverTime);
        BinaryPrimitives.WriteDoubleLittleEndian(body.AsSpan(16), serverUnix);
        return body;
    }

    public static bool TryRead(ReadOnlySpan<byte> body, out ulong client, out double serverTime, out double serverUnix)
    {
        (client, serverTime, serverUnix) = (0, 0, 0);
        if (body.Length != Size)
            return false;
        client = BinaryPrimitives.ReadUInt64LittleEndian(body);
        serverTime = BinaryPrimitives.ReadDoubleLittleEndian(body[8..]);
        serverUnix = BinaryPrimitives.ReadDoubleLittleEndian(body[16..]);
        // Number 0 belongs to the host's own client, and NaN or infinity would spoil clock sums.
        return client != 0 && double.IsFinite(serverTime) && double.IsFinite(serverUnix);
    }
}
