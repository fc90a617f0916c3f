/*
 * Draws the shop anew from a handful of fields: the view, the filters, the search text, the sort
 * order and the item whose details are open. BuildShop makes the screen first, then the row of
 * buttons, the filter column for the two list views, the view itself and last the details. View
 * buttons, toggles and checks change a field through Show or Filter, which then rebuild the page,
 * so no control has to update another. FitShopBody scales the body as a whole, which lets
 * everything inside use fixed coordinates.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;
using LabelText = Harrowdeep.Engine.Label;

namespace Harrowdeep.UI.Ledger;

/// The shop: a market that fills the screen, with shelves, ships, recommendations and a cart.
public sealed partial class CaptainsLedgerWindow
{
    internal enum ShopView
    {
        Items,
        Cart,
        Ships,
        Featured,
    }

    /// <summary>
    /// Size of the body before scaling, and how far its middle is lowered.
    /// </summary>
    const float ShopW = 1240,
        ShopH = 660,
        ShopDown = 63;

    static readonly string[] ShopSorts = ["Popularity", "Price", "Name"];

    /// <summary>
    /// Indices into ShopCatNames. An empty set counts as unfiltered.
    /// </summary>
    internal readonly HashSet<int> fCat = [];
    internal ShopView shopView = ShopView.Featured;
    internal string? shopDetail;
    bool fGold = true,
        fPearls = true,
        fOwned,
        fSale,
        fNotSold;
    /// <summary>
    /// Index into ShopSorts.
    /// </summary>
    int shopSort;
    string shopSearch = "";
    Rect? shopBody;
    /// <summary>
    /// One label for each purse, at the same index as in purses. A rebuild replaces them.
    /// </summary>
    readonly LabelText?[] shopPurses = new LabelText?[purses.Length];

    /// <summary>
    /// Both currencies are on by default, so switching one off counts as a filter, and so does any
    /// sort order but the first. Whatever is tested here has to be reset in ClearFilters, or the
    /// button to remove filters would not go away.
    /// </summary>
    bool IsFiltered => fCat.Count > 0 || !fGold || !fPearls || fOwned || fSale || fNotSold || shopSearch.Length > 0 || shopSort != 0;

    /// <summary>
    /// The number isn't checked: one outside ShopView ends in the default branch of BuildShop and
    /// shows the item list.
    /// </summary>
    public void DebugShopView(int view)
    {
        shopView = (ShopView)view;
        if (IsOpen)
            Rebuild();
    }

    void BuildShop(ProfileData p)
    {
        var items = ShopItems(p);
        var body = BuildShopScreen();
        ViewButton("Featured", ShopView.Featured, -560);
        ViewButton("Items", ShopView.Items, -436);
        ViewButton("Ships", ShopView.Ships, -312);
        ShopSearchField(body, -26, 298);
        // Sail slots are shown only while sails are the one category ticked; with none or several
        // it is the cannon slots.
        var isAboutSails = fCat.Count == 1 && fCat.Contains(SailShelf);
        var slots = isAboutSails
            ? L10n.F("Sail slots {0} / {1}", EconomyCatalog.SailsMounted(p), 4)
            : L10n.F("Cannon slots {0} / {1}", EconomyCatalog.Equipped(p), EconomyCatalog.CannonSlots(p));
        Label(body, slots, Heading, 17, GoldHi, 318, 298, 240, TextPlace.MiddleRight);
        Btn(body, L10n.F("Cart  ({0})", cart.Count), 160, 40, 535, 298, () => Show(ShopView.Cart), shopView == ShopView.Cart);
        if (shopView is ShopView.Items or ShopView.Ships)
            ShopFilterColumn(body);
        switch (shopView)
        {
            case ShopView.Featured:
                ShopFeatured(body, p, items);
                break;
            case ShopView.Ships:
                ShipsOverview(body, p);
                break;
            case ShopView.Cart:
                ShopCart(body, p, items);
                break;
            default:
                ShopOverview(body, items);
                break;
        }
        // Built after the view, whichever that is, because the details can be open over each of
        // them.
        if (shopDetail != null)
            ShopDetail(body, p, items);

        void ViewButton(string name, ShopView view, float x) => Btn(body, name, 116, 40, x, 298, () => Show(view), shopView == view);
    }

    /// <summary>
    /// The old scroll position belonged to other contents, so it is reset before the page is built
    /// again.
    /// </summary>
    void Show(ShopView view)
    {
        shopView = view;
        scrollTo = 1;
        Click();
        Rebuild();
    }

    Rect BuildShopScreen()
    {
        Backdrop("shop_market", new(0.62f, 0.6f, 0.58f));
        DockBand(isTop: true, 170, new(0.02f, 0.02f, 0.03f, 0.6f));
        underNotice = DockTitle("Shop", pages[(int)Tab.Foundry].Line);
        // Counted from the right edge: the last purse gets number 0 and stands outermost, so they
        // read from left to right in the order of purses.
        for (var i = 0; i < purses.Length; i++)
            shopPurses[i] = ShopPurse(purses[i].Icon, purses.Length - 1 - i);
        DockClose("Leave the shop  (Esc)");
        shopBody = Rect.Make("ShopBody", EnsureDock().Object, new(ShopW, ShopH));
        var ground = Fill(shopBody, "Ground", UiStyle.WindowDepth.Faded(0.9f), ShopW + 24, 614, 0, -37);
        (ground.IsTarget, ground.Radius) = (true, 16);
        // Needs shopBody to be set and returns without effect otherwise.
        FitShopBody();
        DockNotice(1, new(0, -104), 620);
        return shopBody;
    }

    LabelText ShopPurse(string coin, int number)
    {
        var chip = Fill(EnsureDock(), "Purse", Colour.White, 210, 48);
        UiStyle.Button(chip, UiStyle.Kind.Normal, 12);
        // Each chip is 210 wide and they stand 222 apart, leaving a gap of 12: number 0 lies at
        // -222, number 1 at -444.
        chip.Rect.Pin(1, 1, new(-222 - 222 * number, -44));
        Img(chip.Rect, Econ(coin), Colour.White, 34, 34, -80);
        var text = Label(chip.Rect, "", Heading, 22, Foam, 16, 0, 140, TextPlace.MiddleRight);
        Shadow(text);
        return text;
    }

    /// As large as the screen lets it be.
    void FitShopBody()
    {
        if (!shopBody || !dock)
            return;
        var room = dock.Extent;
        // The tighter direction decides: on 1920 by 1080 it is min(1860 / 1240, 906 / 660) = 1.37.
        // There is no upper limit, but under 0.5 the body stays as it is and may reach beyond the
        // screen.
        shopBody.Scale = new(Math.Max(0.5f, Math.Min((room.X - 60) / ShopW, (room.Y - 174) / ShopH)));
        shopBody.Position = new(Aside, -ShopDown);
    }

    void ShopSearchField(Rect body, float x, float y)
    {
        var field = Field(body, "Search", shopSearch, "Search the shop...", 32, 420, 40, x, y, typed =>
        {
            // A report without a change must not reset the scrolling or switch the view.
            if (typed == shopSearch)
                return;
            shopSearch = typed;
            ShowFound();
        });
        // Entering leads to the results even if the text is still the same, such as from the cart.
        field.Entered += _ => ShowFound();
        // Beside the field, not on it: there a press would not end the typing, which then goes on after the page is drawn anew.
        if (shopSearch.Length > 0)
            Btn(body, "x", 34, 32, x + 188, y, () => Filter(() => shopSearch = ""), size: 15);

        // From the featured goods or the cart a search leads to the items; the ships view stays
        // where it is.
        void ShowFound()
        {
            scrollTo = 1;
            if (shopView != ShopView.Ships)
                shopView = ShopView.Items;
        }
    }

    void ShopFilterColumn(Rect body)
    {
        var column = Panel(body, 240, 600, -495, -30);
        Title("Filter", 278);
        Title("Sort", 246);
        Btn(
            column,
            L10n.T(ShopSorts[shopSort]) + "  >",
            210,
            34,
            0,
            214,
            () => Filter(() => shopSort = (shopSort + 1) % ShopSorts.Length),
            size: 16
        );
        Title("Currency", 178);
        CurToggle(column, "cur_gold", "Gold", fGold, -54, 144, () => fGold = !fGold);
        CurToggle(column, "cur_pearl", "Pearls", fPearls, 54, 144, () => fPearls = !fPearls);
        Title("Specials", 108);
        Check(column, "Owned", fOwned, 80, () => fOwned = !fOwned);
        // The right side is read before anything is assigned. Switching this on while "Not sold"
        // is on gives (true, true && false), so the other goes off; the next line does the same
        // the other way round. Both are never on together.
        Check(column, "For sale", fSale, 55, () => (fSale, fNotSold) = (!fSale, fNotSold && fSale));
        Check(column, "Not sold", fNotSold, 30, () => (fNotSold, fSale) = (!fNotSold, fSale && fNotSold));
        if (shopView != ShopView.Ships)
        {
            Title("Category", -4);
            for (var i = 0; i < ShopCatNames.Length; i++)
            {
                // A copy for each round. The lambda would otherwise share i, which stands at
                // ShopCatNames.Length once the loop is over.
                var shelf = i;
                Check(column, ShopCatNames[i], fCat.Contains(i), -32 - 25 * i, () =>
                {
                    // Remove says whether the shelf was there; if it wasn't, it is added, so each
                    // press flips it.
                    if (!fCat.Remove(shelf))
                        fCat.Add(shelf);
                });
            }
        }
        if (IsFiltered)
            Btn(column, "Remove filter", 210, 36, 0, -272, () => Filter(ClearFilters), size: 16, kind: UiStyle.Kind.Danger);

        void Title(string text, float y) => Label(column, text, Heading, 17, GoldHi, 0, y, 208);
    }

    void ClearFilters()
    {
        fCat.Clear();
        shopSearch = "";
        fGold = true;
        fPearls = true;
        fOwned = false;
        fSale = false;
        fNotSold = false;
        shopSort = 0;
    }

    /// <summary>
    /// The change has to come before Rebuild, as the page is drawn from the fields it alters.
    /// </summary>
    void Filter(Action change)
    {
        change();
        scrollTo = 1;
        Click();
        Rebuild();
    }

    void CurToggle(Rect parent, string icon, string label, bool isOn, float x, float y, Action toggle)
    {
        var button = Btn(parent, label, 100, 32, x, y, () => Filter(toggle), isOn, 15);
        // Relies on Btn putting its label first among the children. It is moved to the right and
        // narrowed to make room for the coin.
        var text = button.Object.Children[0].Rect!;
        (text.Position, text.Size) = (new(11, 0), new(68, 32));
        Img(button.Rect, Econ(icon), Colour.White.Faded(isOn ? 1 : 0.45f), 22, 22, -37);
        if (!isOn)
            Dull(button);
        Tip(button.Face!, Told(label, L10n.F("Show goods priced in {0}.", L10n.T(label.ToLowerInvariant()))));
    }

    void Check(Rect parent, string label, bool isOn, float y, Action toggle)
    {
        // The whole row takes the press, not just the box, and is invisible for that.
        var row = Fill(parent, "Check_" + label, Colour.Clear, 214, 24, 0, y);
        row.Object.Add<Button>().Clicked += () => Filter(toggle);
        // As high as the 25 between two rows, so the touch areas meet without overlapping.
        TouchPad.Add(row.Rect, new(214, 25));
        var box = Fill(row.Rect, "Box", new(0.06f, 0.05f, 0.04f, 0.95f), 20, 20, -96);
        (box.Border, box.BorderColour, box.Radius) = (1.5f, new(0.92f, 0.72f, 0.34f, 0.95f), 4);
        if (isOn)
            Fill(box.Rect, "Mark", new(1, 0.82f, 0.3f), 12, 12).Radius = 2;
        Label(row.Rect, label, Body, 17, isOn ? Foam : Muted, 14, 0, 184);
    }
}
