/*
 * Checks how captains are ranked, first in the calculation alone and then through the running
 * service. RankFor turns a place into a rank, Run ranks a list of profiles, and ApplyTo carries
 * the result into one profile. The streak test and the last test move the time with harbour.Pass.
 * The last one also shows that ranks reach the profiles of captains ashore in the background,
 * while a captain aboard gets hers with the answer to a save.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class RankingTests : IDisposable
{
    readonly Harbour harbour = new();

    /// <summary>
    /// Places count from 0, so place 0 of 1 is the best and gets rank 30. Without points even that
    /// place gives rank 1.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 5, 30)]
    [InlineData(0, 1, 0, 1)]
    [InlineData(1, 1000, 5, 26)] // 0.1 %: beyond the 0.08 of ranks 29, 28 and 27
    [InlineData(999, 1000, 5, 1)]
    public void Places_hold_ranks_by_their_share(int place, int captains, long points, int rank) =>
        Assert.Equal(rank, PirateRanking.RankFor(place, captains, points));

    [Fact]
    public void Of_equals_the_older_captain_stands_first_and_a_highest_rank_is_remembered()
    {
        static ProfileData Captain(string uid, long created) =>
            new()
            {
                uid = uid,
                createdUnix = created,
                xp = 50000,
                loginStreak = 5,
            };
        var ranking = new PirateRanking();
        // The two have equal points. The younger has the smaller uid and is listed first, so
        // neither uid nor list order can put the older one in front by chance.
        var (older, younger) = (Captain("b", 1), Captain("a", 2));
        ranking.Run([younger, older, new ProfileData { uid = "c" }]);
        Assert.Equal((30, 1), (ranking.Get("b")!.rank, ranking.Get("c")!.rank));
        // The result tells whether the profile has changed, so applying the same ranking again
        // gives false.
        Assert.True(ranking.ApplyTo(older));
        Assert.False(ranking.ApplyTo(older));

        younger.xp *= 2;
        ranking.Run([younger, older]);
        Assert.True(ranking.ApplyTo(older));
        // The older captain is now at place 1 of 2, a share of 50 %, and falls to rank 5. The
        // highest rank stays 30, and the second change on the same day adds no second entry to the
        // history.
        Assert.Equal((5, 30, 1), (older.pirateRank, older.highestRank, older.rankHistory.Count));
        Assert.Equal(ranking.Get("b")!.points, ranking.Document.cutoffs[5]);
    }

    [Fact]
    public void Days_in_a_row_make_a_streak()
    {
        var anne = new ProfileData();
        int After(double days)
        {
            harbour.Pass(days * 86400);
            PirateRanking.CountLogin(anne);
            return anne.loginStreak;
        }
        // The calls run from left to right, each waiting before it logs in. 0.1 days later is
        // still the same day and leaves 1, the next two days give 2 and 3, and a skipped day
        // starts again at 1.
        Assert.Equal([1, 1, 2, 3, 1], [After(0), After(0.1), After(1), After(1), After(2)]);
    }

    [Fact]
    public void The_first_request_of_an_hour_ranks_all_captains_ashore_behind_the_open_door()
    {
        string[] names = ["Anne", "Mary", "Jack", "Charlotte"];
        var captains = names.Select(name => harbour.Register(name)).ToArray();
        harbour.Unwritable = captains[3].uid;
        harbour.Reopen();
        foreach (var captain in captains)
            harbour.Change(captain.uid, p => (p.xp, p.loginStreak) = (90000, 3));
        // Verify takes Mary aboard, so the ranking has to leave her stored profile alone. Jack's
        // document is spoiled next and Charlotte's cannot be written, and neither may keep Anne
        // from her rank.
        harbour.AskAsSeaServer(new() { op = "verify", token = captains[1].token });
        File.WriteAllText(harbour.PathOf("profiles", captains[2].uid + ".json"), "{ spoiled");

        harbour.Pass(3600);
        // The hour alone ranks nobody: a request has to come in. It is answered before the
        // profiles are written, hence the polling in the next step.
        Assert.True(harbour.Ask(new() { op = "ping" }).ok);
        Harbour.Eventually(() => harbour.Stored(captains[0].uid).pirateRank == 30, "Anne's profile never got her rank");
        Assert.Equal(0, harbour.Stored(captains[1].uid).pirateRank);
        Assert.Equal("3 captains ranked", harbour.AskAsSeaServer(new() { op = "rank_run" }).state);

        var standing = Json.Read<RankInfo>(harbour.Ask(new() { op = "rank_me", token = captains[0].token }).state)!;
        Assert.Equal(
            ("2026-12-22 11:00", 3, 30, 1, 90000L),
            (standing.day, standing.captains, standing.rank, standing.position, standing.xp)
        );
        var save = new ProfileRequest { op = "save", profile = harbour.Stored(captains[1].uid) };
        // The profile sent has no rank yet, and the answer brings it. Anne stands first with 30,
        // so Mary's has to be lower.
        Assert.InRange(harbour.AskAsSeaServer(save).pirateRank, 1, 29);

        var hall = Json.Read<HallPage>(
            harbour
                .Ask(
                    new()
                    {
                        op = "hall",
                        token = captains[0].token,
                        hallCategory = "xp",
                        hallPeriod = "ever",
                    }
                )
                .state
        )!;
        // The period "ever" is not known and is answered as "all".
        Assert.Equal(("all", 3, "Anne", 30), (hall.period, hall.total, hall.me.name, hall.me.rank));
    }

    public void Dispose() => harbour.Dispose();
}
