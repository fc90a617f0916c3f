/*
 * Builds the shop's cards for goods and for ship designs, both on the frame that ShelfCard lays
 * out. For goods, shopAmt keeps the chosen amount by item key: the amount field and Step write it,
 * and AmountOf reads it for the price and the cart. A change shows only after a rebuild, which
 * Step calls itself and Field does when typing ends. For designs, ShipCard picks one foot by
 * ownership, kind and unlocking, and its buttons send an Order.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The cards on the shop's shelves.
public sealed partial class CaptainsLedgerWindow
{
    static readonly Colour badge = new(0.12f, 0.45f, 0.38f, 0.95f),
        badgeText = new(0.85f, 1, 0.92f),
        locked = new(0.95f, 0.82f, 0.5f);

    /// What was chosen on a card; else it proposes its first pack.
    internal readonly Dictionary<string, long> shopAmt = [];

    /// <summary>
    /// A stored amount is cut to the limit on every read: 500 with a limit of 200 gives 200. The
    /// limit must be at least 1, or Clamp throws, and an item without a stored amount needs at
    /// least one pack.
    /// </summary>
    long AmountOf(ShopItem item) => shopAmt.TryGetValue(item.Key, out var chosen) ? Math.Clamp(chosen, 1, item.MaxUnits) : item.Packs[0];

    void ShopCard(Rect list, ShopItem item, float x, float y)
    {
        var (card, picture) = ShelfCard(list, "Card_" + item.Key, item.Name, item.Colour, x, y);
        Halo(picture.Rect, item.Colour.Faded(0.35f), 280, 200);
        Img(picture.Rect, item.Icon, Colour.White, 160, 160);
        Tip(picture, Told(item.Name, item.Desc));
        Hover(picture.Rect, 1.03f);
        picture.Object.Add<Button>().Clicked += () => OpenDetail(item.Key);
        // Mounted wins over owned, so a card wears one badge at most.
        if (item.Mounted >= 1)
            Badge(picture.Rect, L10n.F("{0} {1}", item.Mounted, L10n.T(item.Sail != null ? "HOISTED" : "MOUNTED")), 146);
        else if (item.Owned > 0)
            Badge(picture.Rect, L10n.T("OWNED") + " " + Short(item.Owned), 146);
        // Leaves before AmountOf is called, so an item that isn't sold needs no packs to be drawn.
        if (!item.Sold)
        {
            Label(card, "not sold", Italic, 17, Muted, 0, -74, 280, TextPlace.Middle);
            Note(card, item.Source, Italic, 15, Muted, 0, -112, 280, 50);
            return;
        }
        var units = AmountOf(item);
        Img(card, Coin(item.Cur), Colour.White, 26, 26, -130, -68);
        Label(card, L10n.F("{0:N0}  for {1:N0}", item.UnitPrice(units), units), Heading, 17, Foam, 20, -68, 262);
        Label(card, "Amount", Body, 16, Muted, -108, -104, 76);
        Btn(card, "<", 36, 34, -48, -104, () => Step(item, -1), size: 16);
        // This only stores the amount; Field then rebuilds the page, which renews the price. An
        // empty or zero entry stores nothing, so the rebuild brings the old amount back.
        AmountField(card, "Amount_" + item.Key, units, 38, -104, 116, item.MaxUnits, amount => shopAmt[item.Key] = amount);
        Btn(card, ">", 36, 34, 124, -104, () => Step(item, 1), size: 16);
        // The amount is read again at the click instead of using `units`, so one stored since the
        // card was drawn counts.
        Btn(
            card,
            "Add to cart",
            290,
            40,
            0,
            -144,
            () => AddToCart(item.Key, AmountOf(item), item.Name),
            size: 18,
            kind: UiStyle.Kind.Primary
        );
    }

    /// To the next pack; from the last to the first.
    void Step(ShopItem item, int way)
    {
        var now = AmountOf(item);
        // Relies on packs in rising order. With packs of 10, 50 and 100 and a typed 25, forward
        // gives 50 and back gives 10; from 100 forward nothing is left, so the default below wraps
        // round to 10.
        var packs = way > 0 ? item.Packs.Where(pack => pack > now) : item.Packs.Where(pack => pack < now).Reverse();
        shopAmt[item.Key] = packs.FirstOrDefault(way > 0 ? item.Packs[0] : item.Packs[^1]);
        Click();
        Rebuild();
    }

    void ShipCard(Rect list, DesignDef design, ProfileData p, float x, float y)
    {
        var colour = KindColour(design);
        var (card, picture) = ShelfCard(list, "Ship_" + design.Id, design.Name, colour, x, y);
        Halo(picture.Rect, colour.Faded(0.3f), 280, 200);
        Img(picture.Rect, DesignSprite(design.Id), Colour.White, CardW - 30, 170);
        Tip(picture, DesignTip(design, p));
        var (isOwned, isSailed) = (DesignCatalog.Owned(p, design.Id), p.activeDesign == design.Id);
        if (isOwned)
            Badge(picture.Rect, L10n.T(isSailed ? "SAILING" : "OWNED"), 96);

        // A design with a hull total shows that figure alone; otherwise its hit points are shown
        // as an addition.
        var hull =
            design.HullTotal > 0 ? L10n.F("Hull {0:N0}", design.HullTotal)
            : design.Hp > 0 ? L10n.F("Hull +{0:N0}", design.Hp)
            : "";
        // A captain below the design's level sees the bonus he would have on unlocking it: at
        // elite 3, a design of level 10 is asked for 10; at elite 14, for 14.
        var bonus = design.DamageBonus(Math.Max(p.eliteLevel, design.EliteLevel));
        var damage = bonus > 0 ? L10n.F("  ·  damage +{0:0.#}%", 100 * bonus) : "";
        Label(card, hull + damage is { Length: > 0 } told ? told : "Base design", Body, 16, Foam, 0, -72, 290, TextPlace.Middle);

        // The first match decides the foot. Ownership comes first, so an admin or event design the
        // captain owns can still be sailed; kind comes before unlocking, so one he doesn't own
        // never shows a price.
        if (isSailed && isOwned)
            Told("Sailing now", Good);
        else if (isOwned)
            Btn(card, "Sail this design", 290, 40, 0, -140, () => Order(ShopOp.EquipDesign, design.Id), kind: UiStyle.Kind.Primary);
        else if (design.Kind == DesignKind.Admin)
            Told("Admin fleet", Muted);
        else if (design.Kind == DesignKind.Event)
            Told("Won in events, never sold", Muted);
        else if (DesignCatalog.Unlocked(p, design))
        {
            Img(card, Coin(design.Currency), Colour.White, 26, 26, -50, -104);
            Label(card, design.Price < 1 ? "free" : Short((long)design.Price), Heading, 18, Foam, 40, -104, 140);
            Btn(
                card,
                design.Price > 0 ? "Buy" : "Take",
                290,
                40,
                0,
                -140,
                () => Order(ShopOp.BuyDesign, design.Id),
                kind: UiStyle.Kind.Primary
            );
        }
        else
            Told(L10n.F("Unlocks at elite level {0}", design.EliteLevel), locked);

        // Within ShipCard this hides the Told that ShopCard uses for its tip. It writes about
        // where the button would be, so a card gets one or the other.
        void Told(string text, Colour tint) => Label(card, text, Italic, 18, tint, 0, -132, 290, TextPlace.Middle);
    }

    (Rect Card, Image Picture) ShelfCard(Rect list, string name, string title, Colour colour, float x, float y)
    {
        var card = Card(list, name, CardW, CardH);
        Corner(card.Rect, x, y);
        // Leaves a margin of 9 at the top and sides. The picture follows the card's upper edge
        // while the texts count from its middle, so changing CardH shifts them apart or together.
        var picture = Fill(card.Rect, "Picture", new(0.04f, 0.06f, 0.08f, 0.92f), CardW - 18, 178, 0, CardH / 2 - 98);
        (picture.IsTarget, picture.Radius) = (true, 8);
        Label(card.Rect, title, Heading, title.Length >= 25 ? 17 : 20, colour, 0, -36, CardW - 24, TextPlace.Middle);
        return (card.Rect, picture);
    }

    /// At the picture's foot: a gun wears its number and its sign higher up.
    static void Badge(Rect picture, string text, float width)
    {
        // The picture is 178 high, so its foot is at -89; the plate reaches from -69 to -93 and
        // hangs 4 over the edge.
        var plate = Fill(picture, "Badge", badge, width, 24, 0, -81);
        plate.Radius = 6;
        Label(plate.Rect, text, Heading, 13, badgeText, 0, 0, width - 8, TextPlace.Middle);
    }

    static Colour KindColour(DesignDef design) =>
        design.Kind switch
        {
            DesignKind.Event => Purple,
            DesignKind.Admin => Spectral,
            _ => Teal,
        };
}
