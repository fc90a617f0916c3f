/*
 * Runs the row of ten orders from one table, commands, whose index is also the index into slots. A
 * click or a key ends in Activate, which calls the command's Act or opens and closes its menu.
 * UpdateCommands then redraws the slots from battery, loadout and targeting, so the orders
 * themselves don't touch counts or cooldowns. BuildCommands has to run before the rest, and
 * ShowKeys after it, because the slots are built with empty key labels.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Hud;

/// The ten orders on the number keys: four acts, and six menus of what is aboard.
public sealed partial class ActionBarHud
{
    /// <summary>
    /// Also names the slot objects and marks in openMenu which menu is open.
    /// </summary>
    public enum SlotKind
    {
        Attack,
        Cancel,
        Board,
        Ammo,
        Harpoon,
        Items,
        Maps,
        Buffs,
        Materials,
        Repair,
    }

    /// <summary>
    /// Each row of the table sets either Menu or Act. Activate relies on that: without an Act it
    /// reads the value of Menu unchecked.
    /// </summary>
    sealed record Command(SlotKind Kind, Bind Key, string Icon, string Title, string Body, LoadoutCategory? Menu, Action<ActionBarHud>? Act)
    {
        /// <summary>
        /// Fill the placeholders of Body from {0} on.
        /// </summary>
        public object?[] Numbers { get; init; } = [];

        /// On a phone there is room for a short word only.
        public string Caption
        {
            // Falls back to the title, so only rows with a long one need to set it: Ammunition
            // becomes Ammo, Harpoons stays.
            get => field ?? Title;
            init;
        }

        /// Those that the text names, after its numbers.
        public Bind[] Keys { get; init; } = [];

        /// <summary>
        /// Numbers come first and key labels follow: Attack has no numbers, so its {0} is the fire
        /// key, while after two numbers a key would be {2}. Put together at each reading, so a
        /// changed key shows without further steps.
        /// </summary>
        public string Told => L10n.F(Body, [.. Numbers, .. Keys.Select(static key => KeyBindings.Label(key))]);
    }

    // csharpier-ignore
    static readonly Command[] commands =
    [
        new(SlotKind.Attack,    Bind.Attack,       "bar_attack",    "Attack",
            "Keep firing broadsides at your target whenever the guns are reloaded. {0} fires a single broadside. With a fellow captain selected and repair cannons mounted, it fires Repair Ammunition at her hull instead.", null, static bar => bar.Attack())
            { Keys = [Bind.Fire] },
        new(SlotKind.Cancel,    Bind.CancelAttack, "bar_cancel",    "Cancel Attack", "Cease fire and stop the attack.", null, static bar => bar.CeaseFire()),
        new(SlotKind.Board,     Bind.Board,        "bar_board",     "Board Ship",
            "Send your crew across: within {0:0} m and below {1:0}% hull (a Seasoned Buccaneer raises that). No damage: a crew fight your Buccaneers can win. Win and you carry off her gold, with luck pearls or materials; a captain loses 2% of his gold. Uses 1 Hemp Rope.", null,
            static bar => bar.loadout!.Board()) { Numbers = [LoadoutCatalog.BoardRange, 100 * LoadoutCatalog.BoardMaxHull] },
        new(SlotKind.Ammo,      Bind.AmmoMenu,     "ammo_chain",    "Ammunition",    "Choose what the guns are loaded with. Drag a shot onto the item bar.", LoadoutCategory.Ammo, null) { Caption = "Ammo" },
        new(SlotKind.Harpoon,   Bind.HarpoonMenu,  "bar_harpoon",   "Harpoons",      "Harpoons for sea monsters.", LoadoutCategory.Harpoon, null),
        new(SlotKind.Items,     Bind.ItemMenu,     "bar_items",     "Items",         "Rockets, mines and what mends your hull. Drag one onto the item bar.", LoadoutCategory.Item, null),
        new(SlotKind.Maps,      Bind.BonusMapMenu, "bar_maps",      "Bonus Maps",    "Charts to special waters.", LoadoutCategory.BonusMap, null) { Caption = "Maps" },
        new(SlotKind.Buffs,     Bind.BuffMenu,     "bar_buffs",     "Buffs",         "Grog, plating and fair winds: timed boons for battle. Drag one onto the item bar.", LoadoutCategory.Buff, null),
        new(SlotKind.Materials, Bind.MaterialMenu, "bar_materials", "Materials",     "Iron, powder and rope in your hold. They come from sea monsters, boarded ships and events.", LoadoutCategory.Material, null),
        new(SlotKind.Repair,    Bind.Repair,       "bar_repair",    "Repair",
            "Click when nobody attacks you: the ship lies still while the crew mends {0:0.#} % of max hull per second. Click again to sail on.", null,
            static bar => bar.loadout!.Repair())
            { Numbers = [100 * LoadoutCatalog.PassiveRepairFraction] },
    ];

    /// <summary>
    /// The loadout index of what the Board slot counts. It must follow if the catalog's indices
    /// change.
    /// </summary>
    const int Rope = 22;

    readonly HudSlot[] slots = new HudSlot[commands.Length];
    /// <summary>
    /// -1 while the pointer is on none of the slots.
    /// </summary>
    int hoveredSlot = -1;

    /// <summary>
    /// The item row uses the same function, so its slots get the same x as these.
    /// </summary>
    static float XOf(int i) => HudSlot.Pitch * i - 279;

    void BuildCommands(SceneObject row)
    {
        for (var i = 0; i < slots.Length; i++)
        {
            // The handlers need their own copy of i. A for loop has one i for all its rounds, and
            // after the loop every handler would see 10.
            var (command, number) = (commands[i], i);
            slots[i] = new HudSlot(row, "Slot_" + command.Kind, XOf(i), "", command.Menu != null);
            slots[i].ShowIcon(command.Icon);
            slots[i].Pointer.Enter = () => hoveredSlot = number;
            // Clears only its own mark: if the next slot's Enter comes before this Exit, the new
            // mark must survive.
            slots[i].Pointer.Exit = () =>
            {
                if (hoveredSlot == number)
                    hoveredSlot = -1;
            };
            slots[i].Pointer.Click = () => Activate(number);
        }
    }

    /// <summary>
    /// Has to be called again after a key is bound anew, since the slots hold the text and not the
    /// binding.
    /// </summary>
    void ShowKeys()
    {
        for (var i = 0; i < slots.Length; i++)
            slots[i].Key.Text = KeyBindings.Label(commands[i].Key);
    }

    public string SlotKeyCaption(int i) => i >= 0 && i < slots.Length ? slots[i].Key.Text : "";

    public void DebugActivate(int i)
    {
        if (i >= 0 && i < slots.Length)
            Activate(i);
    }

    public void DebugHover(int i) => hoveredSlot = i >= 0 && i < slots.Length ? i : -1;

    /// <summary>
    /// Nothing is read while the player types, or letters and digits in a text would give orders.
    /// </summary>
    void HandleKeys()
    {
        if (KeyBindings.Typing)
            return;
        // While a window hides the sea, the keys that open menus are ignored; those that act at
        // once still work.
        for (var i = 0; i < commands.Length; i++)
            if (KeyBindings.Pressed(commands[i].Key) && (commands[i].Menu == null || !OpenWindows.HideSea))
                Activate(i);
        // Comes after the commands and so holds back the F keys alone, which are read from Input
        // directly and not through KeyBindings.
        if (KeyBindings.Capturing)
            return;
        // Counts on F1 to F10 following each other in Key: slot 0 is F1, slot 9 is F10.
        for (var i = 0; i < items.Length; i++)
            if (Input.WasPressed((Key)((int)Key.F1 + i)))
                UseItemSlot(i);
    }

    void Activate(int i)
    {
        var command = commands[i];
        // Attack and Cancel work through the battery and check it themselves. The other acts use
        // loadout without asking, so they must not get past this point without one.
        if (!loadout && command.Kind is not (SlotKind.Attack or SlotKind.Cancel))
        {
            Toast("Not at sea", false);
            return;
        }
        slots[i].Flash(0.25f);
        // The key of an open menu closes it again; another menu's key goes on to OpenMenu.
        if (command.Act != null)
            command.Act(this);
        else if (openMenu == command.Kind)
            CloseMenu();
        else
            OpenMenu(command.Kind, command.Menu!.Value);
    }

    /// Fire at the target at every reload, or, with only a friend chosen, mend him.
    void Attack()
    {
        if (!battery || !targeting)
            return;
        // Brings the choice up to date before Current is read, as the branches below depend on it.
        targeting.Refresh();
        // A target to fire at goes before a friend to mend. Repair is tried only without one, and
        // then needs a friend chosen and in reach.
        if (targeting.Current)
        {
            battery.AutoAttack = true;
            battery.Fire();
        }
        else if (!battery.RepairTarget)
            Toast(NoTarget, false);
        else if (!battery.RepairInReach)
            Toast($"Out of repair range ({battery.RepairRange:0} m)", false);
        else
        {
            battery.AutoRepair = true;
            battery.FireRepair();
            Toast("Repair cannons firing", true);
        }
    }

    void CeaseFire()
    {
        if (battery)
        {
            // Asked before the battery is told to stop, so the toast appears only if something was
            // firing by itself.
            if (battery.AutoAttack || battery.AutoRepair)
                Toast("Cease fire", true);
            battery.CeaseFire();
        }
        // Closes the menu even without a battery.
        CloseMenu();
    }

    void UpdateCommands()
    {
        // Swings between 0 and 1. A lit slot therefore glows between 0.55 and 0.95; after that
        // comes the open menu with a steady 0.9, then the hovered slot with 0.55. The first that
        // applies wins.
        var pulse = 0.5f + 0.5f * (float)Math.Sin(6 * Clock.Unscaled);
        for (var i = 0; i < slots.Length; i++)
        {
            var (kind, slot) = (commands[i].Kind, slots[i]);
            var (isLit, isDim) = UpdateSlot(kind, slot);
            var isHovered = hoveredSlot == i;
            slot.Animate(
                isHovered,
                isLit,
                isDim,
                isLit ? 0.55f + 0.4f * pulse
                    : openMenu == kind ? 0.9f
                    : isHovered ? 0.55f
                    : 0
            );
        }
    }

    (bool IsLit, bool IsDim) UpdateSlot(SlotKind kind, HudSlot slot)
    {
        // The kinds that need no loadout are settled here, so that the second switch can use it
        // freely. A new kind that reads loadout belongs below the check.
        switch (kind)
        {
            case SlotKind.Attack:
                if (!battery)
                    return (false, true);
                // Attack and repair have a reload each; the slot shows the one that is running by
                // itself.
                if (battery.AutoRepair)
                    slot.ShowCooldown(battery.RepairCooldownRemaining, battery.RepairCooldownSeconds, tells: true);
                else
                    slot.ShowCooldown(battery.CooldownRemaining, battery.CooldownSeconds, tells: true);
                // Dim only when neither the target nor the friend is in reach.
                return (battery.AutoAttack || battery.AutoRepair, !battery.TargetInReach && !battery.RepairInReach);
            case SlotKind.Harpoon or SlotKind.Maps:
                return (false, true);
        }
        // Empties the count, which would otherwise stay from before, and leaves the slot neither
        // lit nor dim.
        if (!loadout)
        {
            slot.Count.Text = "";
            return default;
        }
        switch (kind)
        {
            case SlotKind.Board:
                slot.ShowCooldown(loadout.BoardCooldownLeft, LoadoutCatalog.BoardCooldown, tells: true);
                slot.ShowCount(loadout.Count(Rope), loadout.IsUnlimited(Rope));
                var prey = targeting.OrNull()?.Current.OrNull();
                // Three states follow: dim without prey or with too strong a hull, plain when she
                // is weak but too far off, lit when she is weak and in range. Her position is read
                // only if isWeak holds, and so only with a prey.
                var isWeak = prey && SeenHull.Of(prey).Normalized <= LoadoutCatalog.BoardMaxHull;
                return (isWeak && Vector3.Distance(prey!.Position, loadout.Position) <= LoadoutCatalog.BoardRange, !isWeak);
            case SlotKind.Ammo:
                // The picture follows the loaded shot and replaces the one from the table.
                slot.ShowIcon(LoadoutCatalog.All[loadout.SelectedAmmo].Icon);
                slot.ShowCount(loadout.Count(loadout.SelectedAmmo), loadout.IsUnlimited(loadout.SelectedAmmo));
                return default;
            case SlotKind.Items or SlotKind.Buffs or SlotKind.Materials:
                var category =
                    kind == SlotKind.Items ? LoadoutCategory.Item
                    : kind == SlotKind.Buffs ? LoadoutCategory.Buff
                    : LoadoutCategory.Material;
                var (count, isRunning) = Stock(category);
                // The number is a sum over many entries, so the unlimited sign comes from
                // AdminStock and not from one entry's IsUnlimited.
                slot.ShowCount(count, loadout.AdminStock);
                return (kind == SlotKind.Buffs && isRunning, false);
            case SlotKind.Repair:
                // Covers the share of hull still missing: at 70% hull 0.3, shrinking to 0 as the
                // crew mends.
                slot.Sweep(loadout.Repairing && hull ? 1 - SeenHull.Of(hull).Normalized : 0);
                return (loadout.Repairing, false);
            default:
                return default;
        }
    }

    (long Count, bool IsRunning) Stock(LoadoutCategory category)
    {
        // Walks the whole catalog at each call and leaves out what is locked or retired, so the
        // count matches what can be had. One active entry is enough for IsRunning.
        var (count, isRunning) = (0L, false);
        foreach (var entry in LoadoutCatalog.All)
        {
            if (entry.Category != category || entry.Locked || entry.Retired)
                continue;
            count += loadout!.Count(entry.Index);
            isRunning |= loadout.BuffActive(entry.Index);
        }
        return (count, isRunning);
    }
}
