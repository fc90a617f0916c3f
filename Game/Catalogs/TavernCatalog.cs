/*
 * Holds the tavern's place, prices and rumours, and tests by position whether a ship lies close
 * enough to its berth.
 */
namespace Harrowdeep.Catalogs;

/// The Salty Lantern: where one ties up, and what is told there.
public static class TavernCatalog
{
    public const string Name = "The Salty Lantern";
    public const float BerthRange = 32;
    public const long GrogCost = 50;
    public const float GrogHullFraction = 0.25f;

    public static readonly Vector3 PierPos = new(-170, 0, -340),
        BerthPos = new(-116, 0, -340);

    public static readonly string[] Rumours =
    [
        "They say ten Reef Raiders sunk in a row bring their Commodore out of hiding. Mind his broadsides.",
        "Fog is thick off the north-west lane again. Sailors swear the ships in it have no crews, only lanterns.",
        "Every half hour or so a drowned galleon rises near the Rozevur Araza or the Palmshade Isles. Big prize, bigger guns.",
        "A crab the size of a frigate in the Palmshade shallows. Hurt it and the little ones come running.",
        "Wren at the lighthouse pays well for clearing the lane. Tell her Marl sent you.",
        "Sail off the east edge of a map and you are in the next one. The whole sea is one sea, if you have the nerve.",
    ];

    /// <summary>
    /// Measured from BerthPos, not PierPos, and over X and Z only, so a ship's height does not
    /// matter. The edge counts: a ship at X -84, Z -340 is exactly 32 away and is at the berth.
    /// </summary>
    public static bool AtBerth(Vector3 ship) => new Vector2(ship.X - BerthPos.X, ship.Z - BerthPos.Z).Length() <= BerthRange;
}
