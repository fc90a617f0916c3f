using Harrowdeep.Ships;

namespace Harrowdeep.Net.Profiles;

/// The captain who is signed in on this client.
public static class ClientSession
{
    const int SignInTimeoutMs = 6000;

    static string? deviceId;
    static bool isDeviceKept = true;

    public static string Token { get; private set; } = "";
    public static string Uid { get; private set; } = "";
    public static string Name { get; private set; } = "";

    public static bool HasToken => Token.Length > 0;

    /// Told the token after every sign-in: it loads the captain's synced settings. An empty one says that he has signed out.
    public static Action<string> LoadSettings { get; set; } = _ => { };

    /// A lasting name of this machine, unknown to others.
    public static string DeviceId => deviceId ??= LoadDeviceId();

    /// False where the user's folder takes no files: every start is this machine's first.
    public static bool IsDeviceKept => DeviceId.Length > 0 && isDeviceKept;

    public static void Set(ProfileResponse? reply)
    {
        if (reply is not { ok: true })
            return;
        (Token, Uid, Name) = (reply.token, reply.uid, reply.name);
        if (!PlayerShipChoice.IsNamed)
            PlayerShipChoice.Christen(Name);
        Log.Info($"Signed in as {Name} ({Uid})");
        LoadSettings(Token);
    }

    public static void Clear()
    {
        if (HasToken)
            LoadSettings("");
        Token = Uid = Name = "";
    }

    /// Makes sure that there is a captain to put to sea with. Waits for the profile service.
    public static bool EnsureGuest()
    {
        if (HasToken || SignInTester())
            return true;
        var reply = ProfileClient.SendBlocking(
            new ProfileRequest
            {
                op = "guest",
                device = $"{DeviceId}:{ProfileArgs.Get("--guest") ?? "default"}",
                user = ProfileArgs.Get("--guest-name") ?? "Guest",
            },
            SignInTimeoutMs
        );
        if (!reply.ok)
            Log.Warning($"Guest sign-in failed: {reply.error}");
        Set(reply);
        return reply.ok;
    }

    static bool SignInTester()
    {
        if (ProfileArgs.Get("--test-login") is not { } path || !File.Exists(path))
            return false;
        Json.TryRead<ProfileRequest>(File.ReadAllText(path), out var login);
        var reply = ProfileClient.SendBlocking(
            new ProfileRequest
            {
                op = "login",
                user = login?.user ?? "",
                pass = login?.pass ?? "",
            },
            SignInTimeoutMs
        );
        if (!reply.ok)
            Log.Warning($"Test login failed: {reply.error}");
        Set(reply);
        return reply.ok;
    }

    /// Made once and kept with the user's files.
    static string LoadDeviceId()
    {
        var path = Path.Combine(Folders.Persistent, "device");
        var made = Guid.NewGuid().ToString("N");
        try
        {
            if (File.Exists(path) && HeldFile.ReadText(path).Trim() is { Length: > 0 } known)
                return known;
            AtomicFile.Write(path, made, ownerOnly: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            isDeviceKept = false;
            Log.Warning($"Nothing can be stored in the user's folder: {e.Message}");
        }
        return made;
    }
}
