namespace Harrowdeep.Net.Profiles;

/// The profile service's storage. Texts are kept unread; null stands for what is absent. What a save has returned from survives a crash.
/// Any thread may call; who reads, changes and writes a document sees to the order itself.
public interface IProfileStore
{
    /// Tokens that are older count for nothing, and may be dropped.
    const double SessionDays = 3,
        RememberDays = 30;

    string Name { get; }

    /// Takes the documents for this process, as long as it lives, and ends what a killed one had begun.
    /// Another that is just ending gets some seconds; then this throws.
    void Claim();

    /// Makes what is missing for writing. No document was written before.
    void Prepare();

    /// The uids of all stored profiles.
    IEnumerable<string> Profiles { get; }

    AccountIndex? LoadAccountIndex();

    /// Accounts made since the index was last written whole.
    List<AccountRecord> LoadNewAccounts();
    void SaveAccount(AccountRecord account);

    /// Takes the place of the old index and of all accounts saved one by one.
    void SaveAccountIndex(AccountIndex index);

    bool HasProfile(string uid);

    /// Null also for a document with no captain in it.
    ProfileData? LoadProfile(string uid);

    /// The profile without its lists: enough to rank a captain, and never to be saved.
    ProfileData? LoadCareer(string uid);

    /// Null also for a document with no captain in it.
    CaptainFigures? LoadFigures(string uid);

    /// Moves a document with no captain in it out of the way.
    void SetAsideProfile(string uid);

    /// The action runs when the new version is safe on disk but the old one still counts; if it throws, the old one stays.
    void SaveProfile(ProfileData profile, Action? beforeItCounts = null);

    /// Both or neither, even if this process is killed meanwhile.
    void SaveTogether(ProfileData one, ProfileData other, Action? beforeItCounts = null);

    /// The same for a captain and the ledger's line about him, which the action writes.
    void SaveGift(ProfileData profile, LedgerEntry line, Action writeLine);

    /// All or nothing. Answers the lines' keys, without the empty ones.
    IReadOnlyList<string> AppendLedger(IReadOnlyList<LedgerLine> lines);

    /// The keys of the latest lines, oldest first.
    IReadOnlyList<string> RecentLedgerKeys(int most);

    /// Reads the lines of that time or later; each further call goes on where the last one ended.
    Func<IEnumerable<LedgerEntry>> LedgerSince(long sinceUnixMs);

    /// How far each day of the ledger reaches.
    List<LedgerMark> LedgerEnds();

    /// The lines behind these ends.
    IEnumerable<LedgerEntry> LedgerAfter(IReadOnlyCollection<LedgerMark> ends);

    /// A captain's latest lines, newest first.
    /// Days before that time aren't looked through.
    List<LedgerEntry> LedgerFor(string uid, int limit, long sinceUnixMs = 0);

    string? LoadSettings(string uid);
    void SaveSettings(string uid, string settingsJson);

    /// Moves a document that makes no sense out of the way.
    void SetAsideSettings(string uid);

    /// The service's own documents: among the settings, but too large to be held as one text.
    T? LoadDocument<T>(string id)
        where T : class;
    void SaveDocument<T>(string id, T document)
        where T : class;

    string? LoadSession(string tokenHash);
    void SaveSession(string tokenHash, string record);
    void DeleteSession(string tokenHash);

    /// Their records begin with the captain's uid and a bar.
    void DeleteSessionsOf(string uid);
    string? LoadRemember(string tokenHash);
    void SaveRemember(string tokenHash, string record);
    void DeleteRemember(string tokenHash);

    /// Removes the records of sessions and remember tokens that have outlived their time.
    void DropOldTokens();

    /// Every guild's id and text, one by one; null for a document that can't be read.
    IEnumerable<(string Id, string? Json)> LoadGuilds();
    void SaveGuild(string id, string guildJson);
    void DeleteGuild(string id);

    string? LoadWorld(string key);
    void SaveWorld(string key, string json);
}
