/*
 * Runs a sea server and captains against it to test world events from the first notice to the
 * reward, along with the posters and the screen layout that go with them. A test opens its own
 * Waters, starts an event by argument or by command, and lets captains play a scripted run whose
 * Passes or Says waits within a limit. The crowd test drives its Trader connections itself and
 * reads the server's log instead. Only the armada test runs by default; the explicit ones must be
 * asked for.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.Tests.Sea;

/// Fleets that come, fight and pay.
public class WorldEvents
{
    /// <summary>
    /// Spread into longer argument lists by the phone and photograph tests, so a change here alters
    /// the window in those too.
    /// </summary>
    static readonly string[] hd = ["--setting", "displayW=1280", "--setting", "displayH=720"];

    [Fact]
    public void The_armada_is_fought_from_its_first_notice_to_the_reward()
    {
        using var waters = new Waters("--event-start", "raider_armada");
        Assert.Contains("warned", waters.Gunner("Anna", level: 4).Plays("--event-test", hd).Passes(within: 330));
    }

    [Fact(Explicit = true)]
    public void Twenty_four_captains_win_an_event_and_all_are_paid()
    {
        const string Rocket = "lionsfire";
        using var waters = new Waters();
        // Gives Anna, Annb and so on up to Annx: 'a' + 23 is 'x'.
        string[] names = [.. Enumerable.Range(0, 24).Select(static i => $"Ann{(char)('a' + i)}")];
        foreach (var name in names)
            waters.Captain(name, level: 4, outfit: static captain => captain.SetCount(Rocket, 20));
        Trader[] crowd = [.. names.Select(name => new Trader(name, waters.TokenOf(name), waters.ConfigHash))];
        foreach (var captain in crowd)
            captain.SignsIn(waters.SeaPort);
        Until(() => Array.TrueForAll(crowd, static captain => captain.IsAtSea), "Not all came to sea");
        waters.Commands("start wasp_swarm now");
        var (salvo, next) = (0, 0.0);
        // Fires returns false on every path, so only the log line ends this wait. It is called for
        // its side effect each time the condition is tested, and || stops the shooting once
        // success is logged.
        Until(() => waters.Sea.Log.Contains("Active → Ending (success)") || Fires(), "The fleet was not sunk");
        // Split returns one part more than there are matches: 24 payments give 25 parts, the first
        // count above 24.
        Until(() => waters.Sea.Log.Split("Events: paid ").Length > names.Length, "Not all were paid");
        foreach (var captain in crowd)
            captain.Dispose();

        void Until(Func<bool> isTrue, string otherwise) => Trader.Until(crowd, isTrue, $"{otherwise}\n{waters.Sea.Log}");

        // Each at another ship, and others begin each time: whoever fires at one that is as good as sunk has done nothing.
        bool Fires()
        {
            // However often the wait asks, salvos stay at least half a second apart.
            if (Clock.Real < next)
                return false;
            (next, salvo) = (Clock.Real + 0.5, salvo + 1);
            for (var i = 0; i < crowd.Length; i++)
            {
                // The start of the round moves on by 5 each salvo, and since 5 and 24 share no
                // factor, every captain gets to begin within 24 salvos. With six ships in sight,
                // captain 5 is i = 0 in salvo 1 and takes ship 1; in salvo 2 he is i = 19 and
                // takes ship 21 % 6 = 3.
                var captain = crowd[(i + 5 * salvo) % crowd.Length];
                captain.IsPutTo(new(410, 0.3f, -325));
                ulong[] fleet = [.. captain.Sights.Where(static ship => ship.Value.Contains("wasp_fluyt")).Select(static ship => ship.Key)];
                // A captain who sees no such ship sits this salvo out; the remainder by a length
                // of zero would throw.
                if (fleet.Length > 0)
                    captain.Uses(LoadoutCatalog.IndexOf(Rocket), fleet[(i + salvo) % fleet.Length]);
            }
            return false;
        }
    }

    [Fact(Explicit = true)]
    public void Two_new_captains_win_the_event_of_their_home_waters()
    {
        using var waters = new Waters("--event-start", "wasp_swarm");
        // Bert must be playing before Anna is waited for, as the two fight together. His own wait
        // can be short because it starts only when she has passed.
        var bert = waters.Guest("Bert").Plays("--event-fight explosive");
        waters.Guest("Anna").Plays("--event-fight explosive").Passes(within: 700);
        bert.Passes(within: 60);
    }

    [Fact(Explicit = true)]
    public void One_new_captain_wins_the_event_of_his_home_waters_just_in_time()
    {
        using var waters = new Waters("--event-start", "wasp_swarm");
        waters.Guest("Anna").Plays("--event-fight explosive").Passes(within: 900);
    }

    [Fact(Explicit = true)]
    public void Captains_come_back_by_themselves_after_an_update_and_find_the_fleet_again()
    {
        using var waters = new Waters("--event-start", "wasp_swarm");
        SeaProcess[] captains = [waters.Guest("Anna").GoesToSea(), waters.Guest("Bert").GoesToSea()];
        // Both must know of the event before the restart, or the later notice would not show that
        // they found it again.
        foreach (var captain in captains)
            captain.Says("Event notice snapshot wasp_swarm", within: 60);
        waters.Commands("restart 12 quit");
        // The sea has to end by itself with 0 before CrashSea is called.
        Assert.Equal(0, waters.Sea.Ended(within: 40));
        waters.CrashSea();
        foreach (var captain in captains)
        {
            captain.Says("Reconnect: The sea server is restarting for an update", within: 60);
            captain.Says("Reconnect: back at sea", within: 120);
            captain.Says("Event notice announce wasp_swarm Active 0/12", within: 60);
        }
    }

    /// With what a captain of that level can have bought: guns, and decks to put them on.
    [Fact(Explicit = true)]
    public void One_captain_wins_the_convoy_alone() => WinsAlone("gilded_convoy", level: 2, guns: 28, decks: 1);

    [Fact(Explicit = true)]
    public void One_captain_wins_the_vigil_alone() => WinsAlone("drowned_vigil", level: 3, guns: 45, decks: 3);

    [Fact(Explicit = true)]
    public void One_captain_wins_the_armada_alone() => WinsAlone("raider_armada", level: 4, guns: 60, decks: 4);

    [Fact(Explicit = true)]
    public void One_captain_wins_the_ice_fleet_alone() => WinsAlone("rimewing_hunt", level: 5, guns: 90, decks: 7);

    /// <summary>
    /// Starts the event together with the sea and replaces the captain's whole list of cannons, so
    /// that the guns given here, all of them equipped, are the only ones he has.
    /// </summary>
    static void WinsAlone(string eventId, int level, int guns, int decks)
    {
        using var waters = new Waters("--event-start", eventId);
        waters
            .Captain("Anna", level, outfit: profile =>
            {
                profile.cannons =
                [
                    new()
                    {
                        type = "pdr50",
                        owned = guns,
                        equipped = guns,
                    },
                ];
                profile.eliteDecks = decks;
            })
            .Plays("--event-fight crystal_rounds")
            .Passes(within: 1000);
    }

    [Fact(Explicit = true)]
    public void A_poster_that_was_ticked_away_stays_away_until_it_says_something_new()
    {
        const string Poster = """
            {"id":"Ice Hunt","title":"The Rimewing's Hunt","art":"rimewing_hunt","to":"2999-01-01 00:00","text":"Ice grows under the beacon of Glacier. Whoever
            brings pearl shot and a warm coat is welcome. Whoever brings neither is <b>ballast</b>."}
            """;
        using var waters = new Waters();
        // Commands are parted by line breaks, as the tests with three events show, so the poster
        // has to be put on one line first. Its id "Ice Hunt" comes back as icehunt, the name to
        // use from then on.
        Assert.Contains("poster icehunt saved (rev 1), showing", waters.Commands("poster set " + Poster.ReplaceLineEndings(" ")));
        var anna = waters.Guest("Anna");
        // The same guest plays all three runs, because what she hides in the first must still be
        // hidden in the second.
        anna.Plays("--poster-test hide", hd).Passes();
        anna.Plays("--poster-test none", hd).Passes();
        Assert.Contains("poster icehunt on", waters.Commands("poster on icehunt"));
        // Saving gave revision 1 and switching the poster on again makes it 2, which is what
        // brings it back to her.
        Assert.Contains("icehunt#2", anna.Plays("--poster-test read", [.. hd, "--mobile", "--lang", "el"]).Passes());
    }

    [Fact(Explicit = true)]
    public void Quests_and_events_share_the_left_side_of_a_phone()
    {
        using var waters = new Waters("--event-start", "wasp_swarm");
        // With the swarm begun at the start, these two make three events at once.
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
        // Ended only waits here and its value is dropped, so judging the pictures is left to
        // whoever looks at them.
        waters.Gunner("Anna").Plays("--hud-sizes", [.. hd, layout, "--probe-size", "1280x720"]).Ended(within: 600);
    }
}
