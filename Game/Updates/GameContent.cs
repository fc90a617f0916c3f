namespace Harrowdeep.Updates;

/// The content bundles that are loaded. What they lack comes from the game's own resources.
public static class GameContent
{
    const string Root = "assets/_content/";

    static readonly List<Bundle> bundles = [];
    static readonly Dictionary<string, (Bundle Bundle, string Key)> names = [];

    public static bool Ready => bundles.Count > 0;

    /// A folder or a file; null when nothing is loaded.
    public static string? LoadedFrom { get; private set; }

    public static T? Load<T>(string name)
        where T : class
    {
        if (string.IsNullOrEmpty(name))
            return null;
        return (names.TryGetValue(Bundle.KeyOf(name), out var at) ? at.Bundle.Load<T>(at.Key) : null) ?? GameRes.Find<T>(name);
    }

    /// Makes a large asset ready while frames go on; Load then costs nothing.
    public static Task Prepare(string name) =>
        names.TryGetValue(Bundle.KeyOf(name), out var at) ? at.Bundle.Prepare(at.Key) : GameRes.Prepare(name);

    /// Among equal names the bundle that comes later wins.
    public static void Add(Bundle bundle)
    {
        bundles.Add(bundle);
        foreach (var key in bundle.Keys)
            names[NameOf(key)] = (bundle, key);
    }

    /// Adds to what is loaded. Whether any of the files could be used.
    public static bool LoadSets(string from, IEnumerable<string> files)
    {
        var count = 0;
        foreach (var file in files)
        {
            if (Open(file) is { } bundle)
            {
                Add(bundle);
                count++;
            }
            else
                ContentDownloader.Distrust(file);
        }
        if (count == 0)
            return false;
        LoadedFrom = from;
        Log.Info($"Content from {from}: {count} bundle(s), {names.Count} assets");
        return true;
    }

    public static bool LoadFile(string path) => LoadSets(path, [path]);

    /// Closes all files; assets that were taken from them stay.
    public static void Release()
    {
        foreach (var bundle in bundles)
            bundle.Dispose();
        bundles.Clear();
        names.Clear();
        LoadedFrom = null;
    }

    public static void Use(Bundle bundle)
    {
        Release();
        Add(bundle);
    }

    /// "assets/_content/ui/frame.png" is named "ui/frame".
    internal static string NameOf(string key)
    {
        var name = key.StartsWith(Root, StringComparison.Ordinal) ? key[Root.Length..] : key;
        return name.LastIndexOf('.') is > 0 and var dot ? name[..dot] : name;
    }

    /// The digest is taken through the open file that is then read.
    static Bundle? Open(string path)
    {
        try
        {
            var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, 64 << 10);
            if (!ContentDownloader.IsProven(path, file))
            {
                file.Dispose();
                Log.Warning($"Content bundle is damaged: {path}");
                return null;
            }
            if (!ContentCrypto.IsEncrypted(path))
            {
                file.Position = 0;
                return Bundle.Open(Path.GetFileName(path), file);
            }
            if (ContentCrypto.OpenDecrypted(file) is { } plain)
                return OpenEncrypted(path, plain);
            Log.Warning($"Content bundle could not be decrypted: {path}");
        }
        catch (Exception e)
            when (e
                    is IOException
                        or UnauthorizedAccessException
                        or InvalidDataException
                        or System.Security.Cryptography.CryptographicException
            )
        {
            Log.Warning($"Content bundle failed to load: {path} ({e.Message})");
        }
        return null;
    }

    static Bundle? OpenEncrypted(string path, Stream plain)
    {
        try
        {
            return Bundle.Open(Path.GetFileName(path), plain);
        }
        catch (InvalidDataException)
        {
            Log.Warning($"Content bundle failed to load (encrypted): {path}");
            return null;
        }
    }

    /// What this device has already, so that the first scenes can use it.
    [StartUp(LoadType.BeforeFirstScene)]
    static void Early()
    {
        if (App.Headless || Ready)
            return;
        ContentCrypto.Tables = GameRes.Load<TextAsset>("Net/content_tables")?.Bytes;
        if (ContentDownloader.LocalBuild is { } built)
            LoadSets(built, ContentDownloader.SetFiles(built));
        // From source everything was just built: what an installed game once fetched would hide it.
        else if (PatchHost.Find() != null)
            ContentDownloader.LoadCached();
    }
}
