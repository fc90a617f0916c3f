/*
 * Draws the Equipment tab and, in full, its page of guns: counters, the ship, a column for
 * storage, one for mounted guns, and the resulting values. Everything is drawn from the profile,
 * and clicks don't change it here but send orders through Order or OrderSeries. EquipColumn sorts
 * the stacks into damage and repair guns and makes a cell for each, which can be clicked or
 * dragged. MoveAll moves a whole group, with AllThatFit choosing which stored guns are worth
 * mounting. EquipValues joins averages from the profile with readings of the ship's battery.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// Which guns are mounted: two columns between which they are clicked or dragged, and what comes of it.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// Names the buttons of the strip as well as the pages. Depot is only a button: it leads to
    /// another tab.
    /// </summary>
    internal enum EquipPage
    {
        Cannons,
        Depot,
        Boosters,
        Sails,
    }

    /// <summary>
    /// Told both by a single gun's cell and by the button that mounts a whole group.
    /// </summary>
    const string SlotsUsed = "All cannon slots are used: unmount some or build a deck";

    /// The two kinds of guns, by the name that orders use.
    static readonly (string Id, string Title, bool IsRepair)[] gunGroups =
    [
        ("damage", "Damage cannons", false),
        ("repair", "Repair cannons", true),
    ];

    static readonly Colour amber = new(1, 0.72f, 0.4f),
        thinLine = new(0.86f, 0.66f, 0.3f, 0.35f),
        column = new(0.03f, 0.04f, 0.06f, 0.9f);

    /// <summary>
    /// Outlives rebuilds, so the tab opens on the page last used. The strip never stores Depot
    /// here.
    /// </summary>
    internal EquipPage equipSub;
    /// <summary>
    /// Folded groups, keyed by column and group, such as "s:damage" for storage and "e:repair" for
    /// mounted guns, so each column folds by itself. Kept outside the drawing because every fold
    /// rebuilds the page.
    /// </summary>
    readonly HashSet<string> equipClosed = [];
    Rect? storageCol,
        equippedCol;

    string EquipmentLine =>
        equipSub switch
        {
            EquipPage.Sails => "Hoist sails for speed · sunk ships lose them · not in combat",
            EquipPage.Boosters => "Boosters running on your ship",
            _ => pages[(int)Tab.Equipment].Line,
        };

    /// <summary>
    /// The strip comes first on every page. Whatever is neither Sails nor Boosters draws the guns.
    /// </summary>
    void BuildEquipment(ProfileData p)
    {
        EquipTabs(equipSub);
        if (equipSub == EquipPage.Sails)
            BuildSails(p);
        else if (equipSub == EquipPage.Boosters)
            BuildBoosters();
        else
            BuildCannons(p);
    }

    void EquipTabs(EquipPage current)
    {
        foreach (
            var (name, to, x) in new[]
            {
                ("Ship equipment", EquipPage.Cannons, -285f),
                ("Sails", EquipPage.Sails, -95f),
                ("Depot", EquipPage.Depot, 95f),
                ("Booster", EquipPage.Boosters, 285f),
            }
        )
            Btn(
                content,
                name,
                180,
                38,
                x,
                300,
                () =>
                {
                    // Going to the depot leaves equipSub alone, so the way back leads to the page
                    // that was left. For the others it must be set before Turn, so that the tab is
                    // drawn with the new page.
                    if (to != EquipPage.Depot)
                        equipSub = to;
                    Turn(to == EquipPage.Depot ? Tab.Chandlery : Tab.Equipment);
                },
                to == current,
                17
            );
    }

    /// <summary>
    /// Lays out the page of guns from one profile. The number mounted is read once and used for the
    /// counter as well as for the look and the action of the clear button.
    /// </summary>
    void BuildCannons(ProfileData p)
    {
        var (mounted, slots, repair) = (EconomyCatalog.Equipped(p), EconomyCatalog.CannonSlots(p), MountedOf(p, isRepair: true));
        Counter(Econ("cannon_pdr24"), L10n.F("Cannons {0:N0} / {1:N0}", mounted, slots), "Cannon slots used / total", -252);
        Counter(Econ("cannon_repair1"), L10n.F("Repair guns {0:N0}", repair), "Repair cannons mounted", -10);
        Counter(
            Econ(EconomyCatalog.GoldDeck.Icon),
            L10n.F("Decks {0} / {1}", p.goldDecks + p.eliteDecks, 8),
            "Decks built (more decks = more cannon slots)",
            232
        );
        var card = ShipPanel(p, -10);
        EquipSets(card, p);
        storageCol = EquipColumn("In storage", -232, p, isMounted: false);
        equippedCol = EquipColumn("Equipped", 150, p, isMounted: true);
        EquipValues(p);
        Note(content, Mixed, Italic, 18, GoldHi, -232, -314, 374, 44);
        var clear = Btn(
            content,
            "Clear equipment",
            360,
            44,
            150,
            -316,
            () =>
            {
                // The button stays in place with nothing mounted, only dulled, and a press then
                // sends no order.
                if (mounted > 0)
                    Order(ShopOp.UnequipAll, "");
            },
            kind: mounted > 0 ? UiStyle.Kind.Danger : UiStyle.Kind.Normal
        );
        if (mounted == 0)
            Dull(clear);
        Btn(content, "Shop", 240, 44, 482, -316, () => Turn(Tab.Foundry), kind: UiStyle.Kind.Primary);
        // Drawn last so that the dialog lies over the columns.
        DrawMoveDialog();
    }

    /// <summary>
    /// A type the catalogue doesn't know yields null, which equals neither true nor false, so such
    /// a stack is counted in neither group. EquipColumn and AllThatFit filter the same way.
    /// </summary>
    static int MountedOf(ProfileData p, bool isRepair) =>
        p.cannons.Where(stack => EconomyCatalog.Cannon(stack.type)?.Repair == isRepair).Sum(static stack => stack.equipped);

    void Counter(Sprite? icon, string text, string tip, float x)
    {
        var plate = Fill(content, "Counter", Colour.White, 230, 36, x, 256);
        UiStyle.Button(plate, UiStyle.Kind.Normal, 10);
        Tip(plate, $"<b>{L10n.T(tip)}</b>");
        Img(plate.Rect, icon, Colour.White, 30, 30, -94);
        Label(plate.Rect, text, Heading, 16, Foam, 16, 0, 184, TextPlace.Middle);
    }

    /// The ship that is fitted out; `y` is the middle of her picture.
    Rect ShipPanel(ProfileData p, float y)
    {
        var card = Panel(content, 176, 560, -527, -40);
        // Without a chosen design the default picture is shown, and the name below falls back to
        // "Your ship" if the design isn't found.
        Img(card, DesignSprite(p.activeDesign.Length > 0 ? p.activeDesign : DesignCatalog.Default), Colour.White, 168, 168, 0, y);
        Label(card, DesignCatalog.Find(p.activeDesign)?.Name ?? "Your ship", Heading, 18, GoldHi, 0, y - 74, 166, TextPlace.Middle);
        Label(card, L10n.F("Hull {0:N0}", EconomyCatalog.MaxHp(p)), Heading, 17, Foam, 0, y - 102, 166, TextPlace.Middle);
        return card;
    }

    Rect ColumnFrame(string title, float x)
    {
        Label(content, title, Heading, 20, GoldHi, x, 214, 340);
        var frame = Fill(content, "Column_" + title, column, 374, 474, x, -52);
        frame.IsTarget = true;
        Framed(frame, 1);
        return frame.Rect;
    }

    /// <summary>
    /// Draws one column, storage or mounted, with a foldable header and a grid of cells for each
    /// kind of gun. Returns the frame, not the scrolling list inside it.
    /// </summary>
    Rect EquipColumn(string title, float x, ProfileData p, bool isMounted)
    {
        var frame = ColumnFrame(title, x);
        var list = Scroll(frame, 366, 460, 0, 0);
        var isFull = EconomyCatalog.Equipped(p) >= EconomyCatalog.CannonSlots(p);
        // Distance from the top of the list to the next thing placed. Every branch below must add
        // the height it has used, or what follows would overlap it.
        var down = 4f;
        foreach (var (id, name, isRepair) in gunGroups)
        {
            // Only stacks with guns on this column's side. One that is partly mounted appears in
            // both columns, each with its own share.
            var shown = p.cannons.Where(stack => EconomyCatalog.Cannon(stack.type)?.Repair == isRepair && Of(stack) > 0).ToArray();
            var (sum, key) = (shown.Sum(stack => (long)Of(stack)), (isMounted ? "e:" : "s:") + id);
            var isClosed = equipClosed.Contains(key);
            // A header with guns is 300 wide and leaves room for the button of MoveAll at 308;
            // together they end at 352, just like the 350 of an empty group's header placed at 2.
            var head = Btn(
                list,
                L10n.F("{0}  {1} ({2:N0})", isClosed ? "+" : "-", L10n.T(name), sum),
                sum == 0 ? 350 : 300,
                32,
                0,
                0,
                () =>
                {
                    // Remove returns false if the group was open, and only then is it added, so
                    // one press folds and the next unfolds.
                    if (!equipClosed.Remove(key))
                        equipClosed.Add(key);
                    Click();
                    Rebuild();
                },
                size: 16
            );
            Corner(head.Rect, 2, -down);
            // Full slots hold up mounting only; guns can be unmounted at any time. The button
            // comes before the test for folding, so a folded group can still be moved.
            if (sum > 0)
                MoveAll(list, p, id, isRepair, isMounted, !isMounted && isFull, down);
            down += 40;
            if (isClosed)
                continue;
            if (shown.Length == 0)
            {
                Corner(Label(list, isMounted ? "none mounted" : "none in storage", Italic, 15, Muted, 0, 0, 300).Rect, 14, -down);
                down += 34;
                continue;
            }
            // Four cells to a row: the sixth gun, i = 5, lands in column 1 of row 1, at x = 6 + 86
            // = 92 and one step of 74 down.
            for (var i = 0; i < shown.Length; i++)
                GunCell(list, shown[i], Of(shown[i]), isMounted, 6 + i % 4 * 86, down + i / 4 * 74);
            // Adding 3 rounds the rows up: five guns take (5 + 3) / 4 = 2 rows, so 148 and a gap
            // of 8.
            down += (shown.Length + 3) / 4 * 74 + 8;
        }
        list.Size = new(list.Size.X, Math.Max(down, 440));
        return frame;

        // What this column counts of a stack: the mounted guns, or those owned but not mounted.
        int Of(CannonStack stack) => isMounted ? stack.equipped : stack.owned - stack.equipped;
    }

    /// <summary>
    /// Stands under the storage column, and is also the answer when mounting all finds no set worth
    /// mounting.
    /// </summary>
    const string Mixed = "Guns of one kind fire together; mixed ones wait for the slowest.";

    /// <summary>
    /// Button that moves a whole group to the other column. Unmounting is one order for the group,
    /// while mounting needs a series, since AllThatFit may choose several stacks with different
    /// counts.
    /// </summary>
    void MoveAll(Rect list, ProfileData p, string id, bool isRepair, bool isMounted, bool isFull, float down)
    {
        var all = Btn(
            list,
            isMounted ? "<<" : ">>",
            44,
            32,
            0,
            0,
            () =>
            {
                // Tested at the press although the button is already faded: it still takes clicks,
                // so that the player is told why nothing moves.
                if (isFull)
                    Refuse(SlotsUsed);
                else if (isMounted)
                    Order(ShopOp.UnequipAll, id);
                else if (AllThatFit(p, isRepair) is { Count: > 0 } fitting)
                    OrderSeries("mount " + id, fitting);
                else
                    Refuse(Mixed);
            },
            size: 14
        );
        Corner(all.Rect, 308, -down);
        if (isFull)
            all.Object.Add<CanvasGroup>().Alpha = 0.35f;
        Tip(all.Face!, $"<b>{L10n.T(isMounted ? "Unmount all" : "Mount all that fit")}</b>");
    }

    /// The slots may not do for all guns in storage, and one that is slower or reaches farther holds up all others: what makes the
    /// strongest broadside.
    static List<(ShopOp, string, int, int)> AllThatFit(ProfileData p, bool isRepair)
    {
        // The guns already mounted are the starting point of every trial, as they stay and fire
        // along with whatever is added.
        var mounted = Broadside.Of(p, isRepair);
        // Starts at today's strength, so a set that would weaken the broadside is never chosen. If
        // no trial reaches it, the list stays empty and MoveAll refuses.
        var (strongest, fitting) = (mounted.Strength, new List<(ShopOp, string, int, int)>());
        // Stored guns of this kind, strongest first, judged with the shot of the mounted
        // broadside. Types missing from the catalogue drop out in the filter, so gun is set from
        // there on.
        var stored = (
            from stack in p.cannons
            let gun = EconomyCatalog.Cannon(stack.type)
            where gun?.Repair == isRepair && stack.owned > stack.equipped
            orderby gun.Strength(stack.level, mounted.Shot) descending
            select (Stack: stack, Gun: gun, Reload: gun.Reload(stack.level), Range: gun.Range(stack.level))
        ).ToArray();
        // Every pairing of one gun's reload with another's range is tried as a limit, the range
        // never below that of the mounted guns. Reloads of 5 and 8 with ranges of 300 and 400 over
        // a mounted 350 give four trials: 5 or 8 seconds, each with 350 or 400.
        var limits = from one in stored from other in stored select (one.Reload, Math.Max(other.Range, mounted.Range));
        foreach (var (slowest, longest) in limits.Distinct())
        {
            var (guns, orders) = (mounted, new List<(ShopOp, string, int, int)>());
            // Each trial begins again with all free slots.
            var free = EconomyCatalog.CannonSlots(p) - EconomyCatalog.Equipped(p);
            var held = stored.Where(one => one.Reload <= slowest && one.Range <= longest);
            // The sort is stable, so guns that Reaches rates alike keep their order by strength,
            // and the slots go to the strongest of them first.
            foreach (var (stack, gun, _, _) in held.OrderByDescending(one => Broadside.Reaches(one.Range, longest)))
            {
                if (free < 1)
                    break;
                // The last stack may be mounted in part: with 3 slots free, 10 owned and 4
                // mounted, 3 of the 6 left are ordered.
                var count = Math.Min(free, stack.owned - stack.equipped);
                free -= count;
                guns = guns.With(gun, stack.level, count);
                orders.Add((ShopOp.Equip, stack.type, stack.level, count));
            }
            // Equal strength is enough, so guns can be mounted even where they add nothing to it.
            // Among equal trials the last one wins.
            if (guns.Strength >= strongest)
                (strongest, fitting) = (guns.Strength, orders);
        }
        return fitting;
    }

    Image Cell(Rect list, string name, Sprite? icon, string count, float x, float down)
    {
        var cell = Card(list, name, 78, 68);
        Corner(cell.Rect, x, -down);
        Img(cell.Rect, icon, Colour.White, 60, 60);
        var text = Label(cell.Rect, count, Heading, 15, Colour.White, 0, -22, 70, TextPlace.MiddleRight);
        Shadow(text);
        Hover(cell.Rect, 1.06f);
        return cell;
    }

    /// <summary>
    /// One stack in the grid. A click moves the stack, dragging lets the player choose how many,
    /// and the tip tells both along with the gun's figures at this level. The type must be in the
    /// catalogue, which EquipColumn has made sure of.
    /// </summary>
    void GunCell(Rect list, CannonStack stack, int count, bool isMounted, float x, float down)
    {
        var (cannon, level) = (EconomyCatalog.Cannon(stack.type)!, stack.level);
        var cell = Cell(list, $"Gun_{stack.type}_{level}", Econ(cannon.Icon), Short(count), x, down);
        if (level > 0)
            Shadow(Label(cell.Rect, L10n.F("Lv{0}", level), Heading, 13, Teal, 4, 22, 66));
        cell.Object.Add<Button>().Clicked += () =>
        {
            lastClicked = cell.Rect;
            // Looks at the profile held at the moment of the click, which may be newer than the
            // one the cell was drawn from. Only mounting can fail for want of slots.
            if (!isMounted && snap is { } p && EconomyCatalog.Equipped(p) >= EconomyCatalog.CannonSlots(p))
                Refuse(SlotsUsed);
            else
                Order(isMounted ? ShopOp.Unequip : ShopOp.Equip, stack.type, level, 1000);
        };
        cell.Object.Add<EquipDragCell>().Init(this, stack, count, isMounted, Econ(cannon.Icon));
        var how = isMounted
            ? "mounted: click to unmount all, or drag to storage and choose how many"
            : "in storage: click to mount as many as fit, or drag to Equipped and choose how many";
        Tip(
            cell,
            L10n.F("<b>{0}</b>{1}\n{2:N0} {3}\n", L10n.T(cannon.Name), level > 0 ? L10n.F("  ·  level {0}", level) : "", count, L10n.T(how))
                + (
                    cannon.Repair
                        ? L10n.F(
                            "Repairs {0:0} a ball  ·  range {1:0} m  ·  reload {2:0.0} s",
                            cannon.Heal(level) * EconomyCatalog.RepairHealScale,
                            cannon.Range(level),
                            cannon.Reload(level)
                        )
                        : L10n.F(
                            "Hit {0:0}%  ·  damage {1:0}  ·  range {2:0} m  ·  reload {3:0.0} s",
                            100 * cannon.Hit,
                            cannon.BaseDamage,
                            cannon.Range(level),
                            cannon.Reload(level)
                        )
                )
        );
    }

    /// <summary>
    /// Hit, crit and damage are averages over the damage guns mounted in the profile; reload, range
    /// and repair figures come from the battery of the local ship. The two can be present
    /// separately, so each row decides for itself whether to show a dash.
    /// </summary>
    void EquipValues(ProfileData p)
    {
        // Repair guns are left out, and so are types the catalogue doesn't know, as null doesn't
        // match the pattern.
        var guns = p
            .cannons.Where(static stack => stack.equipped > 0 && EconomyCatalog.Cannon(stack.type) is { Repair: false })
            .Select(static stack => (Gun: EconomyCatalog.Cannon(stack.type)!, Level: stack.level, Count: stack.equipped))
            .ToArray();
        var count = guns.Sum(static one => one.Count);
        var battery = ShipLoadout.Local.OrNull()?.Get<ShipCannonBattery>();
        // Reload and range need both a battery and a damage gun in the profile; the repair range
        // needs a battery with at least one repair gun.
        var (fires, mends) = (battery.OrNull() != null && count > 0, battery is { RepairGuns: > 0 });
        var panel = Values();
        var y = 206f;
        Value(panel, "Broadside guns", $"{count:N0}", ref y);
        Value(panel, "Reload time", fires ? L10n.F("{0:0.0} s", battery!.CooldownSeconds) : "-", ref y);
        Value(panel, "Range", fires ? L10n.F("{0:0} m", battery!.RangeMeters) : "-", ref y);
        Value(panel, "Hit probability", count > 0 ? $"{100 * Mean(static (gun, _) => gun.Hit):0}%" : "-", ref y);
        Value(panel, "Critical hit probability", $"+{100 * Mean(static (gun, level) => gun.Crit(level)):0}%", ref y);
        Value(panel, "Critical damage", $"+{100 * Mean(static (gun, level) => gun.CritDamage(level)):0}%", ref y);
        Value(panel, "Cannon damage", count > 0 ? L10n.F("{0:0.#} a ball", Mean(static (gun, _) => gun.BaseDamage)) : "-", ref y);
        Value(panel, "Repair guns", battery ? $"{battery.RepairGuns:N0}" : "-", ref y);
        Value(panel, "Repair range", mends ? L10n.F("{0:0} m", battery!.RepairRange) : "-", ref y);
        // Without a battery the harpoon's reload is taken from the catalogue.
        Value(
            panel,
            "Harpoon range · reload",
            L10n.F("{0:0} m · {1:0.#} s", LoadoutCatalog.HarpoonRange, battery.OrNull()?.HarpoonReloadNow ?? LoadoutCatalog.HarpoonReload),
            ref y
        );
        Value(panel, "Hull", $"{EconomyCatalog.MaxHp(p):N0}", ref y);

        // Weighted by the number of guns: 10 with a Hit of 0.6 and 30 with 0.8 make (6 + 24) / 40
        // = 0.75. With no guns it returns 0 instead of dividing by zero.
        float Mean(Func<CannonDef, int, float> of) => count == 0 ? 0 : guns.Sum(one => one.Count * of(one.Gun, one.Level)) / count;
    }

    Rect Values()
    {
        var panel = Panel(content, 250, 550, 482, -10);
        Label(panel, "Values", Heading, 22, GoldHi, 0, 246, 220);
        return panel;
    }

    /// <summary>
    /// Writes one row with a thin line below it and moves y down by 42 for the next, so the order
    /// of the calls is the order on the panel: 206, 164, 122 and so on.
    /// </summary>
    static void Value(Rect panel, string name, string value, ref float y, Colour? colour = null)
    {
        Note(panel, name, Body, 16, amber, -49, y, 126, 38, TextPlace.MiddleLeft);
        Label(panel, value, Heading, 16, colour ?? Foam, 66, y, 92, TextPlace.MiddleRight);
        Fill(panel, "Line", thinLine, 224, 1, 0, y - 20);
        y -= 42;
    }
}
