namespace Harrowdeep.Net.Profiles;

/// A ledger entry ready to be appended.
public readonly record struct LedgerLine(string Json, string Uid, string Key, long AtUnixMs);
