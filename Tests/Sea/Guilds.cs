/*
 * Follows a guild's gold and rights from the request to what is stored and shown. Requests go
 * straight to the profile service through Asks, while clients donate at sea. The hardest test
 * loses answers and crashes the sea, then compares all stored gold with what the captains began
 * with. Guild reads the current state as Anna sees it, Everything adds up the gold on disk, and
 * Eventually waits for both to settle.
 */
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Sea;

public class Guilds
{
    const long Purse = 100_000;

    [Fact]
    public void A_guild_is_founded_paid_into_paid_from_and_left()
    {
        using var waters = new Waters();
        waters
            .Captain("Anna", outfit: static profile => (profile.gold, profile.xp) = (5000, 900))
            .Plays("--guild-test")
            .Passes(within: 150);
    }

    [Fact]
    public void Lost_answers_and_a_crash_of_the_sea_neither_make_gold_nor_cost_any()
    {
        // The relay needs the port of Waters, and Waters needs the port of the relay. The relay
        // therefore reads this variable only when it is used, and it must not be used before the
        // next line but one has run. A using variable cannot be assigned later, hence the second
        // name, all.
        Waters waters = null!;
        using var relay = new LossyRelay(() => waters.ProfilePort);
        using var all = waters = new Waters("--profile", $"127.0.0.1:{relay.Port}");
        string[] names = ["Anna", "Bess", "Carla"];
        var captains = names.Select(name => waters.Captain(name, outfit: static profile => profile.gold = Purse)).ToArray();
        Assert.True(
            waters
                .Asks(
                    "Anna",
                    new()
                    {
                        op = "guild_create",
                        user = "Sea Wolves",
                        pass = "SEA",
                        release = true,
                    }
                )
                .ok
        );
        foreach (var name in names[1..])
            Assert.True(waters.Asks(name, new() { op = "guild_join", uid = Guild(waters).id }).ok);

        var anna = captains[0].Plays("--treasury-test 45");
        var bess = captains[1].Plays("--treasury-test 12");
        var carla = captains[2].GoesToSea("--treasury-test", "60", Path.Combine(waters.Folder, "Carla"));
        // The payouts below take 900 from the treasury, so it must be filled first.
        Eventually(() => Guild(waters).gold >= 1500, "Nobody donated", 150);
        var fees = PaysOut("Bess", 300) + PaysOut("Carla", 500);
        bess.Passes();
        // Carla is put out while her client is still donating, so gold that is owed to a former
        // member gets into the sum as well.
        Assert.True(waters.Asks("Anna", new() { op = "guild_kick", uid = waters.UidOf("Carla") }).ok);
        waters.CrashSea();
        // The fee of a payout goes to nobody, so it is added to the sum by hand.
        fees += PaysOut("Anna", 100);
        carla.Says("Reconnect: back at sea", 90);
        anna.Passes(150);
        carla.Ends();
        // Her last gift may have been on its way when she left and the sea went down: it arrives when she is back.
        captains[1].GoesToSea();

        var given = Guild(waters).members.Sum(member => member.donatedGold);
        // Guards against an idle run: with few lost answers or little gold given, the sum would
        // come out right anyway.
        Assert.True(relay.Lost > 10 && given > 2000, $"{relay.Lost} answers lost, {given} gold donated: that proves nothing");
        // Gifts may still be on their way, so the sum gets time to come right. A positive
        // difference in the message is gold made from nothing, a negative one is gold lost.
        Eventually(
            () => Everything(waters) + fees == names.Length * Purse,
            () => $"{Everything(waters) + fees - names.Length * Purse} gold too much",
            120
        );

        long PaysOut(string name, int gold)
        {
            // Pressed again, as if the answer had got lost.
            for (var i = 0; i < 2; i++)
            {
                // The request has no fields of its own for this: port carries the gold. The order
                // is the same both times, which marks the second request as a repetition. Were it
                // paid again, a second fee would be missing from the sum.
                var reply = waters.Asks(
                    "Anna",
                    new()
                    {
                        op = "guild_payout",
                        uid = waters.UidOf(name),
                        port = gold,
                        order = $"{name} {gold}",
                    }
                );
                Assert.True(reply.ok, reply.error);
            }
            // The full name is needed because the method Guild hides the type here.
            return gold - Harrowdeep.Net.Profiles.Guild.PayoutNet(gold);
        }
    }

    [Fact]
    public void A_right_that_the_leader_gives_shows_in_a_window_that_is_open()
    {
        using var waters = new Waters();
        var bess = waters.Captain("Bess");
        _ = waters.Captain("Anna");
        Assert.True(
            waters
                .Asks(
                    "Anna",
                    new()
                    {
                        op = "guild_create",
                        user = "Members",
                        pass = "GOLD",
                        release = true,
                    }
                )
                .ok
        );
        Assert.True(waters.Asks("Bess", new() { op = "guild_join", uid = Guild(waters).id }).ok);
        Assert.True(waters.Asks("Anna", new() { op = "guild_promote", uid = waters.UidOf("Bess") }).ok);

        var officer = bess.GoesToSea("--officer-test", Path.Combine(waters.Folder, "Bess"), "--lang", "el");
        // The window must be open before the right is given, or it would simply open with it.
        officer.Says("waits for a right -> True", 90);
        // Adds the one right to those the officers have. The members' rights travel in the same
        // request and are sent back as they were.
        var rights = Guild(waters).officerRights | (int)GuildRight.Payout;
        Assert.True(
            waters
                .Asks(
                    "Anna",
                    new()
                    {
                        op = "guild_rights",
                        port = rights,
                        hallPage = Guild(waters).memberRights,
                    }
                )
                .ok
        );
        officer.Says("may pay out -> True", 15);
        Assert.Equal(0, officer.Ended(20));
    }

    /// <summary>
    /// Anna must be in a guild already, or there is none to return.
    /// </summary>
    static Guild Guild(Waters waters) => Json.Read<GuildReply>(waters.Asks("Anna", new() { op = "guild_me" }).state)!.mine!;

    /// Purses, treasury, and what the guild still owes, without what the sea itself gave.
    static long Everything(Waters waters)
    {
        // Read from disk, so only what is really stored counts. There must be exactly one guild.
        var guild = Json.Read<Guild>(File.ReadAllText(Assert.Single(Directory.GetFiles(Path.Combine(waters.Data, "guilds"), "*.json"))))!;
        var purses = Directory
            .GetFiles(Path.Combine(waters.Data, "profiles"), "*.json")
            .Sum(file => Json.Read<ProfileData>(File.ReadAllText(file))!.gold);
        // A gift of 500 takes the purses from 300,000 to 299,500 and the treasury to 500, and the
        // sum stays. Former members count too, as they may still be owed gold.
        return purses - waters.GoldFoundAtSea + guild.gold + guild.members.Concat(guild.former).Sum(member => member.pendingGold);
    }

    static void Eventually(Func<bool> isTrue, string otherwise, double within) => Eventually(isTrue, () => otherwise, within);

    static void Eventually(Func<bool> isTrue, Func<string> otherwise, double within)
    {
        // Tries before it looks at the time, and builds the message anew after each failure, so
        // the last one shows the latest numbers.
        for (var until = DateTime.UtcNow.AddSeconds(within); !isTrue(); Thread.Sleep(200))
            Assert.True(DateTime.UtcNow < until, otherwise());
    }
}
