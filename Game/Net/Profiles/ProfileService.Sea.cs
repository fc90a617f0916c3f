using System.Runtime.CompilerServices;

namespace Harrowdeep.Net.Profiles;

/// Sea servers take captains on, save them and give them back. A lease binds a captain to one of them.
public sealed partial class ProfileService
{
    internal const string NotYourLease = "not your lease",
        Outdated = "a newer save has arrived";
    const int LongestSettings = 65536,
        LongestWorld = 4194304,
        LongestWorldKey = 96;

    readonly Lock twoDesks = new();
    readonly OrderedDictionary<int, (string Map, int Players, int Cap, double At)> reports = [];
    readonly Dictionary<string, (string Instance, long Number)> worlds = []; // the last save of each

    ProfileResponse Verify(ProfileRequest request)
    {
        if (Live(request.token) is not { } session)
            return Err("invalid session");
        if (BanTextOf(session.uid) is { } ban)
            return Err(ban);
        var uid = session.uid;
        lock (Desk(uid))
        {
            var lease = HolderOf(uid);
            lock (service)
            {
                session.seen = Clock.Real;
                Hear(request);
                if (!lease.IsFree && !lease.IsHeldBy(request) && !IsSilent(lease))
                {
                    Await(uid, lease.Instance);
                    return new ProfileResponse { retry = true, error = "still docked at " + lease.Server };
                }
            }
            var profile = store.LoadProfile(uid) ?? BegunAnew(uid);
            var boarded = profile?.lastLoginUnix ?? 0;
            // An earlier try may be read after the one with which she came aboard.
            var asked = Math.Max(request.number, lease.Instance == request.instance ? lease.Asked : 0);
            lock (service)
                Settle(uid, NamedIn(profile) with { Server = request.server, Instance = request.instance, At = awake.Now, Asked = asked });
            if (profile == null)
                return Err("profile missing");
            NameHolder(profile, request);
            // Always later, whatever the clock says: what has an earlier login than the document is out of date.
            profile.lastLoginUnix = Math.Max(UnixNow, profile.lastLoginUnix + 1);
            PirateRanking.CountLogin(profile);
            ranking.ApplyTo(profile);
            return new ProfileResponse
            {
                ok = true,
                uid = profile.uid,
                name = profile.name,
                profile = profile,
                boarded = boarded,
            };
        }
    }

    /// Only that: the login itself is stored with her first save, or a late one from before it would be refused.
    void NameHolder(ProfileData profile, ProfileRequest holder)
    {
        if (profile.seaRun == holder.instance)
            return;
        profile.seaRun = holder.instance;
        profile.lastMap = holder.server;
        try
        {
            store.SaveProfile(profile);
        }
        catch (IOException e)
        {
            Log.Warning($"Profile: {profile.uid} sails, but her document can't say where ({e.Message})");
        }
    }

    /// Null without a document; an empty one is put aside.
    ProfileData? BegunAnew(string uid)
    {
        AccountRecord? account;
        lock (service)
            account = accounts.Of(uid);
        if (account == null || !store.HasProfile(uid))
            return null;
        Outfit(uid, account.name);
        return store.LoadProfile(uid);
    }

    // Compiled in full from the first call, like all that waits for the disk below it: code that is still to be improved
    // would hold the captain meanwhile.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    ProfileResponse Save(ProfileRequest request)
    {
        Use(request.token); // who only sails uses his session too: a sea that restarts asks for it hours later
        if (request.together is [var other, ..])
            return SaveTogether(request, other);
        if (request.profile is not { uid.Length: > 0 } profile)
            return Err("no profile");
        var uid = profile.uid;
        var career = HallOfFame.CareerOf(profile);
        request.profile = null; // once it is written out, nothing holds the captain while the disk works: see LedgerFirst
        lock (Desk(uid))
        {
            if (AnswerTo(request, profile, out var next) is { } answer)
                return answer;
            Sign(profile, request, next);
            if (request.late)
                GiveAgain(profile);
            // The ledger comes first: a save that fails in between is sent again, and its lines count once.
            store.SaveProfile(profile, LedgerFirst(request.ledger));
            Note(request, career, next);
        }
        SaveHallIfDue(force: false);
        return Saved(uid);
    }

    /// Something went from one captain to another: both documents count, or neither does.
    ProfileResponse SaveTogether(ProfileRequest request, ProfileRequest with)
    {
        if (request.profile is not { uid.Length: > 0 } one || with.profile is not { uid.Length: > 0 } other || one.uid == other.uid)
            return Err("no profile");
        with.server = request.server;
        with.instance = request.instance;
        with.late = request.late;
        with.number = request.number;
        // Nobody else ever sits at two desks, so two such requests can't wait for each other.
        lock (twoDesks)
            lock (Desk(one.uid))
                lock (Desk(other.uid))
                {
                    var (first, second) = (AnswerTo(request, one, out var nextOfOne), AnswerTo(with, other, out var nextOfOther));
                    if ((first ?? second) is { } answer)
                        return answer;
                    Sign(one, request, nextOfOne);
                    Sign(other, with, nextOfOther);
                    if (request.late)
                    {
                        GiveAgain(one);
                        GiveAgain(other);
                    }
                    store.SaveTogether(one, other, LedgerFirst(request.ledger));
                    Note(request, HallOfFame.CareerOf(one), nextOfOne);
                    Note(with, HallOfFame.CareerOf(other), nextOfOther);
                }
        SaveHallIfDue(force: false);
        return Saved(one.uid);
    }

    /// Null when the save is to be carried out; `next` has the captain after it.
    ProfileResponse? AnswerTo(ProfileRequest save, ProfileData profile, out Lease next)
    {
        var uid = profile.uid;
        var lease = next = HolderOf(uid);
        var last = LastSave(uid, save);
        lock (service)
        {
            Hear(save);
            // Its sender gave it up long ago, and has sent a newer one.
            if (save.number < last.Number)
                return new ProfileResponse { error = Outdated, uid = uid };
            // The same once more. Before the captain left it may also bring the next of its lines.
            if (save.number == last.Number && last.IsLast)
                return Saved(uid);
        }
        if (WhoHasHer(save, profile, lease) is { } other)
        {
            Log.Warning($"Profile: save for {uid} from {save.server} ignored ({other})");
            return new ProfileResponse { error = NotYourLease, uid = uid };
        }
        // Who sends late has no captain aboard any more; his server may have taken her on again.
        var isAboardAgain = save.late && !lease.IsFree && lease.Instance != save.instance;
        next =
            isAboardAgain ? lease with { Boarded = profile.lastLoginUnix }
            : save.release ? Lease.Free
            : new Lease(save.server, save.instance, awake.Now, profile.lastLoginUnix, lease.Asked);
        next = next with { Saved = (save.instance, save.number) };
        return null;
    }

    /// Of the same run. What was stored before this service started is known by the document alone.
    (long Number, bool IsLast) LastSave(string uid, ProfileRequest save)
    {
        if (save.number == 0)
            return default;
        lock (service)
            if (RunOf(save.instance).Saves.TryGetValue(uid, out var known))
                return known;
        return DocumentOf(uid) is { } stored && stored.savedBy == save.instance ? (stored.savedAs, stored.savedLast) : default;
    }

    static void Sign(ProfileData profile, ProfileRequest save, Lease next)
    {
        profile.seaRun = next.Instance;
        profile.savedBy = save.instance;
        profile.savedAs = save.number;
        profile.savedLast = save.release;
    }

    /// Null when the captain is the asking server's to save. A late save comes from a run of it that has ended.
    static string? WhoHasHer(ProfileRequest save, ProfileData profile, Lease lease)
    {
        var isHers = lease.IsFree || (save.late ? lease.Server == save.server : lease.IsHeldBy(save));
        // It builds on her document: on this run's own, or on the one that she came aboard with. Older servers don't tell, nor do older
        // documents.
        var isNext =
            lease.Saved.Run == save.instance
            || lease.Saved == (profile.savedBy, profile.savedAs)
            || lease.Saved.Run.Length == 0
            || profile.savedBy.Length == 0;
        return !isHers ? "leased by " + lease.Server
            : profile.lastLoginUnix < lease.Boarded || !isNext ? "she has boarded since"
            : null;
    }

    void Note(ProfileRequest save, HallOfFame.Career career, Lease next)
    {
        hall.SetTotals(career);
        lock (service)
        {
            Settle(career.Uid, next);
            if (save.number > 0)
                RunOf(save.instance).Saves[career.Uid] = (save.number, save.release);
        }
    }

    ProfileResponse Saved(string uid) =>
        new()
        {
            ok = true,
            uid = uid,
            pirateRank = ranking.Get(uid)?.rank ?? 0,
        };

    /// Holds on to the lines alone: the captains of all waiting saves would be many megabytes for the garbage collector to carry.
    Action LedgerFirst(List<LedgerEntry> lines) => () => ledger.Append(lines);

    ProfileResponse Release(ProfileRequest request)
    {
        var uid = request.uid;
        lock (Desk(uid))
        {
            var lease = HolderOf(uid);
            var isAboardSince = request.number > 0 && request.number < lease.Asked;
            if (lease.IsFree || !lease.IsHeldBy(request) || isAboardSince)
                return new ProfileResponse { ok = true };
            lock (service)
                Settle(uid, Lease.Free);
            if (store.LoadProfile(uid) is { seaRun.Length: > 0 } profile)
            {
                profile.seaRun = "";
                store.SaveProfile(profile);
            }
        }
        return new ProfileResponse { ok = true };
    }

    /// The service can't call a sea server: it answers with the captains whom others wait for.
    ProfileResponse Heartbeat(ProfileRequest request)
    {
        if (request.port < 1)
            return Err("no port");
        lock (service)
        {
            reports[request.port] = (request.server, Math.Max(request.players, 0), Math.Max(request.cap, 0), Clock.Real);
            Hear(request);
            return new ProfileResponse { ok = true, awaited = request.instance.Length > 0 ? AwaitedOf(request.instance) : [] };
        }
    }

    ProfileResponse Realms()
    {
        var reply = new ProfileResponse { ok = true };
        lock (service)
            foreach (var (port, (map, players, cap, at)) in reports)
                if (Clock.Real - at is var age and <= OpsHub.LiveReport)
                    reply.servers.Add(
                        new LiveServer
                        {
                            map = map,
                            port = port,
                            players = players,
                            cap = cap,
                            age = (float)age,
                        }
                    );
        return reply;
    }

    ProfileResponse SettingsLoad(ProfileRequest request) =>
        Use(request.token) is { } session
            ? new ProfileResponse
            {
                ok = true,
                uid = session.uid,
                state = store.LoadSettings(session.uid) ?? "",
            }
            : Err("invalid session");

    ProfileResponse SettingsSave(ProfileRequest request)
    {
        if (Use(request.token) is not { } session)
            return Err("invalid session");
        if (request.state.Length is 0 or > LongestSettings)
            return Err("settings missing or too large");
        store.SaveSettings(session.uid, request.state);
        return new ProfileResponse { ok = true, uid = session.uid };
    }

    ProfileResponse WorldLoad(ProfileRequest request) =>
        WorldKeyOk(request.realm) ? new ProfileResponse { ok = true, state = store.LoadWorld(request.realm) ?? "" } : Err("bad key");

    ProfileResponse WorldSave(ProfileRequest request)
    {
        if (!WorldKeyOk(request.realm))
            return Err("bad key");
        if (request.state.Length is 0 or > LongestWorld)
            return Err("state missing or too large");
        lock (worlds)
        {
            // Its sender gave it up long ago, and has sent a newer one.
            if (worlds.TryGetValue(request.realm, out var last) && last.Instance == request.instance && request.number < last.Number)
                return Err(Outdated);
            store.SaveWorld(request.realm, request.state);
            worlds[request.realm] = (request.instance, request.number);
        }
        return new ProfileResponse { ok = true };
    }

    static bool WorldKeyOk(string key) =>
        key.Length is > 0 and <= LongestWorldKey && key.All(c => char.IsAsciiLetterOrDigit(c) || c is '_' or '.' or '-');
}
