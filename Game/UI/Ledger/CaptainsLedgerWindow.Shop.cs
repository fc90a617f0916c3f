using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The shop.
public sealed partial class CaptainsLedgerWindow
{
    readonly List<(string Key, long Units)> cart = [];

    void BuildShop(ProfileData p) { }
    void FitShopBody() { }
}
