namespace Harrowdeep.Tests.Sea;

/// Tours that photograph the game, for people: they run when they are asked for.
public class Pictures
{
    [Fact(Explicit = true)]
    public void A_map_and_its_neighbour_are_photographed_and_measured()
    {
        using var waters = new Waters();
        waters.Captain("Anna", isAdmin: true).Plays("--map-capture", "--travel-test", "EAST", "--fps-probe", "5").Shows(
            "emerald_ship", "emerald_fog", "emerald_edge_East_approach", "palmshade_ship", "palmshade_fog",
            "palmshade_overview", "palmshade_harbour", "palmshade_gate_west");
    }

    [Fact(Explicit = true)]
    public void A_wake_is_photographed_after_a_long_turn()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--wake-turn").Shows("wake_turn_overhead", "wake_turn_captain");
    }
}
