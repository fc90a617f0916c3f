/*
 * Lets one process be server and captain at once and sinks two pirates, the first by the sea and
 * the second by the host. Both sinkings take the same path through Sinks, so only the attacker's
 * id can make the difference in the stored profile.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Npc;

namespace Harrowdeep.Tests.Game.Combat;

[Collection("Engine")]
public sealed class HostedSeaTests
{
    const string Captains = "HostedSea_Captain",
        Pirate = "HostedSea_Pirate";

    [Fact]
    public void Who_hosts_his_own_sea_is_paid_for_what_he_sinks_and_for_nothing_else()
    {
        using var sea = new NetSea(isHost: true);
        NetTemplates.Register(Captains, static ship =>
        {
            ship.Add<NetPose>();
            ship.Add<ShipHullHealth>();
            ship.Add<CaptainProfile>();
            ship.Add<ShipLoadout>();
        });
        NetTemplates.Register(Pirate, static ship =>
        {
            ship.Add<ShipHullHealth>();
            ship.Add<NpcShipPatrol>();
        });
        var host = NetTemplates.Create(Captains).Get<CaptainProfile>()!;
        host.Net.SpawnAsPlayer(0);
        var stored = StarterProfile.Create("QV-100001", "Host");
        // The assertions read this same stored object, so the reward has to reach it through the
        // bound captain.
        host.ServerBind(new Captain(stored));
        sea.Frames();

        var gold = stored.gold;
        // The unpaid sinking comes first: the count of exactly 1 further down then belongs to the
        // host's own.
        Sinks(ShipHullHealth.TheSea);
        Assert.Equal((0, gold), (stored.sinksNpc, stored.gold));
        Sinks(host.OwnerId);
        Assert.Equal(1, stored.sinksNpc);
        Assert.True(stored.gold > gold);

        // One point more than the hull has sinks her in a single hit. The frames afterwards let
        // the sea deal with it before the profile is read.
        void Sinks(ulong attacker)
        {
            var pirate = NetTemplates.Create(Pirate, new(50, 0, 0)).Get<ShipHullHealth>()!;
            pirate.Net.Spawn();
            pirate.ApplyDamage(pirate.Hp + 1, attacker);
            sea.Frames();
        }
    }
}
