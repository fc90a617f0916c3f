/*
 * Answers operators with a list of captains, one captain in detail, or totals over all accounts.
 * Accounts, bans and leases are read under the service lock, but documents outside it, so that
 * slow reading doesn't hold up the rest of the service. KnowsBans is called before bans are read,
 * and outside the lock. In the list and the totals a document that can't be read counts as null:
 * its row keeps what the account tells, and the sums go on without it.
 */
namespace Harrowdeep.Net.Profiles;

/// Captains as operators look them up.
[ForOperators]
public sealed partial class ProfileService
{
    /// <summary>
    /// UsualRows holds when the request names no limit of at least 1; MostRows caps the others.
    /// </summary>
    const int UsualRows = 50,
        MostRows = 200;
    const int UsualLines = 150,
        MostLines = 1000;
    const int FiguresReaders = 2; // side by side: more would take the processors from saves
    const long Day = 86400;

    ProfileResponse AdminPlayers(ProfileRequest request)
    {
        var wanted = request.line.Trim().ToLowerInvariant();
        // "UID: AB-12" becomes "ab-12" here and "ab12" in `wantedUid`.
        if (wanted.StartsWith("uid", StringComparison.Ordinal))
            wanted = wanted[3..].Trim(' ', ':', '#');
        var wantedUid = Alnum(wanted);
        AccountRecord[] all;
        lock (service)
            all = accounts.All;
        // An empty search lists all accounts.
        var matches = wanted.Length == 0 ? all : Array.FindAll(all, IsMatch);
        // Exact hits come first, so the limit can't cut them off behind newer partial ones.
        // Documents are loaded after the cut, for at most MostRows captains, while `total` counts
        // all matches.
        var rows = matches
            .OrderByDescending(IsExact)
            .ThenByDescending(static account => account.created)
            .Take(request.limit < 1 ? UsualRows : Math.Min(request.limit, MostRows))
            .ToArray();
        KnowsBans();
        return new ProfileResponse
        {
            ok = true,
            state = Json.Write(
                new AdminPlayerList { rows = [.. rows.Select(account => Row(account, Career(account.uid)))], total = matches.Length }
            ),
        };

        // The length is tested because each string contains the empty one: a search for "--"
        // leaves no letters or digits and would match all uids.
        bool IsMatch(AccountRecord account) =>
            account.key.Contains(wanted, StringComparison.Ordinal)
            || wantedUid.Length > 0 && Alnum(account.uid).Contains(wantedUid, StringComparison.Ordinal);

        bool IsExact(AccountRecord account) =>
            wanted.Length > 0 && (account.key == wanted || wantedUid.Length > 0 && Alnum(account.uid) == wantedUid);
    }

    /// <summary>
    /// Drops dashes and other signs, so a uid is found however it was typed.
    /// </summary>
    static string Alnum(string text) => string.Concat(text.Where(char.IsLetterOrDigit)).ToLowerInvariant();

    /// Null also where the document can't be read: one of them must not hide the others.
    ProfileData? Career(string uid)
    {
        try
        {
            return store.LoadCareer(uid);
        }
        catch (Exception e)
        {
            faults.Warning(uid, $"Admin: {uid} unreadable ({e.Message})");
            return null;
        }
    }

    /// <summary>
    /// With a null career the row still has account, ban and any lease held in memory; the rest
    /// keeps its defaults.
    /// </summary>
    AdminPlayerRow Row(AccountRecord account, ProfileData? career)
    {
        var row = new AdminPlayerRow
        {
            uid = account.uid,
            name = account.name,
            created = account.created,
            guest = account.IsGuest,
        };
        lock (service)
        {
            row.banned = BanOf(account.uid) != null;
            // The lease in memory goes before the one that the document names, which may be older.
            // With neither the result is `Lease.Free`, and the pattern skips it.
            if ((leases.GetValueOrDefault(account.uid) ?? NamedIn(career)) is { IsFree: false } lease)
            {
                row.leasedBy = lease.Server;
                // A lease taken from the document counts from `openedAt`, so its age isn't the
                // time since the captain boarded.
                row.leaseAge = (float)(awake.Now - lease.At);
            }
        }
        if (career == null)
            return row;
        row.lastMap = career.lastMap;
        row.level = career.level;
        row.eliteLevel = career.eliteLevel;
        row.gold = career.gold;
        row.pearls = career.pearls;
        row.lastLogin = career.lastLoginUnix;
        return row;
    }

    ProfileResponse AdminPlayer(ProfileRequest request)
    {
        if (AccountOf(request.uid) is not { } account)
            return Err(Unknown);
        KnowsBans();
        var profile = store.LoadProfile(account.uid);
        var detail = new AdminPlayerDetail { row = Row(account, profile), profile = profile };
        lock (service)
            detail.ban = BanOf(account.uid);
        try
        {
            // No line is older than the account.
            var most = request.limit < 1 ? UsualLines : Math.Min(request.limit, MostLines);
            // Accounts count in seconds, the ledger in milliseconds.
            detail.ledger = store.LedgerFor(account.uid, most, account.created * 1000);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The answer still goes out, without the ledger lines.
            Log.Warning($"Admin: ledger unreadable: {e.Message}");
        }
        return AboutCaptain(account, Json.Write(detail));
    }

    ProfileResponse AdminStats()
    {
        AccountRecord[] all;
        lock (service)
            all = accounts.All;
        var (stats, now) = (new AdminStatsData { accounts = all.Length }, UnixNow);
        foreach (var account in all)
            Count(account, stats, now);
        // Only the reading runs in parallel. The loop's body stays on this thread, so `stats`
        // needs no lock.
        foreach (var captain in all.AsParallel().WithDegreeOfParallelism(FiguresReaders).Select(account => FiguresOf(account.uid)))
            if (captain != null)
                Count(captain, stats, now);
        KnowsBans();
        lock (service)
            stats.banned = bans?.Count(static ban => ban.IsActive) ?? 0;
        return new ProfileResponse { ok = true, state = Json.Write(stats) };
    }

    /// Null also where the document can't be read. Whole versions replace each other: nobody has to wait at the desk.
    CaptainFigures? FiguresOf(string uid)
    {
        try
        {
            // Once `running` is false the remaining captains are passed over without reading, so a
            // long count ends soon.
            return running ? store.LoadFigures(uid) : null;
        }
        catch (Exception e)
        {
            faults.Warning(uid, $"Admin: {uid} unreadable ({e.Message})");
            return null;
        }
    }

    static void Count(AccountRecord account, AdminStatsData stats, long now)
    {
        if (account.IsGuest)
            stats.guests++;
        if (now - account.created < Day)
            stats.new24h++;
        if (now - account.created < 7 * Day)
            stats.new7d++;
        // Whole UTC days, unlike the 24 hours above: an account made at 23:59 is one day old at
        // 00:01. Today goes into the last place, yesterday into the one before; the range test
        // keeps the index inside the array.
        var daysAgo = now / Day - account.created / Day;
        if (daysAgo is >= 0 and < AdminStatsData.Days)
            stats.newPerDay[AdminStatsData.Days - 1 - daysAgo]++;
    }

    void Count(CaptainFigures profile, AdminStatsData stats, long now)
    {
        if (now - profile.lastLoginUnix < Day)
            stats.active24h++;
        if (now - profile.lastLoginUnix < 7 * Day)
            stats.active7d++;
        stats.gold += profile.gold;
        stats.pearls += profile.pearls;
        stats.renown += profile.renown;
        stats.levelSum += profile.level;
        // Levels below 1 count in the first place and those above the top in the last, while
        // `levelSum` takes them unchanged.
        stats.levels[Math.Clamp(profile.level, 1, AdminStatsData.Levels) - 1]++;
        Lease lease;
        // Taken for each captain anew, so others get the lock in between.
        lock (service)
            lease = leases.GetValueOrDefault(profile.uid) ?? NamedIn(profile.lastMap, profile.seaRun, profile.lastLoginUnix);
        // A lease known only from the document counts from `openedAt`, so such a captain passes
        // for online until OnlineLeaseSeconds after that.
        if (!lease.IsFree && awake.Now - lease.At < OnlineLeaseSeconds)
            stats.online++;
    }
}
