namespace Harrowdeep.Starter;

/// The release that is played: its list, and its files, all of them open or all of them shipped.
sealed class ReleaseInUse(HotManifest list, IReadOnlyDictionary<string, FileStream>? downloaded) : IDisposable
{
    public HotManifest List => list;
    public bool IsDownloaded => downloaded != null;

    /// Null when it isn't there or can't be read. Who asks owns it.
    public Stream? Open(string name)
    {
        if (downloaded?.GetValueOrDefault(name) is { } proven)
        {
            proven.Position = 0;
            return proven;
        }
        var path = Shipped(name);
        try
        {
            return !IsDownloaded && File.Exists(path) ? HeldFile.Wait(() => File.OpenRead(path)) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Starter: {path} can't be read: {e.Message}");
            return null;
        }
    }

    public byte[]? Bytes(string name)
    {
        using var file = Open(name);
        if (file == null)
            return null;
        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }

    /// What came with the program.
    public static string Shipped(string name) => Path.Combine(Folders.Data, "hot", name);

    public void Dispose()
    {
        foreach (var file in downloaded?.Values ?? [])
            file.Dispose();
    }
}
