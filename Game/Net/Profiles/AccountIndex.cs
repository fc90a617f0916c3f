namespace Harrowdeep.Net.Profiles;

/// The stored list of all accounts.
public sealed class AccountIndex
{
    public const int FirstUid = 100001;

    public int nextUid = FirstUid;
    public List<AccountRecord> accounts = [];
}
