using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Net.Security;

namespace Harrowdeep.Captains;

/// What is too large for values: the whole profile for its owner's windows, and the logbook page by page.
public sealed partial class CaptainProfile
{
    const int ChunkBytes = 32000,
        MostChunks = 64,
        LongestCategory = 24;

    int sentSequence,
        heardSequence = -1,
        heard;
    byte[]?[] chunks = [];

    /// The last profile that arrived whole on this client; it goes with the captain whose it is.
    public static ProfileData? LastSnapshot
    {
        get => ClientSession.Uid.Length == 0 || field?.uid == ClientSession.Uid ? field : null;
        private set;
    }

    const double CrewLookEvery = 2;

    static CrewStats localCrew = CrewStats.None;
    static double nextCrewLook;

    /// Contracts run out between two snapshots.
    static CrewStats LocalCrew
    {
        get
        {
            if (Clock.Unscaled < nextCrewLook)
                return localCrew;
            nextCrewLook = Clock.Unscaled + CrewLookEvery;
            return localCrew = LastSnapshot == null ? CrewStats.None : CrewEffects.Compute(LastSnapshot, CrewEffects.NowUnix);
        }
    }

    public static event Action<ProfileData>? SnapshotReceived;
    public static event Action<LogbookPage>? LogbookArrived;

    [ServerCall("Snapshot", 2, 5)]
    public partial void RequestSnapshotServerRpc();

    [ServerCall("Logbook", 4, 8)]
    public partial void LogbookServerRpc(string category, int page);

    [ClientCall(Owner)]
    public partial void SnapshotChunkClientRpc(int sequence, int index, int count, ReadOnlySpan<byte> bytes);

    [ClientCall(Owner)]
    public partial void LogbookClientRpc(string page);

    void OnRequestSnapshotServerRpc(in Caller caller) => ServerSendSnapshot();

    public void ServerSendSnapshot()
    {
        if (!IsServer || Captain?.Profile is not { } profile)
            return;
        ServerPullInto(profile);
        profile.isAdmin = AdminCatalog.ServerIsAdmin(profile);
        var text = WithoutLogbook(profile);
        var count = Math.Max(1, (text.Length + ChunkBytes - 1) / ChunkBytes);
        sentSequence++;
        for (var i = 0; i < count; i++)
            SnapshotChunkClientRpc(sentSequence, i, count, text.AsSpan(i * ChunkBytes, Math.Min(ChunkBytes, text.Length - i * ChunkBytes)));
    }

    static byte[] WithoutLogbook(ProfileData profile)
    {
        var book = profile.logbook;
        profile.logbook = [];
        try
        {
            return Json.WriteBytes(profile);
        }
        finally
        {
            profile.logbook = book;
        }
    }

    internal static void Remember(ProfileData? profile)
    {
        LastSnapshot = profile;
        nextCrewLook = 0;
    }

    void OnSnapshotChunkClientRpc(int sequence, int index, int count, ReadOnlySpan<byte> bytes)
    {
        if (count is < 1 or > MostChunks || index < 0 || index >= count || bytes.Length == 0)
            return;
        if (sequence != heardSequence || chunks.Length != count)
            (heardSequence, chunks, heard) = (sequence, new byte[]?[count], 0);
        if (chunks[index] != null)
            return;
        chunks[index] = bytes.ToArray();
        if (++heard < count)
            return;
        try
        {
            if (Json.Read<ProfileData>(chunks.SelectMany(chunk => chunk!).ToArray()) is not { } profile)
                return;
            Remember(profile);
            Guard.Raise(SnapshotReceived, profile);
        }
        catch (System.Text.Json.JsonException e)
        {
            Log.Warning($"Profile snapshot {sequence} unreadable: {e.Message}");
        }
    }

    void OnLogbookServerRpc(in Caller caller, string category, int page)
    {
        if (category.Length > LongestCategory)
        {
            PacketGuard.Strike(caller.Client, "logbook category too long");
            return;
        }
        if (Captain?.Profile is { } profile)
            LogbookClientRpc(Json.Write(PageOf(profile, category, page)));
    }

    public static LogbookPage PageOf(ProfileData profile, string category, int page)
    {
        Captain.Prune(profile, Clock.SettledUnix);
        var lines = category.Length == 0 ? profile.logbook : profile.logbook.FindAll(line => line.c == category);
        var pages = Math.Max(1, (lines.Count + LogbookCatalog.PerPage - 1) / LogbookCatalog.PerPage);
        page = Math.Clamp(page, 1, pages);
        var rows = lines.Skip((page - 1) * LogbookCatalog.PerPage).Take(LogbookCatalog.PerPage);
        return new LogbookPage
        {
            cat = category,
            page = page,
            pages = pages,
            total = lines.Count,
            rows = [.. rows],
        };
    }

    void OnLogbookClientRpc(string page)
    {
        if (Json.TryRead<LogbookPage>(page, out var read) && read != null)
            Guard.Raise(LogbookArrived, read);
    }
}
