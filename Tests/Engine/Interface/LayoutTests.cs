/*
 * Checks where rectangles end up: canvas extents on several screens, anchored, scaled and turned
 * elements, scrolling lists and nested stacks. Sheet fixes a screen on which one canvas unit is
 * one pixel, so the expected numbers can be worked out by hand. Units grow upward while screen
 * pixels grow downward from the upper left, hence the changes of sign. Input takes effect in
 * Sheet.Frame and stacks settle in Interface.Arrange, so the tests call one of these before they
 * measure.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class LayoutTests
{
    [Theory]
    [InlineData(1920, 1080, 1f, 1920, 1080)]
    [InlineData(1280, 720, 1f, 1920, 1080)]
    [InlineData(1024, 768, 1f, 1920, 1440)] // a narrower screen shows more, never less
    [InlineData(1920, 1080, 1.25f, 1536, 864)]
    public void A_canvas_shows_its_whole_reference_area(int width, int height, float scale, float wanted, float wantedHeight)
    {
        // The tighter side decides the scale: 1024 / 1920 = 0.533 is less than 768 / 1080 = 0.711,
        // so the height shows 768 / 0.533 = 1440 units. An interface scale of 1.25 divides the
        // extent: 1920 / 1.25 = 1536.
        using var sheet = new Sheet();
        var exempt = Canvas.Make("Exempt", 0, sheet.Root.Parent);
        exempt.FollowsInterfaceScale = false;
        try
        {
            Screen.Fix(width, height);
            Canvas.InterfaceScale = scale;
            Assert.Equal(wanted, sheet.Canvas.Extent.X, 1f);
            Assert.Equal(wantedHeight, sheet.Canvas.Extent.Y, 1f);
            Assert.Equal(1920, exempt.Extent.X, 1f);
        }
        finally
        {
            // The scale is static, so it is put back even when an assertion fails; later tests
            // would otherwise measure a scaled canvas.
            Canvas.InterfaceScale = 1;
            exempt.Object.Destroy();
        }
    }

    [Fact]
    public void Elements_follow_anchors_pivot_scale_and_turn()
    {
        using var sheet = new Sheet();
        var corner = Rect.Make("Corner", sheet.Root, new(300, 100));
        // Tie sets anchor and pivot to the upper right corner, so the element's zero point is 20
        // left of and 10 below the screen's corner, and its lower left is 300 and 100 further.
        corner.Tie(1, 1, new(-20, -10));
        Assert.Equal(new Vector2(1900, 10), corner.ToScreen(Vector2.Zero));
        Assert.Equal(new Vector2(1600, 110), corner.ToScreen(corner.LowerLeft));
        // What is left after the insets is 300 - 10 - 30 = 260 by 100 - 20 - 40 = 40.
        var inner = Rect.Make("Inner", corner.Object).Stretch(left: 10, bottom: 20, right: 30, top: 40);
        Assert.Equal(new Vector2(260, 40), inner.Extent);
        Assert.Equal(new Vector2(1610, 90), inner.ToScreen(inner.LowerLeft));
        // Scaling shrinks towards the pivot at (1900, 10): the inner corner was 290 left and 80
        // below it, and is now 145 and 40 away, at (1755, 50).
        corner.Scale = new Vector2(0.5f);
        Assert.Equal(new Vector2(1755, 50), inner.ToScreen(inner.LowerLeft));
        Assert.Equal(inner.LowerLeft, inner.FromScreen(new(1755, 50)));
        inner.Angle = 90;
        var turned = inner.ToScreen(new(100, 0)) - inner.ToScreen(Vector2.Zero);
        Assert.Equal(0, turned.X, 0.01f);
        Assert.Equal(-50, turned.Y, 0.01f); // against the clock: right becomes up
    }

    [Fact]
    public void A_list_scrolls_by_wheel_and_drag_and_stops_at_its_ends()
    {
        using var sheet = new Sheet();
        var view = sheet.Surface("View", 0, 0, 200, 300);
        var content = Rect.Make("Content", view.Object);
        content.Tie(0, 1, Vector2.Zero);
        // 1300 units of content in a view of 300 leave 1000 to scroll. Vertical runs from 1 at the
        // top to 0 at the end, so a position of 200 reads as 0.8.
        content.Size = new Vector2(200, 1300);
        var scroll = view.Object.Add<ScrollView>();
        scroll.Content = content;
        sheet.Frame();
        Assert.Equal(1, scroll.Vertical);
        sheet.Turn(0, 0, -5);
        sheet.Frame();
        Assert.Equal(200, content.Position.Y);
        Assert.Equal(0.8f, scroll.Vertical, 0.001f);
        sheet.Turn(0, 0, 50);
        sheet.Frame();
        Assert.Equal(0, content.Position.Y);
        Assert.Equal(50, DraggedAndLetGo(after: 1), 0.01f);
        // This drag begins at 50 and brings the content to 100 by hand; whatever goes beyond comes
        // from the fling. A hand that rests for a second before letting go, as above, flings
        // nothing.
        Assert.True(DraggedAndLetGo(after: 0.02) > 100, "a quick hand flings it");
        scroll.Vertical = 1;
        sheet.Down(0, 0);
        sheet.Move(0, 50);
        sheet.Move(0, 100);
        sheet.Frame();
        Assert.Equal(100, content.Position.Y, 0.01f);
        scroll.Vertical = 0;
        Assert.Equal(1000, content.Position.Y, 0.01f);
        var row = Rect.Make("Row", content.Object, new(200, 20)).Tie(0, 1, new(0, -600));
        // The row lies 600 to 620 below the top. Show keeps 60 units to spare on the side it comes
        // from: 600 - 60 = 540 from the end, and 620 - 300 + 60 = 380 from the top.
        scroll.Show(row);
        Assert.Equal(540, content.Position.Y, 0.01f);
        scroll.Vertical = 1;
        scroll.Show(row);
        Assert.Equal(380, content.Position.Y, 0.01f);
        // The content is now shorter than the view, so there is nothing to scroll and the position
        // must fall back to 0.
        content.Size = new Vector2(200, 100);
        sheet.Up(0, 100);
        sheet.Frame();
        Assert.Equal(0, content.Position.Y, 0.01f);

        float DraggedAndLetGo(double after)
        {
            sheet.Down(0, 0);
            sheet.Move(0, 50);
            sheet.Frame();
            sheet.Frame(after);
            sheet.Up(0, 50);
            sheet.Frame();
            return content.Position.Y;
        }
    }

    [Fact]
    public void A_stack_follows_its_content_in_the_same_frame()
    {
        using var sheet = new Sheet();
        var outer = Rect.Make("Outer", sheet.Root, new(200, 10)).Object.Add<Stack>();
        (outer.Spacing, outer.Margin, outer.FollowsContent) = (5, new Vector4(10), true);
        var inner = Rect.Make("Inner", outer.Object, new(10, 10)).Object.Add<Stack>();
        inner.FollowsContent = true;
        for (var i = 0; i < 3; i++)
            Rect.Make("Row", inner.Object, new(10, 30));
        Rect.Make("Foot", outer.Object, new(10, 20));
        Interface.Arrange();
        // Heights pass from the inside out, so the inner stack must be settled before the outer
        // one within a single Arrange.
        Assert.Equal(10 + 90 + 5 + 20 + 10, outer.Rect.Height);
        inner.Object.Children[0].Active = false;
        Interface.Arrange();
        Assert.Equal(105, outer.Rect.Height);
        // Widths pass from the outside in: 200 less a margin of 10 on each side reaches the rows
        // through the inner stack.
        Assert.Equal(180, inner.Object.Children[1].Rect!.Width);
    }
}
