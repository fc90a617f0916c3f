/*
 * Drives InputField through injected input: typing, shortcuts, Tab travel, filters, and pages
 * rebuilt while somebody types. Each test makes its own Sheet, puts fields on it with Field, and
 * then alternates Sheet calls, which inject events and run a frame, with assertions on the field
 * and on the static Interface and Input state. That state is shared by the process, so the class
 * belongs to the "Engine" collection, whose tests xUnit does not run in parallel, and the Sheet
 * must be disposed to clear focus and input. Where Input.Inject is called directly, the events
 * wait for the next frame the test runs.
 */
namespace Harrowdeep.Tests.Engine;

[Collection("Engine")]
public sealed class InputFieldTests
{
    /// <summary>
    /// The field is 400 wide around x = 0, so it reaches from -200 to 200, and its 380 wide label
    /// begins at -190. Show comes last because it needs the label and the hint in place to put the
    /// text in one and switch the other.
    /// </summary>
    static InputField Field(Sheet sheet, string text = "", float y = 0, string name = "Field")
    {
        var field = sheet.Surface(name, 0, y, 400, 40).Object.Add<InputField>();
        field.Label = Label.Make(field.Object, "", null, 20, Colour.White, TextPlace.MiddleLeft, new(380, 40));
        field.Hint = Label.Make(field.Object, "Name", null, 20, Colour.White, TextPlace.MiddleLeft, new(380, 40));
        field.Show(text);
        return field;
    }

    [Fact]
    public void Shortcuts_go_by_the_letters_on_the_keys()
    {
        using var sheet = new Sheet();
        var field = Field(sheet, "fort");
        field.Activate();
        Input.Inject(new(InputKind.KeyDown, Key: Key.LeftCtrl));
        // Key tells the place of the key and Letter what is printed on it, so with Ctrl held this
        // stands for Ctrl+A and the whole text must be selected.
        Input.Inject(new(InputKind.KeyDown, Key: Key.Q, Letter: Key.A)); // a French keyboard
        sheet.Frame();
        Assert.Equal("fort", field.Selected);
        Input.Inject(new(InputKind.KeyUp, Key: Key.LeftCtrl));
        sheet.Frame();
    }

    [Fact]
    public void Typing_goes_to_the_field_that_was_clicked_and_silences_the_game()
    {
        using var sheet = new Sheet();
        var field = Field(sheet);
        var (ended, entered) = ("", "");
        field.Ended += text => ended = text;
        field.Entered += text => entered = text;
        // Nobody has the focus yet, so these letters must vanish: the text asserted below is
        // "Anna" and not "lostAnna".
        sheet.Type("lost");
        sheet.Click(0, 0);
        Assert.True(Interface.IsTyping && Input.WantsText);
        sheet.Type("Anna");
        Assert.Equal(("Anna", "Anna", false), (field.Text, field.Label!.Text, field.Hint!.Object.Active));
        sheet.Press(Key.Enter);
        Assert.Equal(("Anna", "Anna", false), (ended, entered, field.IsFocused));
        Assert.True(Interface.IsTyping, "the key that ends typing must not reach the game in the same frame");
        sheet.Frame();
        Assert.False(Interface.IsTyping || Input.WantsText);

        // Escape in a field of one line takes back what was typed since the click, so " Bell" is
        // gone again.
        sheet.Click(0, 0);
        sheet.Type(" Bell");
        sheet.Press(Key.Escape);
        Assert.Equal("Anna", field.Text);
        // With HasLines, Escape ends typing but keeps the text. Activate leaves the old "Anna"
        // selected, so the typed words replace it instead of joining it.
        field.HasLines = true;
        field.Activate();
        sheet.Type("Dear Anna, ");
        sheet.Press(Key.Escape);
        Assert.Equal(("Dear Anna, ", false), (field.Text, field.IsFocused));
        field.HasLines = false;
        sheet.Click(0, 0);
        sheet.Type("Mary");
        // x = 500 lies outside the field's 200 to the right. Losing the focus this way keeps the
        // text and hands it to Ended, which is why both must agree.
        sheet.Click(500, 300);
        Assert.Equal((false, ended), (field.IsFocused, field.Text));
    }

    [Fact]
    public void What_follows_a_tab_goes_to_the_next_field_even_within_one_frame()
    {
        using var sheet = new Sheet();
        var (name, password) = (Field(sheet), Field(sheet));
        name.Tabbed += _ => password.Activate();
        name.Activate();
        // All three events are waiting when the one frame begins. They must be handled in order,
        // with the focus looked up anew after the Tab; otherwise name would hold "Annasecret" and
        // password nothing.
        foreach (
            var happened in (InputEvent[])
                [new(InputKind.Text, Text: "Anna"), new(InputKind.KeyDown, Key: Key.Tab), new(InputKind.Text, Text: "secret")]
        )
            Input.Inject(happened);
        sheet.Frame();
        Assert.Equal(("Anna", "secret"), (name.Text, password.Text));
    }

    [Fact]
    public void Tab_goes_round_the_fields_of_a_window_by_itself()
    {
        using var sheet = new Sheet();
        var (gold, hidden, covered, pearls) = (Field(sheet, y: 200), Field(sheet, y: 100), Field(sheet), Field(sheet, y: -100));
        hidden.Object.Active = false;
        // The card is made last and so lies over the middle of covered. It hides only 100 of its
        // 400 units, yet that is enough for Tab to pass it by, just as it passes the inactive one.
        sheet.Surface("Card", 0, 0);
        gold.Activate();
        sheet.Type("1000");
        sheet.Press(Key.Tab);
        sheet.Type("5");
        Assert.Equal(("1000", "", "", "5"), (gold.Text, hidden.Text, covered.Text, pearls.Text));
        // From the last field Tab wraps round to the first, and Shift+Tab wraps back from the
        // first to the last.
        sheet.Press(Key.Tab);
        Assert.True(gold.IsFocused);
        sheet.Press(Key.LeftShift, Key.Tab);
        Assert.True(pearls.IsFocused);

        // A window that closes under somebody who types.
        pearls.IsInteractive = false;
        sheet.Surface("Notice", 0, 200);
        sheet.Press(Key.Tab);
        // Now no field at all can take the focus. The search must still come to an end, and the
        // focus stays on pearls although that field is no longer interactive.
        gold.IsInteractive = covered.IsInteractive = false;
        sheet.Press(Key.Tab);
        Assert.True(pearls.IsFocused);
    }

    /// <summary>
    /// The rows are one continuous session, so their order matters: each starts from the text,
    /// caret and clipboard the row above has left. End puts the caret at 12, Ctrl+Left at 8 before
    /// "fort", and with Shift the next jump selects 4 to 8, "old ", which is cut and later pasted
    /// at Home.
    /// </summary>
    [Fact]
    public void Keys_edit_as_in_any_text()
    {
        using var sheet = new Sheet();
        var field = Field(sheet, "the old fort");
        field.Activate();
        (Key[] Keys, string Text, string Selected)[] steps =
        [
            ([Key.End], "the old fort", ""),
            ([Key.LeftCtrl, Key.LeftArrow], "the old fort", ""),
            ([Key.LeftCtrl, Key.LeftShift, Key.LeftArrow], "the old fort", "old "),
            ([Key.LeftCtrl, Key.X], "the fort", ""),
            ([Key.Home], "the fort", ""),
            ([Key.LeftCtrl, Key.V], "old the fort", ""),
            ([Key.Backspace], "oldthe fort", ""),
            ([Key.Delete], "oldhe fort", ""),
            ([Key.LeftShift, Key.RightArrow], "oldhe fort", "h"),
            ([Key.LeftArrow], "oldhe fort", ""),
            ([Key.LeftCtrl, Key.Backspace], "he fort", ""),
            ([Key.LeftCtrl, Key.A], "he fort", "he fort"),
            ([Key.Delete], "", ""),
        ];
        // LeftArrow with "h" selected only drops the selection and leaves the caret at its start,
        // 3. Ctrl+Backspace then removes "old"; a caret moved on to 2 would have left "dhe fort".
        foreach (var (keys, text, selected) in steps)
        {
            sheet.Press(keys);
            // The keys stand on both sides so that a failure names the step it happened in.
            Assert.Equal((string.Join("+", keys), text, selected), (string.Join("+", keys), field.Text, field.Selected));
        }
    }

    [Fact]
    public void Limit_filter_and_mask_hold_for_typed_and_pasted_text()
    {
        using var sheet = new Sheet();
        var field = Field(sheet);
        (field.Limit, field.Accepts, field.IsMasked) = (6, char.IsAsciiLetterOrDigit, true);
        field.Activate();
        // The hyphen, the space and the é are refused by the filter and take up none of the six
        // places.
        sheet.Type("a-b é1");
        Assert.Equal("ab1", field.Text);
        // The filter drops the line break first, then the three places left after "ab1" take "cde"
        // and the rest is cut off.
        Input.Clipboard = "cd\nefgh";
        sheet.Press(Key.LeftCtrl, Key.V);
        Assert.Equal(("ab1cde", "••••••"), (field.Text, field.Label!.Text));
        sheet.Press(Key.LeftCtrl, Key.A);
        sheet.Press(Key.LeftCtrl, Key.C);
        Assert.Equal("cd\nefgh", Input.Clipboard); // a password is never copied
    }

    [Theory]
    [InlineData("Chain", "Bermuda")]
    [InlineData] // a page with nothing but the search
    public void Tab_leads_to_what_the_end_of_typing_has_found(params string[] before)
    {
        using var sheet = new Sheet();
        InputField[] page = [Field(sheet, name: "Search"), .. before.Select((name, i) => Field(sheet, y: 100 * i + 100, name: name))];
        // Tab ends typing, and this handler then replaces the whole page before the next field is
        // chosen. On the old page that was Chain or nothing; on the new one it is Bermuda, which
        // follows Search in order of making. The new Search gets no handler, so the page is
        // rebuilt only once.
        page[0].Ended += typed =>
        {
            foreach (var field in page)
                field.Object.Destroy();
            page = [Field(sheet, typed, name: "Search"), Field(sheet, y: 100, name: "Bermuda"), Field(sheet, y: 200, name: "Chain")];
        };
        page[0].Activate();
        sheet.Type("bermuda");
        Input.Inject(new InputEvent(InputKind.KeyDown, Key: Key.Tab));
        sheet.Type("4"); // in the same frame
        sheet.Frame();
        Assert.Equal(("bermuda", "4"), (page[0].Text, page[1].Text));
    }

    [Fact]
    public void Typing_goes_on_when_the_page_is_built_anew()
    {
        using var sheet = new Sheet();
        var ended = 0;
        var old = Field(sheet);
        old.Ended += _ => ended++;
        old.Activate();
        sheet.Type("Sea");
        // The new field has the same name and place in the tree and exists before the next frame,
        // so it inherits both the focus and "Sea". Ended stays silent, as typing has only moved
        // house.
        old.Object.Destroy();
        var field = Field(sheet);
        sheet.Frame();
        sheet.Type("gull");
        Assert.Equal(("Seagull", true, 0), (field.Text, field.IsFocused, ended));
        // This time nothing takes the field's place, so typing must end by itself within two
        // frames.
        field.Object.Destroy();
        sheet.Frame();
        sheet.Frame();
        Assert.False(Interface.IsTyping || Input.WantsText);
    }

    [Fact]
    public void A_click_on_the_right_half_of_an_emoji_does_not_split_it()
    {
        using var sheet = new Sheet();
        var field = Field(sheet);
        field.Activate();
        sheet.Type("😀😀");
        // Each emoji is two chars, so the caret may stand at 0, 2 or 4, while 1 or 3 would be
        // inside one. The sweep goes pixel by pixel from just right of the label's edge at -190
        // across both signs.
        for (var x = -188; x < -150; x++)
        {
            // A whole second passes before each click, so neighbouring clicks are not close
            // together in time.
            sheet.Frame(1);
            sheet.Click(x, 0);
            Assert.True(field.Caret is 0 or 2 or 4, $"{x}: {field.Caret}");
        }
    }
}
