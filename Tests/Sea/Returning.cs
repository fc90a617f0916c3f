/*
 * Checks that a captain, the ship and unsent work outlast a parting from the sea: a logout, a
 * killed client, a restarted server, a second sign-in. Each test opens its own Waters and plays
 * one captain through two runs, or one client through a restart. Runs of the same Sailor share a
 * folder and a device, so the second meets what the first left. Says searches a process's whole
 * log, so each step waits for its own line before the next disturbs anything.
 */
namespace Harrowdeep.Tests.Sea;

public class Returning
{
    [Fact]
    public void A_captain_who_logs_out_comes_back_where_he_left_even_after_a_restart_of_the_sea()
    {
        using var waters = new Waters();
        var anna = waters.Captain("Anna");
        anna.Plays("--escape-probe", "--resume-phase", "1").Passes();
        waters.RestartSea();
        anna.Plays("--escape-probe", "--resume-phase", "2").Passes();
    }

    [Fact]
    public void A_ship_waits_at_sea_for_a_captain_whose_client_died()
    {
        using var waters = new Waters();
        var anna = waters.Captain("Anna");
        anna.Plays("--linger-test", "--linger-stage", "kill").Dies();
        waters.Sea.Says("Anna dropped without logging out");
        anna.Plays("--linger-test", "--linger-stage", "back").Passes();
        waters.Sea.Says("Captain 2 leaves the sea (logout)");
    }

    /// <summary>
    /// Both runs get the same option, so only what the first one left behind can make the second
    /// differ.
    /// </summary>
    [Fact]
    public void A_captain_far_from_home_finds_the_ship_where_it_was()
    {
        using var waters = new Waters();
        var anna = waters.Captain("Anna", level: 3);
        anna.Plays("--resume-test").Passes();
        anna.Plays("--resume-test").Passes();
    }

    [Fact]
    public void A_client_finds_back_by_itself_when_the_sea_server_starts_again()
    {
        using var waters = new Waters();
        var client = waters.Guest("Anna").GoesToSea();
        // The client must be in before the restart, or its first connection would be tested
        // instead of its return.
        client.Says("Entered 1-1");
        waters.RestartSea();
        client.Says("Reconnect: back at sea", within: 60);
        // Ends sends SIGTERM and allows 20 seconds, which Patience does not stretch as it does the
        // 60 above.
        Assert.Equal(0, client.Ends());
    }

    [Fact]
    public void What_happens_while_the_profile_service_is_away_outlives_a_restart_of_the_sea()
    {
        using var waters = new Waters();
        var client = waters.Guest("Anna").GoesToSea();
        client.Says("Entered 1-1");
        waters.Profiles.Dispose(); // killed, and away for longer than the sea server waits at its end
        Thread.Sleep(3000);
        waters.RestartSea(meanwhile: waters.OpenProfiles);
        waters.Sea.Says("was not sent yet: it goes out now");
        client.Says("Reconnect: back at sea", within: 60);
        // Subfolders count too, and GetFiles throws if the folder itself is missing.
        Assert.Empty(Directory.GetFiles(Path.Combine(waters.Folder, "Server/unsent"), "*", SearchOption.AllDirectories));
        Assert.Equal(0, client.Ends());
    }

    [Fact]
    public void A_captain_who_signs_in_elsewhere_takes_the_ship_along()
    {
        using var waters = new Waters();
        var anna = waters.Captain("Anna");
        var tablet = anna.Plays("--bot-probe 60");
        // Without this wait the second client could arrive first, and the wrong one would lose its
        // connection.
        waters.Sea.Says("client 1 connected");
        anna.Plays("--helm-test").Passes();
        tablet.Fails("connection lost");
    }

    [Fact]
    public void A_battle_does_not_follow_a_captain_who_signs_in_elsewhere()
    {
        using var waters = new Waters();
        var anna = waters.Gunner("Anna");
        var desk = anna.Plays("--relieved-test");
        desk.Says("The guns speak");
        Thread.Sleep(3000);
        anna.Plays("--helm-test").Passes();
        desk.Passes();
    }
}
