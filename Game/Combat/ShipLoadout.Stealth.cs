using Harrowdeep.Catalogs;

namespace Harrowdeep.Combat;

/// Lights that hide a ship from other captains while they burn.
public sealed partial class ShipLoadout
{
    public bool Stealthed => BuffActive(LoadoutCatalog.TortugaLight) || BuffActive(LoadoutCatalog.AdminTortugaLight);

    public static bool IsStealthed(ShipHullHealth? hull) => hull && hull.Get<ShipLoadout>() is { Stealthed: true };
}
