/*
 * Compares a packed game with what is published and puts the new files and lists into the served
 * folder. Prepare must come before Publish, as it fills release, content and desktop, from which
 * Publish works. Publish stores the files by digest, replaces the lists and keeps the former ones
 * under "before"; Prune then deletes what neither generation names. Standing reads the published
 * lists back, both for the checks and for pruning.
 */
namespace Harrowdeep.Packing;

/// What the patch host serves to the games of one system: files named by their digests, and the signed lists that name them.
sealed class PatchFolder(string folder, Target target)
{
    const string Hot = "hot.signed.json",
        Desktop = "manifest.signed.json",
        Sets = "content3.signed.json",
        Before = "before";
    const string Platform = "StandaloneWindows64"; // every system but phones

    HotManifest release = null!;
    SetManifest content = null!;
    /// <summary>
    /// Null when the published list of the whole game still holds; Publish then leaves that list
    /// alone.
    /// </summary>
    DesktopManifest? desktop;
    string game = "",
        sets = "";

    public Target Target => target;

    public IEnumerable<string> Lists => new[] { Hot, Desktop, Sets }.Select(PathOf).Where(File.Exists);

    /// Installed games take only what is newer than theirs.
    public void CheckStamp(string version)
    {
        // With nothing published yet there is no list to compare with, and any version passes.
        if (Standing<HotManifest>(Hot) is { } standing && !Stamp.IsNewer(version, standing.version))
            throw new PackingException(
                $"{version} isn't later than the published {standing.version}: installed games would never take it. Pack again in a minute."
            );
    }

    /// Compares with what is published; throws when installed games would break.
    public void Prepare(HotManifest packed, string gameFolder, string setsFolder)
    {
        (release, game, sets) = (packed, gameFolder, setsFolder);
        // Engine reads release and game, so they are set first. It may throw, and up to here
        // nothing in the folder has been changed.
        desktop = Engine();
        content = new SetManifest
        {
            version = release.version,
            sets = [.. Directory.GetFiles(sets).Order(StringComparer.Ordinal).Select(Describe)],
        };
    }

    /// Files first: whoever reads a new list finds what it names.
    public void Publish(Signing signing)
    {
        foreach (var file in release.files)
            Put(Path.Combine(game, "Data/hot", file.name), "hot/" + file.sha256);
        // entry.file begins with "content/" already; only the pieces need their folder named.
        foreach (var entry in content.sets)
            Put(Path.Combine(sets, entry.name), entry.file, entry.chunks, "content/c/");
        if (desktop != null)
            foreach (var file in desktop.files)
                Put(Path.Combine(game, file.path), "files/" + file.sha256, file.chunks, "files/");

        Replace(Sets, Json.Write(content), signing);
        if (desktop != null)
            Replace(Desktop, Json.Write(desktop), signing);
        // Last of the three: whoever sees the new release finds the lists of sets and engine files
        // that go with it in place.
        Replace(Hot, Json.Write(release), signing);
        // Only after the lists are replaced, since Prune reads them from disk: earlier it would
        // delete the files just put there.
        Prune();
    }

    static ContentEntry Describe(string set)
    {
        var digest = Digest.OfFile(set);
        return new ContentEntry
        {
            platform = Platform,
            name = Path.GetFileName(set),
            file = "content/" + digest,
            sha256 = digest,
            size = new FileInfo(set).Length,
            chunks = ChunksOf(set),
        };
    }

    static List<ChunkRef> ChunksOf(string path) => Chunker.Of(path).ConvertAll(c => new ChunkRef { sha256 = c.Sha256, size = c.Size });

    /// The list of the whole game, or null while installed ones need only the new release: nobody fetches it twice.
    DesktopManifest? Engine()
    {
        // Installed games replace their files in this order: the starter, which undoes what was cut off, comes first.
        var files = Directory
            .GetFiles(game, "*", SearchOption.AllDirectories)
            .OrderBy(static path => Path.GetFileName(path) != "Harrowdeep.dll")
            .ThenBy(static path => path, StringComparer.Ordinal)
            .AsParallel()
            .AsOrdered()
            .Select(path => new DesktopFile
            {
                path = Path.GetRelativePath(game, path).Replace('\\', '/'),
                sha256 = Digest.OfFile(path),
                size = new FileInfo(path).Length,
            })
            .ToList();
        var standing = Standing<DesktopManifest>(Desktop);
        if (standing != null)
        {
            // The difference is taken both ways, to catch added, changed and removed files. A file
            // with a new digest turns up in both halves, hence Distinct.
            var changed = Lasting(files, release)
                .Except(Lasting(standing.files, release))
                .Concat(Lasting(standing.files, release).Except(Lasting(files, release)))
                .Select(f => f.Path)
                .Distinct()
                .Order(StringComparer.Ordinal)
                .ToList();
            if (changed.Count == 0)
                return null;
            // Only the first folder counts: "Data/x" may change freely, while "Harrowdeep.dll" at
            // the top is part of the engine.
            var ofTheEngine = changed.FindAll(static path => path.Split('/')[0] is not ("Data" or "Licences"));
            // With 7 published, packing 7 again throws and 8 passes.
            if (ofTheEngine.Count > 0 && Standing<HotManifest>(Hot) is { } hot && hot.starter >= release.starter)
                throw new PackingException(
                    $"Starter, engine or libraries have changed ({string.Join(", ", ofTheEngine.Take(5))}), but their number is still {release.starter}. "
                        + "Raise HotManifest.Starter: new game code on an old engine would break in mid-play."
                );
        }
        // Left until here because cutting into pieces reads the files once more, which is spared
        // when no new list is needed. Each file sets only its own chunks, so they can run side by
        // side.
        files.AsParallel().ForAll(file => file.chunks = ChunksOf(Path.Combine(game, file.path)));
        return new DesktopManifest
        {
            version = release.version,
            exe = target.Program,
            built = release.version,
            published = DateTime.UtcNow.ToString("u"),
            files = files,
        };
    }

    /// Files that a release doesn't bring.
    static IEnumerable<(string Path, string Sha256)> Lasting(List<DesktopFile> files, HotManifest release) =>
        files
            .Where(f =>
                f.path is not (InstalledVersion.File or "Data/hot/hot.json")
                && !(f.path.StartsWith("Data/hot/", StringComparison.Ordinal) && IsOfRelease(f.path["Data/hot/".Length..], release))
            )
            .Select(f => (f.path, f.sha256));

    /// <summary>
    /// Scene files count by their prefix alone, even if this release doesn't list them, so they
    /// never call for a new list of the whole game.
    /// </summary>
    static bool IsOfRelease(string name, HotManifest release) =>
        release.files.Exists(f => f.name == name) || name.StartsWith(HotManifest.ScenePrefix, StringComparison.Ordinal);

    void Put(string from, string place, List<ChunkRef> chunks, string pieces)
    {
        Put(from, place);
        using var file = File.OpenRead(from);
        // The pieces must be in file order and without gaps, since each is read where the last one
        // ended.
        foreach (var chunk in chunks)
        {
            var path = PathOf(pieces + chunk.sha256);
            var bytes = new byte[chunk.size];
            // Read even if the piece is stored already, to bring the stream to the next one. A
            // file shorter than its pieces throws here.
            file.ReadExactly(bytes);
            if (IsThere(path, chunk.size))
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            WriteOnce(path, part => File.WriteAllBytes(part, bytes));
        }
    }

    void Put(string from, string place)
    {
        var path = PathOf(place);
        if (IsThere(path, new FileInfo(from).Length))
            return;
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        WriteOnce(path, part => File.Copy(from, part, overwrite: true));
    }

    /// <summary>
    /// The name is made from the digest, so existence and length decide and the content isn't read
    /// again.
    /// </summary>
    static bool IsThere(string path, long size) => new FileInfo(path) is { Exists: true } there && there.Length == size;

    /// A web server may serve this folder meanwhile.
    static void WriteOnce(string path, Action<string> write)
    {
        // What is cut off midway stays under the ".part" name, where no list points. The next try
        // overwrites it, or Prune removes it.
        write(path + ".part");
        File.Move(path + ".part", path, overwrite: true);
    }

    /// Whoever has read the old list a moment ago still finds its files.
    void Replace(string list, string document, Signing signing)
    {
        // One generation is kept: the next replacement overwrites this copy. At the first
        // publishing there is nothing to keep.
        if (File.Exists(PathOf(list)))
        {
            Directory.CreateDirectory(PathOf(Before));
            File.Copy(PathOf(list), PathOf($"{Before}/{list}"), overwrite: true);
        }
        AtomicFile.Write(PathOf(list), signing.Seal(document));
    }

    void Prune()
    {
        // Holds paths relative to the folder, with forward slashes as in the lists; the files
        // found on disk are brought to the same form before they are compared.
        var named = new HashSet<string>(StringComparer.Ordinal);
        foreach (var at in new[] { "", Before + "/" })
        {
            // A list that isn't there names nothing, as after the first publishing, when "before"
            // is still missing.
            foreach (var file in Standing<HotManifest>(at + Hot)?.files ?? [])
                named.Add("hot/" + file.sha256);
            foreach (var file in Standing<DesktopManifest>(at + Desktop)?.files ?? [])
                named.UnionWith(file.chunks.Select(c => "files/" + c.sha256).Append("files/" + file.sha256));
            foreach (var set in Standing<SetManifest>(at + Sets)?.sets ?? [])
                named.UnionWith(set.chunks.Select(c => "content/c/" + c.sha256).Append(set.file));
        }
        // Only these three folders are searched, so the lists themselves, at the top and in
        // "before", are not touched.
        foreach (var part in new[] { "hot", "files", "content" }.Select(PathOf).Where(Directory.Exists))
        foreach (var file in Directory.GetFiles(part, "*", SearchOption.AllDirectories))
            if (!named.Contains(Path.GetRelativePath(folder, file).Replace('\\', '/')))
                File.Delete(file);
    }

    /// A list as it is published; its signature was checked when packing began.
    T? Standing<T>(string list)
        where T : class =>
        File.Exists(PathOf(list))
            ? Json.Read<T>(Convert.FromBase64String(Json.Read<Envelope>(File.ReadAllText(PathOf(list)))!.manifest))
            : null;

    string PathOf(string place) => Path.Combine(folder, place);
}
