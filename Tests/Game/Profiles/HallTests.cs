/*
 * Checks the rankings of HallOfFame against a clock that the tests move by hand. Scores come in by
 * two ways: Apply books ledger lines into hour, week and month buckets, while SetTotals feeds the
 * all-time lists from a profile. Queries are flattened by Order into short strings, so one
 * assertion covers place, captain and score. xUnit builds a new instance for each test, so the
 * hall starts empty, but the clock source is static and has to be put back afterwards.
 */
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Profiles;

[Collection("Engine")]
public sealed class HallTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so this holds the source that was there
    /// before Now replaces it.
    /// </summary>
    readonly IClockSource usualClock = Clock.Source;
    ManualClock clock = null!;
    readonly HallOfFame hall = new();

    public HallTests() => Now("2026-12-22 10:15");

    void Now(string utc) => Clock.Source = clock = new ManualClock(DateTime.Parse(utc));

    static string Order(HallPage page) => string.Join(' ', page.rows.Select(row => $"{row.position}:{row.uid}={row.score}"));

    [Fact]
    public void A_ledger_line_counts_for_its_week_month_and_hours_but_not_for_all_time()
    {
        // Damage and npc_sinks must count; the entry without a colon, the one without a name and
        // the negative quests must not upset them.
        hall.Apply("anne", "damage:1200,npc_sinks:+1,nothing,:5,quests:-3,events:0", Clock.UnixMs);
        foreach (var period in (string[])["day", "week", "month"])
        {
            Assert.Equal("1:anne=1200", Order(hall.Query("damage", period, 1, 10, "", "")));
            Assert.Equal("1:anne=1", Order(hall.Query("npc_sinks", period, 1, 10, "", "")));
            Assert.Equal("", Order(hall.Query("quests", period, 1, 10, "", "")));
        }
        Assert.Equal("", Order(hall.Query("damage", "all", 1, 10, "", "")));
    }

    [Fact]
    public void The_day_is_the_last_24_hours_and_old_hours_are_forgotten()
    {
        hall.Apply("anne", "damage:1", Clock.UnixMs);
        clock.Step(23 * 3600);
        hall.Apply("mary", "damage:2", Clock.UnixMs);
        Assert.Equal("1:mary=2 2:anne=1", Order(hall.Query("damage", "day", 1, 10, "", "")));
        // Anne's line is now 24 hours old and leaves the day, yet its hour bucket stays in the
        // document until two more hours have passed.
        clock.Step(3600);
        Assert.Equal("1:mary=2", Order(hall.Query("damage", "day", 1, 10, "", "")));
        Assert.Equal(2, hall.Document().scores.Count(score => score.bucket[0] == 'h'));
        clock.Step(2 * 3600);
        Assert.Single(hall.Document().scores, score => score.bucket[0] == 'h');
    }

    /// <summary>
    /// Weeks follow ISO 8601: 31 December 2026 is a Thursday, so week 53 runs to Sunday 3 January
    /// and still carries the old year.
    /// </summary>
    [Fact]
    public void The_week_belongs_to_its_own_year() =>
        Assert.Equal(
            ("w2026-53", "w2026-53", "w2027-01", "m2027-01"),
            (
                HallOfFame.WeekKey(new(2026, 12, 31)),
                HallOfFame.WeekKey(new(2027, 1, 3)),
                HallOfFame.WeekKey(new(2027, 1, 4)),
                HallOfFame.MonthKey(new(2027, 1, 4))
            )
        );

    [Fact]
    public void Who_came_first_stands_higher_and_pages_find_their_reader()
    {
        // All have the same renown, so the earlier login decides: u24 (976) leads, u00 (1000) is
        // last, and captain i stands at 25 - i.
        for (var i = 0; i < 25; i++)
            hall.SetTotals(
                new ProfileData
                {
                    uid = $"u{i:00}",
                    name = i == 17 ? "Kidd the Younger" : "",
                    renown = 100,
                    lastLoginUnix = 1000 - i,
                }
            );
        // Page -4 is taken as the first, and a page size of 2 still gives five rows.
        Assert.Equal("1:u24=100 2:u23=100 3:u22=100 4:u21=100 5:u20=100", Order(hall.Query("renown", "all", -4, 2, null, "")));
        Assert.Equal(3, hall.PageOf("renown", "all", "u04", 10));
        Assert.Equal(0, hall.PageOf("renown", "all", "nobody", 10));
        var last = hall.Query("renown", "all", 99, 10, "", "nobody");
        Assert.Equal((3, 3, 25, 5, 0), (last.page, last.pages, last.total, last.rows.Length, last.me.position));
        // The search ignores outer blanks, case and the dotted İ. It narrows the rows and total,
        // but u17 keeps place 8 from the full list.
        var found = hall.Query("renown", "all", 1, 10, " KİDD ", "u00");
        Assert.Equal((1, 8, 25), (found.total, found.rows[0].position, found.me.position));
    }

    [Fact]
    public void What_is_stored_comes_back_and_a_replay_of_the_ledger_replaces_periods_only()
    {
        hall.SetTotals(
            new ProfileData
            {
                uid = "anne",
                name = "Anne",
                xp = 7,
            }
        );
        hall.Apply("anne", "damage:1200", Clock.UnixMs);
        var again = new HallOfFame();
        again.Load(Json.Read<HallOfFame.Doc>(Json.Write(hall.Document()))!);
        Assert.Equal("1:anne=1200", Order(again.Query("damage", "week", 1, 10, "", "")));
        // A score booked between BeginDocument and Document must still be in the hall afterwards.
        hall.BeginDocument();
        hall.Apply("mary", "damage:3", Clock.UnixMs); // while it is being stored
        hall.Document();
        Assert.Equal("1:anne=1200 2:mary=3", Order(hall.Query("damage", "week", 1, 10, "", "")));

        LedgerEntry Line(string reason, string delta) =>
            new()
            {
                atUnixMs = Clock.UnixMs,
                uid = "anne",
                reason = reason,
                delta = delta,
            };
        again.RebuildPeriods(
            [
                Line("board", "gold:+5,xp:+40"),
                Line("hall", "damage:9,npc_sinks:1"),
                Line("pvp_sink", "renown:+10"),
                Line("event", "pearls:+5"),
                Line("board", "captain:bert,gold:+9"),
                Line("quest", "q1:turn_in"),
                Line("quest", "q2:accept"),
                Line("quest", "q2:done,pearls:+4"),
                Line("glitter", "xp:+1"),
                Line("", "xp:+100"),
            ],
            1
        );
        // Ordinal sorting makes the expected text independent of culture and storage order.
        var scores = again
            .Document()
            .scores.Where(score => score.bucket[0] == 'w')
            .Select(score => $"{score.cat}:{score.v}")
            .Order(StringComparer.Ordinal);
        // The replayed damage of 9 replaces the loaded 1200. Accepting a quest doesn't count,
        // turn_in and done do; xp is 40 + 1, without the 100 of the line that has no reason.
        Assert.Equal(
            "boardings:2 damage:9 events:1 npc_sinks:1 player_sinks:1 quests:2 sinkings:2 treasures:1 xp:41",
            string.Join(' ', scores)
        );
        Assert.Equal("1:anne=7", Order(again.Query("xp", "all", 1, 10, "", "")));
    }

    public void Dispose() => Clock.Source = usualClock;
}
