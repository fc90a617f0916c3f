/*
 * Shows the ship's hold and the store ashore side by side, with an arrow on each row that sends
 * goods across. BuildChandlery draws the amount buttons and calls GoodsList twice, with a
 * different way to count each time. GoodsList sorts the catalogue's goods into goodsGroups, and
 * StoreRow draws one of them and its order button. The place to draw at, down, is passed by
 * reference, so headings and rows follow one another.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Ledger;

/// Goods go from the ship's hold ashore and back.
public sealed partial class CaptainsLedgerWindow
{
    // csharpier-ignore
    static readonly (string Title, Func<LoadoutEntry, bool> Holds)[] goodsGroups =
    [
        ("Ammunition  ·  gold, per 100 shots", static good => good is { Category: LoadoutCategory.Ammo, Elite: false }),
        ("Elite ammunition  ·  pearls",        static good => good is { Category: LoadoutCategory.Ammo, Elite: true }),
        ("Items",                              static good => good.Category == LoadoutCategory.Item),
        ("Buffs",                              static good => good.Category == LoadoutCategory.Buff),
        ("Materials",                          static good => good.Category == LoadoutCategory.Material),
    ];

    /// 0 moves everything.
    int moveAmount = 100;

    void BuildChandlery(ProfileData p)
    {
        EquipTabs(EquipPage.Depot);
        Btn(
            content,
            MobileControls.Active ? "Shop" : $"Shop  [{KeyBindings.Label(Bind.Foundry)}]",
            170,
            36,
            -440,
            252,
            () => Turn(Tab.Foundry),
            size: 16,
            kind: UiStyle.Kind.Primary
        );
        Label(content, "Move", Heading, 20, GoldHi, 115, 252, 90, TextPlace.MiddleRight);
        // "All" is stored as the amount 0, which StoreRow turns into a request to move everything.
        foreach (var (name, amount, x) in new[] { ("1", 1, 215f), ("10", 10, 307f), ("100", 100, 399f), ("All", 0, 491f) })
            Btn(
                content,
                name,
                84,
                34,
                x,
                252,
                () =>
                {
                    // The rebuild marks the chosen button and gives the rows new arrows; their
                    // orders read moveAmount at the click.
                    moveAmount = amount;
                    Click();
                    Rebuild();
                },
                moveAmount == amount,
                16
            );
        var ship = ShipLoadout.Local.OrNull();
        GoodsList(
            "Ship's hold",
            -306,
            good => ship ? ship.Count(good.Index) : 0,
            isAboard: true,
            "The hold is empty: buy goods in the Shop."
        );
        GoodsList("Ashore", 306, good => p.StorageCount(good.Id), isAboard: false, "Empty: move goods here with the arrows on the left.");
    }

    void GoodsList(string title, float x, Func<LoadoutEntry, long> count, bool isAboard, string none)
    {
        var panel = Panel(content, 600, 548, x, -46);
        Label(panel, title, Heading, 28, GoldHi, 0, 246, 560);
        var list = Scroll(panel, 588, 480, 0, -26);
        var down = 6f;
        foreach (var (group, holds) in goodsGroups)
        {
            var isFirst = true;
            foreach (var good in LoadoutCatalog.All)
            {
                // Leaves out goods that are unlimited, locked or retired even if some are in
                // store, and those with nothing to move.
                if (good.Unlimited || good.Locked || good.Retired || !holds(good) || count(good) < 1)
                    continue;
                // The heading waits for the first good of its group, so a group without goods
                // leaves no trace.
                if (isFirst)
                    GroupHeading(list, group, ref down);
                isFirst = false;
                StoreRow(list, good, count(good), isAboard, ref down);
            }
        }
        // down still has its starting value only if no heading and no row was drawn, so that value
        // and this test must change together.
        if (down == 6)
            Corner(Label(list, none, Italic, 19, Muted, 0, 0, 540, TextPlace.Middle).Rect, 14, -40);
        list.Size = new(list.Size.X, Math.Max(down, 460));
    }

    /// <summary>
    /// Moves down on by 38, past the line drawn at 32, so that the first row starts clear of it.
    /// </summary>
    static void GroupHeading(Rect list, string title, ref float down)
    {
        var text = Label(list, title, Heading, 19, GoldHi, 0, 0, 540);
        Corner(text.Rect, 16, -down);
        Shadow(text);
        Corner(Fill(list, "Line", new(0.86f, 0.66f, 0.3f, 0.5f), 540, 2).Rect, 16, -down - 32);
        down += 38;
    }

    void StoreRow(Rect list, LoadoutEntry good, long count, bool isAboard, ref float down)
    {
        var row = Card(list, "Store_" + good.Id, 556, 80);
        Corner(row.Rect, 8, -down);
        // The card is 80 high and 6 is the gap to the next one.
        down += 86;
        Tip(Img(row.Rect, Icon(good), Colour.White, 62, 62, -234), Told(good.Name, good.Description));
        Label(
            row.Rect,
            good.Name,
            Heading,
            21,
            good.Elite ? Teal
                : good.PriceCurrency == Currency.Event ? Purple
                : GoldHi,
            8,
            15,
            390
        );
        Label(row.Rect, Short(count), Heading, 19, Foam, 8, -17, 390);
        // An amount of 0 sends 1 as the third argument, for everything, along with an amount of 1.
        // Otherwise the third is 0 and the chosen amount goes along: "100" sends 0 and 100, "All"
        // sends 1 and 1. The amount is not held against the count here.
        Btn(
            row.Rect,
            isAboard ? ">" : "<",
            56,
            56,
            238,
            0,
            () => Order(isAboard ? ShopOp.MoveToStorage : ShopOp.MoveToShip, good.Id, moveAmount == 0 ? 1 : 0, Math.Max(1, moveAmount)),
            size: 20
        );
    }
}
