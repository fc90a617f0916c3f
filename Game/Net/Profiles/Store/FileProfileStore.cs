/*
 * Keeps profiles, settings, sessions, guilds and the world as files in subfolders of one folder,
 * and accounts as an index with a journal of the newer ones. Claim takes the folder for this
 * process and ends a pair or gift that was left half done; Prepare makes the subfolders that the
 * other methods count on. PathOf turns an id into a path; for an id it refuses, loads answer null
 * and saves throw. Writers of one path share a lock from Writing, which orders single writes but
 * not a load with the save that follows it.
 */
using System.Buffers;
using System.Runtime.CompilerServices;

namespace Harrowdeep.Net.Profiles;

/// The store in a folder: one file a document, named by its id. Only the service's own user may look inside.
public sealed partial class FileProfileStore(string dir) : IProfileStore, IDisposable
{
    const int SessionReaders = 4;

    /// A service that is told to end may still write for so long.
    const int LongestWaitMs = 8000,
        WaitStepMs = 100;
    /// <summary>
    /// On a folder the execute bit is the right to enter it: without it the service couldn't open
    /// its own files inside.
    /// </summary>
    const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute;

    /// Two writers of one document must not share its temporary file. Documents far outnumber these; meeting costs one write's time.
    readonly object[] writing = [.. Enumerable.Range(0, 1024).Select(_ => new object())];

    readonly SpareFiles captains = new(Path.Combine(dir, "profiles"));

    /// <summary>
    /// The open handle is the claim, not the file: an in-use file left behind by a killed process
    /// keeps nobody out.
    /// </summary>
    FileStream? claim;

    public string Name => "files " + dir;

    /// <summary>
    /// Empty while the folder is missing, so it can be asked before Prepare.
    /// </summary>
    public IEnumerable<string> Profiles =>
        Directory.Exists(Path.Combine(dir, "profiles"))
            ? Directory.EnumerateFiles(Path.Combine(dir, "profiles"), "*.json").Select(path => Path.GetFileNameWithoutExtension(path))
            : [];

    /// The system gives the file free when the process ends, however it ends.
    public void Claim()
    {
        MakePrivate(dir);
        var path = Path.Combine(dir, "in-use");
        // A backup that may not even read it would wait for ever.
        var others = OperatingSystem.IsWindows() ? FileShare.Read : FileShare.None;
        // Sleeps at most 80 times, 8000 ms in steps of 100; if the try after that fails too, it
        // throws.
        for (var waited = 0; ; waited += WaitStepMs)
        {
            // An IOException means a busy folder only if the file is there. Without the file
            // neither filter takes it, and it goes to the caller at once instead of being waited
            // out.
            try
            {
                claim = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, others);
                break;
            }
            catch (IOException) when (File.Exists(path) && waited < LongestWaitMs)
            {
                if (waited == 0)
                    Log.Info($"{dir} is in use by another profile service; waiting for its end");
                Thread.Sleep(WaitStepMs);
            }
            catch (IOException e) when (File.Exists(path))
            {
                throw new IOException($"{dir} is in use by another profile service: only one may run on a folder", e);
            }
        }
        // Only with the folder held: earlier, a note found here could belong to a service that is
        // still writing.
        EndPair();
        EndGift();
    }

    /// Lets another store of this process have the folder.
    public void Dispose() => claim?.Dispose();

    /// <summary>
    /// May run at each start: folders that exist keep their contents. Listing sessions or guilds
    /// throws if their folder is missing.
    /// </summary>
    public void Prepare()
    {
        foreach (var folder in (string[])["profiles", "ledger", "settings", "sessions", "remember", "guilds", "world"])
            MakePrivate(Path.Combine(dir, folder));
    }

    public AccountIndex? LoadAccountIndex() => ReadJson<AccountIndex>(IndexPath);

    /// <summary>
    /// After a crash inside SaveAccountIndex these can be accounts that the index holds already, so
    /// the reader must bear repeats.
    /// </summary>
    public List<AccountRecord> LoadNewAccounts() =>
        File.Exists(JournalPath)
            ? [.. HeldFile.Wait(() => File.ReadAllLines(JournalPath)).Select(WholeAccount).OfType<AccountRecord>()]
            : [];

    public void SaveAccount(AccountRecord account)
    {
        lock (Writing(JournalPath))
            LineFile.Append(JournalPath, Json.Write(account) + "\n");
    }

    /// <summary>
    /// The index must already hold each account saved so far, for the journal is deleted whole. The
    /// lock only keeps an append from falling between the two steps.
    /// </summary>
    public void SaveAccountIndex(AccountIndex index)
    {
        lock (Writing(JournalPath))
        {
            // The index first, then the journal goes: a crash between them leaves accounts in both
            // places, while the other order could leave them in neither.
            AtomicFile.Write(IndexPath, file => Json.WriteTo(file, index, isIndented: true), ownerOnly: true);
            File.Delete(JournalPath);
        }
    }

    /// <summary>
    /// Looks for the file only, so it is true also for a document in which LoadProfile finds no
    /// captain.
    /// </summary>
    public bool HasProfile(string uid) => PathOf("profiles", uid) is { } path && File.Exists(path);

    public ProfileData? LoadProfile(string uid) => ReadProfile(uid, Json.Read<ProfileData>) is { uid.Length: > 0 } profile ? profile : null;

    public ProfileData? LoadCareer(string uid) =>
        ReadProfile(uid, Json.ReadHead<ProfileData>) is { uid.Length: > 0 } career ? career : null;

    public CaptainFigures? LoadFigures(string uid) =>
        ReadProfile(uid, Json.ReadHead<CaptainFigures>) is { uid.Length: > 0 } figures ? figures : null;

    /// The hourly ranking reads them all: their bytes are borrowed, not made anew each time.
    T? ReadProfile<T>(string uid, Func<ReadOnlySpan<byte>, T?> read)
        where T : class
    {
        if (PathOf("profiles", uid) is not { } path || !File.Exists(path))
            return null;
        using var file = HeldFile.Wait(() => File.OpenHandle(path));
        // The rented array may be longer than the file and hold another reader's old bytes, so
        // only the first length bytes may be handed on.
        var buffer = ArrayPool<byte>.Shared.Rent((int)RandomAccess.GetLength(file));
        try
        {
            int length = 0,
                more;
            // One read may bring less than was asked for; 0 comes at the file's end or when the
            // buffer is full.
            while ((more = RandomAccess.Read(file, buffer.AsSpan(length), length)) > 0)
                length += more;
            // A power cut can leave nothing but zeros.
            return read(buffer.AsSpan(0, length).TrimEnd((byte)0));
        }
        finally
        {
            // By now read has built its object. The array may go to another thread at once, so
            // nothing may look at its bytes after this.
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    public void SetAsideProfile(string uid) => AtomicFile.SetAside(PathOf("profiles", uid)!);

    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // lets go of the captain before the disk works
    public void SaveProfile(ProfileData profile, Action? beforeItCounts)
    {
        var path = PathOf("profiles", profile.uid) ?? throw NoName(profile.uid);
        // The action runs inside this lock, so it must not save another document: two of these
        // locks are held together only under pairing, or two savers could wait for each other.
        lock (Writing(path))
            captains.WriteJson(path, profile, beforeItCounts);
    }

    public string? LoadSettings(string uid) => Read(PathOf("settings", uid));

    public void SaveSettings(string uid, string settingsJson) => Write("settings", uid, settingsJson);

    public void SetAsideSettings(string uid) => AtomicFile.SetAside(PathOf("settings", uid)!);

    /// <summary>
    /// Shares folder and extension with the captains' settings: an id equal to a captain's uid
    /// would mean the same file.
    /// </summary>
    public T? LoadDocument<T>(string id)
        where T : class => ReadJson<T>(PathOf("settings", id));

    public void SaveDocument<T>(string id, T document)
        where T : class
    {
        var path = PathOf("settings", id) ?? throw NoName(id);
        lock (Writing(path))
            AtomicFile.Write(path, file => Json.WriteTo(file, document));
    }

    public string? LoadSession(string tokenHash) => ReadYoung(PathOf("sessions", tokenHash, ".txt"), IProfileStore.SessionDays);

    public void SaveSession(string tokenHash, string record) => WriteDated("sessions", tokenHash, record);

    public void DeleteSession(string tokenHash) => TryDelete(PathOf("sessions", tokenHash, ".txt"));

    /// There may be a hundred thousand.
    public void DeleteSessionsOf(string uid) =>
        Parallel.ForEach(
            Directory.EnumerateFiles(Path.Combine(dir, "sessions"), "*.txt"),
            new ParallelOptions { MaxDegreeOfParallelism = SessionReaders },
            path =>
            {
                // The bar ends the uid: without it, uid 12 would also match a record that begins
                // with 123 and a bar.
                if (TryReadText(path)?.StartsWith(uid + "|", StringComparison.Ordinal) == true)
                    HeldFile.Wait(() => File.Delete(path));
            }
        );

    public string? LoadRemember(string tokenHash) => ReadYoung(PathOf("remember", tokenHash, ".txt"), IProfileStore.RememberDays);

    public void SaveRemember(string tokenHash, string record) => WriteDated("remember", tokenHash, record);

    public void DeleteRemember(string tokenHash) => TryDelete(PathOf("remember", tokenHash, ".txt"));

    public void DropOldTokens()
    {
        // No pattern here, so whatever else was left in the folder goes by the same age.
        foreach (var path in Directory.EnumerateFiles(Path.Combine(dir, "sessions")))
            if (IsOlder(path, IProfileStore.SessionDays))
                TryDelete(path);
        foreach (var path in Directory.EnumerateFiles(Path.Combine(dir, "remember")))
            if (IsOlder(path, IProfileStore.RememberDays))
                TryDelete(path);
    }

    /// <summary>
    /// The names are sorted first, then each text is read only when the caller gets to it; a guild
    /// whose file has gone meanwhile comes with null.
    /// </summary>
    public IEnumerable<(string Id, string? Json)> LoadGuilds() =>
        Directory
            .EnumerateFiles(Path.Combine(dir, "guilds"), "*.json")
            .Order(StringComparer.Ordinal)
            .Select(path => (Path.GetFileNameWithoutExtension(path), TryReadText(path)));

    public void SaveGuild(string id, string guildJson) => Write("guilds", id, guildJson);

    public void DeleteGuild(string id)
    {
        // Forget also flushes the folder, which TryDelete doesn't, so that a deleted guild stays
        // gone after a power cut.
        if (PathOf("guilds", id) is { } path)
            Forget(path);
    }

    public string? LoadWorld(string key) => Read(PathOf("world", key));

    public void SaveWorld(string key, string json) => Write("world", key, json);

    string IndexPath => Path.Combine(dir, "accounts.json");
    string JournalPath => Path.Combine(dir, "accounts.new.jsonl");

    /// Null for an id that would lead out of the folder.
    string? PathOf(string folder, string id, string extension = ".json") =>
        id is "" or "." or ".." || id.AsSpan().IndexOfAny('/', '\\', '\0') >= 0 ? null : Path.Combine(dir, folder, id + extension);

    /// <summary>
    /// A missing file or a refused id gives null. A JsonException is not caught, so a spoiled
    /// document isn't taken for an absent one.
    /// </summary>
    static T? ReadJson<T>(string? path)
        where T : class => File.Exists(path) ? Json.Read<T>(HeldFile.ReadBytes(path)) : null;

    /// Null for a line that a crash cut off: nobody was told of that account.
    static AccountRecord? WholeAccount(string line) =>
        Json.TryRead<AccountRecord>(line, out var account) && account!.uid.Length > 0 ? account : null;

    /// <summary>
    /// Catches the missing file instead of asking for it first, since it could vanish between
    /// question and reading. Other errors go on to the caller: a document that can't be read now is
    /// not absent.
    /// </summary>
    static string? Read(string? path)
    {
        try
        {
            return path == null ? null : HeldFile.ReadText(path);
        }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
    }

    /// <summary>
    /// For walks over many files, where one that can't be read must not end the whole walk.
    /// </summary>
    static string? TryReadText(string path)
    {
        try
        {
            return HeldFile.ReadText(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path}: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// Age counts from the last write, and reading doesn't renew it. A record of exactly the given
    /// days still counts; an older one is deleted here and answered with null.
    /// </summary>
    static string? ReadYoung(string? path, double days)
    {
        if (!File.Exists(path))
            return null;
        if (!IsOlder(path, days))
            return Read(path)?.Trim();
        TryDelete(path);
        return null;
    }

    static bool IsOlder(string path, double days) => (Clock.SettledUtc - File.GetLastWriteTimeUtc(path)).TotalDays > days;

    /// These files' age decides over their end: it is not left to a clock that may just be wrong.
    void WriteDated(string folder, string id, string text)
    {
        // The write comes first, because it sets the file's time by the system's clock, which the
        // next line replaces. It also throws for a refused id, so the path below is never null.
        Write(folder, id, text, ".txt");
        File.SetLastWriteTimeUtc(PathOf(folder, id, ".txt")!, Clock.SettledUtc);
    }

    void Write(string folder, string id, string text, string extension = ".json")
    {
        var path = PathOf(folder, id, extension) ?? throw NoName(id);
        lock (Writing(path))
            AtomicFile.Write(path, text);
    }

    static IOException NoName(string id) => new($"\"{id}\" is no name for a document");

    /// <summary>
    /// Hash codes can be negative; as uint, -1 becomes 4294967295 and lands on place 1023. If both
    /// paths of a pair land on one object, that thread simply takes the same lock twice.
    /// </summary>
    object Writing(string path) => writing[(uint)path.GetHashCode() % writing.Length];

    static void TryDelete(string? path)
    {
        try
        {
            if (path != null)
                HeldFile.Wait(() => File.Delete(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // tried again at its next reading
    }

    static void MakePrivate(string folder)
    {
        if (OperatingSystem.IsWindows())
        {
            // Windows has no Unix modes, so the folder has the rights it inherits.
            Directory.CreateDirectory(folder);
            return;
        }
        // This mode counts only for a folder made here; one that was there already gets it from
        // the call below.
        Directory.CreateDirectory(folder, OwnerOnly);
        try
        {
            File.SetUnixFileMode(folder, OwnerOnly);
        }
        catch (UnauthorizedAccessException)
        {
            Log.Warning(
                $"{folder} belongs to another user and stays as open as it is: it should be the service's own, for nobody else to read"
            );
        }
    }
}
