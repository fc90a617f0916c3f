namespace Harrowdeep.Net.Profiles;

/// A place in the ledger: so many bytes of a day's lines lie before it.
public struct LedgerMark
{
    public string day;
    public long end;
}
