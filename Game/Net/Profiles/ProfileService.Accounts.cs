using System.Security.Cryptography;
using System.Text.Json;

namespace Harrowdeep.Net.Profiles;

/// Enlisting and signing in.
public sealed partial class ProfileService
{
    const int Iterations = 60000,
        SaltBytes = 16,
        HashBytes = 32;
    const int MostFailures = 8;
    const double LockSeconds = 60;
    const int ShortestDevice = 4,
        LongestDevice = 128,
        LongestGuestName = 14;
    internal const string SignInAgain = "Please sign in again.";
    const string NameTaken = "That name is already on the crew roll.",
        NoSuchCaptain = "No captain by that name.";
    const string TooManyAttempts = "Too many attempts. Wait a minute and try again.";

    readonly CrewRoll accounts = new();
    readonly Dictionary<string, (int Count, double Last)> failures = [];

    /// Held while accounts are written, so that folding them into the index misses none.
    readonly Lock enlisting = new();
    bool hasNewAccounts;

    ProfileResponse Register(ProfileRequest request)
    {
        var name = request.user.Trim();
        if ((LocalAccountStore.ValidateName(name) ?? LocalAccountStore.ValidatePassword(request.pass)) is { } refusal)
            return Err(refusal);
        if (FindByName(name) is { } known)
            return Complete(request, known) ?? Err(NameTaken);
        if (NewAccount(name, request.pass, "") is not { } account)
            return Err(NameTaken);
        if (IsOrder(request))
            account.Order = request.order;
        return Remembered(request, account);
    }

    /// An enlisting was cut off before there was a captain, or its answer got lost: the same words once more complete it. Else null.
    ProfileResponse? Complete(ProfileRequest request, AccountRecord account)
    {
        var isRepeated = IsOrder(request) && request.order == account.Order;
        if (account.IsGuest || store.HasProfile(account.uid) && !isRepeated)
            return null;
        if (!CountAttempt(account.key))
            return Err(TooManyAttempts);
        return HasPassword(account, request.pass) ? SignedIn(request, account) : null;
    }

    /// Signed in, with a token for next time where the device asked for one.
    ProfileResponse Remembered(ProfileRequest request, AccountRecord account)
    {
        var reply = Open(account);
        if (reply.ok && request.remember)
            reply.rememberToken = IssueRemember(account.uid, request.device);
        return reply;
    }

    ProfileResponse Login(ProfileRequest request)
    {
        var key = CrewRoll.KeyOf(request.user.Trim());
        var account = FindByName(key);
        // What nobody can be called is not remembered: such names are endless, and as long as one likes.
        if (account == null && LocalAccountStore.ValidateName(key) != null)
            return Err(NoSuchCaptain);
        // Counted before the password is looked at: guesses sent side by side all count.
        if (!CountAttempt(key))
            return Err(TooManyAttempts);
        if (account is not { hash.Length: > 0 })
            return Err(NoSuchCaptain);
        return HasPassword(account, request.pass) ? SignedIn(request, account) : Err("Wrong password.");
    }

    static bool HasPassword(AccountRecord account, string password) =>
        FixedEquals(Derive(password, Convert.FromBase64String(account.salt), account.iterations), Convert.FromBase64String(account.hash));

    ProfileResponse SignedIn(ProfileRequest request, AccountRecord account)
    {
        lock (service)
            failures.Remove(account.key);
        return Remembered(request, account);
    }

    ProfileResponse Guest(ProfileRequest request)
    {
        var device = request.device.Trim();
        if (device.Length is < ShortestDevice or > LongestDevice)
            return Err("bad device");
        var wished = GuestName(request.user);
        while (true)
        {
            AccountRecord? known;
            string name;
            lock (service)
            {
                known = accounts.GuestOn(device);
                name = accounts.FreeName(wished);
            }
            if (known != null)
                return Open(known);
            if (NewAccount(name, null, device) is { } account)
                return Open(account);
            // Somebody took the name, or signed in from this device, a moment ago: look again.
        }
    }

    static string GuestName(string wished)
    {
        var kept = string.Concat(wished.Where(c => char.IsLetterOrDigit(c) || c is '_' or ' ')).Trim();
        if (kept.Length > LongestGuestName)
            kept = kept[..LongestGuestName].TrimEnd();
        // Nobody gets a name that is another one's number: admins are listed by it.
        var isLikeUid = (kept + "-").Equals(CrewRoll.UidPrefix, StringComparison.OrdinalIgnoreCase);
        return kept.Length > 0 && !isLikeUid ? kept : "Guest";
    }

    AccountRecord? FindByName(string name)
    {
        lock (service)
            return accounts.Named(name);
    }

    /// False while the name is locked.
    bool CountAttempt(string key)
    {
        lock (service)
        {
            var (count, last) = failures.GetValueOrDefault(key);
            if (count >= MostFailures)
            {
                if (Clock.Real - last < LockSeconds)
                    return false;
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
            name = name,
            key = CrewRoll.KeyOf(name),
            uid = FreshUid(),
            device = device,
            iterations = Iterations,
            created = UnixNow,
        };
        if (password != null)
        {
            var salt = RandomNumberGenerator.GetBytes(SaltBytes);
            account.salt = Convert.ToBase64String(salt);
            account.hash = Convert.ToBase64String(Derive(password, salt, Iterations));
        }
        lock (service)
            if (!accounts.Add(account))
                return null;
        try
        {
            Keep(account);
        }
        catch
        {
            lock (service)
                accounts.Remove(account);
            throw;
        }
        Outfit(account.uid, name);
        Log.Info($"Profile: new captain {name} = {account.uid}{(device.Length > 0 ? " (guest)" : "")}");
        return account;
    }

    /// Sees to it that an account has a captain. The ledger's line comes first: a try that fails in between is repeated,
    /// and the line counts once.
    void Outfit(string uid, string name)
    {
        lock (Desk(uid))
        {
            if (HasCaptain(uid))
                return;
            store.SaveProfile(
                StarterProfile.Create(uid, name),
                LedgerFirst([
                    new LedgerEntry
                    {
                        atUnixMs = NowMs,
                        uid = uid,
                        server = "profile",
                        reason = "account_created",
                        key = "create:" + uid,
                        delta = StarterProfile.Describe(),
                    },
                ])
            );
        }
    }

    /// An empty document would lock its captain out for ever: it is put aside. One that just can't be read is left alone.
    bool HasCaptain(string uid)
    {
        if (!store.HasProfile(uid))
            return false;
        try
        {
            if (store.LoadProfile(uid) != null)
                return true;
            store.SetAsideProfile(uid);
            return false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Error($"Profile: {uid} can't be read ({e.Message})");
            return true;
        }
    }

    /// An index restored from a backup may lag behind: a number that has a profile belongs to somebody.
    string FreshUid()
    {
        while (true)
        {
            string uid;
            lock (service)
                uid = accounts.TakeUid();
            if (!store.HasProfile(uid))
                return uid;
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
        accounts.Load(index ?? new AccountIndex());
        accounts.Load(new AccountIndex { accounts = late });
        var without = store.Profiles.Except(accounts.Uids).ToArray();
        // On its first day a service has an empty index, and only the journal names its captains. A copy of both may miss the latest.
        var isLost = index == null || accounts.Count == 0;
        if (isLost && without.Length > 0)
            throw new InvalidDataException("there are captains' profiles but no accounts: restore accounts.json");
        if (without.Length > 0)
            Log.Error(
                $"Captains without an account: {without.Length}, {without[0]} among them. They can't sign in: a newer accounts.json may know them"
            );
        store.Prepare();
        hasNewAccounts = index == null || late.Count > 0;
        FoldAccounts();
    }

    void FoldAccounts()
    {
        lock (enlisting)
        {
            if (!hasNewAccounts)
                return;
            AccountIndex index;
            lock (service)
                index = accounts.ToIndex();
            try
            {
                store.SaveAccountIndex(index);
                hasNewAccounts = false;
            }
            catch (IOException e)
            {
                // The journal still holds them. On a full disk the service reads on.
                Log.Error($"Profile service can't store its accounts: {e.Message}. Whatever it can't keep is refused.");
            }
        }
    }
}
