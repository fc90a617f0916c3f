using Harrowdeep.Net.Profiles;

namespace Harrowdeep.UI.Ledger;

/// The captain's record.
public sealed partial class CaptainsLedgerWindow
{
    void BuildCaptain(ProfileData p) { }
    void QueueLevelUp(bool isElite, int level) { }
    void QueueRankUp(int rank) { }
}
