namespace Harrowdeep.Tests.Sea;

/// Fleets that come, fight and pay.
public class WorldEvents
{
    static readonly string[] hd = ["--setting", "displayW=1280", "--setting", "displayH=720"];

    [Fact]
    public void The_armada_is_fought_from_its_first_notice_to_the_reward()
    {
        using var waters = new Waters("--event-start", "raider_armada");
        Assert.Contains("warned", waters.Gunner("Anna", level: 4).Plays("--event-test", hd).Passes(within: 330));
    }

    [Fact(Explicit = true)]
    public void A_poster_that_was_ticked_away_stays_away_until_it_says_something_new()
    {
        const string Poster = """
            {"id":"Ice Hunt","title":"The Rimewing's Hunt","art":"rimewing_hunt","to":"2999-01-01 00:00","text":"Ice grows under the beacon of Glacier. Whoever
            brings pearl shot and a warm coat is welcome. Whoever brings neither is <b>ballast</b>."}
            """;
        using var waters = new Waters();
        Assert.Contains("poster icehunt saved (rev 1), showing", waters.Commands("poster set " + Poster.ReplaceLineEndings(" ")));
        var anna = waters.Guest("Anna");
        anna.Plays("--poster-test hide", hd).Passes();
        anna.Plays("--poster-test none", hd).Passes();
        Assert.Contains("poster icehunt on", waters.Commands("poster on icehunt"));
        Assert.Contains("icehunt#2", anna.Plays("--poster-test read", [.. hd, "--mobile", "--lang", "el"]).Passes());
    }

    [Fact(Explicit = true)]
    public void Quests_and_events_share_the_left_side_of_a_phone()
    {
        using var waters = new Waters("--event-start", "wasp_swarm");
        waters.Commands("start gilded_convoy now\nstart raider_armada now");
        waters
            .Gunner("Anna")
            .Plays("--dmg-text-test", [.. hd, "--mobile", "--probe-ui-scale", "1.35", "--probe-column"])
            .Passes(within: 300);
    }

    [Fact(Explicit = true)]
    public void A_fight_amid_three_events_is_photographed() => Photograph("--bare");

    [Fact(Explicit = true)]
    public void A_fight_amid_three_events_is_photographed_on_a_phone() => Photograph("--mobile");

    /// For people: cards, banner, plates and quests, where there is least room.
    static void Photograph(string layout)
    {
        using var waters = new Waters("--event-start", "wasp_swarm");
        waters.Commands("start gilded_convoy now\nstart raider_armada now");
        waters.Gunner("Anna").Plays("--hud-sizes", [.. hd, layout, "--probe-size", "1280x720"]).Ended(within: 600);
    }
}
