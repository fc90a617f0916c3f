/*
 * Keeps one tooltip that explains whatever is under the pointer. UpdateTooltip picks the target on
 * each frame, Describe writes the text only when the target has changed, and Place sets the
 * position afresh, so the tip follows an anchor that moves. BuildTooltip has to run before the
 * first update.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Hud;

/// What a slot or a thing does, while the pointer rests on it.
public sealed partial class ActionBarHud
{
    const float TipWidth = 420;

    Image tip = null!;
    Label tipTitle = null!,
        tipBody = null!;
    object? tipOf;

    void BuildTooltip()
    {
        tip = Image.Make("Tooltip", Object, null, Colour.White, new(TipWidth, 130));
        UiStyle.Window(tip, 14);
        tip.Rect.Pivot = new(0.5f, 0);
        tipTitle = Label.Make(tip.Object, "", LoginChrome.Heading, 24, CombatHud.GoldHi, TextPlace.UpperLeft, new(380, 30));
        tipTitle.Rect.Tie(0.5f, 1, new(0, -18));
        (tipTitle.IsAsIs, tipTitle.SmallestSize) = (true, 15);
        HudArt.Outline(tipTitle, 1.5f);
        tipBody = Label.Make(tip.Object, "", LoginChrome.Italic, 18, CombatHud.Foam, TextPlace.UpperLeft, new(380, 70));
        tipBody.Rect.Tie(0.5f, 1, new(0, -52));
        tipBody.Wraps = true;
        tip.Object.Active = false;
    }

    void UpdateTooltip()
    {
        // The first match wins: nothing while dragging, editing the layout or with tooltips
        // switched off, then a menu cell, a command, an item slot. A cell is anchored to the whole
        // menu window, so the tip doesn't cover its neighbours.
        var (of, anchor) =
            draggedEntry >= 0 || HudLayout.Editing || !GameSettings.ShowTooltips ? default
            : hoveredRow != null ? (hoveredRow, popup!.Rect!)
            : hoveredSlot >= 0 && commands[hoveredSlot].Kind != openMenu ? (commands[hoveredSlot], slots[hoveredSlot].Rect)
            : hoveredItem >= 0 ? (items[hoveredItem], items[hoveredItem].Rect)
            : default((object?, Rect?));
        tip.Object.Active = of != null;
        if (of == null)
        {
            // Forgetting the target makes the text be written anew next time. A drag hides the
            // tip, so a slot whose content it changed isn't explained with the old text.
            tipOf = null;
            return;
        }
        if (!Equals(of, tipOf))
        {
            tipOf = of;
            Describe(of);
        }
        Place(anchor!);
    }

    void Describe(object of)
    {
        switch (of)
        {
            case Row row:
                Write(L10n.T(row.Entry.Name), "", $"{L10n.T(row.Entry.Description)}\n<i>{L10n.T(Tier(row.Entry))}</i>");
                break;
            case Command command:
                Write(L10n.T(command.Title), SlotKeyCaption(hoveredSlot), command.Told);
                break;
            default:
                var entry = EntryAt(hoveredItem);
                if (entry < 0)
                    Write(
                        L10n.T("Empty slot"),
                        items[hoveredItem].Key.Text,
                        MobileControls.Active
                            ? L10n.T("Drag ammo, items or buffs here from the menus of the bar.")
                            : L10n.F(
                                "Drag ammo, items or buffs here from the menus on {0}, {1} and {2}.",
                                KeyBindings.Label(Bind.AmmoMenu),
                                KeyBindings.Label(Bind.ItemMenu),
                                KeyBindings.Label(Bind.BuffMenu)
                            )
                    );
                else
                    Write(
                        L10n.T(LoadoutCatalog.All[entry].Name),
                        items[hoveredItem].Key.Text,
                        $"{L10n.T(LoadoutCatalog.All[entry].Description)}\n{L10n.T("Drag to move; drag off the bar to remove.")}"
                    );
                break;
        }

        void Write(string title, string key, string body)
        {
            tipTitle.Text = key.Length > 0 && !MobileControls.Active ? $"{title}  [{key}]" : title;
            tipBody.Text = body;
            var height = Math.Max(tipBody.PreferredHeight, 24);
            tipBody.Rect.Size = new(380, height);
            // The body starts 52 below the top and 22 remain under it, together 74: a body 60 high
            // makes a tip of 134.
            tip.Rect.Size = new(TipWidth, height + 74);
        }
    }

    /// Above what it explains, or below it where the screen ends.
    void Place(Rect anchor)
    {
        Vector2 At(float y) => anchor.To(root, new(anchor.LowerLeft.X + anchor.Width / 2, y));
        var (at, height) = (At(anchor.UpperRight.Y), tip.Rect.Size.Y);
        // The tip of a slot must clear the top of the panel as well; for the menu window the
        // -10000 switches that floor off.
        at.Y = Math.Max(at.Y, panel.To(root, panel.UpperRight).Y + (anchor == popup.OrNull()?.Rect ? -10000 : 34)) + 12;
        // Root coordinates have their zero in the middle, so the top is at half the height. At
        // 1080 the limit is 430: a tip 134 high that starts at 350 would reach 484 and goes below
        // its anchor. Its height is subtracted there because the pivot is at its bottom edge.
        if (at.Y + height > root.Height / 2 - 110)
            at.Y = At(anchor.LowerLeft.Y).Y - 12 - height;
        // The 220 is half the tip's width, 210, plus a margin of 10.
        at.X = Math.Clamp(at.X, -root.Width / 2 + 220, root.Width / 2 - 220);
        tip.Rect.Position = at;
        tip.Rect.BringToFront();
    }
}
