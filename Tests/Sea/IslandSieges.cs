/*
 * Plays sieges, captures and building on guild islands against real server processes, mostly with
 * captains who are connections held by the test itself. A captain is registered and outfitted,
 * enters a guild and then signs in; after that, helpers move him, fire his rockets or send his
 * orders, while commands to the server set towers and hulls. The polling helpers share the list of
 * these captains. An island can be looked up only once its captain has been told of the islands,
 * which signing in waits for. Several tests end a server midway and compare what is left.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Harrowdeep.Catalogs;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Sea;

/// Guild islands on real servers, which end when it suits them least.
public partial class IslandSieges
{
    const string Isle = "lastlight";
    /// <summary>
    /// Enough for all twelve towers of an island: at 4,000,000 gold and 1,500 pearls each they cost
    /// 48,000,000 and 18,000.
    /// </summary>
    const int Gold = 60_000_000,
        Pearls = 30_000,
        Stock = 50; // rockets of each

    /// <summary>
    /// The first rocket in the catalogue that reaches farther than 90. Firing takes this index,
    /// while stores are counted by the entry's Id. Without a match it would be -1, and looking up
    /// the Id would throw.
    /// </summary>
    static readonly int rocket = Array.FindIndex(LoadoutCatalog.All, static entry => entry is { RocketDamage: > 0, Range: > 90 });

    /// <summary>
    /// Filled by Enlists. xUnit makes a new instance for each test, so no captain is carried over
    /// into the next.
    /// </summary>
    readonly List<Trader> traders = [];

    /// A captain at sea, with a guild of his own and enough for its treasury.
    Trader Founds(Waters waters, string name, string tag) => Enlists(waters, name, Founding(tag));

    /// <summary>
    /// The guild's name travels in user and its tag in pass: SEA founds "The SEA".
    /// </summary>
    static ProfileRequest Founding(string tag) =>
        new()
        {
            op = "guild_create",
            user = $"The {tag}",
            pass = tag,
            release = true,
        };

    /// The same in the guild of another.
    Trader Joins(Waters waters, string name, Trader mate) => Enlists(waters, name, EntryTo(waters, mate));

    /// <summary>
    /// The id is asked for in the mate's name, so he must be in a guild already.
    /// </summary>
    static ProfileRequest EntryTo(Waters waters, Trader mate) => new() { op = "guild_join", uid = GuildOf(waters, mate).id };

    /// <summary>
    /// The reply carries its state as JSON text, which is parsed here. It is asked for anew at each
    /// call, so a balance read from it is not an old one.
    /// </summary>
    static Guild GuildOf(Waters waters, Trader captain) =>
        Json.Read<GuildReply>(waters.Asks(captain.Name, new() { op = "guild_me" }).state)!.mine!;

    /// <summary>
    /// Purse and stores are filled and the guild is entered before he signs in, and a refused
    /// request fails here with the reply's own words. He joins the list before signing in, because
    /// the wait in there works on that list.
    /// </summary>
    Trader Enlists(Waters waters, string name, ProfileRequest guild)
    {
        waters.Captain(name, level: 6, outfit: static profile =>
        {
            (profile.gold, profile.pearls) = (Gold, Pearls);
            profile.SetCount(LoadoutCatalog.All[rocket].Id, Stock);
        });
        var reply = waters.Asks(name, guild);
        Assert.True(reply.ok, reply.error);
        var trader = new Trader(name, waters.TokenOf(name), waters.ConfigHash);
        traders.Add(trader);
        SignsIn(waters, trader);
        return trader;
    }

    /// <summary>
    /// Polls until he is at sea and knows the islands, which Of needs. While he is ashore it asks
    /// again, at most once a second. It serves the first arrival as well as the return after a
    /// crash, and reads the sea's port anew each time.
    /// </summary>
    void SignsIn(Waters waters, Trader trader)
    {
        // The old connection may not have noticed yet that its server is gone.
        trader.SignsIn(waters.SeaPort);
        var pause = Clock.Real + 1;
        Until(
            () =>
            {
                if (trader.IsAshore && Clock.Real > pause)
                {
                    pause = Clock.Real + 1;
                    trader.SignsIn(waters.SeaPort);
                }
                return trader.IsAtSea && trader.Islands.Count > 0;
            },
            $"{trader.Name} never got to sea: {trader.Farewell}"
        );
    }

    void Until(Func<bool> isTrue, string otherwise) => Trader.Until(traders, isTrue, otherwise);

    /// <summary>
    /// Polls instead of sleeping, so that the captains are handed to Trader.Until during the wait.
    /// The clock alone makes the condition true, hence the empty message.
    /// </summary>
    void For(double seconds)
    {
        var end = Clock.Real + seconds;
        Until(() => Clock.Real > end, "");
    }

    /// <summary>
    /// What this captain has been told, which may lag behind the server, so changes are waited for
    /// with Until. Throws unless exactly one island has the id.
    /// </summary>
    static IsleState Of(Trader trader) => trader.Islands.Single(static island => island.id == Isle);

    /// <summary>
    /// Counted from the keep: -200 and 30 lie 200 to the west and 30 to the north of it.
    /// </summary>
    static Vector3 Off(IsleState island, float east, float north) => new(island.keepX + east, 0.3f, island.keepZ + north);

    /// He hurts a tower, whatever hull that has; the others fall by order.
    void Takes(Waters waters, Trader captain)
    {
        waters.Commands($"isle rise {Isle}");
        // A garrison is raised only if no tower stands at all; then each of them has to be up
        // before the attack.
        if (!Of(captain).towers.Exists(static tower => tower.Built))
        {
            waters.Commands($"isle reset {Isle}");
            Until(() => Of(captain).towers.TrueForAll(static tower => tower.Built), "No garrison was raised");
        }
        var reload = 0.0;
        Until(
            () =>
            {
                // Zero at first, so he fires at once. Every three seconds he is put back in place
                // and fires at whatever he sights, until he is told of a siege.
                if (Clock.Real > reload)
                {
                    reload = Clock.Real + 3;
                    captain.IsPutTo(Off(Of(captain), -200, 30));
                    foreach (var tower in captain.Sights.Keys)
                        captain.Uses(rocket, tower);
                }
                return Of(captain).siege;
            },
            $"{captain.Name} besieged nothing"
        );
        // Only now, with the siege begun by his own hit, are all twelve hulls brought to 0.
        Weakens(waters, Enumerable.Range(1, 12).Select(static stand => $"socket_{stand:00} 0"));
    }

    [Fact]
    public void An_island_stays_with_who_took_it_however_the_server_ends()
    {
        using var waters = new Waters();
        var (anna, bess) = (Founds(waters, "Anna", "SEA"), Founds(waters, "Bess", "GOLD"));
        Takes(waters, anna);
        waters.Sea.Says("[SEA] has captured Lastlight!");
        Until(() => Of(anna).ownerTag == "SEA", "Anna was not told");
        Crashes(waters, "SEA");

        For(4); // until her ship knows her guild
        // The profile service is gone before the second capture and returns only after the sea has
        // ended. That server could not report GOLD to it, so the new owner has to survive in what
        // was kept without it.
        waters.Profiles.Dispose();
        Takes(waters, bess);
        waters.Sea.Says("[GOLD] has captured Lastlight!");
        Thread.Sleep(1000);
        waters.Sea.Dispose();
        waters.OpenProfiles();
        Crashes(waters, "GOLD");
        // Towers fell and the island changed hands, but none was ordered, so no price may be
        // booked.
        Assert.DoesNotContain("isle_tower", File.ReadAllText(Directory.GetFiles(Path.Combine(waters.Data, "ledger")).Single()));

        // Both captains sign in again, as the crash took their server away. What the next one
        // tells them is compared: the owner, the first entry of the history, and an island without
        // towers.
        void Crashes(Waters waters, string owner)
        {
            Thread.Sleep(1000);
            waters.CrashSea();
            SignsIn(waters, anna);
            SignsIn(waters, bess);
            Assert.Equal((owner, "captured"), (Of(anna).ownerTag, Of(anna).history[0].kind));
            Assert.All(Of(bess).towers, static tower => Assert.False(tower.Built));
        }
    }

    /// The second one on a machine of its own, until the first is gone.
    [Fact]
    public void Two_servers_of_a_realm_do_not_both_run_the_islands()
    {
        using var waters = new Waters("--listen", "127.0.0.1");
        waters.Sea.Says("Guild islands: 3");
        waters.Commands($"isle reset {Isle}");
        Thread.Sleep(3000); // until the office has the copy
        using var second = waters.SecondSea("127.0.0.2");
        second.Says("Guild islands don't run here: guild_islands already runs on another server process of realm");
        // That no towers appear can only be shown by waiting for a good while.
        Thread.Sleep(15_000);
        Assert.DoesNotContain("Guild Tower", second.Log);
        // With the first server gone, the second has to take over the stored state and then raise
        // the towers.
        waters.Sea.Dispose();
        second.Says("Guild islands: state from the database", within: 60);
        second.Says("Guild Tower");
    }

    [Fact(Explicit = true)]
    public void The_guild_that_did_most_together_holds_the_island_and_everybody_reads_it()
    {
        using var waters = new Waters();
        var (anna, bess) = (Founds(waters, "Anna", "SEA"), Founds(waters, "Bess", "GOLD"));
        var (alma, bella) = (Joins(waters, "Alma", anna), Joins(waters, "Bella", bess));
        // Cate is no connection of the test: she plays in a client at the end, and as a member of
        // the losing guild.
        var cate = waters.Captain("Cate", level: 6);
        Assert.True(waters.Asks("Cate", EntryTo(waters, bess)).ok);
        For(3); // until the ships know their guilds

        // Two towers are left, each within reach of one guild alone. Bess does more than anybody else, and Bella strikes the last blow.
        Weakens(waters, Enumerable.Range(3, 10).Select(static stand => $"socket_{stand:00} 0"));
        // Each tower gets three rockets, so their number decides nothing. The hulls do: 0.0028
        // falls to SEA and 0.0024 to GOLD.
        Weakens(waters, ["socket_01 0.0028", "socket_02 0.0024"]);
        anna.IsPutTo(Off(Of(anna), -210, 55));
        alma.IsPutTo(Off(Of(anna), -215, 70));
        bess.IsPutTo(Off(Of(anna), -210, -55));
        bella.IsPutTo(Off(Of(anna), -215, -70));
        Trader[] rockets = [anna, alma, bess, anna, bess, bella];
        // Each hit is awaited before the next captain fires, which keeps the order of the blows as
        // listed.
        foreach (var captain in rockets)
            Hurts(waters, captain, captain == anna || captain == alma ? "socket_01" : "socket_02");
        foreach (var trader in traders)
            Until(() => Of(trader) is { ownerTag: "SEA", siege: false }, $"{trader.Name} was not told whose the island is");

        traders.ForEach(static trader => trader.LogsOut());
        // Counted in the stored profiles, so it may take a while after they log out: four captains
        // with 50 rockets each, less the six fired, leave 194.
        Until(() => traders.Sum(Rockets) == traders.Count * Stock - rockets.Length, "The siege was not written down");
        // Towers pay nothing, but a treasure may rise under a ship.
        var paid = waters.Ledger.Where(static entry => entry.delta.Contains(":+")).CountBy(static entry => entry.reason).ToDictionary();
        // Only entries with a gain were counted, by reason. A reason that never occurred counts as
        // 0 in the next line.
        Assert.Empty(paid.Keys.Except(["account_created", "glitter", "renown"]));
        Assert.InRange(paid.GetValueOrDefault("renown"), 0, paid.GetValueOrDefault("glitter"));
        Assert.All(traders, trader => Assert.Equal(0, waters.Stored(trader.Name).sinksNpc));

        waters.Commands($"isle rise {Isle}");
        cate.Plays("--isle-news-test SEA", "--setting", "displayW=1280", "--setting", "displayH=720").Passes();

        long Rockets(Trader trader) => waters.Stored(trader.Name).Count(LoadoutCatalog.All[rocket].Id);
    }

    [Fact(Explicit = true)]
    public void A_guild_defends_its_island_against_the_ships_of_another()
    {
        using var waters = new Waters { IsInFull = true };
        string[] large = ["--setting", "displayW=1280", "--setting", "displayH=720"];
        // Alma founds, pays and builds over a plain connection; Anna and Bess fight in game
        // clients.
        var alma = Founds(waters, "Alma", "SEA");
        var (anna, bess) = (waters.Gunner("Anna", level: 6), waters.Gunner("Bess", level: 6));
        Assert.True(waters.Asks("Anna", EntryTo(waters, alma)).ok);
        Assert.True(waters.Asks("Bess", Founding("GOLD")).ok);
        For(3); // until her ship knows her guild
        alma.Donates(Gold, Pearls);
        Until(() => GuildOf(waters, alma).gold == Gold, "The treasury got nothing");
        waters.Commands($"isle give {Isle} Alma");
        Orders(alma, 1, 2);
        waters.Commands($"isle finish\nisle rise {Isle}");
        alma.LogsOut();
        For(1);

        var attack = bess.Plays("--isle-defence-test attack", large);
        var defence = anna.Plays("--isle-defence-test defend", large);
        // Both clients run at the same time. The attacker's 120 seconds begin only when the
        // defender has passed.
        defence.Passes(within: 400);
        attack.Passes(within: 120);
        waters.Sea.Says("[SEA], defend your island!");
    }

    /// One rocket, which takes some seconds to load.
    void Hurts(Waters waters, Trader captain, string stand)
    {
        // The server is asked for the hull right after each order to fire, so a hit may show only
        // a round later. Orders repeated meanwhile must not cost a second rocket, since the siege
        // test counts one for each call.
        var (before, reload) = (Hull(), 0.0);
        Until(
            () =>
            {
                if (Clock.Real < reload)
                    return false;
                reload = Clock.Real + 1;
                foreach (var tower in captain.Sights.Keys)
                    captain.Uses(rocket, tower);
                return Hull() < before;
            },
            $"{captain.Name} did not hit {stand}"
        );

        float Hull()
        {
            // The second line of the answer holds the JSON. It comes from the server itself, not
            // from what the captain was told.
            var told = waters.Commands("isle json").Split('\n')[1];
            return Json.Read<IsleMessage>(told)!
                .islands.Single(static island => island.id == Isle)
                .towers.Single(tower => tower.slot == stand)
                .hp;
        }
    }

    /// <summary>
    /// One command a line, sent together: "socket_03 0" becomes "isle hp socket_03 0".
    /// </summary>
    static void Weakens(Waters waters, IEnumerable<string> towers) =>
        waters.Commands(string.Join('\n', towers.Select(static tower => $"isle hp {tower}")));

    [Fact]
    public void The_treasury_lacks_the_price_of_the_towers_that_were_begun_whatever_goes_wrong()
    {
        // Relay and waters need each other's port. The lambda reads this variable only when it is
        // called, so the relay can be made first, but it must not ask before waters is assigned.
        Waters waters = null!;
        using var relay = new LossyRelay(() => waters.ProfilePort);
        // A using variable can't be assigned later, so a second name takes care of the disposal,
        // which comes before the relay's.
        using var all = waters = new Waters("--profile", $"127.0.0.1:{relay.Port}");
        var anna = Founds(waters, "Anna", "SEA");
        For(3); // until her ship knows her guild
        anna.Donates(Gold, Pearls);
        Until(() => Treasury() == (Gold, Pearls), "The treasury got nothing");
        waters.Commands($"isle give {Isle} Anna");

        Orders(anna, 1, 5);
        Thread.Sleep(300);
        waters.CrashSea();
        SignsIn(waters, anna);
        Until(() => Of(anna).towers[..5].TrueForAll(static tower => tower.buildingLevel == 1), "What was ordered was forgotten");
        Orders(anna, 6, 9);
        // Reset and crash follow at once, so it stays open how many of these four towers were
        // begun.
        waters.Commands($"isle reset {Isle}");
        waters.CrashSea();
        SignsIn(waters, anna);
        Until(() => waters.Commands($"isle give {Isle} Anna").Contains("[SEA]"), "Her ship never knew her guild");
        Orders(anna, 10, 12);
        Until(() => Of(anna).towers.Count(static tower => tower.buildingLevel == 1) == 3, "The last towers were not begun");
        // Balances are compared only when no order is left in the cache, as one still under way
        // could change them.
        Until(() => !File.ReadAllText(Cache()).Contains("\"uid\""), "Orders are left");

        var begun = Of(anna).history.Count(static line => line.kind == "building");
        // Five towers are certain from before the first crash and three from the end, which makes
        // 8; the four in between can raise it to 12.
        Assert.InRange(begun, 8, 12);
        // With 8 begun, 28,000,000 gold and 18,000 pearls are left; with 12 it is 12,000,000 and
        // 12,000. A tower charged twice or not at all would show.
        Assert.Equal((Gold - begun * 4_000_000L, Pearls - begun * 1500L), Treasury());
        // Guards the test itself: with hardly an answer lost, it would prove little.
        Assert.True(relay.Lost > 3, $"Only {relay.Lost} answers were lost");

        string Cache() => Directory.GetFiles(Path.Combine(waters.Data, "events"), "guild_islands_cache*.json").Single();

        (long, long) Treasury()
        {
            var guild = GuildOf(waters, anna);
            return (guild.gold, guild.pearls);
        }
    }

    /// Towers on these stands.
    void Orders(Trader captain, int from, int to)
    {
        // Both ends count: 1 to 5 orders socket_01 to socket_05 and takes about three seconds.
        for (var stand = from; stand <= to; stand++)
        {
            var order = new IsleCommand
            {
                isle = Isle,
                slot = $"socket_{stand:00}",
                action = "build",
                type = "normal",
            };
            captain.Says(GuildIslands.OrderChannel, Json.Write(order));
            For(0.6);
        }
    }

    [Fact]
    public void Who_is_sunk_by_a_tower_begins_anew_out_of_its_reach()
    {
        using var waters = new Waters();
        var anna = Founds(waters, "Anna", "SEA");
        anna.IsPutTo(Off(Of(anna), -60, 0));
        waters.Sea.Says("Ship sunk: PlayerShip", within: 120);
        anna.BeginsAnew();
        For(1);
        waters.Sea.Says("respawned at sea");
        // The log gives x, height and z; the height is left out, and distances are measured flat.
        var (x, z) = Places(RespawnedAt().Match(waters.Sea.Log));
        var stands = anna.Islands.SelectMany(static island => island.towers.Select(tower => (island, tower.slot)));
        // Three islands with twelve stands each.
        Assert.Equal(36, stands.Count());
        foreach (var spot in Regex.Matches(waters.Sea.Log, "Spawned NPC .* Guild Tower .* at \\((\\S+), \\S+, (\\S+)\\)").Cast<Match>())
            Assert.True(Vector2.Distance(new(x, z), new(Number(spot.Groups[1]), Number(spot.Groups[2]))) > 210, $"{x}, {z} lies at {spot}");

        static (float, float) Places(Match at) => (Number(at.Groups[1]), Number(at.Groups[2]));
    }

    /// <summary>
    /// The log is read with a decimal point whatever the machine's language; a culture with decimal
    /// commas could take 12.5 for 125.
    /// </summary>
    static float Number(Group text) => float.Parse(text.Value, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"respawned at sea \((\S+), \S+, (\S+)\)")]
    private static partial Regex RespawnedAt();
}
