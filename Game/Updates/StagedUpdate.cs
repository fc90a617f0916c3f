/*
 * Finds which installed files differ from a manifest and fills the staging folder with the new
 * ones, which Handover's script later moves into place. Changed comes first, and its list goes to
 * Stage. Stage keeps what an earlier try left intact, indexes the data already on this device,
 * then rebuilds each file from known and downloaded chunks or fetches it whole. Status and
 * Progress are volatile because a worker writes them while the main thread reads them.
 */
namespace Harrowdeep.Updates;

/// A newer game on its way: which installed files differ from it, and the new ones beside them. All of it on workers.
/// Nothing installed is touched.
sealed class StagedUpdate(PatchHost host, DesktopManifest manifest)
{
    /// <summary>
    /// How often one whole file is downloaded before the update is given up.
    /// </summary>
    const int Attempts = 3;
    const float Megabyte = 1 << 20;
    /// <summary>
    /// These are added to the rights a staged file already has; none are taken away.
    /// </summary>
    const UnixFileMode Readable = UnixFileMode.GroupRead | UnixFileMode.OtherRead,
        Runnable = Readable | UnixFileMode.UserExecute | UnixFileMode.GroupExecute | UnixFileMode.OtherExecute;

    /// Digests of installed files, good as long as size and time of writing stay.
    public sealed class HashCache
    {
        public List<CacheEntry> entries = [];
    }

    public sealed class CacheEntry
    {
        public string path = "",
            sha256 = "";
        public long size,
            ticks;
    }

    /// Shown by the main thread.
    public volatile string Status = $"New version {manifest.version} — checking files…";
    /// <summary>
    /// From 0 to 1, measured in bytes to download.
    /// </summary>
    public volatile float Progress;

    /// The folder that holds the program.
    public static string InstallDir => Path.GetDirectoryName(Path.TrimEndingDirectorySeparator(Path.GetFullPath(Folders.Data)))!;
    /// <summary>
    /// Inside the game's folder, where Handover's scripts expect it.
    /// </summary>
    public static string StagingDir => Path.Combine(InstallDir, Handover.Staging);

    /// <summary>
    /// Beside the staging folder, not in it, so it outlives the removal of that folder after an
    /// update.
    /// </summary>
    static string HashCachePath => Path.Combine(InstallDir, "_update_cache.json");

    /// Written as the system writes it: files that lie there are found by it.
    static string Staged(DesktopFile file) => Path.GetFullPath(Path.Combine(StagingDir, Handover.New, file.path));

    public List<DesktopFile> Changed()
    {
        var known = KnownDigests();
        var changed = new List<DesktopFile>();
        for (var i = 0; i < manifest.files.Count; i++)
        {
            Status = $"Checking files {i + 1} / {manifest.files.Count}";
            var file = manifest.files[i];
            var installed = new FileInfo(Path.Combine(InstallDir, file.path));
            // The order matters: Length throws for a missing file, and the costly digest is only
            // asked for when the size already agrees.
            if (!installed.Exists || installed.Length != file.size || !Digest.Same(DigestOf(installed, file.path, known), file.sha256))
                changed.Add(file);
        }
        try
        {
            // The dictionary now also holds the digests just taken. If it can't be written, the
            // next check merely has to read those files again.
            AtomicFile.Write(HashCachePath, Json.Write(new HashCache { entries = [.. known.Values] }));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Update: digests not kept ({e.Message})");
        }
        return changed;
    }

    /// <summary>
    /// With no cache, or one that can't be parsed, the dictionary starts empty and each file that
    /// needs a digest is read in full.
    /// </summary>
    static Dictionary<string, CacheEntry> KnownDigests()
    {
        var known = new Dictionary<string, CacheEntry>(StringComparer.Ordinal);
        if (File.Exists(HashCachePath) && Json.TryRead<HashCache>(File.ReadAllText(HashCachePath), out var cache))
            foreach (var entry in cache!.entries)
                known[entry.path] = entry;
        return known;
    }

    /// <summary>
    /// A miss puts the new entry into the same dictionary, which is how Changed comes to save it.
    /// </summary>
    static string DigestOf(FileInfo file, string path, Dictionary<string, CacheEntry> known)
    {
        var ticks = file.LastWriteTimeUtc.Ticks;
        if (known.TryGetValue(path, out var entry) && entry.size == file.Length && entry.ticks == ticks)
            return entry.sha256;
        var digest = Digest.OfFile(file.FullName);
        known[path] = new CacheEntry
        {
            path = path,
            sha256 = digest,
            size = file.Length,
            ticks = ticks,
        };
        return digest;
    }

    /// Brings every changed file into the staging folder. False with the reason in Status.
    public bool Stage(List<DesktopFile> changed)
    {
        // Must run before anything is indexed or counted, as only files still missing are worth
        // either.
        var missing = KeepWhatMatches(changed);
        var local = Rebuild.NewIndex();
        // Looks for usable chunks in the installed versions of the missing files and in the
        // fetched release. A file that is new to the game has no installed version and drops out.
        // A source that can't be read only means more to download.
        foreach (var source in missing.Select(static f => Path.Combine(InstallDir, f.path)).Concat(DownloadedRelease()).Where(File.Exists))
        {
            Status = $"Comparing {Path.GetFileName(source)}…";
            try
            {
                Rebuild.Index(source, local);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Update: could not compare {source} ({e.Message})");
            }
        }
        var total = missing.Sum(file => MissingBytes(file, local));
        var (done, reused) = (0L, 0L);
        foreach (var file in missing)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Staged(file))!);
            var need = MissingBytes(file, local);
            // A file with no chunk at hand, or with no chunk list, needs its full size and goes
            // straight to the whole download.
            if (need < file.size && RebuildFile(file, local, done, total))
            {
                done += need;
                reused += file.size - need;
            }
            else
            {
                // The total held only the missing chunks. If 3 of 10 MB were missing and the
                // rebuild failed, 7 MB are added so that all 10 count.
                total += file.size - need;
                // FetchWhole has put the reason in Status. Files staged so far stay, and the next
                // try keeps those whose digest still matches.
                if (!FetchWhole(file, done, total))
                    return false;
                done += file.size;
            }
        }
        // Files that were put together here know neither that they are programs nor that others play this game too.
        if (!OperatingSystem.IsWindows())
            foreach (var file in changed)
                File.SetUnixFileMode(Staged(file), File.GetUnixFileMode(Staged(file)) | (file.path == manifest.exe ? Runnable : Readable));
        Log.Info($"Update downloaded {done / Megabyte:0.0} MB ({reused / Megabyte:0.0} MB reused from the installed files)");
        return true;
    }

    /// An earlier try may have been cut off, and its release replaced since: only what this one lists stays. The files still to be had.
    static List<DesktopFile> KeepWhatMatches(List<DesktopFile> changed)
    {
        var staged = Path.Combine(StagingDir, Handover.New);
        // Keyed by full path to match what GetFiles returns; two entries with the same path would
        // throw.
        var wanted = changed.ToDictionary(Staged);
        if (Directory.Exists(staged))
            foreach (var path in Directory.GetFiles(staged, "*", SearchOption.AllDirectories))
                if (!wanted.TryGetValue(path, out var file) || !Digest.Same(Digest.OfFile(path), file.sha256))
                    File.Delete(path);
        // After the deletions above, a file that exists is known to have the right digest.
        return changed.FindAll(static file => !File.Exists(Staged(file)));
    }

    /// The release that the starter has fetched may hold what the new game brings.
    static string[] DownloadedRelease()
    {
        var blobs = Path.Combine(Folders.Persistent, "hot/blobs");
        return Directory.Exists(blobs) ? Directory.GetFiles(blobs) : [];
    }

    /// <summary>
    /// Chunks of 4, 4 and 2 MB with one of the larger ones at hand leave 6 MB.
    /// </summary>
    static long MissingBytes(DesktopFile file, Dictionary<string, Rebuild.Place> local) =>
        file.chunks.Count == 0 ? file.size : file.chunks.Where(c => !local.ContainsKey(c.sha256)).Sum(static c => c.size);

    /// <summary>
    /// False is not the end of the update: the partial file is discarded and Stage fetches the file
    /// whole.
    /// </summary>
    bool RebuildFile(DesktopFile file, Dictionary<string, Rebuild.Place> local, long before, long total)
    {
        // A running count of its own, raised with Interlocked so that reports from several threads
        // would add up; Stage's count moves on only after success.
        var done = before;
        try
        {
            if (
                Rebuild.Run(file.chunks, file.sha256, local, AddressOf, Staged(file), bytes =>
                    Tell(file, Interlocked.Add(ref done, bytes), total)
                )
            )
                return true;
        }
        catch (Exception e) when (Download.IsFailure(e))
        {
            Log.Warning($"Update: rebuilding {file.path} failed ({e.Message})");
        }
        Download.Discard(Staged(file));
        Status = $"Rebuilding {Path.GetFileName(file.path)} failed, downloading it whole…";
        return false;
    }

    bool FetchWhole(DesktopFile file, long before, long total)
    {
        for (var attempt = 1; attempt <= Attempts; attempt++)
        {
            try
            {
                // Blocks the worker until the download ends. GetResult throws the original
                // exception, not one wrapped in an AggregateException, so the filter below can
                // recognise it.
                Download
                    .ToFile(AddressOf(file.sha256), Staged(file), file.size, got => Tell(file, before + got, total))
                    .GetAwaiter()
                    .GetResult();
                // The digest is taken from the file as it lies on disk, so a bad write is noticed
                // as well as a bad transfer.
                if (Digest.Same(Digest.OfFile(Staged(file)), file.sha256))
                    return true;
                Status = $"Checksum mismatch on {file.path}, retrying…";
            }
            catch (Exception e) when (Download.IsFailure(e))
            {
                Status = $"Download error ({e.GetType().Name}), retrying…";
            }
            Log.Warning($"Update: {Status}");
            // Also done after the last attempt, so that no bad file stays in staging.
            Download.Discard(Staged(file));
        }
        Status = $"Update failed: could not download {file.path}. Restart the game to try again.";
        return false;
    }

    /// <summary>
    /// Files are stored under their digest, not their name; Rebuild gets this method too.
    /// </summary>
    string AddressOf(string digest) => $"{host.Address}files/{digest}";

    void Tell(DesktopFile file, long done, long total)
    {
        // With nothing to download the bar is full, which also avoids dividing by zero.
        Progress = total == 0 ? 1 : Math.Clamp(done / (float)total, 0, 1);
        Status = $"Downloading {Path.GetFileName(file.path)}  ·  {done / Megabyte:0.0} / {total / Megabyte:0.0} MB";
    }
}
