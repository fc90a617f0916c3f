/*
 * Checks the life of networked ships: spawn, changes of values, visibility, ownership and end. A
 * test changes the ship on the server, lets sea.Frames carry the state over and compares it with
 * the copy that Seen returns for a client, or with nothing where that client must not have one.
 * Diary entries show which events a copy saw and in which order, and the first is its spawn. Many
 * checks depend on whether a frame has passed between the change and the look, so frames must not
 * be moved lightly.
 */
namespace Harrowdeep.Tests;

[Collection("Engine")]
public sealed class NetObjectTests : IDisposable
{
    readonly NetSea sea = new();

    public void Dispose() => sea.Dispose();

    [Fact]
    public void A_ship_arrives_with_name_owner_place_and_values_of_the_end_of_the_tick()
    {
        sea.Join(1);
        sea.Join(2);
        var anna = sea.Launch(1, new Vector3(3, 0, 5), ship => ship.Hull = 80);
        (anna.Object.Name, anna.Gold, anna.Pennant) = ("Anna", 12, "añoños");
        // Name, gold and counts are set after the launch but before the first frame; they still
        // belong to the spawn and raise no events of their own on the clients.
        foreach (var count in new[] { 0, 7, 0 })
            anna.Counts.Add(count);
        sea.Frames();

        var (own, other) = (sea.Seen(1, anna)!, sea.Seen(2, anna)!);
        Assert.Equal("spawn Anna hull 80 gold 12 counts 0 7 0", Assert.Single(own.Diary));
        // Gold may be read by the owner only, so client 2 sees 0 in place of 12.
        Assert.Equal("spawn Anna hull 80 gold 0 counts 0 7 0", Assert.Single(other.Diary));
        Assert.Equal("año", own.Pennant); // four bytes: the next letter takes two
        Assert.Equal(new Vector3(3, 0, 5), own.Position);
        Assert.True(own.Net.IsLocalPlayer);
        Assert.False(other.IsOwner);
        Assert.Equal(1u, other.OwnerId);
        Assert.Same(anna.Net, sea.Server.PlayerOf(1));
    }

    [Fact]
    public void Changes_reach_those_who_may_read_them_and_equal_writes_nobody()
    {
        var (one, two) = (sea.Join(1), sea.Join(2));
        var anna = sea.Launch(1);
        sea.Frames();
        anna.Diary.Clear();
        anna.Hull = 40;
        Assert.Equal(["hull 100>40"], anna.Diary); // inside the write
        anna.Gold = 5;
        anna.Ends.Add(1.5);
        anna.Counts.Add(1);
        anna.Counts.Add(2);
        sea.Frames();
        anna.Counts[1] = 9;
        sea.Frames();

        // Within a tick the events do not follow the order of writing: gold was set before the
        // counts and is reported after them. Client 2 gets neither gold nor Ends.
        Assert.Equal(["hull 100>40", "count 0 0>1", "count 1 0>2", "gold 0>5", "count 1 2>9"], sea.Seen(1, anna)!.Diary[1..]);
        Assert.Equal(["hull 100>40", "count 0 0>1", "count 1 0>2", "count 1 2>9"], sea.Seen(2, anna)!.Diary[1..]);
        Assert.Equal([1.5], sea.Seen(1, anna)!.Ends);
        Assert.Empty(sea.Seen(2, anna)!.Ends);

        // Lets the traffic of the earlier changes run out, so that any byte counted afterwards
        // would come from the two equal writes.
        sea.Frames(60);
        var before = (one.BytesIn, two.BytesIn);
        (anna.Hull, anna.Counts[1]) = (40, 9);
        sea.Frames(2);
        Assert.Equal(before, (one.BytesIn, two.BytesIn));
        // Only the server writes; a client's copy throws.
        Assert.Throws<InvalidOperationException>(() => sea.Seen(2, anna)!.Hull = 1);
    }

    [Fact]
    public void A_hidden_ship_is_gone_and_comes_back_with_its_present_state_and_no_change_event()
    {
        sea.Join(1);
        sea.Join(2);
        var anna = sea.Launch(1);
        sea.Frames();
        var old = sea.Seen(2, anna)!;
        anna.Net.Hide(2);
        // On the server the ship is hidden at once, while the client's copy lives until the next
        // frames.
        Assert.False(anna.Net.IsShownTo(2));
        sea.Frames();
        Assert.True(old.IsDestroyed);
        Assert.Equal("despawn", old.Diary[^1]);
        Assert.Null(sea.Seen(2, anna));
        Assert.True(sea.Seen(1, anna));

        anna.Hull = 30;
        anna.Counts.Add(4);
        sea.Frames();
        // Show and the next Add fall into one tick. The spawn carries the state at its end, counts
        // 4 and 5, and no separate event follows.
        anna.Net.Show(2);
        anna.Counts.Add(5);
        sea.Frames();
        Assert.Equal("spawn TestShip hull 30 gold 0 counts 4 5", Assert.Single(sea.Seen(2, anna)!.Diary));
        Assert.Equal([4, 5], sea.Seen(1, anna)!.Counts);
    }

    [Fact]
    public void The_predicate_decides_for_new_ships_and_for_new_clients_but_never_against_the_owner()
    {
        sea.Join(1);
        sea.Join(2);
        // The predicate admits client 3 alone. Client 1 sees the ship as its owner, and clients 3
        // and 4 are asked about although they join after the launch.
        var anna = sea.Launch(1, before: ship => ship.Net.VisibleTo = (client, _) => client == 3);
        sea.Join(3);
        sea.Join(4);
        sea.Frames();
        Assert.Equal([true, false, true, false], new ulong[] { 1, 2, 3, 4 }.Select(client => (bool)sea.Seen(client, anna)));
    }

    [Fact]
    public void A_ship_ends_with_its_owner_unless_it_outlives_him_and_then_nobody_may_call_it()
    {
        sea.Join(1);
        sea.Join(2);
        var (anna, boat) = (sea.Launch(1, before: ship => ship.Net.OutlivesOwner = true), sea.Launch(1));
        sea.Frames();
        sea.Seen(1, anna)!.FireServerRpc(1, 1);
        sea.Frames();
        Assert.Equal("fire by 1 at 1 1", anna.Diary[^1]);

        sea.Leave(1);
        sea.Frames();
        Assert.True(boat.IsDestroyed);
        Assert.Null(sea.Seen(2, boat));
        Assert.True(sea.Seen(2, anna));
        // The ship keeps the number of its lost owner, but PlayerOf no longer knows him.
        Assert.Equal(1u, anna.OwnerId);
        Assert.Null(sea.Server.PlayerOf(1));
        // The replay bears the right number, yet its one call is refused because that client is
        // gone.
        sea.Network.Server.Hear(1, Road.Ordered, sea.Network.LastToServer);
        Assert.Equal(1, sea.Server.Refused);
        Assert.Equal("fire by 1 at 1 1", anna.Diary[^1]);
    }

    [Fact]
    public void Ships_end_with_their_scene_or_the_session_and_on_a_client_with_the_connection()
    {
        sea.Join(1);
        var (anna, berta) = (sea.Launch(), sea.Launch());
        sea.Frames();
        var (annaSeen, bertaSeen) = (sea.Seen(1, anna)!, sea.Seen(1, berta)!);
        anna.Object.Destroy();
        // The server forgets the ship inside Destroy; the client learns of it only with the frames
        // that follow.
        Assert.Null(sea.Server.Find(anna.Net.Id));
        sea.Frames();
        Assert.Equal("despawn", anna.Diary[^1]);
        Assert.True(annaSeen.IsDestroyed);

        sea.Leave(1);
        // No frame has passed: a client's copies end within the disconnect itself. The server's
        // ship has no owner who left and lives on.
        Assert.True(bertaSeen.IsDestroyed);
        Assert.Equal("despawn", bertaSeen.Diary[^1]);
        Assert.True(berta);

        sea.Network.Server.End();
        // End only turns IsServer off; the ships go when the world notices it in the next frame.
        sea.Frames(1);
        Assert.True(berta.IsDestroyed);
    }

    [Fact]
    public void A_thousand_joins_and_leaves_leave_nothing_behind()
    {
        sea.Launch();
        sea.Frames(1);
        var before = Live.All<NetObject>().Length;
        for (ulong client = 1; client <= 1000; client++)
        {
            sea.Join(client);
            sea.Launch(client);
            sea.Frames(2);
            sea.Leave(client);
            sea.Frames(1);
        }
        // What remains is the one ship launched without an owner. Counting the live objects also
        // covers the copies in the worlds of the clients that left.
        Assert.Equal(1, sea.Server.Count);
        Assert.Equal(before, Live.All<NetObject>().Length);
    }

    [Fact]
    public void A_copy_of_a_ship_shares_nothing_with_it()
    {
        sea.Join(1);
        var anna = sea.Launch(1);
        anna.Counts.Add(1);
        // Copied while spawned and with one count in it: the copy must get its own list and start
        // unspawned, with an id of its own once it spawns.
        var copy = anna.Object.Copy().Get<TestShip>()!;
        copy.Counts.Add(2);
        copy.Hull = 3;
        Assert.False(copy.IsSpawned);
        Assert.Equal([1], anna.Counts);
        copy.Net.Spawn();
        Assert.NotEqual(anna.Net.Id, copy.Net.Id);
    }
}
