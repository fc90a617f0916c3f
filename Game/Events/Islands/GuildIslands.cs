using System.Text.Json;

namespace Harrowdeep.Events;

/// The guild islands: the sea server runs them, everybody at sea knows how they stand.
public sealed partial class GuildIslands : Component
{
    const string Shipped = "Events/guild_islands";

    IsleConfig? config;

    public static GuildIslands? Instance { get; private set; }

    static NetSession Session => NetSession.Current;

    /// Seconds since 1970, as all of an island's times.
    static long Now => new DateTimeOffset(Clock.SettledUtc).ToUnixTimeSeconds();

    public static GuildIslands Create()
    {
        if (Instance)
            return Instance;
        var made = new SceneObject("GuildIslands");
        made.KeepAcrossScenes();
        return made.Add<GuildIslands>();
    }

    protected override void OnCreate()
    {
        Instance = this;
        config = ReadConfig();
        Listen();
    }

    protected override void OnDestroy()
    {
        if (Instance == this)
            Instance = null;
    }

    static IsleConfig? ReadConfig()
    {
        try
        {
            return Json.Read<IsleConfig>(GameRes.Load<TextAsset>(Shipped)?.Text) ?? new IsleConfig();
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException)
        {
            Log.Warning($"Guild islands unreadable: {e.Message}");
            return null;
        }
    }
}
