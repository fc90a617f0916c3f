using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Events;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Sea;

/// Guild islands on real servers, which end when it suits them least.
public partial class IslandSieges
{
    const string Isle = "lastlight";
    const int Gold = 60_000_000,
        Pearls = 30_000;

    static readonly int rocket = Array.FindIndex(LoadoutCatalog.All, static entry => entry is { RocketDamage: > 0, Range: > 90 });

    readonly List<Trader> traders = [];

    /// A captain of a guild with a full treasury, at sea.
    Trader Founds(Waters waters, string name, string tag)
    {
        waters.Captain(name, level: 6, outfit: static profile =>
        {
            (profile.gold, profile.pearls) = (Gold, Pearls);
            profile.SetCount(LoadoutCatalog.All[rocket].Id, 50);
        });
        var founded = waters.Asks(
            name,
            new()
            {
                op = "guild_create",
                user = $"The {tag}",
                pass = tag,
                release = true,
            }
        );
        Assert.True(founded.ok, founded.error);
        var trader = new Trader(name, waters.TokenOf(name), waters.ConfigHash);
        traders.Add(trader);
        SignsIn(waters, trader);
        return trader;
    }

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

    void For(double seconds)
    {
        var end = Clock.Real + seconds;
        Until(() => Clock.Real > end, "");
    }

    static IsleState Of(Trader trader) => trader.Islands.Single(static island => island.id == Isle);

    static Vector3 Off(IsleState island, float east, float north) => new(island.keepX + east, 0.3f, island.keepZ + north);

    /// He hurts a tower, whatever hull that has; the others fall by order.
    void Takes(Waters waters, Trader captain)
    {
        waters.Commands($"isle rise {Isle}");
        if (!Of(captain).towers.Exists(static tower => tower.Built))
        {
            waters.Commands($"isle reset {Isle}");
            Until(() => Of(captain).towers.TrueForAll(static tower => tower.Built), "No garrison was raised");
        }
        var reload = 0.0;
        Until(
            () =>
            {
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
        waters.Commands(string.Join('\n', Enumerable.Range(1, 12).Select(static stand => $"isle hp socket_{stand:00} 0")));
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
        waters.Profiles.Dispose();
        Takes(waters, bess);
        waters.Sea.Says("[GOLD] has captured Lastlight!");
        Thread.Sleep(1000);
        waters.Sea.Dispose();
        waters.OpenProfiles();
        Crashes(waters, "GOLD");
        Assert.DoesNotContain("isle_tower", File.ReadAllText(Directory.GetFiles(Path.Combine(waters.Data, "ledger")).Single()));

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

    [Fact]
    public void The_treasury_lacks_the_price_of_the_towers_that_were_begun_whatever_goes_wrong()
    {
        Waters waters = null!;
        using var relay = new LossyRelay(() => waters.ProfilePort);
        using var all = waters = new Waters("--profile", $"127.0.0.1:{relay.Port}");
        var anna = Founds(waters, "Anna", "SEA");
        For(3); // until her ship knows her guild
        anna.Donates(Gold, Pearls);
        Until(() => Treasury() == (Gold, Pearls), "The treasury got nothing");
        waters.Commands($"isle give {Isle} Anna");

        Orders(1, 5);
        Thread.Sleep(300);
        waters.CrashSea();
        SignsIn(waters, anna);
        Until(() => Of(anna).towers[..5].TrueForAll(static tower => tower.buildingLevel == 1), "What was ordered was forgotten");
        Orders(6, 9);
        waters.Commands($"isle reset {Isle}");
        waters.CrashSea();
        SignsIn(waters, anna);
        waters.Commands($"isle give {Isle} Anna");
        Orders(10, 12);
        Until(() => Of(anna).towers.Count(static tower => tower.buildingLevel == 1) == 3, "The last towers were not begun");
        Until(() => !File.ReadAllText(Cache()).Contains("\"uid\""), "Orders are left");

        var begun = Of(anna).history.Count(static line => line.kind == "building");
        Assert.InRange(begun, 8, 12);
        Assert.Equal((Gold - begun * 4_000_000L, Pearls - begun * 1500L), Treasury());
        Assert.True(relay.Lost > 3, $"Only {relay.Lost} answers were lost");

        string Cache() => Directory.GetFiles(Path.Combine(waters.Data, "events"), "guild_islands_cache*.json").Single();

        (long, long) Treasury()
        {
            var guild = Json.Read<GuildReply>(waters.Asks("Anna", new() { op = "guild_me" }).state)!.mine!;
            return (guild.gold, guild.pearls);
        }

        void Orders(int from, int to)
        {
            for (var stand = from; stand <= to; stand++)
            {
                var order = new IsleCommand
                {
                    isle = Isle,
                    slot = $"socket_{stand:00}",
                    action = "build",
                    type = "normal",
                };
                anna.Says(GuildIslands.OrderChannel, Json.Write(order));
                For(0.6);
            }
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
        var (x, z) = Places(RespawnedAt().Match(waters.Sea.Log));
        var stands = anna.Islands.SelectMany(static island => island.towers.Select(tower => (island, tower.slot)));
        Assert.Equal(36, stands.Count());
        foreach (var spot in Regex.Matches(waters.Sea.Log, "Spawned NPC .* Guild Tower .* at <(\\S+) +\\S+ +(\\S+)>").Cast<Match>())
            Assert.True(Vector2.Distance(new(x, z), new(Number(spot.Groups[1]), Number(spot.Groups[2]))) > 210, $"{x}, {z} lies at {spot}");

        static (float, float) Places(Match at) => (Number(at.Groups[1]), Number(at.Groups[2]));
    }

    static float Number(Group text) => float.Parse(text.Value, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"respawned at sea <(\S+) +\S+ +(\S+)>")]
    private static partial Regex RespawnedAt();
}
