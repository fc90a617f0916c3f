/*
 * Shows one ship, either the chosen target or an attacker, with portrait, name and hull bar. The
 * constructor builds everything at alpha 0. Fill is for repeated calls and renews the bar each
 * time, but name and portrait only when ship, letter or language differ from the last ones. Fade
 * is separate and moves only the alpha, so a plate can fade out with its last contents.
 */
using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Combat.Wounds;
using Harrowdeep.Npc;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// One ship's plate: portrait, name, hull.
sealed class TargetPlate
{
    static readonly Colour well = Colour.Hex(0x060c18),
        gold = new(1, 0.86f, 0.5f),
        red = new(1, 0.62f, 0.53f),
        targetRim = Colour.Hex(0xd8ae5e, 0.8f),
        attackerRim = Colour.Hex(0xff6d55, 0.6f),
        badge = new(1, 0.5f, 0.4f);

    readonly bool isAttacker;
    readonly CanvasGroup group;
    readonly Image icon;
    readonly HudBar bar;
    readonly Label name;
    readonly Line hull;
    ShipHullHealth? shown;
    string portrait = "?",
        mark = "",
        language = "";

    public TargetPlate(SceneObject panel, bool isAttacker)
    {
        this.isAttacker = isAttacker;
        var (called, kind) = isAttacker ? ("AttackerPlate", HudPlate.Kind.Foe) : ("TargetPlate", HudPlate.Kind.Chosen);
        var plate = HudPlate.Make(called, panel, kind, new(300, 66));
        // Anchor and pivot are both the middle of the upper edge, so the plate hangs down from its
        // position.
        Rect = plate.Rect;
        (Rect.Anchor, Rect.Pivot) = (new(0.5f, 1), new(0.5f, 1));
        group = plate.Object.Add<CanvasGroup>();
        (group.Alpha, group.CatchesPointer) = (0, false);
        var frame = Image.Make("Portrait", plate.Object, null, well, new(54));
        frame.Radius = HudPlate.Radius - 1;
        AtLeft(frame.Rect, 6, 0);
        icon = Image.Make("Icon", frame.Object, null, Colour.White, new(54));
        (icon.Radius, icon.Border, icon.BorderColour) = (HudPlate.Radius - 1, 1.25f, isAttacker ? attackerRim : targetRim);
        name = Label.Make(plate.Object, "", LoginChrome.Heading, 18, red, TextPlace.MiddleLeft, new(222, 24));
        (name.IsAsIs, name.SmallestSize) = (true, 12);
        HudArt.Outline(name, 1.3f);
        // The portrait ends at 6 + 54 = 60; name and bar start 8 beyond it.
        AtLeft(name.Rect, 68, 15);
        bar = new HudBar("Fill", plate.Object, HudBar.OfHull(1), new(222, 22));
        AtLeft(bar.Rect, 68, -12);
        hull = bar.Write(15);
        Badge = new Line(Label.Make(plate.Object, "", LoginChrome.Heading, 15, badge, TextPlace.Middle, new(300, 20)));
        Badge.Label.Rect.Pin(0.5f, 0, new(0, -10));
        HudArt.Outline(Badge.Label, 1.2f);
    }

    public Rect Rect { get; }
    public Line Badge { get; }

    /// The target's place is kept for it; that of an attacker is free until he comes.
    public void Fade(bool isIn)
    {
        // Comes in faster than it goes: about a sixth of a second against a quarter.
        group.Alpha += (isIn ? 6 : -4) * Clock.Delta;
        if (isAttacker)
            Rect.Object.Active = group.Alpha > 0;
    }

    public void Fill(ShipHullHealth ship, bool isSunk, string letter)
    {
        // Finding the name and portrait is left out while nothing has changed.
        if (ship != shown || letter != mark || language != L10n.Code)
        {
            (shown, mark, language) = (ship, letter, L10n.Code);
            name.Text = CombatHud.PrettyName(ship) + letter;
            ShowPortrait(PortraitOf(ship));
        }
        var seen = SeenHull.Of(ship);
        // A sunk ship counts as empty whatever SeenHull still holds.
        var share = isSunk ? 0 : seen.Normalized;
        (bar.Amount, bar.Colour) = (share, HudBar.OfHull(share));
        if (isSunk)
            hull.Write("Sunk");
        else
            hull.Write("{0:N0} / {1:N0}", MathF.Ceiling(seen.Hp), MathF.Ceiling(ship.MaxHp));
    }

    /// For the layout editor.
    public void FillWith(string text)
    {
        (shown, bar.Amount, bar.Colour) = (null, 1, HudBar.OfHull(1));
        // With shown set to null, the next Fill sees another ship and replaces this sample.
        name.Text = L10n.T(text);
        ShowPortrait("design_elite_1");
        hull.Write("HP");
        Badge.Clear();
    }

    static string PortraitOf(ShipHullHealth ship)
    {
        // An NPC with a visual uses its design if it has one, else the visual. All others go on to
        // the captain's design, and an empty key means no portrait.
        if (ship.Get<NpcIdentity>()?.Type is { visual.Length: > 0 } kind)
            return kind.Design is { } design ? "design_" + design : "npc_" + kind.visual;
        return ship.Get<CaptainProfile>() is { Design.Length: > 0 } captain ? "design_" + captain.Design : "";
    }

    void ShowPortrait(string key)
    {
        // The field starts with a key that PortraitOf does not give, so the first call gets
        // through even with an empty key.
        if (key == portrait)
            return;
        portrait = key;
        var picture = key.Length > 0 ? HudArt.Legacy("HudV2/Portraits/" + key) : null;
        // No key or no picture for it leads to the same stand-by icon, which keeps no aspect and
        // is tinted by the plate's kind.
        icon.Sprite = picture ? picture : HudArt.Legacy("HudV2/Bar/bar_attack");
        icon.KeepsAspect = !picture;
        icon.Colour =
            picture ? Colour.White
            : isAttacker ? red
            : gold;
    }

    /// <summary>
    /// Measured from the parent's left edge at mid-height to the same point of the rect, so x is
    /// the gap on the left.
    /// </summary>
    static void AtLeft(Rect rect, float x, float y) => (rect.Anchor, rect.Pivot, rect.Position) = (new(0, 0.5f), new(0, 0.5f), new(x, y));
}
