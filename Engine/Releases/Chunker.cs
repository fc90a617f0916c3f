using System.Security.Cryptography;

namespace Harrowdeep.Engine;

/// Cuts a file where its own bytes say so: after a change most pieces of the old file occur in the new one again.
/// Packer and players must cut alike, so every number here is part of the format.
public static class Chunker
{
    public const int Longest = 4 << 20;
    const int Shortest = 256 << 10;
    const ulong Boundary = 0xFFFFF;

    internal static readonly ulong[] Gear = BuildGear();

    public sealed record Chunk(long Offset, int Size, string Sha256);

    /// Progress is told the bytes cut so far. Throws when the file can't be read to the length it had.
    public static List<Chunk> Of(string path, Action<long>? progress = null)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 20);
        var chunks = new List<Chunk>();
        var length = file.Length;
        var buffer = new byte[Math.Min(length, Longest)];
        for (long at = 0; at < length; progress?.Invoke(at))
        {
            var piece = buffer.AsSpan(0, (int)Math.Min(Longest, length - at));
            file.Position = at;
            file.ReadExactly(piece);
            piece = piece[..End(piece)];
            chunks.Add(new Chunk(at, piece.Length, Convert.ToHexStringLower(SHA256.HashData(piece))));
            at += piece.Length;
        }
        return chunks;
    }

    static int End(ReadOnlySpan<byte> piece)
    {
        ulong hash = 0;
        for (var i = Shortest; i < piece.Length; i++)
        {
            hash = (hash << 1) + Gear[piece[i]];
            if ((hash & Boundary) == 0)
                return i + 1;
        }
        return piece.Length;
    }

    /// The SplitMix64 generator's first outputs.
    static ulong[] BuildGear()
    {
        const ulong step = 0x9E3779B97F4A7C15;
        var gear = new ulong[256];
        var state = step;
        for (var i = 0; i < gear.Length; i++)
        {
            state += step;
            var z = state;
            z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
            z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
            gear[i] = z ^ (z >> 31);
        }
        return gear;
    }
}

/// A piece of a listed file, in file order.
public sealed class ChunkRef
{
    public string sha256 = "";
    public long size;
}
