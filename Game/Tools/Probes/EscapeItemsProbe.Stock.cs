/*
 * Checks what using a tortuga light and holding ammunition cost an admin or a guest, and whether
 * the light ends with a logout. StockCheck does its work in one run, judging by the kind of stock
 * it finds. Tortuga needs two runs of the same captain, with a logout between them.
 */
using Harrowdeep.Catalogs;
using Harrowdeep.Combat;

namespace Harrowdeep.Tools.Probes;

/// What is used up and what is not, and a light that does not outlast a logout.
public sealed partial class EscapeItemsProbe
{
    ShipLoadout Loadout => Ship.Get<ShipLoadout>()!;

    IEnumerator<Wait> StockCheck(IReadOnlyList<string> values)
    {
        yield return Wait.For(2);
        var before = Loadout.Count(LoadoutCatalog.TortugaLight);
        Loadout.Use(LoadoutCatalog.TortugaLight);
        yield return Wait.For(2.5);
        var after = Loadout.Count(LoadoutCatalog.TortugaLight);
        // Retired kinds are left out, as they would spoil the comparison of the unlimited count
        // with the whole.
        LoadoutEntry[] ammunition =
        [
            .. LoadoutCatalog.All.Where(static entry => entry is { Category: LoadoutCategory.Ammo, Retired: false }),
        ];
        var unlimited = ammunition.Count(entry => Loadout.IsUnlimited(entry.Index));
        var isAdmin = Loadout.AdminStock;
        yield return Wait.For(1);
        yield return Wait.For(Shot(isAdmin ? "admin_stock" : "guest_stock"));
        // An admin must keep his count, be hidden, and have every kind unlimited. A guest must
        // have exactly one light fewer, say 5 -> 4, and at least one kind that can run out. A
        // guest who starts with none therefore fails.
        Finish(
            isAdmin
                ? after == before && Loadout.Stealthed && unlimited == ammunition.Length
                : before == after + 1 && unlimited < ammunition.Length,
            $"admin stock={isAdmin}: tortuga {before} -> {after} after use, stealthed={Loadout.Stealthed}; ammo unlimited {unlimited}/{ammunition.Length}; "
        );
    }

    /// <summary>
    /// Value "1" lights the lantern and expects to be hidden. Any other value uses nothing and
    /// expects that the light did not survive the login.
    /// </summary>
    IEnumerator<Wait> Tortuga(IReadOnlyList<string> values)
    {
        var isFirst = values[0] == "1";
        if (isFirst)
            Loadout.Use(LoadoutCatalog.TortugaLight);
        yield return Wait.For(4);
        var left = Loadout.BuffLeft(LoadoutCatalog.TortugaLight);
        if (isFirst)
            Finish(Loadout.Stealthed, $"phase 1: stealthed={Loadout.Stealthed} ({left:0} s left), logging out; ");
        else
            Finish(
                !Loadout.Stealthed,
                $"phase 2 after login: stealthed={Loadout.Stealthed} ({left:0} s left), tortuga count {Loadout.Count(LoadoutCatalog.TortugaLight)}; "
            );
    }
}
