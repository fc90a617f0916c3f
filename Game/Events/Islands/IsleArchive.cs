using System.Diagnostics;
using System.Text.Json;
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Operations;
using Harrowdeep.Tools;

namespace Harrowdeep.Events;

/// What of the islands outlives this process: a file of its own, and a document at the harbour office. The newer of the two counts.
[ForOperators]
sealed class IsleArchive
{
    const int LoadMs = 3000,
        SaveMs = 4000,
        MostAsked = 3;
    const double SaveEvery = 6;

    /// So far apart begin the numbers of servers that have the islands one after the other: however often one has saved, the next is newer.
    const long Turn = 1_000_000_000;

    readonly StateFile<IsleFile> file = new(
        EventManager.RealmFile("guild_islands_cache"),
        "Guild islands cache not written",
        static state => state.Copy()
    );
    readonly string secret = CaptainRegistry.Secret, // the last copy is sent when the registry may be gone
        claim;
    readonly Action<IsleFile> takeOver;
    readonly long begunWith; // the number that this machine knew when the sea opened
    long sent; // the number of the office's newest copy
    Task sending = Task.CompletedTask;
    bool isDirty,
        isSilent,
        isMigrating,
        isOfficeHeard;
    double savedAt = double.NegativeInfinity;

    static int underWay; // copies of all archives

    static IsleArchive() => App.FinishBeforeExit("the guild islands' copy", HaveAllArrived);

    internal static bool HaveAllArrived() => underWay == 0;

    /// `claim` is what the office knows this server by. `takeOver` hears of islands that it has kept better than this machine,
    /// when it was silent until now.
    public IsleArchive(string claim, Action<IsleFile> takeOver)
    {
        (this.claim, this.takeOver) = (claim, takeOver);
        if (file.Fault is { } fault)
            Log.Warning($"Guild islands cache unreadable ({fault})");
        begunWith = State.number;
        Take(Newest());
        Change();
    }

    public IsleFile State => file.Value;

    static string Key => Path.GetFileNameWithoutExtension(OldPath);

    /// Where older servers kept the islands.
    static string OldPath => EventManager.RealmFile("guild_islands");

    public void Take(IsleFile? found)
    {
        if (found != null)
            (State.number, State.islands, State.orders) = (found.number, found.islands, found.orders);
        State.number = (State.number / Turn + 1) * Turn;
    }

    /// Null where the file knows best.
    IsleFile? Newest()
    {
        var reply = Ask();
        isOfficeHeard = reply.ok;
        if (!reply.ok)
            Log.Warning($"Guild islands: profile service unreachable ({reply.error}); using the local cache");
        if (reply is { ok: true, state.Length: > 0 } && Read(reply.state, "the database") is { } stored)
        {
            var isNewer = stored.number >= State.number;
            Log.Info($"Guild islands: state from the {(isNewer ? "database" : "newer local cache")} ({Key})");
            return isNewer ? stored : null;
        }
        if (State.number > 0)
            return null;
        if (!File.Exists(OldPath))
        {
            Log.Info("Guild islands: none stored, islands start unclaimed");
            return null;
        }
        Log.Info($"Guild islands: moving {Path.GetFileName(OldPath)} into the database");
        var old = Read(HeldFile.ReadText(OldPath), "the old file");
        isMigrating = old != null;
        return old;
    }

    /// While the sea opens nobody is held up, but all tries together take no longer than one may.
    ProfileResponse Ask()
    {
        var request = Request("world_load");
        var asking = Stopwatch.StartNew();
        var reply = ProfileClient.SendBlocking(request, LoadMs);
        for (var i = 1; i < MostAsked && !reply.ok && LoadMs - (int)asking.ElapsedMilliseconds is > 0 and var left; i++)
            reply = ProfileClient.SendBlocking(request, left);
        return reply;
    }

    /// What can't be read is set aside: the next save would go over it.
    static IsleFile? Read(string text, string from)
    {
        try
        {
            return Json.Read<IsleFile>(text);
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            var aside = $"{EventManager.RealmFile("guild_islands_unreadable")}.{Clock.Utc:yyyyMMddHHmmss}";
            Log.Warning($"Guild islands state of {from} unreadable, kept in {Path.GetFileName(aside)}: {e.Message}");
            AtomicFile.Write(aside, text);
            return null;
        }
    }

    ProfileRequest Request(string op, string state = "") =>
        new()
        {
            op = op,
            secret = secret,
            realm = Key,
            state = state,
            instance = OpsReporter.ProcessInstance,
            claim = state.Length > 0 ? claim : "", // reading is free
        };

    /// Towers are hit all the time: that is saved together.
    public void Change() => isDirty = true;

    public void SaveIfDue()
    {
        if (isDirty && Clock.Real - savedAt >= SaveEvery)
            Save();
    }

    public void Save() => Guard.Watch(Keep(), "Saving the guild islands");

    /// Ends when all of it lies on this machine's disk.
    public Task Keep()
    {
        Count();
        return file.Keep();
    }

    /// Also at the office: who has the islands next may have another disk. False when it has not arrived there yet.
    public async Task<bool> KeepAtBoth()
    {
        await Keep();
        var number = State.number;
        await Task.WhenAny(sending); // its faults are told elsewhere, and don't end an order
        return sent >= number;
    }

    /// For operators, whose answer says that it is done. False when the disk refused.
    public bool SaveNow()
    {
        Count();
        return file.KeepNow();
    }

    void Count()
    {
        isDirty = false;
        savedAt = Clock.Real;
        State.number++;
        if (sending.IsCompleted)
            Guard.Watch(sending = SendCopies(), "The harbour office's copy of the guild islands");
    }

    /// One at a time, so that no older one comes last.
    async Task SendCopies()
    {
        underWay++;
        try
        {
            while (sent < State.number && await HearOffice())
            {
                var copy = State.Copy();
                if (!await Send(copy))
                    return;
                sent = copy.number; // there may be a newer one by now
            }
        }
        finally
        {
            underWay--;
        }
    }

    /// Whoever has not heard it when the sea opened must not write over what it knows.
    async Task<bool> HearOffice()
    {
        if (isOfficeHeard)
            return true;
        var reply = await ProfileClient.Send(Request("world_load"), LoadMs);
        if (!HasArrived(reply))
            return false;
        isOfficeHeard = true;
        if (reply.state.Length > 0 && Read(reply.state, "the database") is { } stored && (begunWith == 0 || stored.number > begunWith))
        {
            Log.Info($"Guild islands: newer state from the database ({Key})");
            isMigrating = false;
            takeOver(stored);
        }
        return true;
    }

    async Task<bool> Send(IsleFile copy)
    {
        var line = await Task.Run(() =>
        {
            var save = Request("world_save", Json.Write(copy, indented: true));
            save.number = copy.number;
            return ProfileLine.Of(save);
        });
        var reply = await ProfileClient.Send(line, SaveMs);
        if (!HasArrived(reply))
            return false;
        if (isMigrating)
            PutOldFileAway();
        return true;
    }

    /// If not, it is tried again with the next save.
    bool HasArrived(ProfileResponse reply)
    {
        if (!reply.ok)
            Change();
        if (!reply.ok && !isSilent)
            Log.Warning($"Guild islands not saved to the database: {(reply.error.Length > 0 ? reply.error : "no answer")}; retrying");
        isSilent = !reply.ok;
        return reply.ok;
    }

    void PutOldFileAway()
    {
        isMigrating = false;
        try
        {
            File.Move(OldPath, OldPath + ".migrated", overwrite: true);
            Log.Info("Guild islands: now in the database; old file renamed *.migrated");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Guild islands: old file not renamed: {e.Message}");
        }
    }
}
