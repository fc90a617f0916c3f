using Harrowdeep.Net.Profiles;

namespace Harrowdeep.Catalogs;

/// Who is an admin: the captains that the operator lists in "admins.local.json", by name or by uid.
public static class AdminCatalog
{
    public sealed class Config
    {
        public string[] names = [];
    }

    /// Anyone can sail under such a name.
    const string GuestPrefix = "Guest-";

    static HashSet<string>? listed;

    public static HashSet<string> Names => listed ??= Load();

    public static bool ServerIsAdmin(ProfileData? profile) =>
        profile is { name.Length: > 0 }
        && !profile.name.StartsWith(GuestPrefix, StringComparison.Ordinal)
        && (Names.Contains(Plain(profile.name)) || profile.uid.Length > 0 && Names.Contains(Plain(profile.uid)));

    /// A client at sea goes by what its server has told it.
    public static bool IsAdmin(ProfileData? profile) =>
        NetSession.Current is { IsListening: true, IsServer: false } ? profile is { isAdmin: true } : ServerIsAdmin(profile);

    static HashSet<string> Load()
    {
        var file = ServerConfig.PathOf("admins.local.json");
        if (!File.Exists(file))
            return [];
        try
        {
            return [.. (Json.Read<Config>(HeldFile.ReadText(file))?.names ?? []).Where(n => !string.IsNullOrWhiteSpace(n)).Select(Plain)];
        }
        catch (Exception e)
        {
            Log.Warning($"admins.local.json: {e.Message}");
            return [];
        }
    }

    static string Plain(string name) => name.Trim().ToLowerInvariant();
}
