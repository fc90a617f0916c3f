namespace Harrowdeep.Engine;

/// Puts together what came in several packets.
sealed class Pieces
{
    const int Keep = 16 * 1024;

    byte[] buffer = [];
    int length;
    bool isTooLong;

    /// True when the whole is there. False while pieces are missing, and for a whole that is longer than the limit.
    public bool Join(ReadOnlySpan<byte> piece, bool more, int limit, out ReadOnlySpan<byte> whole, out bool tooLong)
    {
        isTooLong |= length + piece.Length > limit;
        tooLong = isTooLong && !more;
        whole = piece;
        if (!more && length == 0 && !isTooLong)
            return true; // the usual case: nothing to copy
        if (!isTooLong)
            Append(piece);
        if (more)
            return false;
        whole = buffer.AsSpan(0, length);
        length = 0;
        isTooLong = false;
        if (buffer.Length > Keep)
            buffer = [];
        return !tooLong;
    }

    void Append(ReadOnlySpan<byte> piece)
    {
        if (buffer.Length < length + piece.Length)
            Array.Resize(ref buffer, Math.Max(length + piece.Length, buffer.Length * 2));
        piece.CopyTo(buffer.AsSpan(length));
        length += piece.Length;
    }
}
