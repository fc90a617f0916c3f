using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Harrowdeep.Engine;

/// A growing packet. Kept and cleared, so that sending costs no garbage.
public sealed class NetWriter
{
    byte[] bytes = new byte[256];

    public int Length { get; private set; }
    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, Length);

    public void Clear() => Length = 0;

    public void Write(bool value) => Room(1)[0] = value ? (byte)1 : (byte)0;

    public void Write(byte value) => Room(1)[0] = value;

    public void Write(sbyte value) => Room(1)[0] = (byte)value;

    public void Write(short value) => Write((long)value);

    public void Write(ushort value) => Write((ulong)value);

    public void Write(int value) => Write((long)value);

    public void Write(uint value) => Write((ulong)value);

    /// Small numbers of either sign take one byte.
    public void Write(long value) => Write((ulong)(value << 1 ^ value >> 63));

    /// Seven bits a byte, low ones first.
    public void Write(ulong value)
    {
        if (bytes.Length - Length < 10)
            Grow(10);
        while (value > 0x7F)
        {
            bytes[Length++] = (byte)(value | 0x80);
            value >>= 7;
        }
        bytes[Length++] = (byte)value;
    }

    public void Write(float value) => BinaryPrimitives.WriteSingleLittleEndian(Room(4), value);

    /// Turned round, so that 0 and other round numbers are short.
    public void Write(double value) => Write(BinaryPrimitives.ReverseEndianness(BitConverter.DoubleToUInt64Bits(value)));

    public void Write(Vector2 value)
    {
        Write(value.X);
        Write(value.Y);
    }

    public void Write(Vector3 value)
    {
        Write(value.X);
        Write(value.Y);
        Write(value.Z);
    }

    public void Write(Quaternion value)
    {
        Write(value.X);
        Write(value.Y);
        Write(value.Z);
        Write(value.W);
    }

    /// Length plus one, then UTF-8; 0 stands for no text. What exceeds the limit is cut at a character.
    public void Write(string? text, int mostBytes = int.MaxValue)
    {
        if (text == null)
        {
            Write(0UL);
            return;
        }
        text = NetText.Cut(text, mostBytes);
        var size = Encoding.UTF8.GetByteCount(text);
        Write((ulong)size + 1);
        Encoding.UTF8.GetBytes(text, Room(size));
    }

    public void Write(byte[]? block)
    {
        if (block == null)
            Write(0UL);
        else
            Write(block.AsSpan());
    }

    public void Write(ReadOnlySpan<byte> block)
    {
        Write((ulong)block.Length + 1);
        Append(block);
    }

    /// The bytes alone, without their length.
    internal void Append(ReadOnlySpan<byte> raw) => raw.CopyTo(Room(raw.Length));

    Span<byte> Room(int size)
    {
        if (bytes.Length - Length < size)
            Grow(size);
        Length += size;
        return bytes.AsSpan(Length - size, size);
    }

    void Grow(int size) => Array.Resize(ref bytes, Math.Max(bytes.Length * 2, Length + size));
}
