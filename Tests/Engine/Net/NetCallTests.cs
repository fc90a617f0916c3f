/*
 * Checks who may make a remote call, where it runs and in which order it arrives. A ship is
 * launched on the server, called there or through the copy that Seen finds for a client, and
 * sea.Frames carries the calls across; the Diary of each copy then tells what ran. Its first entry
 * is the spawn, which most comparisons skip with [1..]. The shared collection keeps these classes
 * from running side by side, as they use static state such as NetWorld.FloodGuard.
 */
namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class NetCallTests : IDisposable
{
    readonly NetSea sea = new();

    public void Dispose() => sea.Dispose();

    [Fact]
    public void The_server_runs_what_the_owner_calls_and_refuses_everyone_else()
    {
        sea.Join(1);
        sea.Join(2);
        var anna = sea.Launch(1);
        sea.Frames();
        sea.Seen(2, anna)!.FireServerRpc(1, 1); // not his: not even sent
        sea.Seen(1, anna)!.FireServerRpc(ulong.MaxValue, 3);
        sea.Seen(1, anna)!.HailServerRpc("ahoy there", TestFlag.Black);
        sea.Frames();
        Assert.Equal(["fire by 1 at 18446744073709551615 3", "hail by 1 ahoy the Black"], anna.Diary[1..]);

        // Client 1's last packet is played again as if client 2 had sent it. It holds both calls
        // of that tick, so two are refused, and the diary stays at three entries: spawn, fire and
        // hail.
        sea.Network.Server.Hear(2, Road.Ordered, sea.Network.LastToServer);
        Assert.Equal(2, sea.Server.Refused);
        Assert.Equal(3, anna.Diary.Count);
    }

    [Fact]
    public void The_flood_guard_is_asked_before_the_handler_with_what_the_call_declares()
    {
        sea.Join(1);
        var anna = sea.Launch(1);
        sea.Frames();
        var asked = new List<(ulong, string, float, float)>();
        // Answers true to the first question only, so one of the three fires runs. The hail is
        // never asked about and runs although the guard would refuse by then.
        NetWorld.FloodGuard = (client, key, rate, burst) =>
        {
            asked.Add((client, key, rate, burst));
            return asked.Count < 2;
        };
        for (var i = 0; i < 3; i++)
            sea.Seen(1, anna)!.FireServerRpc(1, 1);
        sea.Seen(1, anna)!.HailServerRpc("dev", TestFlag.White);
        sea.Frames();
        Assert.Equal(Enumerable.Repeat((1UL, "fire", 10f, 20f), 3), asked);
        Assert.Equal(["fire by 1 at 1 1", "hail by 1 dev White"], anna.Diary[1..]);
    }

    [Fact]
    public void Clients_hear_what_is_meant_for_them_after_the_values_and_the_spawn_before_it()
    {
        foreach (ulong client in (ulong[])[1, 2, 3])
            sea.Join(client);
        var anna = sea.Launch(1);
        anna.Hull = 70;
        anna.VolleyClientRpc(4, 2.5f, 3, null);
        sea.Frames();
        anna.Hull = 60;
        anna.VolleyClientRpc(5, 1, 2, "fire");
        anna.NoticeClientRpc("Ahoy", true);
        anna.LogbookClientRpc(new ToClient(2), new byte[32000]);
        anna.Net.Despawn();
        // The copies are fetched before the despawn reaches the clients, since Seen would find
        // nothing afterwards.
        var seen = new ulong[] { 1, 2, 3 }
            .Select(client => sea.Seen(client, anna)!)
            .ToArray();
        sea.Frames();

        string[] all = ["volley 4 2.5 3 none with hull 70", "hull 70>60", "volley 5 1 2 fire with hull 60"];
        // The notice goes to the owner alone and the page to client 2 alone, so client 3 has
        // neither. Each volley reports the hull of its own tick, 70 and then 60, because values
        // are applied before calls.
        Assert.Equal([.. all, "notice Ahoy True", "despawn"], seen[0].Diary[1..]);
        Assert.Equal([.. all, "page of 32000", "despawn"], seen[1].Diary[1..]);
        Assert.Equal([.. all, "despawn"], seen[2].Diary[1..]);
        // A server that is no host runs none of the client calls itself; it notes only its own
        // changes.
        Assert.Equal(["spawn TestShip hull 100 gold 0 counts", "hull 100>70", "hull 70>60", "despawn"], anna.Diary);
    }

    [Fact]
    public void A_fault_in_a_handler_stops_neither_the_server_nor_the_calls_after_it()
    {
        sea.Join(1);
        var anna = sea.Launch(1);
        sea.Frames();
        var asked = 0;
        // The first question throws and every later one is allowed. The fault thus strikes before
        // the handler of the first call, which leaves no entry, while the second call still runs.
        NetWorld.FloodGuard = (_, _, _, _) => asked++ == 0 ? throw new InvalidDataException("test") : true;
        sea.Seen(1, anna)!.FireServerRpc(1, 1);
        sea.Seen(1, anna)!.FireServerRpc(2, 2);
        sea.Frames();
        Assert.Equal("fire by 1 at 2 2", Assert.Single(anna.Diary[1..]));
    }
}

[Collection("Engine")]
public sealed class NetHostTests
{
    [Fact]
    public void A_host_and_its_own_client_share_the_objects()
    {
        using var sea = new NetSea(isHost: true);
        sea.Join(1);
        var (own, other) = (NetTemplates.Create(NetSea.Ship).Get<TestShip>()!, sea.Launch(1));
        own.Net.SpawnAsPlayer(0);
        sea.Frames();
        own.Diary.Clear();
        other.Diary.Clear();
        Assert.True(own.Net.IsLocalPlayer && own.Net.IsShownTo(0) && !other.IsOwner);

        // No frame passes before the diary is read: what concerns the host's own client runs
        // inside the call. The notice on the other ship and the page for client 1 do not, and show
        // up only after sea.Frames.
        own.FireServerRpc(1, 1);
        own.NoticeClientRpc("mine", true);
        other.NoticeClientRpc("not mine", true);
        own.VolleyClientRpc(1, 1, 1, null);
        own.LogbookClientRpc(new ToClient(1), default);
        Assert.Equal(["fire by 0 at 1 1", "notice mine True", "volley 1 1 1 none with hull 100"], own.Diary);
        Assert.Empty(other.Diary);
        sea.Frames();
        Assert.Equal(["volley 1 1 1 none with hull 100", "page of 0"], sea.Seen(1, own)!.Diary[1..]);
        Assert.Equal("notice not mine True", sea.Seen(1, other)!.Diary[^1]);
    }

    [Fact]
    public void Before_the_spawn_calls_run_where_they_are_made()
    {
        using var sea = new NetSea(isHost: true);
        var ship = NetTemplates.Create(NetSea.Ship).Get<TestShip>()!;
        // Without a spawn there is no owner to ask and nobody to send to: the call runs at once,
        // as from 0, and the write to Hull leaves no entry.
        ship.FireServerRpc(1, 2);
        ship.NoticeClientRpc("Ahoy", false);
        ship.Hull = 5;
        Assert.Equal(["fire by 0 at 1 2", "notice Ahoy False"], ship.Diary);
    }
}
