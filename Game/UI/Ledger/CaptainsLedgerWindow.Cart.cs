/*
 * Keeps the basket as pairs of key and units, draws it with its bill and turns it into orders.
 * Goods come in through AddToCart, and the controls of a row change them through SetLine. ShopCart
 * draws the lines that Goods finds still sold, with Bill beside them. CheckOut sends the orders
 * but leaves their lines in the cart; TakeFromCart subtracts an order once it is answered, and
 * LeaveCart goes back to the items when no cart order is under way.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The cart, its bill and the check-out.
public sealed partial class CaptainsLedgerWindow
{
    /// A line for each key, in the order in which they were added.
    internal readonly List<(string Key, long Units)> cart = [];

    /// <summary>
    /// Cart orders carry the key of their line in Line; an order with an empty Line does not count.
    /// </summary>
    bool IsCheckingOut => UnderWay.Any(static order => order.Line.Length > 0);

    /// <summary>
    /// Adds to what is held instead of replacing it: 200 on top of 100 makes one line of 300.
    /// </summary>
    void AddToCart(string key, long units, string name)
    {
        SetLine(key, Held(key) + units);
        (orderedOn, orderedAt) = (tab, Clock.Unscaled);
        Status(L10n.F("Added {0:N0} × {1} to the cart", units, L10n.T(name)), Good, 2.5);
        Click();
        Rebuild();
    }

    /// <summary>
    /// Find gives the default tuple when nothing matches, so a key that is not in the cart counts
    /// as 0.
    /// </summary>
    long Held(string key) => cart.Find(line => line.Key == key).Units;

    /// <summary>
    /// Sets the amount outright and does not add. Below 1 the line goes; a known key keeps its
    /// place and a new one goes to the end, so no key gets a second line here.
    /// </summary>
    void SetLine(string key, long units)
    {
        var at = cart.FindIndex(line => line.Key == key);
        if (units < 1)
        {
            if (at >= 0)
                cart.RemoveAt(at);
        }
        else if (at < 0)
            cart.Add((key, units));
        else
            cart[at] = (key, units);
    }

    void ShopCart(Rect body, ProfileData p, List<ShopItem> items)
    {
        Label(body, "Cart", Heading, 20, GoldHi, 0, 246, 960);
        var panel = Panel(body, 976, 548, 0, -46);
        if (cart.Count == 0)
        {
            Label(panel, "The cart is empty: add goods from the Item Overview.", Italic, 20, Muted, 0, 40, 800, TextPlace.Middle);
            Btn(panel, "Back to the shop", 240, 46, 0, -20, () => Show(ShopView.Items), kind: UiStyle.Kind.Primary);
            return;
        }
        Label(panel, "Item", Heading, 17, GoldHi, -336, 248, 200);
        Label(panel, "Amount", Heading, 17, GoldHi, -100, 248, 180, TextPlace.Middle);
        Label(panel, "Price", Heading, 17, GoldHi, 68, 248, 120, TextPlace.Middle);
        var list = Scroll(panel, 630, 460, -160, -4);
        var rows = 0;
        foreach (var (item, units) in Goods(items))
            CartRow(list, item, units, item.UnitPrice(units), -4 - 76 * rows++);
        // Rows stand 76 apart: three need 232 and get the least height of 430, six get 460.
        list.Size = new(list.Size.X, Math.Max(430, 4 + 76 * rows));
        Bill(panel, p, items);
    }

    /// What is in the cart and still sold.
    IEnumerable<(ShopItem Item, long Units)> Goods(List<ShopItem> items) =>
        cart.Select(line => (Item: items.Find(item => item.Key == line.Key)!, line.Units))
            .Where(static line => line.Item is { Sold: true });

    /// <summary>
    /// The test reads (Cur == Gold) == inGold, so false sums the lines in any currency but gold.
    /// UnitPrice is given the whole amount, and its answer counts as the price of the line.
    /// </summary>
    long Due(List<ShopItem> items, bool inGold) =>
        Goods(items).Where(line => line.Item.Cur == Currency.Gold == inGold).Sum(static line => line.Item.UnitPrice(line.Units));

    void CartRow(Rect list, ShopItem item, long units, long price, float y)
    {
        var row = Card(list, "Line_" + item.Key, 606, 70);
        Corner(row.Rect, 4, y);
        Img(row.Rect, item.Icon, Colour.White, 54, 54, -268);
        Note(row.Rect, item.Name, Heading, 17, Foam, -146, 0, 180, 60, TextPlace.MiddleLeft);
        Btn(row.Rect, "-", 34, 34, -30, 0, () => Change(-item.Packs[0]), size: 16);
        AmountField(row.Rect, "Units_" + item.Key, units, 36, 0, 90, item.MaxUnits, amount => SetLine(item.Key, amount));
        Btn(row.Rect, "+", 34, 34, 102, 0, () => Change(item.Packs[0]), size: 16);
        Img(row.Rect, Coin(item.Cur), Colour.White, 24, 24, 140);
        Label(row.Rect, Short(price), Heading, 17, Foam, 204, 0, 100);
        Btn(row.Rect, "x", 34, 34, 278, 0, () => Change(-Held(item.Key)), size: 16);

        // Held is read at the click, not taken from units, because the amount field can change the
        // line without a rebuild here. Taking away all that is held brings the line to 0, which
        // drops it.
        void Change(long by)
        {
            SetLine(item.Key, Held(item.Key) + by);
            Click();
            Rebuild();
        }
    }

    void Bill(Rect panel, ProfileData p, List<ShopItem> items)
    {
        var bill = Panel(panel, 310, 460, 320, -4);
        Label(bill, "Total", Heading, 24, GoldHi, 0, 190, 280, TextPlace.Middle);
        BillLine(bill, "cur_gold", "Gold", Due(items, inGold: true), p.gold, 120);
        BillLine(bill, "cur_pearl", "Pearls", Due(items, inGold: false), p.pearls, 20);
        var isBuying = IsCheckingOut;
        Btn(
            bill,
            isBuying ? "Buying..." : "Buy now",
            260,
            56,
            0,
            -100,
            () =>
            {
                // Lines stay in the cart until they are answered, so a second click would order
                // the same goods again. isBuying only tells how things stood when the bill was
                // drawn.
                if (IsCheckingOut)
                    return;
                if (IsTooMuch())
                    Refuse("Not enough in the purse for this cart");
                else
                    CheckOut(items);
            },
            size: 22,
            kind: IsTooMuch() || isBuying ? UiStyle.Kind.Danger : UiStyle.Kind.Primary
        );
        Btn(
            bill,
            "Empty the cart",
            260,
            42,
            0,
            -168,
            () =>
            {
                cart.Clear();
                Click();
                Rebuild();
            },
            size: 17
        );

        // The purses are weighed apart, and a sum equal to the purse still passes.
        bool IsTooMuch() => Due(items, inGold: true) > p.gold || Due(items, inGold: false) > p.pearls;
    }

    static void BillLine(Rect bill, string icon, string label, long cost, long purse, float y)
    {
        // With 500 in the purse and a cost of 800 the line turns red and shows -300 as what is
        // left after.
        var isShort = purse < cost;
        Img(bill, Econ(icon), Colour.White, 30, 30, -124, y);
        Label(bill, label, Heading, 19, Foam, -50, y, 110);
        Label(bill, Short(cost), Heading, 20, isShort ? Bad : Foam, 70, y, 140, TextPlace.MiddleRight);
        Label(
            bill,
            L10n.F("in purse {0:N0}  ·  after {1:N0}", purse, purse - cost),
            Body,
            15,
            isShort ? Bad : Muted,
            0,
            y - 30,
            290,
            TextPlace.Middle
        );
    }

    /// Orders all lines. Each leaves the cart with its answer, whatever that says, and at once if it is sold no more;
    /// what is added meanwhile stays.
    internal void CheckOut(List<ShopItem> items)
    {
        var orders = new List<Ordered>();
        // Loops over a copy, because SetLine may remove a line and a list must not change while it
        // is being enumerated.
        foreach (var (key, units) in cart.ToArray())
        {
            if (items.Find(item => item.Key == key) is not { Sold: true } item)
            {
                SetLine(key, 0);
                continue;
            }
            var (op, most) =
                item.Cannon != null ? (ShopOp.BuyCannon, 1000)
                : item.Sail != null ? (ShopOp.BuySail, 1000)
                : item.IsAmmo ? (ShopOp.BuyAmmoShots, 1_000_000)
                : (ShopOp.BuyItem, 1000);
            // Splits a line into orders of at most `most` units: 2500 with a limit of 1000 become
            // 1000, 1000 and 500. The order's id is the key without its first two characters,
            // while Line keeps the whole key so that the answer finds its line.
            for (var left = units; left >= 1; left -= most)
                orders.Add(new(op, key[2..], 0, (int)Math.Min(left, most), Line: key));
        }
        Order([.. orders]);
        LeaveCart();
    }

    void TakeFromCart(Ordered answered)
    {
        if (answered.Line.Length == 0)
            return;
        // Subtracts only the answered amount, so the other parts of a split line and goods added
        // meanwhile remain: 2500 less 1000 leaves 1500.
        SetLine(answered.Line, Held(answered.Line) - answered.Amount);
        LeaveCart();
    }

    /// Back to the shelves once all is bought.
    void LeaveCart()
    {
        // Only the cart view is left; a player who has moved on to another view stays there.
        if (shopView == ShopView.Cart && !IsCheckingOut)
            shopView = ShopView.Items;
        Rebuild();
    }
}
