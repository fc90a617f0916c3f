/*
 * Keeps a short list of happenings for the operators, fed from connection events, from commands
 * and from a look at the captains twice a second. FollowCaptains compares each ship's region with
 * the one remembered for her client and reports a first sight or a crossing. The two dictionaries
 * go by client id and are cleared when that client disconnects, so a later return counts as new.
 */
using System.Globalization;
using Harrowdeep.Captains;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Operations;

/// The latest happenings, a line each.
[ForOperators]
public sealed partial class OpsReporter
{
    const int MostFed = 60;
    const double FollowEvery = 0.5;

    readonly List<OpsFeed> feed = []; // oldest first
    readonly Dictionary<ulong, string> regionOf = [], // by client: where a captain was last seen
        nameOf = [];
    double nextLook;
    int fed;

    internal static string TimeOfDay => Clock.Utc.ToString("HH:mm:ss", CultureInfo.InvariantCulture);

    /// Nothing on servers without operators.
    public static void Feed(string kind, string text)
    {
        if (!instance)
            return;
        instance.feed.Add(
            new OpsFeed
            {
                seq = ++instance.fed,
                utc = TimeOfDay,
                kind = kind,
                text = text,
            }
        );
        // Only the oldest line goes; seq keeps rising, so a gap shows that lines were dropped.
        if (instance.feed.Count > MostFed)
            instance.feed.RemoveAt(0);
    }

    void OnConnected(ulong client)
    {
        if (client != 0)
            Feed("join", $"client {client} connected");
    }

    /// <summary>
    /// Remembered here for the farewell line in OnDisconnected, which is given only the client's
    /// id.
    /// </summary>
    void OnJoined(Captain captain) => nameOf[captain.ClientId] = captain.Profile.name;

    void OnDisconnected(ulong client)
    {
        regionOf.Remove(client);
        if (client != 0)
            Feed("leave", $"{(nameOf.Remove(client, out var name) ? name : $"client {client}")} left");
    }

    /// Who comes to sea, and who crosses into another region.
    void FollowCaptains()
    {
        if (Clock.Unscaled < nextLook)
            return;
        nextLook = Clock.Unscaled + FollowEvery;
        foreach (var captain in CaptainRegistry.All)
        {
            // Without a ship there is no place to compare, so he is reported once she is there.
            if (!captain.Ship)
                continue;
            var (name, region) = (captain.Profile.name, CodeAt(captain.Ship.Position));
            if (!regionOf.TryGetValue(captain.ClientId, out var before))
                Feed("join", $"{name} is aboard in {region}");
            else if (before != region)
                Feed("map", $"{name} sailed {before} → {region}");
            regionOf[captain.ClientId] = region;
        }
    }

    static string CodeAt(Vector3 place) => SeaWorld.ZoneAt(place)?.code ?? "?";
}
