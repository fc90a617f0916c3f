namespace Harrowdeep.Net.Profiles;

/// All that is known of one captain.
public sealed class AdminPlayerDetail
{
    public AdminPlayerRow row = new();
    public ProfileData? profile; // without a uid: none
    public AccountBan? ban; // without a uid: none
    public List<LedgerEntry> ledger = []; // newest first
}
