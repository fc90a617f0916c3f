using System.Text.Json;
using Harrowdeep.UI.Settings;

namespace Harrowdeep.Catalogs;

/// The realms, the chosen one, and the network options that every role reads.
public static class RealmCatalog
{
    const string ChoiceKey = "Harrowdeep.Realm";
    const int UsualCap = 64;

    static readonly string[] developerFlags = ["--dev-realms", "--join-local", "--realm", "--guest", "--map", "--profile", "--skip-login"];

    static Realm[]? visible;
    static string? detour; // the realm through which this run reaches the office

    /// Why the player is back in the front end; shown there and cleared. Null when there is nothing to tell.
    public static string? LastRejection { get; set; }

    public const string Unreachable = "Could not reach the sea server. Try again in a minute.";

    public static Realm[] All => visible ??= Visible(Load());
    public static bool SingleServer => All.Length == 1;
    public static bool ShowServerChoice => MayHost || !IsPlayerView && All.Count(static realm => !realm.dev) > 1;

    /// A sea of one's own is a developer's tool.
    public static bool MayHost => !IsPlayerView && DevRealmsVisible;
    public static bool DevRealmsVisible => App.Headless || SettingsStore.Ephemeral || developerFlags.Any(CommandLine.HasExact);

    static bool IsPlayerView => CommandLine.HasExact("--player-view");

    public static string? ListenAddress => CommandLine.Get("--listen");

    public static int PortOffset =>
        int.TryParse(CommandLine.Get("--port-offset"), out var offset) ? offset
        : App.Headless ? 0
        : Selected.portOffset;

    /// The most captains that one sea server admits.
    public static int ServerCap => int.TryParse(CommandLine.Get("--max-players"), out var cap) && cap > 0 ? cap : UsualCap;

    public static Realm Selected
    {
        get
        {
            var asked = CommandLine.Get("--realm");
            if (
                string.IsNullOrEmpty(asked)
                && CommandLine.HasExact("--join-local")
                && Array.Find(All, r => r is { host: "127.0.0.1", portOffset: 0 }) is { } local
            )
                return OnDeveloperHost(local);
            var wanted = string.IsNullOrEmpty(asked) ? detour ?? SettingsStore.GetString(ChoiceKey) : asked;
            if (Array.Find(All, r => r.id == wanted) is { } chosen)
                return OnDeveloperHost(chosen);
            return All.FirstOrDefault()
                ?? new Realm
                {
                    id = "local",
                    name = "Rozevur Araza",
                    region = "Local harbour",
                };
        }
        set
        {
            detour = null;
            SettingsStore.SetString(ChoiceKey, value.id);
            SettingsStore.Save();
            Log.Info($"Realm selected: {value.name} ({value.host} +{value.portOffset})");
        }
    }

    /// All realms of a list share one harbour office. Who can't reach it through the chosen one, and so can't choose, takes the next until
    /// the game ends. It may be his own line that is down: his choice stays.
    public static void TryNext()
    {
        if (ShowServerChoice && Array.FindIndex(All, static r => r.id == Selected.id) is >= 0 and var at)
            detour = All[(at + 1) % All.Length].id;
    }

    static Realm OnDeveloperHost(Realm realm) =>
        realm.dev && CommandLine.Get("--realm-host") is { Length: > 0 } host ? realm.On(host) : realm;

    static Realm[] Visible(Realm[] all)
    {
        if (DevRealmsVisible)
            return all;
        var open = Array.FindAll(all, r => !r.dev);
        return open.Length > 0 ? open : all;
    }

    static Realm[] Load()
    {
        string?[] places =
        [
            CommandLine.Get("--realms"),
            Path.Combine(Folders.Data, "..", "realms.json"),
            ServerConfig.PathOf("realms.json"),
        ];
        try
        {
            var text = places.FirstOrDefault(File.Exists) is { } file ? HeldFile.ReadText(file) : BuiltIn;
            return Json.Read<RealmList>(text)?.realms ?? [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.Warning($"realms.json: {e.Message}");
            return e is JsonException ? [] : Json.Read<RealmList>(BuiltIn)?.realms ?? [];
        }
    }

    static string BuiltIn => GameRes.Load<TextAsset>("Net/realms")?.Text ?? "";

    internal static void Forget() => (visible, detour) = (null, null);
}
