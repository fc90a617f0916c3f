using System.IO.Compression;
using System.Text;

namespace Harrowdeep.Engine;

/// Packs assets into a bundle. The same assets give the same bytes, in whatever order they were added.
public sealed class BundleWriter
{
    readonly SortedDictionary<string, (string Kind, byte[] Data)> assets = new(StringComparer.Ordinal);

    public IEnumerable<string> Keys => assets.Keys;

    public void Add(string key, string kind, byte[] data)
    {
        if (!assets.TryAdd(key, (kind, data))) throw new ArgumentException($"\"{key}\" is packed twice", nameof(key));
    }

    public void Write(string path)
    {
        var packed = assets.Values.AsParallel().AsOrdered().Select(a => Pack(a.Data)).ToList();
        using var memory = new MemoryStream();
        using (var writer = new BinaryWriter(memory, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(Encoding.ASCII.GetBytes(Bundle.Magic));
            writer.Write(assets.Count);
            writer.Write(packed.Sum(p => (long)p.Length));
            long place = 0;
            foreach (var ((key, asset), stored) in assets.Zip(packed))
            {
                writer.Write(key);
                writer.Write(asset.Kind);
                writer.Write(place);
                writer.Write(stored.Length);
                writer.Write(asset.Data.Length);
                place += stored.Length;
            }
            foreach (var stored in packed) writer.Write(stored);
        }
        AtomicFile.Write(path, memory.GetBuffer().AsSpan(0, (int)memory.Length));
    }

    /// Deflated when that saves a tenth: pictures and sounds are compressed already.
    static byte[] Pack(byte[] data)
    {
        using var memory = new MemoryStream();
        using (var deflate = new DeflateStream(memory, CompressionLevel.Optimal, leaveOpen: true)) deflate.Write(data);
        return memory.Length < data.Length * 0.9 ? memory.ToArray() : data;
    }
}
