/*
 * Sends twelve captains shopping and donating at two sea servers, while a second thread freezes
 * and kills the profile service behind a slow relay. The test thread steps the traders and
 * advances each captain's Play by one move per round, so a play waits by yielding and must not
 * block. Storms raises isOver after the last outage; each play then makes a final quiet stay. In
 * the end the servers are closed, and the stored profiles are compared with the last snapshots and
 * the gold of all is added up.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Tests.Game.Profiles;

namespace Harrowdeep.Tests.Sea;

/// Captains go about their business at two sea servers while the harbour office stands still, and dies.
public class Outages
{
    const int Captains = 12,
        Gift = 100;
    const long Purse = 10_000_000;
    const string Gun = "pdr8",
        Shot = "hollow";

    /// Of each kind. All ten take a quarter of an hour.
    static readonly int outages = int.TryParse(Environment.GetEnvironmentVariable("HARROWDEEP_OUTAGES"), out var wanted) ? wanted : 10;

    /// <summary>
    /// Rolled on the test thread by the plays alone; Storms has dice of its own.
    /// </summary>
    readonly Dice dice = new(7);
    readonly List<string> refusals = [];
    /// <summary>
    /// Filled once both seas are open. A play reads it at its first move, not when it is created.
    /// </summary>
    int[] ports = [];
    int stays,
        thrownOut;
    /// <summary>
    /// Written by the thread of the storms and read by the plays, hence volatile.
    /// </summary>
    volatile bool isOver;

    [Fact(Explicit = true)]
    public void Purse_hold_and_treasury_are_what_captains_were_told_however_often_the_office_stands_still_or_dies()
    {
        // Relay and waters need each other's port. The relay therefore gets a function that looks
        // the port up when it is called, which must not happen before the next line has run.
        Waters waters = null!;
        using var relay = new SlowRelay(() => waters.ProfilePort);
        using var all = waters = new Waters("--linger-seconds", "20", "--profile", $"127.0.0.1:{relay.Port}");
        string[] names = [.. Enumerable.Range(0, Captains).Select(static i => $"Trader_{(char)('A' + i)}")];
        // No cannons at the start, so that each gun owned at the end is one that was paid for, as
        // Cost assumes.
        foreach (var name in names)
            waters.Captain(name, outfit: static profile => (profile.gold, profile.cannons) = (Purse, []));
        Assert.True(
            waters
                .Asks(
                    names[0],
                    new()
                    {
                        op = "guild_create",
                        user = "Sea Wolves",
                        pass = "SEA",
                        release = true,
                    }
                )
                .ok
        );
        var guild = Guild(waters, names[0]);
        foreach (var name in names[1..])
            Assert.True(waters.Asks(name, new() { op = "guild_join", uid = guild.id }).ok);
        var another = waters.OpenSecondSea(out var second);
        ports = [waters.SeaPort, second];

        // The array matters: a lazy query would make new traders each time it is run through.
        var traders = names.Select(name => new Trader(name, waters.TokenOf(name), waters.ConfigHash)).ToArray();
        var plays = traders.Select(Play).ToList();
        var storms = Task.Run(() => Storms(waters));
        while (plays.Count > 0)
        {
            foreach (var trader in traders)
                trader.Step();
            // MoveNext does the work here: each play goes on to its next yield, and those that
            // have ended drop out. A failed assertion in a play surfaces here.
            plays.RemoveAll(static play => !play.MoveNext());
            Thread.Sleep(5);
            // Were the storms to fail unnoticed, isOver would stay false and the plays would never
            // end.
            Assert.Null(storms.Exception);
        }
        var told =
            $"{stays} stays, {thrownOut} cut short; refused: "
            + string.Join("; ", refusals.GroupBy(static why => why).Select(static why => $"{why.Count()} × {why.Key}"));
        TestContext.Current.TestOutputHelper?.WriteLine(told);

        relay.IsSlow = false;
        // Both seas have to be closed before the files are read, so that their last saves are in
        // them.
        Assert.Equal((0, 0), (waters.Sea.Ends(), another.Ends()));
        var spent = 0L;
        var purses = 0L;
        foreach (var trader in traders)
        {
            var stored = Json.Read<ProfileData>(File.ReadAllText(Path.Combine(waters.Data, "profiles", trader.Snapshot!.uid + ".json")))!;
            Assert.Equal(Owns(trader.Snapshot), Owns(stored));
            spent += Cost(stored);
            purses += stored.gold;
        }
        // No gold may vanish or appear: 12 purses of 10,000,000 make 120,000,000, and with what
        // was found at sea that must equal purses, purchases and treasury together. A donation of
        // 100 only moves from one to the other.
        Assert.Equal(Captains * Purse + waters.GoldFoundAtSea, purses + spent + Guild(waters, names[0]).gold);
        // With 12 captains and 10 outages there must be more than 120 stays, or too little was
        // tried.
        Assert.True(stays > Captains * outages && spent > 0, told);
        // What a new office refuses had come to the one that was killed.
        Assert.DoesNotContain(
            Directory.GetFiles(Path.Combine(waters.Folder, "Server/unsent"), "*", SearchOption.AllDirectories),
            static file => !file.Contains("/refused/")
        );
    }

    /// <summary>
    /// One turn lasts 46 to 52 seconds: 8 of calm, 30 frozen, 8 thawed, then a kill and up to 6
    /// without an office.
    /// </summary>
    void Storms(Waters waters)
    {
        var dice = new Dice(5);
        for (var i = 0; i < outages; i++)
        {
            Thread.Sleep(8000);
            waters.Profiles.Freeze();
            Thread.Sleep(30_000);
            waters.Profiles.Thaw();
            Thread.Sleep(8000);
            waters.Profiles.Dispose(); // killed
            Thread.Sleep(dice.Range(0, 6000));
            waters.OpenProfiles();
        }
        Thread.Sleep(8000);
        isOver = true;
    }

    /// One stay at sea after the other. What he was told at the end of one he finds at the beginning of the next.
    IEnumerator<int> Play(Trader trader)
    {
        ProfileData? told = null;
        for (var isLast = false; !isLast; )
        {
            // Read once at the start of a stay, so the last one begins after the storms are over.
            isLast = isOver;
            // The first attempt is made at once, later ones a second apart. While pause is still 0
            // the farewell belongs to the stay before and is not counted as a refusal.
            for (var pause = 0.0; !trader.IsAtSea; )
            {
                if (trader.IsAshore && Clock.Real > pause)
                {
                    if (trader.Farewell.Length > 0 && pause > 0)
                        refusals.Add(trader.Farewell);
                    pause = Clock.Real + 1;
                    trader.SignsIn(dice.Pick(ports));
                }
                yield return 0;
            }
            stays++;
            foreach (var _ in Asks(trader))
                yield return 0;
            if (told != null && trader.Snapshot is { } found)
                Assert.True(
                    Owns(told) == Owns(found),
                    $"{trader.Name} was told {Owns(told)}, and found {Owns(found)}:\n{string.Join('\n', trader.Diary.TakeLast(20))}"
                );
            told = trader.Snapshot;

            // An errand makes the last snapshot stale, so it is forgotten. Of the errands 30% are
            // donations, 35% guns and 35% shot; the last stay has none.
            for (var errands = dice.Range(2, 9); errands > 0 && trader.IsAtSea && !isLast; errands--)
            {
                told = null;
                if (dice.Chance(0.3))
                    trader.Donates(Gift);
                else if (dice.Chance(0.5))
                    trader.Buys(ShopOp.BuyCannon, Gun, 1);
                else
                    trader.Buys(ShopOp.BuyAmmo, Shot, 1);
                for (var until = Clock.Real + 0.3 + dice.Unit(); Clock.Real < until; )
                    yield return 0;
            }
            // In the last stay he asks until no guild order is pending, since a donation still
            // under way would upset the final sum.
            do
            {
                foreach (var _ in Asks(trader))
                    yield return 0;
                told = trader.Snapshot;
            } while (isLast && trader.IsAtSea && told is not { guildOrders.Count: 0 });
            // Cut off, he can't be held to what he was told last. He also has to come back for
            // another stay, so that each play ends with a snapshot from a quiet one.
            if (!trader.IsAtSea)
            {
                thrownOut++;
                refusals.Add($"at sea: {trader.Farewell}");
                told = null;
                isLast = false;
                continue;
            }
            if (isLast)
                yield break;
            // He just signs in at another server, logs out, or loses his connection.
            if (dice.Chance(0.3))
            {
                trader.SignsIn(dice.Pick(ports));
                continue;
            }
            if (dice.Chance(0.6))
                trader.LogsOut();
            else
                trader.Drops();
            while (!trader.IsAshore)
                yield return 0;
            // Long enough for a save that was given up to find nobody at sea.
            for (var until = Clock.Real + dice.Unit() * dice.Unit() * 12; Clock.Real < until; )
                yield return 0;
        }
    }

    /// <summary>
    /// Repeats the question every two seconds, as one may get lost. It also ends when he is no
    /// longer at sea, so callers must expect a null snapshot.
    /// </summary>
    static IEnumerable<int> Asks(Trader trader)
    {
        var again = 0.0;
        do
        {
            if (Clock.Real > again)
            {
                trader.AsksForSnapshot();
                again = Clock.Real + 2;
            }
            yield return 0;
        } while (trader.IsAtSea && trader.Snapshot == null);
    }

    static (long Gold, long Guns, long Shots) Owns(ProfileData captain) =>
        (captain.gold, captain.cannons.Where(static stack => stack.type == Gun).Sum(static stack => stack.owned), captain.Count(Shot));

    /// <summary>
    /// Reckons back from what he owns. The shots he began with were free, and the rest is counted
    /// in whole hundreds: with 500 at first and 800 now, three times the price per hundred.
    /// </summary>
    static long Cost(ProfileData captain)
    {
        var (_, guns, shots) = Owns(captain);
        var first = StarterProfile.Create("", "").Count(Shot);
        return guns * EconomyCatalog.Cannon(Gun)!.Price
            + (shots - first) / 100 * LoadoutCatalog.All[LoadoutCatalog.IndexOf(Shot)].PricePer100;
    }

    static Guild Guild(Waters waters, string captain) =>
        Json.Read<GuildReply>(waters.Asks(captain, new() { op = "guild_me" }).state)!.mine!;
}
