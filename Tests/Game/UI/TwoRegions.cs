/*
 * Replaces the shared map catalogue with two small regions, each with a gate into the other, so
 * tests can check names and codes of places against known values.
 */
using Harrowdeep.World.Maps;

namespace Harrowdeep.Tests.Game.UI;

/// A joined sea of two regions without islands, "Home" and "East", for what charts and cards say of places.
static class TwoRegions
{
    public static void Open()
    {
        MapCatalog.Use(
            new()
            {
                startMapId = "home",
                seamless = true,
                seaMaps = ["home", "east"],
                maps =
                [
                    new()
                    {
                        id = "home",
                        code = "1-1",
                        displayName = "Home",
                        gates = [new() { id = "east", targetMap = "east" }],
                    },
                    new()
                    {
                        id = "east",
                        code = "1-2",
                        displayName = "East",
                        gates = [new() { id = "west", targetMap = "home" }],
                    },
                ],
            }
        );
        // Forgotten only after the new catalogue is in, so that whatever these two kept from an
        // earlier one is not used with it.
        SeaWorld.Forget();
        MapGrid.Forget();
    }
}
