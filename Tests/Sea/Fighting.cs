namespace Harrowdeep.Tests.Sea;

public class Fighting
{
    [Fact]
    public void An_attacked_ship_waits_and_a_chosen_one_sails_on()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--select-test").Passes(within: 150);
    }

    [Fact]
    public void Nobody_aims_at_a_ship_that_has_come_back()
    {
        using var waters = new Waters();
        waters.Captain("Mary").Plays("--respawn-target-test").Passes(within: 120);
    }
}
