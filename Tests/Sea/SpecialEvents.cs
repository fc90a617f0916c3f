/*
 * Plays the two events against a real sea and checks what they pay, sell and show. Waters.Commands
 * switches events on where a test needs a certain state; then clients, or a Trader without a game
 * window, act as captains. Results are read from logs, stored captains, the ledger or files in a
 * captain's folder. The explicit tests are long or make pictures, and run only when asked for.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Events.Crusade;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Sea;

/// The Crimson Crusade, Jolly Roger Day, and the designs that they give.
public class SpecialEvents
{
    /// <summary>
    /// Handed over whole as the further options of a run, so it lands behind the captain's folder.
    /// </summary>
    static readonly string[] hd = ["--setting", "displayW=1280", "--setting", "displayH=720"];

    [Fact]
    public void A_crusader_is_found_fought_and_pays_whoever_sinks_her()
    {
        using var waters = new Waters();
        waters.Gunner("Anna", level: QuestCatalog.MaxLevel).Plays("--crusade-test", hd).Passes(within: 330);
    }

    [Fact]
    public void Jolly_Roger_Day_is_played_from_its_first_card_to_its_end()
    {
        using var waters = new Waters();
        waters.Gunner("Anna", level: QuestCatalog.MaxLevel).Plays("--jolly-test", hd).Passes(within: 330);
    }

    /// The server is killed as soon as everybody has read who won.
    [Fact(Explicit = true)]
    public void Two_gunners_share_a_crusader_and_keep_their_pay_when_the_server_is_killed()
    {
        using var waters = new Waters();
        // Equal bounds fix the hull at 20,000, so the damage of both gunners can be added up and
        // checked below. The line break separates two commands.
        waters.Commands(
            """crusade config {"hpMin": 20000, "hpMax": 20000, "damageMin": 5, "damageMax": 10, "fleet": [{"count": 1}], "maps": "1-1"}"""
                + "\ncrusade on 1"
        );
        Assert.Contains("unknown ship 'kraken'", waters.Commands("""crusade config {"fleet": [{"ship": "kraken"}]}"""));
        var (anna, bert) = (waters.Gunner("Anna"), waters.Gunner("Bert"));
        bert.Plays("--crusader-hunt 0.6").Dies(within: 300);
        bert.Plays("--crusader-hunt wait").Says("Entered 1-1");
        anna.Plays("--crusader-hunt 0").Says("is sunk!");
        Thread.Sleep(2000);
        waters.CrashSea();
        Thread.Sleep(2000);
        Assert.Matches(@"on, ends in (1\.0|0\.9) h, 1 afloat, 1 sunk", waters.Commands("crusade"));

        // Read after the crash, so these hold only what outlived the server.
        var captains = new[] { waters.Stored("Anna"), waters.Stored("Bert") };
        // Except leaves what Anna has and Bert lacks: the design goes to her alone, who sank the
        // ship.
        Assert.Equal(["ev_crusader"], captains[0].designs.Except(captains[1].designs));
        Assert.Equal("ev_crusader", captains[0].activeDesign);
        var damage = captains.Sum(static captain => captain.damageDealt);
        Assert.InRange(damage, 19_900, 20_100);
        foreach (var captain in captains)
        {
            // Experience and renown pay, too: the ledger tells them apart.
            var won = waters
                .Ledger.Where(line => line.uid == captain.uid && line.reason == "event")
                .Sum(static line => HallOfFame.Num(line.delta, "gold:+"));
            // Gold follows the share of damage in a pot of 10,000,000. Whoever dealt 12,000 of
            // 20,000 has 0.6 and should get 6,000,000, give or take 50,000.
            Assert.InRange(won / 10_000_000.0 - captain.damageDealt / (double)damage, -0.005, 0.005);
            // Joining the digits drops any separators, so "6,000,000 x Gold." matches 6000000;
            // another number in the line would spoil the match.
            Assert.Contains(captain.logbook, line =>
                line.text.EndsWith(" x Gold.") && string.Concat(line.text.Where(char.IsDigit)) == $"{won}"
            );
            Assert.True(captain.gold >= won);
        }
    }

    [Fact]
    public void Fifty_Lion_Keys_are_sold_to_a_captain_on_the_holiday()
    {
        using var waters = new Waters();
        waters.Captain("Anna", outfit: static her => her.pearls = 100_000);
        waters.Commands("jolly on");
        using var anna = new Trader("Anna", waters.TokenOf("Anna"), waters.ConfigHash);
        anna.SignsIn(waters.SeaPort);
        Until(() => anna.IsAtSea, "She doesn't come to sea");
        // Just 50 may come through in total. If the 51 were sold, or the single key after the 50,
        // the count and the pearls below would both be off.
        foreach (var count in (int[])[51, 50, 1])
            anna.Buys(ShopOp.BuyItem, "lion_key", count);
        Until(() => anna.Snapshot?.hold.Exists(static stack => stack.id == "lion_key") == true, "She gets no keys");
        // The snapshot that first shows keys may be older than the answer to the last order, so a
        // new one is asked for.
        anna.AsksForSnapshot();
        Until(() => anna.Snapshot != null, "She doesn't hear what she has");
        Assert.Equal(50, anna.Snapshot!.hold.Find(static stack => stack.id == "lion_key")!.count);
        // Fifty keys at 150 pearls cost 7,500, which leaves 92,500.
        Assert.Equal(100_000 - 50 * 150, anna.Snapshot.pearls);

        void Until(Func<bool> isTrue, string otherwise) => Trader.Until([anna], isTrue, otherwise);
    }

    /// For people: cards, quests and news of three events, where there is least room.
    [Theory(Explicit = true)]
    [InlineData("1280x720", "--bare")]
    [InlineData("1920x1080", "--bare")]
    [InlineData("1280x720", "--mobile")]
    public void Both_events_at_once_are_photographed(string size, string layout)
    {
        using var waters = new Waters("--event-start", "wasp_swarm");
        waters.Commands("jolly on 1-1\ncrusade on 2");
        waters.Gunner("Gold").Plays("--hud-sizes", [.. hd, layout, "--probe-size", size]).Ended(within: 600);
    }

    [Fact(Explicit = true)]
    public void Eight_designs_lie_side_by_side()
    {
        using var waters = new Waters();
        waters.Captain("Anna", outfit: static her => her.Lies(new(0, 0, 120))).Plays("--design-lineup").Shows(pictures: 2, within: 200);
        // Counts lines, not entries, so each design's "scale" has to stand on a line of its own.
        Assert.Equal(8, File.ReadLines(Path.Combine(waters.Folder, "Anna/lineup.json")).Count(static line => line.Contains("\"scale\"")));
    }

    [Fact(Explicit = true)]
    public void Only_her_owner_is_photographed_with_the_crusader()
    {
        using var waters = new Waters();
        Assert.Equal(
            "ok " + CrimsonCrusade.DesignId,
            Photograph(waters.Captain("Anna", outfit: static her => her.designs = [CrimsonCrusade.DesignId]), "Anna")
        );
        // Bert asks for the same design without owning it, and the picture shows elite_1 instead.
        Assert.Equal("ok elite_1", Photograph(waters.Captain("Bert"), "Bert"));

        // The name must be the captain's own, since it finds the folder where the client wrote its
        // result. The design's id becomes a separate argument because Plays splits the option at
        // spaces.
        string Photograph(Sailor captain, string name)
        {
            captain.Plays($"--design-shot {CrimsonCrusade.DesignId}", hd).Shows(pictures: 4, within: 200);
            return File.ReadAllText(Path.Combine(waters.Folder, name, "design_shot.txt"));
        }
    }
}
