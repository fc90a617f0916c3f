/*
 * Packs the steps' results into bundles in the release folder and puts the game module and a list
 * with sizes and hashes beside them. Pack compares a stamp, kept next to the first source, with
 * the current state and rebuilds the bundles only if they differ. The list is written last because
 * it is read off the finished files. TakeLock comes before all this, and its caller holds the
 * stream for as long as the build runs.
 */
using System.Security.Cryptography;
using System.Text;

namespace Harrowdeep.Content;

/// The folder that the starter plays from: bundles, the game module and the list of them all.
sealed class Release(string folder, string version)
{
    /// Two builds at once would write over each other's files.
    public static FileStream TakeLock(string cache)
    {
        // Waits up to 6000 times 100 ms, about ten minutes, then lets the exception out. A missing
        // folder is an IOException too, so the cache must exist beforehand.
        for (var tries = 0; ; tries++)
        {
            try
            {
                return new FileStream(Path.Combine(cache, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (tries < 6000)
            {
                Thread.Sleep(100);
            }
        }
    }

    public void Pack(IEnumerable<string> made, string module)
    {
        Directory.CreateDirectory(folder);
        var sources = made.ToList();
        // Only names go in, with no contents, so a step's file has to change its name whenever its
        // contents change. At least one source is needed for the stamp's folder.
        var print = new Fingerprint();
        foreach (var file in sources)
            print.Add(Path.GetFileName(file), []);
        // What was packed from the same steps is still right, unless somebody touched it.
        var stamp = Path.Combine(Path.GetDirectoryName(sources[0])!, "packed");
        if (!File.Exists(stamp) || File.ReadAllText(stamp) != State(print))
            PackBundles(sources);
        // Computed afresh, since packing has changed the sizes and times that State looks at.
        File.WriteAllText(stamp, State(print));
        AtomicFile.Write(Path.Combine(folder, HotManifest.Module), File.ReadAllBytes(module));
        AtomicFile.Write(Path.Combine(folder, HotManifest.File), Describe());
    }

    /// <summary>
    /// Reads the folder anew at each use, so it shows what has just been written or deleted.
    /// </summary>
    IEnumerable<FileInfo> Bundles =>
        new DirectoryInfo(folder)
            .GetFiles()
            .Where(f => f.Name == HotManifest.Resources || f.Name.StartsWith(HotManifest.ScenePrefix, StringComparison.Ordinal))
            .OrderBy(f => f.Name, StringComparer.Ordinal);

    string State(Fingerprint steps) =>
        $"{steps} {string.Join(' ', Bundles.Select(f => $"{f.Name}:{f.Length}:{f.LastWriteTimeUtc.Ticks}"))}";

    void PackBundles(List<string> sources)
    {
        var writers = new Dictionary<string, BundleWriter>();
        var open = sources.ConvertAll(Bundle.Open);
        foreach (var source in open)
        foreach (var name in source.Keys)
        {
            // Output joins bundle and key with a colon. The first one splits them, so a key may
            // hold more; a name without any throws.
            var (bundle, key) = (name[..name.IndexOf(':')], name[(name.IndexOf(':') + 1)..]);
            if (!writers.TryGetValue(bundle, out var writer))
                writers[bundle] = writer = new BundleWriter();
            writer.Copy(source, name, key);
        }
        // A bundle that no step fills any more would otherwise stay in the folder and be listed.
        foreach (var old in Bundles)
            if (!writers.ContainsKey(old.Name))
                old.Delete();
        foreach (var (name, writer) in writers)
        {
            // The keys are joined before the index is added, so it doesn't list itself.
            if (name == HotManifest.Resources)
                writer.Add(HotManifest.ResourceIndex, "text", Encoding.UTF8.GetBytes(string.Join('\n', writer.Keys)));
            writer.Write(Path.Combine(folder, name));
        }
        open.ForEach(b => b.Dispose());
    }

    string Describe() =>
        Json.Write(
            new HotManifest
            {
                version = version,
                starter = HotManifest.Starter,
                files = [.. Bundles.Append(new FileInfo(Path.Combine(folder, HotManifest.Module))).Select(Describe)],
            }
        );

    /// <summary>
    /// Hashes the file as it lies on disk, so it must be completely written by then.
    /// </summary>
    static HotFile Describe(FileInfo file)
    {
        using var stream = file.OpenRead();
        return new HotFile
        {
            name = file.Name,
            sha256 = Convert.ToHexStringLower(SHA256.HashData(stream)),
            size = file.Length,
        };
    }
}
