/*
 * Floods a SparingLog with one repeated warning while a manual clock steps a second at a time, and
 * checks which lines come out.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class SparingLogTests
{
    [Fact]
    public void A_flood_makes_one_line_a_minute_that_tells_how_large_it_is()
    {
        using var stage = new Stage();
        var log = new SparingLog();
        for (var second = 0; second < 61; second++)
        {
            for (var i = 0; i < 10; i++)
                log.Warning("203.0.113.7", "refused");
            if (second == 5)
                log.Warning("203.0.113.8", "another");
            stage.Frames(1, 1);
        }
        // Seconds 0 to 59 bring 600 refusals: the first is written and 599 are only counted. The
        // 601st, at second 60, reports that count.
        Assert.Equal("refused\nanother\nrefused (and 599 more like it since the last line)", stage.Said);
    }
}
