/*
 * Rearranges the finished bar for touch: item slots form arcs around the attack button, Board and
 * Repair join them in the same corner, the menu slots stand in a row, and the bars get new places.
 * LayForTouch does this once, after OnCreate has built slots, items and bars, and uses Move for
 * the slots that stay visible. FitBars scales the bars to the free width.
 */
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// The same slots under two thumbs: things ring the Attack button, menus stand in a row.
public sealed partial class ActionBarHud
{
    const float NearRing = 182,
        FarRing = 290,
        ItemScale = 1.45f,
        MenuScale = 1.3f,
        MenuPitch = 97.4f,
        ArrowWide = 60,
        AfterMenus = 3 * MenuPitch,
        BarsHalf = 355,
        LargestBars = 1.4f;

    internal const string Cluster = "MobileCluster";

    /// <summary>
    /// One place per item slot, so items must not outnumber it. Degrees run anticlockwise from the
    /// right: 92 is almost straight up, 182 almost straight left. Steps of 30 on the near ring and
    /// 19 on the far one give nearly the same spacing, 95 and 96 units along the arc.
    /// </summary>
    static readonly (float Radius, float Degrees)[] ring =
    [
        (NearRing, 92),
        (NearRing, 122),
        (NearRing, 152),
        (NearRing, 182),
        (FarRing, 92),
        (FarRing, 111),
        (FarRing, 130),
        (FarRing, 149),
        (FarRing, 168),
        (FarRing, 187),
    ];

    void LayForTouch()
    {
        var cluster = Rect.Make(Cluster, Object).Pin(1, 0, default).Object;
        for (var i = 0; i < items.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(ring[i].Degrees * MathF.PI / 180);
            Move(items[i], cluster, MobileControls.AttackCentre + ring[i].Radius * new Vector2(cos, sin), ItemScale, "");
        }
        // Counts only the slots that go into the row. The 2.5 centres six of them, and the 30
        // taken off leaves room for the page arrow: the first stands at 97.4 * -2.5 - 30 = -273.5,
        // the sixth at 213.5.
        var menu = 0;
        for (var i = 0; i < slots.Length; i++)
        {
            if (commands[i].Kind is SlotKind.Attack or SlotKind.Cancel)
                slots[i].Frame.Object.Active = false;
            else if (commands[i].Kind == SlotKind.Board)
                Move(slots[i], cluster, new(-50, 412), ItemScale, "Board");
            else if (commands[i].Kind == SlotKind.Repair)
                Move(slots[i], cluster, new(-50, 316), ItemScale, "Repair");
            else
                Move(
                    slots[i],
                    slots[i].Rect.Object.Parent!,
                    new(MenuPitch * (menu++ - 2.5f) - ArrowWide / 2, 22),
                    MenuScale,
                    commands[i].Caption,
                    MenuPitch - 6
                );
        }
        foreach (var place in panel.Object.Tree(withInactive: true).ToArray())
            if (place.Name is "PagePrev")
                place.Active = false;
            else if (place.Name is "PageNext")
            {
                (place.Rect!.Position, place.Rect.Scale) = (new(AfterMenus, -34), new(-MenuScale, MenuScale));
                TouchPad.Add(place.Rect, new(56));
            }
        pageText.Rect.Position = new(AfterMenus, -72);
        LayBarsForTouch();
    }

    /// The hull lies below the others, as wide as both: in a fight it is read first.
    void LayBarsForTouch()
    {
        eliteBar.Rect.Object.Active = false;
        (xpBar.Rect.Position, voodooBar.Rect.Position, hullBar.Rect.Position) = (new(-132.5f, LowY), new(184.5f, LowY), new(26, HighY));
        hullBar.Rect.Size = new(626, High);
        (medal.Rect.Position, medal.Rect.Size) = (new(-327, 0), new(52));
        bars.Position = new(0, 150);
        panel.Size = new(PanelW, PanelH - 24);
        HudRoom.Take(HudPart.Orders, hullBar.Rect);
        HudRoom.Take(HudPart.Orders, medal.Rect);
    }

    /// As large as the thumbs leave them room.
    void FitBars()
    {
        var middle = HudCanvas.Whole.X / 2 + PanelX;
        var (left, right) = HudRoom.Across(HudPart.Orders, middle, 0, PanelH);
        // The narrower side decides: with 426 units free there the scale is 426 / 355 = 1.2, and
        // below 355 it stays at 1.
        bars.Scale = new(Math.Clamp(Math.Min(middle - left, right - middle) / BarsHalf, 1, LargestBars));
    }

    /// The holder keeps the slot's size; the slot itself grows and shrinks in it.
    static void Move(HudSlot slot, SceneObject to, Vector2 at, float scale, string caption, float width = 92)
    {
        var holder = Rect.Make(slot.Frame.Name + "_Holder", to, new(HudSlot.Size), at);
        holder.Scale = new(scale);
        // Slots in the corner lie outside the panel that OnCreate registered, so they claim room
        // of their own.
        if (to.Name == Cluster)
            HudRoom.Take(HudPart.Thumbs, holder);
        slot.Rect.Object.SetParent(holder.Object);
        slot.Rect.Position = default;
        slot.Key.Object.Active = false;
        if (caption.Length > 0)
            MobileControls.Caption(slot.Frame.Object, caption, 66, scale, onRim: true, width);
    }
}
