using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Ledger;

/// The book as one with tabs, for whoever switches that on before the window is made.
public sealed partial class CaptainsLedgerWindow
{
    // csharpier-ignore
    static readonly (Tab To, string Caption, string Icon)[] tabRow =
    [
        (Tab.Captain,   "Captain",     "badge_level"),
        (Tab.Ships,     "Elite Ships", "badge_elite"),
        (Tab.Foundry,   "Shop",        "cannon_pdr24"),
        (Tab.Decks,     "Decks",       "deck_gold"),
        (Tab.Chandlery, "Chandlery",   "ammo_chain"),
    ];

    readonly List<(Tab To, Image Back, Label Text)> tabs = [];

    /// Every page stands for itself, under its own title. Otherwise a row of tabs leads from one to the other.
    public static bool SinglePages { get; set; } = true;

    /// What the row of tabs would take of the book's height.
    static float Band => SinglePages ? 50 : 0;

    void MakeTabs()
    {
        var row = Rect.Make("Tabs", plate.Object, new(1230, 52), new(0, 276));
        for (var i = 0; i < tabRow.Length; i++)
        {
            var (to, caption, icon) = tabRow[i];
            var entry = Fill(row, "Tab_" + caption, Colour.Clear, 236, 52, 248 * i - 496);
            entry.Object.Add<Button>().Clicked += () => Turn(to);
            Hover(entry.Rect, 1.04f);
            var back = Board(entry.Rect, 236, 52, 0, 0, 1.4f);
            Img(entry.Rect, Econ(icon), Colour.White, 38, 38, -88);
            tabs.Add((to, back, Label(entry.Rect, "", Heading, 20, Muted, 22, 0, 180, TextPlace.Middle)));
        }
    }

    void MarkTab()
    {
        for (var i = 0; i < tabs.Count; i++)
        {
            var (to, back, text) = tabs[i];
            text.Text = L10n.T(tabRow[i].Caption) + (pages[(int)to].Key is { } key ? $"  [{KeyBindings.Label(key)}]" : "");
            text.Colour = to == tab ? GoldHi : Muted;
            back.Colour = to == tab ? new(1, 0.9f, 0.62f) : new(0.62f, 0.68f, 0.74f, 0.9f);
        }
    }
}
