using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Net.Security;

/// The sea server's flood guard: whoever asks for too much is not heard, and in the end is sent away.
public static class PacketGuard
{
    struct Bucket
    {
        public float Tokens;
        public double At;
    }

    const double Window = 10,
        Bar = 300;
    const int MostStrikes = 25,
        LogEvery = 10;
    const string Farewell = "Disconnected: too many requests.";

    static readonly Dictionary<(ulong Client, string Key), Bucket> buckets = [];
    static readonly Dictionary<ulong, List<double>> strikes = [];
    static readonly Dictionary<string, double> barredUntil = [];
    static readonly HashSet<ulong> kicked = [];
    static SparingLog floods = new();

    /// Requests refused for their number or size since the start.
    public static int Dropped { get; private set; }

    /// Who a client is, once captains are known; empty else.
    public static Func<ulong, string> UidOf { get; set; } = static _ => "";

    static bool IsServing(ulong client) => NetSession.Current.IsServer && client != 0;

    /// Asked before every request of a client: a bucket that holds `burst` and refills by `perSecond`.
    public static bool Allow(ulong client, string key, float perSecond, float burst)
    {
        if (!IsServing(client))
            return true;
        if (kicked.Contains(client))
            return false;
        var now = Clock.Real;
        if (!buckets.TryGetValue((client, key), out var bucket))
            bucket = new Bucket { Tokens = burst, At = now };
        bucket.Tokens = Math.Min(burst, bucket.Tokens + (float)(now - bucket.At) * perSecond);
        bucket.At = now;
        var isAllowed = bucket.Tokens >= 1;
        if (isAllowed)
            bucket.Tokens--;
        buckets[(client, key)] = bucket;
        if (isAllowed)
            return true;
        Dropped++;
        Strike(client, "rate:" + key);
        return false;
    }

    /// One fault of a client: a flood, or something no honest client sends.
    public static void Strike(ulong client, string why)
    {
        if (!IsServing(client) || kicked.Contains(client))
            return;
        var now = Clock.Real;
        if (!strikes.TryGetValue(client, out var times))
            strikes[client] = times = [];
        times.RemoveAll(t => now - t > Window);
        times.Add(now);
        if (times.Count == 1 || times.Count % LogEvery == 0)
            floods.Security(NetSession.Current.MachineOf(client), $"client {client} strike {times.Count}: {why}");
        if (times.Count >= MostStrikes)
            Kick(client, why);
    }

    /// What clients send passes here from now on.
    public static void Install()
    {
        NetWorld.FloodGuard = Allow;
        NetWorld.DeveloperGuard = AllowDeveloper;
        NetMessages.SizeGuard = SizeOk;
    }

    /// A call without a key has no bucket of its own: its refusals must not fill the log.
    static bool AllowDeveloper(ulong client, string? key, string? refusal)
    {
        if (ProfileArgs.Has("--dev-cheats"))
            return true;
        if (refusal != null && (key != null || Allow(client, refusal, 1, 2)))
            Log.Warning(string.Format(refusal, client));
        return false;
    }

    public static bool SizeOk(ulong client, int bytes, int most, string channel)
    {
        if (bytes <= most)
            return true;
        Dropped++;
        Strike(client, $"oversized {channel} ({bytes} > {most} bytes)");
        return false;
    }

    public static bool Barred(string uid) => uid.Length > 0 && barredUntil.TryGetValue(uid, out var until) && Clock.Real < until;

    /// The client has gone. A captain's bar runs on.
    public static void Forget(ulong client)
    {
        kicked.Remove(client);
        DropBuckets(client);
    }

    /// Everybody starts anew, as after a start of the server.
    internal static void Forget()
    {
        buckets.Clear();
        strikes.Clear();
        kicked.Clear();
        barredUntil.Clear();
        floods = new();
    }

    static void Kick(ulong client, string why)
    {
        if (!kicked.Add(client))
            return;
        var uid = UidOf(client);
        if (uid.Length > 0)
            barredUntil[uid] = Clock.Real + Bar;
        Log.Security($"disconnecting client {client} ({(uid.Length > 0 ? uid : "?")}): {why}; barred {Bar:0} s");
        DropBuckets(client);
        NetSession.Current.Disconnect(client, Farewell);
    }

    static void DropBuckets(ulong client)
    {
        strikes.Remove(client);
        foreach (var key in buckets.Keys.Where(k => k.Client == client).ToArray())
            buckets.Remove(key);
    }
}
