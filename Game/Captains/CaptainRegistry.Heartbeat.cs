using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Captains;

/// Tells the profile service that this server is there, and hears from it which captains sign in elsewhere.
public sealed partial class CaptainRegistry
{
    const double HeartbeatEvery = 5;

    double nextHeartbeat = Clock.Real + 1;
    bool isOfficeAway,
        isRefused;

    async Task Beat()
    {
        nextHeartbeat = Clock.Real + HeartbeatEvery;
        var reply = await ProfileClient.Send(
            new ProfileRequest
            {
                op = "heartbeat",
                secret = secret,
                server = MapSession.CurrentMapId,
                instance = Captain.ServerRunId,
                port = Port,
                players = Connected(),
                cap = RealmCatalog.ServerCap,
            },
            TimeoutMs
        );
        if (!this)
            return;
        if (reply.error == "forbidden" && !isRefused)
            Log.Error(
                $"The profile service at {ProfileClient.Host}:{ProfileClient.Port} refuses this server's secret, so nobody can come aboard: "
                    + $"copy its profile.local.json to {ServerSecret.Path} and start this server again"
            );
        isRefused = reply.error == "forbidden";
        // What the captains did meanwhile must arrive before another server may have them.
        if (isOfficeAway && !reply.IsUnanswered)
            saves.HurryAll();
        isOfficeAway = reply.IsUnanswered;
        foreach (var uid in reply.awaited)
            HandOver(uid);
    }

    /// The captain stands at another sea server's door. It must get what this one knows.
    void HandOver(string uid)
    {
        if (Find(uid) is { } captain)
        {
            // Nobody leaves a fight by another sea's door. The office asks again.
            if (captain.Ship.OrNull()?.Get<ShipHullHealth>() is { InCombat: true, IsSunk: false })
                return;
            Save(captain, release: true);
            Lose(captain);
            Log.Info($"{captain.Profile.name} signs in at another sea server; profile saved and released");
        }
        if (saves.IsBusyWith(uid))
            saves.Hurry(uid);
        // He may just be coming aboard here: then it is asked again.
        else if (asking == 0)
            GiveBack(uid, MapSession.CurrentMapId, asked);
    }
}
