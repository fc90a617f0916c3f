using System.Buffers;

namespace Harrowdeep.Net.Profiles;

/// One line of the profile protocol on its way in: UTF-8 JSON up to a line feed, the end of the stream, or a limit.
sealed class ProfileLine(int longest) : IDisposable
{
    public const int LongestFromStranger = 1 << 18;
    public const int LongestRequest = 1 << 20;
    public const int LongestReply = 1 << 24;

    byte[] buffer = ArrayPool<byte>.Shared.Rent(1 << 14);
    int held,
        length = -1;

    public bool IsComplete => length >= 0;

    /// Without its line feed.
    public ReadOnlySpan<byte> Text => buffer.AsSpan(0, length);

    /// The sender has written more than this line.
    public bool HasMore { get; private set; }

    /// The limit came before the line's end.
    public bool IsCut { get; private set; }

    /// Lets a cut line go on up to a higher limit.
    public void Extend(int to)
    {
        longest = to;
        length = -1;
        IsCut = false;
    }

    /// Where to read the next bytes to.
    public Memory<byte> Room
    {
        get
        {
            if (held == buffer.Length)
                Grow();
            return buffer.AsMemory(held, Math.Min(buffer.Length, longest) - held);
        }
    }

    /// Takes what was read into Room; nothing means that the stream has ended.
    public void Add(int count)
    {
        var end = buffer.AsSpan(held, count).IndexOf((byte)'\n');
        var after = held + count;
        if (end >= 0)
            length = held + end;
        else if (count == 0 || after == longest)
        {
            length = after;
            IsCut = count > 0;
        }
        HasMore = count > 0 && length >= 0 && (end < 0 || length + 1 < after);
        held = after;
    }

    /// A record as a line.
    public static byte[] Of<T>(T record)
    {
        var line = Json.WriteBytes(record);
        Array.Resize(ref line, line.Length + 1);
        line[^1] = (byte)'\n';
        return line;
    }

    public void Dispose() => ArrayPool<byte>.Shared.Return(buffer);

    void Grow()
    {
        var larger = ArrayPool<byte>.Shared.Rent(buffer.Length * 2);
        buffer.CopyTo(larger, 0);
        ArrayPool<byte>.Shared.Return(buffer);
        buffer = larger;
    }
}
