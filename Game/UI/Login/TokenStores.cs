using System.Runtime.Versioning;
using System.Security.Cryptography;
using System.Text;

namespace Harrowdeep.UI.Login;

/// Where a token lies between runs that signs a captain in without a password.
interface ITokenStore
{
    /// Empty when there is none.
    string Read();

    /// An empty token removes the stored one. On disk before it returns.
    void Write(string token);
}

/// For automated runs, which leave nothing behind.
sealed class MemoryTokens : ITokenStore
{
    string token = "";

    public string Read() => token;

    public void Write(string value) => token = value;
}

/// A file that only the user can read.
class FileTokens : ITokenStore
{
    static string Place => Path.Combine(Folders.Persistent, "remember");

    public string Read()
    {
        try
        {
            return File.Exists(Place) ? Open(HeldFile.ReadBytes(Place)) : "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or CryptographicException)
        {
            Log.Warning($"The remembered sign-in cannot be read: {e.Message}");
            return "";
        }
    }

    public void Write(string token)
    {
        try
        {
            if (token.Length > 0)
                AtomicFile.Write(Place, Seal(token), ownerOnly: true);
            else
                File.Delete(Place);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or CryptographicException)
        {
            Log.Warning($"The sign-in cannot be remembered: {e.Message}");
        }
    }

    protected virtual byte[] Seal(string token) => Encoding.UTF8.GetBytes(token);

    protected virtual string Open(byte[] stored) => Encoding.UTF8.GetString(stored);
}

/// The same file, sealed by the system for the user who is logged on.
[SupportedOSPlatform("windows")]
sealed class WindowsTokens : FileTokens
{
    protected override byte[] Seal(string token) => ProtectedData.Protect(base.Seal(token), null, DataProtectionScope.CurrentUser);

    protected override string Open(byte[] stored) => base.Open(ProtectedData.Unprotect(stored, null, DataProtectionScope.CurrentUser));
}
