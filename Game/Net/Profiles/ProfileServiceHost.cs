using System.Runtime;

namespace Harrowdeep.Net.Profiles;

/// Runs the profile service in a process of its own.
public sealed class ProfileServiceHost : Component
{
    public sealed class MongoConfig
    {
        public string uri = "";
        public string database = "";
    }

    const double WarmUpSeconds = 0.8;

    /// Requests wait for the disk on the pool's threads: so many may do so before new ones come slowly.
    const int ReadyThreads = 128;

    ProfileService? service;

    /// This process is the profile service and loads nothing else.
    public static bool Active { get; private set; }

    [StartUp(LoadType.BeforeFirstScene)]
    internal static void Init()
    {
        if (!ProfileArgs.Has("--profile-service"))
            return;
        Active = true;
        var host = new SceneObject("ProfileService");
        host.KeepAcrossScenes();
        host.Add<ProfileServiceHost>();
    }

    protected override void OnStart()
    {
        App.FrameCap = 10;
        GCSettings.LatencyMode = GCLatencyMode.SustainedLowLatency;
        ThreadPool.SetMinThreads(ReadyThreads, ReadyThreads);
        ServerFolders.TellOfOthers();
        ServerSecret.MakeIfMissing();
        var secret = ProfileArgs.ReadSecret();
        if (string.IsNullOrEmpty(secret))
            Log.Error("Profile service has no server secret: map servers will be refused.");
        try
        {
            var data = ServerFolders.Data;
            if (CreateStore(data) is not { } store)
            {
                App.Quit(2);
                return;
            }
            WarmUp();
            service = new ProfileService(data, ProfileArgs.Port, secret, store);
            service.Start();
            App.Quitting += service.Stop;
        }
        catch (Exception e)
        {
            Log.Error($"Profile service failed to start: {e.Message}");
            App.Quit(2);
        }
    }

    /// After a restart every sea server saves all its captains at once. By then the compiler must be done with the way they take.
    static void WarmUp()
    {
        var captain = StarterProfile.Create("QV-0", "Nobody");
        for (var i = 0; i < 200; i++)
            captain.logbook.Add(
                new LogbookEntry
                {
                    t = i,
                    c = "battles",
                    text = "Practice",
                }
            );
        var line = ProfileLine.Of(
            new ProfileRequest
            {
                op = "save",
                profile = captain,
                ledger = [new LedgerEntry()],
            }
        );
        for (var until = Clock.Real + WarmUpSeconds; Clock.Real < until; )
            Json.WriteBytes(Json.Read<ProfileRequest>(line), indented: true);
    }

    /// Null when a database is asked for: this build keeps files only.
    internal static IProfileStore? CreateStore(string dataFolder)
    {
        var kind = ProfileArgs.Get("--profile-store");
        var file = Path.Combine(ServerFolders.ConfigBeside(dataFolder), "mongo.local.json");
        var address = ProfileArgs.Get("--mongo-uri") ?? (File.Exists(file) ? Json.Read<MongoConfig>(HeldFile.ReadText(file))?.uri : null);
        if (kind != "mongo" && (kind != null || string.IsNullOrEmpty(address)))
            return new FileProfileStore(dataFolder);
        Log.Error("Profile service: MongoDB storage needs a server build");
        return null;
    }
}
