/*
 * Feeds file names, lengths and bytes into one running SHA-256 hash, so the result depends on the
 * order of the calls.
 */
using System.Security.Cryptography;
using System.Text;

namespace Harrowdeep.Content;

/// A short name for the state of some files.
sealed class Fingerprint
{
    readonly IncrementalHash hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);

    public void Add(string name, ReadOnlySpan<byte> data)
    {
        // The length marks where the data ends, so that bytes can't slide from one entry into the
        // next unnoticed.
        hash.AppendData(Encoding.UTF8.GetBytes($"{name}\n{data.Length}\n"));
        hash.AppendData(data);
    }

    public void Add(string file) => Add(Path.GetRelativePath(Repository.Root, file).Replace('\\', '/'), File.ReadAllBytes(file));

    /// A file, or all files of a folder.
    public void AddAll(string path)
    {
        if (File.Exists(path))
        {
            Add(path);
            return;
        }
        if (!Directory.Exists(path))
            throw new FileNotFoundException($"{path} is read by the content build but missing");
        // Directory.GetFiles promises no order, and the hash depends on it.
        foreach (var file in Directory.GetFiles(path, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            Add(file);
    }

    public override string ToString() => Convert.ToHexStringLower(hash.GetCurrentHash())[..16];
}
