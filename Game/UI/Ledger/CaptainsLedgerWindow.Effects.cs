/*
 * Keeps a canvas of its own above the pages for the tip and for the sparks that mark a success.
 * MakeEffects must run first, since the other methods use the canvas and plate it creates. Tip
 * fastens a text to a control; ShowTip and HideTip change which control owns the single shared
 * plate, and TickTip places and fades it from frame to frame. Burst works apart from this and only
 * adds moving images to the same canvas.
 */
using Harrowdeep.UI.Login;
using LabelText = Harrowdeep.Engine.Label;

namespace Harrowdeep.UI.Ledger;

/// What lies over all pages: sparks, celebrations and the tip of whatever the pointer rests on.
public sealed partial class CaptainsLedgerWindow
{
    /// <summary>
    /// The first two are lengths on the canvas; TipFadesIn is opacity per second, so a full fade
    /// takes an eighth of a second.
    /// </summary>
    const float TipWide = 360,
        TipMargin = 8,
        TipFadesIn = 8;

    static readonly Dice dice = new(7);

    Canvas effects = null!;
    Rect tipPlate = null!;
    CanvasGroup tipGroup = null!;
    LabelText tipText = null!;
    /// <summary>
    /// Null means that no tip is wanted, though the plate may still be visible while it fades out.
    /// </summary>
    LedgerTip? tipOwner;

    void MakeEffects()
    {
        effects = HudCanvas.Make("LedgerFx", Layers.LedgerEffects, Object);
        // The canvas lies over the pages, so it must let the pointer through to them.
        effects.CatchesPointer = false;
        var back = Image.Make("Tip", effects.Object, null, new(0.11f, 0.07f, 0.05f, 0.97f), new(TipWide, 80));
        Framed(back);
        // The plate hangs by its upper left corner and is measured from the canvas's lower left,
        // so the Position set in PlaceTip is that upper left corner.
        tipPlate = back.Rect;
        (tipPlate.AnchorMin, tipPlate.AnchorMax, tipPlate.Pivot) = (Vector2.Zero, Vector2.Zero, new(0, 1));
        tipGroup = back.Object.Add<CanvasGroup>();
        tipGroup.Alpha = 0;
        tipText = UiKit.Text(back.Object, "", Body, 17, Foam, new(TipWide - 44, 40), TextPlace.UpperLeft);
        (tipText.Wraps, tipText.SmallestSize) = (true, 0);
        tipText.Rect.Tie(0, 1, new(22, -18));
        back.Object.Active = false;
    }

    /// What is told when the pointer rests on it; the text is in the player's language already.
    static LedgerTip Tip(Graphic control, string text)
    {
        control.IsTarget = true;
        var tip = control.Object.Add<LedgerTip>();
        tip.Text = text;
        return tip;
    }

    /// A name over what is told of it.
    static string Told(string name, string text) => $"<b>{L10n.T(name)}</b>\n{L10n.T(text)}";

    internal void ShowTip(LedgerTip tip)
    {
        tipOwner = tip;
        tipText.Text = tip.Text;
        // Measured after the text is set, and the plate is sized before PlaceTip, which needs its
        // size. A text 40 high gives a plate of 76.
        var high = tipText.PreferredHeight;
        tipText.Rect.Size = new(TipWide - 44, high + 4);
        tipPlate.Size = new(TipWide, high + 36);
        tipPlate.Object.Active = true;
        tipPlate.BringToFront();
        PlaceTip();
    }

    internal void HideTip(LedgerTip tip)
    {
        // The pointer may have reached another control already; a late call from the old one must
        // not close the new tip.
        if (tipOwner == tip)
            DropTip();
    }

    /// <summary>
    /// Only forgets the owner; TickTip then fades the plate and switches it off.
    /// </summary>
    void DropTip() => tipOwner = null;

    /// Beside what it tells of; near the pointer when that is too wide or too flat to stand beside.
    void PlaceTip()
    {
        // Without an owner the plate stays where it was, so it fades out in place.
        if (tipOwner.OrNull() is not { } tip || tip.Object.Rect.OrNull() is not { } of)
            return;
        var (room, size) = (effects.Extent, tipPlate.Size);
        var (low, high) = (effects.FromScreen(of.ToScreen(of.LowerLeft)), effects.FromScreen(of.ToScreen(of.LowerLeft + of.Extent)));
        var place = effects.FromScreen(tip.Pointer);
        // Right of the control, or left if it would pass the margin: in a room 1,920 wide, a
        // control ending at 1,500 has its tip on the right (1,872), one ending at 1,600 on the
        // left.
        if (high.X - low.X < 0.4f * room.X && high.Y - low.Y > 60)
            place = new(high.X + 12 + size.X > room.X - TipMargin ? low.X - 12 - size.X : high.X + 12, high.Y);
        else
        {
            place += new Vector2(18, -18);
            // Moves the tip from 18 right of the pointer to 18 left of it.
            if (place.X > 0.35f * room.X && place.X + size.X > 0.6f * room.X)
                place.X -= 36 + size.X;
        }
        // The inner Max keeps the upper bound from falling below the lower, which Clamp would
        // answer with an exception.
        tipPlate.Position = new(
            Math.Clamp(place.X, TipMargin, Math.Max(TipMargin, room.X - size.X - TipMargin)),
            Math.Max(place.Y, size.Y + TipMargin)
        );
    }

    void TickTip()
    {
        if (!tipPlate.Object.Active)
            return;
        // Whoever presses has read it.
        if (tipOwner is { IsLive: false } || Input.WasMousePressed(InputEvent.LeftButton) || Input.WasMousePressed(InputEvent.RightButton))
            DropTip();
        PlaceTip();
        tipGroup.Alpha += (tipOwner ? TipFadesIn : -TipFadesIn) * Clock.UnscaledDelta;
        if (tipGroup.Alpha <= 0 && !tipOwner)
            tipPlate.Object.Active = false;
    }

    static void Hover(Rect rect, float scale) => rect.Object.GetOrAdd<LedgerHover>().Grown = scale;

    /// Sparks and a ring of light round what has succeeded.
    void Burst(Rect? at, Colour colour, int count)
    {
        if (!at || S("Login/T_LoginSpark") is not { } spark)
            return;
        var centre = effects.FromScreen(at.ToScreen(at.LowerLeft + at.Extent / 2));
        for (var i = 0; i < count; i++)
        {
            var image = Img(effects.Rect, spark, colour, dice.Range(18, 40), 40);
            image.Rect.Pin(0, 0, centre);
            var (way, speed) = (dice.Range(0, MathF.Tau), dice.Range(160, 420));
            image.Object.Add<SparkFlight>().Start(speed * new Vector2(MathF.Cos(way), MathF.Sin(way)), dice.Range(0.5f, 0.9f));
        }
        var ring = Img(effects.Rect, Glow, colour.Faded(0.8f), 60, 60);
        ring.Rect.Pin(0, 0, centre);
        ring.Object.Add<RingGrowth>();
    }
}
