/*
 * Sorts kinds by size for CommonShips and picks HullWord's part of object names.
 */
namespace Harrowdeep.Catalogs;

public enum NpcHull
{
    Light,
    Heavy,
    Merchant,
}
