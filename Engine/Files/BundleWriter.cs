using System.IO.Compression;
using System.Text;

namespace Harrowdeep.Engine;

/// Packs assets into a bundle. The same assets give the same bytes, in whatever order they were added.
public sealed class BundleWriter
{
    /// Length is that of the full data; -1 says that Data is full and not packed yet.
    readonly record struct Asset(string Kind, byte[] Data, int Length = -1);

    readonly SortedDictionary<string, Asset> assets = new(StringComparer.Ordinal);

    public IEnumerable<string> Keys => assets.Keys;

    public void Add(string key, string kind, byte[] data) => Add(key, new Asset(kind, data));

    /// Takes an asset over from another bundle as it is stored there.
    public void Copy(Bundle from, string name, string key)
    {
        var (entry, data) = from.Stored(name);
        Add(key, new Asset(entry.Kind, data, entry.Length));
    }

    void Add(string key, Asset asset)
    {
        if (!assets.TryAdd(key, asset))
            throw new ArgumentException($"\"{key}\" is packed twice", nameof(key));
    }

    public void Write(string path)
    {
        var packed = assets.Values.AsParallel().AsOrdered().Select(Pack).ToList();
        using var memory = new MemoryStream();
        using (var writer = new BinaryWriter(memory, Encoding.UTF8, leaveOpen: true))
        {
            writer.Write(Encoding.ASCII.GetBytes(Bundle.Magic));
            writer.Write(assets.Count);
            writer.Write(packed.Sum(p => (long)p.Data.Length));
            long place = 0;
            foreach (var (key, asset) in assets.Keys.Zip(packed))
            {
                writer.Write(key);
                writer.Write(asset.Kind);
                writer.Write(place);
                writer.Write(asset.Data.Length);
                writer.Write(asset.Length);
                place += asset.Data.Length;
            }
            foreach (var asset in packed)
                writer.Write(asset.Data);
        }
        AtomicFile.Write(path, memory.GetBuffer().AsSpan(0, (int)memory.Length));
    }

    /// Deflated when that saves a tenth: pictures and sounds are compressed already.
    static Asset Pack(Asset asset)
    {
        if (asset.Length >= 0)
            return asset;
        using var memory = new MemoryStream();
        using (var deflate = new DeflateStream(memory, CompressionLevel.Optimal, leaveOpen: true))
            deflate.Write(asset.Data);
        return asset with { Length = asset.Data.Length, Data = memory.Length < asset.Data.Length * 0.9 ? memory.ToArray() : asset.Data };
    }
}
