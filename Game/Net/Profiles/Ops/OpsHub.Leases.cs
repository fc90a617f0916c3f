using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// Of a realm's servers one runs an event, for as long as it reports it.
sealed partial class OpsHub
{
    sealed record Lease(string Instance, double ClaimedAt, double At);

    /// So long a lease outlives a server that was killed.
    public const double LeaseLives = 30;

    /// A report that was already on its way doesn't tell of an event that has just been claimed.
    const double TooYoungToEnd = 5;

    readonly Dictionary<string, Lease> leases = []; // by realm, "|" and event

    string LeasesPath => Path.Combine(eventsFolder, "leases.json");

    public static string KeyOf(string realm, string eventId) => $"{realm}|{eventId}";

    bool IsHeldByOther(string key, string instance) =>
        leases.TryGetValue(key, out var lease) && lease.Instance != instance && Clock.Real - lease.At < LeaseLives;

    public ProfileResponse Claim(ProfileRequest request)
    {
        var key = KeyOf(request.realm, request.eventId);
        bool isNew;
        lock (gate)
        {
            if (IsHeldByOther(key, request.instance))
                return Taken(key);
            var known = leases.GetValueOrDefault(key);
            isNew = known?.Instance != request.instance;
            leases[key] = new Lease(request.instance, isNew ? Clock.Real : known!.ClaimedAt, Clock.Real);
        }
        if (isNew)
            SaveLeases();
        return new ProfileResponse { ok = true };
    }

    static ProfileResponse Taken(string key)
    {
        var (realm, eventId) = key.Split('|', 2) is [var first, var second] ? (first, second) : ("?", key);
        return new ProfileResponse { retry = true, error = $"{eventId} already runs on another server process of realm {realm}" };
    }

    /// Null, or why a server that was cut off must not go on as if nothing had happened meanwhile.
    public ProfileResponse? Refusal(ProfileRequest request)
    {
        if (request.claim.Length == 0)
            return null;
        lock (gate)
        {
            if (IsHeldByOther(request.claim, request.instance))
                return Taken(request.claim);
            if (!leases.TryGetValue(request.claim, out var lease) || lease.Instance == request.instance)
                return null;
            // Of two that have waited for a dead server's lease to run out, the first to write gets it.
            leases[request.claim] = new Lease(request.instance, Clock.Real, Clock.Real);
        }
        SaveLeases();
        return null;
    }

    /// Inside the gate. Answers whether there is another lease than before, or one fewer.
    bool Renew(string realm, string instance, HashSet<string> live)
    {
        var hasChanged = false;
        foreach (var eventId in live)
        {
            var key = KeyOf(realm, eventId);
            if (IsHeldByOther(key, instance))
                continue;
            var known = leases.GetValueOrDefault(key);
            hasChanged |= known?.Instance != instance;
            leases[key] = known?.Instance == instance ? known with { At = Clock.Real } : new Lease(instance, Clock.Real, Clock.Real);
        }
        foreach (var (key, lease) in leases)
        {
            var hasEnded = lease.Instance == instance && Clock.Real - lease.ClaimedAt >= TooYoungToEnd;
            if (!hasEnded || !key.StartsWith(realm + "|", StringComparison.Ordinal) || live.Contains(key[(realm.Length + 1)..]))
                continue;
            leases.Remove(key);
            hasChanged = true;
        }
        return hasChanged;
    }

    /// The service knows them again after a restart, or another server could take over what runs.
    void LoadLeases()
    {
        try
        {
            if (File.Exists(LeasesPath))
                foreach (var claim in Json.Read<List<OpsClaim>>(HeldFile.ReadText(LeasesPath)) ?? [])
                    leases[claim.key] = new Lease(claim.instance, Clock.Real, Clock.Real);
        }
        catch (Exception e)
            when (e is IOException or UnauthorizedAccessException or JsonException or FormatException or InvalidOperationException)
        {
            Log.Warning($"Ops: event leases unreadable: {e.Message}");
        }
    }

    void SaveLeases() => Write(LeasesPath, () =>
        {
            lock (gate)
                return Json.Write(
                    leases.Select(static entry => new OpsClaim { key = entry.Key, instance = entry.Value.Instance }).ToList()
                );
        });
}
