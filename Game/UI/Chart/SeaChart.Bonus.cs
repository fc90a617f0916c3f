/*
 * Shows the bonus maps as a column on the chart's sheet and lets the captain enter one.
 * BuildBonusColumn makes a plate for each map and keeps its changing parts in bonusRows.
 * SeaChart.Refresh calls RefreshBonus, which rewrites those parts from the loadout and the last
 * profile snapshot. A press runs EnterBonus, which uses the map item and closes the chart.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Chart;

/// The bonus maps at the chart's left, each with what the captain has of it and the way in.
public sealed partial class SeaChart
{
    const float BonusX = -398,
        BonusPitch = 104;

    static readonly Colour note = new(0.95f, 0.89f, 0.74f, 0.92f),
        infoInk = new(0.32f, 0.22f, 0.12f),
        unready = new(0.72f, 0.68f, 0.6f);

    sealed record BonusRow(BonusMaps.Def Map, Line Info, Button Button, Label Caption);

    readonly List<BonusRow> bonusRows = [];

    void BuildBonusColumn()
    {
        Words("BONUS MAPS", 22, ink, new(BonusX, 207), new(280, 30));
        // Plates are 92 high and 104 apart, so 12 stays free between them; the third has its
        // centre at 140 - 208 = -68.
        for (var i = 0; i < BonusMaps.All.Length; i++)
            bonusRows.Add(MakeBonus(BonusMaps.All[i], new(BonusX, 140 - BonusPitch * i)));
    }

    BonusRow MakeBonus(BonusMaps.Def map, Vector2 at)
    {
        var plate = Image.Make("Bonus_" + map.Id, sheet, null, note, new(290, 92), at);
        (plate.Radius, plate.Border, plate.BorderColour) = (6, 1.5f, ink.Faded(0.6f));
        var icon = HudArt.Legacy("HudV2/Bar/" + LoadoutCatalog.All[map.Item].Icon);
        UiKit.Picture(plate.Object, "Icon", icon, new(64)).Rect.Position = new(-106, 0);
        UiKit.Text(plate.Object, map.Name, LoginChrome.Heading, 19, ink, new(206, 26)).Rect.Position = new(36, 28);
        var info = UiKit.Text(plate.Object, "", LoginChrome.Body, 17, infoInk, new(206, 22));
        info.Rect.Position = new(36, 4);
        var button = UiKit.Button(plate.Object, "Enter", "Enter", UiStyle.Kind.Primary, new(130, 32), () => EnterBonus(map), 15);
        button.Rect.Position = new(-2, -25);
        // White leaves a disabled button's face as it is, since RefreshBonus already colours it
        // for that state.
        button.Tints = button.Tints with { Disabled = Colour.White };
        // The touch area is far larger than the button, 280 by 88, and so covers nearly the whole
        // plate.
        TouchPad.Add(button.Rect, new(280, 88));
        return new(map, new Line(info), button, button.Object.FindBelow("Text")!.Get<Label>()!);
    }

    void EnterBonus(BonusMaps.Def map)
    {
        // Without a loadout there is nothing to use the item from, so the press does nothing and
        // the chart stays open.
        if (ShipLoadout.Local.OrNull() is not { } loadout)
            return;
        loadout.Use(map.Item);
        Hide();
    }

    void RefreshBonus(ShipLoadout? loadout, ProfileData? known)
    {
        // One run or countdown closes the way into all the maps, not just its own.
        var isUnderWay = loadout != null && (loadout.BonusMapItem != 0 || loadout.BonusCountdownKind != BonusCountdown.None);
        foreach (var (map, info, button, caption) in bonusRows)
        {
            var held = loadout == null ? 0 : loadout.Count(map.Item);
            var isSaved = known?.bonus.Exists(run => run.id == map.Id) == true;
            // A saved run opens the row even with no map in the hold. That also holds without a
            // loadout, where held is 0 and nothing counts as under way.
            var isOpen = !isUnderWay && (isSaved || held > 0);
            info.Write(
                isSaved ? "{0} in the hold  ·  pieces {1} / {2}  ·  run saved" : "{0} in the hold  ·  pieces {1} / {2}",
                held,
                BonusMaps.PiecesHeld(known, map),
                map.Pieces
            );
            button.IsInteractive = isOpen;
            button.Face!.Colour = UiStyle.Fill(isOpen ? UiStyle.Kind.Primary : UiStyle.Kind.Normal);
            caption.Text = isSaved ? "Resume" : "Enter";
            caption.Colour = isOpen ? UiStyle.ButtonText : unready;
        }
    }
}
