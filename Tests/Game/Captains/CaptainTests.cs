using Harrowdeep.Captains;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Tests.Game.Captains;

[Collection("Engine")]
public sealed class CaptainTests
{
    const long Day = 86400;

    readonly Captain anne = new(StarterProfile.Create("QV-100001", "Anne"));

    [Fact]
    public void What_is_counted_between_saves_becomes_two_ledger_lines()
    {
        anne.Count("stone", -12);
        anne.Count("xp", 40);
        anne.Count("xp", -40);
        anne.Count("nothing", 0);
        anne.Hall("npc_sinks", 2);
        anne.Hall("damage", -5);
        anne.FlushTally();
        Assert.Equal(
            [("hall", "npc_sinks:2"), ("combat", "stone:-12,xp:+0")],
            anne.PendingLedger.Select(line => (line.reason, line.delta))
        );
        anne.FlushTally();
        Assert.Equal(2, anne.PendingLedger.Count);
        Assert.Equal(2, anne.PendingLedger.Select(line => line.key).Distinct().Count());
    }

    [Fact]
    public void The_logbook_keeps_a_week_and_its_newest_lines()
    {
        var now = Clock.Unix;
        anne.Profile.logbook =
        [
            .. Enumerable
                .Range(0, 1600)
                .Select(i => new LogbookEntry
                {
                    t = now - i,
                    c = "npcs",
                    text = $"{i}",
                }),
        ];
        anne.Log("quests", "Done.");
        anne.Log("quests", "");
        Assert.Equal((1500, "Done.", "1498"), (anne.Profile.logbook.Count, anne.Profile.logbook[0].text, anne.Profile.logbook[^1].text));

        anne.Profile.logbook =
        [
            .. new[] { 0, 7 * Day - 5, 7 * Day + 5 }.Select(age => new LogbookEntry
            {
                t = now - age,
                c = "npcs",
                text = $"{age}",
            }),
        ];
        Captain.Prune(anne.Profile, now);
        Assert.Equal(2, anne.Profile.logbook.Count);
    }

    [Theory]
    [InlineData("", 1, 1, 2, 16, "0")]
    [InlineData("", 9, 2, 2, 2, "16")]
    [InlineData("rank", 0, 1, 1, 1, "17")]
    [InlineData("guild", 1, 1, 1, 0, null)]
    public void The_logbook_is_read_page_by_page(string category, int asked, int page, int pages, int rows, string? first)
    {
        anne.Profile.logbook =
        [
            .. Enumerable
                .Range(0, 18)
                .Select(i => new LogbookEntry
                {
                    t = Clock.Unix,
                    c = i == 17 ? "rank" : "npcs",
                    text = $"{i}",
                }),
        ];
        var read = CaptainProfile.PageOf(anne.Profile, category, asked);
        Assert.Equal((page, pages, rows, first), (read.page, read.pages, read.rows.Length, read.rows.FirstOrDefault()?.text));
    }
}
