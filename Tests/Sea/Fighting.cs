/*
 * Plays out fights between ships with real clients against a real sea server. Most of the judging
 * is done in the client: a switch chooses the scene, the outfit callback fits out the captain
 * beforehand, and Passes waits for the verdict. Where two or three captains meet, the ones who
 * watch or wait are started first and awaited last. Some tests go further and compare the texts
 * that both sides report. Explicit tests run only when asked for.
 */
using System.Text.RegularExpressions;
using Harrowdeep.Catalogs;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

public class Fighting
{
    [Fact]
    public void A_ship_looks_as_hurt_as_she_is_and_is_whole_while_her_old_halves_sink()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--wounds-test").Passes(within: 150);
    }

    [Fact]
    public void Fires_burn_on_a_hurt_deck_and_blows_are_seen()
    {
        using var waters = new Waters();
        waters.Gunner("Anna", level: 2).Plays("--pack-vfx-test").Passes(within: 200);
    }

    [Fact]
    public void A_design_with_a_great_gun_fires_ahead()
    {
        using var waters = new Waters();
        waters
            .Captain("Anna", level: 6, isAdmin: true, outfit: static profile => profile.Lies(at: new(200, 0, 120)))
            .Plays("--fire-gun-test")
            .Passes(within: 120);
    }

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

    [Fact]
    public void Guns_reach_from_hull_to_hull_and_no_farther()
    {
        using var waters = new Waters();
        // The same client scene serves three tests; the switch after it chooses what is checked.
        waters.Gunner("Anna").Plays("--escape-probe", "--range-check").Passes(within: 120);
    }

    [Fact]
    public void Loaded_ammunition_is_what_flies()
    {
        using var waters = new Waters();
        waters.Gunner("Anna").Plays("--escape-probe", "--ammo-check", "explosive").Passes(within: 120);
    }

    [Fact]
    public void A_wreck_left_behind_is_not_shown_again()
    {
        using var waters = new Waters();
        waters.Captain("Anna").Plays("--sunk-view-test").Passes(within: 120);
    }

    [Fact]
    public void Harpoons_hurt_a_sea_monster_one_at_a_time()
    {
        using var waters = new Waters();
        waters.Guest("Anna").Plays("--harpoon-test").Passes(within: 200);
    }

    [Fact]
    public void In_peaceful_waters_a_ship_belongs_to_whoever_fights_her()
    {
        using var waters = new Waters();
        // The two clients share this path, and both must be given the same one. Bess takes part B
        // and Anna part A.
        var claim = Path.Combine(waters.Folder, "claim.txt");
        var poacher = waters.Captain("Bess").Plays("--escape-probe", "--claim-check", "B", claim);
        waters.Captain("Anna").Plays("--escape-probe", "--claim-check", "A", claim).Passes(within: 120);
        poacher.Passes(within: 120);
    }

    [Fact(Explicit = true)]
    public void Numbers_over_ships_tell_what_their_hulls_have_lost()
    {
        using var waters = new Waters();
        waters.Gunner("Anna").Plays("--dmg-text-test").Passes(within: 240);
    }

    /// It films, and waits for luck: a volley that hits, one that misses.
    [Fact(Explicit = true)]
    public void A_volley_looks_the_same_from_both_ships()
    {
        // The server and both clients must get the switch alike, or they would not agree on the
        // maps.
        const string oneMap = "--single-maps"; // no peaceful waters
        using var waters = new Waters(oneMap);
        var bess = waters.Captain("Bess").Plays("--volley-test watch", oneMap);
        waters
            .Captain("Anna", outfit: static profile => profile.cannons = [
                    new()
                    {
                        // One gun, so a volley is a single shot that either hits or misses.
                        type = "pdr30",
                        owned = 1,
                        equipped = 1,
                    },
                ])
            .Plays("--volley-test fire", oneMap)
            .Passes(within: 500);
        bess.Passes(within: 60);
    }

    [Fact(Explicit = true)]
    public void Who_joins_late_sees_the_wounds_and_magic_of_another_ship_and_nothing_of_her_under_a_light()
    {
        const string oneMap = "--single-maps";
        using var waters = new Waters(oneMap);
        var anna = waters.Gunner("Anna").Plays("--looks-test show", oneMap);
        // Bess may start only now. Had she been there before the fire, she would have seen it
        // break out and would not be the one who joins late.
        anna.Says("She burns");
        waters.Captain("Bess").Plays("--looks-test see", oneMap).Passes(within: 300);
        anna.Passes(within: 60);
    }

    /// It films a whole fight. Not seen green yet.
    [Fact(Explicit = true)]
    public void An_attack_looks_the_same_from_another_ship()
    {
        using var waters = new Waters();
        string[] large = ["--setting", "displayW=1280", "--setting", "displayH=720"]; // panels leave room for two ships
        var bess = waters.Captain("Bess").Plays("--broadside-test watch", large);
        var fight = waters.Gunner("Anna").Plays("--broadside-test fight", large).Passes(within: 400);
        // Anna's result is in already; Bess gets another 60 to finish. The two hull records must
        // agree to the letter, as they are compared as raw text.
        Assert.Equal(Hulls(fight), Hulls(bess.Passes(within: 60)));

        // Takes what stands between \"hulls\":\" and the next quotation mark. A result without
        // that key throws, so a missing record cannot pass for an equal one.
        static string Hulls(string result) => result.Split("\"hulls\":\"")[1].Split('"')[0];
    }

    /// It films the flash, the ball and the hit, and then the news and the pay.
    [Theory(Explicit = true)]
    [InlineData("barnacle_lugger")]
    [InlineData("raider_commodore")]
    [InlineData("cc_crusader")]
    [InlineData("isle_tower_bal", "amaranth")]
    public void Nobody_is_told_of_a_shot_before_it_hits(string prey, string map = "emerald")
    {
        using var waters = new Waters();
        // Every case knows this event, but only the raider_commodore case starts it.
        waters.Knows(
            new EventDef
            {
                id = "flagship",
                name = "The Flagship",
                zones = ["1-1"],
                startingSeconds = 1,
                announceSuccess = "The flagship is down.",
                spawns =
                [
                    new()
                    {
                        // The flagship cannot hurt Anna, so the fight ends with the prey's loss
                        // and not with hers.
                        npcType = "raider_commodore",
                        count = 1,
                        x = 150,
                        damageMultiplier = 0,
                        boss = true,
                    },
                ],
            }
        );
        // Brings the prey about where the sea needs help with it. Equal limits give the crusader
        // exactly 20000 hull and no damage. For the tower, Range(2, 11) counts from 2 to 12, so
        // socket_02 to socket_12 go to zero and socket_01 is left alone. The lugger needs nothing,
        // and list only asks.
        waters.Commands(
            prey switch
            {
                "raider_commodore" => "start flagship now",
                "cc_crusader" => """crusade config {"hpMin": 20000, "hpMax": 20000, "damageMin": 0, "damageMax": 0, "maps": "1-1"}"""
                    + "\ncrusade on 1",
                "isle_tower_bal" => string.Join('\n', Enumerable.Range(2, 11).Select(static stand => $"isle hp socket_{stand:00} 0")),
                _ => "list",
            }
        );
        waters
            .Captain("Anna", level: 6, outfit: static profile =>
            {
                profile.SetCount("crystal_rounds", 500);
                profile.cannons =
                [
                    new()
                    {
                        type = "steambrass",
                        owned = 20,
                        equipped = 20,
                    },
                ];
            })
            .Plays($"--last-shot-test {prey} {map}")
            .Passes(within: 200);
    }

    [Fact(Explicit = true)]
    public void Who_asks_for_more_volleys_than_his_guns_can_fire_gets_no_more()
    {
        using var waters = new Waters();
        waters
            .Captain("Anna", level: 2, outfit: static profile =>
            {
                profile.cannons =
                [
                    new()
                    {
                        type = "pdr50",
                        owned = 2,
                        equipped = 2,
                    },
                ]; // nothing sinks before the hold is empty
                // GoldAmmo holds positions in All, not ids, hence the lookup. It is emptied first,
                // so that the two counts set below stand whatever the list contains.
                foreach (var i in LoadoutCatalog.GoldAmmo)
                    profile.SetCount(LoadoutCatalog.All[i].Id, 0);
                // So little ammunition that two guns soon run out, which the client needs in order
                // to ask for more than they can fire.
                profile.SetCount("chain", 5);
                profile.SetCount("stone", 3);
            })
            .Plays("--raw-volley-test")
            .Passes(within: 300);
    }

    /// <summary>
    /// The two tests differ only in the captains' level, and that decides which waters they meet
    /// in.
    /// </summary>
    [Fact(Explicit = true)]
    public void Captains_fight_only_where_the_waters_are_not_peaceful() => Meet("captains may fight here", level: 6);

    [Fact(Explicit = true)]
    public void In_the_joined_sea_captains_cannot_hurt_each_other() => Meet("peaceful waters", level: 1);

    /// One of them hides with a light until his first broadside hits.
    static void Meet(string where, int level)
    {
        // Bess goes to sea first, with the usual outfit, and stays as the target. Anna's result
        // must name the kind of waters, so a fight that passes in the wrong place still fails
        // here.
        using var waters = new Waters();
        static void Lights(ProfileData profile)
        {
            profile.cannons =
            [
                new()
                {
                    type = "pdr50",
                    owned = 20,
                    equipped = 20,
                },
            ];
            // The lights are for hiding; the twenty guns make sure that a broadside is felt.
            profile.SetCount("tortuga_light", 2);
        }
        var bess = waters.Captain("Bess", level).Plays("--captains-test stay");
        Assert.Contains(where, waters.Captain("Anna", level, outfit: Lights).Plays("--captains-test shoot").Passes(within: 300));
        bess.Passes(within: 60);
    }

    [Fact(Explicit = true)]
    public void Captains_Gold_and_Crew_read_their_names_on_Greek_screens()
    {
        string[] greek = ["--lang", "el", "--setting", "displayW=1280", "--setting", "displayH=720"];
        using var waters = new Waters();
        var crew = waters.Captain("Crew", level: 6).Plays("--names-test lose", greek);
        // Gold's texts must mention Crew at least four times, and Crew's must mention Gold twice.
        // The names are also ordinary words, and had one been translated, its lines would not be
        // found and the count would fall short.
        Names("Crew", 4, waters.Gunner("Gold", level: 6).Plays("--names-test win", greek).Passes(within: 400));
        Names("Gold", 2, crew.Passes(within: 120));

        static void Names(string other, int least, string result)
        {
            var about = Json.Read<Told>(result)!.read.Split('\n').Where(line => line.Contains(other)).ToArray();
            // Comes before the check of the letters, which would pass on an empty list.
            Assert.True(about.Length >= least, result);
            // One Greek letter in the line is enough, since the captain's name itself stays Latin.
            Assert.All(about, static line => Assert.Contains(line, static letter => letter is >= 'Α' and <= 'ώ'));
        }
    }

    [Fact]
    public void Captains_who_board_and_sink_each_other_tell_the_same_story()
    {
        using var waters = new Waters();
        // Bess is started and left running, because Anna needs her at sea. Her own result is read
        // only after Anna's.
        var run = waters.Captain("Bess", level: 6).Plays("--names-test lose");
        var anna = Json.Read<Told>(waters.Gunner("Anna", level: 6).Plays("--names-test win").Passes(within: 400))!.read;
        var bess = Json.Read<Told>(run.Passes(within: 120))!.read;
        Assert.Contains("You sank Bess's ship.", anna);
        Assert.Contains("Anna sank your ship.", bess);
        // Each captain boards once, so the story is checked from both sides with the parts
        // exchanged.
        Boarding("Anna", anna, "Bess", bess);
        Boarding("Bess", bess, "Anna", anna);
        // The score reaches the hall some time after the sinking, so it is asked for repeatedly.
        // The crowd is empty because the captains here are clients and need no stepping.
        Trader.Until([], () => FirstOfTheHall() == ("Anna", 1), "The Hall of Fame knows nothing of it");

        // Luck decides which boarders win.
        static void Boarding(string boarder, string his, string boarded, string hers)
        {
            // No match gives an empty group, and that is how a lost boarding is recognised. If
            // Anna reads \"You boarded Bess's ship: 250 gold carried off.\", gold is \"250\" and
            // Bess must read that Anna carried off 250 gold.
            var gold = Regex.Match(his, $@"You boarded {boarded}'s ship: (.+) gold carried off\.").Groups[1].Value;
            var hasWon = gold.Length > 0;
            Assert.Contains(
                hasWon ? $"{boarder} boarded your ship and carried off {gold} gold." : $"Your crew drove off {boarder}'s boarders.",
                hers
            );
            // Exactly one of the two outcomes may be told: a captain who won must not also read
            // that his boarders were driven back.
            Assert.Equal(hasWon, !his.Contains($"Your boarders were driven back from {boarded}'s ship."));
            Assert.Equal(hasWon ? 1 : 0, Regex.Count(his, @"Boarded!  \+")); // over the ship, for him alone
        }

        (string, long) FirstOfTheHall()
        {
            var page = Json.Read<HallPage>(waters.Asks("Anna", new() { op = "hall", hallCategory = "player_sinks" }).state)!;
            // An empty page gives a null name and 0, which equals no captain's score, so the wait
            // goes on.
            return page.rows.Select(static row => (row.name, row.score)).FirstOrDefault();
        }
    }

    /// <summary>
    /// The part of a client's result that is used here: all the texts it has shown, one to a line.
    /// </summary>
    sealed class Told
    {
        public string read = "";
    }

    [Fact(Explicit = true)]
    public void Numbers_over_ships_are_as_honest_on_a_phone()
    {
        using var waters = new Waters();
        // The same scene as on the desktop, with the phone's controls and a larger interface on a
        // small screen.
        waters
            .Gunner("Anna")
            .Plays("--dmg-text-test", "--mobile", "--probe-ui-scale", "1.35", "--setting", "displayW=1280", "--setting", "displayH=720")
            .Passes(within: 240);
    }

    [Fact(Explicit = true)]
    public void Two_captains_who_shoot_from_two_sides_are_pointed_at_and_named()
    {
        const string oneMap = "--single-maps"; // no peaceful waters
        using var waters = new Waters(oneMap);
        // Both shooters are at sea under way before Anna starts. She gets no side, which makes her
        // the one who is shot at.
        var west = waters.Gunner("Bess").Plays("--crossfire-test", "--crossfire-from", "west", oneMap);
        var east = waters.Gunner("Cate").Plays("--crossfire-test", "--crossfire-from", "east", oneMap);
        waters.Captain("Anna").Plays("--crossfire-test", oneMap).Passes(within: 150);
        west.Passes();
        east.Passes();
    }
}
