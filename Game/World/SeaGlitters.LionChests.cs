/*
 * Switches the Lion Chests on or off among the floating treasures and settles what happens when a
 * captain reaches one. Scan calls TryChest, which either removes the chest and books its return or
 * leaves it afloat. It works on the same spots and respawns lists as the other glitters, so those
 * keep places and ids in common.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events.Jolly;
using Harrowdeep.World.Maps;

namespace Harrowdeep.World;

/// The holiday's Lion Chests among the treasures. They come when the sea server says so, and open to a key.
public sealed partial class SeaGlitters
{
    const double NoKeyNoticeEvery = 8;

    readonly Dictionary<ulong, double> noKeyNoticeAt = []; // by client
    float chestRespawn;

    public void ServerLionChests(bool on, int perZone, float respawn)
    {
        if (!Session.IsServer)
            return;
        // Done for on and off alike: a booked return would otherwise bring a chest back after the
        // switch. Ordinary returns have a null kind and stay.
        respawns.RemoveAll(static one => one.Kind == GlitterKind.LionChest);
        noKeyNoticeAt.Clear();
        chestRespawn = respawn;
        if (on)
        {
            var afloat = 0;
            foreach (var region in SeaWorld.Regions)
                for (var i = 0; i < perZone; i++)
                    if (region is { bonus: false, arena: < 0 } && Spawn(region, isNews: false, GlitterKind.LionChest))
                        afloat++;
            Log.Info($"Lion Chests: {afloat} afloat");
        }
        else
            spots.RemoveAll(static one => one.Spot.kind == GlitterKind.LionChest);
        TellState();
    }

    /// Without a key it stays, and says why now and then.
    void TryChest(int index, CaptainProfile finder)
    {
        if (finder.Get<ShipLoadout>() is not { } hold)
            return;
        var (spot, region) = spots[index];
        if (hold.ServerOpenFoundLionChest() is { } found)
        {
            spots.RemoveAt(index);
            respawns.Add((region, Clock.Time + chestRespawn, GlitterKind.LionChest));
            TellTaken(spot.id, finder, found);
            return;
        }
        if (noKeyNoticeAt.TryGetValue(finder.OwnerId, out var at) && Clock.Time < at)
            return;
        // Told at 100 seconds, the same client hears it again from 108 on.
        noKeyNoticeAt[finder.OwnerId] = Clock.Time + NoKeyNoticeEvery;
        hold.ServerNotice(LionChests.NoKey, false);
    }
}
