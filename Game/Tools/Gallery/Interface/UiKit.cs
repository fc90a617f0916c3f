/*
 * Puts samples of the interface's building blocks on one large window, with the styles, fonts and
 * catalogs that the game itself uses. Build makes the window, then has Card make a titled panel
 * for each subject and passes its object to the method that fills it. Places inside a card count
 * from its centre, with y upwards, so a card can be moved without touching its content. Rows are
 * set at fixed distances and do not adapt when an enum, a catalog or the key list grows.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.UI;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Tools;

/// The shared look of the game's windows: buttons, panels, bars, fonts, medals, and the list of keys.
[Order(75)]
sealed class UiKit : GalleryPage
{
    static readonly Colour paper = new(0.93f, 0.89f, 0.80f),
        dim = new(0.62f, 0.65f, 0.71f);

    public override void Build(Stage stage)
    {
        stage.Look(Vector3.Zero, 25, 52, 140);
        var canvas = Canvas.Make("UiKit", 10, stage.Root);
        canvas.FollowsInterfaceScale = false; // the whole page is to be seen
        var window = Image.Make("Window", canvas.Object, null, Colour.White, new Vector2(1800, 1000));
        UiStyle.Window(window, 18);
        var on = window.Object;
        LoginChrome.MakeText(on, "Captain's ledger", LoginChrome.Heading, 44, LoginChrome.Gold, new Vector2(0, 455));
        Buttons(Card(on, "Buttons", new(-590, 270), new(580, 270)));
        Fonts(Card(on, "Fonts", new(-590, -15), new(580, 270)));
        Bars(Card(on, "Bars", new(-590, -300), new(580, 270)));
        Medals(Card(on, "Pirate rank", new(0, -15), new(560, 840)));
        Keys(Card(on, "Key bindings", new(590, -15), new(580, 840)));
    }

    /// <summary>
    /// Returns the object that the content hangs on. The heading's middle is 26 below the upper
    /// edge, at y = 109 in a card 270 high, so content has to start lower.
    /// </summary>
    static SceneObject Card(SceneObject window, string name, Vector2 at, Vector2 size)
    {
        var card = Image.Make(name, window, null, Colour.White, size, at);
        UiStyle.Card(card, 12);
        var heading = HudArt.Txt(card.Object, name, LoginChrome.Heading, 22, LoginChrome.Gold, TextPlace.MiddleLeft, new(size.X - 40, 30));
        heading.Rect.Position = new Vector2(0, size.Y / 2 - 26);
        return card.Object;
    }

    static void Buttons(SceneObject card)
    {
        // One column for each kind and one row for each state: at rest, pointed at, pressed. Four
        // columns run from -207 to 207; a fifth would be at 345, past the card's edge at 290.
        foreach (var kind in Enum.GetValues<UiStyle.Kind>())
            for (var state = 0; state < 3; state++)
            {
                var face = HudArt.Img(card, "Button", null, Colour.White, new(126, 50));
                face.Rect.Position = new((int)kind * 138 - 207, 40 - state * 62);
                face.IsTarget = true;
                var button = face.Object.Add<Button>();
                UiStyle.Button(face, kind, 12);
                HudArt.Txt(face.Object, kind.ToString(), LoginChrome.Heading, 18, UiStyle.ButtonText, TextPlace.Middle, new(120, 40));
                // No pointer is at work here, so the handlers are called directly to bring the
                // button into its state.
                if (state == 1)
                    button.OnPointerEnter(new PointerEvent());
                if (state == 2)
                    button.OnPointerDown(new PointerEvent());
                TouchPad.Add(face.Rect, new(132, 88));
            }
    }

    static void Fonts(SceneObject card)
    {
        (string Name, Font Font)[] fonts =
        [
            ("Regular", UiFonts.Regular),
            ("SemiBold", UiFonts.SemiBold),
            ("Bold", UiFonts.Bold),
            ("Heading", LoginChrome.Heading),
            ("Body", LoginChrome.Body),
            ("Italic", LoginChrome.Italic),
        ];
        // Six lines end at y = -103. A seventh would be centred at -136, just past the card's
        // lower edge at -135.
        for (var i = 0; i < fonts.Length; i++)
        {
            var line = HudArt.Txt(card, "", fonts[i].Font, 22, paper, TextPlace.MiddleLeft, new(540, 30));
            // The line is made empty so that this is set before it gets any words.
            line.IsAsIs = true;
            // Digits with separators and Turkish, Greek and Portuguese letters show whether a font
            // has the signs it needs.
            line.Text = $"{fonts[i].Name}: {NumberStyle.Full(1234567)} · Şahin · Αλκυόνη · Ações";
            line.Rect.Position = new(0, 62 - i * 33);
        }
    }

    static void Bars(SceneObject card)
    {
        float[] hulls = [1, 0.72f, 0.45f, 0.2f];
        for (var i = 0; i < hulls.Length; i++)
        {
            // Each bar is 3 lower in height than the last, from 26 down to 17, to show the fill at
            // several sizes.
            var bar = new HudBar("Fill", card, HudBar.OfHull(hulls[i]), new(480, 26 - 3 * i), new(0, 62 - i * 40)) { Amount = hulls[i] };
            // The share is turned into points of a hull of 40,000: 0.45 gives 18,000.
            bar.Write(17).Write("{0:N0} / {1:N0}", hulls[i] * 40000, 40000);
        }
    }

    static void Medals(SceneObject card)
    {
        for (var rank = 1; rank <= RankCatalog.MaxRank; rank++)
        {
            // Ranks start at 1, so one is taken off before the place is worked out. Rank 7 is in
            // the second column of the second row, at (-106, 192).
            var at = new Vector2((rank - 1) % 5 * 106 - 212, 320 - (rank - 1) / 5 * 128);
            var medal = HudArt.Img(card, "Medal", RankMedal.Get(rank), Colour.White, new(84, 84));
            medal.Rect.Position = at;
            var number = HudArt.Txt(card, "", UiFonts.Regular, 17, dim, TextPlace.Middle, new(60, 20));
            number.Write($"{rank}");
            number.Rect.Position = at - new Vector2(0, 54);
        }
    }

    static void Keys(SceneObject card)
    {
        // Defaults gives the order and the captions, while the key's name comes from
        // KeyBindings.Label. At 25.5 a row, 30 rows fit into the card; the next would reach below
        // its edge.
        for (var i = 0; i < KeyBindings.Defaults.Length; i++)
        {
            var (action, caption, _) = KeyBindings.Defaults[i];
            var y = 352 - i * 25.5f;
            HudArt.Txt(card, caption, LoginChrome.Body, 21, paper, TextPlace.MiddleLeft, new(400, 26)).Rect.Position = new(-70, y);
            var key = HudArt.Txt(card, "", UiFonts.SemiBold, 19, UiStyle.ButtonText, TextPlace.Middle, new(100, 26));
            key.IsAsIs = true;
            key.Text = KeyBindings.Label(action);
            key.Rect.Position = new(215, y);
        }
    }
}
