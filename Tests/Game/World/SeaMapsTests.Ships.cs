/*
 * Searches the navigation grid for open water where a keel would still touch land, and lets
 * patrols sail to see whether they strand or stop. Both tests cover each region and gather what
 * they find in faults.
 */
using Harrowdeep.Npc;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.World;

public sealed partial class SeaMapsTests
{
    [Fact]
    public void No_keel_touches_ground_where_ships_may_sail()
    {
        // From -595 to 595 in steps of 10 makes 14,400 points for each region.
        foreach (var region in SeaWorld.Regions)
            for (var x = -595; x < 600; x += 10)
            for (var z = -595; z < 600; z += 10)
                if (region.offset + new Vector3(x, 0, z) is var at && !ShipNavGrid.Blocked(at) && ShipNavGrid.KeelOnLand(at))
                    faults.Add($"{region.code}: ({x}, {z}) is dry");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void Ships_on_patrol_neither_run_ashore_nor_get_stuck()
    {
        const int Ships = 12,
            Minutes = 15,
            Patience = 4;
        const float Offing = 110,
            Near = 30;
        var fleet = new Dictionary<NpcShipPatrol, (Vector3 Place, int Since)>();
        foreach (var region in SeaWorld.Regions)
            for (var i = 0; i < Ships; i++)
            {
                var ship = new SceneObject($"{region.code} number {i}").Add<NpcShipPatrol>();
                ship.Position = ShipNavGrid.SomeWater(region.offset, MapGrid.Half - Offing);
                ship.ConfigureRoam(region.offset, MapGrid.Half, speed: 0);
                fleet[ship] = (ship.Position, 0);
            }
        for (var minute = 1; minute <= Minutes; minute++)
        {
            // 1200 frames of a twentieth of a second make one minute.
            for (var frame = 0; frame < 60 * 20; frame++)
            {
                stage.Frames(1, 1 / 20.0);
                faults.AddRange(
                    fleet.Keys.Where(static ship => ShipNavGrid.Blocked(ship.Position)).Select(ship => $"{ship.Name} is ashore")
                );
            }
            // The value holds the place from which a ship is measured, and since when. It is
            // renewed once she is more than 30 m away; a ship that never leaves her first place is
            // noted at minute 4. Overwriting the value of an existing key is allowed while
            // enumerating, adding a key is not.
            foreach (var (ship, (place, since)) in fleet)
                if (Vector3.Distance(ship.Position, place) > Near)
                    fleet[ship] = (ship.Position, minute);
                else if (minute - since >= Patience)
                    faults.Add($"{ship.Name} has been at {place:0} since minute {since}");
        }
        // A ship ashore is noted again in each frame, so equal lines are dropped.
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct()));
    }
}
