/*
 * Decodes a packet front to back by cutting each value off the span `left`, so callers must read
 * in the order and types of the writing. Integers go through UInt64, fixed-size floats and blocks
 * through Take, and bad input ends in Break. A copy of the struct advances on its own, so helpers
 * must take the reader by ref.
 */
using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Harrowdeep.Engine;

/// Reads what NetWriter wrote. Never throws: a packet that is short or wrong reads as zeros and leaves IsBroken set.
public ref struct NetReader(ReadOnlySpan<byte> packet)
{
    ReadOnlySpan<byte> left = packet;

    public bool IsBroken { get; private set; }
    public readonly bool IsAtEnd => left.IsEmpty;

    /// Everything was there, and nothing more.
    public readonly bool IsWhole => left.IsEmpty && !IsBroken;

    public bool Bool()
    {
        var value = Byte();
        if (value > 1)
            Break();
        return value == 1;
    }

    public byte Byte() => Take(1) is { Length: 1 } one ? one[0] : (byte)0;

    public sbyte SByte() => (sbyte)Byte();

    public short Int16() => (short)Within(Int64(), short.MinValue, short.MaxValue);

    public ushort UInt16() => (ushort)Within(UInt64(), ushort.MaxValue);

    public int Int32() => (int)Within(Int64(), int.MinValue, int.MaxValue);

    public uint UInt32() => (uint)Within(UInt64(), uint.MaxValue);

    public long Int64()
    {
        var value = UInt64();
        // Undoes zigzag, where the lowest bit holds the sign: 4 gives 2, and 3 gives 1 ^ -1 = -2.
        return (long)(value >> 1) ^ -(long)(value & 1);
    }

    public ulong UInt64()
    {
        // Seven bits per byte, lowest first, with the top bit set while more follow: AC 02 gives
        // 44 + (2 << 7) = 300.
        ulong value = 0;
        for (var i = 0; i < left.Length && i < 10; i++)
        {
            var part = left[i];
            // Nine bytes fill 63 bits, so the tenth may add just one and must be the last.
            if (i == 9 && part > 1)
                break;
            value |= (ulong)(part & 0x7F) << 7 * i;
            if (part > 0x7F)
                continue;
            left = left[(i + 1)..];
            return value;
        }
        Break();
        return 0;
    }

    public float Single() => Take(4) is { Length: 4 } four ? BinaryPrimitives.ReadSingleLittleEndian(four) : 0;

    /// <summary>
    /// Round numbers end in zero bytes; reversed, these lead and cost nothing: 1.0 travels as
    /// 0xF03F, in three bytes.
    /// </summary>
    public double Double() => BitConverter.UInt64BitsToDouble(BinaryPrimitives.ReverseEndianness(UInt64()));

    public Vector2 Vector2() => new(Single(), Single());

    public Vector3 Vector3() => new(Single(), Single(), Single());

    public Quaternion Quaternion() => new(Single(), Single(), Single(), Single());

    /// A text of at most so many bytes, or null.
    public string? Text(int mostBytes = int.MaxValue)
    {
        var bytes = Block(out var isPresent);
        if (bytes.Length > mostBytes)
            Break();
        return isPresent && !IsBroken ? Encoding.UTF8.GetString(bytes) : null;
    }

    public byte[]? Bytes()
    {
        var bytes = Block(out var isPresent);
        return isPresent ? bytes.ToArray() : null;
    }

    /// Valid as long as the packet is.
    public ReadOnlySpan<byte> Span() => Block(out _);

    ReadOnlySpan<byte> Block(out bool isPresent)
    {
        var size = UInt64();
        // The size is stored plus one: 0 is null, 1 is empty.
        isPresent = size > 0;
        return isPresent ? Take(size - 1) : default;
    }

    internal ReadOnlySpan<byte> Take(ulong size)
    {
        // Compared as ulong, so that a huge size fails here before the casts to int could cut it.
        if (size > (ulong)left.Length)
        {
            Break();
            return default;
        }
        var taken = left[..(int)size];
        left = left[(int)size..];
        return taken;
    }

    long Within(long value, long least, long most)
    {
        if (value >= least && value <= most)
            return value;
        Break();
        return 0;
    }

    ulong Within(ulong value, ulong most)
    {
        if (value <= most)
            return value;
        Break();
        return 0;
    }

    void Break()
    {
        IsBroken = true;
        // Dropping the rest makes later reads fail too, and ends loops that wait for IsAtEnd.
        left = default;
    }
}
