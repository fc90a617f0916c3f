/*
 * Turns a sign-in into a session token and answers, for later requests, whose token it is. Open
 * keeps the session in memory under the token itself and writes a record under its hash; Live and
 * Use go through FindSession, which asks memory first and the store second. Resume trades a
 * remember token for a session and a fresh remember token. The sessions dictionary and each
 * session's `seen` are guarded by the `service` lock, while the store is called outside it, so
 * that a slow disk doesn't hold up other requests.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Harrowdeep.Net.Profiles;

/// Sessions, which a sign-in opens, and remember tokens, which sign a device in again. Only hashes of tokens are stored.
public sealed partial class ProfileService
{
    public sealed class Session
    {
        public string uid = "";
        /// <summary>
        /// Changed under the `service` lock and left out of the stored record.
        /// </summary>
        public double seen; // on the steady clock
        /// <summary>
        /// Use doesn't move it, so it limits a session's life however busy the captain is.
        /// </summary>
        public DateTime issued;
    }

    const double IdleSeconds = 12 * 3600;
    /// <summary>
    /// NewToken gives 32 characters and a remember token is two of them, 64, so both lie within
    /// these bounds.
    /// </summary>
    const int ShortestToken = 32;
    internal const int LongestToken = 128;
    /// <summary>
    /// Part of each stored device hash: with another prefix no remembered device would match its
    /// record.
    /// </summary>
    const string DevicePrefix = "harrowdeep-device:";

    /// No token issued before this moment is accepted.
    static readonly DateTime SecureSince = new(2026, 11, 25, 1, 16, 0, DateTimeKind.Utc);
    /// <summary>
    /// An int and not a bool, for Interlocked.Exchange: 0 until the warning is logged, then 1.
    /// </summary>
    static int hasWarnedOfClock;

    /// <summary>
    /// The key is the token as the client sends it; the store knows it by TokenHash.
    /// </summary>
    readonly Dictionary<string, Session> sessions = [];

    ProfileResponse Resume(ProfileRequest request)
    {
        if (!IsToken(request.rememberToken))
            return Err(SignInAgain);
        if (TakeRemember(TokenHash(request.rememberToken)) is not { Length: > 0 } record)
            return Err(SignInAgain);
        // The record is uid, device hash and Unix seconds, as IssueRemember writes them. By now it
        // is deleted, so a wrong device uses the token up too.
        if (record.Split('|') is not [var uid, var device, var issued] || device != DeviceHash(request.device))
            return Err(SignInAgain);
        var since = FromUnix(issued);
        if (!IsSecure(since) || (Clock.SettledUtc - since).TotalDays > IProfileStore.RememberDays)
            return Err(SignInAgain);
        AccountRecord? account;
        lock (service)
            account = accounts.Of(uid);
        if (account == null)
            return Err(SignInAgain);

        var reply = Open(account);
        if (!reply.ok)
            return reply;
        // The new record carries the present time, so the RememberDays count from the latest
        // sign-in. An empty token here still leaves the captain signed in.
        reply.rememberToken = IssueRemember(uid, request.device);
        Log.Info($"Profile: {account.name} signed in with a remembered device");
        return reply;
    }

    /// <summary>
    /// Answers ok for a malformed token too. An open session stays open.
    /// </summary>
    ProfileResponse Forget(ProfileRequest request)
    {
        if (IsToken(request.rememberToken))
            store.DeleteRemember(TokenHash(request.rememberToken));
        return new ProfileResponse { ok = true };
    }

    static bool IsToken(string text) => text.Length is >= ShortestToken and <= LongestToken;

    /// A remember token works once, whatever follows.
    string? TakeRemember(string hash)
    {
        // Two requests with the same token take turns here, so the second finds the record gone.
        lock (Desk(hash))
        {
            try
            {
                var record = store.LoadRemember(hash);
                // If this throws, the record just read isn't returned: a token that couldn't be
                // deleted doesn't sign anyone in.
                store.DeleteRemember(hash);
                return record;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Profile: remember lookup failed ({e.Message})");
                return null;
            }
        }
    }

    /// Empty when the device can't be told apart, or the token not kept.
    string IssueRemember(string uid, string device)
    {
        if (string.IsNullOrWhiteSpace(device) || device.Length is < ShortestDevice or > LongestDevice)
            return "";
        var token = NewToken() + NewToken();
        try
        {
            store.SaveRemember(TokenHash(token), $"{uid}|{DeviceHash(device)}|{UnixNow}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Profile: remember token not stored ({e.Message})");
            return "";
        }
        return token;
    }

    /// Opens a session, unless the captain is banned.
    ProfileResponse Open(AccountRecord account)
    {
        var (uid, name) = (account.uid, account.name);
        if (BanTextOf(uid) is { } ban)
            return Banned(account, ban);
        Outfit(uid, name);
        var token = NewToken();
        // The ban is looked up under the same lock that adds the session, so none is added for a
        // captain already banned by then.
        lock (service)
            if (BanOf(uid) == null)
                sessions[token] = new Session
                {
                    uid = uid,
                    seen = Clock.Real,
                    issued = Clock.SettledUtc,
                };
        try
        {
            store.SaveSession(TokenHash(token), $"{uid}|{UnixNow}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Profile: session not stored ({e.Message}); it ends with this process");
        }
        // A ban that came meanwhile has looked for sessions already.
        if (BanTextOf(uid) is { } late)
        {
            // The record may have been stored after that search. Left there, FindSession could
            // restore it once BanOf finds no ban any more.
            EndSession(token);
            return Banned(account, late);
        }
        Log.Info($"Profile: session opened for {name} ({uid})");
        return new ProfileResponse
        {
            ok = true,
            token = token,
            uid = uid,
            name = name,
        };
    }

    static ProfileResponse Banned(AccountRecord account, string ban)
    {
        Log.Info($"Profile: sign-in refused for banned {account.name} ({account.uid})");
        return Err(ban);
    }

    void EndSession(string token)
    {
        lock (service)
            sessions.Remove(token);
        store.DeleteSession(TokenHash(token));
    }

    /// The live session of a token, or null.
    Session? Live(string token)
    {
        // Doesn't touch `seen`: a caller that wants the session kept awake goes through Use or
        // sets it itself, as Verify does.
        if (FindSession(token) is not { } session)
            return null;
        lock (service)
            if (!IsDead(session))
                return session;
        EndSession(token);
        return null;
    }

    /// Like Live, and it counts as used.
    Session? Use(string token)
    {
        if (Live(token) is not { } session)
            return null;
        lock (service)
            session.seen = Clock.Real;
        return session;
    }

    /// <summary>
    /// Called under the `service` lock, since `seen` may change. Idle time runs on the steady
    /// clock, age on the calendar: at exactly 43200 idle seconds a session still lives, just after
    /// it is dead.
    /// </summary>
    static bool IsDead(Session session) =>
        Clock.Real - session.seen > IdleSeconds
        || (Clock.SettledUtc - session.issued).TotalDays > IProfileStore.SessionDays
        || !IsSecure(session.issued);

    /// A restart of the service keeps sessions with their age; their idle time begins anew.
    Session? FindSession(string token)
    {
        if (token.Length == 0)
            return null;
        lock (service)
            if (sessions.TryGetValue(token, out var known))
                return known;
        string? record;
        try
        {
            record = store.LoadSession(TokenHash(token));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Profile: session lookup failed ({e.Message})");
            return null;
        }
        if (string.IsNullOrEmpty(record))
            return null;
        // A record without a readable time gets DateTime.MinValue as its issue date. Age isn't
        // judged here but by Live, through IsDead.
        var parts = record.Split('|');
        var session = new Session
        {
            uid = parts[0],
            seen = Clock.Real,
            issued = FromUnix(parts.ElementAtOrDefault(1)),
        };
        KnowsBans();
        lock (service)
        {
            if (BanOf(session.uid) != null)
                return null;
            // Two requests may have read the same record at once. The later one takes the session
            // already added, so both update one `seen`.
            if (!sessions.TryAdd(token, session))
                return sessions[token];
        }
        Log.Info($"Profile: session restored for {session.uid}");
        return session;
    }

    /// Dead sessions and old failures need no place; nobody may ever ask for them again.
    void ForgetTheDead()
    {
        string[] dead;
        lock (service)
        {
            // Copied to an array, because the loop below removes from the dictionary and the store
            // is cleared after the lock is released.
            dead = [.. sessions.Where(session => IsDead(session.Value)).Select(session => session.Key)];
            foreach (var token in dead)
                sessions.Remove(token);
            foreach (var (name, failure) in failures)
                if (Clock.Real - failure.Last > LockSeconds)
                    failures.Remove(name);
        }
        foreach (var token in dead)
            store.DeleteSession(TokenHash(token));
        store.DropOldTokens();
    }

    /// A machine whose clock stands before the cut-off would refuse what it has just issued.
    static bool IsSecure(DateTime issued)
    {
        if (issued >= SecureSince)
            return true;
        // A clock that later passes the cut-off therefore ends the sessions that were let through
        // before it.
        if (Clock.SettledUtc >= SecureSince)
            return false;
        if (Interlocked.Exchange(ref hasWarnedOfClock, 1) == 0)
            Log.Warning(
                $"Profile: the clock says {Clock.SettledUtc:yyyy-MM-dd}, before {SecureSince:yyyy-MM-dd}: old sessions are not refused"
            );
        return true;
    }

    /// <summary>
    /// 24 bytes make exactly 32 Base64 characters without padding; the two replacements leave only
    /// letters, digits, '-' and '_'.
    /// </summary>
    static string NewToken() => Convert.ToBase64String(RandomNumberGenerator.GetBytes(24)).Replace('+', '-').Replace('/', '_');

    static string TokenHash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    static string DeviceHash(string device) => TokenHash(DevicePrefix + device.Trim());

    /// <summary>
    /// Null, unreadable, zero or negative text gives DateTime.MinValue. The upper bound is the
    /// first second after year 9999, for which FromUnixTimeSeconds would throw; "86400" gives one
    /// day after the Unix epoch.
    /// </summary>
    static DateTime FromUnix(string? text) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seconds) && seconds is > 0 and < 253402300800
            ? DateTimeOffset.FromUnixTimeSeconds(seconds).UtcDateTime
            : DateTime.MinValue;
}
