using System.Globalization;
using Harrowdeep.Balance;
using Harrowdeep.Combat;
using Harrowdeep.UI.Chart;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Runs of one captain who dies in an arena each time: he must come back to where he opened the map, find "Resume" on the chart, and a
/// free arena again, in the wave where he was.
/// With `--arena-last` he ends well.
public sealed class ArenaDropProbe : Probe
{
    const int Map = 11;
    const float SamePlace = 25;

    string MarkPath => Path.Combine(Folder, "arena_from.txt");

    protected override IEnumerator<Wait> Play()
    {
        yield return Wait.ForReal(2);
        var loadout = Ship.Get<ShipLoadout>()!;
        var isBack = File.Exists(MarkPath);
        if (isBack)
        {
            var left = File.ReadAllText(MarkPath)
                .Split(' ')
                .Select(static number => float.Parse(number, CultureInfo.InvariantCulture))
                .ToArray();
            var away = Vector3.Distance(new Vector3(left[0], 0, left[1]), Flat(Ship.Position));
            Check(
                away < SamePlace && !SeaWorld.InArena(Ship.Position),
                $"back at {Ship.Position.InMetres()}, {away:0} m from where the map was opened"
            );
        }
        else
        {
            var start = (SeaWorld.Get("emerald")?.offset ?? default) + new Vector3(200, 0.3f, 120);
            Motor.DevTeleport(start, Quaternion.Identity);
            Captain.DevGiveItem(BonusMaps.ByItem(Map)!.Id, 1);
            yield return MapTravel.Patiently(() => Vector3.Distance(start, Ship.Position) < SamePlace, 20);
            yield return Wait.ForReal(3);
        }
        var from = Ship.Position;
        if (isBack)
        {
            // He dropped out in the middle of a fight, and may still be in it.
            yield return Wait.ForReal(GameBalanceManager.Settings.combatLockSeconds);
            yield return Wait.For(Resume());
        }
        else
            loadout.Use(Map);
        yield return MapTravel.Patiently(() => SeaWorld.InArena(Ship.Position), 60);
        Check(SeaWorld.InArena(Ship.Position), $"in arena {loadout.BonusSlot}");
        if (!isBack)
        {
            yield return Wait.ForReal(2);
            loadout.DevBonusClearWave();
        }
        yield return MapTravel.Patiently(() => loadout.BonusWave > 0, 12);
        Check(loadout.BonusWave == 1, $"in wave {loadout.BonusWave + 1}");
        AtomicFile.Write(MarkPath, string.Create(CultureInfo.InvariantCulture, $"{from.X} {from.Z}"));
        if (CommandLine.Has("--arena-last"))
            Finish();
        else
            FinishAndDie();
    }

    IEnumerator<Wait> Resume()
    {
        var way = $"SeaChartCanvas//Bonus_{BonusMaps.ByItem(Map)!.Id}/Enter";
        SeaChart.ToggleChart();
        yield return Wait.For(Snap("chart", 1));
        var caption = Interface.Find(way) is { } button ? Interface.TextOf(button) : "";
        Check(caption == "Resume" && Interface.Press(way), $"the chart says '{caption}'");
    }
}
