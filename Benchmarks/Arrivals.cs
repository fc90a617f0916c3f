/*
 * Random orders are tried one after another on a clock moved by hand, so a voyage doesn't wait for
 * real time. Run goes round the regions, Order draws a start and a goal, Sail makes the voyage
 * with a new ship, and FaultOf judges where she stopped. They share the clock, the dice and way,
 * which Sail fills and FaultOf reads. The clock must be set before the first Step, and the grid
 * built before Order asks it about water.
 */
using System.Numerics;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// Orders near and onto the land of all regions: each ship must arrive, and lie afloat from bow to stern.
static class Arrivals
{
    const int Orders = 400;
    const float Frame = 1 / 30f,
        Patience = 20;
    const float NearLand = 12,
        Farthest = 400;
    const float HalfLength = 10,
        HalfBeam = 2.5f;

    static readonly ManualClock clock = new(new DateTime(2026, 1, 1));
    static readonly List<Vector3> way = [];
    /// <summary>
    /// The same seed gives the same orders again; a second argument puts another seed here before
    /// the first draw.
    /// </summary>
    static Dice dice = new(1);

    [Benchmark("arrivals", "orders near and onto land (how many, which dice): each ship must stop in time, and afloat")]
    static int Run(string[] arguments)
    {
        var orders = arguments.Length > 0 ? int.Parse(arguments[0]) : Orders;
        if (arguments.Length > 1)
            dice = new Dice(ulong.Parse(arguments[1]));
        using var sea = JoinedSea.Load();
        Clock.Source = clock;
        ShipNavGrid.EnsureBuilt(720);

        var faults = 0;
        for (var i = 0; i < orders; i++)
        {
            var region = SeaWorld.Regions[i % SeaWorld.Regions.Count];
            var (from, to) = Order(region);
            if (Sail(from, to) is not { } fault)
                continue;
            faults++;
            Console.WriteLine($"{region.code}, from {from} to {to}: {fault}");
        }
        Console.WriteLine($"{orders - faults} of {orders} ships arrived well");
        return faults == 0 ? 0 : 1;
    }

    static void Step()
    {
        clock.Step(Frame);
        Loop.Frame();
    }

    static (Vector3 From, Vector3 To) Order(SeaWorld.Region region)
    {
        while (true)
        {
            var (from, to) = (Place(region), Place(region));
            // Draws again until all four hold: water for half a hull around the start, a way there
            // from the world's origin, a goal closer than 400, and land near that goal. The goal
            // itself may lie on land.
            if (
                ShipNavGrid.OpenWater(from, HalfLength)
                && ShipNavGrid.Reachable(Vector3.Zero, from)
                && Vector3.Distance(from, to) < Farthest
                && IsNearLand(to)
            )
                return (from, to);
        }
    }

    static Vector3 Place(SeaWorld.Region region) => region.offset + new Vector3(dice.Range(-570f, 570), 0, dice.Range(-570f, 570));

    static bool IsNearLand(Vector3 place)
    {
        // Looks in 24 directions, 15 degrees apart, at points 12 away.
        for (var turn = 0; turn < 360; turn += 15)
            if (ShipNavGrid.Blocked(place + Vector3.Transform(Vector3.UnitZ * NearLand, Turn.Yaw(turn))))
                return true;
        return false;
    }

    /// What went wrong, or null.
    static string? Sail(Vector3 from, Vector3 to)
    {
        var ship = NetTemplates.Create(GreyboxShipSpawner.Template, from, Turn.Yaw(dice.Range(0f, 360)));
        var motor = ship.Get<ShipMotor>()!;
        Step();
        // This path gives the time limit and, with its last point, the place where she must stop:
        // to itself may be on land.
        ShipNavGrid.FindPath(from, to, way);
        var length = 0f;
        for (var i = 0; i < way.Count; i++)
            length += Vector3.Distance(i == 0 ? from : way[i - 1], way[i]);
        motor.SailTo(to);
        // A path of 300 at speed 10 gets 30 + 20 = 50 seconds, which is 1,500 steps.
        for (var left = length / motor.BaseSpeed + Patience; motor.Sailing && left > 0; left -= Frame)
            Step();
        var fault = motor.Sailing ? "still sailing" : FaultOf(ship);
        if (fault != null)
            fault += $" at {ship.Position}";
        ship.Destroy();
        return fault;
    }

    static string? FaultOf(SceneObject ship)
    {
        if (Vector3.Distance(ship.Position with { Y = 0 }, way[^1]) > 1)
            return "short of her goal";
        return IsAground(ship) ? "aground" : null;
    }

    static bool IsAground(SceneObject ship)
    {
        // Tests 21 places along the hull and 3 across, 63 in all, turned with the ship.
        for (var along = -HalfLength; along <= HalfLength; along++)
        for (var across = -HalfBeam; across <= HalfBeam; across += HalfBeam)
            if (ShipNavGrid.KeelOnLand(ship.Position + Vector3.Transform(new Vector3(across, 0, along), ship.Rotation)))
                return true;
        return false;
    }
}
