using System.Collections.Concurrent;

namespace Harrowdeep.Starter;

/// Asks the patch host for a newer release, keeps what it fetches, and finds the newest one whose every file is proven.
/// Works beside the frames; whatever goes wrong here, the shipped release plays.
sealed class ReleaseFinder(HotManifest baseline, string address, string publicKey)
{
    const double SecondsForTheList = 8,
        SecondsForTheLock = 600;

    static string HotDir => Path.Combine(Folders.Persistent, "hot");
    static string BlobDir => Path.Combine(HotDir, "blobs");
    static string CurrentPath => Path.Combine(HotDir, "current.json");
    static string EnvelopePath => Path.Combine(HotDir, "current.signed.json");

    /// Files of the kept release whose digests were taken while the host was answering, by their digests.
    readonly ConcurrentDictionary<string, FileStream> proven = new();
    bool isHostThere;

    /// What the player reads, and how far it is; replaced whole.
    public volatile Progress Now = new("Checking for updates...", 0);

    public sealed record Progress(string Text, float Fraction);

    /// The patch host of this game, or null when it has none. Installed games keep an override beside their downloads.
    public static ReleaseFinder? For(HotManifest baseline)
    {
        if (Text(ReleaseInUse.Shipped("patch_key.xml")) is not { Length: > 0 } key)
            return null;
        var address = PatchConfig.Address(Text(Path.Combine(HotDir, "patch_url.txt")));
        if (address != null)
            Log.Info($"Starter: patch host override {address}");
        else if (Json.TryRead<PatchConfig>(Text(ReleaseInUse.Shipped("patch.json")), out var config))
            address = PatchConfig.Address(config!.url);
        return address == null ? null : new ReleaseFinder(baseline, address, key);
    }

    /// The newest release that is whole, or null for the shipped one.
    public ReleaseInUse? Find()
    {
        try
        {
            var proving = Task.Run(ProveKept);
            var envelope = FetchEnvelope();
            proving.Wait();
            using var onlyOne = TakeLock();
            var current = Kept();
            // An older list would bring back the holes that were mended since.
            var published = Read(envelope, isKept: false);
            if (published != null && !Stamp.IsNewer(published.version, (current ?? baseline).version))
                published = null;
            if (published != null && Obtain(published) is { } newest)
            {
                Keep(envelope!, published);
                return newest;
            }
            return current == null ? null : Obtain(current);
        }
        // Of any kind: nothing that is only wrong with downloads may stop the game.
        catch (Exception e)
        {
            Log.Warning($"Starter: downloaded releases can't be used ({(e.InnerException ?? e).Message}), playing the release here");
            return null;
        }
        finally
        {
            foreach (var file in proven.Values)
                file.Dispose();
        }
    }

    /// The list of the release that was downloaded last, if it still outranks the shipped one.
    HotManifest? Kept() =>
        Read(Text(EnvelopePath), isKept: true) is { } kept && Stamp.IsNewer(kept.version, baseline.version) ? kept : null;

    void ProveKept()
    {
        if (Kept() is not { } kept)
            return;
        Parallel.ForEach(kept.files, file =>
        {
            if (OpenProven(file) is { } open && !proven.TryAdd(file.sha256, open))
                open.Dispose();
        });
    }

    string? FetchEnvelope()
    {
        try
        {
            var text = Download.Text(address + "hot.signed.json", SecondsForTheList).GetAwaiter().GetResult();
            isHostThere = true;
            return text;
        }
        catch (Exception e) when (Download.IsFailure(e))
        {
            isHostThere = e is HttpRequestException { StatusCode: not null };
            Log.Info($"Starter: patch host unreachable ({e.Message}), playing the release here");
            return null;
        }
    }

    /// A list that was signed for this game and can be played by this starter.
    HotManifest? Read(string? envelope, bool isKept)
    {
        if (envelope == null)
            return null;
        try
        {
            if (Envelope.Open(envelope, publicKey) is not { } document)
            {
                Log.Warning("Starter: release list signature INVALID, ignored");
                return null;
            }
            if (isKept && document != Text(CurrentPath))
                return null;
            var list = Json.Read<HotManifest>(document) ?? throw new FormatException("it is empty");
            if (list.Fault() is { } fault)
                throw new FormatException(fault);
            if (list.starter <= HotManifest.Starter)
                return list;
            if (!isKept)
                Log.Info(
                    $"Starter: release {list.version} needs starter {list.starter} (this app has {HotManifest.Starter}): a new app version is needed"
                );
        }
        catch (Exception e) when (Envelope.IsMalformed(e))
        {
            Log.Warning($"Starter: bad release list: {e.Message}");
        }
        return null;
    }

    /// Every file of a release, open and proven by its digest; what is missing or wrong is fetched. Null when that fails.
    ReleaseInUse? Obtain(HotManifest release)
    {
        var open = new FileStream?[release.files.Count];
        try
        {
            Parallel.For(0, open.Length, i => open[i] = OpenProven(release.files[i]));
            var missing = release.files.Where((_, i) => open[i] == null).ToList();
            if (missing.Count == 0 || isHostThere && Fetch(release, missing))
            {
                for (var i = 0; i < open.Length; i++)
                    open[i] ??= OpenProven(release.files[i]);
                if (!open.Contains(null))
                {
                    var files = release.files.Zip(open).ToDictionary(pair => pair.First.name, pair => pair.Second!);
                    open = [];
                    return new ReleaseInUse(release, files);
                }
            }
            return null;
        }
        finally
        {
            foreach (var file in open)
                file?.Dispose();
        }
    }

    /// The digest is taken through the open file that is then read: nobody changes it in between.
    FileStream? OpenProven(HotFile file)
    {
        if (proven.TryRemove(file.sha256, out var early))
            return early;
        // A file that the shipped release has too isn't fetched, unless it was lost.
        var isShipped =
            baseline.files.Exists(f => f.name == file.name && f.sha256 == file.sha256) && File.Exists(ReleaseInUse.Shipped(file.name));
        var path = isShipped ? ReleaseInUse.Shipped(file.name) : BlobOf(file);
        if (!File.Exists(path))
            return null;
        var open = HeldFile.Wait(() => File.OpenRead(path));
        if (isShipped || open.Length == file.size && Digest.Same(Digest.Of(open), file.sha256))
            return open;
        open.Dispose();
        Log.Warning($"Starter: the downloaded {file.name} is damaged");
        Download.Discard(path);
        return null;
    }

    bool Fetch(HotManifest release, List<HotFile> missing)
    {
        const float megabyte = 1 << 20;
        var (total, got) = (Math.Max(1, missing.Sum(f => f.size)), 0L);
        Directory.CreateDirectory(BlobDir);
        foreach (var file in missing)
        {
            var part = BlobOf(file) + ".part";
            try
            {
                Download
                    .ToFile($"{address}hot/{file.sha256}", part, file.size, here =>
                        Now = new(
                            $"Updating the game: {(got + here) / megabyte:0.0} / {total / megabyte:0.0} MB",
                            (got + here) / (float)total
                        )
                    )
                    .GetAwaiter()
                    .GetResult();
                if (!Digest.Same(Digest.OfFile(part), file.sha256))
                    throw new InvalidDataException("it arrived damaged");
                HeldFile.Wait(() => File.Move(part, BlobOf(file), overwrite: true));
                got += file.size;
            }
            catch (Exception e) when (Download.IsFailure(e))
            {
                Log.Warning($"Starter: download of {file.name} failed ({e.Message}), playing the release here");
                Download.Discard(part);
                return false;
            }
        }
        Log.Info($"Starter: release {release.version}: {missing.Count} files, {got / megabyte:0.0} MB downloaded");
        return true;
    }

    /// The list counts only together with its envelope, so one that was cut short between the two is fetched again.
    /// Where that fails the release plays this time and is looked for again the next.
    void Keep(string envelope, HotManifest release)
    {
        try
        {
            AtomicFile.Write(EnvelopePath, envelope);
            AtomicFile.Write(CurrentPath, Envelope.Open(envelope, publicKey)!);
            Prune(release);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Starter: the new release can't be kept: {e.Message}");
        }
    }

    void Prune(HotManifest current)
    {
        // What the newest release has no use for was opened for the last one: Windows deletes nothing that is open.
        foreach (var (digest, file) in proven)
            if (proven.TryRemove(digest, out _))
                file.Dispose();
        var kept = current.files.Select(f => f.sha256).ToHashSet(StringComparer.OrdinalIgnoreCase);
        try
        {
            foreach (var file in Directory.Exists(BlobDir) ? Directory.GetFiles(BlobDir) : [])
                if (!kept.Contains(Path.GetFileName(file)))
                    File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Starter: prune failed {e.Message}");
        }
    }

    /// Client, sea server and profile service start at one moment: one fetches, the others find it done.
    static FileStream TakeLock()
    {
        var until = Environment.TickCount64 + SecondsForTheLock * 1000;
        while (true)
        {
            if (FolderLock.TryTake(HotDir) is { } mine)
                return mine;
            if (Environment.TickCount64 > until)
                throw new IOException("another process keeps their folder");
            Thread.Sleep(20);
        }
    }

    static string BlobOf(HotFile file) => Path.Combine(BlobDir, file.sha256.ToLowerInvariant());

    static string? Text(string path)
    {
        try
        {
            return File.Exists(path) ? HeldFile.ReadText(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
