using System.Security.Cryptography;

namespace Harrowdeep.Net.Profiles;

/// Enlisting and signing in.
public sealed partial class ProfileService
{
    const int Iterations = 60000, SaltBytes = 16, HashBytes = 32;
    const int MostFailures = 8;
    const double LockSeconds = 60;
    const int ShortestDevice = 4, LongestDevice = 128, LongestGuestName = 14;
    const string SignInAgain = "Please sign in again.";

    readonly CrewRoll accounts = new();
    readonly Dictionary<string, (int Count, double Last)> failures = [];

    /// Held while accounts are written, so that folding them into the index misses none.
    readonly Lock enlisting = new();
    bool hasNewAccounts;

    ProfileResponse Register(ProfileRequest request)
    {
        var name = request.user.Trim();
        if ((LocalAccountStore.ValidateName(name) ?? LocalAccountStore.ValidatePassword(request.pass)) is { } refusal) return Err(refusal);
        return FindByName(name) == null && NewAccount(name, request.pass, "") is { } account
            ? Remembered(request, account) : Err("That name is already on the crew roll.");
    }

    /// Signed in, with a token for next time where the device asked for one.
    ProfileResponse Remembered(ProfileRequest request, AccountRecord account)
    {
        var reply = Open(account);
        if (reply.ok && request.remember) reply.rememberToken = IssueRemember(account.uid, request.device);
        return reply;
    }

    ProfileResponse Login(ProfileRequest request)
    {
        var key = CrewRoll.KeyOf(request.user.Trim());
        // Counted before the password is looked at: guesses sent side by side all count.
        if (!CountAttempt(key)) return Err("Too many attempts. Wait a minute and try again.");
        if (FindByName(key) is not { hash.Length: > 0 } account) return Err("No captain by that name.");
        var derived = Derive(request.pass, Convert.FromBase64String(account.salt), account.iterations);
        if (!FixedEquals(derived, Convert.FromBase64String(account.hash))) return Err("Wrong password.");
        lock (service) failures.Remove(key);
        return Remembered(request, account);
    }

    ProfileResponse Guest(ProfileRequest request)
    {
        var device = request.device.Trim();
        if (device.Length is < ShortestDevice or > LongestDevice) return Err("bad device");
        while (true)
        {
            AccountRecord? known;
            string name;
            lock (service)
            {
                known = accounts.GuestOn(device);
                name = accounts.FreeName(GuestName(request.user));
            }
            if (known != null) return Open(known);
            if (NewAccount(name, null, device) is { } account) return Open(account);
            // Somebody took the name, or signed in from this device, a moment ago: look again.
        }
    }

    static string GuestName(string wished)
    {
        var kept = string.Concat(wished.Where(c => char.IsLetterOrDigit(c) || c is '_' or ' ')).Trim();
        if (kept.Length > LongestGuestName) kept = kept[..LongestGuestName].TrimEnd();
        return kept.Length > 0 ? kept : "Guest";
    }

    AccountRecord? FindByName(string name)
    {
        lock (service) return accounts.Named(name);
    }

    /// False while the name is locked.
    bool CountAttempt(string key)
    {
        lock (service)
        {
            var (count, last) = failures.GetValueOrDefault(key);
            if (count >= MostFailures)
            {
                if (Clock.Real - last < LockSeconds) return false;
                count = 0;
            }
            failures[key] = (count + 1, Clock.Real);
            return true;
        }
    }

    /// Null when the name, or the guest's device, was taken in the meantime.
    AccountRecord? NewAccount(string name, string? password, string device)
    {
        var account = new AccountRecord
        {
            name = name, key = CrewRoll.KeyOf(name), uid = FreshUid(), device = device, iterations = Iterations, created = UnixNow,
        };
        if (password != null)
        {
            var salt = RandomNumberGenerator.GetBytes(SaltBytes);
            account.salt = Convert.ToBase64String(salt);
            account.hash = Convert.ToBase64String(Derive(password, salt, Iterations));
        }
        lock (service)
            if (!accounts.Add(account)) return null;
        try { Keep(account); }
        catch
        {
            lock (service) accounts.Remove(account);
            throw;
        }
        store.SaveProfile(StarterProfile.Create(account.uid, name));
        ledger.Append([new LedgerEntry
        {
            atUnixMs = NowMs, uid = account.uid, server = "profile", reason = "account_created", key = "create:" + account.uid,
            delta = StarterProfile.Describe(),
        }]);
        Log.Info($"Profile: new captain {name} = {account.uid}{(device.Length > 0 ? " (guest)" : "")}");
        return account;
    }

    /// An index restored from a backup may lag behind: a number that has a profile belongs to somebody.
    string FreshUid()
    {
        while (true)
        {
            string uid;
            lock (service) uid = accounts.TakeUid();
            if (!store.HasProfile(uid)) return uid;
            Log.Error($"Profile: {uid} has a profile but no account; the number is passed over");
        }
    }

    static byte[] Derive(string password, byte[] salt, int iterations) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, iterations < 1 ? Iterations : iterations, HashAlgorithmName.SHA256, HashBytes);

    void Keep(AccountRecord account)
    {
        lock (enlisting)
        {
            hasNewAccounts = true;
            store.SaveAccount(account);
        }
    }

    /// Throws rather than begin a new index beside existing captains, whose numbers would be given out again.
    void LoadAccounts()
    {
        var index = store.LoadAccountIndex();
        var late = store.LoadNewAccounts();
        if ((index?.accounts.Count ?? 0) + late.Count == 0 && store.HasProfiles)
            throw new InvalidDataException("there are captains' profiles but no accounts: restore accounts.json");
        store.Prepare();
        accounts.Load(index ?? new AccountIndex());
        accounts.Load(new AccountIndex { accounts = late });
        hasNewAccounts = index == null || late.Count > 0;
        FoldAccounts();
    }

    void FoldAccounts()
    {
        lock (enlisting)
        {
            if (!hasNewAccounts) return;
            AccountIndex index;
            lock (service) index = accounts.ToIndex();
            store.SaveAccountIndex(index);
            hasNewAccounts = false;
        }
    }
}
