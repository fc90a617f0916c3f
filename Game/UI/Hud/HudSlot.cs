/*
 * Builds one square of the command bar, which its owner then drives from frame to frame. ShowIcon,
 * ShowCount, ShowCooldown and Sweep set what it holds; Animate comes last and sets tint, frame,
 * scale and glow. Flash only stores a time, which Animate counts down, and ShowCooldown starts one
 * itself when a wait ends.
 */
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// A square of the command bar: an icon with a key, a count, a cooldown that sweeps over it, and light for what works or was just pressed.
sealed class HudSlot
{
    public const float Size = 58,
        Pitch = 62;

    const float Inside = 50;

    static readonly Colour light = new(1, 0.8f, 0.35f),
        active = new(1, 0.78f, 0.34f),
        sweep = Colour.Hex(0x060c18, 0.74f),
        dim = new(0.5f, 0.55f, 0.62f, 0.9f),
        menuInk = new(0.02f, 0.05f, 0.07f, 0.95f);

    readonly Image glow,
        activeFrame,
        sweeping;
    readonly HudBar loading;
    float flash;
    bool isLoading;
    string? shownIcon;

    public HudSlot(SceneObject row, string name, float x, string key, bool hasMenu)
    {
        Frame = HudPlate.Make(name, row, HudPlate.Kind.Quiet, new(Size), new(x, 0));
        Frame.IsTarget = true;
        // What is made later lies over what came before: the glow under the icon, the sweep over
        // it, and the texts above both.
        glow = Image.Make("Glow", Frame.Object, HudArt.Legacy("Login/T_LoginGlow"), light with { A = 0 }, new(110));
        Icon = Image.Make("Icon", Frame.Object, null, Colour.White, new(Inside));
        sweeping = Image.Make("Sweep", Frame.Object, null, sweep, new(Inside));
        (sweeping.Fill, sweeping.Amount, sweeping.Radius) = (ImageFill.CounterClockwise, 0, 4);
        loading = new HudBar("Loading", Frame.Object, light, new(Inside, 9));
        loading.Rect.Pin(0.5f, 0, new(0, 8.5f)).Object.Active = false;
        // Two units larger than the slot, with a radius one larger, so its corners run parallel to
        // the plate's.
        activeFrame = Image.Make("Active", Frame.Object, null, Colour.Clear, new(Size + 2));
        (activeFrame.Radius, activeFrame.Border) = (HudPlate.Radius + 1, 2.5f);
        Center = Text("", 28, TextPlace.Middle, CombatHud.Foam, new(Size), 2.2f);
        Count = Text("", 15, TextPlace.LowerRight, Colour.White, new(50), 1.6f);
        Key = Text(key, 13, TextPlace.UpperLeft, CombatHud.GoldHi, new(50, 52), 1.4f);
        Pointer = Frame.Object.Add<HudPointer>();
        if (!hasMenu)
            return;
        // A small square turned by 45 degrees, which makes a diamond in the upper right corner.
        var mark = Image.Make("MenuMark", Frame.Object, null, CombatHud.Gold, new(8));
        mark.Rect.Pin(1, 1, new(-10, -10));
        (mark.Rect.Angle, mark.Outline) = (45, new Outline(menuInk, 1.2f));
    }

    public Image Frame { get; }
    public Image Icon { get; }
    public Label Key { get; }
    public Label Count { get; }
    public Label Center { get; }
    public HudPointer Pointer { get; }
    public Rect Rect => Frame.Rect;

    Label Text(string text, float size, TextPlace place, Colour colour, Vector2 box, float outline)
    {
        var label = Label.Make(Frame.Object, text, LoginChrome.Heading, size, colour, place, box);
        label.IsAsIs = true;
        HudArt.Outline(label, outline);
        return label;
    }

    /// <summary>
    /// Replaces whatever time is left of an earlier flash. The light stays full until the last half
    /// second, so longer times hold it rather than slow its fade.
    /// </summary>
    public void Flash(float seconds) => flash = seconds;

    public void ShowIcon(string icon)
    {
        // Spares the lookup while the name stays the same. The field starts as null, so the first
        // call gets through even with an empty name, which hides the image.
        if (icon == shownIcon)
            return;
        shownIcon = icon;
        Icon.Sprite = icon.Length > 0 ? HudArt.Legacy("HudV2/Bar/" + icon) : null;
        Icon.Enabled = Icon.Sprite != null;
    }

    public void ShowCount(long count, bool isUnlimited) => Write(Count, count, isUnlimited);

    /// In full as long as it fits; the menus tell the rest.
    public static void Write(Label to, long count, bool isUnlimited)
    {
        // Whole division cuts and never rounds up: 99,999 is written in full, 100,000 as 100K,
        // 999,999 as 999K and 1,999,999 as 1M.
        if (isUnlimited)
            to.Text = "∞";
        else if (count < 100_000)
            to.Write($"{count:N0}");
        else if (count < 1_000_000)
            to.Write($"{count / 1000}K");
        else if (count < 1_000_000_000)
            to.Write($"{count / 1_000_000}M");
        else
            to.Write($"{count / 1_000_000_000}B");
    }

    /// Seconds left of so many. Flashes when they are over, if asked to.
    public void ShowCooldown(float left, float total, bool tells)
    {
        // With 3 of 12 seconds left this is 0.75, so the sweep covers a quarter. The floor of 0.01
        // keeps a total of zero from dividing by zero.
        var ready = 1 - Math.Clamp(left / Math.Max(total, 0.01f), 0, 1);
        Sweep(left > 0.02f ? 1 - ready : 0);
        // Whole seconds are rounded up, so 2.3 reads 3; under one second a tenth is shown. The
        // last 0.05 s are left blank, as they would read as next to nothing.
        if (left <= 0.05f)
            Center.Text = "";
        else if (left >= 1)
            Center.Write($"{MathF.Ceiling(left):0}");
        else
            Center.Write($"{left:0.0}");
        // Here isLoading still tells of the call before, so the flash comes once, on the step from
        // waiting to ready. It has to be read before the next line renews it.
        if (tells && isLoading && left <= 0)
            Flash(0.5f);
        isLoading = left > 0;
        loading.Rect.Object.Active = tells && left > 0.02f;
        loading.Amount = ready;
    }

    /// <summary>
    /// ShowCooldown sets this too, so a share given from outside lasts only until its next call.
    /// </summary>
    public void Sweep(float share) => sweeping.Amount = share;

    /// Every frame, last.
    public void Animate(bool isHovered, bool isLit, bool isDim, float frameAlpha, float faded = 1)
    {
        Icon.Colour = (isDim ? dim : Colour.White).Faded(faded);
        activeFrame.BorderColour = active.Faded(frameAlpha);
        // Swings between 0 and 1 about once a second, which takes the glow of a lit slot from 0.2
        // to 0.35.
        var pulse = 0.5f + 0.5f * (float)Math.Sin(6 * Clock.Unscaled);
        if (flash > 0)
        {
            flash -= Clock.UnscaledDelta;
            // Stays at 1 until half a second is left, then falls to 0. The sine is zero at both
            // ends, so the slot swells only in that half second, most at 0.25 s with a scale of
            // 1.1.
            var k = Math.Clamp(2 * flash, 0, 1);
            Rect.Scale = new(1 + 0.1f * MathF.Sin(k * MathF.PI));
            glow.Alpha = 0.85f * k;
            // A flash takes precedence: hover size and the steady glow wait until it is over.
            return;
        }
        Rect.Scale = new(isHovered ? 1.06f : 1);
        glow.Alpha = isLit ? 0.2f + 0.15f * pulse : 0;
    }
}
