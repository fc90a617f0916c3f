/*
 * Checks which control a pointer event reaches: the topmost one, the ones entered and left, the
 * two ends of a drag, and the heir of a control rebuilt between press and release. Surfaces are
 * 100 wide around their x unless told otherwise, which decides what each point hits, and later
 * ones lie on top. Buttons count clicks, while Witness components write into one list handed to
 * them, so that the order across objects can be asserted. Sheet.Down, Move and Up only inject
 * events; Frame, or the one inside Click, lets them take effect.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class PointerTests
{
    sealed class Witness : Component, IPointerEnter, IPointerExit, IPointerClick, IDragBegin, IDrag, IDragEnd, IDrop
    {
        /// <summary>
        /// Replaced by the test with a list that several witnesses share; the name in front of each
        /// entry then tells who spoke.
        /// </summary>
        public List<string> Seen = [];

        public void OnPointerEnter(PointerEvent e) => Say("enter");

        public void OnPointerExit(PointerEvent e) => Say("exit");

        public void OnPointerClick(PointerEvent e) => Say("click");

        public void OnDragBegin(PointerEvent e) => Say("begin");

        /// <summary>
        /// Stays silent so that the expected lists do not depend on the number of moves.
        /// </summary>
        public void OnDrag(PointerEvent e) { }

        public void OnDragEnd(PointerEvent e) => Say("end");

        public void OnDrop(PointerEvent e) => Say($"drop of {e.Dragged.OrNull()?.Name}");

        void Say(string what) => Seen.Add($"{Name} {what}");
    }

    [Fact]
    public void A_click_reaches_the_topmost_target_even_a_clear_one_and_not_the_world()
    {
        using var sheet = new Sheet();
        var (below, above) = (0, 0);
        sheet.Surface("Below", 0, 0).Object.Add<Button>().Clicked += () => below++;
        // Cover reaches from -20 to 80 and Below from -50 to 50, so x = 0 hits both and x = -40
        // only Below.
        var cover = sheet.Surface("Cover", 30, 0);
        cover.Colour = Colour.Clear;
        cover.Object.Add<Button>().Clicked += () => above++;
        sheet.Click(0, 0);
        Assert.Equal((0, 1), (below, above));
        Assert.True(Interface.IsOver());
        sheet.Click(-40, 0);
        Assert.Equal((1, 1), (below, above));
        // Without its group catching the pointer, Cover lets the click fall through to Below.
        cover.Object.Add<CanvasGroup>().CatchesPointer = false;
        sheet.Click(0, 0);
        Assert.Equal((2, 1), (below, above));
        sheet.Click(500, 0);
        Assert.False(Interface.IsOver());
        Assert.Equal((2, 1), (below, above));
    }

    [Theory]
    [InlineData(-960, 540)]
    [InlineData(959, 540)]
    [InlineData(-960, -539)]
    [InlineData(959, -539)]
    public void A_cover_catches_the_outermost_pixels_too(int x, int y)
    {
        // With the middle at pixel (960, 540), the four rows are the corner pixels, from (0, 0) to
        // (1919, 1079).
        using var sheet = new Sheet();
        sheet.Surface("Cover", 0, 0).Rect.Stretch();
        sheet.Click(x, y);
        Assert.True(Interface.IsOver());
    }

    [Fact]
    public void A_drop_comes_before_the_end_of_its_drag_and_no_click_after_it()
    {
        using var sheet = new Sheet();
        var seen = new List<string>();
        sheet.Surface("Slot", 0, 0).Object.Add<Witness>().Seen = seen;
        sheet.Surface("Hold", 300, 0).Object.Add<Witness>().Seen = seen;
        sheet.Down(0, 0);
        // The pointer has already left Slot at 100 when the drag is recognised, so the exit comes
        // before the begin, yet the drag still belongs to the pressed Slot.
        sheet.Move(100, 0);
        sheet.Move(300, 0);
        sheet.Up(300, 0);
        sheet.Frame();
        Assert.Equal(["Slot enter", "Slot exit", "Slot begin", "Hold enter", "Hold drop of Slot", "Slot end"], seen);
        seen.Clear();
        sheet.Down(300, 0);
        // Four pixels are too few to start a drag, so the release counts as a click. No second
        // "Hold enter" appears, as the pointer has been there since the drop.
        sheet.Move(304, 0); // a trembling hand drags nothing
        sheet.Up(304, 0);
        sheet.Frame();
        Assert.Equal(["Hold click"], seen);
    }

    [Fact]
    public void Everything_round_the_pointer_is_entered_once()
    {
        using var sheet = new Sheet();
        var seen = new List<string>();
        var panel = sheet.Surface("Panel", 0, 0, 400, 400).Object;
        panel.Add<Witness>().Seen = seen;
        var button = sheet.Surface("Button", 0, 0, on: panel).Object;
        button.Add<Witness>().Seen = seen;
        // x = 150 is within the panel but outside the button. Moving on to the button does not
        // leave the panel, since the button is its child.
        sheet.Move(150, 0);
        sheet.Move(0, 0);
        sheet.Frame();
        Assert.Equal(["Panel enter", "Button enter"], seen);
        // A control that is switched off under the pointer reports no exit, and the panel below is
        // not entered a second time.
        button.Active = false;
        sheet.Frame();
        sheet.Move(900, 0);
        sheet.Frame();
        Assert.Equal(["Panel enter", "Button enter", "Panel exit"], seen);
    }

    [Fact]
    public void A_press_outlives_the_rebuild_of_its_control()
    {
        using var sheet = new Sheet();
        var clicks = new List<string>();
        SceneObject? page = null;
        // Each click rebuilds the page from within the handler of a button on it. The handlers
        // keep the state they were built with, so an entry tells which page answered.
        void Build(string state)
        {
            if (page)
                page.Destroy();
            page = Rect.Make("Page", sheet.Root).Object;
            foreach (var (name, x) in new[] { ("Buy", 0), ("Buy", 200), ("Sell", 400) })
                sheet.Surface(name, x, 0, on: page).Object.Add<Button>().Clicked += () =>
                {
                    clicks.Add($"{state} {name} {x}");
                    Build("rebuilt");
                };
        }
        Build("first");
        sheet.Down(200, 0);
        sheet.Frame();
        // The pressed button is gone, but the release goes to its counterpart. Two controls are
        // called "Buy", so the name alone would not do: the second one must answer, not the first.
        Build("second");
        sheet.Up(200, 0);
        sheet.Frame();
        Assert.Equal(["second Buy 200"], clicks);
        // Both clicks of one frame: the second one meets what the first one has built.
        sheet.Down(0, 0);
        sheet.Up(0, 0);
        sheet.Click(400, 0);
        Assert.Equal(["second Buy 200", "rebuilt Buy 0", "rebuilt Sell 400"], clicks);
        // Another control in the same place is not the one that was pressed.
        sheet.Down(0, 0);
        sheet.Frame();
        page!.Destroy();
        // Cancel lies where Buy was pressed but has another name and parent, so the release clicks
        // nothing and the count stays at three.
        sheet.Surface("Cancel", 0, 0).Object.Add<Button>().Clicked += () => clicks.Add("cancel");
        sheet.Up(0, 0);
        sheet.Frame();
        Assert.Equal(3, clicks.Count);
    }

    [Fact]
    public void Controls_are_found_by_path_and_pressed_by_their_handler()
    {
        using var sheet = new Sheet();
        var bought = 0;
        var page = Rect.Make("Page", sheet.Root).Object;
        for (var i = 0; i < 3; i++)
        {
            var button = sheet.Surface("Buy", i * 200, 0, on: page);
            Label.Make(button.Object, $"Lot {i}", null, 20, Colour.White);
            // A copy for each round: the handlers would otherwise share i and all report 3.
            var lot = i;
            button.Object.Add<Button>().Clicked += () => bought = lot;
        }
        // A double slash skips levels, here Page, and #1 picks the second of that name, counted
        // from 0. A single slash reaches direct children only, so "Sheet/Buy" finds nothing.
        var second = Interface.Find("Sheet//Buy#1")!;
        Assert.Equal("Lot 1", Interface.TextOf(second));
        Assert.Equal("Sheet/Page/Buy#1", Interface.PathOf(second));
        // Press calls the handler at once, without a frame, and returns false for a button that is
        // not interactive. Interface.Click takes effect with the next frame.
        Assert.True(Interface.Press(second));
        Assert.Equal(1, bought);
        second.Get<Button>()!.IsInteractive = false;
        Assert.False(Interface.Press(second));
        Interface.Click(Interface.Find("Sheet/Page/Buy#2")!);
        sheet.Frame();
        Assert.Equal(2, bought);
        Assert.Null(Interface.Find("Sheet/Buy"));
    }
}
