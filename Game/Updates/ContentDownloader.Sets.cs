/*
 * Brings the sets for this platform up to date and loads them. RunSets reads the signed list,
 * picks the sets whose stored digest differs, and looks through the local files for pieces that
 * can be used again. FetchSet then runs on a worker for one set after another: it rebuilds the
 * file from pieces or else downloads it whole, and installs it. Only when all are in place are
 * stale files removed and the version and format recorded. The result goes to Play through the
 * outcome field.
 */
namespace Harrowdeep.Updates;

/// The usual way: several sets, of which only changed pieces are fetched.
public sealed partial class ContentDownloader
{
    IEnumerator<Wait> RunSets()
    {
        // Holds for each exit that doesn't set another outcome, so a retry needs no more than to
        // leave.
        outcome = Outcome.Again;
        var asked = host.Fetch("content3.signed.json", SecondsForAList);
        yield return Wait.For(asked);
        var manifest = asked.Result.Read<SetManifest>(Fault, out var error);
        if (manifest == null)
        {
            // A host without this list may still offer the single bundle. Other troubles fall back
            // on the cache, and only without a usable one does the player wait for a retry.
            if (asked.Result.IsMissing)
                outcome = Outcome.Single;
            else if (PlayCached($"cached ({error})"))
                outcome = Outcome.Done;
            else
                yield return Wait.For(Retry(Unreachable, error));
            yield break;
        }
        var mine = manifest.sets.FindAll(static set => set.platform == PlatformName && set.name.Length > 0);
        if (mine.Count == 0)
        {
            outcome = Outcome.Single;
            yield break;
        }
        // Compares the stored digest text with the list and doesn't hash the file. Install writes
        // that text last, so a set that was cut short is pending again.
        var pending = mine.FindAll(static set =>
            !File.Exists(SetPath(set)) || !Digest.Same(TextOf(SetPath(set) + DigestSuffix), set.sha256)
        );
        var (need, kept) = (0L, 0L);
        if (pending.Count > 0)
        {
            Title =
                GameContent.Ready || SetFiles(SetsDir).Length > 0 || File.Exists(CachePath) ? "Updating the fleet" : "Fetching the fleet";
            Line = "Comparing with the fleet on this device…";
            GameContent.Release(); // it holds the files that may be replaced
            var index = Task.Run(IndexLocalChunks);
            yield return Wait.For(index);
            var local = index.Result;
            foreach (var chunk in pending.SelectMany(PiecesOf))
                if (local.ContainsKey(chunk.sha256))
                    kept += chunk.size;
                else
                    need += chunk.size;
            // Exactly 30 MB still goes ahead unasked; the network is looked at only beyond that.
            if (need > AskFrom)
                yield return Wait.For(AskOnCarrier(need));

            (cDone, cTotal) = (0, Math.Max(1, need));
            var began = Clock.Unscaled;
            foreach (var set in pending)
            {
                // A failure ends the whole run, but sets already installed stay and are no longer
                // pending at the next attempt.
                var fetched = Try(() => FetchSet(set, local));
                while (!fetched.IsCompleted)
                {
                    ShowProgress(began, kept);
                    yield return Wait.NextFrame;
                }
                if (TestDir != null && !hasShot)
                    yield return Wait.For(Shot());
                if (fetched.Result is not { } trouble)
                    continue;
                // The content was released before the comparison, so even the old sets have to be
                // loaded again.
                if (PlayCached("older cached sets (download failed)"))
                    outcome = Outcome.Done;
                else
                    yield return Wait.For(Retry(trouble, "see above"));
                yield break;
            }
        }
        // Comes after the last set, so a failed run leaves the older version on record and removes
        // no old file. A failure in here is logged by Try, and loading goes on.
        var settled = Try(() =>
        {
            CleanStale(mine);
            AtomicFile.Write(VersionFile, manifest.version);
        });
        yield return Wait.For(settled);
        // PlayCached and LoadCached pass over the sets unless this mark is there.
        MarkFormat();
        LoadNow(
            SetsDir,
            CachedSetFiles,
            pending.Count == 0
                ? "cached sets, current"
                : $"sets updated: {need / Megabyte:0.0} MB downloaded, {kept / Megabyte:0} MB re-used"
        );
        outcome = Outcome.Done;
    }

    /// A set without pieces counts as one.
    static IEnumerable<ChunkRef> PiecesOf(ContentEntry entry) =>
        entry.chunks.Count > 0 ? entry.chunks : [new ChunkRef { sha256 = entry.sha256, size = entry.size }];

    /// <summary>
    /// Null means the list is acceptable. Names become file names, and one with a dot, such as
    /// "harbour.v2", would look to SetFiles like a file with an extension and be ignored. Sets of
    /// other platforms are checked too; nameless ones are skipped here and in RunSets.
    /// </summary>
    static string? Fault(SetManifest list)
    {
        if (list.sets.Find(static s => s.name.Length > 0 && (!IsFit(s) || !Outside.IsFileName(s.name) || s.name.Contains('.'))) is { } slip)
            return $"it names \"{slip.name}\" wrongly";
        return Stamp.IsNewer(TextOf(VersionFile), list.version) ? $"{list.version} is older than what this device has" : null;
    }

    /// <summary>
    /// An entry without pieces passes, as it can be downloaded whole. RunSingle uses the same
    /// check.
    /// </summary>
    static bool IsFit(ContentEntry entry) =>
        Outside.IsDigest(entry.sha256) && entry.size >= 0 && entry.chunks.TrueForAll(static c => Outside.IsDigest(c.sha256));

    /// On a worker: the set's new file in its place, or an exception.
    void FetchSet(ContentEntry set, Dictionary<string, Rebuild.Place> local)
    {
        var part = SetPath(set) + ".part";
        Directory.CreateDirectory(SetsDir);
        // FetchWhole throws when it fails, so Install isn't reached without a finished file.
        if (set.chunks.Count == 0 || !RebuildFrom(set, local, part))
            FetchWhole(set, part);
        Install(part, SetPath(set), set.sha256);
    }

    void FetchWhole(ContentEntry entry, string part)
    {
        // The callback reports the bytes of this file alone, so they are put on top of what came
        // earlier: with 20 MB before and 5 MB in, the count is 25 MB.
        var before = Interlocked.Read(ref cDone);
        // Blocks the worker. Waiting this way throws the failure itself, not wrapped in an
        // AggregateException, so the filter in Try gets to see its real type.
        Download
            .ToFile(host.Address + entry.file, part, entry.size, got => Interlocked.Exchange(ref cDone, before + got))
            .GetAwaiter()
            .GetResult();
        if (Digest.Same(Digest.OfFile(part), entry.sha256))
            return;
        Download.Discard(part);
        throw new InvalidDataException(Damaged);
    }

    /// On a worker. Whether the new file was put together from pieces here and from the patch host.
    bool RebuildFrom(ContentEntry want, Dictionary<string, Rebuild.Place> local, string part)
    {
        // A refusal by Rebuild.Run and a known failure end alike: the part is discarded and false
        // sends the caller to the whole download.
        try
        {
            if (
                Rebuild.Run(
                    want.chunks,
                    want.sha256,
                    local,
                    digest => $"{host.Address}content/c/{digest}",
                    part,
                    bytes => Interlocked.Add(ref cDone, bytes)
                )
            )
                return true;
        }
        catch (Exception e) when (Download.IsFailure(e))
        {
            Log.Warning($"Content: set rebuild failed ({e.Message})");
        }
        Download.Discard(part);
        return false;
    }

    /// Every piece of the files here. Also of damaged ones: what a piece is, its own digest tells.
    static Dictionary<string, Rebuild.Place> IndexLocalChunks()
    {
        var index = Rebuild.NewIndex();
        // The old single bundle is searched too, so its pieces serve when a host changes over to
        // sets. It is appended unseen, hence the check that it exists.
        foreach (var file in SetFiles(SetsDir).Append(CachePath).Where(File.Exists))
        {
            try
            {
                Rebuild.Index(file, index);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Pieces of a file that can't be read just count as missing and are downloaded.
                Log.Warning($"Content: {file} unreadable ({e.Message})");
            }
        }
        return index;
    }
}
