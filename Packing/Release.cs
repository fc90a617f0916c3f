/*
 * Packs the game for all systems in two rounds. Prepare builds each game in a work folder:
 * program, hot files, bundle, manifest and list of files. Finish publishes the patch lists and
 * moves the games to their places. Each round runs in parallel over the targets, which share one
 * version, one signing key and one realms text. An address in patch.json decides whether there is
 * signing at all; without it a game gets no patch settings, no separate sets and no published
 * list.
 */
using System.Text;
using System.Text.Json;

namespace Harrowdeep.Packing;

/// One release, for every system under one stamp.
sealed class Release
{
    readonly string root,
        config,
        built,
        version;
    readonly bool enciphers;

    public Release(string root, string stamp, bool enciphers)
    {
        if (Stamp.Read(stamp) == null)
            throw new PackingException($"\"{stamp}\" is no stamp: it is the minute of packing in UTC, like {Stamp.At(DateTime.UtcNow)}.");
        (this.root, this.enciphers) = (root, enciphers);
        config = Path.Combine(root, "Server/config");
        built = Path.Combine(root, "out/game/Data/hot");
        // The part after the last hyphen gives way to the stamp: "a-b-c" becomes "a-b-" and the
        // stamp. The built version therefore has to contain a hyphen.
        var builtVersion = Json.Read<HotManifest>(File.ReadAllText(Path.Combine(built, HotManifest.File)))!.version;
        version = $"{builtVersion[..builtVersion.LastIndexOf('-')]}-{stamp}";
    }

    public void Pack(string to)
    {
        var address = Address();
        var patches = Target.All.Select(target => new PatchFolder(Path.Combine(to, "patch", target.Name), target)).ToList();
        // Opened with the lists of all systems before any work folder is touched, so a missing or
        // foreign key stops the packing early. Without an address no key is read or made.
        var signing = address == null ? null : Signing.Open(Path.Combine(root, "Signing"), patches.SelectMany(p => p.Lists));
        if (address != null)
            patches.ForEach(p => p.CheckStamp(version));
        var realms = Realms();
        // A failure in one system comes out of here as an AggregateException, whose inner
        // PackingException the program reports, and Finish isn't reached. The system's name is put
        // straight after the address, which therefore has to end in a slash.
        Parallel.ForEach(patches, patch =>
            Prepare(Work(to, patch.Target), patch, address == null ? null : $"{address}{patch.Target.Name}/", signing, realms)
        );
        // Only when all systems' games are right does any of them get a new list.
        Parallel.ForEach(patches, patch => Finish(to, patch, signing));

        Console.WriteLine($"Packed {version}");
        foreach (var target in Target.All)
            Console.WriteLine($"  for new players, {target.Name}: {GameFolder(to, target)}");
        if (address != null)
            Console.WriteLine($"  for the patch host, {address}: {Path.Combine(to, "patch")}");
        else
            Console.WriteLine(
                $"  This game won't keep itself up to date: {Path.Combine(config, "patch.json")} names no patch host ({{\"url\":\"https://…/\"}})."
            );
        if (realms == null)
            Console.WriteLine($"  It will find only a sea on the player's own machine: there is no {Path.Combine(config, "realms.json")}.");
    }

    static string GameFolder(string to, Target target) => Path.Combine(to, target.Name, "Saltgrave");

    /// Beside its place until everything is right.
    static string Work(string to, Target target) => Path.Combine(to, $".{target.Name}");

    /// <summary>
    /// The order counts: the manifest holds digests and sizes, so the module, scenes and bundle
    /// must be final before Describe, and the manifest must exist before the game's files are
    /// listed.
    /// </summary>
    void Prepare(string work, PatchFolder patch, string? address, Signing? signing, byte[]? realms)
    {
        // A run that failed leaves its work folder behind. The copies below don't overwrite and
        // would throw on its files.
        if (Directory.Exists(work))
            Directory.Delete(work, recursive: true);
        var (game, sets) = (Path.Combine(work, "game"), Path.Combine(work, "sets"));
        var hot = Directory.CreateDirectory(Path.Combine(game, "Data/hot")).FullName;
        Directory.CreateDirectory(sets);

        CopyProgram(Path.Combine(root, "out/pack", patch.Target.Runtime, "game"), game);
        // Before the files are listed, so that the second program which this writes is in the list
        // too.
        if (patch.Target == Target.Windows)
            WindowsProgram.Split(game, patch.Target.Program);
        // The bundle and the manifest aren't copied, as both are written anew below.
        foreach (var file in new DirectoryInfo(built).GetFiles())
            if (file.Name == HotManifest.Module || file.Name.StartsWith(HotManifest.ScenePrefix, StringComparison.Ordinal))
                file.CopyTo(Path.Combine(hot, file.Name));
        // Each entry replaces the one that the built bundle has under the same key. Without realms
        // or signing, the built entries are carried over as they are.
        var texts = new Dictionary<string, byte[]>();
        if (realms != null)
            texts["Net/realms"] = realms;
        if (signing != null)
        {
            var patchText = Json.Write(new PatchConfig { url = address! });
            texts["Net/patch"] = Encoding.UTF8.GetBytes(patchText);
            texts["Net/patch_key"] = Encoding.UTF8.GetBytes(signing.PublicKey);
            texts["Net/content_tables"] = signing.Tables;
            // These two files lie beside the bundle but don't get into the manifest, for which
            // Describe picks only module, bundle and scenes. The list of installed files does name
            // them.
            File.WriteAllText(Path.Combine(hot, "patch.json"), patchText);
            File.WriteAllText(Path.Combine(hot, "patch_key.xml"), signing.PublicKey);
        }
        new Resources(Path.Combine(built, HotManifest.Resources)).Write(
            Path.Combine(hot, HotManifest.Resources),
            signing == null ? null : sets,
            texts
        );
        var list = Describe(hot);
        File.WriteAllText(Path.Combine(hot, HotManifest.File), Json.Write(list));
        // Paths are relative, with forward slashes and in ordinal order, so they look the same
        // whichever system packs. The version file is appended by hand because it is written only
        // afterwards and has to list itself.
        var files = Directory
            .GetFiles(game, "*", SearchOption.AllDirectories)
            .Select(f => Path.GetRelativePath(game, f).Replace('\\', '/'))
            .Append(InstalledVersion.File)
            .Order(StringComparer.Ordinal);
        File.WriteAllText(
            Path.Combine(game, InstalledVersion.File),
            Json.Write(new InstalledVersion { version = version, files = [.. files] }, indented: true)
        );

        if (signing == null)
            return;
        // Before patch.Prepare, so that it is handed the sets in their enciphered form.
        if (enciphers)
            Encipher(sets, signing);
        patch.Prepare(list, game, sets);
    }

    /// <summary>
    /// The patch list goes out while the work folder still exists. Directory.Move needs a free
    /// target whose parent exists, hence the old game is deleted and the parent made first. The
    /// work folder goes last, and the sets with it.
    /// </summary>
    static void Finish(string to, PatchFolder patch, Signing? signing)
    {
        if (signing != null)
            patch.Publish(signing);
        var (work, place) = (Work(to, patch.Target), GameFolder(to, patch.Target));
        if (Directory.Exists(place))
            Directory.Delete(place, recursive: true);
        Directory.CreateDirectory(Path.GetDirectoryName(place)!);
        Directory.Move(Path.Combine(work, "game"), place);
        Directory.Delete(work, recursive: true);
    }

    static void Encipher(string sets, Signing signing)
    {
        // The tables are static, thus shared by both systems' parallel runs, which set the same
        // array. They must be set before the first file is enciphered.
        ContentCrypto.Tables = signing.Tables;
        foreach (var set in Directory.GetFiles(sets))
            ContentCrypto.EncryptFile(set, Path.GetFileName(set));
    }

    /// What only helps to find faults in libraries stays here.
    static void CopyProgram(string from, string to)
    {
        if (!Directory.Exists(from))
            throw new PackingException($"{from} is missing: ./pack builds it.");
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            // The name is compared without its extension, which catches createdump.exe as well as
            // createdump.
            if (Path.GetExtension(file) == ".pdb" || Path.GetFileNameWithoutExtension(file) == "createdump")
                continue;
            var place = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(place)!);
            File.Copy(file, place);
        }
    }

    /// <summary>
    /// Looks at the folder itself, not below it. Ordinal order keeps the list independent of how
    /// the file system sorts.
    /// </summary>
    HotManifest Describe(string hot) =>
        new()
        {
            version = version,
            starter = HotManifest.Starter,
            files =
            [
                .. new DirectoryInfo(hot)
                    .GetFiles()
                    .Where(f =>
                        f.Name is HotManifest.Module or HotManifest.Resources
                        || f.Name.StartsWith(HotManifest.ScenePrefix, StringComparison.Ordinal)
                    )
                    .OrderBy(f => f.Name, StringComparer.Ordinal)
                    .Select(f => new HotFile
                    {
                        name = f.Name,
                        sha256 = Digest.OfFile(f.FullName),
                        size = f.Length,
                    }),
            ],
        };

    /// The operator's own settings.
    string? Address()
    {
        if (Setting("patch.json") is not { } text)
            return null;
        var address = PatchConfig.Address(Json.Read<PatchConfig>(text)?.url);
        // Null passes and means a game without updates. Anything else must be an absolute address
        // with the scheme http or https; one with ftp throws.
        if (address != null && !(Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https"))
            throw new PackingException($"{Path.Combine(config, "patch.json")}: \"{address}\" is no web address.");
        return address;
    }

    byte[]? Realms()
    {
        if (Setting("realms.json") is not { } text)
            return null;
        using var realms = JsonDocument.Parse(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        if (!realms.RootElement.TryGetProperty("realms", out var list) || list.GetArrayLength() == 0)
            throw new PackingException($"{Path.Combine(config, "realms.json")} names no realm.");
        // The operator's text goes in unchanged, comments and trailing commas included, so
        // whatever reads it in the game has to accept both.
        return Encoding.UTF8.GetBytes(text);
    }

    /// <summary>
    /// Gives null when the file is absent, which callers take as "not set". A file that is there
    /// but broken throws instead, so a typing error can't pass for a missing setting.
    /// </summary>
    string? Setting(string file)
    {
        var path = Path.Combine(config, file);
        if (!File.Exists(path))
            return null;
        var text = File.ReadAllText(path);
        try
        {
            // Parsed for its syntax alone and thrown away: this turns a JsonException into a
            // message that names the file.
            using var _ = JsonDocument.Parse(text, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        }
        catch (JsonException e)
        {
            throw new PackingException($"{path} can't be read: {e.Message}");
        }
        return text;
    }
}
