/*
 * Shows the running buffs as a row of icons that is filled anew at each update. UpdateBuffTray
 * picks the entries from loadout.Running, takes an icon for each from IconOf, lets ShowBuff fill
 * it, hides the icons left over and has FitTray scale and place the rest. BuildBuffTray must come
 * first, as new icons are hung into buffTray. Icons belong to a position in the tray and not to a
 * buff, so one icon may show different buffs over time.
 */
using Harrowdeep.Catalogs;

namespace Harrowdeep.UI.Hud;

/// What works on the ship now, in the upper left corner, with the time or the charges left.
public sealed partial class ActionBarHud
{
    /// <summary>
    /// Sizes are those before scaling. NumberSize is divided by the tray's scale and stops at
    /// LargestNumber: at 0.9 the 15 becomes about 16.7, at 0.65 it is held at 17.
    /// </summary>
    const float BuffPitch = 50,
        BuffSize = 42,
        EndsSoon = 6,
        UpperRow = 18,
        RowPitch = 62,
        TwoRows = 0.65f, // at this size two rows find room
        SmallestTray = 0.5f,
        NumberSize = 15,
        LargestNumber = 17;

    sealed record BuffIcon(Image Icon, Image Ring, Label Left)
    {
        /// <summary>
        /// The entry whose picture the icon holds, so that ShowBuff fetches a sprite only when
        /// another entry moves in.
        /// </summary>
        public LoadoutEntry? Shown;
    }

    /// <summary>
    /// Grows to the largest number of buffs shown at once; spare icons are switched off and used
    /// again.
    /// </summary>
    readonly List<BuffIcon> buffIcons = [];
    SceneObject buffTray = null!;

    void BuildBuffTray()
    {
        // The outer rect is the one registered with the layout; the inner one holds the icons and
        // takes the scale, which leaves the registered rect alone.
        var tray = Rect.Make("BuffTray", Object, new(400, 50)).Pin(0, 1, new(40, -100));
        tray.Pivot = new(0, 0.5f);
        HudLayout.Register("buffs_tl", "Buff tray", tray, new(400, 60));
        buffTray = Rect.Make("Running", tray.Object, tray.Size).Tie(0, 0.5f, default).Object;
    }

    /// <summary>
    /// Numbers must be asked for in order from 0: one call adds a single icon, so a number beyond
    /// the next free one would fall outside the list.
    /// </summary>
    BuffIcon IconOf(int number)
    {
        if (number < buffIcons.Count)
            return buffIcons[number];
        var icon = Image.Make("Buff", buffTray, null, Colour.White, new(BuffSize));
        (icon.Radius, icon.Border, icon.BorderColour) = (HudPlate.Radius, 1.25f, CombatHud.Gold.Faded(0.5f));
        icon.Rect.Anchor = new(0, 0.5f);
        var ring = Image.Make("Ring", icon.Object, null, Colour.Black.Faded(0.55f), new(BuffSize));
        (ring.Fill, ring.Radius) = (ImageFill.Clockwise, HudPlate.Radius);
        var left = Label.Make(
            icon.Object,
            "",
            LoginChrome.Heading,
            NumberSize,
            CombatHud.Foam,
            TextPlace.Middle,
            new(BuffPitch - 6, 24),
            new(0, -30)
        );
        (left.IsAsIs, left.SmallestSize) = (true, 9);
        HudArt.Outline(left, 1.4f);
        buffIcons.Add(new(icon, ring, left));
        return buffIcons[number];
    }

    void UpdateBuffTray()
    {
        // Counts only entries that pass the filter, so the icons stand without gaps. With no
        // loadout, no hull or a sunk ship it stays 0 and the tray goes dark.
        var count = 0;
        if (loadout && hull is { IsSunk: false })
            foreach (var i in loadout.Running)
                if (LoadoutCatalog.All[i] is var entry && (entry.Category == LoadoutCategory.Buff || entry.Duration > 0 || entry.Toggle))
                    ShowBuff(IconOf(count++), entry);
        for (var i = 0; i < buffIcons.Count; i++)
            buffIcons[i].Icon.Object.Active = i < count;
        if (count > 0)
            FitTray(count);
    }

    /// Smaller, then in two rows, when so many run that they would reach the compass, or whatever else stands beside them.
    void FitTray(int count)
    {
        var tray = buffTray.Rect!;
        // Measured on the parent, which this method doesn't scale, so the last result doesn't feed
        // into the next. The room runs from the tray's left edge to the limit on its right.
        var (low, high) = HudRoom.BoxOf(tray.Parent!);
        var middle = (low + high) / 2;
        var room = HudRoom.Across(HudPart.Target, middle.X, middle.Y - BuffPitch / 2, middle.Y + BuffPitch / 2).Right - low.X;
        // A player who puts it onto something wants it there as it is.
        var (columns, scale) = (count, room > 0 ? Math.Min(room / (BuffPitch * count), 1) : 1);
        if (scale < TwoRows)
        {
            // Rounded up, so the upper row takes the odd one. Twelve buffs in a room of 300 would
            // need a scale of 0.5; in two rows of six they would fit at 1, and are held at 0.65.
            columns = (count + 1) / 2;
            scale = Math.Clamp(room / (BuffPitch * columns), SmallestTray, TwoRows);
        }
        tray.Scale = new(scale);
        for (var i = 0; i < count; i++)
        {
            // A single row stands at height 0; two rows stand at 18 and -44.
            var y = columns < count ? UpperRow - RowPitch * (i / columns) : 0;
            buffIcons[i].Icon.Rect.Position = new(BuffPitch * (i % columns) + BuffSize / 2, y);
            // The numbers keep their size as long as they find room beside each other.
            buffIcons[i].Left.FontSize = Math.Min(NumberSize / scale, LargestNumber);
        }
    }

    void ShowBuff(BuffIcon at, LoadoutEntry entry)
    {
        var left = loadout!.BuffLeft(entry.Index);
        if (at.Shown != entry)
            (at.Shown, at.Icon.Sprite) = (entry, HudArt.Legacy("HudV2/Bar/" + entry.Icon));
        // The dark ring grows as time runs out: 5 s left of 20 give 0.75. At least 1 is divided
        // by, since a toggle may have no duration.
        at.Ring.Amount = 1 - left / Math.Max(entry.Duration, 1);
        // A toggle shows its charges, others their time, rounded up: 61 s reads 2m and 59.2 s
        // reads 60s.
        if (entry.Toggle)
            HudSlot.Write(at.Left, Math.Max(0, loadout.Count(entry.Index)), loadout.IsUnlimited(entry.Index));
        else if (left >= 60)
            at.Left.Write($"{MathF.Ceiling(left / 60):0}m");
        else
            at.Left.Write($"{MathF.Ceiling(left):0}s");
        // In the last six seconds the icon blinks between 0.1 and full strength.
        at.Icon.Alpha = left < EndsSoon ? 0.55f + 0.45f * (float)Math.Sin(10 * Clock.Unscaled) : 1;
    }
}
