/*
 * Starts the game with a switch that makes it tour one subject and waits until the pictures are
 * there. Each tour opens its own Waters, fits out a captain as the scene needs, hands the switches
 * to Plays, and ends with Shows, which names or counts the pictures, or with Passes. All are
 * explicit, so an ordinary test run leaves them out.
 */
namespace Harrowdeep.Tests.Sea;

/// Tours that photograph the game, for people: they run when they are asked for.
public class Pictures
{
    /// <summary>
    /// Two settings of two arguments each; tours that pass this array share one picture size.
    /// </summary>
    static readonly string[] hd = ["--setting", "displayW=1280", "--setting", "displayH=720"];

    [Fact(Explicit = true)]
    public void A_map_and_its_neighbour_are_photographed_and_measured()
    {
        // Closed when the method ends, also when a picture is missing, so no tour leaves its
        // waters to the next.
        using var waters = new Waters();
        // The pictures are asked for by name here, so one missing from either map is told apart
        // from the rest.
        waters
            .Captain("Anna", isAdmin: true)
            .Plays("--map-capture", "--travel-test", "EAST", "--fps-probe", "5")
            .Shows(
                "emerald_ship",
                "emerald_fog",
                "emerald_edge_East_approach",
                "palmshade_ship",
                "palmshade_fog",
                "palmshade_overview",
                "palmshade_harbour",
                "palmshade_gate_west"
            );
    }

    [Fact(Explicit = true)]
    public void A_wake_is_photographed_after_a_long_turn()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--wake-turn").Shows(pictures: 3, within: 120);
    }

    [Fact(Explicit = true)]
    public void The_interface_is_photographed_from_the_first_sail_to_the_sinking()
    {
        using var waters = new Waters();
        // Has its own, larger size instead of the shared one, and the longest time limit of these
        // tours.
        waters
            .Captain("Anna", outfit: static profile =>
            {
                // Few guns: her foe must live to be boarded.
                profile.cannons =
                [
                    new()
                    {
                        // Half of these guns stay in the hold, and the firestorms below are owned
                        // without being equipped.
                        type = "pdr50",
                        owned = 20,
                        equipped = 10,
                    },
                    new() { type = "firestorm", owned = 10 },
                ];
                profile.eliteDecks = 1;
            })
            .Plays("--hud-capture", "--setting", "displayW=1920", "--setting", "displayH=1080")
            .Shows(pictures: 38, within: 900);
    }

    [Fact(Explicit = true)]
    public void A_captains_broadsides_are_photographed()
    {
        using var waters = new Waters();
        waters.Gunner("Anna", level: 2).Plays("--fx-capture", hd).Shows(pictures: 11, within: 500);
    }

    [Fact(Explicit = true)]
    public void Every_kind_of_shot_is_photographed_in_flight()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--projectile-showcase", hd).Shows(pictures: 9, within: 500);
    }

    [Fact(Explicit = true)]
    public void A_ships_abilities_are_photographed_at_the_nearest_hostile_ship()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--ability-probe", hd).Shows(pictures: 11, within: 300);
    }

    [Fact(Explicit = true)]
    public void Items_are_photographed_as_they_are_used()
    {
        using var waters = new Waters();
        // The place is set beforehand, and three of each item are put in the hold: 39 pieces for
        // the 13 kinds.
        waters
            .Captain("Anna", level: 3, outfit: static profile =>
            {
                profile.Lies(at: new(2150, 0, -200));
                foreach (var item in items)
                    profile.SetCount(item, 3);
            })
            .Plays("--item-fx-tour", hd)
            .Shows(pictures: 25, within: 800);
    }

    /// <summary>
    /// An item added to the tour has to be listed here too, or the captain sails without it.
    /// </summary>
    static readonly string[] items =
    [
        "gunners_grog",
        "iron_plating",
        "fair_winds",
        "votive_lantern",
        "tide_hourglass",
        "powder_rocket",
        "fire_rocket",
        "thunder_rocket",
        "frostbolt_rocket",
        "hunters_mark",
        "fog_pot",
        "seeker_mine",
        "menders_tonic",
    ];

    /// Ashore, to Wren, and to where her first hunt is: sailed, not carried.
    [Fact(Explicit = true)]
    public void A_new_captains_first_day_is_filmed()
    {
        // Begins as a guest instead of a fitted-out captain, and is judged by whether the run
        // passes, not by a count of pictures.
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--first-day", hd).Passes(within: 600);
    }
}
