/*
 * Turns bytes, streams and files into digests as text, which Same then compares.
 */
using System.Security.Cryptography;

namespace Harrowdeep.Engine;

/// SHA-256 as lower-case hex.
public static class Digest
{
    public static string Of(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));

    /// <summary>
    /// Reads from the stream's current position to its end, not from its start.
    /// </summary>
    public static string Of(Stream stream) => Convert.ToHexStringLower(SHA256.HashData(stream));

    public static string OfFile(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 1 << 20, FileOptions.SequentialScan);
        return Of(file);
    }

    /// <summary>
    /// Outside.IsDigest lets upper-case hex through, so case can't count here.
    /// </summary>
    public static bool Same(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}
