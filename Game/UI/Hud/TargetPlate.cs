using Harrowdeep.Captains;
using Harrowdeep.Combat;
using Harrowdeep.Npc;
using Harrowdeep.UI.Login;

namespace Harrowdeep.UI.Hud;

/// One ship's plate: portrait, name, hull.
sealed class TargetPlate
{
    const string DesignPrefix = "design:";

    static readonly Colour black = new(0, 0, 0, 0.84f), well = new(0.06f, 0.07f, 0.09f), gold = new(1, 0.86f, 0.5f), red = new(1, 0.55f, 0.45f),
        targetRim = new(0.93f, 0.72f, 0.32f), attackerRim = new(0.85f, 0.3f, 0.22f), track = new(0.03f, 0.05f, 0.03f, 0.95f),
        sound = new(0.25f, 0.72f, 0.3f), battered = new(0.9f, 0.7f, 0.2f), dying = new(0.9f, 0.28f, 0.22f), badge = new(1, 0.5f, 0.4f);

    readonly bool isAttacker;
    readonly CanvasGroup group;
    readonly Image icon, fill;
    readonly Label name;
    readonly Line hull;
    ShipHullHealth? shown;
    string portrait = "?", mark = "", language = "";

    public TargetPlate(SceneObject panel, bool isAttacker)
    {
        this.isAttacker = isAttacker;
        var plate = Image.Make(isAttacker ? "AttackerPlate" : "TargetPlate", panel, null, black, new(300, 66));
        RoundedBar.Apply(plate, 14);
        Rect = plate.Rect;
        (Rect.Anchor, Rect.Pivot) = (new(0.5f, 1), new(0.5f, 1));
        group = plate.Object.Add<CanvasGroup>();
        (group.Alpha, group.CatchesPointer) = (0, false);
        var rim = Round(Image.Make("PortraitRim", plate.Object, null, isAttacker ? attackerRim : targetRim, new(58)), 11);
        AtLeft(rim.Rect, 4, 0);
        icon = Round(Image.Make("Icon", Round(Image.Make("IconWell", rim.Object, null, well, new(54)), 10).Object, null, Colour.White, new(54)), 10);
        name = Label.Make(plate.Object, "", UiFonts.SemiBold, 19, gold, TextPlace.MiddleLeft, new(218, 24));
        (name.IsAsIs, name.SmallestSize) = (true, 12);
        AtLeft(name.Rect, 70, 13);
        var bar = Round(Image.Make("Track", plate.Object, null, track, new(218, 18)), RoundedBar.Pill);
        AtLeft(bar.Rect, 70, -12);
        fill = Round(Image.Make("Fill", bar.Object, null, sound, new(214, 14)), RoundedBar.Pill);
        fill.Fill = ImageFill.FromLeft;
        hull = new Line(Label.Make(bar.Object, "", UiFonts.SemiBold, 14, Colour.White, TextPlace.Middle, new(214, 18)));
        HudArt.Outline(hull.Label, 1.2f);
        Badge = new Line(Label.Make(plate.Object, "", LoginChrome.Heading, 15, badge, TextPlace.Middle, new(300, 20)));
        Badge.Label.Rect.Pin(0.5f, 0, new(0, -10));
        HudArt.Outline(Badge.Label, 1.2f);
    }

    public Rect Rect { get; }
    public Line Badge { get; }

    /// The target's place is kept for it; that of an attacker is free until he comes.
    public void Fade(bool isIn)
    {
        group.Alpha += (isIn ? 6 : -4) * Clock.Delta;
        if (isAttacker) Rect.Object.Active = group.Alpha > 0;
    }

    public void Fill(ShipHullHealth ship, bool isSunk, string letter)
    {
        if (ship != shown || letter != mark || language != L10n.Code)
        {
            (shown, mark, language) = (ship, letter, L10n.Code);
            name.Text = CombatHud.PrettyName(ship) + letter;
            ShowPortrait(PortraitOf(ship));
        }
        var share = isSunk ? 0 : ship.Normalized;
        fill.Amount = share;
        fill.Colour = share > 0.5f ? sound : share > 0.25f ? battered : dying;
        if (isSunk) hull.Write("Sunk");
        else hull.Write("{0:N0} / {1:N0}", MathF.Ceiling(ship.Hp), MathF.Ceiling(ship.MaxHp));
    }

    /// For the layout editor.
    public void FillWith(string text)
    {
        (shown, fill.Amount, fill.Colour) = (null, 1, sound);
        name.Text = L10n.T(text);
        ShowPortrait("design_elite_1");
        hull.Write("HP");
        Badge.Clear();
    }

    static string PortraitOf(ShipHullHealth ship)
    {
        if (ship.Get<NpcIdentity>()?.Type is { visual.Length: > 0 } kind)
            return kind.visual.StartsWith(DesignPrefix, StringComparison.Ordinal) ? "design_" + kind.visual[DesignPrefix.Length..] : "npc_" + kind.visual;
        return ship.Get<CaptainProfile>() is { Design.Length: > 0 } captain ? "design_" + captain.Design : "";
    }

    void ShowPortrait(string key)
    {
        if (key == portrait) return;
        portrait = key;
        var picture = key.Length > 0 ? HudArt.Legacy("HudV2/Portraits/" + key) : null;
        icon.Sprite = picture ? picture : HudArt.Legacy("HudV2/Bar/bar_attack");
        icon.KeepsAspect = !picture;
        icon.Colour = picture ? Colour.White : isAttacker ? red : gold;
    }

    static Image Round(Image image, float radius) => RoundedBar.Apply(image, radius)!;
    static void AtLeft(Rect rect, float x, float y) => (rect.Anchor, rect.Pivot, rect.Position) = (new(0, 0.5f), new(0, 0.5f), new(x, y));
}
