/*
 * Keeps a row of thirty item ids per ship, shows ten of them at a time and lets the player use,
 * move and remove them. itemIds is the stored truth: EntryAt turns a slot of the open page into a
 * catalog index, and clicks, drags and the redraw all go through it. A drag runs from StartDrag
 * over MoveGhost to DropOnItemSlot, if it ends on a slot, and then to EndDrag, which share
 * draggedEntry, draggedFrom and wasDropped. LoadItems must fill itemIds before the slots are read.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.UI.Admin;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Hud;

/// The captain's own row on F1 to F10, three pages of it: filled by dragging things out of the menus.
public sealed partial class ActionBarHud
{
    const int PerPage = 10,
        ItemPages = 3;

    /// <summary>
    /// Fills the first page when nothing is stored for the ship; the other two pages start empty.
    /// </summary>
    static readonly string[] usualItems =
    [
        "chain",
        "stone",
        "splinter",
        "fire",
        "shipwrights_blessing",
        "thunder_rocket",
        "gale_stone",
        "gunners_grog",
        "iron_plating",
        "fair_winds",
    ];

    readonly HudSlot[] items = new HudSlot[PerPage];
    /// <summary>
    /// All pages in one line: slot 2 of page 1, both counted from 0, is number 12.
    /// </summary>
    readonly string[] itemIds = new string[PerPage * ItemPages];
    string? itemsOf; // the ship whose row it is
    /// <summary>
    /// page counts from 0, though the label shows it from 1. For the others -1 means none; a
    /// draggedFrom of -1 during a drag means that the thing came from a menu. Otherwise it is a
    /// slot of the page, 0 to 9, and not an index into itemIds.
    /// </summary>
    int page,
        hoveredItem = -1,
        draggedEntry = -1,
        draggedFrom = -1;
    /// <summary>
    /// Tells EndDrag whether a slot took the thing or it was let go elsewhere.
    /// </summary>
    bool wasDropped;
    Image ghost = null!;
    Label pageText = null!;

    /// <summary>
    /// Built from itemsOf and not from the present choice of ship, so a row is saved under the ship
    /// it was loaded for.
    /// </summary>
    string PrefsKey => "Harrowdeep.ItemBar." + (itemsOf ?? "default");

    void BuildItems(SceneObject row)
    {
        for (var i = 0; i < PerPage; i++)
        {
            // A copy for the handlers, which would otherwise share the loop's last i.
            var number = i;
            var slot = items[i] = new HudSlot(row, $"Item_{i + 1}", XOf(i), $"F{i + 1}", hasMenu: false);
            slot.ShowIcon("");
            slot.Pointer.Enter = () => hoveredItem = number;
            slot.Pointer.Exit = () =>
            {
                if (hoveredItem == number)
                    hoveredItem = -1;
            };
            slot.Pointer.Click = () => UseItemSlot(number);
            var drag = slot.Frame.Object.Add<HudDrag>();
            // An empty slot gives -1, so Begin answers false and StartDrag isn't called.
            drag.Begin = e => EntryAt(number) is >= 0 and var entry && StartDrag(entry, number, e);
            (drag.Move, drag.End, drag.Drop) = (MoveGhost, _ => EndDrag(), _ => DropOnItemSlot(number));
        }
        Arrow(row, "PagePrev", -333, -1);
        Arrow(row, "PageNext", 333, 1);
        pageText = Label.Make(row, "1", LoginChrome.Heading, 15, CombatHud.GoldHi, TextPlace.Middle, new(40, 20), new(333, -24));
        HudArt.Outline(pageText, 1.2f);
        ghost = Image.Make("DragGhost", Object, null, Colour.White.Faded(0.85f), new(52));
        ghost.Object.Active = false;
    }

    void Arrow(SceneObject row, string name, float x, int by)
    {
        // One picture serves both arrows: a by of 1 flips it, a by of -1 leaves it as it is.
        var arrow = Image.Make(name, row, HudArt.Get("hud3_arrow"), Colour.White, new(34), new(x, 6));
        (arrow.IsTarget, arrow.Rect.Scale) = (true, new(-by, 1));
        arrow.Object.Add<HudPointer>().Click = () => Page(by);
    }

    void LoadItems()
    {
        // Set first, because PrefsKey on the next line depends on it.
        itemsOf = PlayerShipChoice.ShipName;
        var stored = SettingsStore.GetString(PrefsKey);
        string[] ids = stored.Length > 0 ? stored.Split(',') : usualItems;
        // A shorter list leaves the remaining slots empty, and a longer one is cut off after
        // thirty.
        for (var i = 0; i < itemIds.Length; i++)
            itemIds[i] = i < ids.Length ? ids[i] : "";
    }

    void SaveItems()
    {
        // Empty slots are written too, since an id's place in the list is its slot.
        SettingsStore.SetString(PrefsKey, string.Join(',', itemIds));
        SettingsStore.Save();
    }

    /// The thing in a slot of this page, or -1. What can't be had any more keeps its place.
    int EntryAt(int slot)
    {
        var entry = LoadoutCatalog.IndexOf(itemIds[PerPage * page + slot]);
        // Retired things, and admin things for other players, count as an empty slot: they can't
        // be used or dragged, but their id stays in itemIds and is saved again.
        return entry >= 0 && !LoadoutCatalog.All[entry].Retired && (!LoadoutCatalog.All[entry].AdminOnly || AdminPanel.IAmAdmin)
            ? entry
            : -1;
    }

    void UseItemSlot(int slot)
    {
        var index = EntryAt(slot);
        // The empty slot is dealt with first, so its hint also appears when there is no ship.
        if (index < 0)
            Toast(
                KeyHint.Own(
                    "Empty slot: drag ammo, items or buffs here from the bar menus (4, 6, 8)",
                    Bind.AmmoMenu,
                    Bind.ItemMenu,
                    Bind.BuffMenu
                ),
                false
            );
        else if (!loadout)
            Toast("Not at sea", false);
        else
        {
            items[slot].Flash(0.25f);
            UseOrLoad(LoadoutCatalog.All[index]);
        }
    }

    /// True when something was ordered.
    bool UseOrLoad(LoadoutEntry entry)
    {
        // Needs a loadout, which UseItemSlot has checked. Locked goes first, so a locked shot or
        // item is never loaded or used. Materials are only counted out to the player.
        if (entry.Locked)
            Toast($"{entry.Name}: coming soon", false);
        else if (entry.Category == LoadoutCategory.Material)
            Toast($"{entry.Name}: {loadout!.Count(entry.Index)} in the hold", true);
        else
        {
            if (entry.Category == LoadoutCategory.Ammo)
                loadout!.SelectAmmo(entry.Index);
            else
                loadout!.Use(entry.Index);
            return true;
        }
        return false;
    }

    void Page(int by)
    {
        // ItemPages is added because % keeps the sign in C#: from page 0 back gives (0 - 1 + 3) %
        // 3 = 2, where it would otherwise be -1.
        page = (page + by + ItemPages) % ItemPages;
        pageText.Text = $"{page + 1}";
        CombatAudio.Ensure().PlayImpact(2.6f, 0.08f);
    }

    bool StartDrag(int entry, int from, PointerEvent e)
    {
        (draggedEntry, draggedFrom, wasDropped) = (entry, from, false);
        ghost.Sprite = HudArt.Legacy("HudV2/Bar/" + LoadoutCatalog.All[entry].Icon);
        ghost.Object.Active = true;
        ghost.Rect.BringToFront();
        // Comes after draggedEntry is set, as MoveGhost does nothing without it; the ghost then
        // starts at the pointer and not where the last drag left it.
        MoveGhost(e);
        return true;
    }

    void MoveGhost(PointerEvent e)
    {
        if (draggedEntry >= 0)
            ghost.Rect.Position = root.FromScreen(e.Position);
    }

    /// From a menu a thing is on a page once at most; from another slot the two change places.
    void DropOnItemSlot(int target)
    {
        // Ignores a drop that didn't begin with StartDrag.
        if (draggedEntry < 0)
            return;
        var first = PerPage * page;
        // A thing let go on its own slot changes places with itself and stays.
        if (draggedFrom >= 0)
            (itemIds[first + target], itemIds[first + draggedFrom]) = (itemIds[first + draggedFrom], itemIds[first + target]);
        else
        {
            var id = LoadoutCatalog.All[draggedEntry].Id;
            // Clears the same id from this page before it is placed; done afterwards, it would
            // wipe the new one too. Other pages may hold it as well.
            for (var i = first; i < first + PerPage; i++)
                if (itemIds[i] == id)
                    itemIds[i] = "";
            itemIds[first + target] = id;
        }
        wasDropped = true;
        items[target].Flash(0.4f);
        SaveItems();
        CombatAudio.Ensure().PlayImpact(2.4f, 0.12f);
    }

    /// A drop arrives before this.
    void EndDrag()
    {
        // Dragging a thing off the bar removes it. One from a menu has no slot to clear, so
        // letting it go elsewhere changes nothing.
        if (!wasDropped && draggedFrom >= 0)
        {
            itemIds[PerPage * page + draggedFrom] = "";
            SaveItems();
            Toast("Removed from the item bar", true);
        }
        // Last, since the check above still needs draggedFrom.
        draggedEntry = draggedFrom = -1;
        ghost.Object.Active = false;
    }

    /// <summary>
    /// Plays a drag out of a menu without pointer or ghost, by the same two steps that end a real
    /// one. A negative entry places nothing.
    /// </summary>
    public void DebugPlaceItem(int entry, int slot)
    {
        (draggedEntry, draggedFrom) = (entry, -1);
        DropOnItemSlot(slot);
        EndDrag();
    }

    public void DebugHoverItem(int slot) => hoveredItem = slot >= 0 && slot < items.Length ? slot : -1;

    void UpdateItems()
    {
        var (pulse, isDragging) = (0.5f + 0.5f * (float)Math.Sin(6 * Clock.Unscaled), draggedEntry >= 0);
        for (var i = 0; i < items.Length; i++)
        {
            // Looked up anew at each update, which is why Page needs only to change the number.
            var (slot, index, isHovered) = (items[i], EntryAt(i), hoveredItem == i);
            var (isLit, isDim) = (false, false);
            slot.ShowIcon(index < 0 ? "" : LoadoutCatalog.All[index].Icon);
            // Clears what the slot showed before. Without a ship the picture stays, with no count
            // and no cooldown.
            if (index < 0 || !loadout)
            {
                slot.Count.Text = "";
                slot.ShowCooldown(0, 1, tells: false);
            }
            else
            {
                var (entry, isUnlimited) = (LoadoutCatalog.All[index], loadout.IsUnlimited(index));
                slot.ShowCount(loadout.Count(index), isUnlimited);
                slot.ShowCooldown(loadout.CooldownLeft(index), entry.Cooldown, tells: false);
                // What is unlimited never goes dim, whatever its count.
                isDim = !isUnlimited && loadout.Count(index) < 1;
                isLit =
                    entry.Category == LoadoutCategory.Buff && loadout.BuffActive(index)
                    || entry.Category == LoadoutCategory.Ammo && loadout.SelectedAmmo == index;
            }
            // While dragging, the slot under the pointer glows strongest, to show where the thing
            // will land. Otherwise a lit slot pulses between 0.45 and 0.75, and only an unlit one
            // shows the hover glow.
            var frame =
                isDragging && isHovered ? 0.95f
                : isLit ? 0.45f + 0.3f * pulse
                : isHovered && !isDragging ? 0.55f
                : 0;
            // The slot a thing is dragged from fades to a quarter until the drag ends.
            slot.Animate(isHovered, isLit, isDim, frame, isDragging && draggedFrom == i ? 0.25f : 1);
        }
    }
}
