/*
 * Lays out the cauldron window and redraws its list of loot. Build makes the fixed controls once,
 * through one helper for each region, and keeps those that change later in fields. Texts that
 * depend on the captain start empty and are filled by Refresh. ShowLoot can run again at any time
 * after Build: it throws the rows away and makes them anew from the loot list.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Harbour;

/// Left the cauldron and what is thrown in, right what came out.
public sealed partial class CauldronWindow
{
    /// <summary>
    /// ShowLoot sizes the scrolled content by this height and Row places by it, so both have to use
    /// the same one.
    /// </summary>
    const float RowHeight = 46,
        CardWidth = 540,
        DroppedWidth = 150;

    static readonly Colour gold = new(1, 0.84f, 0.3f),
        quoteInk = new(0.85f, 0.78f, 0.6f),
        closed = new(0.55f, 0.52f, 0.47f),
        rowFill = new(0.09f, 0.2f, 0.13f, 0.6f);
    static readonly Colour abyss = new(0.035f, 0.085f, 0.075f, 0.97f);

    /// <summary>
    /// These fields are null until Build has run; Say, ShowAmounts and ShowLoot use them without a
    /// check.
    /// </summary>
    CauldronBrew brew = null!;
    Label status = null!,
        flasks = null!,
        amountText = null!,
        lootEmpty = null!;
    Image ritualFace = null!;
    Button ritualButton = null!;
    SceneObject amounts = null!;
    ScrollView list = null!;

    protected override void Build()
    {
        if (Root.Find("Dim") is { } dim)
            dim.Add<HudPointer>().Click = Hide;
        if (Plate.Object.Get<Image>() is { } plate)
            plate.Colour = abyss;
        brew = new CauldronBrew(Plate.Object, new(-310, 30));
        Heading("Zedevi's Cauldrons", 40);
        Tabs();
        Keeper();
        Purse();
        Loot();
        status = UiKit.Note(Plate.Object, "", LoginChrome.Body, 21, cream, new(CardWidth, 54), TextPlace.Middle);
        status.Rect.Position = new(340, -334);
        Amounts();
    }

    void Tabs()
    {
        // The click does nothing, because this cauldron is the one the window shows.
        var aruba = UiKit.Button(Plate.Object, "Btn_Aruba", "Cauldron of Aruba", UiStyle.Kind.Selected, new(320, 50), static () => { }, 21);
        aruba.Rect.Tie(0, 1, new(40, -92));
        // The other one has never been lit.
        var saba = Image.Make("Btn_Saba", Plate.Object, null, Colour.White, new(320, 50));
        UiStyle.Button(saba, UiStyle.Kind.Normal, 12);
        // Has to follow the styling, as it fades the colour the image has by then.
        saba.Colour = saba.Colour.Faded(0.3f);
        saba.Rect.Tie(0, 1, new(372, -92));
        UiKit.Text(saba.Object, "Cauldron of Saba", LoginChrome.Heading, 21, closed, new(300, 44), TextPlace.Middle);
    }

    void Keeper()
    {
        UiKit.Picture(Plate.Object, "Zedevi", HudArt.Get("zedevi_dozo"), new(104)).Rect.Position = new(-558, -234);
        var quote = UiKit.Note(
            Plate.Object,
            "Zedevi Dozo: \"Feed the cauldron, captain. Every flask brings a gift of the deep.\"",
            LoginChrome.Italic,
            22,
            quoteInk,
            new(500, 84),
            TextPlace.MiddleLeft
        );
        quote.Rect.Position = new(-236, -234);
    }

    void Purse()
    {
        UiKit.Picture(Plate.Object, "Flask", HudArt.Get("mojo_flask"), new(60)).Rect.Position = new(-582, -328);
        UiKit.Text(Plate.Object, "Mojo Flasks", LoginChrome.Body, 17, cream, new(150, 24)).Rect.Position = new(-470, -306);
        flasks = UiKit.Words(Plate.Object, "", LoginChrome.Heading, 28, mojoGreen, new(150, 36));
        flasks.Rect.Position = new(-470, -336);
        // The handler reads the amounts field at the click, so it may be set up here although
        // Amounts fills that field later.
        var choose = UiKit.Button(Plate.Object, "Btn_Amount", "", UiStyle.Kind.Normal, new(DroppedWidth, 64), () =>
            ShowAmounts(!amounts.Active)
        );
        choose.Rect.Position = new(-316, -328);
        amountText = UiKit.Words(
            choose.Object,
            "",
            LoginChrome.Heading,
            22,
            UiStyle.ButtonText,
            new(DroppedWidth - 12, 60),
            TextPlace.Middle
        );
        ritualButton = UiKit.Button(Plate.Object, "Btn_Ritual", "Start the ritual", UiStyle.Kind.Primary, new(280, 64), StartRitual, 22);
        ritualButton.Rect.Position = new(-90, -328);
        // The button's own image, kept so that Refresh can tint it apart from whether the button
        // can be pressed.
        ritualFace = ritualButton.Object.Get<Image>()!;
    }

    void Amounts()
    {
        const float Step = 58;
        var choices = CauldronCatalog.Amounts;
        // Each choice takes 58, of which its button fills 52. Four choices would make a plate 240
        // high, with 7 left free above the first button and below the last.
        var plate = Image.Make("Amounts", Plate.Object, null, Colour.White, new(DroppedWidth + 8, Step * choices.Length + 8));
        // The plate takes clicks itself, so one that lands between two buttons does not go through
        // to what lies beneath.
        plate.IsTarget = true;
        UiStyle.Window(plate, 12);
        // Puts the lower edge at -290, just above the amount button, whose top is at -296 + 0, so
        // the list opens upwards whatever its length.
        plate.Rect.Position = new(-316, -290 + plate.Rect.Height / 2);
        amounts = plate.Object;
        for (var i = 0; i < choices.Length; i++)
        {
            // A copy for each round: the handler runs long after the loop, when i itself is
            // already past the last choice.
            var choice = choices[i];
            var row = UiKit.Button(amounts, "Btn_" + choice, "", UiStyle.Kind.Normal, new(DroppedWidth - 4, Step - 6), () =>
                Choose(choice)
            );
            row.Rect.Tie(0.5f, 1, new(0, -7 - i * Step));
            UiKit.Words(
                row.Object,
                $"{choice:N0}",
                LoginChrome.Heading,
                21,
                UiStyle.ButtonText,
                new(DroppedWidth - 20, Step - 8),
                TextPlace.Middle
            );
        }
    }

    void ShowAmounts(bool isDue) => amounts.Active = isDue;

    void Loot()
    {
        var card = Image.Make("Loot", Plate.Object, null, Colour.White, new(CardWidth, 560), new(340, -12));
        UiStyle.Card(card, 14);
        UiKit.Text(card.Object, "Loot", LoginChrome.Heading, 32, gold, new(300, 44)).Rect.Tie(0, 1, new(24, -14));
        UiKit
            .Button(card.Object, "Btn_Clear", "Clear list", UiStyle.Kind.Normal, new(190, 46), ClearLoot, 18)
            .Rect.Tie(1, 1, new(-20, -14));
        list = UiKit.List(card.Object, "List", new(CardWidth - 40, 470));
        list.Rect.Tie(0.5f, 0, new(0, 16));
        lootEmpty = UiKit.Note(
            card.Object,
            "The cauldron's gifts appear here.",
            LoginChrome.Italic,
            22,
            quoteInk,
            new(420, 60),
            TextPlace.Middle
        );
    }

    void ShowLoot()
    {
        // Works on a copy of the children, since destroying a row may change the collection being
        // walked.
        foreach (var row in list.Content!.Object.Children.ToArray())
            row.Destroy();
        for (var i = 0; i < loot.Count; i++)
            Row(loot[i], i);
        // Three gifts make 138. An empty list still gets a height of 1, not 0.
        list.Content.Size = new(list.Content.Size.X, Math.Max(1, loot.Count * RowHeight));
        lootEmpty.Object.Active = loot.Count == 0;
    }

    /// <summary>
    /// Puts one gift at its place from the top: number 2 begins 92 down. The image is 4 lower than
    /// the step, which leaves the gap between rows.
    /// </summary>
    void Row(Gift gift, int number)
    {
        var width = list.Content!.Size.X;
        var row = Image.Make("Row", list.Content.Object, null, rowFill, new(width, RowHeight - 4));
        row.Radius = 8;
        row.Rect.Tie(0, 1, new(0, -number * RowHeight));
        UiKit.Picture(row.Object, "Icon", HudArt.Legacy(gift.Icon), new(36)).Rect.Pin(0, 0.5f, new(24, 0));
        // The label runs from 50 to 110 short of the right edge, and the count begins 106 short of
        // it, so a long label cannot run under the number.
        UiKit
            .Note(row.Object, gift.Label, LoginChrome.Body, 20, cream, new(width - 160, RowHeight - 6), TextPlace.MiddleLeft)
            .Rect.Tie(0, 0.5f, new(50, 0));
        // The unit is read from the end of the label, with exact case: a label ending in "(days)"
        // with amount 30 shows "30 d", and one with other wording shows the bare number.
        var isDays = gift.Label.EndsWith("(days)", StringComparison.Ordinal);
        var count = isDays ? L10n.F("{0:N0} d", gift.Amount) : $"{gift.Amount:N0}";
        UiKit.Words(row.Object, count, LoginChrome.Heading, 22, gold, new(92, 36), TextPlace.MiddleRight).Rect.Tie(1, 0.5f, new(-14, 0));
    }
}
