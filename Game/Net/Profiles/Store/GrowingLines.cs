namespace Harrowdeep.Net.Profiles;

/// Reads a file of lines to which others may be appending: whole lines only, each once, on from where the last reading ended.
sealed class GrowingLines(string path, long position = 0)
{
    const int FirstBuffer = 1 << 16;

    long position = position;
    bool isAtLineStart = position == 0;

    /// The line is valid until the next one is asked for.
    public IEnumerable<ReadOnlyMemory<byte>> Next()
    {
        using var file = HeldFile.Wait(() =>
            new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0)
        );
        file.Position = position;
        var buffer = new byte[FirstBuffer];
        int held = 0,
            read;
        while ((read = file.Read(buffer, held, buffer.Length - held)) > 0)
        {
            held += read;
            int start = 0,
                end;
            while ((end = Array.IndexOf(buffer, (byte)'\n', start, held - start)) >= 0)
            {
                var line = buffer.AsMemory(start, end - start);
                position += line.Length + 1;
                start = end + 1;
                if (isAtLineStart)
                    yield return line;
                isAtLineStart = true;
            }
            held -= start;
            Buffer.BlockCopy(buffer, start, buffer, 0, held);
            if (held == buffer.Length)
                Array.Resize(ref buffer, held * 2);
        }
    }
}
