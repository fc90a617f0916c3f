using System.Globalization;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;

namespace Harrowdeep.Captains;

/// A ship whose owner's connection drops stays at sea for a while, as a target too.
public sealed partial class CaptainRegistry
{
    const float UsualLinger = 300;

    /// 0: ships leave with their owners.
    public static float LingerSeconds =>
        float.TryParse(ProfileArgs.Get("--linger-seconds"), NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds)
        && seconds >= 0
            ? seconds
            : UsualLinger;

    /// Ends a captain's lingering at the next tick.
    public static bool ExpireLinger(string uid)
    {
        if (!Instance || !Instance.lingering.TryGetValue(uid, out var captain))
            return false;
        captain.LingerUntil = 0;
        return true;
    }

    /// Sends a captain away, as if he had logged out: the ship goes with him.
    public static void Remove(ulong client, string reason)
    {
        if (Get(client) is { } captain)
            captain.LoggedOut = true;
        Session.Disconnect(client, reason);
    }

    void OnDisconnect(ulong client)
    {
        if (!byClient.Remove(client, out var captain) || captain.Profile.uid == HostUid || captain.TakenOver || captain.ClientId != client)
            return;
        var name = captain.Profile.name;
        var isAtSea = captain.Ship is { IsSpawned: true }; // a wreck waits, too, or he would come back whole
        if (captain.LoggedOut || !isAtSea || LingerSeconds <= 0 || !Session.IsListening || Session.IsShuttingDown || App.IsQuitting)
        {
            Save(captain, release: true);
            DespawnShip(captain);
            Log.Info($"{name} left; profile saved and released");
            return;
        }
        captain.Ship!.Get<ShipMotor>()?.ServerHalt();
        captain.LingerUntil = Clock.Real + LingerSeconds;
        lingering[captain.Profile.uid] = captain;
        Save(captain, release: false);
        Log.Info($"{name} dropped without logging out; the ship stays at sea for {LingerSeconds:F0} s");
    }

    void LingerTick()
    {
        foreach (var (uid, captain) in lingering)
        {
            if (Stays(captain))
                continue;
            lingering.Remove(uid);
            Save(captain, release: true);
            Log.Info($"{captain.Profile.name}'s ship leaves the sea (linger time over); profile saved and released");
            DespawnShip(captain);
        }
    }

    static bool Stays(Captain captain) => captain.Ship is { IsSpawned: true } && Clock.Real < captain.LingerUntil;
}
