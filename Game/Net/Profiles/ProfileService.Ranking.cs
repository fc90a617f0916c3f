using System.Diagnostics;

namespace Harrowdeep.Net.Profiles;

/// The hourly ranking of all captains. It reads and writes behind the open door: no request waits for it but the order to run it.
public sealed partial class ProfileService
{
    const string RankDocId = "__pirate_ranks__";

    /// Between two profiles that get their new rank, so that captains' saves always find the disk free.
    const int WriteBackPauseMs = 20;

    /// So many read stored captains side by side. More would take the disk and the processors from saves.
    const int RankingReaders = 4;

    readonly PirateRanking ranking = new();
    readonly Lock writingRanks = new();
    Lazy<ProfileResponse>? rankingRun;
    long rankedHour = -1;
    volatile int atWork;

    ProfileResponse RankMe(ProfileRequest request) =>
        Use(request.token) is { uid: var uid }
            ? new ProfileResponse
            {
                ok = true,
                uid = uid,
                state = Json.Write(ranking.Info(store.LoadProfile(uid))),
            }
            : Err("invalid session");

    /// The first request of an hour sets the ranking going.
    void RankingDue()
    {
        var hour = UnixNow / 3600;
        if (Interlocked.Exchange(ref rankedHour, hour) == hour)
            return;
        if (hall.Rebuilt >= HallRebuildVersion && ranking.Day == PirateRanking.Today)
            return;
        InBackground("ProfileRanking", () =>
        {
            RankRun();
            ForgetTheDead();
            ForgetCallers();
        });
    }

    /// Who asks while a run is on its way gets that one's answer: each reads all captains.
    ProfileResponse RankRun()
    {
        var mine = new Lazy<ProfileResponse>(RankAll);
        var run = Interlocked.CompareExchange(ref rankingRun, mine, null) ?? mine;
        try
        {
            return run.Value;
        }
        finally
        {
            Interlocked.CompareExchange(ref rankingRun, null, run);
        }
    }

    ProfileResponse RankAll()
    {
        var watch = Stopwatch.StartNew();
        string[] uids;
        lock (service)
            uids = accounts.Uids;
        var stored = new List<(string Uid, int Rank, long Points, int Highest)>(uids.Length);
        ranking.Run(
            Stored(uids)
                .Select(profile =>
                {
                    stored.Add((profile.uid, profile.pirateRank, profile.rankPoints, profile.highestRank));
                    return profile;
                })
        );
        if (hall.Rebuilt < HallRebuildVersion)
            RebuildHall();
        else
            SaveHallIfDue(force: true);
        SaveRanking();
        var changed = stored.FindAll(p => ranking.Get(p.Uid) is { } entry && PirateRanking.Differs(entry, p.Rank, p.Points, p.Highest));
        Log.Info($"Pirate ranking: {stored.Count} captains in {watch.ElapsedMilliseconds} ms, {changed.Count} stored profiles to update");
        if (changed.Count > 0)
            InBackground("ProfileRanks", () => WriteRanks([.. changed.Select(p => p.Uid)]));
        return new ProfileResponse { ok = true, state = $"{stored.Count} captains ranked" };
    }

    /// Every stored profile, each as it is at its turn; its totals go to the Hall of Fame on the way.
    IEnumerable<ProfileData> Stored(string[] uids)
    {
        foreach (var profile in uids.AsParallel().WithDegreeOfParallelism(RankingReaders).Select(ReadForRanking))
        {
            if (!running)
                throw new OperationCanceledException("The service stops.");
            if (profile != null)
                yield return profile;
        }
    }

    ProfileData? ReadForRanking(string uid)
    {
        if (!running)
            return null;
        try
        {
            lock (Desk(uid))
            {
                var profile = store.LoadCareer(uid);
                if (profile != null)
                    hall.SetTotals(profile);
                return profile;
            }
        }
        catch (Exception e)
        {
            Log.Warning($"Ranking: {uid} unreadable ({e.Message})");
            return null;
        }
    }

    void SaveRanking()
    {
        try
        {
            store.SaveDocument(RankDocId, ranking.Document);
        }
        catch (Exception e)
        {
            Log.Warning($"Pirate ranking not saved: {e.Message}");
        }
    }

    /// Captains at sea get their rank through their sea server.
    /// The others' profiles are read again, so that none falls back behind a newer save.
    void WriteRanks(List<string> uids)
    {
        lock (writingRanks)
        {
            var written = 0;
            foreach (var uid in uids)
            {
                if (!running)
                    return;
                try
                {
                    if (WriteRank(uid))
                        written++;
                }
                catch (Exception e)
                {
                    Log.Warning($"Ranking: {uid} not updated ({e.Message})");
                }
                Thread.Sleep(WriteBackPauseMs);
            }
            Log.Info($"Pirate ranking: {written} stored profiles updated");
        }
    }

    bool WriteRank(string uid)
    {
        lock (Desk(uid))
        {
            lock (service)
                if (leases.ContainsKey(uid))
                    return false;
            if (store.LoadProfile(uid) is not { } profile || !ranking.ApplyTo(profile))
                return false;
            store.SaveProfile(profile);
            return true;
        }
    }

    /// Work that no request waits for; stopping does.
    void InBackground(string name, Action work)
    {
        Interlocked.Increment(ref atWork);
        new Thread(() =>
        {
            try
            {
                work();
            }
            catch (OperationCanceledException) { }
            catch (Exception e)
            {
                Log.Error($"{name} failed: {e}");
            }
            finally
            {
                Interlocked.Decrement(ref atWork);
            }
        })
        {
            Name = name,
            IsBackground = true,
        }.Start();
    }
}
