/*
 * Builds the logbook's fixed parts once: the leafing buttons, a table with one line for each entry
 * a page can hold, and the category menu. The other half of the class fills the lines again and
 * again, so nothing is created when a page arrives. Buttons lead to Turn and menu items to Show,
 * which ask the server; the answer comes back through Write. The menu is a card that is switched
 * on and off, and it is entered with OpenWindows while open.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Logbook;

/// The table's lines, the buttons that leaf, and the menu of categories.
public sealed partial class LogbookWindow
{
    const float LineHeight = 26,
        DateWidth = 196,
        EventAt = 214,
        EventWidth = 682;

    static readonly Colour head = new(1, 0.88f, 0.58f),
        dateInk = new(0.72f, 0.78f, 0.86f),
        quiet = new(0.8f, 0.84f, 0.9f),
        menuFill = new(0.05f, 0.06f, 0.07f, 0.97f);

    /// <summary>
    /// Items are taller under touch controls. It is read while the menu is built, so a later change
    /// of controls doesn't move items already made.
    /// </summary>
    static float ItemPitch => MobileControls.Active ? 42 : 34;

    /// <summary>
    /// Sized by the catalogue's page length; entries of a page beyond that number would not be
    /// shown.
    /// </summary>
    readonly (Label Date, Label Event)[] rows = new (Label, Label)[LogbookCatalog.PerPage];
    Label choice = null!;
    Line pageLine = null!,
        empty = null!;
    SceneObject menu = null!;

    protected override void Build()
    {
        UiKit.Picture(Plate.Object, "Icon", HudArt.Get("menu_logbook"), new(64)).Rect.Pin(0, 1, new(62, -52));
        var title = Heading("Logbook", 40);
        (title.Rect.Position, title.Rect.Size) = (new(110, -22), new(390, 60));
        BuildLeafing();
        BuildTable();
        var footer = UiKit.Text(
            Plate.Object,
            "Entries are kept for 7 days.",
            LoginChrome.Body,
            17,
            Colour.White.Faded(0.5f),
            new(600, 24),
            TextPlace.Middle
        );
        footer.Rect.Pin(0.5f, 0, new(0, 28));
        BuildMenu();
    }

    void BuildLeafing()
    {
        // The buttons needn't know the limits, since Turn clamps: page 0 becomes 1, and
        // int.MaxValue becomes the last page known. The actions read the page at the time of the
        // click.
        Leaf("«", 0, 40, () => Turn(1));
        Leaf("‹", 0, 92, () => Turn(page - 1));
        Leaf("›", 1, -92, () => Turn(page + 1));
        Leaf("»", 1, -40, () => Turn(int.MaxValue));
        var line = UiKit.Words(Plate.Object, "", LoginChrome.Body, 19, quiet, new(640, 30), TextPlace.Middle);
        line.Rect.Pin(0.5f, 1, new(0, -112));
        pageLine = new Line(line);
    }

    void Leaf(string sign, float side, float x, Action turned)
    {
        var button = UiKit.Button(Plate.Object, "Btn_" + sign, sign, UiStyle.Kind.Normal, new(46, 36), turned, 22);
        button.Rect.Tie(side, 1, new(x, -94));
        // A touch area larger than the button that is seen.
        TouchPad.Add(button.Rect, new(52, 84));
    }

    void BuildTable()
    {
        var table = Image.Make("Table", Plate.Object, null, Colour.White);
        UiStyle.Card(table, 14);
        table.Rect.Stretch(34, 56, 34, 140);
        // The window's width less the table's margins of 34 on both sides, and 6 more at either
        // side of a line: 980 − 68 − 12 = 900. The event column ends at 214 + 682 = 896, so it
        // just fits.
        var width = WindowSize.X - 68 - 12;
        var bar = Image.Make("Head", table.Object, null, Colour.Black.Faded(0.45f), new(width, 34));
        bar.Radius = 9;
        bar.Rect.Tie(0.5f, 1, new(0, -6));
        UiKit.Text(bar.Object, "Date", LoginChrome.Heading, 17, head, new(DateWidth - 14, 30)).Rect.Tie(0, 0.5f, new(14, 0));
        UiKit.Text(bar.Object, "Event", LoginChrome.Heading, 17, head, new(500, 30)).Rect.Tie(0, 0.5f, new(EventAt, 0));
        for (var i = 0; i < rows.Length; i++)
        {
            var row = Image.Make(
                "Line",
                table.Object,
                null,
                i % 2 == 0 ? Colour.White.Faded(0.035f) : Colour.Black.Faded(0.12f),
                new(width, LineHeight)
            );
            // The head takes 6 + 34 = 40 from the top, and after a gap of 6 the first line starts
            // at 46; the third starts at 46 + 2 × 26 = 98.
            row.Rect.Tie(0.5f, 1, new(0, -46 - LineHeight * i));
            var date = UiKit.Words(row.Object, "", LoginChrome.Body, 17, dateInk, new(DateWidth - 14, LineHeight));
            date.Rect.Tie(0, 0.5f, new(14, 0));
            // Entries come from the server, so markup in them is shown as plain characters, and a
            // long one is cut to stay on its line.
            var text = UiKit.Text(row.Object, "", LoginChrome.Body, 18, plain, new(EventWidth, LineHeight));
            (text.IsRich, text.Truncates) = (false, true);
            text.Rect.Tie(0, 0.5f, new(EventAt, 0));
            rows[i] = (date, text);
        }
        // Two units wide and as high as the table, less 8 at both ends. It stands at 205 to 207,
        // between the dates, which end at 6 + 14 + 182 = 202, and the events, which start at 220.
        var divider = Image.Make("Divider", table.Object, null, head.Faded(0.18f));
        (divider.Rect.AnchorMin, divider.Rect.AnchorMax) = (default, new(0, 1));
        (divider.Rect.OffsetMin, divider.Rect.OffsetMax) = (new(205, 8), new(207, -8));
        var nothing = UiKit.Note(table.Object, "", LoginChrome.Body, 20, quiet, new(700, 60), TextPlace.Middle);
        nothing.IsSlanted = true;
        empty = new Line(nothing);
    }

    void BuildMenu()
    {
        var button = UiKit.Button(Plate.Object, "Btn_Category", "", UiStyle.Kind.Normal, new(300, 42), () =>
        {
            if (menu.Active)
                CloseMenu();
            else
                OpenMenu();
        });
        button.Rect.Tie(1, 1, new(-84, -31));
        TouchPad.Add(button.Rect, new(300, 84));
        choice = UiKit.Text(button.Object, "Select all", LoginChrome.Heading, 18, UiStyle.ButtonText, new(236, 34));
        choice.Rect.Tie(0, 0.5f, new(16, 0));
        UiKit
            .Words(button.Object, "▼", LoginChrome.Body, 24, UiStyle.ButtonText, new(40, 30), TextPlace.MiddleRight)
            .Rect.Tie(1, 0.5f, new(-14, 0));

        string[] categories = [.. LogbookCatalog.Categories, ""];
        // Room for all items, with 12 above the first and 12 below the last: five items of 34 make
        // 194. Item positions below start from the same 12.
        var card = Image.Make("Menu", Plate.Object, null, Colour.White, new(300, categories.Length * ItemPitch + 24));
        UiStyle.Card(card, 12);
        (card.Colour, card.IsTarget) = (menuFill, true);
        card.Rect.Tie(1, 1, new(-84, -76));
        menu = card.Object;
        for (var i = 0; i < categories.Length; i++)
            Item(categories[i], -12 - ItemPitch * i);
        menu.Active = false;
    }

    void Item(string of, float y)
    {
        // Invisible until the pointer is over it, yet a target, so that it gets the pointer's
        // events.
        var item = Image.Make("Item_" + of, menu, null, head with { A = 0 }, new(280, ItemPitch - 2));
        (item.Radius, item.IsTarget) = (6, true);
        item.Rect.Tie(0.5f, 1, new(0, y));
        var pointer = item.Object.Add<HudPointer>();
        pointer.Enter = () => item.Alpha = 0.14f;
        pointer.Exit = () => item.Alpha = 0;
        // Show also closes the menu, by way of ShowChoice.
        pointer.Click = () =>
        {
            Click();
            Show(of);
        };
        UiKit.Text(item.Object, LogbookCatalog.Label(of), LoginChrome.Body, 19, head, new(252, 30)).Rect.Tie(0, 0.5f, new(14, 0));
    }

    /// <summary>
    /// Brings the button's caption in line with the category and closes the menu. It does no harm
    /// before the caption and the menu are built, as both are checked.
    /// </summary>
    void ShowChoice()
    {
        if (choice)
            choice.Text = LogbookCatalog.Label(category);
        CloseMenu();
    }

    /// Escape closes the menu before the window.
    void OpenMenu()
    {
        menu.Active = true;
        menu.Rect!.BringToFront();
        // Entered with the same object that CloseMenu takes out again; the two calls must stay
        // paired.
        OpenWindows.Opened(menu, CloseMenu);
    }

    /// <summary>
    /// Also called when the menu is shut already, as on each ShowChoice and when the window hides,
    /// so it must stay harmless to repeat.
    /// </summary>
    void CloseMenu()
    {
        if (!menu)
            return;
        menu.Active = false;
        OpenWindows.Closed(menu);
    }
}
