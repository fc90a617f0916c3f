using System.Numerics;
using Harrowdeep.Ships;
using Harrowdeep.World.Maps;

namespace Harrowdeep.Benchmarks;

/// Places for ships to sail to.
static class OpenWater
{
    /// Somewhere in the first three regions.
    public static Vector3 Anywhere(Dice dice) => Around(SeaWorld.Regions[dice.Range(0, 3)].offset, 560, dice);

    public static Vector3 Around(Vector3 middle, float reach, Dice dice)
    {
        while (true)
        {
            var place = middle + new Vector3(dice.Range(-reach, reach), 0, dice.Range(-reach, reach));
            if (!ShipNavGrid.Blocked(place))
                return place;
        }
    }
}
