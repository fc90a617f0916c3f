/*
 * Builds a full shop window out of made-up goods, so that a large page can be looked at without
 * any game data. Shop makes the canvas, the dimming sheet and the window, then hands the window to
 * one function for each region, and these place their parts by fixed offsets within its 1500 by
 * 900. List fills its scrolled content with cards, and each card works out its name, rank and
 * figures from its number alone, so the page comes out the same every time. Press, Tick, Field and
 * Scroll make the controls that the regions use.
 */
namespace Harrowdeep.Tools;

/// A window with everything on it that a shop needs: tabs, search, filters and a long list of goods, 1,500 elements in all.
static partial class InterfacePages
{
    /// <summary>
    /// List takes both the number of cards and the height of the scrolled content from this, so the
    /// two stay in step when it changes.
    /// </summary>
    const int Goods = 180;

    static readonly string[] firstWords =
    [
        "Tide",
        "Salt",
        "Ember",
        "Çelik",
        "Gölge",
        "Σκιά",
        "Άνεμος",
        "Rune",
        "Brine",
        "Iron",
        "Hollow",
        "Şafak",
    ];
    static readonly string[] lastWords = ["Culverin", "Carronade", "Mortar", "Kılıç", "Φλόγα", "Long Nine", "Swivel", "Broadside"];
    static readonly string[] goods =
    [
        "cannon",
        "field-gun",
        "cannon-shot",
        "cannon-ball",
        "sail",
        "ship-wheel",
        "anchor",
        "powder-bag",
        "health-potion",
        "spyglass",
        "treasure-map",
        "pearl-necklace",
    ];
    /// <summary>
    /// Card picks from these by remainder with the array's own length, so a colour can be added or
    /// removed here without touching Card.
    /// </summary>
    static readonly Colour[] ranks = [paper, good, Colour.Hex(0x5aa9f0), rare, Colour.Hex(0xffa64a)];

    public static SceneObject Shop()
    {
        var root = Canvas.Make("Shop", 120).Object;
        // Made before the window and stretched over the whole canvas, so that it lies behind the
        // window and covers everything else.
        var dimmed = Image.Make("Dim", root, null, new Colour(0, 0.02f, 0.04f, 0.45f));
        dimmed.Rect.Stretch();
        dimmed.IsTarget = true;
        var window = Panel(root, "Window", new(0.5f), new(0, -10), new(1500, 900), 0.96f).Object;
        Write(window, "Saltgrave Market", Title, 44, lightGold, TextPlace.Middle, new(0.5f, 1), new(0, -16), new(700, 56));
        foreach (var side in new[] { -1, 1 })
            Image.Make("Rule", window, null, gold.Faded(0.6f), new(320, 1.5f)).Rect.Tie(0.5f, 1, new(side * 470, -46));
        Close(window);
        Tabs(window);
        Filters(window);
        List(window);
        Purse(window);
        return root;
    }

    static void Close(SceneObject window)
    {
        var close = Image.Make("Close", window, null, Colour.Hex(0x7a1f1a), new(44));
        close.Rect.Tie(1, 1, new(-14, -14));
        (close.Radius, close.Border, close.BorderColour, close.LowerColour) = (999, 2, darkGold, Colour.Hex(0x4a0f0d));
        Write(close.Object, "×", Text, 34, paper, TextPlace.Middle, new(0.5f), new(0, 4), new(44));
        // The window's parent is the canvas object that Shop returns, so closing hides the dimming
        // sheet along with the window. Nothing is destroyed, and setting Active again brings the
        // page back. The window must have a parent when this runs.
        close.Object.Add<Button>().Clicked += () => window.Parent!.Active = false;
    }

    static void Tabs(SceneObject window)
    {
        (string Name, string Icon)[] tabs =
        [
            ("Guns", "cannon"),
            ("Sails", "sail"),
            ("Shot", "cannon-ball"),
            ("Stores", "barrel"),
            ("Charts", "treasure-map"),
            ("Crew", "pirate-captain"),
        ];
        for (var i = 0; i < tabs.Length; i++)
        {
            var isOpen = i == 0;
            // Tabs are 188 wide at steps of 196, which leaves 8 between them. With six tabs the
            // centres run from -490 to 490, so the row is centred; another tab needs a new
            // starting offset, half a step further left. The empty text keeps Press from writing
            // its centred label, as the tab gets an icon and a label of its own.
            var tab = Press(window, "Tab", "", new(0.5f, 1), new(i * 196 - 490, -90), new(188, 50), isOpen ? Colour.Hex(0x3d5f8f) : slate);
            if (isOpen)
                tab.BorderColour = gold;
            Image.Make("Icon", tab.Object, Icon(tabs[i].Icon), isOpen ? lightGold : dim, new(28), new(-58, 0));
            Write(
                tab.Object,
                tabs[i].Name,
                Text,
                25,
                isOpen ? lightGold : dim,
                TextPlace.MiddleLeft,
                new(0.5f),
                new(38, 0),
                new(130, 40)
            ).IsBold = isOpen;
        }
    }

    /// <summary>
    /// Makes a button face whose lower colour is the given colour drawn 45 percent towards ink, so
    /// one colour is enough to define it. It returns the face, which lets Tabs change the border of
    /// the open tab afterwards.
    /// </summary>
    static Image Press(SceneObject parent, string name, string text, Vector2 tie, Vector2 at, Vector2 size, Colour colour, float font = 24)
    {
        var face = Image.Make(name, parent, null, colour, size);
        face.Rect.Tie(tie.X, tie.Y, at);
        (face.LowerColour, face.Radius, face.Border, face.BorderColour) = (Colour.Lerp(colour, ink, 0.45f), 8, 1.5f, darkGold);
        face.Outline = new Outline(ink.Faded(0.6f), 1);
        if (text != "")
            Write(face.Object, text, Title, font, lightGold, TextPlace.Middle, new(0.5f), default, size);
        face.Object.Add<Button>().Tints = new Tints(
            Colour.White,
            new Colour(1.6f, 1.5f, 1.3f),
            new Colour(0.8f, 0.78f, 0.75f),
            new Colour(0.78f, 0.78f, 0.78f, 0.5f),
            0.06f
        );
        return face;
    }

    static void Filters(SceneObject window)
    {
        var column = Image.Make("Filters", window, null, ink.Faded(0.35f), new(270, 640));
        column.Rect.Tie(0, 1, new(26, -156));
        (column.Radius, column.Border, column.BorderColour) = (8, 1, darkGold.Faded(0.7f));
        // The column is 640 high and this offset counts from its middle, so the field's top edge
        // is at 312, 8 below the column's edge.
        Field(column.Object, "Search the shop...", new(0, 292), new(244, 40));
        string[] names =
        [
            "Owned",
            "For sale",
            "Not sold",
            "Gold",
            "Pearls",
            "Long guns",
            "Carronades",
            "Mortars",
            "Swivels",
            "Repair guns",
        ];
        // Rows are 42 apart, and an extra 16 after the third and the fifth name parts them into
        // groups of three, two and five. Row 3 sits at 230 - 126 - 16 = 88 and row 5 at 230 - 210
        // - 32 = -12. The names' order therefore decides the groups, and also which rows start
        // ticked: 1, 4 and 7.
        for (var i = 0; i < names.Length; i++)
            Tick(column.Object, names[i], new(0, 230 - i * 42 - (i > 2 ? 16 : 0) - (i > 4 ? 16 : 0)), i % 3 == 1);
        Press(column.Object, "Clear", "Remove filter", new(0.5f, 0), new(0, 14), new(220, 46), Colour.Hex(0x6a2a20), 20);
    }

    static Toggle Tick(SceneObject parent, string text, Vector2 at, bool isOn)
    {
        var row = Image.Make(text, parent, null, Colour.Clear, new(240, 34), at);
        // The row itself is drawn clear; as a target it lets the whole line, label included,
        // answer the pointer instead of the small box alone.
        row.IsTarget = true;
        var box = Image.Make("Box", row.Object, null, ink, new(26), new(-104, 0));
        (box.Radius, box.Border, box.BorderColour) = (5, 1.5f, gold);
        var mark = Image.Make("Mark", box.Object, Icon("check-mark"), lightGold, new(20));
        Write(row.Object, text, Text, 23, paper, TextPlace.MiddleLeft, new(0.5f), new(18, 0), new(200, 30));
        var toggle = row.Object.Add<Toggle>();
        (toggle.Face, toggle.Mark) = (box, mark);
        // Comes after the face and the mark are set, so that the toggle has both when it takes its
        // starting state.
        toggle.Show(isOn);
        return toggle;
    }

    static InputField Field(SceneObject parent, string hint, Vector2 at, Vector2 size)
    {
        var face = Image.Make("Field", parent, null, ink.Faded(0.85f), size, at);
        (face.Radius, face.Border, face.BorderColour) = (8, 1.5f, darkGold);
        // Both labels get the same insets, so the hint stands where the typed text will appear.
        // Their sizes follow the field's height: at 40 the text is 22.4 and the hint 20.8.
        var text = Label.Make(face.Object, "", Text, size.Y * 0.56f, paper, TextPlace.MiddleLeft);
        text.Rect.Stretch(14, 2, 14, 2);
        var ghost = Label.Make(face.Object, hint, Text, size.Y * 0.52f, dim.Faded(0.8f), TextPlace.MiddleLeft);
        ghost.Rect.Stretch(14, 2, 14, 2);
        ghost.IsSlanted = true;
        var field = face.Object.Add<InputField>();
        (field.Label, field.Hint, field.Limit, field.CaretColour) = (text, ghost, 32, lightGold);
        return field;
    }

    static void List(SceneObject window)
    {
        var view = Image.Make("List", window, null, ink.Faded(0.3f), new(1164, 640));
        view.Rect.Tie(0, 1, new(310, -156));
        (view.IsTarget, view.Radius) = (true, 8);
        view.Object.Add<SoftClip>().Softness = new Vector2(0, 24);
        var content = Rect.Make("Goods", view.Object);
        content.Tie(0, 1, Vector2.Zero);
        // Adding 2 before the division rounds the rows up, so a last row that is not full still
        // gets its height: 180 goods give 60 rows and 5,528, while 181 would give 61 rows. The
        // final 8 matches the gap above the first row.
        content.Size = new Vector2(1140, (Goods + 2) / 3 * 92 + 8);
        // Three columns at steps of 378 hold cards 370 wide, and rows at steps of 92 hold cards 84
        // high, so the gap is 8 both ways. Card 4 lands in column 1 of row 1, at (386, -100). A
        // new card size means changing these steps and the content's size together.
        for (var i = 0; i < Goods; i++)
            Card(content.Object, i, new(8 + i % 3 * 378, -8 - i / 3 * 92));
        var scroll = view.Object.Add<ScrollView>();
        scroll.Content = content;
        // The bar belongs to the window and not to the view, so the view's soft clip does not
        // touch it. It stands 4 to the right of the view, whose right edge is at 310 + 1164 =
        // 1474.
        scroll.Bar = Scroll(window, new(1478, -160), 632);
        scroll.Vertical = 0.985f;
    }

    static ScrollBar Scroll(SceneObject parent, Vector2 at, float height)
    {
        var track = Image.Make("Bar", parent, null, ink.Faded(0.7f), new(12, height));
        track.Rect.Tie(0, 1, at);
        (track.IsTarget, track.Radius) = (true, 6);
        var handle = Image.Make("Handle", track.Object, null, gold);
        // The handle is inset by 2 at the sides only, so it can reach both ends of the track.
        handle.Rect.Stretch(2, 0, 2, 0);
        (handle.Radius, handle.LowerColour) = (4, darkGold);
        var bar = track.Object.Add<ScrollBar>();
        bar.Handle = handle.Rect;
        return bar;
    }

    static void Card(SceneObject list, int number, Vector2 at)
    {
        // Read from left to right: card 4 gives 28, then 6 after the remainder by 11, then 1 after
        // the remainder by 5, which is the second colour. The pattern repeats every 11 cards, so
        // it does not line up with the three columns.
        var rank = ranks[number * 7 % 11 % ranks.Length];
        var isChosen = number == 4;
        var card = Image.Make("Card", list, null, isChosen ? Colour.Hex(0x3a5a8c) : slate.Faded(0.85f), new(370, 84));
        card.Rect.Tie(0, 1, at);
        (card.LowerColour, card.Radius, card.Border, card.BorderColour, card.IsTarget) = (
            isChosen ? Colour.Hex(0x223a60) : navy,
            8,
            1,
            isChosen ? gold : darkGold.Faded(0.7f),
            true
        );
        var frame = Image.Make("Frame", card.Object, null, ink.Faded(0.6f), new(64), new(-143, 0));
        (frame.Radius, frame.Border, frame.BorderColour) = (6, 1.5f, rank.Faded(0.7f));
        var icon = Image.Make("Icon", frame.Object, Icon(goods[number % goods.Length]), Colour.Lerp(rank, Colour.White, 0.2f), new(50));
        icon.LowerColour = Colour.Lerp(rank, ink, 0.2f);
        // The 12 and the 8 are the lengths of the two word lists and must follow them; a shorter
        // list would be read past its end. Card 4 takes first word 4 and last word 20 % 8 = 4,
        // "Gölge Φλόγα". The pairs repeat after 24 cards.
        Write(
            card.Object,
            $"{firstWords[number % 12]} {lastWords[number * 5 % 8]}",
            Text,
            24,
            rank,
            TextPlace.MiddleLeft,
            new(0, 0.5f),
            new(86, 16),
            new(200, 30)
        ).IsBold = true;
        // The remainders are taken before the sums, so ranges stay within 54 to 143 and damage
        // within 30 to 89. Card 4 shows 106 m and 58.
        Write(
            card.Object,
            $"Range {54 + number * 13 % 90} m   Damage {30 + number * 7 % 60}",
            Text,
            19,
            dim,
            TextPlace.MiddleLeft,
            new(0, 0.5f),
            new(86, -14),
            new(220, 24)
        );
        // Card 30 costs 250 + 1,110 = 1,360, and the comma of its grouping becomes a space, in the
        // style of the amounts in the purse. The text is aligned right, so prices of any length
        // end just before the coin.
        Write(
            card.Object,
            $"{250 + number * 37 % 9000:#,0}".Replace(',', ' '),
            Text,
            23,
            paper,
            TextPlace.MiddleRight,
            new(1, 0.5f),
            new(-42, 16),
            new(100, 30)
        ).IsBold = true;
        Image.Make("Coin", card.Object, Icon("two-coins"), Colour.Hex(0xf0c46a), new(22), new(162, 16));
    }

    static void Purse(SceneObject window)
    {
        (string Icon, Colour Colour, string Amount)[] purse =
        [
            ("two-coins", Colour.Hex(0xf0c46a), "18 460"),
            ("pearl-necklace", paper, "1 204"),
            ("crystal-growth", Colour.Hex(0x8fd0ff), "86"),
        ];
        for (var i = 0; i < purse.Length; i++)
        {
            // Each entry takes 170: the coin covers 36 to 68, and its amount starts at 78 and has
            // 120 of room, which ends 8 before the next coin.
            Image.Make("Coin", window, Icon(purse[i].Icon), purse[i].Colour, new(32)).Rect.Tie(0, 0, new(36 + i * 170, 26));
            Write(
                window,
                purse[i].Amount,
                Text,
                28,
                paper,
                TextPlace.MiddleLeft,
                Vector2.Zero,
                new(78 + i * 170, 22),
                new(120, 40)
            ).IsBold = true;
        }
        Write(
            window,
            "Fitted guns reload together; heavier guns slow the ship.",
            Text,
            22,
            dim,
            TextPlace.MiddleLeft,
            Vector2.Zero,
            new(560, 22),
            new(560, 40)
        ).IsSlanted = true;
        // Both buttons are measured from the right edge. Buy covers 26 to 236 and Sell begins at
        // 250, so a wider Buy means moving Sell.
        Press(window, "Sell", "Sell", new(1, 0), new(-250, 16), new(170, 56), slate, 26);
        Press(window, "Buy", "Buy & Fit", new(1, 0), new(-26, 16), new(210, 56), Colour.Hex(0xc08a34), 26);
    }
}
