namespace Harrowdeep.Net.Profiles;

/// The profile service's storage. Texts are kept unread; null stands for what is absent. What a save has returned from survives a crash.
/// Any thread may call; who reads, changes and writes a document sees to the order itself.
public interface IProfileStore
{
    string Name { get; }

    bool HasProfiles { get; }

    /// Makes what is missing for writing. Nothing was written before.
    void Prepare();

    AccountIndex? LoadAccountIndex();

    /// Accounts made since the index was last written whole.
    List<AccountRecord> LoadNewAccounts();
    void SaveAccount(AccountRecord account);

    /// Takes the place of the old index and of all accounts saved one by one.
    void SaveAccountIndex(AccountIndex index);

    bool HasProfile(string uid);
    ProfileData? LoadProfile(string uid);

    /// The action runs when the new version is safe on disk but the old one still counts; if it throws, the old one stays.
    void SaveProfile(ProfileData profile, Action? beforeItCounts = null);

    /// All or nothing. Answers the lines' keys, without the empty ones.
    IReadOnlyList<string> AppendLedger(IReadOnlyList<LedgerLine> lines);

    /// The keys of the latest lines of today and yesterday, oldest first.
    IReadOnlyList<string> RecentLedgerKeys(int most);

    /// Reads the lines of that time or later; each further call goes on where the last one ended.
    Func<IEnumerable<LedgerEntry>> LedgerSince(long sinceUnixMs);

    /// A captain's latest lines, newest first.
    List<LedgerEntry> LedgerFor(string uid, int limit);

    string? LoadSettings(string uid);
    void SaveSettings(string uid, string settingsJson);

    /// The service's own documents: among the settings, but too large to be held as one text.
    T? LoadDocument<T>(string id) where T : class;
    void SaveDocument<T>(string id, T document) where T : class;

    string? LoadSession(string tokenHash);
    void SaveSession(string tokenHash, string record);
    void DeleteSession(string tokenHash);
    string? LoadRemember(string tokenHash);
    void SaveRemember(string tokenHash, string record);
    void DeleteRemember(string tokenHash);

    /// Removes the records of sessions and remember tokens that have outlived their time.
    void DropOldTokens();

    List<string> LoadGuilds();
    void SaveGuild(string id, string guildJson);
    void DeleteGuild(string id);

    string? LoadWorld(string key);
    void SaveWorld(string key, string json);
}
