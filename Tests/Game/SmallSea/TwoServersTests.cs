/*
 * Tests how a captain passes from this sea server to a second one, of which nothing exists but its
 * requests to the harbour office. SignsInElsewhere asks as that server, and the office refuses
 * while this one still holds the captain. The tests note her token before she drops, let time pass
 * so that the office hears from this server, and then try the other door. What she gets there must
 * include the changes that this server alone knew of.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game;

/// One captain, two sea servers: the second gets what the first one knew.
[Collection("Engine")]
public sealed class TwoServersTests : IDisposable
{
    /// The harbour office lists servers by their port, and this one has none of its own.
    readonly SmallSea sea = new("--port-offset", "7777");

    public void Dispose() => sea.Dispose();

    /// Time runs faster here than words travel: the office must have heard of this server as often as it would have.
    void Passes(double seconds)
    {
        // Seconds moves the clock without waiting for the office, while Until stops the clock and
        // lets its answers arrive. The pattern wants exactly one listed server, last heard of less
        // than 5.1 seconds ago.
        sea.Seconds(seconds);
        sea.Until(() => sea.Realms is [{ age: < 5.1f }], "The office does not hear from the server");
    }

    ProfileResponse ComesAboardElsewhere(string token)
    {
        ProfileResponse reply = null!;
        // Half a second passes at each try, because this server needs time to save the captain and
        // let go. Meanwhile "still docked at home" is the one refusal allowed; any other fails the
        // test at once.
        sea.Until(
            () =>
            {
                Passes(0.5);
                reply = sea.SignsInElsewhere(token);
                if (!reply.ok)
                    Assert.Equal("still docked at home", reply.error);
                return reply.ok;
            },
            "The first server did not let go"
        );
        return reply;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_signs_in_at_a_second_server_brings_all_along(bool hasDropped)
    {
        var anna = sea.Ship("Anna");
        var (record, token) = (anna.Record, anna.Record.Token);
        for (var i = 0; i < 4; i++)
            Passes(5);
        // Both are written straight into the live record, so the office can learn of them only
        // from what this server sends.
        record.Profile.gold = 4321;
        record.Ledger("cauldron", "gold:-1");
        if (hasDropped)
            anna.Drops();
        var there = ComesAboardElsewhere(token);
        Assert.Equal(4321, there.profile!.gold);
        Assert.Contains(sea.Ledger, line => line.reason == "cauldron");
        // A captain who is still connected is told why she is put out; after a drop there is
        // nobody to tell.
        if (!hasDropped)
            Assert.Equal("Signed in elsewhere.", anna.RefusedWith);
        // She may be left here neither as a captain at sea nor as one who lingers after a drop,
        // and her ship has to be gone as well.
        Assert.Empty(CaptainRegistry.All);
        Assert.Empty(CaptainRegistry.Lingering);
        Assert.False(record.Ship);
    }

    [Fact]
    public void Nobody_leaves_a_fight_by_the_door_of_another_server()
    {
        var anna = sea.Ship("Anna");
        var token = anna.Record.Token;
        for (var i = 0; i < 4; i++)
            Passes(5);
        // Damage from the sea puts her in a fight without an opponent. For eight more seconds the
        // other door stays shut although she has dropped; after that this server must let go by
        // itself.
        anna.Hull.ApplyDamage(50, ShipHullHealth.TheSea);
        anna.Drops();
        for (var second = 0; second < 8; second++)
        {
            Passes(1);
            Assert.False(sea.SignsInElsewhere(token).ok);
        }
        Assert.True(ComesAboardElsewhere(token).ok);
    }

    [Fact]
    public void What_a_captain_bought_and_gave_while_the_office_was_closed_counts_when_she_goes_on_elsewhere()
    {
        var anna = sea.Ship("Anna", static stored => stored.gold = 100_000);
        var (record, token) = (anna.Record, anna.Record.Token);
        Assert.True(
            sea.Asks(
                anna,
                new()
                {
                    op = "guild_create",
                    user = "Sea Wolves",
                    pass = "SEA",
                }
            ).ok
        );
        GuildSync.Now();
        sea.Until(() => anna.Get<CaptainProfile>().GuildTag == "SEA", "Her ship never learned of her guild");

        sea.CloseOffice();
        anna.Calls<CaptainProfile>(static ship => ship.ShopServerRpc((byte)ShopOp.BuyCannon, "pdr8", 0, 4));
        anna.Calls<CaptainProfile>(static ship => ship.GuildDonateServerRpc(1000, 0));
        // Read after the purchase and the gift, so it is the sum that she should find elsewhere.
        var gold = record.Profile.gold;
        record.LoggedOut = true;
        anna.Drops();
        // The save must have failed before the minute passes, or the test would not show that the
        // server keeps what it could not deliver.
        sea.Until(() => sea.Said.Contains("Profile save failed for"), "Nobody noticed that the office is closed");
        sea.Seconds(60);
        sea.OpenOffice();
        Passes(5);

        var there = ComesAboardElsewhere(token).profile!;
        Assert.Equal((gold, 4), (there.gold, there.Cannon("pdr8", 0)!.owned));
        // Asked with her token alone, since she is no longer connected here. The gift may reach
        // the treasury later than she reaches the other server.
        sea.Until(
            () => Json.Read<GuildReply>(sea.Asks(token, new() { op = "guild_me" }).state)!.mine!.gold == 1000,
            "Her gift never arrived"
        );
    }

    /// It never heard that she was gone.
    [Fact]
    public void A_server_that_stood_still_brings_nothing_back_that_she_has_spent_elsewhere()
    {
        var anna = sea.Ship("Anna", static stored => stored.gold = 5000);
        var token = anna.Record.Token;
        Passes(1);
        anna.Drops();
        Passes(1);
        sea.Until(() => CaptainRegistry.Instance!.HasSavedAll, "She is not saved");
        // Nine seconds pass for the office without a frame here, so this server can't report in
        // the meantime. The office must then let her in elsewhere at the first asking.
        sea.StandsStill(9);
        var there = sea.SignsInElsewhere(token);
        Assert.True(there.ok, there.error);
        there.profile!.gold = 10;
        // The other server saves 10 gold and releases her. If this server went by what it
        // remembers, she would come back with 5000.
        sea.LeavesElsewhere(there.profile);
        Assert.Equal(10, sea.Ship("Anna").Record.Profile.gold);
    }

    [Fact]
    public void Gold_that_boarders_carry_off_is_stored_for_both_captains_at_once()
    {
        var (anna, bert) = (sea.Ship("Anna"), sea.Ship("Bert", static stored => stored.gold = 100_000));
        anna.Get<CaptainProfile>().ServerBoardCaptain(bert.Get<CaptainProfile>());
        var (won, left) = (anna.Record.Profile.gold, bert.Record.Profile.gold);
        Assert.True(left < 100_000);
        // Until lets no game time pass, so a regular save can't fall due meanwhile: the boarding
        // itself must have sent both purses. One condition checks the two, as one stored without
        // the other would make gold or lose it.
        sea.Until(() => sea.Stored(anna).gold == won && sea.Stored(bert).gold == left, "They wait for their next save");
    }
}
