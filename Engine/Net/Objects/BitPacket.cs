using System.Buffers.Binary;

namespace Harrowdeep.Engine;

/// Writes numbers of any width side by side.
sealed class BitWriter(int size)
{
    // Eight bytes of slack: every write stores a whole word.
    readonly byte[] bytes = new byte[size + 8];
    int bits;

    public int Length => (bits + 7) / 8;
    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, Length);

    public void Clear()
    {
        bytes.AsSpan(0, Length).Clear();
        bits = 0;
    }

    /// At most 32 bits at once.
    public void Write(uint value, int width)
    {
        var word = bytes.AsSpan(bits / 8, 8);
        var there = BinaryPrimitives.ReadUInt64LittleEndian(word) & ((1UL << bits % 8) - 1);
        BinaryPrimitives.WriteUInt64LittleEndian(word, there | (ulong)value << bits % 8);
        bits += width;
    }

    public void Write(ulong value)
    {
        Write((uint)value, 32);
        Write((uint)(value >> 32), 32);
    }
}

/// Reads what BitWriter wrote; past the end everything is 0.
ref struct BitReader(ReadOnlySpan<byte> packet)
{
    readonly ReadOnlySpan<byte> bytes = packet;
    int bits;

    public readonly int Left => bytes.Length * 8 - bits;

    public uint Read(int width)
    {
        ulong word = 0;
        for (var i = 0; i < 5 && bits / 8 + i < bytes.Length; i++)
            word |= (ulong)bytes[bits / 8 + i] << 8 * i;
        var value = (uint)(word >> bits % 8 & (1UL << width) - 1);
        bits = Math.Min(bits + width, bytes.Length * 8);
        return value;
    }

    public ulong Read64() => Read(32) | (ulong)Read(32) << 32;
}
