using System.Diagnostics;
using System.Globalization;

namespace Harrowdeep.Updates;

/// Brings the newest ships, maps and pictures onto this device before the game begins, and shows how far it is.
/// Without a network the game plays with what is here; with nothing here it tries until it succeeds.
public sealed partial class ContentDownloader : Component
{
    const float Megabyte = 1 << 20;
    const double SecondsForAList = 10;
    const long AskFrom = 30 << 20;

    const string Unreachable = "Can't reach the harbour office";
    const string Stopped = "Download stopped";
    const string Damaged = "The download was damaged, trying again";
    const string DiskTrouble = "This device has no room, or its disk can't be written";

    enum Outcome
    {
        Again,
        Single,
        Done,
    }

    readonly Stopwatch clock = Stopwatch.StartNew();
    PatchHost host = null!;
    Action? done;
    Outcome outcome;
    FileStream? onlyOne;
    bool hasShot;

    /// Bytes that have come, and are expected. Workers add to the first.
    long cDone,
        cTotal;

    /// Calls `done` once the content is loaded, or when there is nothing to fetch.
    public static void Run(Action? done)
    {
        if (
            App.Headless
            || PatchHost.Find() is not { } host
            || TestDir == null && GameContent.Ready && GameContent.LoadedFrom == LocalBuild
        )
        {
            if (TestDir is { } folder && !App.Headless)
                EndTest(folder, 0, false);
            done?.Invoke();
            return;
        }
        if (TestDir != null)
            GameContent.Release();
        var downloader = Scenes.Keep<ContentDownloader>();
        (downloader.host, downloader.done) = (host, done);
    }

    protected override void OnStart()
    {
        Build();
        StartRoutine(Play());
    }

    protected override void OnDestroy() => onlyOne?.Dispose();

    IEnumerator<Wait> Play()
    {
        for (outcome = Outcome.Again; outcome != Outcome.Done; )
        {
            yield return Wait.For(TakeLock());
            yield return Wait.For(RunSets());
            if (outcome == Outcome.Single)
                yield return Wait.For(RunSingle());
        }
        Finish();
    }

    /// Two clients that start together would write the same files.
    IEnumerator<Wait> TakeLock()
    {
        while (onlyOne == null)
        {
            try
            {
                onlyOne = FolderLock.TryTake(CacheDir);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Content: {CacheDir} can't be written ({e.Message})");
                yield break; // what is there can still be played
            }
            if (onlyOne == null)
                yield return Wait.ForReal(0.1);
        }
    }

    /// Loads whole cached content, sets first. False when there is none.
    bool PlayCached(string why)
    {
        if (CachedFormatOk && CachedSetFiles.Length > 0 && LoadNow(SetsDir, CachedSetFiles, why))
            return true;
        return File.Exists(CachePath) && File.Exists(CacheSha) && LoadNow(CachePath, [CachePath], why);
    }

    static bool LoadNow(string from, string[] files, string why)
    {
        Log.Info($"Content: {why}");
        if (GameContent.Ready && GameContent.LoadedFrom == from)
            return true;
        GameContent.Release();
        return GameContent.LoadSets(from, files);
    }

    /// What a worker does; its failures are answers.
    static Task<string?> Try(Action work) =>
        Task.Run(() =>
        {
            try
            {
                work();
                return null;
            }
            catch (Exception e) when (Download.IsFailure(e))
            {
                Log.Warning($"Content: {e.Message}");
                return e is UnauthorizedAccessException or IOException ? DiskTrouble : Stopped;
            }
        });

    void Finish()
    {
        if (TestDir is { } folder)
            EndTest(folder, clock.Elapsed.TotalSeconds, hasShot);
        Object.Destroy();
        done?.Invoke();
    }

    static void EndTest(string folder, double seconds, bool hasFrame)
    {
        var from = (GameContent.LoadedFrom ?? "").Replace('\\', '/');
        var took = seconds.ToString("0.0", CultureInfo.InvariantCulture);
        Directory.CreateDirectory(folder);
        File.WriteAllText(
            Path.Combine(folder, "content_test.json"),
            $$"""{"ok":{{Word(GameContent.Ready)}},"from":{{Json.Write(from)}},"seconds":{{took}},"frame":{{Word(hasFrame)}}}"""
        );
        App.Quit();

        static string Word(bool value) => value ? "true" : "false";
    }
}
