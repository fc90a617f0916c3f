/*
 * Builds a specimen sheet of the three typefaces. Fonts first registers icons for signs in
 * Font.Signs, then writes one column per typeface: plain lines, outlined lines, the alphabet and
 * the signs, with y moving down as it goes. Places fills the foot of the window with samples of
 * alignment, wrapping and tags.
 */
namespace Harrowdeep.Tools;

/// The three typefaces at the sizes in use, with all letters of the game's languages.
static partial class InterfacePages
{
    const string Alphabet = "AaBbCc ÇçĞğİıÖöŞşÜü ÁáÂâÃãÉéÊêÍíÑñÓóÔôÕõÚú¿¡ ΑαΒβΓγΔδΕέΖζΗήΘθΙίΪϊΚκΛλΜμΝνΞξΟόΠπΡρΣσςΤτΥύΦφΧχΨψΩώ ßŁłŻżŘřŠš";
    const string Signs = "· … – — × → ← › ‹ • ● ✓ ☰ ⚔ ⚓ ∞ − ÷ ≈ 🔒 ➤ ₺ € № °";

    const string Sentence =
        "The <b>harbour master</b> pays <color=#ffd96a>1 250 gold</color> for <i>every</i> pirate "
        + "that you sink between the reefs and the open sea.";
    /// <summary>
    /// Ends with cases that look like tags but must stay readable as text: a bare less-than sign,
    /// an unknown name and a tag that is never closed.
    /// </summary>
    const string Tags =
        "<b>Bold</b>, <i>slanted</i>, <b><i>both</i></b>, <color=orange>orange</color>, "
        + "<color=#8fd08a80>half clear</color>, and what is no tag: 1 < 2, <captain>, a <b";

    public static SceneObject Fonts()
    {
        (char Sign, string Icon)[] signs =
        [
            ('⚓', "anchor"),
            ('⚔', "crossed-swords"),
            ('☰', "hamburger-menu"),
            ('➤', "play-button"),
            ('●', "plain-circle"),
            ('✓', "check-mark"),
        ];
        // Done before any text is written, so that the labels below find the icons. A sign whose
        // icon cannot be found is skipped. Font.Signs is static, so the entries are not confined
        // to this page.
        foreach (var (sign, icon) in signs)
            if (Icon(icon) is { } drawn)
                Font.Signs[sign] = drawn;
        if (Icon("padlock") is { } padlock)
            Font.Signs[char.ConvertToUtf32("🔒", 0)] = padlock;
        var root = Canvas.Make("Fonts", 10).Object;
        var window = Panel(root, "Window", new(0.5f), default, new(1840, 1020), 0.97f).Object;
        Font[] fonts = [Title, Text, Sans];
        float[] sizes = [18, 22, 27, 33, 42, 54];
        for (var f = 0; f < 3; f++)
        {
            var x = 40 + f * 600;
            Write(window, fonts[f].Name, fonts[f], 30, gold, TextPlace.UpperLeft, new(0, 1), new(x, -24), new(560, 40));
            // Measured from the window's top and lowered by 1.4 times each size. The six plain
            // lines add up to 196, so the outlined ones start at -72 - 274.4 = -346.4.
            var y = -72f;
            foreach (var size in sizes)
            {
                // Larger sizes get shorter lines, to keep them within the column's 560.
                var line =
                    size > 30 ? "Αλκυόνη Şafak 1 250"
                    : size > 24 ? "Drowned Bastion, Çağrı! Ιωάννα"
                    : "Sink the Drowned Bastion, Çağrı! Ευχαριστώ";
                Write(window, line, fonts[f], size, paper, TextPlace.UpperLeft, new(0, 1), new(x, y), new(560, size * 1.4f));
                y -= size * 1.4f;
            }
            // The largest size is left out here. The outline grows with the letters: 2.125 at size
            // 18 and 3.625 at size 42.
            foreach (var size in sizes[..5])
            {
                Write(
                    window,
                    size > 40 ? "+1 204 Κρίσιμο!" : "Ysolde the Grey  3 120 / 4 000",
                    fonts[f],
                    size,
                    lightGold,
                    TextPlace.UpperLeft,
                    new(0, 1),
                    new(x, y),
                    new(560, size * 1.4f),
                    1 + size / 16
                );
                y -= size * 1.4f;
            }
            var letters = Write(window, Alphabet, fonts[f], 22, dim, TextPlace.UpperLeft, new(0, 1), new(x, y - 8), new(560, 140));
            letters.Wraps = true;
            Write(window, Signs, fonts[f], 24, paper, TextPlace.UpperLeft, new(0, 1), new(x, y - 134), new(560, 34));
        }
        Places(window);
        return root;
    }

    static void Places(SceneObject window)
    {
        // Nine boxes in three rows, one for each alignment. The cast relies on the TextPlace
        // values 0 to 8, so a change in that enum changes what is shown.
        for (var i = 0; i < 9; i++)
        {
            var box = Image.Make("Box", window, null, ink.Faded(0.5f), new(180, 76));
            box.Rect.Tie(0, 0, new(40 + i % 3 * 188, 196 - i / 3 * 84));
            (box.Border, box.BorderColour) = (1, darkGold);
            Write(
                box.Object,
                i % 2 == 0 ? "Two short\nlines" : "One line",
                Text,
                20,
                paper,
                (TextPlace)i,
                new(0.5f),
                default,
                new(172, 72)
            );
        }
        (string Name, Action<Label> Set)[] ways =
        [
            ("wraps", static l => l.Wraps = true),
            ("wraps and is cut off", static l => l.Wraps = l.Truncates = true),
            ("shrinks to fit", static l =>
            {
                l.Wraps = true;
                l.SmallestSize = 10;
            }),
            ("wide lines", static l =>
            {
                l.Wraps = true;
                l.LineSpacing = 1.3f;
            }),
        ];
        // Each box gets the same sentence at the same size and width, so that only the way of
        // fitting it differs. The captions stand at 262, the top edge of a box that starts at 150
        // and is 112 high.
        for (var i = 0; i < ways.Length; i++)
        {
            var box = Image.Make("Box", window, null, ink.Faded(0.5f), new(284, 112));
            box.Rect.Tie(0, 0, new(640 + i * 296, 150));
            (box.Border, box.BorderColour) = (1, darkGold);
            Write(
                window,
                ways[i].Name,
                Text,
                18,
                gold,
                TextPlace.UpperLeft,
                Vector2.Zero,
                new(644 + i * 296, 262),
                new(280, 24)
            ).IsSlanted = true;
            // The setting is applied to the finished label, which Write returns.
            ways[i].Set(Write(box.Object, Sentence, Text, 21, paper, TextPlace.UpperLeft, new(0.5f), default, new(272, 104)));
        }
        Write(window, Tags, Text, 24, paper, TextPlace.UpperLeft, Vector2.Zero, new(644, 20), new(1150, 90)).Wraps = true;
    }
}
