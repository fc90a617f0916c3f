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
}
