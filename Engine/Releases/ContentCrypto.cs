using System.Buffers;
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Harrowdeep.Engine;

/// Enciphered bundles: magic, 16 bytes of salt, and the bundle under AES-256 in counter mode. They are deciphered while
/// they are read, from any place, so that no plain copy lies on a player's disk.
public static partial class ContentCrypto
{
    const int SaltSize = 16,
        HeaderSize = 24,
        TableSize = 32,
        Iterations = 20_000,
        Block = 16;
    const string SaltPrefix = "saltgrave/set";

    static ReadOnlySpan<byte> Magic => "QVDREB01"u8;

    /// Two tables of 32 bytes that every packed game brings. Only both together make the secret, which is never kept whole.
    public static byte[]? Tables { get; set; }

    public static bool IsEncrypted(string path)
    {
        try
        {
            using var file = File.OpenRead(path);
            Span<byte> start = stackalloc byte[Magic.Length];
            return file.ReadAtLeast(start, start.Length, throwOnEndOfStream: false) == start.Length && start.SequenceEqual(Magic);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    /// The plain bundle as a stream, or null when the file isn't enciphered.
    public static Stream? OpenDecrypted(string path) =>
        OpenDecrypted(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read, 64 << 10));

    /// Takes the file over, also when it answers null.
    public static Stream? OpenDecrypted(Stream file)
    {
        try
        {
            Span<byte> header = stackalloc byte[HeaderSize];
            file.Position = 0;
            if (file.ReadAtLeast(header, HeaderSize, throwOnEndOfStream: false) < HeaderSize || !header.StartsWith(Magic))
            {
                file.Dispose();
                return null;
            }
            var (key, iv) = DeriveKeyIv(header[Magic.Length..]);
            return new CtrStream(file, HeaderSize, key, iv);
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    /// Enciphers a file in place, for whoever publishes it. One that is enciphered already stays as it is.
    public static void EncryptFile(string path, string logicalName)
    {
        if (IsEncrypted(path))
            return;
        var body = File.ReadAllBytes(path);
        var salt = Salt(logicalName, Digest.Of(body));
        var (key, iv) = DeriveKeyIv(salt);
        CtrTransform(body, 0, key, iv);
        AtomicFile.Write(path, [.. Magic, .. salt, .. body]);
    }

    /// The digest belongs to it: two releases of a set under one keystream would give away where they differ, and how.
    internal static byte[] Salt(string logicalName, string digest) =>
        SHA256.HashData(Encoding.UTF8.GetBytes($"{SaltPrefix}{logicalName}/{digest}"))[..SaltSize];

    internal static (byte[] Key, byte[] Iv) DeriveKeyIv(ReadOnlySpan<byte> salt)
    {
        var made = Rfc2898DeriveBytes.Pbkdf2(Master(), salt, Iterations, HashAlgorithmName.SHA256, 48);
        return (made[..32], made[32..]);
    }

    static byte[] Master()
    {
        if (Tables is not { Length: TableSize * 2 } tables)
            throw new CryptographicException("this game can't read enciphered content");
        var master = new byte[TableSize];
        for (var i = 0; i < TableSize; i++)
            master[i] = (byte)(tables[i] ^ tables[TableSize + i]);
        return master;
    }

    /// Enciphers and deciphers alike; the place is that of the buffer's first byte in the plain bundle.
    internal static void CtrTransform(Span<byte> buffer, long place, byte[] key, byte[] iv)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        const int most = 64 << 10;
        var stream = ArrayPool<byte>.Shared.Rent(most);
        while (buffer.Length > 0)
        {
            var skipped = (int)(place % Block);
            var blocks = Math.Min(most, (skipped + buffer.Length + Block - 1) / Block * Block);
            for (var at = 0; at < blocks; at += Block)
                MakeCounter(iv, (place - skipped + at) / Block, stream.AsSpan(at, Block));
            aes.EncryptEcb(stream.AsSpan(0, blocks), stream.AsSpan(0, blocks), PaddingMode.None);
            var count = Math.Min(buffer.Length, blocks - skipped);
            for (var i = 0; i < count; i++)
                buffer[i] ^= stream[skipped + i];
            buffer = buffer[count..];
            place += count;
        }
        ArrayPool<byte>.Shared.Return(stream, clearArray: true);
    }

    internal static void MakeCounter(ReadOnlySpan<byte> iv, long block, Span<byte> counter) =>
        BinaryPrimitives.WriteUInt128BigEndian(counter, unchecked(BinaryPrimitives.ReadUInt128BigEndian(iv) + (UInt128)block));
}
