/*
 * Plays scenarios of the game's interface in real clients and waits for their verdict. Most tests
 * open waters of their own, send captains through a scenario chosen by a flag, and wait until it
 * passes; those that take pictures wait only for the end, since people do the judging. The window
 * test needs no sea: it starts the game directly and reads the preferences file afterwards.
 */
namespace Harrowdeep.Tests.Sea;

/// What a captain reads and presses at sea.
public class Interface
{
    static readonly string[] large = ["--setting", "displayW=1920", "--setting", "displayH=1080"];

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1920, 1080)]
    public void The_game_follows_its_settings(int width, int height)
    {
        using var waters = new Waters();
        string[] window = ["--setting", $"displayW={width}", "--setting", $"displayH={height}"];
        waters.Guest("Anna").Plays("--settings-test", window).Passes(within: 150);
    }

    [Fact]
    public void The_window_keeps_its_size_and_an_option_changes_it_for_one_run()
    {
        using var display = new VirtualDisplay();
        var own = Directory.CreateTempSubdirectory("harrowdeep").FullName;
        var preferences = Path.Combine(own, "preferences.json");
        File.WriteAllText(
            preferences,
            """{ "Harrowdeep.WindowWidth": "i900", "Harrowdeep.WindowHeight": "i600", "Harrowdeep.WindowMaximised": "i0" }"""
        );
        try
        {
            // First a run with 640 by 360 as options, then one without any; the stored 900 by 600
            // has to outlast both. The second run starts from what the first left in the same
            // folder.
            foreach (
                var told in (string[][])
                    [
                        ["--setting", "displayW=640", "--setting", "displayH=360"],
                        [],
                    ]
            )
            {
                using var game = new SeaProcess(["--persistent-folder", own, "--no-intro", .. told], null, display.Name);
                game.Says("Boot → FrontEnd", 60);
                Assert.Equal(0, game.Ends());
                // Read only after the game has ended, so that whatever it writes on its way out
                // counts too.
                var kept = File.ReadAllText(preferences);
                Assert.Contains("\"Harrowdeep.WindowWidth\": \"i900\"", kept);
                Assert.Contains("\"Harrowdeep.WindowHeight\": \"i600\"", kept);
            }
        }
        finally
        {
            Directory.Delete(own, true);
        }
    }

    /// People judge the pictures: nothing may be covered, cut off or too small to read.
    [Theory(Explicit = true)]
    [InlineData("1280x720")]
    [InlineData("1920x1080")]
    [InlineData("3840x2160")]
    public void All_windows_sit_for_their_pictures(string size)
    {
        using var waters = new Waters();
        // Only the end is waited for, 900 seconds at most; nothing is asserted about the pictures.
        waters.Guest("Anna").Plays("--hud-sizes", "--windows", "--probe-size", size).Ended(within: 900);
    }

    [Fact(Explicit = true)]
    public void The_sea_s_screen_sits_for_its_pictures()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--hud-sizes").Ended(within: 900);
    }

    [Theory(Explicit = true)]
    [InlineData("1280x720")]
    [InlineData("2340x1080")]
    public void All_windows_sit_for_their_pictures_on_a_phone(string size)
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--hud-sizes", "--windows", "--mobile", "--probe-size", size).Ended(within: 900);
    }

    [Fact(Explicit = true)]
    public void Hulls_turn_in_the_drydock_and_nowhere_else()
    {
        using var waters = new Waters();
        var admin = waters.Captain("Bess", isAdmin: true);
        // Passes gives back text of the run, in which the scenario tells whether it saw an admin.
        // Bess is made an admin before either client starts, so the two answers differ by captain
        // and not by time.
        Assert.Contains("admin False", waters.Guest("Anna").Plays("--shipyard-test").Passes(within: 120));
        Assert.Contains("admin True", admin.Plays("--shipyard-test").Passes(within: 120));
    }

    [Fact(Explicit = true)]
    public void Rulers_and_chart_go_along_and_leaving_stops_the_ship()
    {
        using var waters = new Waters();
        // Each run has to pass before the next captain starts, so the three don't meet.
        waters.Guest("Anna").Plays("--rulers-test").Passes(within: 90);
        waters.Guest("Bess").Plays("--minimap-test", large).Passes(within: 90);
        waters.Guest("Cate").Plays("--hold-sail-test").Passes(within: 90);
    }

    [Fact(Explicit = true)]
    public void Plates_keep_clear_of_the_panels_and_each_menu_opens()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--plate-test", large).Passes(within: 150);
        waters.Guest("Bess").Plays("--menu-shot", large).Passes(within: 150);
    }

    [Fact(Explicit = true)]
    public void Names_and_rulers_stay_in_place_while_the_camera_glides()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--glide-test").Passes(within: 120);
    }

    [Fact(Explicit = true)]
    public void Two_thumbs_sail_stop_and_fight()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--thumbs-test", "--mobile").Passes(within: 120);
    }

    [Fact(Explicit = true)]
    public void What_is_dragged_onto_the_item_bar_stays_there_and_what_is_dragged_off_stays_away()
    {
        using var waters = new Waters();
        var anna = waters.Guest("Anna");
        // The same captain plays three times, and the order of the stages is the point: what the
        // first run puts on the bar and the second takes off, the third can only find if it lasts
        // from one run to the next.
        foreach (var stage in new[] { "put", "take", "look" })
            anna.Plays("--item-bar-test", "--lasting-settings", "--item-bar-stage", stage).Passes(within: 120);
    }
}
