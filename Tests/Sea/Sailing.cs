namespace Harrowdeep.Tests.Sea;

public class Sailing
{
    [Fact]
    public void A_new_guest_sails_by_the_mouse()
    {
        using var harbour = new Harbour();
        harbour.Guest("Anna").Plays("--helm-test").Passes();
    }

    [Fact]
    public void A_ship_sails_at_full_speed_at_once_and_stops_on_the_point()
    {
        using var harbour = new Harbour();
        harbour.Captain("Mary").Plays("--move-test").Passes();
    }

    [Fact]
    public void A_captain_sails_from_the_harbour_through_the_next_region()
    {
        using var harbour = new Harbour();
        harbour.Captain("Anna", level: 2).Plays("--route-test").Passes(within: 400);
    }

    [Fact]
    public void The_shortest_way_to_sea_joins_a_server_of_this_machine()
    {
        using var harbour = new Harbour();
        _ = harbour.Sea;
        Assert.Contains("\"mode\":\"join\"", harbour.GoldPath().Passes());
    }

    [Fact]
    public void The_shortest_way_to_sea_opens_a_sea_of_its_own_where_there_is_no_server()
    {
        using var harbour = new Harbour();
        Assert.Contains("\"mode\":\"host\"", harbour.GoldPath().Passes());
    }
}
