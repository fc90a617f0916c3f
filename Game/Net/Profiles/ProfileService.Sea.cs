using System.Runtime.CompilerServices;

namespace Harrowdeep.Net.Profiles;

/// Sea servers take captains on, save them and give them back. A lease binds a captain to one of them.
public sealed partial class ProfileService
{
    /// Who has the captain. Two sea servers of one map differ by the instance, which older ones don't send.
    sealed record Lease(string Server, string Instance, double At)
    {
        public bool IsHeldBy(ProfileRequest request) =>
            Server == request.server && (Instance.Length == 0 || request.instance.Length == 0 || Instance == request.instance);
    }

    const double FreshLease = 8,
        LiveReport = 20;
    const int LongestSettings = 65536,
        LongestWorld = 4194304,
        LongestWorldKey = 96;

    readonly Dictionary<string, Lease> leases = [];
    readonly OrderedDictionary<int, (string Map, int Players, int Cap, double At)> reports = [];

    ProfileResponse Verify(ProfileRequest request)
    {
        if (Live(request.token) is not { } session)
            return Err("invalid session");
        if (BanOf(session.uid) is { } ban)
            return Err(ban);
        var uid = session.uid;
        lock (Desk(uid))
        {
            lock (service)
            {
                session.seen = Clock.Real;
                if (leases.TryGetValue(uid, out var lease) && !lease.IsHeldBy(request) && Clock.Real - lease.At < FreshLease)
                    return new ProfileResponse { retry = true, error = "still docked at " + lease.Server };
                Grant(uid, request);
            }
            if ((store.LoadProfile(uid) ?? BegunAnew(uid)) is not { } profile)
                return Err("profile missing");
            profile.lastLoginUnix = UnixNow;
            PirateRanking.CountLogin(profile);
            ranking.ApplyTo(profile);
            return new ProfileResponse
            {
                ok = true,
                uid = profile.uid,
                name = profile.name,
                profile = profile,
            };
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
        if (request.profile is not { uid.Length: > 0 } profile)
            return Err("no profile");
        var uid = profile.uid;
        var career = HallOfFame.CareerOf(profile);
        request.profile = null; // once it is written out, nothing holds the captain while the disk works: see LedgerFirst
        lock (Desk(uid))
        {
            Lease? lease;
            lock (service)
                lease = leases.GetValueOrDefault(uid);
            if (WhoHasHer(request, profile, lease) is { } other)
            {
                Log.Warning($"Profile: save for {uid} from {request.server} ignored ({other})");
                return Err("not your lease");
            }
            // The ledger comes first: a save that fails in between is sent again, and its lines count once.
            store.SaveProfile(profile, LedgerFirst(request.ledger));
            hall.SetTotals(career);
            lock (service)
            {
                // Who sends late has no captain aboard any more; his server may have taken her on again.
                if (!request.late && !request.release)
                    Grant(uid, request);
                else if (!request.late || lease?.Instance == request.instance)
                    leases.Remove(uid);
            }
        }
        SaveHallIfDue(force: false);
        return new ProfileResponse
        {
            ok = true,
            uid = uid,
            pirateRank = ranking.Get(uid)?.rank ?? 0,
        };
    }

    /// Null when the captain is the asking server's to save. A late save comes from a run of it that has ended:
    /// it counts unless she has sailed since.
    string? WhoHasHer(ProfileRequest request, ProfileData profile, Lease? lease)
    {
        var isHers = lease == null || (request.late ? lease.Server == request.server : lease.IsHeldBy(request));
        if (!isHers)
            return "leased by " + lease!.Server;
        return request.late && store.LoadProfile(profile.uid)?.lastLoginUnix > profile.lastLoginUnix ? "she has boarded since" : null;
    }

    /// Holds on to the lines alone: the captains of all waiting saves would be many megabytes for the garbage collector to carry.
    Action LedgerFirst(List<LedgerEntry> lines) => () => ledger.Append(lines);

    ProfileResponse Release(ProfileRequest request)
    {
        lock (Desk(request.uid))
            lock (service)
                if (leases.TryGetValue(request.uid, out var lease) && lease.IsHeldBy(request))
                    leases.Remove(request.uid);
        return new ProfileResponse { ok = true };
    }

    /// Under the captain's desk and the service lock.
    void Grant(string uid, ProfileRequest to) => leases[uid] = new Lease(to.server, to.instance, Clock.Real);

    ProfileResponse Heartbeat(ProfileRequest request)
    {
        if (request.port < 1)
            return Err("no port");
        lock (service)
            reports[request.port] = (request.server, Math.Max(request.players, 0), Math.Max(request.cap, 0), Clock.Real);
        return new ProfileResponse { ok = true };
    }

    ProfileResponse Realms()
    {
        var reply = new ProfileResponse { ok = true };
        lock (service)
            foreach (var (port, (map, players, cap, at)) in reports)
                if (Clock.Real - at is var age and <= LiveReport)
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
        store.SaveWorld(request.realm, request.state);
        return new ProfileResponse { ok = true };
    }

    static bool WorldKeyOk(string key) =>
        key.Length is > 0 and <= LongestWorldKey && key.All(c => char.IsAsciiLetterOrDigit(c) || c is '_' or '.' or '-');
}
