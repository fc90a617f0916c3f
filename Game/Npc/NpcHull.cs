/*
 * Names three hull kinds, numbered from 0 in this order.
 */
namespace Harrowdeep.Npc;

public enum NpcHull
{
    Light,
    Heavy,
    Merchant,
}
