using Harrowdeep.Updates;

namespace Harrowdeep;

/// The files that content bundles come from: none is read that isn't proven.
public static partial class GameContent
{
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

    /// The digest is taken through the open file that is then read.
    static Bundle? Open(string path)
    {
        try
        {
            var file = HeldFile.Wait(() =>
                new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, 64 << 10)
            );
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
