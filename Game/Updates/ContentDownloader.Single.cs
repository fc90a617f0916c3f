/*
 * Keeps one bundle with all content up to date, and runs when RunSets has set the outcome to
 * Single. If the stored digest matches the list, the bundle is loaded as it is. Otherwise
 * RunSingle tries to rebuild it from local pieces, and downloads it whole if that isn't possible
 * or fails. Both ways write the same part file, which is then installed and loaded.
 */
namespace Harrowdeep.Updates;

/// For a patch host that offers all content as one bundle.
public sealed partial class ContentDownloader
{
    IEnumerator<Wait> RunSingle()
    {
        outcome = Outcome.Again;
        var asked = host.Fetch("content.signed.json", SecondsForAList);
        yield return Wait.For(asked);
        var manifest = asked.Result.Read<BundleManifest>(static _ => null, out var error);
        var entry = manifest?.bundles.Find(static b => b.platform == PlatformName);
        if (entry == null || !IsFit(entry))
        {
            // The list was readable but has no usable entry for this platform, so the log needs a
            // cause of its own.
            if (error.Length == 0)
                error = $"no content for {PlatformName}";
            if (PlayCached($"cached ({error})"))
                outcome = Outcome.Done;
            else
                yield return Wait.For(Retry(Unreachable, error));
            yield break;
        }
        if (File.Exists(CachePath) && Digest.Same(TextOf(CacheSha), entry.sha256))
        {
            if (LoadNow(CachePath, [CachePath], "cached, current"))
                outcome = Outcome.Done;
            yield break;
        }
        var hasOld = File.Exists(CachePath);
        Title = hasOld ? "Updating the fleet" : "Fetching the fleet";
        // IsFit has already required a digest, so there are twelve characters to take.
        var why = $"downloaded {entry.sha256[..12]}";
        var part = CachePath + ".part";
        var isBuilt = false;
        if (hasOld && entry.chunks.Count > 0)
        {
            Line = "Comparing with the fleet on this device…";
            GameContent.Release();
            var plan = Task.Run(IndexLocalChunks);
            yield return Wait.For(plan);
            // Of a 200 MB bundle with 12 MB of pieces not found here, 12 MB are fetched and 188 MB
            // count as kept.
            var missing = entry.chunks.Where(c => !plan.Result.ContainsKey(c.sha256)).Sum(static c => c.size);
            // Turns false only when the player is asked and declines. The rebuild is then passed
            // over, and isBuilt stays false.
            var mayFetch = true;
            if (missing > AskFrom && IsOnCarrier)
                yield return Wait.For(AskMobileData(missing, answer => mayFetch = answer));
            if (mayFetch)
            {
                (cDone, cTotal) = (0, missing);
                var began = Clock.Unscaled;
                // Needs no Try: RebuildFrom catches the known failures itself and answers false.
                var rebuilt = Task.Run(() => RebuildFrom(entry, plan.Result, part));
                while (!rebuilt.IsCompleted)
                {
                    ShowChunkProgress(began, entry.size - missing);
                    yield return Wait.NextFrame;
                }
                isBuilt = rebuilt.Result;
                if (isBuilt)
                    why = $"updated by chunks: {missing / Megabyte:0.0} MB downloaded, {(entry.size - missing) / Megabyte:0} MB kept";
                else
                    Log.Warning("Content: chunked update failed, downloading the whole bundle");
            }
        }
        if (!isBuilt)
        {
            // Any size is asked about here, without the limit of 30 MB.
            yield return Wait.For(AskOnCarrier(entry.size));
            (cDone, cTotal) = (0, entry.size);
            var began = Clock.Unscaled;
            var fetched = Try(() => FetchWhole(entry, part));
            while (!fetched.IsCompleted)
            {
                ShowWholeProgress(began);
                // Waits for more than 30 %, so the test picture shows a partly filled bar.
                if (TestDir != null && !hasShot && cDone > cTotal * 0.3f)
                    yield return Wait.For(Shot());
                yield return Wait.NextFrame;
            }
            if (fetched.Result is { } trouble)
            {
                if (PlayCached($"old cache ({trouble})"))
                    outcome = Outcome.Done;
                else
                    yield return Wait.For(Retry(trouble, "see above"));
                yield break;
            }
        }
        Line = "Checking…";
        // Install deletes and replaces the bundle, so it mustn't be held open. Without an old
        // bundle the release further up was skipped.
        GameContent.Release();
        var installed = Try(() => Install(part, CachePath, entry.sha256));
        yield return Wait.For(installed);
        if (installed.Result is { } fault)
            yield return Wait.For(Retry(fault, "see above"));
        else if (LoadNow(CachePath, [CachePath], why))
            outcome = Outcome.Done;
        else
            yield return Wait.For(Retry(Damaged, "the new bundle can't be read"));
    }
}
