using Harrowdeep.UI.Settings;

namespace Harrowdeep.Updates;

/// Where fetched content lies: one file a set, and beside it a digest that is written last and vouches for it.
public sealed partial class ContentDownloader
{
    const string Format = "3",
        SetPrefix = "content_",
        DigestSuffix = ".sha256",
        RepositoryMark = "Harrowdeep.slnx";

    public static string PlatformName => GameSettings.Phone ? "Android" : "StandaloneWindows64";

    /// The folder of a test run, or null.
    public static string? TestDir => CommandLine.GetExact("--content-test");

    public static string CacheDir => TestDir is { } test ? Path.Combine(test, "cache") : Path.Combine(Folders.Persistent, "content");
    public static string CachePath => Path.Combine(CacheDir, "content.bundle");
    public static string CacheSha => Path.Combine(CacheDir, "content.sha256");
    public static string SetsDir => Path.Combine(CacheDir, "sets");
    public static string FormatFile => Path.Combine(SetsDir, "format.txt");

    /// The newest list that this device has accepted: an older one is refused.
    static string VersionFile => Path.Combine(SetsDir, "version.txt");

    public static bool CachedFormatOk => TextOf(FormatFile) == Format;

    public static void MarkFormat()
    {
        try
        {
            File.WriteAllText(FormatFile, Format);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Content: format mark failed {e.Message}");
        }
    }

    /// Sets have no extension: digests and unfinished downloads are never taken for them.
    public static string[] SetFiles(string? folder) =>
        folder == null || !Directory.Exists(folder)
            ? []
            : [.. Directory.GetFiles(folder, SetPrefix + "*").Where(static f => !Path.HasExtension(f)).Order(StringComparer.Ordinal)];

    public static string[] CachedSetFiles => Array.FindAll(SetFiles(SetsDir), static f => File.Exists(f + DigestSuffix));

    /// Content that a developer has built apart, or null.
    public static string? LocalBuild
    {
        get
        {
            var root = Path.GetFullPath(Path.Combine(Folders.Data, "../../.."));
            if (!File.Exists(Path.Combine(root, RepositoryMark)))
                return null;
            var sets = Path.Combine(root, "Builds/Content", PlatformName, "sets");
            return SetFiles(sets).Length > 0 ? sets : null;
        }
    }

    static string SetPath(ContentEntry entry) => Path.Combine(SetsDir, SetPrefix + entry.name);

    static string DigestOf(string path) => path == CachePath ? CacheSha : path + DigestSuffix;

    static string TextOf(string path)
    {
        try
        {
            return File.Exists(path) ? HeldFile.ReadText(path).Trim() : "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    /// Whether an open file is what its digest says; content without one is a developer's own.
    internal static bool IsProven(string path, Stream file) =>
        !File.Exists(DigestOf(path)) || Digest.Same(Digest.Of(file), TextOf(DigestOf(path)));

    /// What can't be used is fetched again.
    internal static void Distrust(string path)
    {
        if (path.StartsWith(CacheDir, StringComparison.Ordinal))
            Download.Discard(DigestOf(path));
    }

    /// Whole sets first, else the single bundle. Nothing while another client is changing them: the download step comes later.
    internal static void LoadCached()
    {
        if (!Directory.Exists(CacheDir))
            return;
        try
        {
            using var onlyOne = FolderLock.TryTake(CacheDir);
            if (onlyOne == null)
                return;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // then nobody changes them
        if (CachedFormatOk && CachedSetFiles is { Length: > 0 } sets && GameContent.LoadSets(SetsDir, sets))
            return;
        if (File.Exists(CachePath) && File.Exists(CacheSha))
            GameContent.LoadFile(CachePath);
    }

    /// Puts a proven file into its place. Its digest comes last: an install that was cut short counts as missing.
    /// What another client has open can be deleted on Windows, but not replaced.
    static void Install(string part, string path, string sha256)
    {
        File.Delete(path);
        File.Delete(DigestOf(path));
        File.Move(part, path);
        AtomicFile.Write(DigestOf(path), sha256.ToLowerInvariant());
    }

    /// Removes what the patch host no longer lists. What can't be deleted now goes the next time.
    static void CleanStale(List<ContentEntry> mine)
    {
        var kept = mine.ConvertAll(SetPath);
        foreach (var file in SetFiles(SetsDir).Except(kept).Append(CachePath))
        {
            Download.Discard(file);
            Download.Discard(DigestOf(file));
        }
    }
}
