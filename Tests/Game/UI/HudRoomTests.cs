/*
 * Places rectangles for parts of the HUD and asks HudRoom what space is left for another part.
 * Stands builds such a rectangle from its lower left corner and registers it with HudRoom.Take.
 * The expected numbers follow from the screen size and a gap of 10 units between neighbours.
 */
using Harrowdeep.Tests.Engine;
using Harrowdeep.UI;

namespace Harrowdeep.Tests.Game.UI;

/// Who makes room for whom on the sea's screen, which has 1920 by 1080 units here.
[Collection("Engine")]
public sealed class HudRoomTests : IDisposable
{
    readonly Sheet sheet = new();

    public void Dispose() => sheet.Dispose();

    Rect Stands(HudPart part, float left, float bottom, float width, float height)
    {
        var rect = Rect.Make(part.ToString(), sheet.Root, new(width, height)).Tie(0, 0, new(left, bottom));
        HudRoom.Take(part, rect);
        return rect;
    }

    [Fact]
    public void The_orders_step_aside_for_a_thumb_and_get_smaller_when_two_leave_too_little()
    {
        Stands(HudPart.Thumbs, 0, 0, 300, 300);
        var right = Stands(HudPart.Thumbs, 1200, 0, 720, 300);
        // Centred on 960, 700 units reach 1310. The right thumb begins at 1200, so they move left
        // by 110 and the gap of 10.
        Assert.Equal((-120, 700), HudRoom.Middle(HudPart.Orders, 700, 0, 200));
        Assert.Equal((0, 700), HudRoom.Middle(HudPart.Orders, 700, 301, 400));
        // Between 300 and 1200 lie 900 units; a gap on both sides leaves 880.
        Assert.Equal(880, HudRoom.Middle(HudPart.Orders, 1000, 0, 200).Width);
        right.Object.Active = false;
        sheet.Frame();
        Assert.Equal((0, 700), HudRoom.Middle(HudPart.Orders, 700, 0, 200));
    }

    [Fact]
    public void Only_who_comes_earlier_in_the_list_is_given_way()
    {
        Stands(HudPart.Target, 40, 800, 300, 66);
        Stands(HudPart.Chat, 40, 14, 480, 250);
        // Chat ends at 264 and the target begins at 800, which with the gaps gives 274 to 790.
        // Chat itself heeds only the target.
        Assert.Equal((274, 790), HudRoom.Along(HudPart.Quests, 600, 40, 400));
        Assert.Equal((0, 790), HudRoom.Along(HudPart.Chat, 600, 40, 400));
        Assert.False(HudRoom.IsFree(HudPart.Quests, new(500, 200), new(600, 300)));
        Assert.True(HudRoom.IsFree(HudPart.Chat, new(500, 200), new(600, 300)));
    }

    [Fact]
    public void A_panel_that_was_moved_on_a_large_screen_is_seen_on_a_small_one_too()
    {
        using var player = new Player();
        var hud = HudCanvas.Make("Hud", 10);
        var chart = Rect.Make("Chart", hud.Object, new(320)).Pin(1, 1, new(-172, -236));
        HudLayout.Register("chart", "Sea chart", chart, new(320));
        HudLayout.Nudge("chart", new(-1500, 0));
        // 1920 - 172 - 160 - 1500 = 88. The small screen holds the chart at its edge without
        // forgetting this place.
        Assert.Equal(88, HudRoom.BoxOf(chart).Low.X);
        Screen.Fix(1280, 720);
        sheet.Frame();
        Assert.Equal(0, HudRoom.BoxOf(chart).Low.X, 0.01);
        Screen.Fix(1920, 1080);
        sheet.Frame();
        Assert.Equal(88, HudRoom.BoxOf(chart).Low.X);
        hud.Object.Destroy();
    }
}
