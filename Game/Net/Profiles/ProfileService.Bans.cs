namespace Harrowdeep.Net.Profiles;

/// Who may not come aboard.
[ForOperators]
public sealed partial class ProfileService
{
    const string BanDocId = "__account_bans__";
    const long LongestBan = 5_256_000; // minutes
    const int LongestReason = 200,
        LongestBy = 80;

    /// Held while the document is read or written.
    readonly Lock banning = new();

    /// Under the service lock. Null while the document can't be read; the list itself never changes.
    List<AccountBan>? bans;

    /// What a banned captain reads, or null.
    string? BanTextOf(string uid)
    {
        KnowsBans();
        lock (service)
            return BanOf(uid)?.Text;
    }

    /// Under the service lock.
    AccountBan? BanOf(string uid) => bans?.Find(ban => ban.uid == uid && ban.IsActive);

    /// Reads the document unless that was done. One that just can't be read is tried again at the next question: its bans aren't lost.
    bool KnowsBans()
    {
        if (Volatile.Read(ref bans) != null)
            return true;
        lock (banning)
        {
            if (bans != null)
                return true;
            try
            {
                var text = store.LoadSettings(BanDocId);
                var known = text == null ? [] : BansIn(text); // only a missing document means that nobody is banned
                if (known == null)
                    store.SetAsideSettings(BanDocId);
                lock (service)
                    bans = known ?? [];
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                faults.Warning(BanDocId, $"Bans not loaded: {e.Message}");
                return false;
            }
        }
    }

    /// Null for a text that holds no list.
    static List<AccountBan>? BansIn(string text) =>
        text.Contains("\"bans\"", StringComparison.Ordinal) && Json.TryRead<BanFile>(text, out var file) ? file?.bans : null;

    /// Inside `banning`. The new list counts at once; when the disk refuses it, the old one does.
    void Ban(List<AccountBan> next, Action? meanwhile = null)
    {
        List<AccountBan>? before;
        lock (service)
        {
            before = bans;
            bans = next;
        }
        try
        {
            meanwhile?.Invoke();
            store.SaveSettings(BanDocId, Json.Write(new BanFile { bans = next }));
        }
        catch
        {
            lock (service)
                bans = before;
            throw;
        }
    }

    ProfileResponse AdminBans(ProfileRequest request)
    {
        lock (banning)
        {
            if (!KnowsBans())
                return Err(BansUnknown);
            var running = bans!.FindAll(static ban => ban.IsActive);
            if (running.Count < bans.Count)
                Ban(running);
            return new ProfileResponse { ok = true, state = Json.Write(new BanFile { bans = running }) };
        }
    }

    const string BansUnknown = "failed: the list of bans can't be read at the moment";

    ProfileResponse AdminBan(ProfileRequest request)
    {
        if (AccountOf(request.uid) is not { } account)
            return Err(Unknown);
        if (request.minutes is < 0 or > LongestBan)
            return Err("minutes 0..5256000 (0 = for good)");
        var (reason, by) = (Clean(request.reason, LongestReason), Clean(request.by, LongestBy));
        if (reason.Length == 0)
            return Err(NoReason);
        var ban = new AccountBan
        {
            uid = account.uid,
            name = account.name,
            reason = reason,
            by = by,
            at = UnixNow,
            until = request.minutes == 0 ? 0 : UnixNow + request.minutes * 60,
        };
        lock (banning)
        {
            if (!KnowsBans())
                return Err(BansUnknown);
            // Sessions end before the ban is stored: a kill in between must not leave one that comes to life with a pardon.
            Ban([.. bans!.Where(other => other.uid != ban.uid), ban], () => EndSessions(ban.uid));
        }
        ledger.Append([AdminLine(ban.uid, "admin_ban", $"minutes:{request.minutes},by:{InLedger(by)},reason:{InLedger(reason)}")]);
        var duration = request.minutes == 0 ? "for good" : $"{request.minutes} min";
        Log.Info($"Admin: {account.name} ({account.uid}) banned {duration} by {by}: {reason}");
        return AboutCaptain(account, AsIs.Unwrap(ban.Text));
    }

    ProfileResponse AdminUnban(ProfileRequest request)
    {
        if (AccountOf(request.uid) is not { } account)
            return Err(Unknown);
        lock (banning)
        {
            if (!KnowsBans())
                return Err(BansUnknown);
            var others = bans!.FindAll(ban => ban.uid != account.uid);
            if (others.Count == bans.Count)
                return Err($"{account.name} is not banned");
            Ban(others);
        }
        var by = Clean(request.by, LongestBy);
        ledger.Append([
            AdminLine(account.uid, "admin_unban", $"by:{InLedger(by)},reason:{InLedger(Clean(request.reason, LongestReason))}"),
        ]);
        Log.Info($"Admin: {account.name} ({account.uid}) unbanned by {by}");
        return AboutCaptain(account, $"{account.name} can sign in again");
    }

    /// Also those that this run of the service hasn't read yet.
    void EndSessions(string uid)
    {
        lock (service)
            foreach (var (token, session) in sessions)
                if (session.uid == uid)
                    sessions.Remove(token);
        store.DeleteSessionsOf(uid);
    }
}
