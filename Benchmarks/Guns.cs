/*
 * Times two sums that the server does for shots: whole broadsides, and the gap between two hulls
 * that lie turned to each other. Each measurement repeats its work 1,000 times, and its limit
 * grows with that: 50 ms for the broadsides, 2 ms for the gaps. Both run, and a code other than 0
 * from either becomes the exit code.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;
using Harrowdeep.Net.Profiles;
using Harrowdeep.Ships;

namespace Harrowdeep.Benchmarks;

/// What the sea server works out for each shot.
static class Guns
{
    const int AtOnce = 1000; // in one measurement: each alone is too short for the clock
    const double BroadsideLimit = 0.05,
        GapLimit = 0.002; // milliseconds

    [Benchmark("guns", "a broadside of 100 guns, and the way from hull to hull")]
    static int Run(string[] _)
    {
        App.Headless = true;
        App.Install();
        Shipped.Load();
        List<CannonStack> guns =
        [
            new()
            {
                type = "pdr50",
                owned = 100,
                equipped = 100,
            },
        ];
        var broadsides = Median.Of(
            $"{AtOnce} broadsides of 100 guns",
            () =>
            {
                // New dice with the same seed each time, so every repetition draws the same
                // numbers and the times can be compared.
                var dice = new Dice(5);
                for (var i = 0; i < AtOnce; i++)
                    new Volley
                    {
                        Ammo = LoadoutCatalog.All[0],
                        Gap = 40,
                        Shots = long.MaxValue,
                        RangeFactor = 1,
                        DamageScale = 1,
                    }.Fire(guns, dice);
            },
            AtOnce * BroadsideLimit
        );

        var (own, other) = (
            NetTemplates.Create(GreyboxShipSpawner.Template, default),
            NetTemplates.Create(GreyboxShipSpawner.Template, new Vector3(60, 0, 30), Turn.Yaw(70))
        );
        // Gives each gap a use, so that the compiler has no reason to leave the calls out.
        var sum = 0f;
        var gaps = Median.Of(
            $"{AtOnce} gaps between two hulls",
            () =>
            {
                for (var i = 0; i < AtOnce; i++)
                    sum += ShipReach.Gap(own, other);
            },
            AtOnce * GapLimit
        );
        Console.WriteLine($"They are {ShipReach.Gap(own, other):0.0} m apart");
        return broadsides | gaps;
    }
}
