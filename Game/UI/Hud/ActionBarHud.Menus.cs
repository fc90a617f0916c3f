/*
 * Builds and runs the pop-up menus that list the loadout entries of one category, two cells to a
 * row. OpenMenu closes the previous menu, filters the catalogue, sizes the window and has Cell
 * make one Row per entry; UpdateRows then writes counts and states into those rows, at opening and
 * again on each frame. A click goes to UseOrLoad, a drag to the item bar through StartDrag.
 * CloseMenu resets popup, openMenu, MenuOpen, hoveredRow and rows together, and the tooltip relies
 * on hoveredRow being cleared along with popup.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Hud;

/// The menus over the command bar: what is aboard of one kind. A press uses a thing, a drag puts it on the item bar.
public sealed partial class ActionBarHud
{
    const float CellW = 300,
        CellH = 84,
        CellGap = 8,
        MenuW = 648,
        MenuHead = 66,
        BelowTop = 100,
        BesideRuler = 36,
        LineW = 190,
        SmallestName = 14,
        AboveStat = 6;
    /// <summary>
    /// The leading space belongs to it, so that ShortName cuts "Chain Ammunition" to "Chain"
    /// without a trailing blank.
    /// </summary>
    const string SameWord = " Ammunition";
    const int Columns = 2,
        MostRows = 6,
        MostRowsTouch = 4;

    static readonly Colour statInk = new(0.86f, 0.8f, 0.68f),
        paperInk = new(0.96f, 0.91f, 0.78f),
        badInk = new(1, 0.5f, 0.4f),
        mutedInk = new(0.66f, 0.7f, 0.68f),
        warm = new(1, 0.93f, 0.78f);

    // csharpier-ignore
    static readonly Dictionary<LoadoutCategory, (string Title, string Empty)> menus = new()
    {
        [LoadoutCategory.Ammo]     = ("AMMO SELECTION",        "The Shop (B) sells them."),
        [LoadoutCategory.Harpoon]  = ("HARPOON SELECTION",     "The Shop (B) sells them."),
        [LoadoutCategory.Item]     = ("ITEM SELECTION",        "The Shop (B) sells them."),
        [LoadoutCategory.BonusMap] = ("BONUS MAP SELECTION",   "Bonus maps come from Cauldron map pieces."),
        [LoadoutCategory.Buff]     = ("BUFF SELECTION",        "The Shop (B) sells them."),
        [LoadoutCategory.Material] = ("MATERIALS IN THE HOLD", "Materials come from sea monsters, boarded ships and events."),
    };

    sealed record Row(LoadoutEntry Entry, Image Cell, CanvasGroup Group, Line Count, Line State);

    readonly List<Row> rows = [];
    SceneObject? popup;
    /// <summary>
    /// Kind of the slot whose menu is open, or null. The tooltip compares with it, so that a slot
    /// isn't explained while its own menu is up.
    /// </summary>
    SlotKind? openMenu;
    Row? hoveredRow;

    /// One of the command slots' menus is open.
    public static bool MenuOpen { get; private set; }

    /// Opens the menu of a category as its slot would.
    public static void DebugOpenMenu(LoadoutCategory category)
    {
        var slot = Array.Find(commands, command => command.Menu == category);
        foreach (var bar in Live.All<ActionBarHud>().ToArray())
            if (slot != null)
                bar.OpenMenu(slot.Kind, category);
    }

    static bool CanDrag(LoadoutCategory category) => category is LoadoutCategory.Ammo or LoadoutCategory.Item or LoadoutCategory.Buff;

    /// <summary>
    /// The list is picked once, at opening. A thing that runs out while the menu is up keeps its
    /// cell and is only dimmed by UpdateRows.
    /// </summary>
    void OpenMenu(SlotKind kind, LoadoutCategory category)
    {
        CloseMenu();
        // Retired entries are left out, and admin entries are for admins only. Of the rest, an
        // unlimited one shows whatever the hold contains, a counted one when the loadout has it,
        // and a bonus map also while a run of it is saved. Without a ship only unlimited entries
        // and saved runs remain.
        LoadoutEntry[] entries =
        [
            .. LoadoutCatalog.All.Where(entry =>
                entry.Category == category
                && entry is { Retired: false }
                && (!entry.AdminOnly || AdminPanel.IAmAdmin)
                && (entry.Unlimited || loadout.OrNull()?.Has(entry.Index) == true || BonusRunSaved(entry.Index))
            ),
        ];
        (openMenu, MenuOpen) = (kind, true);
        OpenWindows.Opened(this, CloseMenu);
        // Rounds up to whole rows and keeps one for an empty menu: 5 entries give (5 + 1) / 2 = 3,
        // none gives (1 + 1) / 2 = 1.
        var needed = (Math.Max(entries.Length, 1) + 1) / Columns;
        // The smallest of three limits: the rows needed, the cap for touch or desktop, and what
        // the canvas height allows. At a height of 1080 RowsThatFit is (1080 - 212 - 34 - 100 - 66
        // - 42 + 8) / 92 = 6.9, cut to 6; the 8 is added because the last row has no gap after it.
        // At 720 it is 2, and it doesn't go below 1.
        var seen = Math.Min(needed, Math.Min(MobileControls.Active ? MostRowsTouch : MostRows, RowsThatFit));
        // Gaps lie only between rows: 3 rows take 3 * 84 + 2 * 8 = 268, and a window with the drag
        // hint 66 + 268 + 42 = 376.
        var listH = CellH * seen + CellGap * (seen - 1);
        var window = Image.Make(
            "Menu_" + category,
            panel.Object,
            null,
            Colour.White,
            new(MenuW, MenuHead + listH + (CanDrag(category) ? 42 : 28))
        );
        window.IsTarget = true;
        UiStyle.Window(window, 18);
        // Measured from the middle of the canvas. On desktop the left edge is to keep 36 units
        // from the left side: at a width of 1600 the middle of the window goes to 360 - 800 =
        // -440. At 1920 that would be -600, but the Max below stops it at -474. On touch PanelX is
        // taken off, because the window is a child of the panel.
        var leftMost = (MobileControls.Active ? 664 : BesideRuler + MenuW / 2) - root.Width / 2;
        (window.Rect.Anchor, window.Rect.Pivot, window.Rect.Position) = (
            new(0.5f, 1),
            new(0.5f, 0),
            new(MobileControls.Active ? leftMost - PanelX : Math.Max(leftMost, -474), 30)
        );
        HudRoom.Take(HudPart.OpenMenu, window.Rect);
        popup = window.Object;
        // The lookup throws for a category that menus doesn't hold, so a new kind of menu needs
        // its title and empty text there first.
        Head(popup, menus[category].Title);
        var isLong = needed > seen;
        // csharpier-ignore
        if (CanDrag(category))
            Note(popup, (MobileControls.Active, isLong) switch
            {
                (true, true)   => "Swipe for more  ·  tap to use  ·  drag sideways onto the item bar",
                (true, false)  => "Tap to use  ·  drag sideways onto the item bar",
                (false, true)  => "Scroll for more  ·  click to use  ·  drag onto the item bar",
                (false, false) => "Click to use  ·  drag onto the item bar",
            }, 0, 23);
        if (entries.Length == 0)
            Note(popup, $"{L10n.T("Nothing in the hold yet.")}\n{KeyHint.Own(menus[category].Empty, Bind.Foundry)}", 0.5f, -10);
        // Cells hang in the scrolled content or straight on the window. On the window they start
        // below the head, 66 down; in the content only 2 down, half of the 4 spare units that
        // ScrollingList adds.
        var list = isLong ? ScrollingList(popup, listH, needed) : popup;
        for (var i = 0; i < entries.Length; i++)
            rows.Add(Cell(list, entries[i], i, isLong ? 2 : MenuHead, CanDrag(category)));
        UpdateRows();
        CombatAudio.Ensure().PlayImpact(2.2f, 0.12f);
    }

    /// A menu's title and cross must stay below the rulers.
    int RowsThatFit => Math.Max(1, (int)((root.Height - PanelH - 34 - BelowTop - MenuHead - 42 + CellGap) / (CellH + CellGap)));

    void Head(SceneObject window, string title)
    {
        var bar = Image.Make("TitleBar", window, HudArt.Get("menu_titlebar", 34), Colour.White, new(626, 48));
        (bar.Style, bar.BorderFactor) = (ImageStyle.Sliced, 2.2f);
        bar.Rect.Pin(0.5f, 1, new(0, -33));
        HudArt.Outline(Label.Make(bar.Object, title, LoginChrome.Heading, 24, CombatHud.GoldHi, TextPlace.Middle, new(528, 32)), 1.5f);
        var cross = Image.Make("Close", bar.Object, HudArt.Get("menu_close"), Colour.White, new(34));
        (cross.KeepsAspect, cross.IsTarget) = (true, true);
        cross.Rect.Pin(1, 0.5f, new(-30, 0));
        TouchPad.Add(cross.Rect, new(100));
        var pointer = cross.Object.Add<HudPointer>();
        pointer.Enter = () => cross.Colour = new(1, 0.85f, 0.85f);
        pointer.Exit = () => cross.Colour = Colour.White;
        pointer.Click = () =>
        {
            CloseMenu();
            CombatAudio.Ensure().PlayImpact(2.6f, 0.08f);
        };
    }

    static void Note(SceneObject window, string text, float anchor, float y)
    {
        var note = Label.Make(window, text, LoginChrome.Italic, 19, paperInk, TextPlace.Middle, new(608, anchor > 0 ? 60 : 22));
        (note.Wraps, note.SmallestSize) = (anchor > 0, 13);
        note.Rect.Pin(0.5f, anchor, new(0, y));
    }

    /// <summary>
    /// Makes the viewport, the content and the bar, and gives back the content for the cells to
    /// hang in. The content has the full height, the viewport only that of the rows on show: 8 rows
    /// with 6 seen make 732 against 548.
    /// </summary>
    static SceneObject ScrollingList(SceneObject window, float height, int rows)
    {
        var view = Image.Make("Viewport", window, null, Colour.Clear, new(624, height + 4));
        view.IsTarget = true;
        view.Rect.Tie(0.5f, 1, new(0, -64));
        view.Object.Add<SoftClip>().Softness = new(0, 16);
        var content = Rect.Make("Content", view.Object, new(624, CellH * rows + CellGap * (rows - 1) + 4)).Tie(0.5f, 1, default);
        var bar = Image.Make("Scrollbar", window, null, Colour.Black.Faded(0.35f), new(10, height - 4));
        (bar.IsTarget, bar.Radius) = (true, RoundedBar.Pill);
        bar.Rect.Tie(1, 1, new(-8, -68));
        var thumb = Image.Make("Thumb", Rect.Make("Sliding", bar.Object).Stretch().Object, null, new(1, 0.82f, 0.42f, 0.95f));
        thumb.Rect.Stretch();
        thumb.Radius = RoundedBar.Pill;
        var scrollBar = bar.Object.Add<ScrollBar>();
        (scrollBar.Handle, scrollBar.Face) = (thumb.Rect, thumb);
        var scroll = view.Object.Add<ScrollView>();
        scroll.Content = content;
        scroll.View = view.Rect;
        scroll.Bar = scrollBar;
        scroll.Vertical = 1;
        return content.Object;
    }

    Row Cell(SceneObject list, LoadoutEntry entry, int i, float top, bool canDrag)
    {
        var cell = Image.Make("Cell_" + entry.Id, list, null, Colour.White, new(CellW, CellH));
        (cell.Style, cell.BorderFactor, cell.IsTarget) = (ImageStyle.Sliced, 2.8f, true);
        // Even entries go left, odd ones right; 154 is half a cell plus half a gap, 150 + 4. Entry
        // 3 on an unscrolled window lies in row 1, its middle 42 + 66 + 92 = 200 below the top.
        cell.Rect.Pin(0.5f, 1, new(i % Columns == 0 ? -154 : 154, -(CellH / 2 + top + (CellH + CellGap) * (i / Columns))));
        var icon = Image.Make(
            "Icon",
            cell.Object,
            HudArt.Legacy("HudV2/Bar/" + entry.Icon),
            entry.Locked ? new(0.45f, 0.5f, 0.55f) : Colour.White,
            new(62)
        );
        icon.Rect.Pin(0, 0.5f, new(44, 0));
        var title = Text(
            LanguageCase.Upper(ShortName(entry), L10n.Code),
            LoginChrome.Heading,
            18,
            TierColor(entry),
            192,
            TextPlace.MiddleLeft,
            0,
            new(84, 20)
        );
        title.IsAsIs = true;
        FitName(title);
        var stat = new Line(Text("", LoginChrome.Body, 15, statInk, 192, TextPlace.MiddleLeft, 0, new(84, -2)));
        // Written only here, so a number read from the profile, such as the map pieces held, stays
        // as it was when the menu opened.
        WriteStat(stat, entry);
        var count = new Line(Text("", LoginChrome.Body, 15, statInk, 192, TextPlace.MiddleLeft, 0, new(84, -22)));
        var state = new Line(Text("", LoginChrome.Heading, 15, CombatHud.GoldHi, 120, TextPlace.MiddleRight, 1, new(-22, -22)));
        var row = new Row(entry, cell, cell.Object.Add<CanvasGroup>(), count, state);
        var pointer = cell.Object.Add<HudPointer>();
        pointer.Enter = () => (hoveredRow, cell.Colour) = (row, warm);
        pointer.Exit = () =>
        {
            // The pointer may enter the next cell before it leaves this one; the check keeps that
            // newer row from being wiped.
            if (hoveredRow == row)
                hoveredRow = null;
            cell.Colour = Colour.White;
        };
        pointer.Click = () =>
        {
            // The menu stays open when there is no ship or when UseOrLoad returns false.
            if (loadout && UseOrLoad(entry))
                CloseMenu();
        };
        if (!canDrag || entry.Locked)
            return row;
        // The -1 marks a drag that starts in a menu rather than on the item bar; CloseMenu ends
        // drags that carry this mark.
        var drag = cell.Object.Add<HudDrag>();
        (drag.Begin, drag.Move, drag.End) = (e => StartDrag(entry.Index, -1, e), MoveGhost, _ => EndDrag());
        return row;

        Label Text(string text, Font font, float size, Colour colour, float width, TextPlace place, float side, Vector2 at)
        {
            var label = Label.Make(cell.Object, text, font, size, colour, place, new(width, 22));
            label.Rect.Tie(side, 0.5f, at);
            label.SmallestSize = 10;
            HudArt.Outline(label, 1.2f);
            return label;
        }
    }

    /// A name too long for its line gets two. They grow upwards, clear of the line below.
    static void FitName(Label name)
    {
        name.SmallestSize = SmallestName;
        if (name.PreferredWidth <= name.Rect.Width)
            return;
        name.FontSize = SmallestName;
        name.Wraps = true;
        name.LineSpacing = 0.76f;
        name.Place = TextPlace.LowerLeft;
        (name.Rect.Pivot, name.Rect.Position) = (default, name.Rect.Position with { Y = AboveStat });
    }

    void CloseMenu()
    {
        // Whatever is dragged out of it goes too: a cell that is gone hears of no release.
        if (draggedEntry >= 0 && draggedFrom < 0)
            EndDrag();
        if (popup)
            popup.Destroy();
        popup = null;
        openMenu = null;
        MenuOpen = false;
        hoveredRow = null;
        OpenWindows.Closed(this);
        // UpdateRows runs on each frame and would otherwise write to the labels of destroyed
        // cells.
        rows.Clear();
    }

    void UpdateRows()
    {
        if (!loadout)
            return;
        foreach (var row in rows)
        {
            var (i, entry) = (row.Entry.Index, row.Entry);
            var (count, isUnlimited) = (loadout.Count(i), loadout.IsUnlimited(i));
            var word = entry.Category switch
            {
                LoadoutCategory.Ammo or LoadoutCategory.Harpoon => "SHOTS",
                LoadoutCategory.Material => "IN HOLD",
                _ => "OWNED",
            };
            if (entry.Locked)
                row.Count.Write("COMING SOON");
            else if (isUnlimited)
                row.Count.Write("{0} ∞", L10n.T(word));
            else
                row.Count.Write("{0} {1:N0}", L10n.T(word), count);
            var isHeld = isUnlimited || count > 0;
            row.Count.Label.Colour = entry.Locked || isHeld ? statInk : badInk;
            // A locked entry skips ShowState, so its state text stays empty. For the others the
            // call writes the text as well as giving the answer, and has to come before the width
            // of that text is read below.
            var isMarked = !entry.Locked && ShowState(row.State, entry, isHeld);
            row.State.Label.Colour = isMarked ? CombatHud.GoldHi : mutedInk;
            row.Count.Label.Rect.Size = new(LineW - row.State.Label.PreferredWidth, 22); // both stand on one line
            row.Cell.Sprite = HudArt.Get(isMarked ? "menu_cell_hi" : "menu_cell", 40);
            row.Group.Alpha = entry.Locked || !isHeld ? 0.5f : 1;
        }
    }

    /// Whether it is loaded, on or running.
    bool ShowState(Line state, LoadoutEntry entry, bool isHeld)
    {
        var i = entry.Index;
        // Index of the entry now selected in the weapon this one would go into. Repair shot is
        // tested before the category, so it is compared with the repair selection even when it
        // belongs to Ammo. A value of -1 leads on to the checks for toggles, effects and
        // cooldowns.
        var loaded =
            entry.RepairAmmo > 0 ? loadout!.SelectedRepairAmmo
            : entry.HarpoonDamage > 0 ? loadout!.SelectedHarpoon
            : entry.Category == LoadoutCategory.Ammo ? loadout!.SelectedAmmo
            : -1;
        if (loaded >= 0)
            state.Write(
                loaded != i ? ""
                : entry.RepairAmmo > 0 ? "IN REPAIR GUNS"
                : "LOADED"
            );
        else if (entry.Toggle)
            state.Write(loadout!.ToggleOn(i) ? "ON" : "");
        else if (entry is { Duration: > 0, Target: ActionTarget.None } && loadout!.BuffActive(i))
        {
            // A running effect is tested before the cooldown, so a thing with both counts down its
            // effect and is marked; with only a cooldown left it isn't.
            WriteSeconds(state, "{0} MIN", "{0} S", loadout.BuffLeft(i));
            return true;
        }
        else if (loadout!.CooldownLeft(i) > 0.05f)
        {
            WriteSeconds(state, "{0} MIN", "{0} S", loadout.CooldownLeft(i));
            return false;
        }
        else
        {
            state.Write(
                !isHeld
                    ? ""
                    : entry.Target switch
                    {
                        ActionTarget.Ally => "ALLY",
                        ActionTarget.Enemy => "ENEMY",
                        _ => "",
                    }
            );
            return false;
        }
        // Only the first two branches get here. With entry 5 selected, entry 5 is marked, while
        // entry 3 of the same kind has an empty text and no mark.
        return loaded == i || entry.Toggle && loadout!.ToggleOn(i);
    }

    /// <summary>
    /// Seconds below 120, whole minutes from there on: 119 gives 119 S, 200 gives 3 MIN.
    /// MathF.Round takes halves to the even number, so 150 seconds, or 2.5 minutes, show as 2.
    /// </summary>
    static void WriteSeconds(Line line, string minutes, string seconds, float t)
    {
        if (t >= 120)
            line.Write(minutes, MathF.Round(t / 60));
        else
            line.Write(seconds, MathF.Round(t));
    }

    /// The one number that matters about a thing.
    static void WriteStat(Line line, LoadoutEntry entry)
    {
        // The first test that fits wins, so the order carries meaning: repair shot comes before
        // the plain damage of ammo, and a harpoon gets its general line only if no figure was
        // found for it. A RepairAmmo of 1.25 reads REPAIR +25 %; above 0 and up to 1 it reads
        // REPAIR CANNONS.
        if (entry.RepairAmmo > 1)
            line.Write("REPAIR +{0:0} %", 100 * (entry.RepairAmmo - 1));
        else if (entry.RepairAmmo > 0)
            line.Write("REPAIR CANNONS");
        else if (entry.HarpoonDamage > 0)
            line.Write("MONSTER DAMAGE {0:N0}", entry.HarpoonDamage);
        else if (entry.Category == LoadoutCategory.Ammo)
            line.Write("DAMAGE {0:N0}", entry.Damage);
        else if (entry.RocketDamage > 0 || entry.MineDamage > 0)
            line.Write("DAMAGE {0:N0}", Math.Max(entry.RocketDamage, entry.MineDamage));
        else if (entry.FullRepair || entry.HealFraction > 0)
            line.Write("REPAIR {0:0} %", entry.FullRepair ? 100 : 100 * entry.HealFraction);
        else if (entry.Toggle)
            line.Write(entry.OnVolley ? "1 PER BROADSIDE" : "1 PER HIT TAKEN");
        else if (entry.Duration > 0)
            WriteSeconds(line, "DURATION {0} MIN", "DURATION {0} S", entry.Duration);
        else if (entry.Cooldown > 0)
            WriteSeconds(line, "COOLDOWN {0} MIN", "COOLDOWN {0} S", entry.Cooldown);
        else if (entry.Category == LoadoutCategory.Harpoon)
            line.Write("FOR SEA MONSTERS");
        else if (BonusMaps.ByItem(entry.Index) is { } map)
            line.Write("PIECES {0} / {1}", BonusMaps.PiecesHeld(CaptainProfile.LastSnapshot, map), map.Pieces);
        else
            line.Write(
                entry.Category == LoadoutCategory.BonusMap ? "SEA CHART"
                : entry.Category == LoadoutCategory.Material ? "SHIP MATERIAL"
                : ""
            );
    }

    static bool BonusRunSaved(int item) =>
        BonusMaps.ByItem(item) is { } map && CaptainProfile.LastSnapshot?.bonus.Exists(run => run.id == map.Id) == true;

    /// Only in English is the last word of each kind of shot the same.
    static string ShortName(LoadoutEntry entry) =>
        L10n.Code == "en" && entry.Category == LoadoutCategory.Ammo && entry.Name.EndsWith(SameWord, StringComparison.Ordinal)
            ? entry.Name[..^SameWord.Length]
            : L10n.T(entry.Name);

    /// <summary>
    /// TierColor compares these very strings and the tooltip translates them. A wording changed
    /// only here would give the name the standard colour. Rare is tested first and wins over Elite
    /// or a price in pearls.
    /// </summary>
    static string Tier(LoadoutEntry entry) =>
        entry.Rare ? "Rare tier"
        : entry.Elite || entry.PriceCurrency == Currency.Pearls ? "Elite tier"
        : entry.PriceCurrency == Currency.Event ? "Event tier"
        : "Standard tier";

    // csharpier-ignore
    static Colour TierColor(LoadoutEntry entry) => entry.Locked ? mutedInk : Tier(entry) switch
    {
        "Rare tier"  => new(0.45f, 0.9f, 1),
        "Elite tier" => new(0.8f, 0.55f, 1),
        "Event tier" => new(0.55f, 0.95f, 0.45f),
        _            => new(1, 0.82f, 0.36f),
    };
}
