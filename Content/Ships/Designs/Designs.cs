/*
 * Packs the recipes of both fleets into one model each, many at once and so in no fixed order.
 */
namespace Harrowdeep.Content;

/// The ships that captains wear.
static class Designs
{
    public static readonly ShipRecipe[] All = [.. EliteFleet.All, .. PrizeFleet.All];

    [Step("designs")]
    static void Make(Output output) =>
        Parallel.ForEach(All, ship => output.Add("Designs/Visual_" + ship.Name, "model", ShipPacker.PackForGame(ship).Write()));
}
