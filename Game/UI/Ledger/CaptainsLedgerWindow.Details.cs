/*
 * Shows one shop item in full over the shop page, as a dim layer with a framed card for a gun, a
 * sail or other goods. The key in shopDetail says which item is open: SelectCannon and OpenDetail
 * set it and rebuild, and ShopDetail looks it up again in the item list whenever the page is
 * drawn. Guns, upgrades and goods are ordered straight from the card, while sails go into the
 * cart. For goods, the amount bar, the buy button and Buy share buyAmount, which Wanted turns into
 * a count and the limit of the purse.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// One thing of the shop in full, over its shelves: what it does, what one has of it, and how to buy it at once.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// Being negative it can't clash with a typed amount, which must be above zero; the code tests
    /// for it with buyAmount &lt; 0.
    /// </summary>
    const long Most = -1; // as much as the purse allows

    static readonly Colour stat = new(0.79f, 0.84f, 0.85f);

    /// <summary>
    /// Kept in the window rather than in the card, so the choice outlives a rebuild and carries
    /// over to the next item opened. The amount bar sets it to Most or to a number from 1 to
    /// 1,000,000.
    /// </summary>
    long buyAmount = 100;

    /// Opens a gun's card.
    public void SelectCannon(string id)
    {
        (shopView, shopDetail) = (ShopView.Items, "c:" + id);
        // With the window closed, only the two fields are set and nothing is drawn.
        if (IsOpen)
            Rebuild();
    }

    /// <summary>
    /// Null closes the card. The key must be set before Rebuild, because ShopDetail reads it while
    /// drawing.
    /// </summary>
    void OpenDetail(string? key)
    {
        shopDetail = key;
        Click();
        Rebuild();
    }

    /// <summary>
    /// Draws the card of the item whose key is in shopDetail, or nothing. Which card it gets
    /// depends on what the item carries: Cannon is tried first, then Sail, and whatever has neither
    /// must have a Good.
    /// </summary>
    void ShopDetail(Rect body, ProfileData p, List<ShopItem> items)
    {
        // A key that matches no item is dropped, so the card doesn't spring up by itself should
        // that item be listed again later.
        if (items.Find(item => item.Key == shopDetail) is not { } shown)
        {
            shopDetail = null;
            return;
        }
        // Four times the shop's width and height, so that the dark also covers what lies beyond
        // the body. A press on it closes the card.
        var dim = Fill(body, "DetailDim", Colour.Black.Faded(0.62f), 4 * ShopW, 4 * ShopH);
        dim.Object.Add<Button>().Clicked += () => OpenDetail(null);
        dim.Object.Get<Button>()!.Tints = Tints.None;
        var frame = Fill(body, "Detail", new(0.04f, 0.05f, 0.07f, 0.98f), 470, 650, 120, -8);
        // Makes the frame meet the pointer itself; otherwise a press between the card's buttons
        // would reach the dim layer behind it and close the card.
        frame.IsTarget = true;
        Framed(frame, 2);
        var card = frame.Rect;
        if (shown.Cannon is { } cannon)
            FoundryCard(card, cannon, p);
        else if (shown.Sail != null)
            SailCard(card, shown);
        else
            GoodsCard(card, shown.Good!, ShipLoadout.Local.OrNull()?.Count(shown.Good!.Index) ?? 0, p.StorageCount(shown.Good!.Id));
        Btn(card, "X", 40, 40, 208, 298, () => OpenDetail(null), size: 16);
    }

    /// <summary>
    /// The part common to all three cards: glow, picture, name and description. Names of 27
    /// characters or more are set in size 24 instead of 30 to fit the width of 430.
    /// </summary>
    void DetailHead(Rect card, Sprite? icon, Colour light, string name, Colour colour, string told)
    {
        Halo(card, light, 340, 260, 0, 210);
        Img(card, icon, Colour.White, 170, 170, 0, 218);
        Shadow(Label(card, name, Heading, name.Length >= 27 ? 24 : 30, colour, 0, 112, 430, TextPlace.Middle));
        Note(card, told, Italic, 17, Foam, 0, 66, 420, 56);
    }

    /// <summary>
    /// Fills the card from top to bottom: head, four figures with a tip, healing or damage, the
    /// stacks owned, then the buttons to buy. Guns that aren't sold end with their source instead
    /// of the buttons.
    /// </summary>
    void FoundryCard(Rect card, CannonDef def, ProfileData p)
    {
        DetailHead(
            card,
            Econ(def.Icon),
            def.Elite ? new(0.4f, 0.9f, 1, 0.3f) : new(1, 0.8f, 0.4f, 0.3f),
            def.Name,
            def.Elite ? Teal : GoldHi,
            def.Description
        );
        var stats = Fill(card, "Stats", Colour.Clear, 430, 64, 0, 2);
        Tip(stats, StatsTip(def));
        // Hit and the crit values are fractions, so they are multiplied by 100 here: a Hit of 0.65
        // reads 65%.
        Stat2(stats.Rect, "Hit", $"{100 * def.Hit:0}%", -108, 15);
        Stat2(stats.Rect, "Range Lv0→5", Span(def.Range0, def.Range1, "0") + " m", 108, 15);
        Stat2(stats.Rect, "Reload Lv0→5", Span(def.Reload0, def.Reload1, "0.0") + " s", -108, -13);
        Stat2(stats.Rect, "Crit Lv0→5", Span(100 * def.Crit0, 100 * def.Crit1, "0") + "%", 108, -13);
        // A repair gun shows what it heals in place of damage. The figure is scaled by
        // RepairHealScale, just as in the tips of the equipment page, so both places tell the same
        // number.
        if (def.Repair)
            Label(
                card,
                L10n.F("Repairs {0:0} hull a ball  ·  needs Repair Ammunition", def.Heal0 * EconomyCatalog.RepairHealScale),
                Heading,
                18,
                Good,
                0,
                -44,
                430,
                TextPlace.Middle
            );
        else
        {
            // The elite part appears only if EliteBonus1 is above zero: bonuses of 10 and 20 read
            // "(+10-20 elite)".
            var elite = def.EliteBonus1 > 0 ? L10n.F("  (+{0} elite)", Span(def.EliteBonus0, def.EliteBonus1, "0")) : "";
            Label(card, L10n.T("Damage") + $"  {def.BaseDamage:0}" + elite, Heading, 20, Foam, 0, -44, 430, TextPlace.Middle);
        }
        // Each stack is one type at one level. Stacks with nothing owned are left out, and the
        // highest level comes first.
        Stacks(
            card,
            def,
            [.. p.cannons.Where(stack => stack.type == def.Id && stack.owned > 0).OrderByDescending(static stack => stack.level)]
        );
        // Comes after the stacks, so guns that can't be bought still show what is owned and can
        // still be upgraded.
        if (def.NotSold)
        {
            Note(card, L10n.F("Not sold in the shop: it comes from {0}.", L10n.T(def.Source)), Italic, 17, Muted, 0, -290, 420, 50);
            return;
        }
        Btn(
            card,
            L10n.F("Buy 1  ·  {0:N0} {1}", def.Price, Cur(def.Currency)),
            212,
            46,
            -111,
            -292,
            () => Order(ShopOp.BuyCannon, def.Id),
            size: 16,
            kind: UiStyle.Kind.Primary
        );
        // The last two arguments of Order are level and count, as the upgrade and mounting orders
        // show. Ten are bought with one order, and the label multiplies the price likewise: at
        // 1,200 each it reads 12,000.
        Btn(
            card,
            L10n.F("Buy 10  ·  {0:N0} {1}", 10 * def.Price, Cur(def.Currency)),
            212,
            46,
            111,
            -292,
            () => Order(ShopOp.BuyCannon, def.Id, 0, 10),
            size: 16,
            kind: UiStyle.Kind.Primary
        );
    }

    /// <summary>
    /// Lists the owned stacks in a scrolling box, one row each, with an upgrade button where the
    /// level can still rise. Expects stacks already filtered and sorted by the caller.
    /// </summary>
    void Stacks(Rect card, CannonDef def, CannonStack[] stacks)
    {
        if (stacks.Length == 0)
        {
            Label(card, "None in the hold yet", Italic, 18, Muted, 0, -150, 420, TextPlace.Middle);
            return;
        }
        var list = Scroll(card, 430, 196, 0, -164, isMain: false);
        // Counts downwards from the top of the list and is negated when a row is placed. With a
        // first row of 84, the second starts at 2 + 84 + 8 = 94.
        var y = 2f;
        foreach (var stack in stacks)
        {
            // A stack at MaxLevel gets no button and so a lower row, 44 instead of 84.
            var (canRise, level) = (stack.level < def.MaxLevel, stack.level);
            var high = canRise ? 84 : 44;
            var row = Fill(list, "Stack_Lv" + level, Colour.Black.Faded(0.45f), 404, high);
            Framed(row, 1);
            Corner(row.Rect, 4, -y);
            Label(
                row.Rect,
                L10n.F("Lv {0}  ·  {1} owned  ·  {2} mounted", level, stack.owned, stack.equipped),
                Heading,
                18,
                Foam,
                0,
                canRise ? 22 : 0,
                384,
                TextPlace.Middle
            );
            // The price is asked for the level to be reached, but the order names the level the
            // stack has now: for a rise from 2 to 3 the label uses UpgradeCrystals(3) and the
            // order carries 2.
            if (canRise)
                Btn(
                    row.Rect,
                    L10n.F("Upgrade Lv {0} to {1}  ·  {2} crystals", level, level + 1, def.UpgradeCrystals(level + 1)),
                    380,
                    36,
                    0,
                    -17,
                    () => Order(ShopOp.Upgrade, def.Id, level),
                    size: 16
                );
            y += high + 8;
        }
        // Set once the rows are in, since only then is their full height known; the list scrolls
        // over this height.
        list.Size = new(list.Size.X, y);
    }

    /// <summary>
    /// Needs an item whose Sail is set, which ShopDetail has checked. Unlike the other two cards it
    /// orders nothing itself but puts sails into the cart.
    /// </summary>
    void SailCard(Rect card, ShopItem item)
    {
        DetailHead(card, item.Icon, new(1, 0.9f, 0.7f, 0.3f), item.Name, item.Cur == Currency.Pearls ? Teal : GoldHi, item.Desc);
        Label(
            card,
            L10n.F("Speed +{0} a sail  ·  {1} sail slots", item.Sail!.Speed, EconomyCatalog.SailSlots),
            Heading,
            19,
            Foam,
            0,
            4,
            430,
            TextPlace.Middle
        );
        Label(
            card,
            L10n.F("Owned {0}  ·  hoisted {1}", item.Owned, item.Mounted),
            Heading,
            19,
            item.Owned > 0 ? Good : Muted,
            0,
            -40,
            430,
            TextPlace.Middle
        );
        Note(
            card,
            "Sunk ships lose their sails; a Sailmaker in the crew mends them. Hoist sails in Ship Equipment › Sails.",
            Italic,
            16,
            Muted,
            0,
            -120,
            400,
            80
        );
        // Sails are added in fours, so the label shows four times the single price; the 4 here and
        // the one given to AddToCart must stay equal.
        Btn(
            card,
            L10n.F("Add 4 to cart  ·  {0:N0} {1}", 4 * item.Sail.Price, Cur(item.Cur)),
            360,
            50,
            0,
            -280,
            () =>
            {
                // Closes the card without going through OpenDetail. It is cleared before the cart
                // is filled, so that a rebuild started from there no longer finds a card to draw.
                shopDetail = null;
                AddToCart(item.Key, 4, item.Name);
            },
            kind: UiStyle.Kind.Primary
        );
    }

    /// <summary>
    /// Card for everything that is neither gun nor sail. The two counts are what the ship carries
    /// and what lies in storage; without a local ship the caller passes 0 for the first.
    /// </summary>
    void GoodsCard(Rect card, LoadoutEntry good, long aboard, long ashore)
    {
        // Decides how the item is priced, per 100 shots or each, and later which order Buy sends.
        var isShot = good.Category == LoadoutCategory.Ammo;
        // Being repair ammunition goes before the currency: such shot is green even when it is
        // priced in pearls.
        var (light, colour) =
            good.RepairAmmo > 0 ? (new Colour(0.5f, 1, 0.55f), Good)
            : good.PriceCurrency == Currency.Pearls ? (new Colour(0.4f, 0.9f, 1), Teal)
            : (new Colour(1, 0.8f, 0.4f), GoldHi);
        DetailHead(card, Icon(good), light.Faded(0.3f), good.Name, colour, good.Description);
        Label(card, GoodStats(good, isShot), Heading, 18, Foam, 0, 4, 430, TextPlace.Middle);
        Label(
            card,
            L10n.F("In the hold  {0:N0}     Ashore  {1:N0}", aboard, ashore),
            Heading,
            18,
            aboard > 0 ? Good : Muted,
            0,
            -40,
            430,
            TextPlace.Middle
        );
        // Goods not for sale get neither amount bar nor button. Their own Source is named first;
        // without one, rare goods are put down to rare drops and the rest to events and chests.
        if (!ForSale(good))
        {
            var source =
                good.Source.Length > 0 ? good.Source
                : good.Rare ? "rare drops"
                : "events and chests";
            Note(card, L10n.F("Not sold in the shop: it comes from {0}.", L10n.T(source)), Italic, 18, Muted, 0, -150, 400, 80);
            return;
        }
        var price = isShot
            ? L10n.F("{0:N0} {1} per 100 shots", good.PricePer100, Cur(good.PriceCurrency))
            : L10n.F("{0:N0} {1} each", good.PriceEach, Cur(good.PriceCurrency));
        Label(card, price, Heading, 20, GoldHi, 0, -104, 430, TextPlace.Middle);
        BuyAmountBar(card, -172);
        BuyButton(card, good, isShot);
    }

    /// <summary>
    /// One line on what the item does. Repair ammunition is tested before isShot, as it would
    /// otherwise be described by its damage if it is ammunition too. Goods without a cooldown get
    /// an empty line, and a duration is told only beside a cooldown.
    /// </summary>
    static string GoodStats(LoadoutEntry good, bool isShot)
    {
        if (good.RepairAmmo > 0)
            return L10n.F("Repair cannons only  ·  hull mended x{0:0.#} per ball", good.RepairAmmo);
        if (isShot)
            return L10n.F("Damage {0:0} per ball", good.Damage) + (good.Elite ? L10n.T("  ·  elite points +100 %") : "");
        if (good.Cooldown <= 0)
            return "";
        return L10n.F("Cooldown {0:0} s", good.Cooldown) + (good.Duration > 0 ? L10n.F("  ·  lasts {0:0} s", good.Duration) : "");
    }

    /// <summary>
    /// Lets the captain type an amount or press one of two fixed choices. All of them end up in
    /// buyAmount, which BuyButton reads when it is drawn just afterwards.
    /// </summary>
    void BuyAmountBar(Rect card, float y)
    {
        Label(card, "Amount", Heading, 18, GoldHi, -160, y, 100);
        Field(
            card,
            "BuyAmount",
            buyAmount < 0 ? L10n.T("Max") : $"{buyAmount}",
            "",
            7,
            120,
            38,
            -44,
            y,
            typed =>
            {
                // Zero or text that isn't a number leaves the last amount in force. The cap of
                // 1,000,000 keeps typed amounts well inside the int that Buy casts to. There is no
                // rebuild here, so the buy button keeps its old label until the next one.
                if (long.TryParse(typed, out var amount) && amount > 0)
                    buyAmount = Math.Min(amount, 1_000_000);
            },
            char.IsAsciiDigit,
            TextPlace.Middle
        ).SelectsAll = true;
        Btn(card, "1 000", 84, 38, 68, y, () => Choose(1000), buyAmount == 1000, 16);
        Btn(card, "Max", 84, 38, 160, y, () => Choose(Most), buyAmount < 0, 16);

        // The amount is set before Rebuild, because the new field, the marked choice and the buy
        // button are all drawn from it.
        void Choose(long amount)
        {
            buyAmount = amount;
            Click();
            Rebuild();
        }
    }

    /// <summary>
    /// Draws the button with count and price, or a line saying that nothing can be afforded. The
    /// label is worked out at drawing, but a press goes to Buy, which counts again.
    /// </summary>
    void BuyButton(Rect card, LoadoutEntry good, bool isShot)
    {
        const float Y = -240;
        var (name, money) = (L10n.T(good.Name), Cur(good.PriceCurrency));
        var (wanted, most) = Wanted(good, isShot);
        // Reached only when Max is chosen and the purse pays for none, since a chosen number gives
        // at least 1. A number beyond the purse still gets its button, in the Danger style, and
        // Buy then refuses it.
        if (wanted < 1)
        {
            var text = isShot
                ? L10n.F("Can't afford  ·  {0:N0} {1} / 100", good.PricePer100, money)
                : L10n.F("Can't afford  ·  {0:N0} {1} each", good.PriceEach, money);
            Label(card, text, Heading, 15, Bad, 0, Y, 420, TextPlace.Middle);
            return;
        }
        // Shots are priced by the hundred, so AmmoPrice works out their sum; other goods are a
        // plain product, 3 at 250 making 750.
        var price = isShot ? CaptainProfile.AmmoPrice(good, wanted) : wanted * good.PriceEach;
        var buy = Btn(
            card,
            L10n.F("Buy {0:N0} · {1:N0} {2}", wanted, price, money),
            300,
            46,
            0,
            Y,
            () => Buy(good, isShot),
            kind: most < wanted ? UiStyle.Kind.Danger : UiStyle.Kind.Primary
        );
        Tip(
            buy.Face!,
            isShot
                ? L10n.F("<b>{0}</b>\n{1:N0} shots for {2:N0} {3}\nYou can afford up to {4:N0}.", name, wanted, price, money, most)
                : L10n.F(
                    "<b>{0}</b>\n{1:N0} for {2:N0} {3}\nYou can afford up to {4:N0} (1 000 per order).",
                    name,
                    wanted,
                    price,
                    money,
                    most
                )
        );
    }

    /// How many the captain has chosen, and how many he can pay.
    (long Wanted, long Most) Wanted(LoadoutEntry good, bool isShot)
    {
        // Needs a loaded profile in snap for gold and pearls. Any other currency counts as an
        // empty purse.
        var purse = good.PriceCurrency switch
        {
            Currency.Gold => snap!.gold,
            Currency.Pearls => snap!.pearls,
            _ => 0,
        };
        // A price below 1 gives 0 and also keeps the division from meeting a zero. Otherwise 5,300
        // gold at 250 each pays for 21, and 1,000,000 gold would pay for 4,000 but is held to
        // 1,000. That limit isn't applied to shots here.
        var most =
            isShot ? CaptainProfile.MaxAffordableShots(good, snap)
            : good.PriceEach < 1 ? 0
            : Math.Min(1000, purse / good.PriceEach);
        // May come out above most, which callers must check: a chosen 5,000 stays 5,000 for shots
        // and becomes 1,000 for other goods, whatever the purse holds.
        var wanted =
            buyAmount < 0 ? most
            : isShot ? buyAmount
            : Math.Min(buyAmount, 1000);
        return (wanted, most);
    }

    /// As many as are chosen now: the press that ends his typing may be this one.
    void Buy(LoadoutEntry good, bool isShot)
    {
        var (wanted, most) = Wanted(good, isShot);
        // An order is sent whole or not at all: if the purse falls short, nothing is bought and
        // the captain is told his limit. The test for more than zero catches Max with a purse that
        // pays for none, where both numbers are 0.
        if (wanted > 0 && most >= wanted)
            Order(isShot ? ShopOp.BuyAmmoShots : ShopOp.BuyItem, good.Id, 0, (int)wanted);
        else
            Refuse(L10n.F("You can afford at most {0:N0} {1}", most, L10n.T(good.Name)));
    }

    /// <summary>
    /// Each piece is translated before it is joined, because Tip takes text that is already in the
    /// player's language. The lines on elite ammunition and on levels appear only for guns that
    /// have them.
    /// </summary>
    static string StatsTip(CannonDef def)
    {
        var tip =
            L10n.F("<b>{0}: what the numbers mean</b>\n", L10n.T(def.Name))
            + L10n.F("Hit: chance each ball of a broadside strikes ({0:0}%).\n", 100 * def.Hit)
            + L10n.F(
                "Range: furthest distance this gun reaches, growing with its level ({0} m).\nReload: seconds between broadsides ({1} s).\n",
                Span(def.Range0, def.Range1, "0"),
                Span(def.Reload0, def.Reload1, "0.0")
            )
            + L10n.F("Damage: per ball, before ammunition is added ({0:0}).\n", def.BaseDamage)
            + L10n.F("Crit: chance a hit is critical for +{0}% damage.", Span(100 * def.CritDmg0, 100 * def.CritDmg1, "0"));
        if (def.EliteBonus1 > 0)
            tip += L10n.T("\nElite ammo: extra damage per hit with pearl ammunition.");
        return def.MaxLevel < 1 ? tip : tip + L10n.F("\nLevels: upgrade with crystals up to level {0}.", def.MaxLevel);
    }

    /// <summary>
    /// Writes two values as a range, or one alone if they differ by no more than 0.001: 300 and 450
    /// with format "0" give "300-450", 300 and 300 give "300".
    /// </summary>
    static string Span(float from, float to, string format)
    {
        var first = from.ToString(format, NumberStyle.Culture);
        return MathF.Abs(to - from) > 0.001f ? first + "-" + to.ToString(format, NumberStyle.Culture) : first;
    }

    /// <summary>
    /// Name on the left, value on the right, both placed around x. Names of nine characters or more
    /// are set smaller, which here means all but "Hit".
    /// </summary>
    static void Stat2(Rect parent, string key, string value, float x, float y)
    {
        Label(parent, key, Body, key.Length < 9 ? 19 : 15, stat, x - 46, y, 116);
        Label(parent, value, Heading, 20, Foam, x + 52, y, 92, TextPlace.MiddleRight);
    }
}
