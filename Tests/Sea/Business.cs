/*
 * Runs whole clients against a sea of their own and judges them by exit code, result, pictures and
 * errors, all of which ClientRun checks. Plays starts a client and returns while it runs; Passes,
 * Dies and Fails wait for its end, so two runs overlap only where a test holds one back. A captain
 * kept in a variable plays several times, which is how a test sees what outlasts a client. Tests
 * marked Explicit run only when they are asked for.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Tools.Probes;

namespace Harrowdeep.Tests.Sea;

/// What captains buy, hire and win.
public class Business
{
    [Fact(Explicit = true)]
    public void A_bonus_map_is_fought_left_and_taken_up_again()
    {
        using var waters = new Waters();
        // Pictures with sailing_screen in their path may show a single colour; any other that does
        // fails the run.
        waters.Captain("Anna").Plays("--bonus-test").Passes(within: 300, plain: "sailing_screen");
    }

    [Fact]
    public void Whoever_drops_out_of_an_arena_finds_the_way_back_on_the_chart()
    {
        using var waters = new Waters();
        var anna = waters.Captain("Anna");
        // Dies wants exit code 137, that is 128 + 9 for a killed process, and still a result with
        // ok true, so the client must write it before its end.
        anna.Plays("--arena-drop-test").Dies();
        anna.Plays("--arena-drop-test", "--arena-last").Passes();
    }

    [Fact(Explicit = true)]
    public void Whoever_dies_in_an_arena_seventeen_times_still_finds_one_and_comes_back_to_where_he_was()
    {
        using var waters = new Waters("--linger-seconds", "1");
        var anna = waters.Guest("Anna");
        // SeaTests counts sixteen arenas, so if each death kept one occupied, the seventeenth life
        // would find none left.
        for (var life = 0; life < 17; life++)
            anna.Plays("--arena-drop-test").Dies();
        anna.Plays("--arena-drop-test", "--arena-last").Passes();
    }

    [Fact]
    public void Sails_make_a_ship_faster_until_she_sinks()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--sails-test").Passes(within: 200);
    }

    [Fact]
    public void Crews_are_won_hired_moved_and_leave()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--crew-reward-test").Passes(within: 120);
        waters.Guest("Bess").Plays("--escape-probe", "--crew-check").Passes(within: 150);
    }

    [Fact]
    public void Only_an_owned_design_is_sailed()
    {
        using var waters = new Waters();
        // Anna is given both designs and sails elite_1, so her change to ev_reaper can succeed.
        // Bess is given neither here: her run must end with code 1 and her log must still name
        // elite_1.
        waters
            .Captain("Anna", outfit: static profile => profile.designs.AddRange(["ev_reaper", "elite_1"]), design: "elite_1")
            .Plays("--escape-probe", "--design-check", "ev_reaper")
            .Passes(within: 120);
        waters.Guest("Bess").Plays("--escape-probe", "--design-check", "ev_reaper").Fails("active design elite_1");
    }

    [Fact]
    public void Ten_quests_and_a_test_open_the_next_waters()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--quest-giver-test").Passes(within: 90);
        waters.Guest("Bess").Plays("--quest-test").Passes(within: 120);
    }

    [Fact(Explicit = true)]
    public void A_new_captain_buys_guns_hunts_for_his_quest_and_loses_nothing_when_his_client_dies()
    {
        using var waters = new Waters("--linger-seconds", "1");
        var anna = waters.Guest("Anna");
        anna.Plays("--first-quests-test").Dies(within: 200);
        // The same captain starts the same scenario again, so the second run begins with whatever
        // the killed one left behind.
        anna.Plays("--first-quests-test").Passes(within: 200);
    }

    [Fact(Explicit = true)]
    public void A_friend_is_mended_and_the_ledger_sells_what_that_takes()
    {
        using var waters = new Waters();
        var mate = waters.Guest("Bess").GoesToSea("--repair-mate-probe");
        // Anna may start only when her mate is connected, or there could be nobody to mend.
        mate.Says("connected=True", 90);
        waters.Guest("Anna").Plays("--repair-cannon-test").Passes(within: 200);
    }

    [Fact(Explicit = true)]
    public void A_hurried_captain_keeps_what_his_ledger_showed() => Hurry();

    [Fact(Explicit = true)]
    public void One_finger_buys_mounts_hires_and_launches() => Hurry("--mobile");

    /// <summary>
    /// Plays the ledger in haste with a friend watching, then opens it in a new client and
    /// compares. What the first client showed as fitted at its end must be what the second one
    /// finds, and the sea's log may hold no [Security] line. The hand is either empty or the option
    /// for touch.
    /// </summary>
    static void Hurry(params string[] hand)
    {
        using var waters = new Waters();
        // Level and points of the elite are set together through ElpFor, so that they agree. All
        // 15 pdr12 are mounted and none of the 12 pdr24, which leaves guns to put up.
        var anna = waters.Captain("Anna", level: 3, outfit: static profile =>
        {
            (profile.gold, profile.pearls, profile.eliteLevel, profile.elitePoints) = (5_000_000, 50_000, 6, EconomyCatalog.ElpFor(6));
            profile.cannons =
            [
                new()
                {
                    type = "pdr12",
                    owned = 15,
                    equipped = 15,
                },
                new() { type = "pdr24", owned = 12 },
            ];
        });
        // The friend starts first so as not to miss the launch, and waits for the very text that
        // the probe declares.
        var friend = waters.Guest("Bess").Plays("--hull-watch " + LedgerHandsProbe.Launched);
        var left = anna.Plays("--ledger-test play", hand).Passes(within: 240);
        friend.Passes();
        Assert.Contains(Fitted(anna.Plays("--ledger-test look").Passes()), left);
        Assert.DoesNotContain("[Security]", waters.Sea.Log);

        // Cuts from the label to the first semicolon: "x; fitted: a, b; y" gives "fitted: a, b".
        // Without the label the range throws, and the test fails.
        static string Fitted(string result) => result[result.IndexOf("fitted: ", StringComparison.Ordinal)..].Split(';')[0];
    }

    [Fact]
    public void The_ledger_opens_with_a_full_logbook_and_takes_guns_down()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--snapshot-test").Passes(within: 90);
        waters.Guest("Bess").Plays("--ui-equip-test").Passes(within: 120);
        waters.Guest("Cate").Plays("--shipyard-test").Passes(within: 120);
    }

    [Fact]
    public void A_ranking_shows_in_the_ledger_and_the_Hall_of_Fame()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--escape-probe", "--rank-check").Passes(within: 150);
    }

    /// It takes as long as a captain who waits for the office, and whoever waits for him.
    [Fact(Explicit = true)]
    public void A_closed_harbour_office_is_told_once_and_asked_now_and_then()
    {
        using var waters = new Waters();
        var anna = waters.Guest("Anna").Plays("--closed-office-test");
        anna.Says(ClosedOfficeProbe.Open);
        // The order matters: the client must have seen the office open before it closes, and must
        // have noticed the closing before the questions are counted.
        waters.Profiles.Dispose();
        anna.Says(ClosedOfficeProbe.Closed);
        // Listening ends five seconds before the client's rest does, so that what it asks after
        // that is not counted.
        var asked = waters.AskedOfProfiles(during: ClosedOfficeProbe.Rest - 5);
        foreach (var op in (string[])["hall", "rank_me"])
        {
            var times = asked.Where(one => one.Op == op).Select(static one => one.At).ToArray();
            // At least two questions show that the client keeps trying, at most five that it does
            // not press.
            Assert.InRange(times.Length, 2, 5);
            // Pairs each time with the next: 3, 8.1 and 13.2 give two gaps of 5.1 s, and both are
            // long enough.
            Assert.All(times.Zip(times.Skip(1)), static pair =>
                Assert.True(pair.Second - pair.First > 4.8, $"asked again after {pair.Second - pair.First:0.0} s")
            );
        }
        anna.Says(ClosedOfficeProbe.Pressed);
        waters.OpenProfiles();
        // Says reads the client's log alone. Passes would also count the sea server's errors and
        // fail here.
        anna.Says("\"ok\":true"); // meanwhile the sea server complains, as it should
    }

    [Fact]
    public void The_tavern_mends_a_hurt_ship_for_fifty_gold_and_refuses_a_sound_one()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--tavern-test").Passes(within: 120);
        var bess = waters.Guest("Bess");
        // Bess has to go through the killed run first; it sets her apart from Anna, who comes to
        // the tavern fresh.
        bess.Plays("--linger-test", "--linger-stage", "kill").Dies();
        bess.Plays("--tavern-test").Passes(within: 150);
    }

    [Fact]
    public void The_cauldron_gives_for_flasks_beside_it_and_nowhere_else()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--cauldron-test").Passes(within: 150);
    }

    [Fact]
    public void Whoever_is_sunk_ashore_reads_it_and_comes_back()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--sunk-ashore-test").Passes(within: 120);
    }

    [Fact]
    public void What_a_captain_pays_for_stands_in_his_logbook()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--logbook-test").Passes();
        // The second run repeats the scenario with the touch controls, under a captain who has no
        // entries from the first.
        waters.Guest("Bess").Plays("--mobile --logbook-test").Passes();
    }

    [Fact(Explicit = true)] // a compass turns for ten seconds, twice, and seventeen purchases are written down
    public void Keys_a_compass_and_a_border_lead_over_the_chart_and_the_logbook_tells_what_was_paid()
    {
        using var waters = new Waters();
        waters
            .Captain("Anna", level: 5, outfit: static profile =>
            {
                // The gold has to cover every purchase, and the two compasses are the two that
                // turn.
                profile.gold = 500_000;
                profile.SetCount("teleport_compass", 2);
            })
            .Plays("--chart-test")
            .Passes(within: 240);
    }
}
