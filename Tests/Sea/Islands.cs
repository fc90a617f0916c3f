/*
 * Sends captains of level 6 to the islands in game clients, with a flag that chooses the scenario,
 * on waters opened for the one test. Two kinds of result are awaited: scenarios that judge
 * themselves have to pass, while those that take pictures for people have to end or to show a
 * number of them in time.
 */
namespace Harrowdeep.Tests.Sea;

/// The islands of the sea, and those that guilds hold.
public class Islands
{
    static readonly string[] hd = ["--setting", "displayW=1280", "--setting", "displayH=720"];

    [Fact]
    public void A_guild_gets_an_island_and_is_spared_by_the_tower_that_it_builds_there()
    {
        using var waters = new Waters();
        waters.Gunner("Anna", level: 6).Plays("--isle-test", hd).Passes(within: 330);
    }

    /// People judge the pictures: names, plates, chart and guild window in other sizes and languages.
    [Fact(Explicit = true)]
    public void A_held_island_sits_for_its_pictures()
    {
        using var waters = new Waters();
        (string Name, string[] Screen)[] captains =
        [
            ("Bess", ["--setting", "displayW=1920", "--setting", "displayH=1080", "--lang", "tr"]),
            ("Cate", [.. hd, "--setting", "uiScale=1.35", "--lang", "el"]),
            ("Dora", [.. hd, "--mobile", "--lang", "el"]),
        ];
        // One after another on the same sea: the next captain starts only when the last has
        // passed. Bess brings a window size of her own, the other two spread hd.
        foreach (var (name, screen) in captains)
            waters.Gunner(name, level: 6).Plays("--isle-test", screen).Passes(within: 330);
    }

    [Fact(Explicit = true)]
    public void No_ship_sails_over_an_island_and_every_region_shows_its_own()
    {
        using var waters = new Waters();
        waters.Captain("Anna", level: 6).Plays("--island-card-test").Passes(within: 600);
    }

    [Fact(Explicit = true)]
    public void Every_island_is_photographed_from_the_south()
    {
        using var waters = new Waters();
        // Waits for the end alone; whether the pictures are good is not asserted.
        waters.Captain("Anna", level: 6).Plays("--isle-shots").Ended(within: 300);
    }

    /// Large and slow: people choose among them.
    [Fact(Explicit = true)]
    public void Stills_for_the_opening_are_taken_in_every_region()
    {
        using var waters = new Waters { IsInFull = true };
        waters.Captain("Anna", level: 6, design: "elite_1").Plays("--intro-shots").Shows(pictures: 34, within: 1200);
    }
}
