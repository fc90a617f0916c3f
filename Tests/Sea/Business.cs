using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// What captains buy, hire and win.
public class Business
{
    [Fact]
    public void A_bonus_map_is_fought_left_and_taken_up_again()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--bonus-test").Passes(within: 300, plain: "sailing_screen");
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
        waters.Captain("Anna", outfit: static profile => profile.designs.AddRange(["ev_reaper", "elite_1"]), design: "elite_1")
            .Plays("--escape-probe", "--design-check", "ev_reaper").Passes(within: 120);
    }

    [Fact]
    public void Ten_quests_and_a_test_open_the_next_waters()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--quest-giver-test").Passes(within: 90);
        waters.Guest("Bess").Plays("--quest-test").Passes(within: 120);
    }

    [Fact]
    public void What_a_captain_pays_for_stands_in_his_logbook()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--logbook-test").Passes();
    }
}
