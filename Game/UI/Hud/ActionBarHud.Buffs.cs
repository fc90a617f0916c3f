using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Hud;

/// What works on the ship now, in the upper left corner, with the time or the charges left.
public sealed partial class ActionBarHud
{
    const float BuffPitch = 50,
        BuffSize = 42,
        EndsSoon = 6;

    sealed record BuffIcon(Image Icon, Image Ring, Label Left)
    {
        public LoadoutEntry? Shown;
    }

    readonly List<BuffIcon> buffIcons = [];
    SceneObject buffTray = null!;

    void BuildBuffTray()
    {
        var tray = Rect.Make("BuffTray", Object, new(400, 50)).Pin(0, 1, new(40, -100));
        tray.Pivot = new(0, 0.5f);
        HudLayout.Register("buffs_tl", "Buff tray", tray, new(400, 60));
        buffTray = tray.Object;
    }

    BuffIcon IconOf(int number)
    {
        if (number < buffIcons.Count)
            return buffIcons[number];
        var icon = Image.Make("Buff", buffTray, null, Colour.White, new(BuffSize));
        (icon.Radius, icon.Border, icon.BorderColour) = (HudPlate.Radius, 1.25f, CombatHud.Gold.Faded(0.5f));
        (icon.Rect.Anchor, icon.Rect.Position) = (new(0, 0.5f), new(BuffPitch * number + BuffSize / 2, 0));
        var ring = Image.Make("Ring", icon.Object, null, Colour.Black.Faded(0.55f), new(BuffSize));
        (ring.Fill, ring.Radius) = (ImageFill.Clockwise, HudPlate.Radius);
        var left = Label.Make(icon.Object, "", LoginChrome.Heading, 15, CombatHud.Foam, TextPlace.Middle, new(60, 20), new(0, -30));
        left.IsAsIs = true;
        HudArt.Outline(left, 1.4f);
        buffIcons.Add(new(icon, ring, left));
        return buffIcons[number];
    }

    void UpdateBuffTray()
    {
        var count = 0;
        if (loadout && hull is { IsSunk: false })
            foreach (var i in loadout.Running)
                if (LoadoutCatalog.All[i] is var entry && (entry.Category == LoadoutCategory.Buff || entry.Duration > 0 || entry.Toggle))
                    ShowBuff(IconOf(count++), entry);
        for (var i = 0; i < buffIcons.Count; i++)
            buffIcons[i].Icon.Object.Active = i < count;
    }

    void ShowBuff(BuffIcon at, LoadoutEntry entry)
    {
        var left = loadout!.BuffLeft(entry.Index);
        if (at.Shown != entry)
            (at.Shown, at.Icon.Sprite) = (entry, HudArt.Legacy("HudV2/Bar/" + entry.Icon));
        at.Ring.Amount = 1 - left / Math.Max(entry.Duration, 1);
        if (entry.Toggle)
        {
            if (loadout.IsUnlimited(entry.Index))
                at.Left.Text = "∞";
            else
                at.Left.Write($"{Math.Max(0, loadout.Count(entry.Index)):N0}");
        }
        else if (left >= 60)
            at.Left.Write($"{MathF.Ceiling(left / 60):0}m");
        else
            at.Left.Write($"{MathF.Ceiling(left):0}s");
        at.Icon.Alpha = left < EndsSoon ? 0.55f + 0.45f * (float)Math.Sin(10 * Clock.Unscaled) : 1;
    }
}
