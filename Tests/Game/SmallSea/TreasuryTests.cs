/*
 * Moves gold and pearls between two captains and their guild's treasury, which the harbour office
 * keeps, and checks that none is made or lost when answers vanish or a donor leaves. The
 * constructor founds the guild as Anna and lets Bert join, so both are members when a test begins.
 * A donation starts in the captain's profile on the sea server, stands in guildOrders until it is
 * settled, and then either stays paid or comes back. Payouts are asked of the office and reach the
 * captain's purse after a GuildSync.
 */
using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game;

/// Gold between captains at sea and their guild's treasury.
[Collection("Engine")]
public sealed class TreasuryTests : IDisposable
{
    const int Purse = 10_000;

    readonly SmallSea sea = new();
    readonly CaptainAtSea anna,
        bert;

    public TreasuryTests()
    {
        anna = Rich("Anna");
        bert = Rich("Bert");
        Assert.True(Asks(anna, "guild_create", user: "Sea Wolves", pass: "SEA", open: true).ok);
        Assert.True(Asks(bert, "guild_join", Treasury.id).ok);
        // The office knows of the membership before the ship does. Until the ship has learned of
        // it, a donation would be turned away with "Join a guild first."
        GuildSync.Now();
        sea.Until(() => bert.Get<CaptainProfile>().GuildTag == "SEA", "Bert's ship never learned of his guild");
    }

    public void Dispose() => sea.Dispose();

    CaptainAtSea Rich(string name) => sea.Ship(name, static stored => (stored.gold, stored.pearls) = (Purse, 50));

    /// <summary>
    /// Guild operations borrow the general fields of a request. guild_create takes the name as
    /// user, the tag as pass and the open flag as release; guild_join takes the guild's id as uid;
    /// guild_payout takes the payee as uid and the gold as port.
    /// </summary>
    ProfileResponse Asks(
        CaptainAtSea captain,
        string op,
        string uid = "",
        string user = "",
        string pass = "",
        int port = 0,
        string order = "",
        bool open = false
    ) =>
        sea.Asks(
            captain,
            new()
            {
                op = op,
                uid = uid,
                user = user,
                pass = pass,
                port = port,
                order = order,
                release = open,
            }
        );

    /// <summary>
    /// Asked of the office afresh at each use and with Anna's session, so she has to stay a member.
    /// </summary>
    Guild Treasury => Json.Read<GuildReply>(Asks(anna, "guild_me").state)!.mine!;

    static void Donates(CaptainAtSea captain, long gold, long pearls = 0) =>
        captain.Calls<CaptainProfile>(profile => profile.GuildDonateServerRpc(gold, pearls));

    /// <summary>
    /// An order leaves guildOrders whether it was accepted or refused, so callers still have to
    /// check which it was.
    /// </summary>
    void Answered(CaptainAtSea captain) => sea.Until(() => captain.Record.Profile.guildOrders.Count == 0, "The treasury never answered");

    [Fact]
    public void A_donation_takes_what_the_captain_has_and_a_refused_one_comes_back()
    {
        Donates(bert, 0, -5);
        // Three billion is more than an int holds and more than he has: it shrinks to his 10,000
        // gold, while 20 of his 50 pearls go as asked. The -5 before it is refused and must not
        // stand in the way of this one.
        Donates(bert, 3_000_000_000, 20);
        Assert.True(bert.Get<CaptainProfile>().IsDonating);
        Answered(bert);
        Assert.Equal((Purse, 20), (Treasury.gold, Treasury.pearls));
        Assert.Equal((0, 30, false), (bert.Record.Profile.gold, bert.Record.Profile.pearls, bert.Get<CaptainProfile>().IsDonating));
        sea.Seconds(3);
        Assert.True(Asks(bert, "guild_leave").ok); // his ship doesn't know yet
        // His ship still believes in the guild and sends the order. The treasury doesn't take it,
        // so his 30 pearls must be back in the purse.
        Donates(bert, 0, 30);
        Answered(bert);
        Assert.Equal(30, bert.Record.Profile.pearls);
        GuildSync.Now();
        sea.Until(() => bert.Get<CaptainProfile>().GuildId == "", "His ship never learned that he had left");
        Donates(bert, 0, 30);
        // "ona" finds both "donate" and "Donated", which leaves the four answers in their order
        // without his other notices.
        Assert.Equal(
            [
                "Nothing to donate.",
                $"Donated {Purse:N0} gold and 20 pearls to the guild",
                "The guild treasury did not answer: nothing was donated.",
                "Join a guild first.",
            ],
            bert.Notices.Where(notice => notice.Contains("ona") || notice.Contains("Join"))
        );
        Assert.Contains(bert.Record.Profile.logbook, line =>
            line.text == $"You paid {Purse:N0} gold and 20 pearls into the guild treasury."
        );
    }

    [Fact]
    public void Lost_answers_make_no_gold_and_cost_none()
    {
        sea.LoseAnswers();
        const int rounds = 4;
        for (var i = 1; i <= rounds; i++)
        {
            // A round brings 1500 in and pays 100 out, so the treasury gains 1400. Bert gets 90 of
            // the 100, which makes his round -500 + 90 = -410. After four rounds the treasury has
            // 5600, Anna 6000 and Bert 8360.
            Donates(anna, 1000);
            Donates(bert, 500);
            Answered(anna);
            Answered(bert);
            Assert.True(Asks(anna, "guild_payout", bert.Uid, port: 100, order: $"payout {i}").ok);
            sea.Until(
                () =>
                {
                    // Asked for again at each try, since the answer that tells of the payout may
                    // be among the lost ones.
                    GuildSync.Now();
                    return bert.Record.Profile.gold == Purse - i * 410;
                },
                "Bert was not paid"
            );
            sea.Seconds(1);
        }
        Assert.True(sea.LostAnswers > rounds, "Hardly any answer got lost");
        Answered(bert);
        Assert.Equal(rounds * 1400, Treasury.gold);
        Assert.Equal(Purse - rounds * 1000, anna.Record.Profile.gold);
        Assert.Equal(Purse - rounds * 410, bert.Record.Profile.gold);
        Assert.Equal(rounds, bert.Notices.Count(notice => notice == "Your guild paid you 90 gold"));
    }

    [Fact]
    public void Who_leaves_at_once_has_donated_all_the_same_and_once()
    {
        sea.LoseAnswers();
        bert.Record.LoggedOut = true;
        Donates(bert, 1000);
        // He is gone before the test has waited for any answer, so the order has to outlive his
        // connection.
        bert.Drops();
        sea.Until(() => Treasury.gold == 1000, "The donation went down with its donor");
        // What he comes back with may still name the order: it is asked for again, and not carried out again.
        CaptainAtSea back = null!;
        // Knock returns after a refusal as well, so the outer wait knocks again until he is let
        // in; `back` then holds that last captain.
        sea.Until(() => (back = sea.Knock("Bert")).IsConnected, "Bert was not let in again");
        sea.Frames(3);
        Answered(back);
        // 1000 and 9000 together rule out both a donation booked twice and one handed back after
        // it had arrived.
        Assert.Equal((1000, Purse - 1000), (Treasury.gold, back.Record.Profile.gold));
    }
}
