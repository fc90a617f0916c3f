/*
 * Fills the shop's pages: a grid of goods, a grid of ships and a featured page of event
 * ammunition, low stock and advice. The two grids filter and sort their entries and pass the
 * resulting array to Grid. Grid draws no card itself but stores fillShelves, which has to be run
 * once to show the first rows and again as the list scrolls. ShopFeatured instead draws a few
 * FeatureRow entries at once, from the goods list, the local ship and Recommended.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The shop's lists: all goods, all ships, and what this captain could use.
public sealed partial class CaptainsLedgerWindow
{
    const int CardsARow = 3;
    const float CardW = 314,
        CardH = 344,
        CardGap = 8;

    /// <summary>
    /// Makes the missing rows near the current scroll position. Each Grid call replaces it, so it
    /// serves the latest grid only.
    /// </summary>
    Action? fillShelves;

    /// <summary>
    /// An item must pass every test. An empty category set means all categories, and any currency
    /// but gold falls under fPearls. With fSale and fNotSold both on, nothing passes.
    /// </summary>
    bool ShopShown(ShopItem item) =>
        (fCat.Count == 0 || fCat.Contains(item.Cat))
        && (item.Cur == Currency.Gold ? fGold : fPearls)
        && (!fOwned || item.Owned > 0)
        && (!fSale || item.Sold)
        && (!fNotSold || !item.Sold)
        && (IsFound(item.Name) || IsFound(item.Desc));

    /// In the player's language too.
    bool IsFound(string text) =>
        shopSearch.Length == 0 || LanguageCase.Search(shopSearch) is var isFound && (isFound(text) || isFound(L10n.T(text)));

    void ShopOverview(Rect body, List<ShopItem> items)
    {
        Label(body, "Item Overview", Heading, 20, GoldHi, 125, 246, 940);
        var shown = items.Where(ShopShown);
        // The price sort groups by currency first, since gold and pearl amounts cannot be
        // compared, and needs at least one pack per item. In the default sort false comes before
        // true, so mounted goods lead.
        shown = shopSort switch
        {
            1 => shown.OrderBy(static item => item.Cur).ThenBy(static item => item.UnitPrice(item.Packs[0])),
            2 => shown.OrderBy(static item => L10n.T(item.Name), StringComparer.CurrentCultureIgnoreCase),
            _ => shown.OrderBy(static item => item.Mounted < 1).ThenBy(static item => item.Order),
        };
        Grid(body, [.. shown], "Nothing matches these filters.", ShopCard);
    }

    void ShipsOverview(Rect body, ProfileData p)
    {
        Label(body, "Ships", Heading, 20, GoldHi, 125, 246, 940);
        var shown = DesignCatalog.All.Where(design => IsShipShown(p, design));
        shown = shopSort switch
        {
            1 => shown.OrderBy(static design => design.Price),
            2 => shown.OrderBy(static design => L10n.T(design.Name), StringComparer.CurrentCultureIgnoreCase),
            _ => shown.OrderBy(static design => design.Kind).ThenBy(static design => design.EliteLevel),
        };
        Grid(body, [.. shown], "No ships match these filters.", (list, design, x, y) => ShipCard(list, design, p, x, y));
    }

    /// <summary>
    /// Only elite hulls with a price count as for sale. Hulls without a price pass the currency
    /// filter whatever it says, as they have no currency to judge by.
    /// </summary>
    bool IsShipShown(ProfileData p, DesignDef design)
    {
        var isForSale = design is { Kind: DesignKind.Elite, Price: > 0 };
        return DesignListed(p, design)
            && IsFound(design.Name)
            && (!fOwned || DesignCatalog.Owned(p, design.Id))
            && (!fSale || isForSale)
            && (!fNotSold || !isForSale)
            && (design.Price <= 0 || (design.Currency == Currency.Gold ? fGold : fPearls));
    }

    /// A page has many more cards than are ever looked at: a row is made once the list has come near it.
    void Grid<T>(Rect body, T[] shown, string none, Action<Rect, T, float, float> draw)
    {
        const float High = 548,
            RowHigh = CardH + CardGap;
        // A row takes 344 + 8 = 352, and 548 / 352 cuts down to 1, so 4 rows are kept ready: one
        // above the view and three from its top edge on.
        const int RowsNear = (int)(High / RowHigh) + 3;
        var list = Scroll(body, 976, High, 125, -46);
        // One flag per row, rounded up: 7 cards give 9 / 3 = 3 rows and a list height of 3 * 352 +
        // 12 = 1068.
        var isMade = new bool[(shown.Length + CardsARow - 1) / CardsARow];
        list.Size = new(list.Size.X, Math.Max(200, isMade.Length * RowHigh + 12));
        if (shown.Length == 0)
            Corner(Label(list, none, Italic, 20, Muted, 0, 0, 900, TextPlace.Middle).Rect, 30, -40);
        fillShelves = () =>
        {
            // Scrolled down by 800, the top row is 800 / 352 = 2, so rows 1 to 4 are looked at. At
            // the very top the result is held at 0.
            var first = Math.Max(0, (int)(list.Position.Y / RowHigh) - 1);
            for (var row = first; row < Math.Min(isMade.Length, first + RowsNear); row++)
            {
                // This may run many times while scrolling; without the flag the same cards would
                // be stacked again on each run.
                if (isMade[row])
                    continue;
                isMade[row] = true;
                // The last row can be short, so the end is also held to the number of cards. Index
                // 4 is drawn at 6 + 322 = 328 across and -6 - 352 = -358 down.
                for (var i = row * CardsARow; i < Math.Min(shown.Length, (row + 1) * CardsARow); i++)
                    draw(list, shown[i], 6 + i % CardsARow * (CardW + CardGap), -6 - row * RowHigh);
            }
        };
    }

    void ShopFeatured(Rect body, ProfileData p, List<ShopItem> items)
    {
        var ship = ShipLoadout.Local.OrNull();
        var left = Panel(body, 560, 560, -295, -40);
        var y = 192f;
        foreach (var id in LootTables.SeasonAmmo(NetSession.Current.Utc).Distinct())
        {
            // Rows stand at 192 and 114; the next would be at 36, so at most two are shown.
            // Ammunition that is not in the goods list takes no place.
            if (y < 100 || items.Find(item => item.Key == "g:" + id) is not { } item)
                continue;
            FeatureRow(left, item, "Event ammunition: drops from event ships this season", y);
            y -= 78;
        }
        // A y below 192 means that at least one event row was drawn. Otherwise the heading is left
        // out and "Running low" moves up to 256, the height that heading would have had.
        if (y < 192)
            Label(left, "This season", Heading, 22, GoldHi, 0, 256, 500);
        else
            y = 238;
        Label(left, "Running low", Heading, 22, GoldHi, 0, y + 18, 500);
        y -= 46;
        var first = y;
        // Lowest stock first. IsRunningLow is false without a ship or a loadout entry, so both are
        // present wherever they are used here.
        foreach (var item in items.Where(item => IsRunningLow(ship, item)).OrderBy(item => ship!.Count(item.Good!.Index)))
        {
            if (y < -230)
                break;
            FeatureRow(left, item, L10n.F("{0:N0} left in the hold", ship!.Count(item.Good!.Index)), y);
            y -= 78;
        }
        if (y == first)
            Label(left, "Nothing you use is running low.", Italic, 18, Muted, 0, first + 10, 500);

        var right = Panel(body, 560, 560, 295, -40);
        Label(right, "Recommended for your ship", Heading, 22, GoldHi, 0, 256, 500);
        y = 192;
        // Recommended yields its tips one by one, most pressing first, so leaving the loop when
        // the panel is full also spares working out the rest.
        foreach (var (key, why) in Recommended(p, items, ship))
        {
            if (y < -250)
                break;
            // Advice for goods that are not listed or not sold is passed over and leaves no gap.
            if (items.Find(item => item.Key == key) is not { Sold: true } item)
                continue;
            FeatureRow(right, item, why, y);
            y -= 78;
        }
    }

    /// <summary>
    /// At least one must be left, so goods that are absent or used up do not appear. Ammunition
    /// counts as low below 500 and other goods below 3: 499 rounds are listed, 500 are not.
    /// </summary>
    static bool IsRunningLow(ShipLoadout? ship, ShopItem item) =>
        ship
        && item is { Sold: true, Good: { } good }
        && !ship.IsUnlimited(good.Index)
        && ship.Count(good.Index) >= 1
        && ship.Count(good.Index) < (item.IsAmmo ? 500 : 3);

    /// <summary>
    /// The order of the yields is the order on the page. A missing ship only drops the tips that
    /// depend on one; the sail, cannon and last tips need none.
    /// </summary>
    IEnumerable<(string Key, string Why)> Recommended(ProfileData p, List<ShopItem> items, ShipLoadout? ship)
    {
        var sails = EconomyCatalog.SailSlots - EconomyCatalog.SailsMounted(p);
        if (sails > 0)
            yield return (
                p.pearls < 1600 ? "s:spirit" : "s:bermuda",
                L10n.F(sails == 1 ? "{0} sail slot empty: sails make you faster" : "{0} sail slots empty: sails make you faster", sails)
            );
        if (ship.OrNull()?.Get<ShipCannonBattery>() is { RepairGuns: > 0 } && Aboard("repair_ammo") + Aboard("repair_ammo_2") <= 99)
            yield return ("g:repair_ammo", "Your repair cannons need Repair Ammunition");
        if (ship.OrNull()?.Get<ShipHullHealth>() is { VpMax: > 0 } && Aboard("ogoun_amulet") + Aboard("agwe_amulet") == 0)
            yield return ("g:agwe_amulet", "Your Hexwright's shield: amulets refill it in a fight");
        var free = EconomyCatalog.CannonSlots(p) - EconomyCatalog.Equipped(p);
        var mounted = Broadside.Of(p, isRepair: false);
        // Looks for the dearest gold gun that is sold, is no repair gun, can be paid for in all
        // free slots and does not lower the broadside. With 4 free slots and 1000 gold, the price
        // may be 250 at most. No match gives null.
        var gun = EconomyCatalog
            .Cannons.Where(gun =>
                gun is { NotSold: false, Repair: false, Currency: Currency.Gold }
                && gun.Price * free <= p.gold
                && mounted.With(gun, 0, free).Strength >= mounted.Strength
            )
            .MaxBy(static gun => gun.Price);
        // With no free slot the cost above is 0 and any price would pass, so the slot count is
        // checked here.
        if (free > 0 && gun != null)
            yield return (
                "c:" + gun.Id,
                L10n.F(
                    free == 1
                        ? "{0} cannon slot free: the best gold gun you can fill them with"
                        : "{0} cannon slots free: the best gold gun you can fill them with",
                    free
                )
            );
        if (ship != null && Aboard("super_plates") + Aboard("bronze_plates") == 0)
            yield return ("g:super_plates", "Armour plates: 10 % less damage while switched on");
        // One round of any elite ammunition aboard is enough to drop this tip. Items on that shelf
        // must have a loadout entry.
        if (ship != null && !items.Exists(item => item.Cat == EliteAmmoShelf && ship.Count(item.Good!.Index) >= 1))
            yield return ("g:explosive", "Elite ammunition: big hits and double elite points");
        yield return ("g:thunder_rocket", "Skyfire: 575 damage when an NPC slips away");

        // Gives 0 when there is no ship, which looks the same as an empty hold; the tips that fire
        // on 0 therefore test for the ship or one of its parts as well.
        int Aboard(string id) => ship.OrNull()?.Count(LoadoutCatalog.IndexOf(id)) ?? 0;
    }

    void FeatureRow(Rect parent, ShopItem item, string why, float y)
    {
        var row = Card(parent, "Row_" + item.Key, 520, 72, 0, y);
        Tip(row, Told(item.Name, item.Desc));
        Img(row.Rect, item.Icon, Colour.White, 58, 58, -222);
        Label(row.Rect, item.Name, Heading, 18, item.Colour, -40, 15, 290);
        var reason = Note(row.Rect, why, Italic, 15, Muted, -40, -14, 290, 34, TextPlace.MiddleLeft);
        reason.SmallestSize = 12;
        // Event ammunition can be listed without being sold; such a row ends here, with no price
        // and no button.
        if (!item.Sold)
        {
            Label(row.Rect, "not sold", Italic, 16, Muted, 185, 0, 120, TextPlace.Middle);
            return;
        }
        // Sails are offered as enough packs for every slot, other goods as one smallest listed
        // first pack. The price is asked for that whole amount, and the same amount goes into the
        // cart.
        long units = item.Packs[0] * (item.Sail != null ? EconomyCatalog.SailSlots : 1),
            price = item.UnitPrice(units);
        Img(row.Rect, Coin(item.Cur), Colour.White, 22, 22, 138, 18);
        Label(row.Rect, Short(price), Heading, 16, Foam, 198, 18, 90);
        var add = Btn(
            row.Rect,
            L10n.F("Add {0:N0}", units),
            120,
            32,
            185,
            -14,
            () => AddToCart(item.Key, units, item.Name),
            size: 15,
            kind: UiStyle.Kind.Primary
        );
        Tip(add.Face!, L10n.F("<b>{0}</b>\n{1:N0} for {2:N0}", L10n.T(item.Name), units, price));
    }
}
