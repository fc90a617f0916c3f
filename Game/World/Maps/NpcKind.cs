/*
 * Tells which ships an NpcGroupDef consists of; unset means LightPirate.
 */
namespace Harrowdeep.World.Maps;

public enum NpcKind
{
    LightPirate,
    HeavyPirate,
    Merchant,
}
