using System.IO.Compression;
using System.Text;

namespace Harrowdeep.Engine;

/// A file of assets, each under a lower-case key and of one kind. Assets are read on first use and then shared.
/// Layout: magic, index (key, kind, place, stored length, full length) and the data; large entries are deflated.
public sealed class Bundle : IDisposable
{
    internal const string Magic = "HDBUNDLE1";

    internal readonly record struct Entry(string Kind, long Place, int Stored, int Length);

    readonly Dictionary<string, Entry> entries = [];
    readonly Dictionary<string, object> loaded = [];
    readonly Dictionary<string, Task> coming = [];
    readonly Stream stream;
    readonly long dataStart;

    Bundle(string name, Stream stream)
    {
        Name = name;
        this.stream = stream;
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        if (Encoding.ASCII.GetString(reader.ReadBytes(Magic.Length)) != Magic)
            throw new InvalidDataException($"{name} is not a bundle");
        var count = reader.ReadInt32();
        var data = reader.ReadInt64();
        for (var i = 0; i < count; i++)
            entries.Add(reader.ReadString(), new Entry(reader.ReadString(), reader.ReadInt64(), reader.ReadInt32(), reader.ReadInt32()));
        dataStart = stream.Position;
        if (stream.Length - dataStart != data)
            throw new InvalidDataException($"{name} is cut short");
    }

    public string Name { get; }
    public IEnumerable<string> Keys => entries.Keys;

    public static Bundle Open(string path) => Open(Path.GetFileName(path), File.OpenRead(path));

    /// The stream stays open as long as the bundle.
    public static Bundle Open(string name, Stream stream)
    {
        try
        {
            return new Bundle(name, stream);
        }
        catch (Exception e) when (e is EndOfStreamException or ArgumentException or FormatException)
        {
            stream.Dispose();
            throw new InvalidDataException($"{name} is damaged", e);
        }
        catch
        {
            stream.Dispose();
            throw;
        }
    }

    /// The key of a path: forward slashes, none at the ends, lower case.
    public static string KeyOf(string path) => path.Replace('\\', '/').Trim('/').ToLowerInvariant();

    /// The kind under which the asset was packed ("text", "mesh", …), or "".
    public string KindOf(string key) => entries.TryGetValue(key, out var entry) ? entry.Kind : "";

    /// The asset, or null when there is none of that key and type.
    public T? Load<T>(string key)
        where T : class
    {
        if (loaded.TryGetValue(key, out var known) && known is not Thing { IsDestroyed: true })
            return known as T;
        if (!entries.TryGetValue(key, out var entry) || !Assets.Is<T>(entry.Kind))
            return null;
        var asset = Assets.Read(entry.Kind, key, Bytes(key));
        loaded[key] = asset;
        return asset as T;
    }

    /// Reads an asset beside the frames, for what is large: once this is done, Load answers at once or tells what is wrong.
    public Task Prepare(string key)
    {
        if (loaded.ContainsKey(key) || !entries.ContainsKey(key))
            return Task.CompletedTask;
        return coming.TryGetValue(key, out var task) ? task : coming[key] = Read(key);
    }

    async Task Read(string key)
    {
        var kind = KindOf(key);
        try
        {
            loaded.TryAdd(key, await Task.Run(() => Assets.Read(kind, key, Bytes(key))));
        }
        finally
        {
            coming.Remove(key);
        }
    }

    /// The raw data; any thread may ask.
    public byte[] Bytes(string key)
    {
        var (entry, stored) = Stored(key);
        if (entry.Stored == entry.Length)
            return stored;
        var full = new byte[entry.Length];
        using var inflate = new DeflateStream(new MemoryStream(stored), CompressionMode.Decompress);
        inflate.ReadExactly(full);
        return full;
    }

    /// The data as it lies in the file, perhaps deflated.
    internal (Entry Entry, byte[] Data) Stored(string key)
    {
        var entry = entries[key];
        var stored = new byte[entry.Stored];
        lock (stream)
        {
            stream.Position = dataStart + entry.Place;
            stream.ReadExactly(stored);
        }
        return (entry, stored);
    }

    public void Dispose() => stream.Dispose();
}
