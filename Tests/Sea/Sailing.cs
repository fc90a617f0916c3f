/*
 * Sends a real client on one scripted voyage per test, named by the option that Plays hands over,
 * and judges it by how that run ends. Sailor starts the sea before its client; the two GoldPath
 * tests go without a Sailor, so there the test itself decides whether a server is running. Long
 * voyages are explicit and run only when asked for.
 */
namespace Harrowdeep.Tests.Sea;

public class Sailing
{
    [Fact]
    public void A_new_guest_sails_by_the_mouse()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--helm-test").Passes();
    }

    [Fact]
    public void A_ship_sails_at_full_speed_at_once_and_stops_on_the_point()
    {
        using var waters = new Waters();
        waters.Captain("Mary").Plays("--move-test").Passes();
    }

    [Fact]
    public void A_ship_floats_on_the_water_that_her_captain_sees()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--float-test").Passes();
    }

    [Fact]
    public void The_keepers_flagship_has_her_speed_and_hull()
    {
        // Plays puts the captain's folder right after the first option, so the design travels as a
        // separate option behind it.
        const string flagship = "admin_frostbyte";
        using var waters = new Waters();
        waters.Captain("Keeper", isAdmin: true).Plays("--move-test", "--move-design", flagship).Passes();
    }

    [Fact(Explicit = true)]
    public void A_captain_sails_from_the_harbour_through_the_next_region()
    {
        using var waters = new Waters();
        waters.Captain("Anna", level: 2).Plays("--route-test").Passes(within: 400);
    }

    [Fact]
    public void The_shortest_way_to_sea_joins_a_server_of_this_machine()
    {
        using var waters = new Waters();
        // Reading the property is enough to have a server there, as Sailor does before each
        // client. The next test leaves this out and expects "host" instead of "join".
        _ = waters.Sea;
        Assert.Contains("\"mode\":\"join\"", waters.GoldPath().Passes());
    }

    [Fact]
    public void The_shortest_way_to_sea_opens_a_sea_of_its_own_where_there_is_no_server()
    {
        using var waters = new Waters();
        Assert.Contains("\"mode\":\"host\"", waters.GoldPath().Passes());
    }

    /// <summary>
    /// Both voyages that need an escape start from this outfit: level 5, two lights and one
    /// compass.
    /// </summary>
    static Sailor Runaway(Waters waters, string name) => waters.Captain(name, level: 5, outfit: static profile =>
        {
            profile.SetCount("tortuga_light", 2);
            profile.SetCount("teleport_compass", 1);
        });

    [Fact]
    public void A_light_hides_a_ship_in_the_storm_and_a_compass_carries_her_off()
    {
        using var waters = new Waters();
        Runaway(waters, "Anna").Plays("--escape-probe").Passes(within: 150);
    }

    [Fact(Explicit = true)]
    public void A_captain_sails_through_the_northern_regions_and_back()
    {
        using var waters = new Waters();
        Runaway(waters, "Anna").Plays("--north-probe").Passes(within: 400);
    }

    [Fact(Explicit = true)]
    public void Every_border_is_crossed_without_a_new_connection()
    {
        using var waters = new Waters();
        waters.Captain("Anna", level: 6).Plays("--sea-cross").Passes(within: 900);
    }
}
