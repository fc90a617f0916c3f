/*
 * Draws two ledger pages, one for moving sails between storage and the ship and one for the
 * boosters now running. BuildSails draws the same SailColumn twice, once per side, and adds up the
 * speed of what is hoisted. Clicks do not edit the profile here: they hand a ShopOp with type and
 * amount to Order or OrderSeries. BuildBoosters leaves the profile alone and reads the local
 * ship's loadout, which may be missing.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The four sails, and the boosters that run on the ship.
public sealed partial class CaptainsLedgerWindow
{
    void BuildSails(ProfileData p)
    {
        var hoisted = EconomyCatalog.SailsMounted(p);
        Counter(Econ("sail_square"), L10n.F("Sail slots {0} / {1}", hoisted, EconomyCatalog.SailSlots), "Sail slots used / total", 0);
        Note(
            ShipPanel(p, 170),
            "Sunk ships lose their sails. A Sailmaker in the crew mends them.",
            Italic,
            15,
            Muted,
            0,
            -40,
            160,
            160,
            TextPlace.UpperCentre
        );
        SailColumn("In storage", -232, p, isHoisted: false, hoisted);
        SailColumn("Hoisted", 150, p, isHoisted: true, hoisted);
        var panel = Values();
        // Each Value call takes y by reference, so the totals land below however many sail types
        // are hoisted.
        var (y, points) = (206f, EconomyCatalog.SailPoints(p));
        foreach (var stack in p.sails)
            if (stack.equipped > 0 && EconomyCatalog.Sail(stack.type) is { } sail)
                Value(panel, L10n.F("{0} x{1}", L10n.T(sail.Name), stack.equipped), $"+{sail.Speed * stack.equipped}", ref y);
        Value(panel, "Total sail speed", $"{points}", ref y);
        Value(panel, "Ship speed", $"+{100 * EconomyCatalog.SailSpeedPerPoint * points:0.#} %", ref y, Good);
        Btn(content, "Strike all sails", 360, 44, 150, -316, () => StrikeAll(p), size: 17, kind: UiStyle.Kind.Danger);
        Btn(
            content,
            "Shop",
            240,
            44,
            482,
            -316,
            () =>
            {
                // An empty category filter lets all goods through, so it is cleared and then given
                // the sail shelf alone; the shop then lists nothing but sails.
                fCat.Clear();
                fCat.Add(SailShelf);
                shopView = ShopView.Items;
                Turn(Tab.Foundry);
            },
            kind: UiStyle.Kind.Primary
        );
    }

    /// <summary>
    /// Gives one order per hoisted type, each for its full hoisted count: with 3 of one type and 2
    /// of another up, the series holds two orders, for 3 and for 2.
    /// </summary>
    void StrikeAll(ProfileData p) =>
        OrderSeries(
            "strike",
            p.sails.Where(static stack => stack.equipped > 0).Select(static stack => (ShopOp.UnequipSail, stack.type, 0, stack.equipped))
        );

    /// <summary>
    /// isHoisted decides which count Of returns, which order a click gives and which texts appear.
    /// The hoisted argument is the total over all types and serves only to tell whether a slot is
    /// free.
    /// </summary>
    void SailColumn(string title, float x, ProfileData p, bool isHoisted, int hoisted)
    {
        var list = Scroll(ColumnFrame(title, x), 366, 460, 0, 0);
        // Types that the catalog does not know are dropped here; the lookup in the loop below
        // relies on that when it rules out null.
        var shown = p.sails.Where(stack => EconomyCatalog.Sail(stack.type) != null && Of(stack) > 0).ToArray();
        var sum = shown.Sum(stack => (long)Of(stack));
        var head = Fill(list, "Head", Colour.Black.Faded(0.5f), 350, 32);
        Corner(head.Rect, 2, -4);
        Label(head.Rect, L10n.F("-  Sails ({0})", sum), Heading, 16, Foam, 0, 0, 330);
        // Striking is possible whenever the column holds a sail, hoisting only while a slot is
        // free.
        if (sum > 0)
            MoveSails(list, p, isHoisted, isHoisted || hoisted < EconomyCatalog.SailSlots);
        for (var i = 0; i < shown.Length; i++)
        {
            var (stack, sail) = (shown[i], EconomyCatalog.Sail(shown[i].type)!);
            // Four cells a row: index 5 is column 1 of row 1, so it gets 6 + 86 = 92 across and 44
            // + 74 = 118 down.
            var cell = Cell(list, "Sail_" + sail.Id, Econ(sail.Icon), $"{Of(stack)}", 6 + i % 4 * 86, 44 + i / 4 * 74);
            cell.Object.Add<Button>().Clicked += () =>
            {
                lastClicked = cell.Rect;
                // A hoisted sail comes down singly, while a stored type is ordered with the full
                // slot count as an upper limit.
                Order(isHoisted ? ShopOp.UnequipSail : ShopOp.EquipSail, sail.Id, 0, isHoisted ? 1 : EconomyCatalog.SailSlots);
            };
            Tip(
                cell,
                L10n.F(
                    "<b>{0}</b>\n+{1} speed (+{2:0.#} %) per sail\n{3} {4}",
                    L10n.T(sail.Name),
                    sail.Speed,
                    100 * EconomyCatalog.SailSpeedPerPoint * sail.Speed,
                    Of(stack),
                    L10n.T(isHoisted ? "hoisted: click to strike one" : "in storage: click to hoist (as many as fit)")
                )
            );
        }
        if (shown.Length == 0)
            Corner(
                Label(list, isHoisted ? "no sails hoisted" : "none in storage: buy sails in the Shop", Italic, 15, Muted, 0, 0, 330).Rect,
                14,
                -44
            );
        // Adding 3 before dividing rounds the rows up: 21 types need 24 / 4 = 6 rows and a height
        // of 6 * 74 + 60 = 504. Short lists keep 440.
        list.Size = new(list.Size.X, Math.Max(440, 74 * ((shown.Length + 3) / 4) + 60));

        // The owned count includes the hoisted sails, so storage is the difference.
        int Of(CannonStack stack) => isHoisted ? stack.equipped : stack.owned - stack.equipped;
    }

    void MoveSails(Rect list, ProfileData p, bool isHoisted, bool canMove)
    {
        var all = Btn(
            list,
            isHoisted ? "<<" : ">>",
            44,
            28,
            0,
            0,
            () =>
            {
                // The faded button still takes clicks, so the check has to be made here as well.
                if (!canMove)
                    return;
                if (isHoisted)
                    StrikeAll(p);
                else if (p.sails.Find(static stack => stack.owned > stack.equipped) is { } first)
                    Order(ShopOp.EquipSail, first.type, 0, EconomyCatalog.SailSlots);
            },
            size: 14
        );
        Corner(all.Rect, 306, -6);
        if (!canMove)
            all.Object.Add<CanvasGroup>().Alpha = 0.35f;
        Tip(all.Face!, $"<b>{L10n.T(isHoisted ? "Strike all" : canMove ? "Hoist as many as fit" : "All sail slots are taken")}</b>");
    }

    void BuildBoosters()
    {
        var list = Scroll(content, 1200, 540, 0, -40);
        var ship = ShipLoadout.Local.OrNull();
        // Without a ship this leaves nothing, so the loop below never meets a null ship.
        var running = LoadoutCatalog.All.Where(entry => ship && !entry.Retired && ship.BuffActive(entry.Index)).ToArray();
        for (var i = 0; i < running.Length; i++)
        {
            var entry = running[i];
            var card = Card(list, "Booster_" + entry.Id, 380, 84);
            // Three cards a row: index 4 goes to 8 + 390 = 398 across and -4 - 92 = -96 down.
            Corner(card.Rect, 8 + i % 3 * 390, -4 - i / 3 * 92);
            Img(card.Rect, Icon(entry), Colour.White, 64, 64, -148);
            Label(card.Rect, entry.Name, Heading, 18, GoldHi, 42, 16, 280);
            var left = ship!.BuffLeft(entry.Index);
            // Toggled boosters run on charges, the others on time. Time is rounded up, so 90
            // seconds reads as 2 min and 59.2 seconds as 60 s.
            var told =
                entry.Toggle ? L10n.F("switched on  ·  {0:N0} charges left", ship.Count(entry.Index))
                : left >= 60 ? L10n.F("{0} min left", MathF.Ceiling(left / 60))
                : L10n.F("{0} s left", MathF.Ceiling(left));
            Label(card.Rect, told, Body, 16, Foam, 42, -16, 280);
            Tip(card, Told(entry.Name, entry.Description));
        }
        if (running.Length == 0)
            Corner(
                Label(list, "No boosters running: use items from the action bar.", Italic, 20, Muted, 0, 0, 1100, TextPlace.Middle).Rect,
                40,
                -40
            );
        // 16 boosters make 18 / 3 = 6 rows, a height of 6 * 92 + 16 = 568; up to five rows fit in
        // the least height of 500.
        list.Size = new(list.Size.X, Math.Max(500, 92 * ((running.Length + 2) / 3) + 16));
    }
}
