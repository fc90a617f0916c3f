namespace Harrowdeep.Net.Profiles;

/// The Hall of Fame: fed by saves and by the ledger, stored now and then.
public sealed partial class ProfileService
{
    const string HallDocId = "__hall_of_fame__";
    const int HallRebuildVersion = 1,
        HallPerPage = 10,
        ScoresPerSecond = 500; // each save writes all of them, however long ago their captains sailed
    const double HallSavePause = 20;

    readonly HallOfFame hall = new();
    readonly Ledger ledger;
    readonly Lock savingHall = new();
    double hallSavedAt,
        hallPause = HallSavePause;

    ProfileResponse Hall(ProfileRequest request)
    {
        if (Use(request.token) is not { uid: var uid })
            return Err("invalid session");
        var category = request.hallCategory.Length > 0 ? request.hallCategory : "renown";
        var period = request.hallPeriod is "day" or "week" or "month" ? request.hallPeriod : "all";
        if (request.release)
            return GuildHall(uid, category, period, request.hallPage, HallPerPage, request.line);
        var page = request.hallPage >= 1 ? request.hallPage : hall.PageOf(category, period, uid, HallPerPage);
        var answer = hall.Query(category, period, page, HallPerPage, request.line, uid);
        foreach (var row in answer.rows.Append(answer.me))
            row.rank = ranking.Get(row.uid)?.rank ?? 1;
        return new ProfileResponse
        {
            ok = true,
            uid = uid,
            state = Json.Write(answer),
        };
    }

    ProfileResponse RebuildHall()
    {
        var watch = Clock.Real;
        var today = Clock.SettledUtc.Date;
        var month = new DateTime(today.Year, today.Month, 1, 0, 0, 0, DateTimeKind.Utc);
        var week = today.AddDays(-((int)today.DayOfWeek + 6) % 7);
        var since = month < week ? month : week;
        var replay = new HallOfFame.Replay();
        try
        {
            var more = store.LedgerSince(new DateTimeOffset(since, TimeSpan.Zero).ToUnixTimeMilliseconds());
            replay.Add(more());
            // What came while it was reading; for this short rest nothing else is written.
            lock (savingHall)
                ledger.Hold(() =>
                {
                    replay.Add(more());
                    hall.Take(replay, HallRebuildVersion);
                });
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Hall rebuild: ledger unreadable: {e.Message}");
            return Err("ledger unreadable");
        }
        SaveHallIfDue(force: true);
        Log.Info($"Hall of Fame rebuild: {replay.Lines:N0} lines since {since:yyyy-MM-dd} in {(Clock.Real - watch) * 1000:0} ms");
        return new ProfileResponse { ok = true, state = $"rebuilt from {replay.Lines:N0} ledger lines" };
    }

    /// The document may be older than the ledger: a crash leaves the rest to be told.
    void LoadHall(HallOfFame.Doc stored)
    {
        hall.Load(stored);
        if (stored.ledger.Count == 0)
            return; // from before it had marks
        foreach (var line in store.LedgerAfter(stored.ledger))
            FeedHall(line);
    }

    /// Each line of achievements counts once, when it is written. None comes from the future: that is a sea server's clock gone wrong.
    void FeedHall(LedgerEntry line)
    {
        if (line.reason == "hall" && line.key.Length > 0)
            hall.Apply(line.uid, line.delta, Math.Min(line.atUnixMs, NowMs));
    }

    /// Now and on this thread when forced; else behind the request that finds it due.
    void SaveHallIfDue(bool force)
    {
        if (force)
        {
            SaveHall();
            return;
        }
        lock (service)
        {
            if (!hall.IsDirty || Clock.Real - hallSavedAt < hallPause)
                return;
            hallSavedAt = Clock.Real;
        }
        InBackground("ProfileHall", SaveHall);
    }

    void SaveHall()
    {
        lock (savingHall)
        {
            try
            {
                List<LedgerMark> ends = [];
                ledger.Hold(() =>
                {
                    ends = store.LedgerEnds();
                    hall.BeginDocument();
                });
                var document = hall.Document();
                document.ledger = ends;
                lock (service)
                    hallPause = Math.Max(HallSavePause, document.scores.Count / ScoresPerSecond);
                store.SaveDocument(HallDocId, document);
            }
            catch (Exception e)
            {
                hall.MarkDirty();
                Log.Warning($"Hall of Fame not saved: {e.Message}");
            }
        }
    }
}
