using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The captain's place among all others, and the Hall of Fame.
public sealed partial class CaptainsLedgerWindow
{
    void BuildRank(ProfileData p) { }
    void TickRank() { }
    void ForgetRank() { }
}
