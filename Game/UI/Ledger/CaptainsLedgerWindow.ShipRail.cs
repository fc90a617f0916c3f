/*
 * Builds the scrolling row of hull cards in the dock, grouped by kind, and remembers its scroll
 * position between builds. KeepRail saves the position and lets go of the old parts; BuildDockRail
 * then lays out the cards, headings and elite track and scrolls back, or centres the chosen hull.
 * A click on a card sets selectedDesign and rebuilds the page. DesignListed decides which hulls
 * are shown, here and in the shop.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// All hulls in a row, by kind.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// TokenStep is a card's width plus a gap of 14. After a card is placed, x is already one step
    /// on, so the right edge of the last card is x - TokenStep + TokenWide.
    /// </summary>
    const float TokenWide = 176,
        TokenHigh = 150,
        TokenStep = 190,
        RailStart = 30,
        KindGap = 54,
        TokenTop = -62,
        Lift = 12;

    /// <summary>
    /// Section is formatted with the captain's elite level, Badge with the design's.
    /// </summary>
    readonly record struct KindLook(DesignKind Kind, Colour Colour, string Section, string Badge);

    /// In the order in which an admin sees them.
    // csharpier-ignore
    static readonly KindLook[] kinds =
    [
        new(DesignKind.Admin, Spectral, "ADMIN FLEET",   "ADMIN"),
        new(DesignKind.Elite, Teal,     "ELITE  1 - 26   ·   YOU: ELITE {0}", "ELITE {0}"),
        new(DesignKind.Event, Purple,   "EVENT DESIGNS", "EVENT"),
    ];

    static readonly Colour lockedPicture = new(0.55f, 0.55f, 0.6f),
        chosenLight = new(1, 0.85f, 0.45f, 0.6f),
        track = new(0.3f, 0.32f, 0.34f, 0.9f);
    static readonly Colour sailedCard = new(0.05f, 0.16f, 0.1f, 0.82f),
        chosenCard = new(0.2f, 0.14f, 0.05f, 0.88f),
        plainCard = new(0.03f, 0.06f, 0.1f, 0.72f);

    ScrollView? rail;
    /// <summary>
    /// The scroll position as a fraction of the hidden width; below 0 means that none has been
    /// saved yet.
    /// </summary>
    float railAt = -1;
    /// <summary>
    /// Makes the next build centre the chosen hull instead of returning to railAt. That build
    /// clears it.
    /// </summary>
    bool railFollows = true;

    /// <summary>
    /// A kind without an entry in the table would give an empty look with null texts, so a new kind
    /// needs its own row there.
    /// </summary>
    static KindLook LookOf(DesignKind kind) => Array.Find(kinds, look => look.Kind == kind);

    internal static bool DesignListed(ProfileData p, DesignDef design) =>
        design.Kind == DesignKind.Elite || AdminCatalog.IsAdmin(p) || DesignCatalog.Owned(p, design.Id);

    /// The listed hulls, kind by kind.
    internal static IEnumerable<DesignDef> RailOrder(ProfileData p) =>
        kinds.SelectMany(look => DesignCatalog.All.Where(design => design.Kind == look.Kind && DesignListed(p, design)));

    /// The rail comes back to where it was, also after another page.
    void KeepRail()
    {
        // The position has to be read before the reference is dropped below.
        if (rail)
            railAt = rail.Horizontal;
        rail = null;
        shipPlate = null;
        slip = null;
        hull = null;
        hullShade = null;
        hullHint = null;
    }

    void BuildDockRail(ProfileData p)
    {
        var view = Fill(EnsureDock(), "Rail", Colour.Clear, 0, RailHigh);
        view.IsTarget = true;
        view.Object.Add<SoftClip>().Softness = new(40, 0);
        (view.Rect.AnchorMin, view.Rect.AnchorMax, view.Rect.Pivot) = (default, new(1, 0), new(0.5f, 0));
        (view.Rect.Size, view.Rect.Position) = (new(-60, RailHigh), new(0, RailY));
        var list = Rect.Make("Designs", view.Object, new(100, RailHigh)).Tie(0, 0.5f, default);
        // If the chosen hull is not listed, chosenAt stays at the start of the rail.
        var (x, chosenAt) = (RailStart, RailStart);
        var headings = new List<(Rect Rect, float From, float To)>();
        foreach (var look in kinds)
        {
            var start = x;
            foreach (var design in DesignCatalog.All)
            {
                if (design.Kind != look.Kind || !DesignListed(p, design))
                    continue;
                if (design.Id == selectedDesign)
                    chosenAt = x;
                Token(list, design, p, x);
                x += TokenStep;
            }
            // A kind with no listed hull gets neither heading nor gap.
            if (x == start)
                continue;
            var colour = look.Kind == DesignKind.Elite ? GoldHi : look.Colour;
            var heading = Label(list, L10n.F(look.Section, p.eliteLevel), Heading, 18, colour, 0, 0, 620);
            Corner(heading.Rect, start, 0);
            Shadow(heading);
            // The heading may slide until its end meets the right edge of the last card. Two hulls
            // from 30 leave x at 410 and that edge at 396, so a heading 100 wide stops at 296.
            headings.Add((heading.Rect, start, x - TokenStep + TokenWide - heading.PreferredWidth));
            if (look.Kind == DesignKind.Elite)
                Track(list, p, start, x - TokenStep + TokenWide);
            x += KindGap;
        }
        list.Size = new(x, RailHigh);
        rail = view.Object.Add<ScrollView>();
        rail.Content = list;
        rail.View = view.Rect;
        rail.IsHorizontal = true;
        rail.IsVertical = false;
        rail.Sensitivity = 60;
        // When all hulls fit, nothing is hidden; the least value of 1 keeps the division below
        // from using zero or a negative width.
        var hidden = Math.Max(1, x - view.Rect.Width);
        // Brings the middle of the chosen card to the middle of the view. With x at 2000, a view
        // of 1000 and the card at 790, this gives (790 + 88 - 500) / 1000 = 0.378.
        rail.Horizontal = railFollows || railAt < 0 ? (chosenAt + TokenWide / 2 - view.Rect.Width / 2) / hidden : railAt;
        railFollows = false;
        rail.Scrolled += ShowHeadings;
        // Called once by hand, as a restored position needs its headings placed before the first
        // scroll.
        ShowHeadings();

        // A kind's name stays in sight as long as one of its hulls does.
        void ShowHeadings()
        {
            // With the list shifted to -400, a heading aims for 30 + 400 = 430, and one that may
            // slide from 30 to 296 stops at 296. The inner maximum covers headings wider than
            // their group, where Clamp would otherwise throw because its lower limit exceeds the
            // upper.
            foreach (var (heading, from, to) in headings)
                heading.Position = new(Math.Clamp(RailStart - list.Position.X, from, Math.Max(from, to)), 0);
        }
    }

    /// How far along the elite hulls the captain has come.
    void Track(Rect list, ProfileData p, float from, float to)
    {
        Strip(track, to - from);
        // Counts by level, not by ownership. The count is then used as a card position, which
        // relies on the catalog listing elite hulls by rising level: 3 reached gives 2 * 190 + 88
        // = 468, the middle of the third card.
        var reached = DesignCatalog.All.Count(design => design.Kind == DesignKind.Elite && design.EliteLevel <= p.eliteLevel);
        var middle = (reached - 1) * TokenStep + TokenWide / 2;
        Strip(Gold, middle);
        var badge = Img(list, Econ("badge_elite"), Colour.White, 34, 34);
        badge.Rect.Pin(0, 1, new(from + middle, -40));

        void Strip(Colour colour, float wide)
        {
            var strip = Fill(list, "Track", colour, wide, 6);
            strip.Radius = RoundedBar.Pill;
            Corner(strip.Rect, from, -37);
        }
    }

    void Token(Rect list, DesignDef design, ProfileData p, float x)
    {
        var (isChosen, isSailed, isOwned) = (design.Id == selectedDesign, design.Id == p.activeDesign, DesignCatalog.Owned(p, design.Id));
        var middle = new Vector2(x + TokenWide / 2, TokenTop - TokenHigh / 2 + (isChosen ? Lift : 0));
        if (isChosen)
            Img(list, Glow, chosenLight, 266, 230).Rect.Pin(0, 1, middle);
        var card = Fill(list, "Token_" + design.Id, Colour.White, TokenWide, TokenHigh);
        UiStyle.Card(card, 10);
        card.Rect.Pin(0, 1, middle);
        card.IsTarget = true;
        // The sailed colour wins over the chosen one; a hull that is both still shows the choice
        // by its border, glow and lift.
        card.Colour =
            isSailed ? sailedCard
            : isChosen ? chosenCard
            : plainCard;
        if (isChosen)
            (card.Border, card.BorderColour) = (2.5f, new(1, 0.84f, 0.36f));
        Img(card.Rect, DesignSprite(design.Id), isOwned ? Colour.White : lockedPicture, 160, 90, 0, 6);
        Shadow(Note(card.Rect, design.Name, Heading, 17, LookOf(design.Kind).Colour, 0, -56, TokenWide - 14, 36));
        var (badge, colour) = Badge(design, isSailed, isOwned);
        Shadow(Label(card.Rect, badge, Heading, 15, colour, 0, 61, TokenWide - 18, TextPlace.MiddleRight));
        var button = card.Object.Add<Button>();
        button.Clicked += () =>
        {
            // railFollows is left alone, so choosing a card does not ask the rebuilt rail to
            // centre on it.
            selectedDesign = design.Id;
            Click();
            Rebuild();
        };
        Hover(card.Rect, 1.05f);
        Tip(card, DesignTip(design, p));
    }

    /// <summary>
    /// Being sailed outranks being owned. Only the elite badge has a place for the level; the other
    /// texts ignore it.
    /// </summary>
    static (string Text, Colour Colour) Badge(DesignDef design, bool isSailed, bool isOwned)
    {
        if (isSailed)
            return ("SAILING", Good);
        if (isOwned)
            return (design.Kind == DesignKind.Admin ? "ADMIN" : "READY", GoldHi);
        return (L10n.F(LookOf(design.Kind).Badge, design.EliteLevel), Bad);
    }

    static string DesignTip(DesignDef design, ProfileData p)
    {
        var (lines, facts) = ($"<b>{L10n.T(design.Name)}</b>\n{PieceTranslator.Translate(design.Description)}", new List<string>());
        var bonus = 100 * design.DamageBonus(p.eliteLevel);
        if (bonus > 0)
            facts.Add(L10n.F("Damage +{0:0.#}%", bonus));
        // HullTotal is shown as a full figure and Hp as an addition. Only one appears, and
        // HullTotal comes first.
        if (design.HullTotal > 0)
            facts.Add(L10n.F("hull {0:N0}", design.HullTotal));
        else if (design.Hp > 0)
            facts.Add(L10n.F("hull +{0:N0}", design.Hp));
        if (facts.Count > 0)
            lines += "\n" + string.Join("  ·  ", facts);
        if (design.Kind == DesignKind.Elite && design.EliteLevel > p.eliteLevel)
            lines += "\n" + L10n.F("Unlocks at elite level {0}", design.EliteLevel);
        return lines;
    }
}
