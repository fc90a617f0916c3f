/*
 * Asks how many guns of a stack to move once they are dropped on the other column. EquipDropped
 * checks the drop and fills moveDlg; DrawMoveDialog draws from that object, and its field and
 * buttons write the choice back into it. Rebuild only marks the page stale and a redraw destroys
 * the old widgets, so the choice has to live in moveDlg. Confirming clears moveDlg and passes a
 * clamped amount to Order; cancelling clears it and orders nothing.
 */
using Harrowdeep.Captains;
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Ledger;

/// Guns dropped on the other column: the captain is asked how many.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// Null means that no dialog is open. The handlers drawn for a dialog hold on to this same
    /// object, so the amount outlives a redraw.
    /// </summary>
    MoveDialog? moveDlg;

    public bool DebugMoveDialogOpen => moveDlg != null;

    internal Image MakeGhost(Sprite? icon)
    {
        var ghost = Img(effects.Rect, icon, Colour.White.Faded(0.85f), 64, 64);
        ghost.Object.Name = "DragGhost";
        ghost.Rect.Anchor = Vector2.Zero;
        return ghost;
    }

    internal void EquipDropped(string type, int level, int count, bool wasMounted, Vector2 at, Sprite? icon)
    {
        // The target is the column the guns did not come from, so a drop back onto their own
        // column ends below without a dialog.
        var onto = wasMounted ? storageCol : equippedCol;
        if (!onto || !onto.Contains(at) || snap is not { } p || EconomyCatalog.Cannon(type) is not { } cannon)
            return;
        if (!wasMounted)
        {
            // Mounting is capped by the free slots: with 10 slots and 7 guns mounted, a dropped
            // stack of 5 opens the dialog with 3. Unmounting skips this, as it needs no slot.
            var free = EconomyCatalog.CannonSlots(p) - EconomyCatalog.Equipped(p);
            if (free < 1)
            {
                Refuse(SlotsUsed);
                return;
            }
            count = Math.Min(count, free);
        }
        moveDlg = new()
        {
            Type = type,
            Level = level,
            IsMounting = !wasMounted,
            Max = count,
            Amount = count,
            Name = cannon.Name,
            Icon = icon,
        };
        Click();
        Rebuild();
    }

    void DrawMoveDialog()
    {
        if (moveDlg is not { } asked)
            return;
        // The shift by -BodyY here and the BodyY in the card's own place cancel out, which leaves
        // the card 10 above the origin of the content.
        var dim = Fill(content, "MoveDim", Colour.Black.Faded(0.7f), Wide - 4, High - 4, 0, -BodyY);
        dim.IsTarget = true;
        var face = Fill(dim.Rect, "MoveDialog", Colour.White, 460, 270, 0, BodyY + 10);
        UiStyle.Window(face, 18);
        (face.Colour, face.LowerColour) = (face.Colour with { A = 1 }, face.LowerColour with { A = 1 });
        face.IsTarget = true;
        var card = face.Rect;
        Img(card, asked.Icon, Colour.White, 64, 64, -178, 86);
        var level = asked.Level > 0 ? "  " + L10n.F("Lv{0}", asked.Level) : "";
        Label(card, L10n.T(asked.IsMounting ? "Mount" : "Unmount") + " " + L10n.T(asked.Name) + level, Heading, 22, GoldHi, 38, 100, 340);
        Label(
            card,
            L10n.F(asked.IsMounting ? "How many? Up to {0:N0} fit" : "How many? {0:N0} mounted", asked.Max),
            Italic,
            16,
            Muted,
            38,
            70,
            340
        );
        // Typing only stores the amount and asks for no redraw, which would destroy the field
        // under the captain's hands.
        var field = AmountField(card, "MoveAmount", asked.Amount, 0, 22, 120, asked.Max, amount => asked.Amount = (int)amount);
        foreach (var (by, x) in new[] { (-10, -176f), (-1, -112f), (1, 112f), (10, 176f) })
        {
            // The amount is read at the press and not at drawing, so a step starts from whatever
            // was typed last.
            var step = Btn(card, by > 0 ? $"+{by}" : $"{by}", 56, 36, x, 22, () => Choose(asked.Amount + by), size: 15);
            step.IsInteractive = by < 0 ? asked.Amount > 1 : asked.Amount < asked.Max;
            // It may go on from what is being typed.
            field.Changed += _ => step.IsInteractive = true;
        }
        Btn(card, "1", 90, 34, -50, -26, () => Choose(1), asked.Amount == 1, 15);
        Btn(card, "Max", 90, 34, 50, -26, () => Choose(asked.Max), asked.Amount == asked.Max, 15);
        Btn(
            card,
            L10n.F(asked.IsMounting ? "Mount {0:N0}" : "Unmount {0:N0}", asked.Amount),
            200,
            46,
            -106,
            -92,
            () => DebugConfirmMove(asked.Amount),
            kind: UiStyle.Kind.Primary
        );
        Btn(
            card,
            "Cancel",
            200,
            46,
            106,
            -92,
            () =>
            {
                moveDlg = null;
                Click();
                Rebuild();
            },
            kind: UiStyle.Kind.Danger
        );

        void Choose(int amount)
        {
            // Steps may overshoot: with Max 12, +10 from 5 gives 12 and -10 gives 1. Max must be
            // at least 1, because Math.Clamp throws when its lower bound is above the upper.
            asked.Amount = Math.Clamp(amount, 1, asked.Max);
            Click();
            Rebuild();
        }
    }

    /// Drops the first guns of which several are mounted onto the storage; their name, or null.
    public string? DebugDropFirstMounted()
    {
        if (snap?.cannons.Find(static stack => stack.equipped > 1) is not { } stack || !storageCol)
            return null;
        // The middle of the storage column is used as the drop point, so the guns take the same
        // path as a real drag.
        EquipDropped(
            stack.type,
            stack.level,
            stack.equipped,
            true,
            storageCol.ToScreen(storageCol.LowerLeft + storageCol.Extent / 2),
            Econ(EconomyCatalog.Cannon(stack.type)?.Icon)
        );
        return stack.type;
    }

    /// <summary>
    /// The dialog's own confirm button comes through here too. True means that the order was
    /// queued, not that the server accepted it; without an open dialog nothing is ordered.
    /// </summary>
    public bool DebugConfirmMove(int amount)
    {
        if (moveDlg is not { } asked)
            return false;
        moveDlg = null;
        Order(asked.IsMounting ? ShopOp.Equip : ShopOp.Unequip, asked.Type, asked.Level, Math.Clamp(amount, 1, asked.Max));
        Rebuild();
        return true;
    }
}
