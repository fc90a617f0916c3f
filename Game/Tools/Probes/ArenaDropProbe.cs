using System.Globalization;
using Harrowdeep.Combat;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tools.Probes;

/// Runs of one captain who dies in an arena each time: he must come back to where he opened the map, and find a free arena again.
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
        if (File.Exists(MarkPath))
        {
            var left = File.ReadAllText(MarkPath).Split(' ').Select(static number => float.Parse(number, CultureInfo.InvariantCulture)).ToArray();
            var away = Vector3.Distance(new Vector3(left[0], 0, left[1]), Flat(Ship.Position));
            Check(away < SamePlace && !SeaWorld.InArena(Ship.Position), $"back at {Place(Ship.Position)}, {away:0} m from where the map was opened");
        }
        else
        {
            Motor.DevTeleport((SeaWorld.Get("emerald")?.offset ?? default) + new Vector3(200, 0.3f, 120), Quaternion.Identity);
            Captain.DevGiveItem(BonusMaps.ByItem(Map)!.Id, 1);
            yield return Wait.ForReal(3);
        }
        var from = Ship.Position;
        loadout.Use(Map);
        yield return MapTravel.Patiently(() => SeaWorld.InArena(Ship.Position), 60);
        Check(SeaWorld.InArena(Ship.Position), $"in arena {loadout.BonusSlot}");
        AtomicFile.Write(MarkPath, string.Create(CultureInfo.InvariantCulture, $"{from.X} {from.Z}"));
        if (CommandLine.Has("--arena-last")) Finish();
        else FinishAndDie();
    }
}
