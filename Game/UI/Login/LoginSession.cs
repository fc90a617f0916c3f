using Harrowdeep.UI.Settings;

namespace Harrowdeep.UI.Login;

/// Who is signed in at the front end, and what this device remembers of him.
public static class LoginSession
{
    const string AccountKey = "Harrowdeep.RememberAccount";

    static readonly ITokenStore tokens =
        SettingsStore.Ephemeral ? new MemoryTokens()
        : OperatingSystem.IsWindows() ? new WindowsTokens()
        : new FileTokens();

    public static string Account { get; private set; } = "";
    public static bool IsSignedIn => Account.Length > 0;

    public static string RememberedAccount => SettingsStore.GetString(AccountKey);
    public static string RememberToken => tokens.Read();
    public static bool HasRememberToken => RememberToken.Length > 0;

    /// Binds the token to this machine.
    public static string DeviceId => Net.Profiles.ClientSession.DeviceId + ":remember";

    public static void SignIn(string account, bool remember)
    {
        Account = account;
        if (remember)
            SettingsStore.SetString(AccountKey, account);
        else
            SettingsStore.DeleteKey(AccountKey);
        SettingsStore.Save();
        Log.Info($"Signed in as {account}");
    }

    public static void SignOut() => Account = "";

    /// Good for one sign-in without a password; an empty one forgets the old.
    public static void StoreRememberToken(string token) => tokens.Write(token);
}
