using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// Which sea server has which captain. Her document names that server's run as well, so that it holds when this service starts again.
public sealed partial class ProfileService
{
    /// Who has the captain. Two sea servers of one map differ by the instance, which older ones don't send.
    /// `Boarded` is the last login that her document knows: whoever took her on before has nothing more to say.
    /// `Asked` is the number of the request that she came aboard with: who gives back an earlier one doesn't mean this.
    sealed record Lease(string Server, string Instance, double At, long Boarded, long Asked = 0)
    {
        /// The save that her document is: the run it came from, and its number there.
        public (string Run, long Number) Saved { get; init; } = ("", 0);

        public static readonly Lease Free = new("", "", 0, 0);

        public bool IsFree => Server.Length == 0;

        public bool IsHeldBy(ProfileRequest request) =>
            Server == request.server && (Instance.Length == 0 || request.instance.Length == 0 || Instance == request.instance);
    }

    /// One run of a sea server, by its instance.
    sealed class SeaRun
    {
        public double HeardAt = double.NegativeInfinity,
            UsedAt;

        /// By captain: the last save that was carried out, and whether he left with it. Kept beyond that: an older one may still lie in a socket.
        public readonly Dictionary<string, (long Number, bool IsLast)> Saves = [];
    }

    /// Another server asks for a captain whom this run has.
    readonly record struct Wish(string Instance, double Since, double At);

    /// After so long without a word from it a server loses its captains to others.
    const double LongestUnheard = 8;

    /// Whoever still waits at another server's door asks again sooner. One question alone may have lain in a socket, its asker long gone.
    const double WishLasts = 3,
        WishBegins = 0.4;
    const double RunIsForgottenAfter = 3600;

    readonly WakingClock awake = new();
    readonly Dictionary<string, Lease> leases = [];
    readonly Dictionary<string, SeaRun> runs = [];
    readonly Dictionary<string, Wish> awaited = []; // by captain
    double openedAt;

    /// At the captain's desk.
    Lease HolderOf(string uid)
    {
        lock (service)
            if (leases.TryGetValue(uid, out var known))
                return known;
        return NamedIn(DocumentOf(uid));
    }

    /// None where it can't be read: the next save mends it.
    ProfileData? DocumentOf(string uid)
    {
        try
        {
            return store.LoadCareer(uid);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// Who has the captain by his document: all that is known of it after a start of this service.
    Lease NamedIn(ProfileData? stored) =>
        stored == null
            ? Lease.Free
            : NamedIn(stored.lastMap, stored.seaRun, stored.lastLoginUnix) with
            {
                Saved = (stored.savedBy, stored.savedAs),
            };

    Lease NamedIn(string map, string seaRun, long boarded) => new(seaRun.Length > 0 ? map : "", seaRun, openedAt, boarded);

    /// Under the service lock, as all below.
    bool IsSilent(Lease lease)
    {
        var heard = lease.Instance.Length > 0 && runs.TryGetValue(lease.Instance, out var run) ? run.HeardAt : lease.At;
        return awake.Now - Math.Max(heard, lease.At) >= LongestUnheard;
    }

    void Await(string uid, string instance)
    {
        var now = awake.Now;
        var isSame = awaited.TryGetValue(uid, out var wish) && wish.Instance == instance && now - wish.At <= WishLasts;
        awaited[uid] = new Wish(instance, isSame ? wish.Since : now, now);
    }

    void Settle(string uid, Lease lease)
    {
        awaited.Remove(uid);
        if (lease.IsFree)
            leases.Remove(uid);
        else
            leases[uid] = lease;
    }

    SeaRun RunOf(string instance)
    {
        if (!runs.TryGetValue(instance, out var run))
        {
            foreach (var (name, old) in runs)
                if (awake.Now - old.UsedAt > RunIsForgottenAfter)
                    runs.Remove(name);
            runs[instance] = run = new SeaRun();
        }
        run.UsedAt = awake.Now;
        return run;
    }

    /// A late save is another run's word.
    void Hear(ProfileRequest request)
    {
        if (request.instance.Length > 0 && !request.late)
            RunOf(request.instance).HeardAt = awake.Now;
    }

    /// The captains of this run for whom others wait.
    List<string> AwaitedOf(string instance)
    {
        var uids = new List<string>();
        foreach (var (uid, wish) in awaited)
        {
            if (awake.Now - wish.At > WishLasts)
                awaited.Remove(uid);
            else if (wish.Instance == instance && wish.At - wish.Since >= WishBegins)
                uids.Add(uid);
        }
        return uids;
    }
}
