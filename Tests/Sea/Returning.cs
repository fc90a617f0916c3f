namespace Harrowdeep.Tests.Sea;

public class Returning
{
    [Fact]
    public void A_captain_who_logs_out_comes_back_where_he_left_even_after_a_restart_of_the_sea()
    {
        using var harbour = new Harbour();
        var anna = harbour.Captain("Anna");
        anna.Plays("--escape-probe", "--resume-phase", "1").Passes();
        harbour.RestartSea();
        anna.Plays("--escape-probe", "--resume-phase", "2").Passes();
    }

    [Fact]
    public void A_ship_waits_at_sea_for_a_captain_whose_client_died()
    {
        using var harbour = new Harbour();
        var anna = harbour.Captain("Anna");
        anna.Plays("--linger-test", "--linger-stage", "kill").Dies();
        harbour.Sea.Says("Anna dropped without logging out");
        anna.Plays("--linger-test", "--linger-stage", "back").Passes();
        harbour.Sea.Says("Captain 2 leaves the sea (logout)");
    }

    [Fact]
    public void A_captain_far_from_home_finds_the_ship_where_it_was()
    {
        using var harbour = new Harbour();
        var anna = harbour.Captain("Anna", level: 3);
        anna.Plays("--resume-test").Passes();
        anna.Plays("--resume-test").Passes();
    }
}
