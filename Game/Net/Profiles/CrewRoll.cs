namespace Harrowdeep.Net.Profiles;

/// All accounts in memory, found by name, uid or device. Its owner keeps threads apart.
sealed class CrewRoll
{
    public const string UidPrefix = "QV-";
    const int TriedInARow = 100;

    readonly List<AccountRecord> all = [];
    readonly Dictionary<string, AccountRecord> byKey = [],
        byUid = [],
        byDevice = [];
    int nextUid = AccountIndex.FirstUid;

    public int Count => all.Count;
    public AccountRecord[] All => [.. all];
    public string[] Uids => [.. all.Select(account => account.uid)];

    public static string KeyOf(string name) => name.ToLowerInvariant();

    public AccountRecord? Named(string name) => byKey.GetValueOrDefault(KeyOf(name));

    public AccountRecord? Of(string uid) => byUid.GetValueOrDefault(uid);

    public AccountRecord? GuestOn(string device) => byDevice.GetValueOrDefault(device);

    public string TakeUid() => UidPrefix + nextUid++;

    /// The first free name of this kind with a number. Where thousands are taken it looks in ever longer steps.
    public string FreeName(string start)
    {
        var number = nextUid % 10000;
        for (var tried = 1; ; number += 1 + tried++ / TriedInARow)
            if ($"{start}-{number:0000}" is var name && !byKey.ContainsKey(KeyOf(name)))
                return name;
    }

    /// False when somebody has the name, or the device its guest already.
    public bool Add(AccountRecord account)
    {
        if (byKey.ContainsKey(account.key) || account.device.Length > 0 && byDevice.ContainsKey(account.device))
            return false;
        Enter(account);
        return true;
    }

    public void Remove(AccountRecord account)
    {
        all.Remove(account);
        byKey.Remove(account.key);
        byUid.Remove(account.uid);
        byDevice.Remove(account.device);
    }

    /// Stored accounts keep their places; of two with one name the first is found.
    public void Load(AccountIndex index)
    {
        nextUid = Math.Max(nextUid, index.nextUid);
        foreach (var account in index.accounts)
            if (!byUid.ContainsKey(account.uid))
                Enter(account);
    }

    public AccountIndex ToIndex() => new() { nextUid = nextUid, accounts = [.. all] };

    void Enter(AccountRecord account)
    {
        all.Add(account);
        byKey.TryAdd(account.key, account);
        byUid.TryAdd(account.uid, account);
        if (account.device.Length > 0)
            byDevice.TryAdd(account.device, account);
        if (account.uid.StartsWith(UidPrefix) && int.TryParse(account.uid.AsSpan(UidPrefix.Length), out var number))
            nextUid = Math.Max(nextUid, number + 1);
    }
}
