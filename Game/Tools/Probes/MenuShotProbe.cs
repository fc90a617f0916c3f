/*
 * Opens the action bar's menus one after another, takes a picture of each, and notes how many
 * kinds of that category the captain holds. The sea chart comes last. It passes without comparing
 * the counts with anything, so they are there to be read beside the pictures.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.UI.Chart;
using Harrowdeep.UI.Hud;

namespace Harrowdeep.Tools.Probes;

/// Pictures of the bar's menus and the sea chart, and how many kinds the captain has of each.
public sealed class MenuShotProbe : Probe
{
    protected override bool NeedsShip => false;

    protected override string PictureName(string name) => name + ".png";

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(4);
        yield return Wait.For(Snap("01_sea_hud"));
        foreach (
            var (category, name) in new[]
            {
                (LoadoutCategory.Ammo, "02_ammo_menu"),
                (LoadoutCategory.Item, "03_items_menu"),
                (LoadoutCategory.BonusMap, "04_bonus_menu"),
            }
        )
        {
            ActionBarHud.DebugOpenMenu(category);
            yield return Wait.ForReal(0.8);
            yield return Wait.For(Snap(name));
            // Retired entries are left out and unlimited ones count as held. With no local loadout
            // the comparison with true gives false, so unlimited ones alone are counted.
            var held = LoadoutCatalog.All.Count(entry =>
                entry.Category == category && !entry.Retired && (entry.Unlimited || ShipLoadout.Local.OrNull()?.Has(entry.Index) == true)
            );
            Note($"{category}: {held} kinds held");
            ActionBarHud.DebugOpenMenu(category);
            yield return Wait.ForReal(0.4);
        }
        SeaChart.ToggleChart();
        // The call is a toggle: were the chart not open, a second one would open it instead of
        // closing it.
        if (SeaChart.IsOpen)
        {
            yield return Wait.For(Snap("05_sea_chart", 0.8));
            SeaChart.ToggleChart();
        }
        Finish();
    }
}
